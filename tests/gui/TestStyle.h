#pragma once

#include <cmath>

#include "gui/controls/NCheckBox.h"
#include "gui/controls/NControlValue.h"
#include "gui/controls/NProgressBar.h"
#include "gui/core/NStyle.h"
#include "gui/draw/NCursor.h"
#include "gui/draw/NDrawer.h"
#include "gui/draw/NFont.h"
#include "gui/lists/NScrollBar.h"

/** A plain look with round numbers: flat colours, one font with characters of one width, no files. */
class TestStyle : public NStyle {
public:
    static constexpr int gap = 4;
    static constexpr int captionHeight = 20;
    static constexpr int fontHeight = 16;
    static constexpr double fontWidth = 16.61;  // for characters of 10 pixels

    /** Each type of control has a ground of its own. It is lighter under the mouse, and red when pressed. */
    static constexpr NColor GetGround(NControlType type) {
        const int shade = 40 + 8 * static_cast<int>(type);
        return NColor::FromRGB(0, static_cast<std::uint8_t>(shade), static_cast<std::uint8_t>(shade));
    }

    /** At each side, also of the caption's own ground. */
    static constexpr int GetBorder(NControlType type) {
        switch (type) {
            case NControlType::Window:
                return 8;
            case NControlType::Button:
            case NControlType::Edit:
            case NControlType::ListBox:
            case NControlType::TreeControl:
            case NControlType::Menu:
                return 2;
            default:
                return 0;
        }
    }

    TestStyle() {
        font_.OpenSystemFont("DejaVu Sans Mono Book", false, false);
        font_.SetSize(fontHeight, fontWidth);
        icon_.Create({16, 16});
        bitmap_.Create({32, 32});
        cursor_.bitmap.Create({8, 8});
        for (NBitmap* image : {&icon_, &bitmap_, &cursor_.bitmap}) {
            NDrawer(*image).FillRectangle(image->GetRect(), NColor::FromRGB(255, 255, 255), NColorOp::Copy);
        }
    }

    void Initialize() override {}
    NStyleDescription GetDescription() const override { return {"TestStyle", {}, {}}; }
    void LoadResources(NStream&) override {}
    void SaveResources(NStream&) const override {}

    const NBitmap& GetIcon(NStdIcon) const override { return icon_; }
    const NBitmap& GetBitmap(NStdBitmap) const override { return bitmap_; }
    const NFont& GetFont(NStdFont) const override { return font_; }
    const NCursor& GetCursor(NStdCursor) const override { return cursor_; }
    NColor GetColor(NStdColor color, const NControl*, int state) const override {
        static constexpr NColor colors[] = {NColor::FromRGB(255, 255, 255), NColor::FromRGB(255, 200, 100),
                                            NColor::FromRGB(255, 160, 0),   NColor::FromRGB(200, 200, 200),
                                            NColor::FromRGB(20, 20, 20),    NColor::FromRGB(255, 0, 0),
                                            NColor::FromRGB(0, 255, 0),     NColor::FromRGB(0, 0, 255)};
        const NColor found = colors[static_cast<int>(color)];
        return state & NControlState::Enabled ? found : found.WithAlpha(128);
    }
    int GetMetric(NStdMetric metric) const override {
        switch (metric) {
            case NStdMetric::AlphaEnabled:
                return 255;
            case NStdMetric::AlphaDisabled:
                return 128;
            case NStdMetric::DefaultListBoxItemHeight:
            case NStdMetric::DefaultTreeItemHeight:
                return 20;
            case NStdMetric::ListBoxItemCheckBoxSize:
            case NStdMetric::TreeItemCheckBoxSize:
                return 13;
            case NStdMetric::CheckBoxIconSize:
                return 20;
            case NStdMetric::MaxStdIconSizeX:
            case NStdMetric::MaxStdIconSizeY:
                return 16;
            case NStdMetric::MaxStdBitmapSizeX:
            case NStdMetric::MaxStdBitmapSizeY:
                return 32;
            case NStdMetric::ContentBorderX:
                return 2;
            case NStdMetric::ContentBorderY:
                return 1;
            default:
                return gap;
        }
    }
    std::uint8_t GetTextShadowAlpha(const NControl&) const override { return 0; }

    NSize GetDefaultSize(const NControl& control) const override {
        switch (control.GetControlType()) {
            case NControlType::Empty:
            case NControlType::NoBackground:
            case NControlType::Window:
            case NControlType::Panel:
                return {0, 0};
            case NControlType::Knob:
                return {138, 48};
            case NControlType::Rotator:
                return {48, 48};
            case NControlType::HScrollBar:
                return {60, 11};
            case NControlType::VScrollBar:
                return {11, 60};
            default:
                return {80, 22};
        }
    }
    NSize GetMinimalClientSize(const NControl&) const override { return {0, 0}; }
    NSize GetSizeForClient(const NControl& control, NSize clientSize) const override {
        const int border = GetBorder(control.GetControlType());
        return clientSize + NSize{2 * border + GetDialSize(control), GetTop(control) + border};
    }
    NSize GetCollapsedSize(const NControl& control) const override {
        return {0, GetTop(control) + GetBorder(control.GetControlType())};
    }
    int AddFrame(const NControl& control, NAxis, int clientExtent) const override {
        return clientExtent + 2 * GetBorder(control.GetControlType());
    }
    int RemoveFrame(const NControl& control, NAxis, int extent) const override {
        return extent - 2 * GetBorder(control.GetControlType());
    }
    FrameRectangles GetFrameRectangles(const NControl& control) const override {
        const int border = GetBorder(control.GetControlType());
        NRect inside = NRect::Of(control.GetSize()).ShrunkBy(border, border);
        inside.top = GetTop(control);
        inside.left += GetDialSize(control);
        return {inside, inside};
    }
    bool IsPointInside(const NControl& control, NPoint point) const override {
        return control.GetVisibleRectangle().Contains(point);
    }
    bool IsPointInCaption(const NControl& control, NPoint point) const override {
        return point.y < GetTop(control);
    }

    void PaintBackground(NControl& control, NDrawer& drawer) const override {
        const NControlType type = control.GetControlType();
        if (type == NControlType::Empty || type == NControlType::NoBackground) return;
        NColor ground = GetGround(type);
        if (drawer.GetState() & NControlState::Hovered) ground.blue = 255;
        if (drawer.GetState() & NControlState::Pressed) ground = NColor::FromRGB(255, 0, 0);
        drawer.FillRectangle(NRect::Of(control.GetSize()), ground, NColorOp::Copy);
        PaintState(control, drawer);
        if (control.GetCaptionType() == NCaptionType::None) return;
        drawer.AlignedTextOut(font_, {4, 0, control.GetSize().width - 5, captionHeight - 1},
                              control.GetCaption(), NTextAlignment::Middle | NTextAlignment::SingleLine,
                              drawer.GetStdColor(NStdColor::Text));
    }
    NRect OffsetPressedContent(const NControl&, NRect content) const override { return content; }
    void PaintItemCheckBox(NDrawer& drawer, const NRect& rectangle, NCheckBoxState state) const override {
        drawer.Rectangle(rectangle, drawer.GetStdColor(NStdColor::Light));
        if (state != NCheckBoxState::Off) Fill(drawer, rectangle.ShrunkBy(3, 3), NStdColor::Highlight);
    }
    void PaintItemBackground(const NControl&, NDrawer& drawer, const NRect& row, bool isSelected,
                             bool isCurrent) const override {
        if (isSelected) Fill(drawer, row, NStdColor::Blue);
        if (isCurrent) drawer.Rectangle(row, drawer.GetStdColor(NStdColor::Light));
    }
    void PaintTreeExpander(NDrawer& drawer, const NRect& box, NPoint center, bool isOpen) const override {
        drawer.Rectangle(box, drawer.GetStdColor(NStdColor::Light));
        PaintTreeLine(drawer, {box.left + 2, center.y}, {box.right - 2, center.y});
        if (!isOpen) PaintTreeLine(drawer, {center.x, box.top + 2}, {center.x, box.bottom - 2});
    }
    void PaintTreeLine(NDrawer& drawer, NPoint from, NPoint to) const override {
        Fill(drawer, {from.x, from.y, to.x, to.y}, NStdColor::Light);
    }
    void PaintTabItem(NDrawer& drawer, const NRect& tab, bool isSelected) const override {
        Fill(drawer, tab, isSelected ? NStdColor::Highlight : NStdColor::Dark);
    }
    void PaintMenuBarItem(NDrawer& drawer, const NRect& item, bool isSelected) const override {
        PaintTabItem(drawer, item, isSelected);
    }
    void PaintSplitter(NDrawer& drawer, const NRect& divider, NAxis) const override {
        Fill(drawer, divider, NStdColor::Light);
    }

    double GetTrackerValueAt(const NControl& tracker, int x) const override {
        return x / (tracker.GetSize().width - 1.0);
    }
    NRect GetTrackerValueButtonRectangle(const NControl&) const override { return {}; }
    ScrollBarSizes GetScrollBarSizes(const NControl&) const override {
        return {.arrow = 10, .minimalThumb = 8};
    }

private:
    static int GetTop(const NControl& control) {
        const bool hasCaption = control.GetCaptionType() != NCaptionType::None;
        return hasCaption ? captionHeight : GetBorder(control.GetControlType());
    }
    /** A knob has its dial at the left. */
    static int GetDialSize(const NControl& control) {
        return control.GetControlType() == NControlType::Knob ? 48 : 0;
    }
    /** What a control shows beside its content. */
    void PaintState(const NControl& control, NDrawer& drawer) const {
        const NSize size = control.GetSize();
        const auto part = [&](double from, double to) {
            const auto toPixel = [&](double place) { return static_cast<int>(place * (size.width - 1)); };
            return NRect{toPixel(from), size.height - 4, toPixel(to), size.height - 1};
        };
        switch (control.GetControlType()) {
            case NControlType::CheckBox:
                PaintItemCheckBox(drawer, {0, 2, 15, 17}, static_cast<const NCheckBox&>(control).GetState());
                return;
            case NControlType::ProgressBar:
                Fill(drawer, part(0, static_cast<const NProgressBar&>(control).GetNormalized()),
                     NStdColor::Highlight);
                return;
            case NControlType::HScrollBar:
            case NControlType::VScrollBar:
                Fill(drawer, static_cast<const NScrollBar&>(control).GetThumbRectangle(), NStdColor::Light);
                return;
            case NControlType::Tracker:
            case NControlType::Knob:
            case NControlType::Rotator:
                break;
            default:
                return;
        }
        const auto& values = static_cast<const NControlValue&>(control);
        if (!values.GetValue()) return;
        const double place = values.GetValue()->GetNormalized();
        if (control.GetControlType() != NControlType::Tracker) {
            const double angle = (0.75 + 1.5 * place) * 3.14159265;
            const NPoint bead = {24 + static_cast<int>(16 * std::cos(angle)),
                                 24 + static_cast<int>(16 * std::sin(angle))};
            drawer.Circle({24, 24}, 20, drawer.GetStdColor(NStdColor::Light));
            drawer.FillCircle(bead, 4, drawer.GetStdColor(NStdColor::Highlight));
        } else if (values.GetMaximum()) {
            Fill(drawer, part(place, values.GetMaximum()->GetNormalized()), NStdColor::Highlight);
        } else {
            Fill(drawer, part(0, place), NStdColor::Highlight);
        }
    }
    static void Fill(NDrawer& drawer, const NRect& rectangle, NStdColor color) {
        drawer.FillRectangle(rectangle, drawer.GetStdColor(color));
    }

    NFont font_;
    NBitmap icon_;
    NBitmap bitmap_;
    NCursor cursor_;
};

#include <cmath>
#include <numbers>

#include "gui/controls/NButton.h"
#include "gui/controls/NCheckBox.h"
#include "gui/controls/NProgressBar.h"
#include "gui/controls/NRotator.h"
#include "gui/controls/NTracker.h"
#include "gui/core/NWindow.h"
#include "gui/lists/NScrollBar.h"
#include "gui/style/NCaptionInstance.h"
#include "gui/style/NTexturedStyle.h"

/** The bar, and how far it is filled, as parts of its length. */
static void PaintSlider(const NStyleSliderElement& slider, NDrawer& drawer, const NRect& bar, double from,
                        double to) {
    const int length = bar.Width() - 1 - 2 * slider.selectorBorder;
    const auto getColumn = [&](double position) {
        return bar.left + slider.selectorBorder + static_cast<int>(length * std::clamp(position, 0.0, 1.0));
    };
    const NRect filled(getColumn(from), bar.top, getColumn(to), bar.bottom);
    const auto paintPart = [&](const NStyleBitmaps& bitmaps, const NRect& part) {
        NDrawer inside = drawer;
        inside.SetClipRect(drawer.GetClipRect() & part);
        bitmaps.Paint(inside, bar);
    };
    if (slider.isImageUnderSelector) {
        slider.image.Paint(drawer, bar);
    } else {
        paintPart(slider.image, {bar.left, bar.top, filled.left - 1, bar.bottom});
        paintPart(slider.image, {filled.right + 1, bar.top, bar.right, bar.bottom});
    }
    paintPart(slider.selector, filled);
}

/** An image is sharpest in its own size, so it only grows when it would be much smaller than the place. */
static NRect FitDial(const NRect& place, NSize image) {
    if (image.IsEmpty() || place.IsEmpty()) return {};
    double scale = std::min(place.Width() / double(image.width), place.Height() / double(image.height));
    if (scale >= 1 && scale < 1.25) scale = 1;
    const NSize size(static_cast<int>(image.width * scale), static_cast<int>(image.height * scale));
    const NSize free = place.Size() - size;
    return NRect::Of(place.TopLeft() + NPoint{free.width / 2, free.height / 2}, size);
}

/** A pointer turns around the centre, from the lower left over the top to the lower right. */
static void PaintDial(const NStyleRotaryElement& rotary, NDrawer& drawer, const NRect& place, double value) {
    const NRect dial = FitDial(place, rotary.image.GetNormal().GetSize());
    rotary.image.Paint(drawer, dial);

    const double angle =
        rotary.baseAngle + 2 * (std::numbers::pi - rotary.baseAngle) * value;  // from straight down
    const NSize pointer = rotary.selector.GetNormal().GetSize();
    const auto getStart = [&](int start, int extent, int pointerExtent, double direction) {
        const auto distance = static_cast<int>(extent / 2 * rotary.selectorRatio * direction);
        return start + extent / 2 + distance - pointerExtent / 2;
    };
    const NPoint position(getStart(dial.left, dial.Width(), pointer.width, -std::sin(angle)),
                          getStart(dial.top, dial.Height(), pointer.height, std::cos(angle)));
    rotary.selector.Paint(drawer, NRect::Of(position, pointer));
}

static double GetPosition(const NValue* value) { return value ? value->GetNormalized() : 0; }

void NTexturedStyle::PaintBackground(NControl& control, NDrawer& drawer) const {
    if (PaintByClass(control, drawer)) return;
    const NControlType type = control.GetControlType();
    if (const NStyleFrameElement* frame = FindFrame(type)) {
        PaintFrame(*frame, control, drawer);
    } else if (const NStyleBitmaps* image = FindImage(type)) {
        image->Paint(drawer, NRect::Of(control.GetSize()));
    }
    const auto* window = dynamic_cast<const NWindow*>(&control);
    if (window && window->isResizable.HasAny()) PaintSizeGrip(drawer);
}

/** A triangle in the corner that the mouse can drag. */
void NTexturedStyle::PaintSizeGrip(NDrawer& drawer) const {
    const int border = Scale(3);
    const int length = Scale(4);
    const int right = drawer.GetWidth() - border;
    const int bottom = drawer.GetHeight() - border;
    const NPoint corners[] = {{right - length, bottom}, {right, bottom}, {right, bottom - length}};
    drawer.FillPolygon(corners, drawer.GetStdColor(NStdColor::Shape).Faded(180));
}

/** What the look depends on. False when the control has no such thing: definitions can give it any type. */
bool NTexturedStyle::PaintByClass(const NControl& control, NDrawer& drawer) const {
    const auto paint = [&]<class Control>(void (NTexturedStyle::*paintControl)(const Control&, NDrawer&)
                                              const) {
        const auto* const found = dynamic_cast<const Control*>(&control);
        if (found) (this->*paintControl)(*found, drawer);
        return found != nullptr;
    };
    switch (control.GetControlType()) {
        case NControlType::CheckBox:
            return paint(&NTexturedStyle::PaintCheckBox);
        case NControlType::Tracker:
            return paint(&NTexturedStyle::PaintTracker);
        case NControlType::ProgressBar:
            return paint(&NTexturedStyle::PaintProgressBar);
        case NControlType::Rotator:
            return paint(&NTexturedStyle::PaintRotator);
        case NControlType::Knob:
            return paint(&NTexturedStyle::PaintKnob);
        case NControlType::HScrollBar:
        case NControlType::VScrollBar:
            return paint(&NTexturedStyle::PaintScrollBar);
        default:
            return false;
    }
}

void NTexturedStyle::PaintFrame(const NStyleFrameElement& frame, const NControl& control,
                                NDrawer& drawer) const {
    NRect background = NRect::Of(control.GetSize());
    const NStyleCaption* const caption = FindCaption(control.GetControlType(), control.GetCaptionType());
    if (caption && caption->isBackgroundBelow) background.top = caption->imageHeight;
    frame.image.Paint(drawer, background);
    if (!caption) return;

    caption->images.PaintAtNaturalHeight(drawer, NRect::Of({control.GetSize().width, caption->imageHeight}));
    const NColor color = FadeForState(caption->textColor, drawer.GetState());
    if (const auto* instance = control.attachments.Find<NCaptionInstance>())
        instance->PaintText(drawer, *caption, color);
}

void NTexturedStyle::PaintCheckBox(const NCheckBox& box, NDrawer& drawer) const {
    const NStyleCheckElement& element = box.IsInGroup() ? radioButton_ : checkBox_;
    element.image.Paint(drawer, NRect::Of(box.GetSize()));

    const NRect place = NRect::Of({GetMetric(NStdMetric::CheckBoxIconSize), box.GetSize().height});
    const NCheckBoxState state = box.GetState();
    const auto [bitmap, alpha] = box.images[static_cast<int>(state)];
    if (bitmap) return drawer.AlignedBitBlt(place, *bitmap, bitmap->GetRect(), 0, alpha);
    element.boxes[state].PaintCentered(drawer, place);
}

void NTexturedStyle::PaintTracker(const NTracker& tracker, NDrawer& drawer) const {
    const NRect valueButton = GetTrackerValueButtonRectangle(tracker);
    if (!valueButton.IsEmpty()) tracker_.valueButton.Paint(drawer, valueButton);

    const bool isRange = tracker.GetMaximum();
    const double from = isRange ? GetPosition(tracker.GetValue()) : 0;
    const double to = GetPosition(isRange ? tracker.GetMaximum() : tracker.GetValue());
    PaintSlider(tracker_, drawer, GetBarRectangle(tracker), from, to);
}

void NTexturedStyle::PaintProgressBar(const NProgressBar& bar, NDrawer& drawer) const {
    PaintSlider(progressBar_, drawer, NRect::Of(bar.GetSize()), 0, bar.GetNormalized());
}

/** With a value button, the dial stands half as much higher as that needs below it. */
void NTexturedStyle::PaintRotator(const NRotator& rotator, NDrawer& drawer) const {
    const int valueHeight = rotator_.valueButton.GetNormal().GetSize().height;
    const NRect place = NRect::Of({0, -valueHeight / 2}, rotator.GetSize());
    PaintDial(rotator_, drawer, place, GetPosition(rotator.GetValue()));
}

void NTexturedStyle::PaintKnob(const NRotator& knob, NDrawer& drawer) const {
    const NSize size = knob.GetSize();
    knob_.valueButton.Paint(drawer, NRect::Of(size));
    const int dial = knob_.image.GetNormal().GetSize().width;
    PaintDial(knob_, drawer, NRect::Of({dial, size.height}), GetPosition(knob.GetValue()));
}

void NTexturedStyle::PaintScrollBar(const NScrollBar& bar, NDrawer& drawer) const {
    const NStyleScrollBarElement& element = bar.GetAxis() == NAxis::X ? hScrollBar_ : vScrollBar_;
    element.image.Paint(drawer, NRect::Of(bar.GetSize()));
    if (bar.CanScroll()) element.locator.Paint(drawer, bar.GetThumbRectangle());
}

NRect NTexturedStyle::OffsetPressedContent(const NControl& control, NRect content) const {
    const auto* const button = dynamic_cast<const NButton*>(&control);
    if (!button || !button->IsHeld()) return content;
    const NControlType type = control.GetControlType();
    if (type == NControlType::Button) return content.MovedBy(button_.pressedOffset);
    if (type == NControlType::CaptionButton) return content.MovedBy(captionButton_.pressedOffset);
    return content;
}

void NTexturedStyle::PaintItemCheckBox(NDrawer& drawer, const NRect& rectangle, NCheckBoxState state) const {
    const NBitmap& box = itemCheckBox_.boxes[state];
    const std::uint8_t alpha = FadeForState(itemCheckBox_.alpha, drawer.GetState());
    drawer.StretchBlt(rectangle, box, box.GetRect(), alpha);
}

void NTexturedStyle::PaintItemBackground(const NControl& list, NDrawer& drawer, const NRect& row,
                                         bool isSelected, bool isCurrent) const {
    const NStyleListElement& element =
        list.GetControlType() == NControlType::Menu ? menuItems_ : listControl_;
    if (isSelected) element.selectedItem.Paint(drawer, row);
    if (isCurrent) element.selector.Paint(drawer, row);
}

void NTexturedStyle::PaintTreeExpander(NDrawer& drawer, const NRect& box, NPoint center, bool isOpen) const {
    const NPoint middle = box.Center();
    const int radius = box.Width() / 2 - Scale(2);
    drawer.FillCircle(middle, radius, FadeForState(treeLines_.fillColor, drawer.GetState()));
    drawer.Circle(middle, radius, FadeForState(treeLines_.lineColor, drawer.GetState()));

    const NColor cross = drawer.GetStdColor(NStdColor::Text);
    const int offset = treeLines_.crossOffset;
    const NRect arms = {box.left + offset, box.top + offset, box.right - offset - 1, box.bottom - offset - 1};
    const int end = Scale(1) - 1;  // the width of a line, beyond its first pixel
    drawer.FillRectangle({arms.left, center.y, arms.right + end, center.y + end}, cross);
    if (!isOpen) drawer.FillRectangle({center.x, arms.top, center.x + end, arms.bottom + end}, cross);
}

void NTexturedStyle::PaintTreeLine(NDrawer& drawer, NPoint from, NPoint to) const {
    const NColor line = FadeForState(treeLines_.lineColor, drawer.GetState());
    drawer.LineTwoColors(from, to, line, line.Faded(127));
}

void NTexturedStyle::PaintTabItem(NDrawer& drawer, const NRect& tab, bool isSelected) const {
    (isSelected ? tabSet_.selectedItem : tabSet_.item).Paint(drawer, tab);
}

void NTexturedStyle::PaintMenuBarItem(NDrawer& drawer, const NRect& item, bool isSelected) const {
    (isSelected ? menuBar_.selectedItem : menuBar_.item).Paint(drawer, item);
}

void NTexturedStyle::PaintSplitter(NDrawer& drawer, const NRect& divider, NAxis axis) const {
    (axis == NAxis::X ? splitter_.vertical : splitter_.horizontal).Paint(drawer, divider);
}

NRect NTexturedStyle::GetBarRectangle(const NControl& tracker) const {
    NRect bar = NRect::Of(tracker.GetSize());
    const NRect valueButton = GetTrackerValueButtonRectangle(tracker);
    if (!valueButton.IsEmpty()) bar.right = valueButton.left - 1 - ScaleX(1);
    return bar;
}

double NTexturedStyle::GetTrackerValueAt(const NControl& tracker, int x) const {
    const NRect bar = GetBarRectangle(tracker).ShrunkBy(tracker_.selectorBorder, 0);
    return static_cast<double>(x - bar.left) / std::max(bar.right - bar.left, 1);
}

NRect NTexturedStyle::GetTrackerValueButtonRectangle(const NControl& control) const {
    const auto* const tracker = dynamic_cast<const NTracker*>(&control);
    const auto [width, height] = control.GetSize();
    const int own = tracker_.valueButtonWidth;
    const bool hasRoom = own > 0 && width >= 1.3 * own;
    const bool isRange = tracker && tracker->GetMaximum();  // its text needs the whole bar
    if (!tracker || !tracker->showsNumber || isRange || !hasRoom) return {};
    return {width - own, 0, width - 1, height - 1};
}

NStyle::ScrollBarSizes NTexturedStyle::GetScrollBarSizes(const NControl& scrollBar) const {
    const bool isHorizontal = scrollBar.GetControlType() == NControlType::HScrollBar;
    const NStyleScrollBarElement& element = isHorizontal ? hScrollBar_ : vScrollBar_;
    return {.arrow = element.arrowSize, .minimalThumb = element.locator.GetNormal().GetSize().height};
}

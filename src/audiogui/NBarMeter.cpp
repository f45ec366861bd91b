#include "audiogui/NBarMeter.h"

#include "core/NRound.h"
#include "gui/controls/NButton.h"
#include "gui/core/NLayoutSide.h"
#include "gui/core/NStyle.h"
#include "gui/draw/NDrawer.h"

NBarMeter::NBarMeter(NControl& parent, NString name) : NControl(parent, std::move(name)) {
    isTabStop = false;
    SetControlType(NControlType::NoBackground);
    ClearSize();
}

NButton& NBarMeter::AddTextBox(bool isAtRight, NStdFont font, int size) {
    auto& box = Add<NButton>("text");
    box.SetControlType(NControlType::NoBackground);
    box.SetStdFont(font);
    box.isTabStop = false;
    box.OnClick.Connect<&NBarMeter::PostNotify>(this);
    if (isAtRight) {
        box.minimalClientSize.width = size;
        AddLayout<NLayoutRight>().AddControl(box);
    } else {
        box.minimalClientSize.height = size;
        AddLayout<NLayoutBottom>().AddControl(box);
    }
    return box;
}

void NBarMeter::Show(Range level, Range peak) {
    const bool looksTheSame = GetRows(level) == GetRows(level_) && GetRows(peak) == GetRows(peak_);
    level_ = level;
    peak_ = peak;
    if (!looksTheSame) Invalidate();
}

NSize NBarMeter::GetContentSize() { return GetStyle().Scale(NSize{10, 10}); }

NAxis NBarMeter::GetAxis() const {
    const NRect& bar = GetClientRectangle();
    return bar.Height() >= bar.Width() ? NAxis::Y : NAxis::X;
}

int NBarMeter::GetGap() const { return GetStyle().Scale(1); }

NBarMeter::Rows NBarMeter::GetRows(Range range) const {
    if (range.to <= minimum) return {0, -1};
    const int last = (Along(GetClientRectangle(), GetAxis()) - GetRowWidth()) / (pitch * GetGap());
    const auto getRow = [&](double value) {
        const double place = (value - minimum) / (maximum - minimum);
        return static_cast<int>(NRound(last * std::clamp(place, 0.0, 1.0)));
    };
    return {getRow(range.from), getRow(range.to)};
}

void NBarMeter::PaintContent(NDrawer& drawer) {
    constexpr int unlitOpacity = 31;
    PaintRows(drawer, {minimum, maximum}, drawer.GetStdColor(NStdColor::Shape).Faded(unlitOpacity));
    PaintRange(drawer, level_);
    PaintRange(drawer, peak_);
}

void NBarMeter::PaintRange(NDrawer& drawer, Range range) const {
    double start = minimum;
    for (const auto& [end, color, ownColor] : zones) {
        const Range part = {std::max(range.from, start), std::min(range.to, end)};
        if (part.from <= part.to) PaintRows(drawer, part, ownColor.value_or(drawer.GetStdColor(color)));
        start = end;
    }
}

void NBarMeter::PaintRows(NDrawer& drawer, Range range, NColor color) const {
    const NRect& bar = GetClientRectangle();
    const NAxis axis = GetAxis();
    const auto [first, last] = GetRows(range);
    const int width = GetRowWidth();
    for (int row = first; row <= last; ++row) {
        const int way = pitch * GetGap() * row;
        NRect line = bar;
        Start(line, axis) = axis == NAxis::X ? bar.left + way : bar.bottom - way - width + 1;
        End(line, axis) = Start(line, axis) + width - 1;
        PaintRow(drawer, line, color);
    }
}

/** A neighbour of the colour that is lighter, or darker if it is light itself. */
static NColor GetShade(NColor color) {
    const int lightest = std::max({color.blue, color.green, color.red});
    if (lightest == 0) return NColor::FromRGB(64, 64, 64, color.alpha);
    const int target = lightest < 128 ? lightest + 64 : lightest - 64;
    const auto scale = [&](int channel) { return static_cast<std::uint8_t>(channel * target / lightest); };
    return NColor::FromRGB(scale(color.red), scale(color.green), scale(color.blue), color.alpha);
}

void NBarMeter::PaintRow(NDrawer& drawer, const NRect& row, NColor color) const {
    using enum NDrawer::GradientDirection;
    if (pitch == 2) return drawer.FillRectangle(row, color);
    const NColor shade = GetShade(color);
    if (GetAxis() == NAxis::X) return drawer.FillRectangleGradient(row, color, shade, LeftToRight);
    if (pitch != 4) return drawer.FillRectangleGradient(row, color, shade, TopToBottom);
    const int edge = GetGap();
    drawer.FillRectangle({row.left, row.top, row.right, row.top + edge - 1}, shade);
    drawer.FillRectangle({row.left, row.top + edge, row.right, row.bottom - edge}, color);
    drawer.FillRectangle({row.left, row.bottom - edge + 1, row.right, row.bottom}, shade);
}

#include "audiogui/NBarMeter.h"

#include "core/NRound.h"
#include "gui/core/NStyle.h"
#include "gui/draw/NDrawer.h"

NBarMeter::NBarMeter(NControl& parent, NString name) : NControl(parent, std::move(name)) {
    isTabStop = false;
    SetControlType(NControlType::NoBackground);
    ClearSize();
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

/** After each row comes a gap as wide. */
int NBarMeter::GetRowWidth() const { return GetStyle().Scale(1); }

NBarMeter::Rows NBarMeter::GetRows(Range range) const {
    if (range.to <= 0) return {0, -1};
    const int width = GetRowWidth();
    const int last = (Along(GetClientRectangle(), GetAxis()) - width) / (2 * width);
    const auto getRow = [last](double value) {
        return static_cast<int>(NRound(last * std::clamp(value, 0.0, 1.0)));
    };
    return {getRow(range.from), getRow(range.to)};
}

void NBarMeter::PaintContent(NDrawer& drawer) {
    constexpr int unlitOpacity = 31;
    PaintRows(drawer, {0, 1}, drawer.GetStdColor(NStdColor::Shape).Faded(unlitOpacity));
    PaintRange(drawer, level_);
    PaintRange(drawer, peak_);
}

void NBarMeter::PaintRange(NDrawer& drawer, Range range) const {
    double start = 0;
    for (const auto& [end, color] : zones) {
        const Range part = {std::max(range.from, start), std::min(range.to, end)};
        if (part.from <= part.to) PaintRows(drawer, part, drawer.GetStdColor(color));
        start = end;
    }
}

void NBarMeter::PaintRows(NDrawer& drawer, Range range, NColor color) const {
    const NRect& bar = GetClientRectangle();
    const NAxis axis = GetAxis();
    const auto [first, last] = GetRows(range);
    const int width = GetRowWidth();
    for (int row = first; row <= last; ++row) {
        const int way = 2 * width * row;
        NRect line = bar;
        Start(line, axis) = axis == NAxis::X ? bar.left + way : bar.bottom - way - width + 1;
        End(line, axis) = Start(line, axis) + width - 1;
        drawer.FillRectangle(line, color);
    }
}

#include "audiogui/NSoundGraph.h"

#include "gui/core/NStyle.h"
#include "gui/draw/NDrawer.h"
#include "gui/graphs/NGraphEditor.h"
#include "vector/VectorReductions.h"

void NSoundGraph::SetSound(std::vector<Channel> channels) {
    channels_ = std::move(channels);
    GetEditor().Invalidate();
}

/** Upwards, the picture is turned to the left: high levels stand there. */
NGraphRange NSoundGraph::GetRange() const {
    const double lowest = levelMapping == NLevelMapping::Sample ? -1 : 0;
    if (runsUpwards) return {{1, 0}, {lowest, 1}};
    return {{0, lowest}, {1, 1}};
}

NPointF NSoundGraph::GetValue(double time, double level) const {
    return runsUpwards ? NPointF{level, time} : NPointF{time, level};
}

void NSoundGraph::Paint(NDrawer& drawer) {
    constexpr std::uint8_t strength = 165;
    const NRect area = GetEditor().GetArea();
    for (std::size_t index = 0; index < channels_.size(); ++index) {
        const Channel& samples = channels_[index];
        if (!samples || samples->empty() || area.IsEmpty()) continue;
        const NColor channelColor =
            channels_.size() == 1 ? GetColor(drawer) : drawer.GetStdColor(channelColors[index % 2]);
        NBitmap picture(area.Size());
        std::ranges::fill(picture.GetPixels(), channelColor.WithAlpha(0));
        NDrawer view = NDrawer(picture, GetEditor().GetStyle()).GetView({-area.left, -area.top});
        PaintChannel(view, *samples, channelColor);
        if (isSoft) picture.BlurPlus(0.2F);
        drawer.BitBlt(area, picture, {}, strength);
    }
}

void NSoundGraph::PaintChannel(NDrawer& drawer, std::span<const float> samples, NColor channelColor) const {
    const auto [start, end] = GetEditor().GetView(GetTimeAxis());
    const double seen = (end - start) * static_cast<double>(samples.size());
    if (seen > Along(GetEditor().GetArea(), GetTimeAxis())) return PaintSpans(drawer, samples, channelColor);
    PaintLine(drawer, samples, channelColor);
}

void NSoundGraph::PaintSpans(NDrawer& drawer, std::span<const float> samples, NColor channelColor) const {
    const int columns = Along(GetEditor().GetArea(), GetTimeAxis());
    const auto view = GetEditor().GetView(GetTimeAxis());
    const auto find = [&](int column) {
        const double time = std::lerp(view.start, view.end, static_cast<double>(column) / columns);
        return static_cast<int>(std::clamp(time, 0.0, 1.0) * static_cast<double>(samples.size() - 1));
    };
    for (int column = 0; column < columns; ++column) {
        // Up to the first sample of the next column, so that all hang together.
        const int first = find(column), last = find(column + 1);
        float lowest = 0, highest = 0;
        NVectorMinMaxFloat(&lowest, &highest, samples.data() + first, last - first + 1);
        drawer.FillRectangle(GetSpan(column, lowest, highest), channelColor, NColorOp::Overlay);
    }
}

/** The pixels of a column from one sample to another. Magnitudes between the two may be lower. */
NRect NSoundGraph::GetSpan(int column, float lowest, float highest) const {
    const NAxis timeAxis = GetTimeAxis();
    const NGraphMapping mapping = GetMapping();
    const auto getPixel = [&](float sample) {
        const NPointF value = GetValue(0, NMapLevel(sample, levelMapping));
        return Along(mapping.ToNearestPixel(value), Across(timeAxis));
    };
    const float nearestToSilence = std::clamp(0.0F, lowest, highest);
    const auto [first, last] = std::minmax({getPixel(lowest), getPixel(nearestToSilence), getPixel(highest)});
    const NRect area = GetEditor().GetArea();
    if (runsUpwards) return {first, area.bottom - column, last, area.bottom - column};
    return {area.left + column, first, area.left + column, last};
}

void NSoundGraph::PaintLine(NDrawer& drawer, std::span<const float> samples, NColor channelColor) const {
    const auto [start, end] = GetEditor().GetView(GetTimeAxis());
    const NGraphMapping mapping = GetMapping();
    const std::size_t last = std::max<std::size_t>(samples.size() - 1, 1);  // a single sample is a level
    const auto getPoint = [&](std::size_t index) {
        const float sample = samples[std::min(index, samples.size() - 1)];
        return mapping.ToPixel(GetValue(static_cast<double>(index) / static_cast<double>(last),
                                        NMapLevel(sample, levelMapping)));
    };
    auto index = static_cast<std::size_t>(start * static_cast<double>(last));
    drawer.MoveToF(getPoint(index));
    while (index < last && static_cast<double>(index) < end * static_cast<double>(last))
        drawer.LineToF(getPoint(++index), channelColor, NColorOp::Overlay);
}

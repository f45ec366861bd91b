#pragma once

#include <array>
#include <memory>
#include <vector>

#include "dsp/NLevelMapping.h"
#include "gui/graphs/NGraph.h"

/** The picture of a sound. Where it is dense, each column reaches from the lowest to the highest sample. */
class NSoundGraph : public NGraph {
public:
    NLevelMapping levelMapping = NLevelMapping::Sample;
    bool runsUpwards = false;  // and not from left to right
    bool isSoft = false;
    /** Those of several channels, by turns. A single one has the graph's own. */
    std::array<NStdColor, 2> channelColors = {NStdColor::Blue, NStdColor::Red};

    using Channel = std::shared_ptr<const std::vector<float>>;
    /** Each of them may be null or empty. */
    void SetSound(std::vector<Channel> channels);

    NGraphRange GetRange() const override;
    void Paint(NDrawer& drawer) override;

private:
    NAxis GetTimeAxis() const { return runsUpwards ? NAxis::Y : NAxis::X; }
    NPointF GetValue(double time, double level) const;
    void PaintChannel(NDrawer& drawer, std::span<const float> samples, NColor channelColor) const;
    void PaintSpans(NDrawer& drawer, std::span<const float> samples, NColor channelColor) const;
    NRect GetSpan(int column, float lowest, float highest) const;
    void PaintLine(NDrawer& drawer, std::span<const float> samples, NColor channelColor) const;

    std::vector<Channel> channels_;
};

#pragma once

#include "audiogui/NLoudnessDistributionGraph.h"
#include "compressor/NBrevane.h"
#include "gui/graphs/NGraphEditor.h"
#include "gui/graphs/NLineGraph.h"

class NButton;

/**
 * Shows how often the sound reaches each level. The user drags the threshold of the compressor there, and the
 * height that a level needs to count for the dynamic range.
 */
class NLoudnessGraphEditor : public NGraphEditor {
public:
    NLoudnessGraphEditor(NControl& parent, NString name, NBrevane& compressor);

    /** The button in the corner of the graph, whose click the owner handles. */
    NButton& GetSettingsButton() const { return settingsButton_; }

protected:
    /** Shows what was heard since. */
    void Refresh() override;

private:
    /** All that the curves and lines follow from. */
    struct Shown {
        bool isEnabled;
        int primary;
        double rangeHeight;
        double threshold;
        std::array<std::uint32_t, 4> changeCounts;
        std::array<bool, 4> areLogarithmic;

        bool operator==(const Shown&) const = default;
    };
    Shown GetPresent() const;
    void ComputeCurves();
    void OnEnabledClicked();

    NBrevane& compressor_;
    const NAxisRenderer decibels_;
    NLineGraph threshold_;
    NLineGraph rangeHeight_;
    std::array<NLoudnessDistributionGraph, 4> distributions_;
    std::optional<Shown> shown_;
    NButton& enabledButton_;
    NButton& settingsButton_;
};

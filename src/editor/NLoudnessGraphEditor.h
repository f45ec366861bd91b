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

    /** Its click is left to the owner. */
    NButton& GetSettingsButton() const { return settingsButton_; }

protected:
    /** Shows what was heard since. */
    void Refresh() override;

private:
    void OnEnabledClicked();

    NBrevane& compressor_;
    const NAxisRenderer decibels_;
    NLineGraph threshold_;
    NLineGraph rangeHeight_;
    std::array<NLoudnessDistributionGraph, 4> distributions_;
    NButton& enabledButton_;
    NButton& settingsButton_;
};

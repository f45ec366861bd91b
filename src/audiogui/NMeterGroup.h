#pragma once

#include "audiogui/NLevelMeterControl.h"
#include "audiogui/NLoudnessMeterControl.h"
#include "gui/controls/NAxisRenderer.h"

class NMenu;

/**
 * The meters of a compressor side by side, each behind its scale: gain reduction, output and loudness.
 * Actualise shows what they have measured since.
 */
class NMeterGroup : public NPanel {
public:
    /** What they show has to live as long. */
    NMeterGroup(NControl& parent, NString name, NLevelMeter& reduction, NLevelMeter& output,
                NLoudnessMeter& loudness);
    ~NMeterGroup() override;

    void SetChannelCount(int count);
    /** Where there are more channels than bars, a menu chooses the first one that is seen: this. */
    std::atomic<int>* firstChannel = nullptr;
    void Actualise() override;

private:
    void OnBoxClicked(const NOnClickParams& click);
    void ShowChannelMenu();
    void OnMenuClosed();

    const NAxisRenderer reductionScale_, outputScale_, loudnessScale_;
    std::vector<NMeterControl*> meters_;
    int channelCount_ = 0;
    std::unique_ptr<NMenu> menu_;
};

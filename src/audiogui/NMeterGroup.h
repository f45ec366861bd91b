#pragma once

#include "audiogui/NLevelMeterControl.h"
#include "audiogui/NLoudnessMeterControl.h"
#include "gui/controls/NAxisRenderer.h"

/**
 * The meters of a compressor side by side, each behind its scale: gain reduction, output and loudness.
 * Actualise shows what they have measured since.
 */
class NMeterGroup : public NPanel {
public:
    /** What they show has to live as long. */
    NMeterGroup(NControl& parent, NString name, NLevelMeter& reduction, NLevelMeter& output,
                NLoudnessMeter& loudness);

    void SetChannelCount(int count);
    void Actualise() override;

private:
    void OnBoxClicked();

    const NAxisRenderer reductionScale_, outputScale_, loudnessScale_;
    std::vector<NMeterControl*> meters_;
};

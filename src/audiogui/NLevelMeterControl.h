#pragma once

#include "audiogui/NMeterControl.h"
#include "dsp/NLevelMeter.h"

/** Shows levels, or how much of them is taken away, with a bar for each channel. */
class NLevelMeterControl : public NMeterControl {
public:
    enum class Kind {
        Peak,              // the bars stand on NVolumeScale(0)
        Reduction,         // they hang from the top, on the same scale
        ReductionDecibels  // and here on NDecibelScale(minimumDb, 0)
    };
    static constexpr double minimumDb = -20;

    /** The meter has to live as long. */
    NLevelMeterControl(NControl& parent, NString name, NLevelMeter& meter, Kind kind);

    void Actualise() override;
    void ResetMaximum() override { meter_.ResetMaximum(); }

    /** After a right click. */
    NEvent<NOnNotifyParams> OnContextMenu;

protected:
    void ShowContextMenu() override { OnContextMenu.Post({.source = this}); }

private:
    double ToGain(double level) const { return kind_ == Kind::Peak ? level : 1 - level; }
    double GetPlace(double level) const;

    NLevelMeter& meter_;
    const Kind kind_;
};

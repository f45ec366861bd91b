#include "audiogui/NLevelMeterControl.h"

#include "values/NUnitTexts.h"

NLevelMeterControl::NLevelMeterControl(NControl& parent, NString name, NLevelMeter& meter, Kind kind)
    : NMeterControl(parent, std::move(name), NLevelMeter::channelCount), meter_(meter), kind_(kind) {
    constexpr double tooLoud = 0.9;  // about -1.8 dB
    if (kind != Kind::Peak) return;
    for (int channel = 0; channel < NLevelMeter::channelCount; ++channel)
        GetBar(channel).zones = {{tooLoud, NStdColor::Shape}, {1, NStdColor::Red}};
}

double NLevelMeterControl::GetPlace(double level) const {
    const double gain = ToGain(level);
    if (kind_ != Kind::ReductionDecibels) return std::sqrt(std::clamp(gain, 0.0, 1.0));
    return std::clamp(1 - 20 * std::log10(gain) / minimumDb, 0.0, 1.0);
}

void NLevelMeterControl::Actualise() {
    for (int channel = 0; channel < GetBarCount(); ++channel) {
        const double level = GetPlace(meter_.Level(channel)), peak = GetPlace(meter_.HeldLevel(channel));
        const NBarMeter::Range range =
            kind_ == Kind::Peak ? NBarMeter::Range{0, level} : NBarMeter::Range{level, 1};
        GetBar(channel).Show(range, {peak, peak});
    }
    constexpr double quietest = 1e-6;  // the lowest mark of the scale: -120 dB
    const double maximum = ToGain(meter_.Maximum());
    ShowNumber(NFormatVolumeNumber(maximum < quietest ? 0 : maximum));
}

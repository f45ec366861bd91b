#pragma once

#include "audiogui/NMeterControl.h"
#include "dsp/NLoudnessMeter.h"

class NMenu;

/** Shows the loudness of all channels together. Its menu chooses how that is measured. */
class NLoudnessMeterControl : public NMeterControl {
public:
    static constexpr double minimumLU = -36, maximumLU = 18;  // the range of the bar

    /** The meter has to live as long. */
    NLoudnessMeterControl(NControl& parent, NString name, NLoudnessMeter& meter);
    ~NLoudnessMeterControl() override;

    void Actualise() override;
    void ResetMaximum() override { meter_.ResetMaximum(); }

protected:
    void ShowContextMenu() override;

private:
    void OnMenuClosed();

    NLoudnessMeter& meter_;
    std::unique_ptr<NMenu> menu_;
};

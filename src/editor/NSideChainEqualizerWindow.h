#pragma once

#include "audiogui/NEditSource.h"
#include "compressor/NBrevane.h"
#include "gui/core/NWindow.h"

/** Shapes what the compressor's level detector hears. While the equalizer is off, only the title is left. */
class NSideChainEqualizerWindow : public NWindow {
public:
    NSideChainEqualizerWindow(NControl& owner, NBrevane& compressor);

    /** Shows what the settings are now. */
    void Actualise() override;

private:
    void OnEnabledClicked();

    NSideChainFilter& GetFilter() const { return compressor_.Processor().options.sideChain; }
    NEditSource<NEqualizer> MakeSource() const;
    void Apply() const;

    NBrevane& compressor_;
    NCaptionButton& enabled_;
};

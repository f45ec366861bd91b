#include "editor/NSideChainEqualizerWindow.h"

#include "audiogui/NEqualizerEditor.h"
#include "core/NTranslate.h"
#include "gui/controls/NOkCancelButtons.h"
#include "module/NHelpText.h"

NSideChainEqualizerWindow::NSideChainEqualizerWindow(NControl& owner, NBrevane& compressor)
    : NWindow(&owner, NString("SideChainEqSettings"), NTranslate("Side-chain equalizer settings")),
      compressor_(compressor) {
    savesChildrenState = false;  // they show what the compressor keeps
    NOkCancelButtons(*this, false);
    auto& editor = Add<NEqualizerEditor>("EqEditor", MakeSource());
    editor.minimalClientSize = {400, 400};
    SetClientControl(&editor);

    const bool isOn = GetFilter().isEqualized;
    auto& enabled = AddCaptionButton(std::make_unique<NCaptionButton>(
        NString("Enabled"), NContentData{.image = NStdIcon::Enable}, true, isOn));
    enabled.help = NHelpText("NSideChainEqualizerWindow", "Enable");
    enabled.OnClick.Connect<&NSideChainEqualizerWindow::OnEnabledClicked>(this);
    SetCollapsed(!isOn);
}

void NSideChainEqualizerWindow::OnEnabledClicked(const NOnItemParams<NCaptionButton*>& params) {
    const bool isOn = params.item->state.Get();
    {
        const NScopedLock guard(compressor_.Lock());
        GetFilter().isEqualized = isOn;
    }
    Apply();
    SetCollapsed(!isOn);
}

NEqualizerSource NSideChainEqualizerWindow::MakeSource() const {
    return {GetFilter().equalizer, compressor_.Lock(),
            [this] { return compressor_.Processor().SampleRate(); }, [this] { Apply(); }};
}

void NSideChainEqualizerWindow::Apply() const {
    {
        const NScopedLock guard(compressor_.Lock());
        compressor_.Processor().UpdateSideChain();
    }
    compressor_.ApplyAndNotifyHost();
}

#include "editor/NSideChainEqualizerWindow.h"

#include "audiogui/NEqualizerEditor.h"
#include "core/NTranslate.h"
#include "gui/controls/NOkCancelButtons.h"
#include "module/NHelpText.h"

NSideChainEqualizerWindow::NSideChainEqualizerWindow(NControl& owner, NBrevane& compressor)
    : NWindow(&owner, NString("SideChainEqSettings"), NTranslate("Side-chain equalizer settings")),
      compressor_(compressor),
      enabled_(AddCaptionButton("Enabled", NContentData{.image = NStdIcon::Enable}, true)) {
    savesChildrenState = false;  // they show what the compressor keeps
    SetHelp(NHelpText("NSideChainEqualizerWindow"));
    NOkCancelButtons(*this, false);
    auto& editor = Add<NEqualizerEditor>("EqEditor", MakeSource());
    editor.minimalClientSize = {400, 400};
    SetClientControl(&editor);

    enabled_.help = NHelpText("NSideChainEqualizerWindow", "Enable");
    enabled_.OnClick.Connect<&NSideChainEqualizerWindow::OnEnabledClicked>(this);
    Actualise();
}

void NSideChainEqualizerWindow::Actualise() {
    const bool isOn = GetFilter().isEqualized;
    enabled_.state.Set(isOn);
    SetCollapsed(!isOn);
    Invalidate();
}

void NSideChainEqualizerWindow::OnEnabledClicked() {
    const bool isOn = enabled_.state.Get();
    {
        const NScopedLock guard(compressor_.Lock());
        GetFilter().isEqualized = isOn;
    }
    Apply();
    Actualise();
}

NEditSource<NEqualizer> NSideChainEqualizerWindow::MakeSource() const {
    return {GetFilter().equalizer, compressor_.Lock(), [this](const auto& change) {
                change();
                Apply();
            }};
}

void NSideChainEqualizerWindow::Apply() const {
    compressor_.UpdateSideChain();
    compressor_.ApplyAndNotifyHost();
}

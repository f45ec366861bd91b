#include "gui/controls/NKeyboardWindow.h"

#include "core/NTranslate.h"
#include "gui/controls/NButton.h"
#include "gui/controls/NEdit.h"
#include "gui/controls/NKeyboardControl.h"
#include "gui/core/NLayoutSide.h"

NKeyboardWindow::NKeyboardWindow(NEdit& source)
    : NWindow(&source, "KeyboardWindow", NTranslate("Keyboard")),
      edit_(Add<NEdit>("Edit", NString(), false)) {
    savesStateFile = movesToScreenCenter = false;
    SetCaptionType(NCaptionType::None);
    edit_.CopyEditState(source);
    AddLayout<NLayoutTop>().AddControl(edit_);
    auto& close = Add<NButton>("Close", NButton::Kind::Close);
    close.isTabStop = false;
    AddLayout<NLayoutBottom>().AddControl(close);
    SetClientControl(&edit_.AddKeyboard(*this));

    PrepareWindowForShow();
    const int overhang = (GetSize().width - source.GetSize().width) / 2;
    MoveIntoWorkArea(source.GetScreenOrigin() - NPoint{overhang, 0});
    edit_.TakeFocus();
}

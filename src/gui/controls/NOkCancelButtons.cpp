#include "gui/controls/NOkCancelButtons.h"

static NButton& AddButton(NControl& parent, NLayout& layout, NString name, NButton::Kind kind) {
    auto& button = parent.Add<NButton>(std::move(name), kind);
    layout.AddControl(button);
    return button;
}

NOkCancelButtons::NOkCancelButtons(NControl& parent, bool withCancel)
    : layout(parent.AddLayout<NLayoutBottom>()),
      okButton(AddButton(parent, layout, "okbutton", NButton::Kind::Ok)) {
    okButton.minimalClientSize.height = 20;
    okButton.MakeDefaultButton();
    if (withCancel) cancelButton = &AddButton(parent, layout, "cancelbutton", NButton::Kind::Cancel);
}

NCloseButton::NCloseButton(NControl& parent)
    : layout(parent.AddLayout<NLayoutBottom>()),
      closeButton(AddButton(parent, layout, "closebutton", NButton::Kind::Close)) {
    closeButton.MakeDefaultButton();
}

#include "gui/core/NContainer.h"

#include "gui/controls/NStatic.h"
#include "gui/core/NLayoutGrid.h"

static NLayout& GetFormLayout(NControl& form) {
    const int count = form.GetLayouts().Count();
    return count > 0 ? *form.GetLayouts()[count - 1] : form.AddLayout<NLayoutGrid>(2);
}

NStatic& NContainer::AddLabel(NContentDataRef label, const NControl& control) {
    auto& text = Add<NStatic>(control.GetName() + "Label", std::move(label));
    GetFormLayout(*this).AddControl(text);
    return text;
}

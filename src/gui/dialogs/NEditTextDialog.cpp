#include "gui/dialogs/NEditTextDialog.h"

#include "gui/controls/NKeyboardControl.h"
#include "gui/controls/NOkCancelButtons.h"
#include "gui/controls/NStatic.h"
#include "gui/core/NForcedCursor.h"

NEditTextDialog::NEditTextDialog(NControl* owner, NString text, const Options& options)
    : NWindow(owner, options.isMultiline ? NString("EditDialogMultiLine") : NString("EditDialog"),
              options.title),
      editor_(Add<NEdit>("Editor", std::move(text), false)) {
    savesChildrenState = false;
    if (options.title.IsEmpty()) SetCaptionType(NCaptionType::None);
    SetSize({GetWorkArea().Size().width / 4, 0});
    const NOkCancelButtons buttons(*this, options.hasCancelButton);

    editor_.placement.border = {5, 5};
    editor_.filter = options.filter;
    if (options.isPassword) editor_.mask = u'\u25CF';
    if (options.isMultiline) {
        editor_.SetMultiline(true);
        editor_.minimalClientSize = {200, 200};
    }
    AddLayout<NLayoutBottom>().AddControl(editor_.AddKeyboard(*this));
    AddLayout<NLayoutBottom>().AddControl(editor_);
    if (options.info->HasImage() || !options.info->GetText().IsEmpty()) {
        auto& info = Add<NStatic>("Info", options.info);
        info.placement.border = {5, 10};
        SetClientControl(&info);
    }

    editor_.SetSelection(0, NString::toEnd);
    editor_.TakeFocus();
}

std::optional<NString> NEditTextDialog::Run(NControl* owner, NString text, const Options& options) {
    const NForcedCursor cursor({});
    NEditTextDialog dialog(owner, std::move(text), options);
    return dialog.ShowModal() == NModalValue::Ok ? std::optional(dialog.GetText()) : std::nullopt;
}

void NEditTextDialog::OnHidden() {
    NWindow::OnHidden();
    if (GetModalResult() == NModalValue::Ok) TextEntered.Call({.source = this, .item = GetText()});
}

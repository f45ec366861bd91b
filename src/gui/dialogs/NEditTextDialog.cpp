#include "gui/dialogs/NEditTextDialog.h"

#include "gui/controls/NKeyboardControl.h"
#include "gui/controls/NOkCancelButtons.h"
#include "gui/controls/NStatic.h"
#include "gui/core/NForcedCursor.h"
#include "gui/core/NWindows.h"

NEditTextDialog::NEditTextDialog(NControl* owner, NString text, const Options& options)
    : NWindow(owner, options.isMultiline ? NString("EditDialogMultiLine") : NString("EditDialog"),
              options.title),
      accepts_(options.accepts),
      editor_(Add<NEdit>("Editor", std::move(text), false)),
      openedMs_(NWindows::Get().GetWindowSystem().Now()) {
    savesChildrenState = false;
    if (options.title.IsEmpty()) SetCaptionType(NCaptionType::None);
    SetSize({GetWorkArea().Size().width / 4, 0});
    const NOkCancelButtons buttons(*this, options.hasCancelButton);
    buttons.okButton.modalValue = NModalValue::None;
    buttons.okButton.OnClick.Connect<&NEditTextDialog::Confirm>(this);

    editor_.placement.border = {5, 5};
    editor_.filter = options.filter;
    if (options.isPassword) editor_.mask = u'\u25CF';
    auto& info = Add<NStatic>("Info", options.info);
    info.placement.border = {5, 10};
    info.SetVisible(options.info->HasImage() || !options.info->GetText().IsEmpty());
    if (options.isMultiline) {
        ArrangeAroundEditor(info);
    } else {
        ArrangeAroundInfo(info);
    }

    editor_.SetSelection(0, NString::toEnd);
    editor_.TakeFocus();
}

void NEditTextDialog::ArrangeAroundInfo(NControl& info) {
    AddLayout<NLayoutBottom>().AddControl(editor_.AddKeyboard(*this));
    AddLayout<NLayoutBottom>().AddControl(editor_);
    SetClientControl(&info);
}

void NEditTextDialog::ArrangeAroundEditor(NControl& info) {
    editor_.SetMultiline(true);
    editor_.minimalClientSize = {200, 200};
    editor_.placement.ratio.height = 100;
    AddLayout<NLayoutTop>().AddControl(info);
    AddLayout<NLayoutBottom>().AddControl(editor_.AddKeyboard(*this));
    SetClientControl(&editor_);
}

std::optional<NString> NEditTextDialog::Run(NControl* owner, NString text, const Options& options) {
    const NForcedCursor cursor({});
    NEditTextDialog dialog(owner, std::move(text), options);
    return dialog.ShowModal() == NModalValue::Ok ? std::optional(dialog.GetText()) : std::nullopt;
}

/** A text that will not do stays open, ready to be typed anew. */
void NEditTextDialog::Confirm() {
    if (!accepts_ || accepts_(GetText())) return CloseWindow(NModalValue::Ok);
    editor_.SetSelection(0, NString::toEnd);
    editor_.TakeFocus();
}

/**
 * What belongs to the click that has opened it does not close it: the second press of a double-click, and the
 * focus that the window manager gives to the window that was clicked.
 */
bool NEditTextDialog::ProcessEvent(const NSystemEvent& event) {
    constexpr int longestDoubleClickMs = 500;
    closesOnDeactivation = NWindows::Get().GetWindowSystem().Now() > openedMs_ + longestDoubleClickMs;
    return NWindow::ProcessEvent(event);
}

void NEditTextDialog::OnHidden() {
    NWindow::OnHidden();
    if (GetModalResult() == NModalValue::Ok) TextEntered.Call({.source = this, .item = GetText()});
}

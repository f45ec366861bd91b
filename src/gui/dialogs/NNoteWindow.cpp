#include "gui/dialogs/NNoteWindow.h"

#include "core/NTranslate.h"
#include "gui/controls/NContainer.h"
#include "gui/controls/NMultiLineEdit.h"
#include "gui/controls/NOkCancelButtons.h"
#include "gui/controls/NStatic.h"

static NString TitleOr(NString title, const NString& usual) {
    return title.IsEmpty() ? usual : std::move(title);
}

static void AddInfo(NWindow& window, const NContentDataRef& content) {
    auto& info = window.Add<NStaticMultiLine>("info", content);
    info.isPlastic = true;
    window.minimalClientSize.width = 440;
    window.AddLayout<NLayoutTop>().AddControl(info);
}

static NEdit& AddField(NContainer& form, NString name, const NString& label, NString hint = {}) {
    auto& edit = form.Add<NEdit>(std::move(name));
    edit.hint = std::move(hint);
    form.AddLabel(label, edit);
    return edit;
}

NNoteWindow::NNoteWindow(NControl* owner, NString name, NString title, const NContentDataRef& info)
    : NWindow(owner, std::move(name), TitleOr(std::move(title), NTranslate("Enter your note"))),
      form_(Add<NContainer>("form")),
      email_(AddField(form_, "email", NTranslate("E-mail"))),
      note_(Add<NMultiLineEdit>("text")) {
    closesOnDeactivation = false;  // one may look something up while writing
    if (!info->GetText().IsEmpty()) AddInfo(*this, info);
    AddLayout<NLayoutTop>().AddControl(form_);
    note_.minimalClientSize = {300, 300};
    note_.savesState = false;
    SetClientControl(&note_);
    const NOkCancelButtons buttons(*this);
}

static NContentData MakeSubmissionInfo() {
    return {
        .text = NTranslate(
            "If you click Ok, the current settings will be sent to Tarvik. We may then publish them in the "
            "next version, or even make a template of them. You can tell something about yourself, which all "
            "users of the preset may see. Creators of good presets may also be rewarded with free software."),
        .image = NStdIcon::Up};
}

NNoteWindowWithAttachement::NNoteWindowWithAttachement(NString windowName, NString title)
    : NWindow(nullptr, std::move(windowName), TitleOr(std::move(title), NTranslate("Submit preset"))),
      form_(Add<NContainer>("form")),
      name(AddField(form_, "name", NTranslate("Name"), NTranslate("Not required"))),
      email(AddField(form_, "email", NTranslate("E-mail"))),
      website(AddField(form_, "www", NTranslate("Website"), NTranslate("Not required"))),
      notes(AddField(form_, "note", NTranslate("Notes"), NTranslate("Not required"))) {
    closesOnDeactivation = false;
    AddInfo(*this, MakeSubmissionInfo());
    const NOkCancelButtons buttons(*this);
    form_.placement.border.height = 8;
    SetClientControl(&form_);
}

#include "editor/NContactMaker.h"

#include "core/NBackgroundTask.h"
#include "core/NTranslate.h"
#include "gui/dialogs/NAwaitTask.h"
#include "gui/dialogs/NNoteWindow.h"
#include "gui/dialogs/NTellFailure.h"
#include "plugin/NTarvikAudioEffectPlugin.h"

/** Shows the form until what it holds is sent, or the user gives up. */
template <class MakeWork>
static void SendForm(NWindow& editor, NWindow& form, const NString& success, MakeWork makeWork) {
    bool isSent = false;
    while (!isSent && form.ShowModal(&editor) == NModalValue::Ok) {
        NTellFailure(editor, [&] {
            const NBackgroundTask task(makeWork());
            NAwaitTask(editor, task, {form.GetCaption()});
            isSent = true;
        });
    }
    if (isSent) NMessageDialogWindow::ShowInformation(NTranslate(success), &editor);
}

void NContactSupport(NWindow& editor, const NNoteService& service) {
    const NContentData info = {
        .text = NTranslate(
            "You can use this form to contact Tarvik directly. Tell us your opinions, ideas, the bugs that "
            "you have found, or just anything that you want our people to know. It helps us to improve our "
            "software as much as possible!"),
        .image = NStdBitmap::Notice};
    NNoteWindow form(&editor, "note", {}, info);
    SendForm(editor, form, "Your note has been sent.", [&] {
        const NNote note = {.subject = "NBREVANE (PROG)", .text = form.GetNote(), .email = form.GetEmail()};
        return [=](const NBackgroundTask::Progress& progress) { NSubmitNote(service, note, progress.check); };
    });
}

void NSendPreset(NWindow& editor, NTarvikAudioEffectPlugin& plugin, const NNoteService& service) {
    NNoteWindowWithAttachement form("SendPreset");
    SendForm(editor, form, "Your preset has been submitted.", [&] {
        const NPresetAuthor author = {.name = form.name.GetText(),
                                      .email = form.email.GetText(),
                                      .website = form.website.GetText(),
                                      .notes = form.notes.GetText()};
        NXMLItem settings;
        plugin.StoreSettings(NSaveTo(settings));
        return [=, name = plugin.ProductName()](const NBackgroundTask::Progress& progress) {
            NSubmitPreset(service, name, author, settings, progress.check);
        };
    });
}

#include "gui/help/NHelpWindow.h"

#include "core/NTranslate.h"
#include "gui/content/NSTML.h"
#include "gui/controls/NButton.h"
#include "gui/core/NForcedCursor.h"
#include "gui/dialogs/NFileDialog.h"
#include "gui/dialogs/NOpenInBrowser.h"
#include "gui/dialogs/NTellFailure.h"
#include "gui/draw/NPNGCodec.h"
#include "gui/help/NDocumentation.h"
#include "gui/help/NHelpPage.h"
#include "module/NHelpText.h"
#include "streams/NFile.h"
#include "streams/NStdFileStream.h"

NHelpWindow::NHelpWindow(NControl& control, NContentDataRef text, NString title, bool offersDocumentation)
    : NViewerWindow(&control, "help", std::move(text), std::move(title)) {
    savesStateFile = false;
    minimalClientSize.width = 400;
    if (!offersDocumentation) return;
    auto& button = Add<NButton>("Generate", NTranslate("View in web browser"));
    button.modalValue = NModalValue::Yes;
    button.SetHelp(NHelpText("NHelpWindow", "View in web browser"));
    GetButtonRow().AddControl(button);
    GetButtonRow().MoveLastControl(0);
}

/** A name as that of a file, without that of the maker. */
static NString MakeFileName(NString name) {
    name.Replace("Tarvik ", "");
    name.Replace(u'/', "");
    return name;
}

/** A folder for what is written about the product. */
static NString MakeDocumentationFolder(const NString& name = {}) {
    const NString folder = NFile::CombinePath(NWindows::Get().GetDataFolder(), "Documentations/" + name);
    NFile::CreatePath(folder);
    return folder;
}

static void OpenDocumentation(NControl& control) {
    const NString name = MakeFileName(control.GetName());
    const NString page = NFile::CombinePath(MakeDocumentationFolder(name), name + "_documentation.htm");
    NDocumentation(control, page).Write();
    NOpenInBrowser(control, page);
}

/** Writes it where the user wants it. */
static void SaveDocumentation(NControl& control) {
    NFileDialog dialog(&control, "generatedocumentation", NTranslate("Generate documentation"),
                       NFileDialog::Mode::Save, {{NTranslate("HTML files"), {"htm"}}});
    const std::optional<NString> path = dialog.Run();
    if (path) NTellFailure(control, [&] { NDocumentation(control, *path).Write(); });
}

/** With Ctrl, Alt and Shift the button serves those who write about the product. */
static void OnHelpButton(NControl& control, const NOnClickParams& click, bool isRightClick) {
    const bool holdsAllKeys = click.HoldsAll(NInputState::Control | NInputState::Alt | NInputState::Shift);
    if (holdsAllKeys && isRightClick)
        return NTellFailure(control, [&] { NHelpWindow::SaveWindowImage(control); });
    if (holdsAllKeys) return SaveDocumentation(control);
    if (isRightClick || NHelpWindow::ShowFor(control)) return;
    NHelpWindow(control, NTranslate("Sorry, there is no help for this control."), {}, false).ShowModal();
}

void NHelpWindow::Install(NWindows& windows) {
    windows.showHelp = ShowFor;
    windows.onHelpButton = OnHelpButton;
}

bool NHelpWindow::ShowFor(NControl& control) {
    const NHelpPage page(control);
    if (page.IsEmpty()) return false;
    const NForcedCursor cursor({});
    NHelpWindow window(control, NContentData{.customItem = page.MakeText()}, page.GetTitle(), true);
    const bool isForBrowser = window.ShowModal() == NModalValue::Yes;
    if (isForBrowser) NTellFailure(control, [&] { OpenDocumentation(page.GetControl()); });
    return true;
}

void NHelpWindow::SaveWindowImage(NControl& control) {
    const NForcedCursor cursor(NStdCursor::Wait);
    const NString product = MakeFileName(NFile::ExtractFileName(NWindows::Get().GetDataFolder()));
    const NString folder = MakeDocumentationFolder();
    NString path;
    for (int number = 0; number < 100; ++number) {
        path = NFile::CombinePath(folder, NFormatText("{0}{1;02}.png", product, number));
        if (!NFile::Exists(path)) break;
    }
    NStdFileStream file(path, NStdFileStream::Mode::Create);
    NPNGCodec::Write(control.GetWindow().CaptureImage(), file);
    file.Close();
}

#include "editor/NEditorModule.h"

#include "audiogui/NSignalGeneratorEditor.h"
#include "core/NFormat.h"
#include "core/NTranslate.h"
#include "editor/NEditorWindow.h"
#include "gui/definitions/NXmlLoader.h"
#include "gui/dialogs/NMessageDialogWindow.h"
#include "gui/dialogs/NValueEntry.h"
#include "gui/help/NHelpWindow.h"
#include "gui/style/NTexturedStyle.h"
#include "module/ModuleEntry.h"
#include "module/NLibraryHandle.h"
#include "platform/HostView.h"
#include "platform/NShowMessageBox.h"
#include "presets/NControlPresetBar.h"
#include "streams/NFile.h"

NEditorModule::~NEditorModule() {
    const GuiLock guard;
    windows_.reset();
    NWindowSystem().Close();  // hosts may have idled without any window
}

void NEditorModule::Initialize() {
    NModule::Initialize();
    services_.Add({"NWindowsConfiguration", [](NModule&, NHostCallParams& arguments) -> std::int64_t {
                       NWindows::Share(reinterpret_cast<NWindows*>(arguments[0].value));
                       return 0;
                   }});
    services_.Add({"NWindowsCreateStyle", [](NModule& module, NHostCallParams& arguments) -> std::int64_t {
                       const auto* name = reinterpret_cast<const char*>(arguments[0].value);
                       return static_cast<NEditorModule&>(module).CreateStyle(name ? NString::Copy(name)
                                                                                   : NString());
                   }});
    services_.Add({"NWindowsRegisterStyle", [](NModule& module, NHostCallParams& arguments) -> std::int64_t {
                       static_cast<NEditorModule&>(module).RegisterStyle(arguments[0].value != 0);
                       return 0;
                   }});
}

void NEditorModule::DLLLoaded(NLibraryHandle& library) {
    NModule::DLLLoaded(library);
    if (!NWindows::Exist()) return;
    NGuard([&] {
        NHostCallParams arguments;
        arguments[0].value = reinterpret_cast<std::intptr_t>(&NWindows::Get());
        library.CallService("NWindowsConfiguration", arguments);
    });
}

/** Once, however often a host tries to open an editor. */
static void TellMissingResources() {
    static bool isTold = false;
    if (std::exchange(isTold, true)) return;
    const NString message = NTranslate(
        "Could not load required resources. The software has not been installed correctly. Please reinstall "
        "it, and contact our support if that does not help.");
    NShowMessageBox(message + "\n\n" + NTexturedStyle().GetStylesFolder());
}

void NEditorModule::CreateWindows() {
    if (NWindows::Exist()) return;
    try {
        MakeWindows();
    } catch (...) {
        TellMissingResources();
        throw;
    }
}

void NEditorModule::MakeWindows() {
    windows_ = std::make_unique<NWindows>(MakeStyle(), GetModuleDataPath());
    NXmlLoader::Install(*windows_);
    NHelpWindow::Install(*windows_);
    NMessageDialogWindow::Install(*windows_);
    NValueEntry::Install(*windows_);
    NControlPresetBar::Install(*windows_);
    NSignalGeneratorEditor::Install(*windows_);
}

NString NEditorModule::GetStyleFile() {
    return NFile::CombinePath(NEnsureModule()->GetModuleDataPath(), "Style.cfg");
}

std::unique_ptr<NStyle> NEditorModule::MakeStyle() {
    NXMLItem configuration;
    NGuard([&] { configuration.LoadFromFile(GetStyleFile()); });
    auto style = std::make_unique<NTexturedStyle>();
    try {
        style->LoadConfiguration(configuration);
        style->Initialize();
    } catch (const NException& exception) {
        const NString notice = NTranslate("The style \"{0}\" cannot be used: {1}");
        NEditorWindow::notice = NFormatText(notice, style->GetStyleName(), exception.Message());
        style = std::make_unique<NTexturedStyle>();
        style->LoadOwnStyle(configuration);
        style->Initialize();
    }
    return style;
}

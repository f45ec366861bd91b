#include "editor/NEditorModule.h"

#include "audiogui/NSignalGeneratorEditor.h"
#include "gui/definitions/NXmlLoader.h"
#include "gui/dialogs/NMessageDialogWindow.h"
#include "gui/dialogs/NValueEntry.h"
#include "gui/help/NHelpWindow.h"
#include "gui/style/NTexturedStyle.h"
#include "module/ModuleEntry.h"
#include "platform/HostView.h"
#include "presets/NControlPresetBar.h"
#include "streams/NFile.h"

NEditorModule::~NEditorModule() {
    const GuiLock guard;
    windows_.reset();
}

void NEditorModule::CreateWindows() {
    if (windows_) return;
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
    style->LoadConfiguration(configuration);
    return style;
}

#include "editor/NEditorModule.h"

#include "gui/dialogs/NMessageDialogWindow.h"
#include "gui/dialogs/NValueEntry.h"
#include "gui/richtext/NHelpWindow.h"
#include "gui/style/NStyle.h"
#include "platform/HostView.h"

NEditorModule::~NEditorModule() {
    const GuiLock guard;
    windows_.reset();
}

void NEditorModule::CreateWindows() {
    if (windows_) return;
    windows_ = std::make_unique<NWindows>(MakeStyle(), GetModuleDataPath());
    NHelpWindow::Install(*windows_);
    NMessageDialogWindow::Install(*windows_);
    NValueEntry::Install(*windows_);
}

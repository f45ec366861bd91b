#include "editor/NEditorModule.h"

#include "gui/style/NStyle.h"
#include "platform/HostView.h"
#include "platform/NativeWindow.h"

NEditorModule::~NEditorModule() {
    if (!windows_) return;
    const GuiLock guard;
    windows_.reset();
    CloseScreen();
}

void NEditorModule::CreateWindows() {
    if (!windows_) windows_ = std::make_unique<NWindows>(MakeStyle(), GetModuleDataPath());
}

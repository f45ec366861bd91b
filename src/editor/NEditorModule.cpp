#include "editor/NEditorModule.h"

#include "gui/style/NStyle.h"
#include "platform/HostView.h"

NEditorModule::~NEditorModule() {
    const GuiLock guard;
    windows_.reset();
}

void NEditorModule::CreateWindows() {
    if (!windows_) windows_ = std::make_unique<NWindows>(MakeStyle(), GetModuleDataPath());
}

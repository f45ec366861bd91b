#include "editor/NEditorWindow.h"

#include "gui/core/NWindows.h"
#include "gui/dialogs/NMessageDialogWindow.h"
#include "plugin/NPluginConfiguration.h"

/** What is around an editor at most: borders, and above it a title and the host's own buttons. */
static constexpr NSize hostFrame = {31, 100};

NEditorWindow::NEditorWindow(NAudioPlugin& plugin)
    : NWindow(nullptr, plugin.ProductName(), {}, NWindowKind::Tool), plugin_(plugin) {
    SetCaptionType(NCaptionType::None);
    movesToScreenCenter = false;
    savesWindowPosition = false;
    fitsOnScreen = false;  // the host has it in a window of its own
    closesOnEscape = false;
    closesOnDeactivation = false;
}

void NEditorWindow::TakeDefaultSize() {
    PrepareWindowForShow();
    const auto [width, height] = NPluginConfiguration::GetDefaultSize(plugin_.ProductName());
    if (width <= 0) return;
    const NSize room = NWindows::Get().GetWindowSystem().GetWorkArea().Size() - hostFrame;
    SetSize(NSize{std::min(width, room.width), std::min(height, room.height)} | GetMinimalSize());
}

void NEditorWindow::Open(std::uintptr_t hostWindow) {
    constexpr int refreshMs = 50;
    NWindows::Get().SetTabletMode(NPluginConfiguration::Get(NPluginConfiguration::Switch::TabletMode));
    SetHostParent(hostWindow);
    plugin_.SetEditor(this);
    ShowAll();
    ShowWindow();
    StartTimer(refreshMs);
}

void NEditorWindow::Close() {
    StopTimer();
    plugin_.SetEditor(nullptr);
    HideWindow();
    SetHostParent(0);
}

void NEditorWindow::Refresh() {
    plugin_.EffectHost().Effect().ProcessUpdate();
    if (!notice.IsEmpty()) NMessageDialogWindow::ShowError(std::exchange(notice, {}), this);
}

/** The host's window has to follow. */
void NEditorWindow::OnWindowResized(NSize before, NSize now) {
    if (!IsEmbedded() || now == before || plugin_.ResizeEditor(now.width, now.height)) return;
    SetWindowRectangle(NRect::Of(NPoint{0, 0}, before));
}

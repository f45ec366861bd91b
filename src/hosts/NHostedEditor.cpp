#include "hosts/NHostedEditor.h"

#include "gui/core/NWindows.h"
#include "hosts/NHostKeys.h"
#include "platform/HostView.h"
#include "platform/Waiting.h"

static NWindowId GetId(const NWindow& window) { return window.GetSystemWindow().Id(); }

NHostedEditor::~NHostedEditor() {
    const GuiLock guard;
    window_.reset();
}

NEditorWindow* NHostedEditor::GetOrMakeWindow() {
    if (!window_ && Exists()) {
        window_ = product.makeEditor(plugin_);
        if (window_) window_->TakeDefaultSize();
    }
    return window_.get();
}

std::optional<NSize> NHostedEditor::GetSize() {
    const GuiLock guard;
    const NEditorWindow* window = GetOrMakeWindow();
    return window ? std::optional(window->GetSize()) : std::nullopt;
}

NSize NHostedEditor::GetMinimalSize() const {
    const GuiLock guard;
    return window_ ? window_->GetMinimalSize() : NSize();
}

void NHostedEditor::Resize(NSize size) {
    const GuiLock guard;
    if (window_) window_->SetWindowRectangle(NRect::Of({0, 0}, size));
}

bool NHostedEditor::Open(std::uintptr_t hostWindow) {
    const GuiLock guard;
    NEditorWindow* window = GetOrMakeWindow();
    if (!window) return false;
    window->Open(hostWindow);
    return true;
}

void NHostedEditor::FollowHostWindow() {
    const GuiLock guard;
    if (window_) FollowHostSize(GetId(*window_));
}

void NHostedEditor::ResizeHostWindow(NSize size) {
    const GuiLock guard;
    if (window_) ResizeHostOf(GetId(*window_), size);
}

bool NHostedEditor::Close() {
    const GuiLock guard;
    if (!window_) return true;
    const bool isIdle = EndDialogs(GetId(*window_));
    window_->Close();
    return isIdle;
}

bool NHostedEditor::ProcessKey(char16_t character, int hostKey, bool isDown) {
    const GuiLock guard;
    if (!window_) return false;
    const std::uint8_t inputState = NWindows::Get().GetWindowSystem().GetInputState();
    const auto isUsed = std::make_shared<bool>(false);  // the handler may go on after this call
    for (NSystemEvent event : NTranslateHostKey(character, hostKey, isDown, inputState)) {
        event.position = window_->GetMousePosition();
        RunHandler(GetId(*window_), [window = window_.get(), event, isUsed] {
            if (window->DispatchEvent(event)) *isUsed = true;
        });
    }
    if (!isDown) return usedKeys_.erase({character, hostKey}) > 0;
    if (*isUsed) usedKeys_.insert({character, hostKey});
    return *isUsed;
}

#include "hosts/vst3/NAudioPluginVST3View.h"

#include <cstring>

#include "hosts/vst3/NPluginFactory.h"
#include "platform/NInputState.h"
#include "platform/NWindowSystem.h"
#include "platform/Waiting.h"

using namespace Steinberg;

NAudioPluginVST3View::NAudioPluginVST3View(NAudioPluginVST3Adapter& adapter, NHostedEditor& editor)
    : adapter_(&adapter), editor_(editor) {}

NAudioPluginVST3View::~NAudioPluginVST3View() { removed(); }

void* NAudioPluginVST3View::FindInterface(const TUID id) {
    return FindIn({{FUnknown_iid, static_cast<IPlugView*>(this)},
                   {IPlugView_iid, static_cast<IPlugView*>(this)},
                   {Linux::ITimerHandler_iid, static_cast<Linux::ITimerHandler*>(this)},
                   {Linux::IEventHandler_iid, static_cast<Linux::IEventHandler*>(this)}},
                  id);
}

tresult NAudioPluginVST3View::isPlatformTypeSupported(FIDString type) {
    return type && std::strcmp(type, kPlatformTypeX11EmbedWindowID) == 0 ? kResultTrue : kResultFalse;
}

tresult NAudioPluginVST3View::attached(void* hostWindow, FIDString) {
    hostWindow_ = reinterpret_cast<std::uintptr_t>(hostWindow);
    const tresult result = Start();
    if (result != kResultOk) hostWindow_ = 0;
    return result;
}

/** An editor without a run loop would stay dead. So one that has no frame yet waits for it. */
tresult NAudioPluginVST3View::Start() {
    return NGuard(kResultFalse, [&] {
        const IPtr<Linux::IRunLoop> runLoop = FindRunLoop();
        if (!runLoop) return frame_ ? kResultFalse : kResultOk;
        adapter_->openView = this;
        if (!editor_.Open(hostWindow_)) return kResultFalse;
        runLoop_ = runLoop;
        StartPumping();
        return kResultOk;
    });
}

/** Hosts offer it in one of three places. */
IPtr<Linux::IRunLoop> NAudioPluginVST3View::FindRunLoop() const {
    FUnknown* const places[] = {frame_, adapter_->HostContext(), NPluginFactory::Get().HostContext()};
    for (FUnknown* place : places) {
        void* runLoop = nullptr;
        if (place && place->queryInterface(Linux::IRunLoop_iid, &runLoop) == kResultOk)
            return owned(static_cast<Linux::IRunLoop*>(runLoop));
    }
    return nullptr;
}

tresult NAudioPluginVST3View::removed() {
    hostWindow_ = 0;
    StopPumping();
    if (adapter_->openView != this) return kResultOk;
    adapter_->openView = nullptr;
    NGuard([&] {
        if (!editor_.Close()) adapter_->addRef();  // it is still at work
    });
    return kResultOk;
}

/**
 * A descriptor would wake the host only when there is something to do. But many hosts still ask for it once
 * when the editor has gone in the same turn of their loop, and crash. So a timer does it. The descriptor
 * beside it stays silent: some hosts, such as that of the SDK, run no timer without one.
 */
void NAudioPluginVST3View::StartPumping() {
    constexpr int intervalMs = 10;
    hasTimer_ = runLoop_->registerTimer(this, intervalMs) == kResultOk;
    pump_.emplace(hasTimer_);
    runLoop_->registerEventHandler(this, pump_->Number());
}

void NAudioPluginVST3View::StopPumping() {
    if (!runLoop_) return;
    runLoop_->unregisterEventHandler(this);
    if (hasTimer_) runLoop_->unregisterTimer(this);
    runLoop_ = nullptr;
    pump_.reset();
}

tresult NAudioPluginVST3View::onKeyDown(char16 character, int16 key, int16) {
    return NGuard(kResultFalse,
                  [&] { return editor_.ProcessKey(character, key, true) ? kResultOk : kResultFalse; });
}

tresult NAudioPluginVST3View::onKeyUp(char16 character, int16 key, int16) {
    return NGuard(kResultFalse,
                  [&] { return editor_.ProcessKey(character, key, false) ? kResultOk : kResultFalse; });
}

tresult NAudioPluginVST3View::getSize(ViewRect* size) {
    return NGuard(kResultFalse, [&] {
        const std::optional<NSize> now = editor_.GetSize();
        if (!now) return kResultFalse;
        *size = ViewRect(0, 0, now->width, now->height);
        return kResultOk;
    });
}

tresult NAudioPluginVST3View::onSize(ViewRect* size) {
    NGuard([&] { editor_.Resize({size->getWidth(), size->getHeight()}); });
    return kResultOk;
}

static constexpr std::int64_t answerMs = 300;  // in which a window manager has answered

/**
 * Some hosts ask the window manager for what is missing. Where that says the same size again, it has reasons:
 * it tiles its windows, or the mouse holds an edge of this one. Where desktops are scaled, sizes are rounded.
 */
tresult NAudioPluginVST3View::checkSizeConstraint(ViewRect* size) {
    return NGuard(kResultFalse, [&] {
        constexpr int rounding = 2;
        const GuiLock guard;
        const NSize given(size->getWidth(), size->getHeight()), least = editor_.GetMinimalSize();
        const bool isEnough =
            given.width >= least.width - rounding && given.height >= least.height - rounding;
        if (isEnough) {
            wantedSize_.reset();
            return kResultOk;
        }
        const std::int64_t now = NWindowSystem().Now();
        const bool isAnswer = given == refusedSize_ && now - refusedMs_ < answerMs;
        refusedMs_ = now;
        if (isAnswer) return kResultOk;
        refusedSize_ = given;
        wantedSize_ = given | least;
        size->right = size->left + wantedSize_->width;
        size->bottom = size->top + wantedSize_->height;
        return kResultOk;
    });
}

void NAudioPluginVST3View::onTimer() {
    AskForWantedSize();
    Pump();
}

/** Once more, when the user has let go of the window. */
void NAudioPluginVST3View::AskForWantedSize() {
    constexpr int buttons = NInputState::LeftButton | NInputState::MiddleButton | NInputState::RightButton;
    const GuiLock guard;
    const NWindowSystem system;
    if (!wantedSize_ || system.Now() - refusedMs_ < answerMs || system.GetInputState() & buttons) return;
    refusedMs_ = system.Now();
    const NSize wanted = *std::exchange(wantedSize_, {});
    Resize(wanted.width, wanted.height);
}

tresult NAudioPluginVST3View::setFrame(IPlugFrame* frame) {
    frame_ = frame;
    const bool isWaiting = hostWindow_ && !runLoop_;
    return frame && isWaiting ? Start() : kResultOk;
}

bool NAudioPluginVST3View::Resize(int width, int height) {
    if (!frame_) return false;
    ViewRect size(0, 0, width, height);
    tresult result = kResultFalse;
    const GuiLock guard;
    CallHost([&] { result = frame_->resizeView(this, &size); });
    return result == kResultOk;
}

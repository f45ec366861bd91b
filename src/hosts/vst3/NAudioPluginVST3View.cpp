#include "hosts/vst3/NAudioPluginVST3View.h"

#include <cstring>

#include "platform/Waiting.h"

using namespace Steinberg;

NAudioPluginVST3View::NAudioPluginVST3View(NAudioPluginVST3Adapter& adapter, NHostedEditor& editor)
    : adapter_(&adapter), editor_(editor) {}

NAudioPluginVST3View::~NAudioPluginVST3View() {
    if (runLoop_) removed();
    adapter_->ForgetView(*this);
}

void* NAudioPluginVST3View::FindInterface(const TUID id) {
    return FindIn({{FUnknown_iid, static_cast<IPlugView*>(this)},
                   {IPlugView_iid, static_cast<IPlugView*>(this)},
                   {Linux::IEventHandler_iid, static_cast<Linux::IEventHandler*>(this)}},
                  id);
}

tresult NAudioPluginVST3View::isPlatformTypeSupported(FIDString type) {
    return type && std::strcmp(type, kPlatformTypeX11EmbedWindowID) == 0 ? kResultTrue : kResultFalse;
}

tresult NAudioPluginVST3View::attached(void* hostWindow, FIDString) {
    return NGuard(kResultFalse, [&] {
        if (!editor_.Open(reinterpret_cast<std::uintptr_t>(hostWindow))) return kResultFalse;
        void* runLoop = nullptr;
        if (frame_ && frame_->queryInterface(Linux::IRunLoop_iid, &runLoop) == kResultOk) {
            runLoop_ = owned(static_cast<Linux::IRunLoop*>(runLoop));
            pump_.emplace();
            runLoop_->registerEventHandler(this, pump_->Number());
        }
        return kResultOk;
    });
}

tresult NAudioPluginVST3View::removed() {
    StopPumping();
    NGuard([&] {
        if (!editor_.Close()) adapter_->addRef();  // it is still at work
    });
    return kResultOk;
}

void NAudioPluginVST3View::StopPumping() {
    if (runLoop_) runLoop_->unregisterEventHandler(this);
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

tresult NAudioPluginVST3View::checkSizeConstraint(ViewRect* size) {
    return NGuard(kResultFalse, [&] {
        const NSize least = editor_.GetMinimalSize();
        size->right = std::max(size->right, size->left + least.width);
        size->bottom = std::max(size->bottom, size->top + least.height);
        return kResultOk;
    });
}

tresult NAudioPluginVST3View::setFrame(IPlugFrame* frame) {
    frame_ = frame;
    return kResultOk;
}

bool NAudioPluginVST3View::Resize(int width, int height) {
    if (!frame_) return false;
    ViewRect size(0, 0, width, height);
    tresult result = kResultFalse;
    const GuiLock guard;
    CallHost([&] { result = frame_->resizeView(this, &size); });
    return result == kResultOk;
}

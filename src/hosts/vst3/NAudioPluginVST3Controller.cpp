#include <string_view>

#include "core/NFormat.h"
#include "hosts/vst3/CopyText.h"
#include "hosts/vst3/NAudioPluginVST3View.h"
#include "platform/HostView.h"
#include "platform/Waiting.h"

using namespace Steinberg;
using namespace Steinberg::Vst;

/** Translates the bypass to texts and back. */
static const NEffectParameter bypass({.type = NParameterType::Switch});

int32 NAudioPluginVST3Adapter::getParameterCount() {
    return plugin_->GetParameterCount() + 1 + controllerCount;
}

tresult NAudioPluginVST3Adapter::getParameterInfo(int32 index, ParameterInfo& info) {
    if (index < 0 || index >= getParameterCount()) return kInvalidArgument;
    return NGuard(kResultFalse, [&] {
        info = {};
        const int controller = index - plugin_->GetParameterCount() - 1;
        if (controller >= 0) {
            info.id = firstControllerId + controller;
            CopyText(info.title, NFormatText("Controller {0}", controller + 1));
        } else if (controller == -1) {
            info.id = bypassId;
            info.stepCount = 1;
            info.flags = ParameterInfo::kCanAutomate | ParameterInfo::kIsBypass;
            CopyText(info.title, "Bypass");
        } else {
            info.id = index;
            info.stepCount = plugin_->GetParameterType(index) == NParameterType::Switch ? 1 : 0;
            info.flags = ParameterInfo::kCanAutomate;
            info.defaultNormalizedValue = plugin_->GetParameterDefaultValue(index);
            CopyText(info.title, plugin_->GetParameterID(index));
        }
        return kResultOk;
    });
}

tresult NAudioPluginVST3Adapter::getParamStringByValue(ParamID id, double position, String128 text) {
    return NGuard(kResultFalse, [&] {
        if (IsParameter(id)) {
            CopyText(text, plugin_->GetParameterValueNameFrom01(static_cast<int>(id), position));
        } else if (id == bypassId) {
            CopyText(text, bypass.TextOf(position > 0.5));
        } else {
            CopyText(text, NString::FromDouble(position, 4));
        }
        return kResultOk;
    });
}

tresult NAudioPluginVST3Adapter::getParamValueByString(ParamID id, TChar* text, double& position) {
    return NGuard(kResultFalse, [&] {
        const auto parsed = IsParameter(id)  ? plugin_->ParseParameterValueName(static_cast<int>(id), text)
                            : id == bypassId ? bypass.Parse(text)
                                             : NString(text).ParseDouble();
        if (!parsed) return kResultFalse;
        position = *parsed;
        return kResultOk;
    });
}

double NAudioPluginVST3Adapter::getParamNormalized(ParamID id) {
    if (id == bypassId) return plugin_->isBypassed;
    return IsParameter(id) ? plugin_->GetParameter(static_cast<int>(id)) : 0;
}

bool NAudioPluginVST3Adapter::HasSound() const {
    return std::chrono::steady_clock::now() - latestBlock_.load() < std::chrono::seconds(1);
}

tresult NAudioPluginVST3Adapter::setParamNormalized(ParamID id, double position) {
    if (IsController(id)) return kResultOk;
    if (!HasPosition(id)) return kResultFalse;
    if (!HasSound()) {
        ApplyParameterChange(id, position);
    } else if (id != reportedParameter_) {
        if (!HasLatePositions()) latePositions_.Clear();  // a block has come since they were set
        latePositions_.Set(IndexOf(id), position);
        latestPosition_ = std::chrono::steady_clock::now();
        plugin_->RequestDeferredWork();
    }
    return kResultOk;
}

void NAudioPluginVST3Adapter::DoDeferredWork() {
    if (!HasSound()) return ApplyLatePositions();
    if (HasLatePositions()) plugin_->RequestDeferredWork();
}

void NAudioPluginVST3Adapter::ApplyLatePositions() {
    if (!HasLatePositions()) return;
    latestPosition_ = Time();
    latePositions_.TakeAll([this](int index, double position) {
        const bool isBypass = index == plugin_->GetParameterCount();
        ApplyParameterChange(isBypass ? bypassId : index, position);
    });
}

tresult NAudioPluginVST3Adapter::getMidiControllerAssignment(int32, int16, CtrlNumber controller,
                                                             ParamID& id) {
    if (controller < 0 || controller >= controllerCount) return kResultFalse;
    id = firstControllerId + controller;
    return kResultOk;
}

// What the host is told.

tresult NAudioPluginVST3Adapter::setComponentHandler(IComponentHandler* handler) {
    handler_ = handler;
    if (handler) plugin_->RequestDeferredWork();
    return kResultOk;
}

/** False when there is nobody to tell. */
bool NAudioPluginVST3Adapter::TellHost(const std::function<void(IComponentHandler&)>& message) {
    const GuiLock guard;
    IComponentHandler* handler = handler_;
    if (!handler) return false;
    CallHost([&] { message(*handler); });
    return true;
}

void NAudioPluginVST3Adapter::BeginTouch(int index) {
    TellHost([=](auto& handler) { handler.beginEdit(index); });
}

void NAudioPluginVST3Adapter::EndTouch(int index) {
    TellHost([=](auto& handler) { handler.endEdit(index); });
}

void NAudioPluginVST3Adapter::PerformEdit(ParamID id, double position) {
    latePositions_.Forget(IndexOf(id));
    TellHost([=, this](auto& handler) {
        reportedParameter_ = id;
        handler.performEdit(id, position);
        reportedParameter_ = kNoParamId;
    });
}

void NAudioPluginVST3Adapter::SendAutomation(int index, double value) {
    PerformEdit(static_cast<ParamID>(index), value);
}

void NAudioPluginVST3Adapter::SendBypassAutomation(bool isBypassed) {
    BeginTouch(bypassId);
    PerformEdit(bypassId, isBypassed);
    EndTouch(bypassId);
}

bool NAudioPluginVST3Adapter::ReportLatency() {
    return TellHost([](auto& handler) { handler.restartComponent(kLatencyChanged); });
}

void NAudioPluginVST3Adapter::ReportNewState() {
    TellHost([](auto& handler) {
        void* second = nullptr;
        if (handler.queryInterface(IComponentHandler2_iid, &second) == kResultOk)
            owned(static_cast<IComponentHandler2*>(second))->setDirty(true);
    });
}

// The editor.

IPlugView* NAudioPluginVST3Adapter::createView(FIDString name) {
    if (!NHostedEditor::Exists() || !name || std::string_view(name) != ViewType::kEditor) return nullptr;
    return NGuard(nullptr, [&] { return new NAudioPluginVST3View(*this, editor_); });
}

bool NAudioPluginVST3Adapter::ChangeEditorSize(int width, int height) {
    return openView && openView->Resize(width, height);
}

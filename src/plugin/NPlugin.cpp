#include "plugin/NPlugin.h"

#include "core/NRandom.h"
#include "core/NScopedLock.h"
#include "plugin/NCallMember.h"
#include "plugin/NPresetSource.h"
#include "plugin/NSpecialParameter.h"

std::int64_t NPlugin::Dispatch(NEffectOpcode opcode, NHostCallParams& arguments) {
    switch (opcode) {
        case NEffectOpcode::Connect:
            NCallMember(*this, &NPlugin::Connect, arguments);
            [[fallthrough]];
        case NEffectOpcode::GetInstance:
            return reinterpret_cast<std::int64_t>(this);
        case NEffectOpcode::Destroy:
            Destroy();
            return 0;
        case NEffectOpcode::GetDescription:
            return reinterpret_cast<std::int64_t>(&description_);
        case NEffectOpcode::Notify:
            return NCallMember(*this, &NPlugin::OnNotification, arguments);
        case NEffectOpcode::ParameterChanged:
            return NCallMember(*this, &NPlugin::OnParameterEdited, arguments);
        case NEffectOpcode::CreateEditorContents:
            return NCallMember(*this, &NPlugin::CreateEditorContents, arguments);
        case NEffectOpcode::DestroyEditorContents:
            return NCallMember(*this, &NPlugin::DestroyEditorContents, arguments);
        case NEffectOpcode::StoreParameters:
            return NCallMember(*this, &NPlugin::StoreParameters, arguments);
        case NEffectOpcode::LoadParameters:
            return NCallMember(*this, &NPlugin::LoadParameters, arguments);
        case NEffectOpcode::RandomizeParameters:
            return NCallMember(*this, &NPlugin::RandomizeParameters, arguments);
        default:
            return -1;
    }
}

void NPlugin::Connect(void* host, NHostCallback callback) {
    host_ = host;
    hostCallback_ = callback;
}

void NPlugin::Destroy() {
    { const NScopedLock untilSoundIsThrough(Lock()); }
    delete this;
}

std::int64_t NPlugin::AskHost(NHostRequest request, std::int64_t argument) {
    if (!hostCallback_) return -1;
    NHostCallParams arguments;
    arguments[0].value = argument;
    return hostCallback_(host_, request, arguments);
}

void NPlugin::OnParameterEdited(int index) {
    ParameterChanged(index);
    const auto& parameters = description_.parameters;
    const bool isOne = index >= 0 && static_cast<std::size_t>(index) < parameters.size();
    if (!isOne || parameters[static_cast<std::size_t>(index)].needsApply) ApplySettings();
}

void NPlugin::ApplySettingsIfRequested() {
    if (!needsApply_) return;  // nearly always, and much faster than an exchange
    needsApply_ = false;
    ApplySettings();
}

void NPlugin::EditParameter(int index, double value) {
    description_.parameters[index].Set(value);
    RequestApplySettings();
    AskHost(NHostRequest::ParameterChanged, index);
}

void NPlugin::TouchParameter(int index, bool isHeld) {
    AskHost(isHeld ? NHostRequest::BeginTouch : NHostRequest::EndTouch, index);
}

static NString KeyOf(const NEffectParameter& parameter) { return "parameter" + parameter.id; }

/** The numbers at the end of an ID tell apart the parameters of like groups. */
static NString GroupKeyOf(const NEffectParameter& parameter) {
    NString key = KeyOf(parameter);
    const auto isKept = [](char16_t unit) { return !NString::IsBlank(unit) && (unit < u'0' || unit > u'9'); };
    while (!isKept(key[key.Length() - 1])) key.Delete(key.Length() - 1, 1);
    return key;
}

void NPlugin::StoreParameters(NXMLItem& item) {
    for (const NEffectParameter& parameter : description_.parameters) parameter.Store(item, KeyOf(parameter));
    SerializeSettings(NSaveTo(item));
}

void NPlugin::LoadParameters(NXMLItem& item) {
    for (NEffectParameter& parameter : description_.parameters) parameter.Load(item, KeyOf(parameter));
    SerializeSettings(NLoadFrom(item));
    OnParametersLoaded();
    ApplySettings();
}

std::span<NEffectParameter> NPlugin::GroupAt(int first) const {
    const auto rest = description_.parameters.subspan(
        std::min(static_cast<std::size_t>(std::max(first, 0)), description_.parameters.size()));
    if (rest.empty()) return rest;
    const auto next = std::ranges::find(rest.subspan(1), NParameterType::Group, &NEffectParameter::type);
    return {rest.begin(), next};
}

void NPlugin::StoreParameterGroup(int first, NXMLItem& item) const {
    for (const NEffectParameter& parameter : GroupAt(first)) parameter.Store(item, GroupKeyOf(parameter));
}

void NPlugin::LoadParameterGroup(int first, const NXMLItem& item) {
    for (NEffectParameter& parameter : GroupAt(first)) parameter.Load(item, GroupKeyOf(parameter));
    OnParametersLoaded();
    ApplySettings();
    AskHost(NHostRequest::AllParametersChanged);
}

void NPlugin::RandomizeParameters(double amount) {
    for (NEffectParameter& parameter : description_.parameters)
        if (parameter.isRandomizable) parameter.Randomize(amount);
    if (amount >= 1) RandomizeSignalGenerators();
    ApplySettings();
}

void NPlugin::RandomizeSignalGenerators() {
    for (const NSpecialParameter& special : description_.specialParameters)
        if (special.presets && NRandomState().Draw() % special.randomizeChance == 0)
            special.presets->LoadRandomMix();
}

void NPlugin::RandomizeAttachedPresets() {
    for (const NEffectParameter& parameter : description_.parameters)
        if (parameter.presets) parameter.presets->LoadRandomMix();
}

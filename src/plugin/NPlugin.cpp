#include "plugin/NPlugin.h"

#include "core/NRandom.h"
#include "core/NScopedLock.h"
#include "plugin/NPresetSource.h"
#include "plugin/NSpecialParameter.h"

/** What a cell of a call holds: numbers stand there themselves, but for those with fractions. */
template <class T> static T Take(const NHostCallArgument& argument) {
    if constexpr (std::is_integral_v<T>) {
        return static_cast<T>(argument.value);
    } else if constexpr (std::is_pointer_v<T>) {
        return reinterpret_cast<T>(argument.value);
    } else {
        return *reinterpret_cast<std::remove_reference_t<T>*>(argument.value);
    }
}

/** Calls a function with as many cells as it takes arguments. */
template <class Object, class Result, class... Types>
static std::int64_t Call(Object& object, Result (Object::*function)(Types...), const NHostCallParams& cells) {
    return [&]<std::size_t... index>(std::index_sequence<index...>) {
        if constexpr (std::is_void_v<Result>) {
            (object.*function)(Take<Types>(cells[index])...);
            return std::int64_t{0};
        } else {
            return std::int64_t{(object.*function)(Take<Types>(cells[index])...)};
        }
    }
    (std::index_sequence_for<Types...>());
}

std::int64_t NPlugin::Dispatch(NEffectOpcode opcode, NHostCallParams& arguments) {
    switch (opcode) {
        case NEffectOpcode::Connect:
            Call(*this, &NPlugin::Connect, arguments);
            [[fallthrough]];
        case NEffectOpcode::GetInstance:
            return reinterpret_cast<std::int64_t>(this);
        case NEffectOpcode::Destroy:
            Destroy();
            return 0;
        case NEffectOpcode::GetDescription:
            return reinterpret_cast<std::int64_t>(&description_);
        case NEffectOpcode::Notify:
            return Call(*this, &NPlugin::OnNotification, arguments);
        case NEffectOpcode::ParameterChanged:
            return Call(*this, &NPlugin::OnParameterEdited, arguments);
        case NEffectOpcode::CreateEditorContents:
            return Call(*this, &NPlugin::CreateEditorContents, arguments);
        case NEffectOpcode::DestroyEditorContents:
            return Call(*this, &NPlugin::DestroyEditorContents, arguments);
        case NEffectOpcode::StoreParameters:
            return Call(*this, &NPlugin::StoreParameters, arguments);
        case NEffectOpcode::LoadParameters:
            return Call(*this, &NPlugin::LoadParameters, arguments);
        case NEffectOpcode::RandomizeParameters:
            return Call(*this, &NPlugin::RandomizeParameters, arguments);
        default:
            return -1;
    }
}

std::int64_t NAudioEffectPlugin::Dispatch(NEffectOpcode opcode, NHostCallParams& arguments) {
    using Effect = NAudioEffectPlugin;
    switch (opcode) {
        case NEffectOpcode::Prepare:
            return Call(*this, &Effect::Prepare, arguments);
        case NEffectOpcode::Process:
            return Call(*this, &Effect::Process, arguments);
        case NEffectOpcode::IsTailSilent:
            return Call(*this, &Effect::IsTailSilent, arguments);
        case NEffectOpcode::GetLatency:
            return Call(*this, &Effect::GetLatency, arguments);
        case NEffectOpcode::ProcessSilence:
            return Call(*this, &Effect::ProcessSilence, arguments);
        case NEffectOpcode::GetTailSize:
            return Call(*this, &Effect::GetTailSize, arguments);
        case NEffectOpcode::ProcessUpdate:
            return Call(*this, &Effect::ProcessUpdate, arguments);
        case NEffectOpcode::RefreshDisplay:
            return Call(*this, &Effect::RefreshDisplay, arguments);
        default:
            return NPlugin::Dispatch(opcode, arguments);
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

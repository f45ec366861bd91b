#include <algorithm>

#include "plugin/NAudioPlugin.h"
#include "plugin/NSpecialParameter.h"

/** Beyond what gets lost on the way through a host or a text. */
static bool AreSamePositions(double a, double b) { return std::abs(a - b) <= 1e-7; }

using Adapters = std::vector<std::unique_ptr<NAutomationAdapter>>;

void NAudioPlugin::CreateParameters() {
    const NPluginDescription& description = Effect().Description();
    std::vector<NEffectParameter*> parameters;
    for (NEffectParameter& parameter : description.parameters) parameters.push_back(&parameter);
    Adapters adapters = AdaptParameters(parameters, 0);
    for (NSpecialParameter& object : description.specialParameters)
        adapters.push_back(std::make_unique<NSpecialParameterAdapter>(object, Effect()));
    AddParameters(std::move(adapters));
}

/** The parameters of the effect that hosts may see, under the names of their groups. */
Adapters NAudioPlugin::AdaptParameters(std::span<NEffectParameter* const> parameters, int index) const {
    Adapters adapters;
    NString group;
    for (NEffectParameter* parameter : parameters) {
        const auto type = parameter->type;
        if (parameter->endsGroup || type == NParameterType::Group) group.Clear();
        if (parameter->isAutomatable && type == NParameterType::Action)
            throw NException("Invalid plugin parameter type.");
        if (parameter->isAutomatable && parameter->HasValue()) {
            const NString path = NJoinWithDash(parameter->path, group);
            adapters.push_back(std::make_unique<NParameterAdapter>(*parameter, path, &Effect(), index));
        }
        if (type == NParameterType::Group) group = parameter->name;
        ++index;
    }
    return adapters;
}

void NAudioPlugin::CreateDynamicParameters() {
    const NPluginDescription& description = Effect().Description();
    Adapters adapters = AdaptParameters(description.dynamicParameters, std::ssize(description.parameters));
    for (NSpecialParameter* object : description.dynamicSpecialParameters)
        adapters.push_back(std::make_unique<NSpecialParameterAdapter>(*object, Effect()));
    for (auto& adapter : adapters) adapter->isDynamic = true;
    AddParameters(std::move(adapters));
    OnParametersExchanged();
}

void NAudioPlugin::DestroyDynamicParameters() {
    Adapters removed;  // which sound uses until the interpolation has lost them
    {
        const std::lock_guard guard(parametersMutex_);
        const auto first =
            std::ranges::find_if(adapters_, [](const auto& adapter) { return adapter->isDynamic; });
        removed = {std::move_iterator(first), std::move_iterator(adapters_.end())};
        adapters_.erase(first, adapters_.end());
        IndexParameters();
    }
    ExchangeInterpolatedParameters();
}

void NAudioPlugin::AddParameters(Adapters adapters) {
    {
        const std::lock_guard guard(parametersMutex_);
        std::ranges::move(adapters, std::back_inserter(adapters_));
        std::ranges::stable_sort(adapters_, {},
                                 [](const auto& a) { return std::pair(a->isDynamic, a->order); });
        IndexParameters();
    }
    ExchangeInterpolatedParameters();
}

/** Sound waits for no more than the exchange: memory is taken before it, and released after it. */
void NAudioPlugin::ExchangeInterpolatedParameters() {
    std::vector<NParameterInterpolator::Ramp> ramps;
    {
        const std::shared_lock guard(parametersMutex_);
        for (const auto& [adapter, index] : parameters_)
            if (adapter->IsInterpolated(index)) ramps.push_back({adapter, index});
    }
    const std::lock_guard guard(pluginLock_);
    processing_.interpolator.Exchange(ramps);
}

void NAudioPlugin::IndexParameters() {
    parameters_.clear();
    for (const auto& adapter : adapters_) {
        adapter->first = static_cast<int>(parameters_.size());
        for (int index = 0; index < adapter->count; ++index) parameters_.push_back({adapter.get(), index});
    }
    const auto isSeen = [](const HostParameter& parameter) { return !parameter.adapter->isDynamic; };
    hostParameterCount_ = static_cast<int>(std::ranges::count_if(parameters_, isSeen));
}

template <class Result, class... Types, class... Arguments>
Result NAudioPlugin::Ask(int index, Result otherwise,
                         Result (NAutomationAdapter::*question)(int, Types...) const,
                         const Arguments&... arguments) const {
    return NGuard(otherwise, [&] {
        const std::shared_lock guard(parametersMutex_);
        if (index < 0 || index >= std::ssize(parameters_)) return otherwise;
        const auto& [adapter, local] = parameters_[index];
        return (adapter->*question)(local, arguments...);
    });
}

double NAudioPlugin::GetParameter(int index) const { return Ask(index, 0.0, &NAutomationAdapter::GetValue); }

double NAudioPlugin::GetParameterDefaultValue(int index) const {
    return Ask(index, 0.0, &NAutomationAdapter::GetDefaultValue);
}

NParameterType NAudioPlugin::GetParameterType(int index) const {
    return Ask(index, NParameterType::None, &NAutomationAdapter::GetType);
}

NString NAudioPlugin::GetParameterID(int index) const {
    return NJoinWithDash(Ask(index, NString(), &NAutomationAdapter::GetPath), GetParameterName(index));
}

NString NAudioPlugin::GetParameterName(int index) const {
    return Ask(index, NString(), &NAutomationAdapter::GetName);
}

NString NAudioPlugin::GetParameterValueName(int index) const {
    return Ask(index, NString(), &NAutomationAdapter::GetValueName);
}

NString NAudioPlugin::GetParameterValueNameFrom01(int index, double value) const {
    return Ask(index, NString(), &NAutomationAdapter::GetValueNameFrom01, value);
}

std::optional<double> NAudioPlugin::ParseParameterValueName(int index, const NString& text) const {
    return Ask(index, std::optional<double>(), &NAutomationAdapter::ParseValueName, text);
}

void NAudioPlugin::SetParameter(int index, double value) {
    NGuard([&] {
        const std::shared_lock guard(parametersMutex_);
        if (index < 0 || index >= std::ssize(parameters_)) return;
        const auto& [adapter, local] = parameters_[index];
        adapter->SetValue(local, value);
        adapter->needsRefresh = true;
    });
    deferredWork_.Request();
}

void NAudioPlugin::SetParameterIfChanged(int index, double value) {
    if (!AreSamePositions(GetParameter(index), value)) SetParameter(index, value);
}

int NAudioPlugin::GetTotalParameterCount() const {
    const std::shared_lock guard(parametersMutex_);
    return static_cast<int>(parameters_.size());
}

int NAudioPlugin::FindParameter(const NEffectParameter& parameter) const {
    const std::shared_lock guard(parametersMutex_);
    for (const auto& adapter : adapters_)
        if (adapter->IsFor(parameter)) return adapter->first;
    return -1;
}

NStringList NAudioPlugin::GetParameterIDs() const {
    NStringList ids;
    for (int index = 0; index < GetTotalParameterCount(); ++index) ids.Add(GetParameterID(index));
    return ids;
}

std::vector<double> NAudioPlugin::GetParameters() const {
    std::vector<double> positions(GetParameterCount());
    for (int index = 0; index < GetParameterCount(); ++index) positions[index] = GetParameter(index);
    return positions;
}

void NAudioPlugin::RandomizeParameters(double amount) {
    const std::shared_lock guard(parametersMutex_);
    for (const auto& adapter : adapters_) adapter->Randomize(amount);
}

void NAudioPlugin::EditParameter(int index, double value) {
    SetParameter(index, value);
    SendAutomation(index);
}

void NAudioPlugin::EditParameter(NEffectParameter& parameter, double value) {
    const int index = FindParameter(parameter);
    if (index >= 0) return EditParameter(index, value);
    parameter.SetPosition(value);
    Effect().RequestApplySettings();
    OnStateEdited();
}

NEffectParameter* NAudioPlugin::TakeAutomaticGain() {
    const auto parameters = Effect().Description().parameters;
    const auto gain = std::ranges::find(parameters, true, &NEffectParameter::isOutputGain);
    if (gain == parameters.end()) return nullptr;
    const double found = Effect().FindOutputGain().value_or(gain->Get());
    EditParameter(*gain, gain->PositionOf(found));
    return &*gain;
}

void NAudioPlugin::EditSettings(const std::function<void()>& edit) {
    const std::vector<double> before = GetParameters();
    edit();
    for (int index = 0; index < std::ssize(before); ++index)
        if (!AreSamePositions(before[index], GetParameter(index))) SendAutomation(index);
    OnStateEdited();
}

void NAudioPlugin::BeginTouch(int index) {
    if (index < 0 || index >= GetParameterCount()) return;
    {
        const std::lock_guard guard(touchMutex_);
        touches_.insert(index);
        if (touches_.count(index) > 1) return;
    }
    if (NAudioPluginAdapter* host = hostAdapter_) host->BeginTouch(index);
}

void NAudioPlugin::EndTouch(int index) {
    {
        const std::lock_guard guard(touchMutex_);
        const auto touch = touches_.find(index);
        if (touch == touches_.end()) return;
        touches_.erase(touch);
        if (touches_.contains(index)) return;
    }
    if (NAudioPluginAdapter* host = hostAdapter_) host->EndTouch(index);
}

/** The parameter has another value by now. */
void NAudioPlugin::SendAutomation(int index) {
    if (index < 0 || index >= GetParameterCount()) return;
    {
        const std::shared_lock guard(parametersMutex_);
        parameters_[index].adapter->needsRefresh = true;
    }
    Effect().ResetMeters();
    deferredWork_.Request();
    BeginTouch(index);
    if (NAudioPluginAdapter* host = hostAdapter_) host->SendAutomation(index, GetParameter(index));
    EndTouch(index);
}

void NAudioPlugin::RefreshEditor() {
    if (!editor_) return;
    if (needsFullRefresh_.exchange(false)) {
        Effect().RefreshDisplay();
        editor_->ShowAll();
    }

    std::vector<int> changed;
    {
        const std::shared_lock guard(parametersMutex_);
        for (const auto& adapter : adapters_) {
            if (!adapter->needsRefresh.exchange(false)) continue;
            for (int index = 0; index < adapter->count; ++index) changed.push_back(adapter->first + index);
        }
    }
    for (const int index : changed) editor_->ShowParameter(index);
}

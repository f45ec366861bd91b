#include "plugin/NEffectParameter.h"

#include "core/NFormat.h"
#include "core/NLibraryLock.h"
#include "core/NRandom.h"
#include "core/NRound.h"

static constexpr NString switchTexts[] = {"Off", "On"};

NEffectParameter::NEffectParameter(NParameterDescription description)
    : NParameterDescription(std::move(description)) {
    if (type == NParameterType::Switch || type == NParameterType::Group) choices = switchTexts;
    if (!choices.empty()) {
        minimum = 0;
        maximum = static_cast<double>(choices.size()) - 1;
    }
    Set(defaultValue);
}

bool NEffectParameter::HasValue() const {
    if (type == NParameterType::Group) return hasSwitch;
    return type >= NParameterType::Number && type <= NParameterType::Switch;
}

double NEffectParameter::Fit(double value) const {
    if (type != NParameterType::Number) value = NRound(value);
    // With the arguments in this order, NaN becomes the minimum.
    return std::max(minimum, std::min(value, maximum));
}

double NEffectParameter::At(double position) const {
    position = std::max(0.0, std::min(position, 1.0));
    if (!choices.empty()) return std::min(std::floor(position * (maximum + 1)), maximum);  // in equal parts
    return Fit(minimum + Span() * std::pow(position, static_cast<int>(scale)));
}

double NEffectParameter::PositionOf(double value) const {
    if (Span() <= 0) return 0;
    return std::pow((Fit(value) - minimum) / Span(), 1.0 / static_cast<int>(scale));
}

NString NEffectParameter::TextOf(double value) const {
    if (!choices.empty()) return choices[static_cast<std::size_t>(Fit(value))];
    if (unit) return unit->toText(value);
    if (type == NParameterType::Integer)
        return NFormatText(format.IsEmpty() ? "{0}" : format, static_cast<std::int64_t>(value));
    return NFormatText(format.IsEmpty() ? "{0.6}" : format, value);
}

std::optional<double> NEffectParameter::FindChoice(const NString& choice) const {
    const auto isSame = [&](const NString& other) { return NString::CompareNoCase(other, choice) == 0; };
    const auto found = std::ranges::find_if(choices, isSame);
    if (found == choices.end()) return {};
    return static_cast<double>(found - choices.begin());
}

std::optional<double> NEffectParameter::Parse(const NString& typed) const {
    const std::optional<double> choice = FindChoice(typed);
    const bool isSwitch = type == NParameterType::Switch || type == NParameterType::Group;
    if (choice || (!choices.empty() && !isSwitch)) return choice;
    const double value = unit ? unit->fromText(typed) : NReadNumber(typed);
    if (std::isnan(value)) return {};
    return Fit(value);
}

void NEffectParameter::Randomize(double amount) {
    NRandom& random = NRandomState();
    const bool isFull = amount >= 1;
    if (type == NParameterType::Switch || type == NParameterType::Group) {
        if (amount >= 0.5) Set(random.Draw() & 1);
        return;
    }

    const double draw = random.DrawFraction();
    const double offset = (2 * draw - 1) * amount;
    if (isFull) {
        SetPosition(draw);
    } else if (type == NParameterType::Number) {
        SetPosition(Position() + offset);
    } else {
        Set(Get() + offset * (choices.empty() ? Span() : Span() + 1));
    }
    if (isRandomizedWhole) Set(NRound(Get()));
}

NString NEffectParameter::GetText() const {
    const NScopedGlobalLock guard;
    return text_;
}

void NEffectParameter::SetText(NString text) {
    const NScopedGlobalLock guard;
    text_ = std::move(text);
}

void NEffectParameter::Store(NXMLItem& item, const NString& key) const {
    if (type == NParameterType::Text) {
        item.SetAttribute(key, GetText());
    } else if (type == NParameterType::Choice) {
        item.SetAttribute(key + "Enum", ToText());
    } else if (HasValue()) {
        item.SetAttribute(key, value_.load());
    }
}

void NEffectParameter::Load(const NXMLItem& item, const NString& key) {
    if (type == NParameterType::Text) return SetText(item.GetAttribute(key));
    if (!HasValue()) return;

    if (const NString* choice = item.FindAttribute(key + "Enum"); choice && !choices.empty())
        return Set(FindChoice(*choice).value_or(defaultValue));
    const NString* number = item.FindAttribute(key);
    const double value = number ? NReadNumber(*number) : NAN;
    Set(std::isnan(value) ? defaultValue : value);
}

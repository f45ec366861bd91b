#include "values/NValueNumber.h"

#include <climits>

#include "core/NFormatParser.h"
#include "core/NRound.h"

/** Reads the number at the placeholder of a pattern, or NaN. */
template <class T> static auto Read(const NString& pattern, const NString& text) {
    std::conditional_t<std::is_integral_v<T>, T, double> number = 0;
    NFormatParser parser(pattern, text);
    parser >> number;
    return parser.Count() == 1 ? typename NValueNumber<T>::Wide(number) : NAN;
}

template <class T> static T Read(const NXMLItem& item, const NString& attribute, T otherwise) {
    const NString* text = item.FindAttribute(attribute);
    const auto number = text ? Read<T>("{0}", *text) : NAN;
    return std::isfinite(number) ? static_cast<T>(number) : otherwise;
}

template <class T>
NValueNumber<T>::NValueNumber(NValueStorage<T> storage, T from, T to)
    : minimum(from), maximum(to), storage_(std::move(storage)) {
    Set(Get());
    defaultValue = Get();
    increment = static_cast<T>((Wide(to) - from) / 1000);
    if (increment <= 0) increment = 1;
    largestIncrement = 10 * increment;
}

template <class T> void NValueNumber<T>::SetIncrements(T single, T largest) {
    const auto hundredth = static_cast<T>((Wide(maximum) - minimum) / 100);
    const bool isNarrow = hundredth > 0 && hundredth < single;
    increment = isNarrow ? hundredth : single;
    largestIncrement = isNarrow ? 10 * hundredth : largest;
}

template <class T> void NValueNumber<T>::LoadDefinition(const NXMLItem& item) {
    id = item.GetAttribute("id", id);
    minimum = Read(item, "min", minimum);
    maximum = Read(item, "max", maximum);
    defaultValue = Read(item, "default", Read(item, "value", defaultValue));
    Set(Read(item, "value", Read(item, "default", Get())));
    increment = Read(item, "inc", increment);
    largestIncrement = Read(item, "maxinc", std::max(largestIncrement, increment));
    format = item.GetAttribute("format", format);
    grid = Read(item, "step", grid);
}

/** Accepts all characters: dropping the comma of "18,2" would make another number. */
template <class T> const NCharFilter& NValueNumber<T>::GetCharFilter() const {
    static constexpr NCharFilter numbers{[](char16_t) { return true; },
                                         NCharFilter::Digits | NCharFilter::SpaceMinusPoint};
    return numbers;
}

template <class T> NString NValueNumber<T>::TextOf(T number) const {
    return unit ? unit->toText(static_cast<double>(number)) : NFormatText(format, number);
}

template <class T> auto NValueNumber<T>::NumberOf(const NString& text) const -> Wide {
    if (unit) return unit->fromText(text);
    const NString typed = NNormalizeNumbers(text);
    const Wide number = Read<T>(format, typed);
    return std::isfinite(number) ? number : NReadNumber(typed);
}

template <class T> bool NValueNumber<T>::ParseText(const NString& text) {
    const Wide number = NumberOf(text);
    return std::isfinite(number) && Set(number);
}

template <class T> NString NValueNumber<T>::ToString() const {
    if constexpr (std::is_integral_v<T>) return NString::FromInteger(Get());
    return NString::FromDouble(Get(), 12);
}

template <class T> void NValueNumber<T>::FromString(const NString& text) {
    const Wide number = Read<T>("{0}", text);
    if (std::isfinite(number)) Set(number);
}

template <class T> bool NValueNumber<T>::Set(Wide number) {
    const T old = Get();
    storage_.Set(Fit(number));
    return Get() != old;
}

template <class T> T NValueNumber<T>::Fit(Wide number) const {
    if (grid > 0) number = NRound(number * (1 / grid)) * grid;
    // With the arguments in this order, NaN becomes the minimum.
    return static_cast<T>(std::max<Wide>(minimum, std::min<Wide>(number, maximum)));
}

template <class T> auto NValueNumber<T>::At(double position) const -> Wide {
    const Wide from = minimum, to = maximum, place = Within01(position);
    if (scale == NValueScale::Logarithmic) return from * std::pow(to / from, place);
    return from + (to - from) * std::pow(place, static_cast<int>(scale));
}

template <class T> double NValueNumber<T>::PositionOf(Wide number) const {
    const Wide from = minimum, to = maximum;
    if (scale == NValueScale::Logarithmic && from == to) return 1;
    const Wide position = scale == NValueScale::Logarithmic
                              ? std::log(number / from) / std::log(to / from)
                              : std::pow((number - from) / (to - from), Wide(1) / static_cast<int>(scale));
    return Within01(static_cast<double>(position));
}

template <class T> bool NValueNumber<T>::Increment(int steps) {
    if (scale != NValueScale::Linear) return Approach(At(GetNormalized() + steps * scaleStep));
    const int wholeSteps = steps / dragStepsToNext;
    if (std::is_integral_v<T>) steps = wholeSteps ? wholeSteps : std::clamp(steps, -1, 1);
    return Approach(Get() + steps * Wide(increment));
}

template <class T> bool NValueNumber<T>::IncrementAccelerated(int steps, int level) {
    return Approach(Get() + steps * std::min<Wide>(std::ldexp(Wide(increment), level), largestIncrement));
}

template <class T> bool NValueNumber<T>::Approach(Wide number) {
    const Wide old = Get(), way = number - old;
    const bool isWithinGrid = way != 0 && std::abs(way) < grid;
    return Set(isWithinGrid ? old + std::copysign(Wide(grid), way) : number);
}

template <class T> double NValueNumber<T>::GetDragStep() const {
    if (scale != NValueScale::Linear) return scaleStep;
    const auto step = static_cast<double>(increment / (Wide(maximum) - minimum));
    return std::is_integral_v<T> ? step / dragStepsToNext : step;
}

template <class T> int NValueNumber<T>::GetStepCount() const {
    if constexpr (!std::is_integral_v<T>) return 0;
    return static_cast<int>(std::clamp<Wide>(Wide(maximum) - minimum + 1, 0, INT_MAX));
}

template class NValueNumber<double>;
template class NValueNumber<float>;
template class NValueNumber<std::uint8_t>;
template class NValueNumber<std::int16_t>;
template class NValueNumber<int>;
template class NValueNumber<std::int64_t>;

#include "gui/content/NSTMLAttributes.h"

#include <cmath>

#include "core/NException.h"

int NSTMLAttributes::ToInteger(const NString& text) {
    constexpr std::int64_t largest = 16383;
    const std::int64_t number = text.ToInteger();
    if (number < -largest || number > largest)
        throw NException(NFormatText("The number {0} is too large for a rich text.", text));
    return static_cast<int>(number);
}

void NSTMLAttributes::Read(const NString& name, double& value) const {
    const NString* text = Find(name);
    if (!text) return;
    const double number = text->ToDouble();
    value = std::isfinite(number) ? number : 0;
}

void NSTMLAttributes::Read(const NString& name, NColor& value) const {
    if (const NString* text = Find(name)) value = NColor::FromString(*text);
}

void NSTMLAttributes::ReadLength(const NString& name, int& value) const {
    Read(name, value);
    value = std::max(value, 0);
}

void NSTMLAttributes::ReadHex(const NString& name, std::uint8_t& value) const {
    Convert(name, value, [](const NString& text) { return text.ToInteger(16); });
}

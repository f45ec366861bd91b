#include "core/NCharFilter.h"

#include "core/NHex.h"

namespace {

constexpr bool IsDigit(char16_t unit) { return unit >= u'0' && unit <= u'9'; }
constexpr bool IsLetter(char16_t unit) {
    return (unit >= u'a' && unit <= u'z') || (unit >= u'A' && unit <= u'Z');
}
constexpr bool IsLetterOrDigit(char16_t unit) { return IsLetter(unit) || IsDigit(unit); }
constexpr bool IsOfInteger(char16_t unit) { return IsDigit(unit) || unit == u'-'; }
constexpr bool IsOfFloat(char16_t unit) { return IsOfInteger(unit) || unit == u'.'; }

}  // namespace

constinit const NCharFilter NCharFilter::AllFilter{[](char16_t) { return true; },
                                                   Letters | Digits | SpaceMinusPoint | Others};
constinit const NCharFilter NCharFilter::LettersFilter{IsLetter, Letters};
constinit const NCharFilter NCharFilter::AlphaFilter{
    [](char16_t unit) { return IsLetter(unit) || IsOfFloat(unit) || unit == u' '; },
    Letters | Digits | SpaceMinusPoint};
constinit const NCharFilter NCharFilter::AlphaStrictFilter{IsLetterOrDigit, Letters | Digits};
constinit const NCharFilter NCharFilter::IntegerFilter{IsOfInteger, Digits};
constinit const NCharFilter NCharFilter::IntegerHexaFilter{
    [](char16_t unit) { return NFindHexDigit(unit) < 16; }, Digits | HexLetters};
constinit const NCharFilter NCharFilter::FloatFilter{IsOfFloat, Digits | SpaceMinusPoint};

NString NCharFilter::Filter(const NString& text) const {
    NString accepted;
    for (int index = 0; index < text.Length(); ++index)
        if (accepts(text[index])) accepted += text[index];
    return accepted;
}

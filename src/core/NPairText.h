#pragma once

#include <utility>

#include "core/NFormatParser.h"

/** "640,480" */
inline NString NIntPairToString(int first, int second) { return NFormatText("{0},{1}", first, second); }

/** The two numbers of "640,480" or "640;480"; one that is missing or cannot be read is 0. */
template <class Number> std::pair<Number, Number> NPairFromString(const NString& text) {
    std::pair<Number, Number> pair{};
    const int comma = text.Find(u','), separator = comma < 0 ? text.Find(u';') : comma;
    NFormatParser("{0}", text.Mid(0, separator < 0 ? NString::toEnd : separator)) >> pair.first;
    if (separator >= 0) NFormatParser("{0}", text.Mid(separator + 1)) >> pair.second;
    return pair;
}

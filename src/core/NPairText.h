#pragma once

#include <utility>

#include "core/NFormatParser.h"

/** "640,480" */
inline NString NIntPairToString(int first, int second) { return NFormatText("{0},{1}", first, second); }

/** The two numbers of "640,480" or "640;480"; what is missing is 0. */
template <class Number> std::pair<Number, Number> NPairFromString(const NString& text) {
    std::pair<Number, Number> pair{};
    for (const NString& pattern : {NString("{0},{1}"), NString("{0};{1}")}) {
        NFormatParser parser(pattern, text);
        parser >> pair.first >> pair.second;
        if (parser.Count() == 2) break;
    }
    return pair;
}

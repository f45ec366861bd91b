#pragma once

#include "core/NString.h"

/** Which characters an edit takes, and which keys the on-screen keyboard shows for it. */
struct NCharFilter {
    enum Keys : std::uint8_t { Letters = 1, Digits = 2, SpaceMinusPoint = 4, HexLetters = 8, Others = 16 };

    /** The text without the characters that the filter refuses. */
    NString Filter(const NString& text) const;

    static const NCharFilter AllFilter, LettersFilter, AlphaFilter, AlphaStrictFilter;
    static const NCharFilter IntegerFilter, IntegerHexaFilter, FloatFilter;

    bool (*accepts)(char16_t unit);
    int keys;
};

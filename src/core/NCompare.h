#pragma once

/** The base letter of one with accents; any other unit as it is. */
char16_t NFindBaseLetter(char16_t unit);

/** The letter without its accents: "É" gives "E". */
constexpr char16_t NFoldAccents(char16_t unit) { return unit < 0xC0 ? unit : NFindBaseLetter(unit); }

/** The letter as names are compared: without accents, and A-Z as a-z. */
constexpr char16_t NFoldCase(char16_t unit) {
    const char16_t base = NFoldAccents(unit);
    return base >= u'A' && base <= u'Z' ? base + (u'a' - u'A') : base;
}

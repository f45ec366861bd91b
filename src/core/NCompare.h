#pragma once

/** The letter without its accents: "É" gives "E". */
char16_t NFoldAccents(char16_t unit);

/** The letter as names are compared: without accents, and A-Z as a-z. */
inline char16_t NFoldCase(char16_t unit) {
    const char16_t base = unit < 0xC0 ? unit : NFoldAccents(unit);
    return base >= u'A' && base <= u'Z' ? base + (u'a' - u'A') : base;
}

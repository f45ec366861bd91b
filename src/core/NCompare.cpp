#include "core/NCompare.h"

#include <algorithm>
#include <iterator>

namespace {

struct AccentedLetter {
    char16_t letter, base;
};

constexpr AccentedLetter accentedLetters[] = {
#include "core/AccentTable.inc"
};

}  // namespace

char16_t NFindBaseLetter(char16_t unit) {
    const auto* found = std::ranges::lower_bound(accentedLetters, unit, {}, &AccentedLetter::letter);
    return found != std::end(accentedLetters) && found->letter == unit ? found->base : unit;
}

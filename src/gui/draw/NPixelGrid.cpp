#include "gui/draw/NPixelGrid.h"

#include "core/NException.h"
#include "core/NTranslate.h"

std::size_t NCountPixels(NSize size) {
    constexpr std::size_t maximalCount = 1 << 26;  // twice a screen of 8K
    const std::size_t count = static_cast<std::size_t>(size.width) * static_cast<std::size_t>(size.height);
    if (count > maximalCount)
        throw NException(NTranslate("Could not create system bitmap with direct access."));
    return count;
}

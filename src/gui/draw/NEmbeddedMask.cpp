#include "gui/draw/NEmbeddedMask.h"

#include <algorithm>
#include <array>

#include "module/NResourcePackage.h"
#include "resources/embedded/NEmbeddedPackage.h"

using Masks = std::array<NAlphaMask, std::size(NEnumNames<NEmbeddedMask>)>;
struct Scale {
    int percent;
    NString suffix;  // of the names in the package
};
static constexpr Scale scales[] = {{100, ""}, {150, "@150"}, {200, "@200"}};

static std::array<Masks, std::size(scales)> ReadMasks() {
    NMemoryStream data(NMemoryBlock::Lend(NEmbeddedMasks()));
    NResourcePackage package;
    package.Load(data);
    std::array<Masks, std::size(scales)> all;
    std::ranges::transform(scales, all.begin(), [&](const Scale& scale) {
        Masks masks;
        std::ranges::transform(NEnumNames<NEmbeddedMask>, masks.begin(), [&](const char* name) {
            const NString id = NString::Borrow(name) + scale.suffix;
            NMemoryStream file = package.Find(id).Open();
            return NAlphaMask::Read(file);
        });
        return masks;
    });
    return all;
}

const NAlphaMask& NGetEmbeddedMask(NEmbeddedMask mask, int scale) {
    static const auto all = ReadMasks();
    std::size_t index = 0;
    while (index + 1 < all.size() && scales[index].percent < scale) ++index;
    return all[index][static_cast<std::size_t>(mask)];
}

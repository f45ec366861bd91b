#include "gui/draw/NEmbeddedMask.h"

#include <algorithm>
#include <array>

#include "embedded/NEmbeddedPackage.h"
#include "module/NResourcePackage.h"

const NAlphaMask& NGetEmbeddedMask(NEmbeddedMask mask) {
    static const auto masks = [] {
        NMemoryStream data(NMemoryBlock::Lend(NEmbeddedMasks()));
        NResourcePackage package;
        package.Load(data);
        std::array<NAlphaMask, std::size(NEnumNames<NEmbeddedMask>)> all;
        std::ranges::transform(NEnumNames<NEmbeddedMask>, all.begin(), [&](const char* name) {
            NMemoryStream file = package.Find(NString::Borrow(name)).Open();
            return NAlphaMask::Read(file);
        });
        return all;
    }();
    return masks[static_cast<std::size_t>(mask)];
}

#include "vector/PixelBlocks.h"

#include <algorithm>
#include <cstdint>
#include <cstring>

#include "vector/VectorArrays.h"

VectorStatus NVectorCopyPixelBlock(const void* source, int sourceStep, void* destination, int destinationStep,
                                   VectorBlockSize size) {
    if (const VectorStatus wrong = CheckArguments(std::min(size.width, size.height), source, destination))
        return wrong;
    const auto* from = static_cast<const char*>(source);
    auto* to = static_cast<char*>(destination);
    for (std::ptrdiff_t row = 0; row < size.height; ++row)
        std::memcpy(to + row * destinationStep, from + row * sourceStep, size_t{4} * size.width);
    return VectorSuccess;
}

VectorStatus NVectorSetPixelBlock(const void* value, void* destination, int step, VectorBlockSize size) {
    if (const VectorStatus wrong = CheckArguments(std::min(size.width, size.height), value, destination))
        return wrong;
    std::uint32_t pixel;
    std::memcpy(&pixel, value, sizeof pixel);
    auto* to = static_cast<char*>(destination);
    for (std::ptrdiff_t row = 0; row < size.height; ++row)
        NVectorSet(pixel, reinterpret_cast<std::uint32_t*>(to + row * step), size.width);
    return VectorSuccess;
}

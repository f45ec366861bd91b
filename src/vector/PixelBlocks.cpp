#include "vector/PixelBlocks.h"

#include <algorithm>
#include <cstdint>
#include <cstring>

#include "vector/VectorArrays.h"

VectorStatus NVectorCopyPixelBlock(void* destination, int destinationStep, const void* source, int sourceStep,
                                   VectorBlockSize size) {
    if (const VectorStatus wrong =
            simd::CheckArguments(std::min(size.width, size.height), source, destination))
        return wrong;
    const auto* from = static_cast<const char*>(source);
    auto* to = static_cast<char*>(destination);
    for (std::ptrdiff_t row = 0; row < size.height; ++row)
        std::memcpy(to + row * destinationStep, from + row * sourceStep, size_t{4} * size.width);
    return VectorSuccess;
}

VectorStatus NVectorSetPixelBlock(void* destination, int step, VectorBlockSize size, const void* value) {
    if (const VectorStatus wrong =
            simd::CheckArguments(std::min(size.width, size.height), value, destination))
        return wrong;
    std::uint32_t pixel;
    std::memcpy(&pixel, value, sizeof pixel);
    auto* to = static_cast<char*>(destination);
    for (std::ptrdiff_t row = 0; row < size.height; ++row)
        NVectorSet(reinterpret_cast<std::uint32_t*>(to + row * step), size.width, pixel);
    return VectorSuccess;
}

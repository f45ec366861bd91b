#include "vector/ProcessorIdentity.h"

#include <algorithm>
#include <cpuid.h>
#include <unistd.h>
#include <x86intrin.h>

#include "vector/VectorLevel.h"

VectorCpuIdentity VectorCpuGetIdentity() {
    unsigned version, package, more, first;
    __cpuid(1, version, package, more, first);

    VectorCpuIdentity identity = {
        .isIntel = __builtin_cpu_is("intel") != 0,
        .family = (version >> 8 & 0xF) + (version >> 20 & 0xFF),
        .model = (version >> 4 & 0xF) | (version >> 12 & 0xF0),
        .stepping = version & 0xF,
        .logicalProcessors = std::max(package >> 16 & 0xFF, 1u),
        .features = 0,
        .cacheBytes = std::max({0L, sysconf(_SC_LEVEL2_CACHE_SIZE), sysconf(_SC_LEVEL3_CACHE_SIZE)}),
        .timeStamp = __rdtsc(),
        .floatingPoint = {},
    };
    std::fegetenv(&identity.floatingPoint);

    const unsigned usableAVX = __builtin_cpu_supports("avx") ? bit_AVX : 0;
    const struct {
        unsigned word, bit;
    } features[] = {
        {first, bit_MMX},  {first, bit_SSE},     {first, bit_SSE2},  {more, bit_SSE3},
        {more, bit_SSSE3}, {more, bit_MOVBE},    {more, bit_SSE4_1}, {more, bit_SSE4_2},
        {more, bit_AVX},   {usableAVX, bit_AVX}, {more, bit_AES},    {more, bit_PCLMUL},
    };
    for (int i = 0; const auto& [word, bit] : features)
        identity.features |= unsigned{(word & bit) != 0} << i++;
    return identity;
}

static constexpr struct {
    int code;
    NVectorLevel level;
} processorLevels[] = {
    {-1, NVectorLevel::SSE2},  {0, NVectorLevel::SSE2},   {96, NVectorLevel::SSE2},
    {32, NVectorLevel::SSE3},  {66, NVectorLevel::SSE3},  {33, NVectorLevel::SSSE3},
    {34, NVectorLevel::SSSE3}, {36, NVectorLevel::SSSE3}, {67, NVectorLevel::SSSE3},
    {35, NVectorLevel::SSE41}, {37, NVectorLevel::SSE41}, {38, NVectorLevel::SSE41},
    {68, NVectorLevel::SSE41}, {69, NVectorLevel::SSE41}, {70, NVectorLevel::AVX},
};

VectorStatus VectorSetCpuLevel(int processorCode) {
    for (const auto& [code, level] : processorLevels) {
        if (code != processorCode) continue;
        VectorLevel = level;
        return VectorSuccess;
    }
    return VectorUnknownProcessor;
}

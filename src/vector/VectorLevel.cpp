#include "vector/VectorLevel.h"

static NVectorLevel DetectVectorLevel() {
    __builtin_cpu_init();
    if (__builtin_cpu_supports("avx")) return NVectorLevel::AVX;
    if (__builtin_cpu_supports("sse4.1")) return NVectorLevel::SSE41;
    if (__builtin_cpu_supports("ssse3")) return NVectorLevel::SSSE3;
    if (__builtin_cpu_supports("sse3")) return NVectorLevel::SSE3;
    return NVectorLevel::SSE2;
}

NVectorLevel VectorLevel = DetectVectorLevel();

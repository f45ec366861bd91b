#pragma once

#include <cfenv>
#include <cstdint>

#include "vector/VectorStatus.h"

/** What the processor tells of itself. Vector operations go by VectorLevel alone. */
struct VectorCpuIdentity {
    bool isIntel;
    unsigned family, model, stepping;
    unsigned logicalProcessors;  // in its package

    /**
     * From the lowest bit up: MMX, SSE, SSE2, SSE3, SSSE3, MOVBE, SSE4.1, SSE4.2, AVX, AVX that the operating
     * system allows, AES, PCLMULQDQ.
     */
    std::uint32_t features;

    long cacheBytes;  // of the largest cache, 0 when unknown
    std::uint64_t timeStamp;
    std::fenv_t floatingPoint;  // control and status of x87 and SSE
};

VectorCpuIdentity VectorCpuGetIdentity();

/** Sets the level that belongs to a code for processors. */
VectorStatus VectorSetCpuLevel(int processorCode);

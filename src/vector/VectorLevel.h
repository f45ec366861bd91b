#pragma once

/** What the processor can do, from the least that every 64-bit one can. */
enum class NVectorLevel { SSE2, SSE3, SSSE3, SSE41, AVX };

/** The level of this process, found when the library loads. Only tests set it. */
extern NVectorLevel VectorLevel;

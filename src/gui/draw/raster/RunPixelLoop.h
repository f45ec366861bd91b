#pragma once

/** Runs a loop as built for processors with AVX2. What it calls is built into this very function. */
template <class Loop> [[gnu::target("avx2"), gnu::flatten, gnu::noinline]] void RunPixelLoopWide(Loop loop) {
    loop();
}

inline const bool hasAVX2 = __builtin_cpu_supports("avx2");
inline constexpr int pixelsAtOnce = 8;  // with AVX2

/** Runs a loop over so many pixels with the widest registers that there are, which only makes it faster. */
template <class Loop> void RunPixelLoop(int count, Loop loop) {
    if (count >= pixelsAtOnce && hasAVX2) return RunPixelLoopWide(loop);
    loop();
}

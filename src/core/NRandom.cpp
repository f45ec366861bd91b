#include "core/NRandom.h"

#include <chrono>

template <class State> static State Step(std::atomic<State>& state) {
    State last = state.load(std::memory_order_relaxed);
    while (!state.compare_exchange_weak(last, NNextRandom(last), std::memory_order_relaxed)) continue;
    return NNextRandom(last);
}

static std::uint64_t Microseconds() {
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    return std::chrono::duration_cast<std::chrono::microseconds>(now).count();
}

int NRandom::Draw() { return static_cast<int>(Step(state_) >> 16); }

NRandom& NRandomState() {
    static NRandom random(static_cast<std::uint32_t>(Microseconds()));
    return random;
}

std::uint64_t NNextGeneratorSeed() {
    static std::atomic<std::uint64_t> seed = Microseconds() * 0x9E3779B97F4A7C15;
    return Step(seed);
}

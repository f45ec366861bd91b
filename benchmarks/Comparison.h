#pragma once

#include <algorithm>
#include <array>
#include <chrono>

/** A group of comparisons. Make one as a static object: the program runs them all. */
class BenchmarkGroup {
public:
    explicit BenchmarkGroup(void (*run)());
};

/** Keeps the compiler from dropping the work that led to a value. */
template <class T> void Use(const T& value) { asm volatile("" : : "g"(&value) : "memory"); }

void PrintComparison(const char* what, int size, const char* peer, double ourNs, double peerNs, double ratio);

/** How long a call takes in nanoseconds, over so many calls. */
template <class Work> double TimePerCall(int calls, Work& work) {
    const auto start = std::chrono::steady_clock::now();
    for (int call = 0; call < calls; ++call) work();
    const std::chrono::duration<double, std::nano> taken = std::chrono::steady_clock::now() - start;
    return taken.count() / calls;
}

/** Times our way and a peer's by turns, so that what else the machine does meets both, and prints a line. */
template <class Ours, class Peer>
void Compare(const char* what, int size, const char* peerName, Ours ours, Peer peer) {
    ours(), peer();  // some set themselves up on their first call
    constexpr double roundNs = 1e6;
    const double slower = std::max(TimePerCall(3, ours), TimePerCall(3, peer));
    const int calls = std::clamp(static_cast<int>(roundNs / slower), 1, 1'000'000);

    std::array<double, 25> ourNs, peerNs, ratios;
    for (std::size_t pair = 0; pair < ratios.size(); ++pair) {
        ourNs[pair] = TimePerCall(calls, ours);
        peerNs[pair] = TimePerCall(calls, peer);
        ratios[pair] = ourNs[pair] / peerNs[pair];
    }
    const auto median = [](auto values) {
        std::nth_element(values.begin(), values.begin() + values.size() / 2, values.end());
        return values[values.size() / 2];
    };
    PrintComparison(what, size, peerName, median(ourNs), median(peerNs), median(ratios));
}

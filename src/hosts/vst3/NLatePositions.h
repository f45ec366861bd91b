#pragma once

#include <algorithm>
#include <atomic>
#include <vector>

/** What a host has set parameters to since its latest block. Any thread may use it, and none waits. */
class NLatePositions {
public:
    explicit NLatePositions(int parameterCount) : positions_(parameterCount) { Clear(); }

    void Clear() { std::ranges::fill(positions_, none); }
    void Set(int parameter, double position) { positions_[parameter] = position; }
    /** The parameter has a newer one. */
    void Forget(int parameter) { positions_[parameter] = none; }

    /** Calls a function with each parameter that has one, and its position. */
    void TakeAll(const auto& apply) {
        for (int parameter = 0; parameter < std::ssize(positions_); ++parameter) {
            const double position = positions_[parameter].exchange(none);
            if (position >= 0) apply(parameter, position);
        }
    }

private:
    static constexpr double none = -1;

    std::vector<std::atomic<double>> positions_;
};

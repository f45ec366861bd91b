#pragma once

#include <vector>

/** Smooths signals that repeat: each sample becomes an average of those around it. */
class NGaussianKernel {
public:
    /** In samples, rounded up. Half the width away, a sample weighs 1/e of the one in the middle. */
    void SetWidth(double width);

    /** Smooths one period in place. */
    void Apply(float* period, int count);

private:
    std::vector<float> weights_ = {1};
    std::vector<float> repeated_;  // a period, with what comes before and after it
};

#include "dsp/NLevelScale.h"

#include "vector/VectorArrays.h"
#include "vector/VectorMath.h"

void NChangeScale(float* levels, int count, NLevelScale from, NLevelScale to) {
    if (from == to) return;
    switch (from) {
        case NLevelScale::Amplitude:
            break;
        case NLevelScale::SquareRoot:
            NVectorSquareFloatInPlace(levels, count);
            break;
        case NLevelScale::Power:
            NVectorSqrtFloat(levels, levels, count);
            break;
        case NLevelScale::Logarithm:
            NVectorExpFloat(levels, levels, count);
            break;
    }
    switch (to) {
        case NLevelScale::Amplitude:
            break;
        case NLevelScale::SquareRoot:
            NVectorSqrtFloat(levels, levels, count);
            break;
        case NLevelScale::Power:
            NVectorSquareFloatInPlace(levels, count);
            break;
        case NLevelScale::Logarithm:
            NVectorLnFloat(levels, levels, count);
            break;
    }
}

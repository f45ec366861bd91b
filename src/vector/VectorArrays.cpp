#include "vector/VectorArrays.h"

#include <cstring>
#include <functional>

template <class T> static VectorStatus Move(T* destination, const T* source, int count) {
    if (const VectorStatus wrong = simd::CheckArguments(count, source, destination)) return wrong;
    if (source != destination) std::memmove(destination, source, count * sizeof(T));
    return VectorSuccess;
}

template <class T> static VectorStatus AddConstant(T* destination, const T* source, int count, T constant) {
    if (constant == 0) return Move(destination, source, count);
    return simd::ComputeEach(
        destination, count, [=](T x) { return x + constant; }, source);
}

template <class T>
static VectorStatus MultiplyConstant(T* destination, const T* source, int count, T constant) {
    if (constant == 1) return Move(destination, source, count);
    if (constant == 0)
        return simd::ComputeEach(
            destination, count, [](T) { return T(0); }, source);
    return simd::ComputeEach(
        destination, count, [=](T x) { return x * constant; }, source);
}

VectorStatus NVectorZeroFloat(float* destination, int count) { return NVectorZero(destination, count); }
VectorStatus NVectorZeroDouble(double* destination, int count) { return NVectorZero(destination, count); }

VectorStatus NVectorSetFloat(float* destination, int count, float value) {
    return NVectorSet(destination, count, value);
}
VectorStatus NVectorSetDouble(double* destination, int count, double value) {
    return NVectorSet(destination, count, value);
}

VectorStatus NVectorCopyFloat(float* destination, const float* source, int count) {
    return Move(destination, source, count);
}
VectorStatus NVectorCopyDouble(double* destination, const double* source, int count) {
    return Move(destination, source, count);
}
VectorStatus NVectorCopyBytes(void* destination, const void* source, int count) {
    return Move(static_cast<char*>(destination), static_cast<const char*>(source), count);
}
VectorStatus NVectorMoveFloat(float* destination, const float* source, int count) {
    return Move(destination, source, count);
}

VectorStatus NVectorAddConstantFloat(float* destination, const float* source, int count, float constant) {
    return AddConstant(destination, source, count, constant);
}
VectorStatus NVectorAddConstantFloatInPlace(float* data, int count, float constant) {
    return AddConstant(data, data, count, constant);
}
VectorStatus NVectorAddConstantDouble(double* destination, const double* source, int count, double constant) {
    return AddConstant(destination, source, count, constant);
}
VectorStatus NVectorAddConstantDoubleInPlace(double* data, int count, double constant) {
    return AddConstant(data, data, count, constant);
}

VectorStatus NVectorMultiplyConstantFloat(float* destination, const float* source, int count,
                                          float constant) {
    return MultiplyConstant(destination, source, count, constant);
}
VectorStatus NVectorMultiplyConstantFloatInPlace(float* data, int count, float constant) {
    return MultiplyConstant(data, data, count, constant);
}
VectorStatus NVectorMultiplyConstantDoubleInPlace(double* data, int count, double constant) {
    return MultiplyConstant(data, data, count, constant);
}

VectorStatus NVectorAddFloat(float* destination, const float* a, const float* b, int count) {
    return simd::ComputeEach(destination, count, std::plus(), a, b);
}
VectorStatus NVectorAddFloatInPlace(float* data, const float* source, int count) {
    return NVectorAddFloat(data, data, source, count);
}

VectorStatus NVectorSubtractFloat(float* destination, const float* a, const float* b, int count) {
    return simd::ComputeEach(destination, count, std::minus(), a, b);
}
VectorStatus NVectorSubtractFloatInPlace(float* data, const float* source, int count) {
    return NVectorSubtractFloat(data, data, source, count);
}

VectorStatus NVectorAddProductFloat(float* destination, const float* a, const float* b, int count) {
    if (const VectorStatus wrong = simd::CheckArguments(count, a, b, destination)) return wrong;
    simd::RunLoop([=] {
        for (int i = 0; i < count; ++i)
            simd::AsUnaligned(destination)[i].value +=
                simd::AsUnaligned(a)[i].value * simd::AsUnaligned(b)[i].value;
    });
    return VectorSuccess;
}

VectorStatus NVectorAbsFloat(float* destination, const float* source, int count) {
    return NVectorAbs(destination, source, count);
}
VectorStatus NVectorAbsFloatInPlace(float* data, int count) { return NVectorAbs(data, data, count); }

VectorStatus NVectorSquareFloat(float* destination, const float* source, int count) {
    return NVectorSquare(destination, source, count);
}
VectorStatus NVectorSquareFloatInPlace(float* data, int count) { return NVectorSquare(data, data, count); }

VectorStatus NVectorReverseFloat(float* destination, const float* source, int count) {
    return NVectorReverse(destination, source, count);
}
VectorStatus NVectorReverseFloatInPlace(float* data, int count) { return NVectorReverseInPlace(data, count); }

#include "vector/VectorArrays.h"

#include <cstring>
#include <functional>

template <class T> static VectorStatus Move(const T* source, T* destination, int count) {
    if (const VectorStatus wrong = CheckArguments(count, source, destination)) return wrong;
    if (source != destination) std::memmove(destination, source, count * sizeof(T));
    return VectorSuccess;
}

template <class T> static VectorStatus AddConstant(const T* source, T constant, T* destination, int count) {
    if (constant == 0) return Move(source, destination, count);
    return ComputeEach(
        destination, count, [=](T x) { return x + constant; }, source);
}

template <class T>
static VectorStatus MultiplyConstant(const T* source, T constant, T* destination, int count) {
    if (constant == 1) return Move(source, destination, count);
    if (constant == 0)
        return ComputeEach(
            destination, count, [](T) { return T(0); }, source);
    return ComputeEach(
        destination, count, [=](T x) { return x * constant; }, source);
}

VectorStatus NVectorZeroFloat(float* destination, int count) { return NVectorZero(destination, count); }
VectorStatus NVectorZeroDouble(double* destination, int count) { return NVectorZero(destination, count); }

VectorStatus NVectorSetFloat(float value, float* destination, int count) {
    return NVectorSet(value, destination, count);
}
VectorStatus NVectorSetDouble(double value, double* destination, int count) {
    return NVectorSet(value, destination, count);
}

VectorStatus NVectorCopyFloat(const float* source, float* destination, int count) {
    return Move(source, destination, count);
}
VectorStatus NVectorCopyDouble(const double* source, double* destination, int count) {
    return Move(source, destination, count);
}
VectorStatus NVectorCopyBytes(const void* source, void* destination, int count) {
    return Move(static_cast<const char*>(source), static_cast<char*>(destination), count);
}
VectorStatus NVectorMoveFloat(const float* source, float* destination, int count) {
    return Move(source, destination, count);
}

VectorStatus NVectorAddConstantFloat(const float* source, float constant, float* destination, int count) {
    return AddConstant(source, constant, destination, count);
}
VectorStatus NVectorAddConstantFloatInPlace(float constant, float* data, int count) {
    return AddConstant(data, constant, data, count);
}
VectorStatus NVectorAddConstantDouble(const double* source, double constant, double* destination, int count) {
    return AddConstant(source, constant, destination, count);
}
VectorStatus NVectorAddConstantDoubleInPlace(double constant, double* data, int count) {
    return AddConstant(data, constant, data, count);
}

VectorStatus NVectorMultiplyConstantFloat(const float* source, float constant, float* destination,
                                          int count) {
    return MultiplyConstant(source, constant, destination, count);
}
VectorStatus NVectorMultiplyConstantFloatInPlace(float constant, float* data, int count) {
    return MultiplyConstant(data, constant, data, count);
}
VectorStatus NVectorMultiplyConstantDoubleInPlace(double constant, double* data, int count) {
    return MultiplyConstant(data, constant, data, count);
}

VectorStatus NVectorAddFloat(const float* a, const float* b, float* destination, int count) {
    return ComputeEach(destination, count, std::plus(), a, b);
}
VectorStatus NVectorAddFloatInPlace(const float* source, float* data, int count) {
    return NVectorAddFloat(data, source, data, count);
}

VectorStatus NVectorSubtractFloat(const float* a, const float* b, float* destination, int count) {
    return ComputeEach(destination, count, std::minus(), b, a);
}
VectorStatus NVectorSubtractFloatInPlace(const float* source, float* data, int count) {
    return NVectorSubtractFloat(source, data, data, count);
}

VectorStatus NVectorAddProductFloat(const float* a, const float* b, float* destination, int count) {
    if (const VectorStatus wrong = CheckArguments(count, a, b, destination)) return wrong;
    RunLoop([=] {
        for (int i = 0; i < count; ++i)
            AtAnyByte(destination)[i].value += AtAnyByte(a)[i].value * AtAnyByte(b)[i].value;
    });
    return VectorSuccess;
}

VectorStatus NVectorAbsFloat(const float* source, float* destination, int count) {
    return NVectorAbs(source, destination, count);
}
VectorStatus NVectorAbsFloatInPlace(float* data, int count) { return NVectorAbs(data, data, count); }

VectorStatus NVectorSquareFloat(const float* source, float* destination, int count) {
    return NVectorSquare(source, destination, count);
}
VectorStatus NVectorSquareFloatInPlace(float* data, int count) { return NVectorSquare(data, data, count); }

VectorStatus NVectorReverseFloat(const float* source, float* destination, int count) {
    return NVectorReverse(source, destination, count);
}
VectorStatus NVectorReverseFloatInPlace(float* data, int count) { return NVectorReverseInPlace(data, count); }

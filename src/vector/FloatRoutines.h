#pragma once

#include <cstdint>

// Small routines on arrays of samples: destination, sources, count, then factors. The destination may be one
// of the sources. A count of 0 writes nothing.

/** For sound. NVectorMultiplyConstantFloatInPlace also checks its arguments, and 0 clears a NaN there. */
void NScaleFloats(float* data, int count, float factor);
void NClampFloats(float* data, int count, float low, float high);
float NSumFloats(const float* data, int count);
/** A NaN does not count. */
float NMaxAbsFloats(const float* data, int count);

void NCopyScaledFloats(float* destination, const float* source, int count, float factor);
void NCopyScaledFloatsDual(float* destination1, float* destination2, const float* source, int count,
                           float factor);
void NAddScaledFloats(float* destination, const float* source, int count, float factor);
void NConvertScaledInt32ToFloats(float* destination, const std::int32_t* source, int count, float factor);

/** a * b */
void NMultiplyFloats(float* destination, const float* a, const float* b, int count);
/** a * b * factor */
void NMultiplyScaledFloats(float* destination, const float* a, const float* b, int count, float factor);
void NMultiplyScaledFloatsDual(float* destination1, float* destination2, const float* a, const float* b,
                               int count, float factor);
void NAddScaledProductFloats(float* destination, const float* a, const float* b, int count, float factor);

/** a * gainA + b * gainB */
void NMixFloats(float* destination, const float* a, const float* b, int count, float gainA, float gainB);

/**
 * Pans a stereo signal: a balance below 0 moves that share of b into a, one above 0 that share of a into b.
 */
void NBalanceStereoFloats(float* outA, float* outB, const float* a, const float* b, int count, float gain,
                          float balance);
/** Multiplies both channels by a gain for each sample, then pans them as NBalanceStereoFloats does. */
void NBalanceStereoFloatsWithGains(float* outA, float* outB, const float* a, const float* b,
                                   const float* gains, int count, float gain, float balance);

/** Multiplies by start, start + step, start + 2 step ... */
void NApplyGainRampFloats(float* destination, const float* source, int count, float start, float step);

/** Stretches the values so that they reach from 0 to 1. Writes nothing when all are equal. */
void NNormalizeFloats(float* destination, const float* source, int count);

/** Interpolates linearly. The first and the last sample stay. */
void NResampleLinearFloats(float* destination, int destinationCount, const float* source, int sourceCount);

/**
 * Interpolates with a Catmull-Rom spline at the positions start, start + step, start + 2 step ... The source
 * must be readable from index -1 to lastIndex + 2.
 */
void NResampleCubicFloats(float* destination, int count, const float* source, int lastIndex, double start,
                          double step);
/** Interpolates like NResampleCubicFloats. The results lie between -1 and 1. */
void NResampleCubicInt16(float* destination, int count, const std::int16_t* source, int lastIndex,
                         double start, double step);

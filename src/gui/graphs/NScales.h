#pragma once

#include "gui/controls/NAxisRenderer.h"

// Scales for all that is measured. Those of frequencies and volumes have grid lines.

/** Up to a level, where a place is the square root of the amplitude. It begins with "silence". */
NAxisRenderer NVolumeScale(int maximumDb);
/** Every so many decibels. Where 0 dB is on the scale, it has a mark. */
NAxisRenderer NDecibelScale(double minimumDb, double maximumDb, int step, bool showsUnit = true);
/** The limits are decimal logarithms of hertz. */
NAxisRenderer NFrequencyScale(double minimum, double maximum);
NAxisRenderer NPercentScale(int minimum, int maximum, int step);
/** Has a few round marks between two shares: 0.5 is "50%". */
NAxisRenderer NPercentScale(double minimum, double maximum);
NAxisRenderer NIntegerScale(int minimum, int maximum, int step, const NString& unit = {});

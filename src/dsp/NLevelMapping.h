#pragma once

/** Where a sample stands in a picture of sound. */
enum class NLevelMapping { Sample, Magnitude, Square, Decibels90, Decibels120 };

/** The scales in decibels reach from silence at 0 to full scale at 1. */
double NMapLevel(double sample, NLevelMapping mapping);

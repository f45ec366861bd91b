#pragma once

#include "gui/draw/NColor.h"

/**
 * How well one colour stands out from another: 1 for the same ones, 21 for black and white. Small text needs
 * 4.5, shapes need 3.
 */
double NContrast(NColor a, NColor b);

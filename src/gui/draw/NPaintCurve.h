#pragma once

#include <optional>
#include <span>

#include "gui/draw/NColor.h"

class NDrawer;

/**
 * Draws a curve that has one height for each column, from the left one on. Heights are rows of pixels. With a
 * baseline, the area between the two is filled.
 */
void NPaintCurve(NDrawer& drawer, int left, std::span<const double> heights, std::optional<double> baseline,
                 NColor color);

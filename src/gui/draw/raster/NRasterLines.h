#pragma once

#include "gui/draw/raster/NRasterCanvas.h"

// Lines are one pixel wide and smooth. Each pixel gets the same whatever the clip rectangle leaves out, so
// that a line which is repainted in parts has no seams.

/** Both ends are drawn, and it does not matter which one comes first. */
void NDrawLine(const NRasterCanvas& canvas, NPoint from, NPoint to);

/** A dotted line: both colours take turns, pixel by pixel, and in columns and rows of such lines alike. */
void NDrawLineTwoColors(const NRasterCanvas& even, const NRasterCanvas& odd, NPoint from, NPoint to);

/** Draws a line between points that may lie between pixels. */
void NDrawLine(const NRasterCanvas& canvas, NPointF from, NPointF to);

#pragma once

#include "gui/draw/raster/NRasterCanvas.h"

// Lines are smooth, and so many pixels wide. Each pixel gets the same whatever the clip rectangle leaves out,
// so that a line which is repainted in parts has no seams.

/** Both ends are drawn, and it does not matter which one comes first. */
void NDrawLine(const NRasterCanvas& canvas, NPoint from, NPoint to, int width = 1);

/** A dotted line: both colours take turns in squares, and in columns and rows of such lines alike. */
void NDrawLineTwoColors(const NRasterCanvas& even, const NRasterCanvas& odd, NPoint from, NPoint to,
                        int width = 1);

/** Draws a line between points that may lie between pixels. */
void NDrawLine(const NRasterCanvas& canvas, NPointF from, NPointF to, int width = 1);

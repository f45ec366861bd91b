#pragma once

#include "gui/draw/raster/NRasterCanvas.h"

// Outlines are so many pixels wide, inwards. A radius leads from the middle of one pixel to that of another,
// and corners are as round as the shorter side allows.

void NDrawRectangle(const NRasterCanvas& canvas, const NRect& rectangle, int width = 1);
void NDrawRoundRectangle(const NRasterCanvas& canvas, const NRect& rectangle, int radius, int width = 1);
void NFillRoundRectangle(const NRasterCanvas& canvas, const NRect& rectangle, int radius);
void NDrawCircle(const NRasterCanvas& canvas, NPoint center, int radius, int width = 1);
void NFillCircle(const NRasterCanvas& canvas, NPoint center, int radius);

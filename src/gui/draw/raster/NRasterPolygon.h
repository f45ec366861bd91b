#pragma once

#include <span>

#include "gui/draw/raster/NRasterCanvas.h"

/** Fills a closed polygon, its edges included, which are not smooth. */
void NFillPolygon(const NRasterCanvas& canvas, std::span<const NPoint> corners);

#pragma once

#include "streams/NBytes.h"

/** The package with the presets that come with the compressor. */
NBytes NCompressorPresets();

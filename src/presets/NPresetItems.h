#pragma once

#include <vector>

#include "xml/NXMLItem.h"

// Presets are "preset" items of a document. Its folders are "Directory" items, which may hold others.

/** The presets of a folder, then those of each folder in it. Their numbers follow this order. */
std::vector<const NXMLItem*> NListPresets(const NXMLItem& folder);

/** Presets that have names keep all the rest as a compressed text from now on. */
void NCompressPresets(NXMLItem& folder);

/** A preset with all that it keeps, whether it is compressed or not. Throws when it is damaged. */
NXMLItem NDecodePreset(const NXMLItem& preset);

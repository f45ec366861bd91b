#pragma once

#include <vector>

#include "values/NLastPreset.h"

// Presets are "preset" items of a document. Its folders are "Directory" items, which may hold others.

/**
 * An attribute for the exchange with other users. In a preset: the exchange that it came with, or 0 when it
 * was sent. The user's own that were not sent yet have none. In the document: one more than the highest one
 * that was received so far.
 */
inline constexpr char NExchangeIndex[] = "ExchangeIndex";

/** The presets of a folder, then those of each folder in it. Their numbers follow this order. */
std::vector<const NXMLItem*> NListPresets(const NXMLItem& folder);

/** The folders that lead to a preset or to a folder, from the topmost one on, and itself. */
std::vector<const NXMLItem*> NGetPresetPath(const NXMLItem& folder, const NXMLItem& item);

/** The place of a preset of the document. */
NPresetPlace NGetPresetPlace(const NXMLItem& document, const NXMLItem& preset);
/** Finds the preset again, whatever others have done meanwhile. Null when it is gone. */
const NXMLItem* NFindPreset(const NXMLItem& document, const NPresetPlace& place);

/** For presets of which nobody knows whether the user has made them: the exchange leaves them at home. */
void NMarkAsSent(NXMLItem& folder);

/** Presets that have names keep all the rest as a compressed text from now on. */
void NCompressPresets(NXMLItem& folder);

/** A preset with all that it keeps, whether it is compressed or not. Throws when it is damaged. */
NXMLItem NDecodePreset(const NXMLItem& preset);

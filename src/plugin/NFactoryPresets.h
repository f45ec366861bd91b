#pragma once

#include "xml/NXMLItem.h"

/**
 * The presets that come with the plug-in: a document with "preset" items, and with more of them in folders.
 * Empty where there are none. Not for threads of the library.
 */
NXMLItem NLoadFactoryPresets();

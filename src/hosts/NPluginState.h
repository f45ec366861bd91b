#pragma once

#include "streams/NMemoryBlock.h"

class NAudioPlugin;

// What hosts keep of a plug-in in their projects. It is the same for all kinds of hosts: an XML document,
// compressed by zlib.

NMemoryBlock NSavePluginState(NAudioPlugin& plugin);

/** Throws when the bytes are no state, and leaves the plug-in as it was. */
void NLoadPluginState(NAudioPlugin& plugin, NBytes state);

#pragma once

#include "streams/NBytes.h"

/** The resource package that is part of the plug-in. */
NBytes NEmbeddedPackage();

/** A package of shapes that controls draw in their own colours. */
NBytes NEmbeddedMasks();

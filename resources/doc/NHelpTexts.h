#pragma once

#include "streams/NBytes.h"

/** A package of the texts in this folder. It is part of the library. */
NBytes NHelpTexts();

#pragma once

#include "core/NString.h"

/** A help text as a part of an HTML page. Names and the like become spans with classes. */
NString NSTMLToHTML(NString markup);

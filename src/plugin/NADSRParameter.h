#pragma once

#include "plugin/NSpecialParameter.h"

class NADSR;

/** Shows hosts the times, levels and shapes of an envelope for notes. */
NSpecialParameter NMakeADSRParameter(NString name, NADSR& adsr);

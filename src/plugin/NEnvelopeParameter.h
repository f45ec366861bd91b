#pragma once

#include "plugin/NSpecialParameter.h"

struct NEnvelope;

/** Shows hosts the first five points of an envelope, with their curvature and smoothness. */
NSpecialParameter NMakeEnvelopeParameter(NString name, NEnvelope& envelope);

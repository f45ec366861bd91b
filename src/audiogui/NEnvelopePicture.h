#pragma once

#include "dsp/NEnvelope.h"
#include "gui/editors/NCurvePicture.h"

/** Draws an envelope as large as its ranges are. */
std::shared_ptr<const NCurvePicture> NMakeEnvelopePicture(const NEnvelope& envelope,
                                                          const NCurvePicture::Options& options = {});

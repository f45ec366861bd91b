#pragma once

#include "core/NString.h"

/**
 * What help says of a class, or of the part of it under that heading, in the user's language:
 *
 *     threshold.SetHelp(NHelpText("NBrevane", "Threshold"));
 *
 * The texts are files in resources/doc, one for each class. Nothing is said of what has no text there.
 */
NString NHelpText(const NString& className, const NString& heading = {});

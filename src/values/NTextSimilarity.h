#pragma once

#include "core/NString.h"

/**
 * Scores how similar two names are: the more words they share in the same order, the higher. Finds parameters
 * that an older version had under another name.
 */
int NTextSimilarity(const NString& a, const NString& b);

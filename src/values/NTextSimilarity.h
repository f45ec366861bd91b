#pragma once

#include "core/NString.h"

/**
 * How well two names agree: the more words they share in the same order, the higher. Finds the parameter that
 * an older version knew by another name.
 */
int NTextSimilarity(const NString& a, const NString& b);

#pragma once

#include "vector/NBiquadSection.h"

namespace {

template <class In, class Out>
void FilterBlock(NBiquadSection& section, const In* source, Out* destination, int count) {
    for (int i = 0; i < count; ++i) {
        const double input = source[i];
        const double output = section.b0 * input + section.d0;
        section.d0 = section.b1 * input + (section.c1 * output + section.d1);
        section.d1 = section.b2 * input + section.c2 * output;
        destination[i] = static_cast<Out>(output);
    }
}

}  // namespace

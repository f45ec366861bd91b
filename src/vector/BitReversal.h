#pragma once

#include <cstddef>
#include <span>
#include <utility>

/** Moves each of 2^n elements to the place whose number has the same n bits from last to first. */
template <class Element> void NReverseBits(std::span<Element> elements) {
    std::size_t reversed = 0;
    for (std::size_t place = 0; place < elements.size(); ++place) {
        if (place < reversed) std::swap(elements[place], elements[reversed]);
        std::size_t bit = elements.size() / 2;
        for (; reversed & bit; bit /= 2) reversed -= bit;
        reversed += bit;
    }
}

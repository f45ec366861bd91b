#pragma once

#include <cstddef>
#include <span>
#include <utility>

/** Permutes 2^n elements: the index of each has its n bits reversed. */
template <class Element> void NReverseBits(std::span<Element> elements) {
    std::size_t reversed = 0;
    for (std::size_t i = 0; i < elements.size(); ++i) {
        if (i < reversed) std::swap(elements[i], elements[reversed]);
        std::size_t bit = elements.size() / 2;
        for (; reversed & bit; bit /= 2) reversed -= bit;
        reversed += bit;
    }
}

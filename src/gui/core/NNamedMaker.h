#pragma once

#include "core/NString.h"

/** What a definition makes of a name. */
template <class Maker> struct NamedMaker {
    const char* name;
    Maker* make;
};

template <class Maker, std::size_t count>
Maker* FindMaker(const NamedMaker<Maker> (&makers)[count], const NString& name) {
    for (const auto& maker : makers)
        if (NString::CompareNoCase(NString::Borrow(maker.name), name) == 0) return maker.make;
    return nullptr;
}

#pragma once

#include "core/NString.h"

/** What a definition makes of a name. */
template <class Maker> struct NamedMaker {
    NString name;
    Maker* make;
};

template <class Maker, std::size_t count>
Maker* FindMaker(const NamedMaker<Maker> (&makers)[count], const NString& name) {
    for (const auto& maker : makers)
        if (maker.name.EqualsNoCase(name)) return maker.make;
    return nullptr;
}

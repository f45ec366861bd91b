#pragma once

#include <array>

#include "core/NEnumNames.h"

/** A value for each member of an enumeration. */
template <class Enum, class Value> class NStyleTable {
public:
    Value& operator[](Enum index) { return values_[static_cast<std::size_t>(index)]; }
    const Value& operator[](Enum index) const { return values_[static_cast<std::size_t>(index)]; }

    /** Calls `load` with each member for its value. */
    template <class Load> void Fill(Load load) {
        for (std::size_t index = 0; index < values_.size(); ++index)
            values_[index] = load(static_cast<Enum>(index));
    }

private:
    std::array<Value, std::size(NEnumNames<Enum>)> values_ = {};
};

#pragma once

#include <array>
#include <bit>

#include "core/NException.h"
#include "core/NFormat.h"

/**
 * The identifiers of an enumeration in the order of its values, as files and definitions spell them:
 *
 *     enum class NStdFont { Normal, Bold };
 *     template <> inline constexpr const char* NEnumNames<NStdFont>[] = {"normal", "bold"};
 */
template <class Enum> extern const char* const NEnumNames[];

/** The name of an enumeration whose unknown identifiers are errors. Without one they mean its first value. */
template <class Enum> inline constexpr const char* NStrictEnumName = nullptr;

/** A hash table from names to their indices, made at compile time. Ignores capitals and accents. */
template <std::size_t count> class NEnumNameTable {
public:
    consteval explicit NEnumNameTable(const char* const (&names)[count]) : names_(names) {
        slots_.fill(free);
        for (std::size_t index = 0; index < count; ++index) {
            std::size_t slot = NString::Borrow(names[index]).Hash() % size;
            while (slots_[slot] != free) slot = (slot + 1) % size;
            slots_[slot] = static_cast<std::uint8_t>(index);
        }
    }

    /** The index of the name, or -1. */
    int Find(const NString& name) const {
        for (std::size_t slot = name.Hash() % size; slots_[slot] != free; slot = (slot + 1) % size)
            if (name.EqualsNoCase(NString::Borrow(names_[slots_[slot]]))) return slots_[slot];
        return -1;
    }

private:
    static constexpr std::size_t size = std::bit_ceil(2 * count);
    static constexpr std::uint8_t free = 0xFF;
    static_assert(count <= free);

    const char* const (&names_)[count];
    std::array<std::uint8_t, size> slots_;
};

/** The identifier of a value, or an empty text for a value without one. */
template <class Enum>
requires requires { std::size(NEnumNames<Enum>); }
NString ToString(Enum value) {
    const auto index = static_cast<std::size_t>(value);
    return index < std::size(NEnumNames<Enum>) ? NString::Borrow(NEnumNames<Enum>[index]) : NString();
}

/** The value with the identifier. An empty text means the first value, and so does an unknown one. */
template <class Enum> Enum NEnumFromString(const NString& name) {
    static constexpr NEnumNameTable table(NEnumNames<Enum>);
    if (name.IsEmpty()) return Enum{};
    const int index = table.Find(name);
    if (index >= 0) return static_cast<Enum>(index);
    if (!NStrictEnumName<Enum>) return Enum{};
    throw NException(NFormatText("Invalid {0} identifier to parse ({1}).", NStrictEnumName<Enum>, name));
}

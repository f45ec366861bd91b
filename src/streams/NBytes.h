#pragma once

#include <algorithm>
#include <cstdint>
#include <span>
#include <string_view>

/** Bytes in somebody's memory, for reading and for writing. */
using NBytes = std::span<const std::uint8_t>;
using NWritableBytes = std::span<std::uint8_t>;

inline NBytes NBytesOf(std::string_view text) {
    return {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()};
}

inline std::string_view NCharactersOf(NBytes bytes) {
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

/** Moves as many bytes as fit from the front of a source to a target. Returns how many. */
inline std::size_t NMoveBytes(NBytes& source, NWritableBytes target) {
    const std::size_t count = std::min(source.size(), target.size());
    std::ranges::copy(source.first(count), target.begin());
    source = source.subspan(count);
    return count;
}

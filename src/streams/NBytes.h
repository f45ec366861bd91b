#pragma once

#include <cstdint>
#include <span>
#include <string>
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

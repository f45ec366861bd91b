#pragma once

#include <array>
#include <bit>

#include "core/NInvalidContents.h"
#include "streams/NStream.h"

/**
 * Reads the head of a file or of a chunk at once, then takes the fields in it one after the other.
 *
 *     NFieldReader<std::endian::little> chunk(stream, 8, "No chunk found.");
 *     if (chunk.TakeName() == "data") size = chunk.Take<std::int32_t>();
 */
template <std::endian byteOrder> class NFieldReader {
public:
    NFieldReader(NStream& stream, std::size_t size) : stream_(stream), fields_(bytes_.data(), size) {
        stream.ReadExactly({bytes_.data(), size});
    }
    /** Throws the problem when the stream ends before. */
    NFieldReader(NStream& stream, std::size_t size, const NString& problem)
        : stream_(stream), fields_(bytes_.data(), size) {
        if (stream.ReadFully({bytes_.data(), size}).size() < size) throw NInvalidContents(problem);
    }
    NFieldReader(const NFieldReader&) = delete;

    template <std::integral Number> Number Take() {
        std::uint64_t number = 0;
        for (std::size_t i = 0; i < sizeof(Number); ++i) {
            const std::size_t place = byteOrder == std::endian::little ? i : sizeof(Number) - 1 - i;
            number |= std::uint64_t{fields_[place]} << (8 * i);
        }
        Skip(sizeof(Number));
        return static_cast<Number>(number);
    }

    /** Four letters that name a kind of file or chunk. */
    std::string_view TakeName() {
        const NBytes letters = fields_.first(4);
        Skip(4);
        return NCharactersOf(letters);
    }

    void Skip(std::size_t size) { fields_ = fields_.subspan(size); }

    /** Skips so many bytes of the stream, and the one that fills up a chunk of odd size. */
    void SkipChunk(std::int64_t size) {
        if (size < 0) throw NInvalidContents("Invalid chunk length.");
        stream_.Seek(size + size % 2, NSeekOrigin::Current);
    }

private:
    NStream& stream_;
    std::array<std::uint8_t, 64> bytes_;
    NBytes fields_;
};

#pragma once

#include <memory>
#include <vector>

#include "streams/NBytes.h"

/** Immutable bytes, shared by all copies. */
class NMemoryBlock {
public:
    NMemoryBlock() = default;
    explicit NMemoryBlock(std::vector<std::uint8_t> bytes)
        : owner_(std::make_shared<const std::vector<std::uint8_t>>(std::move(bytes))), bytes_(*owner_) {}

    /** Borrows bytes, which must outlive the block and its copies. */
    static NMemoryBlock Lend(NBytes bytes) {
        NMemoryBlock block;
        block.bytes_ = bytes;
        return block;
    }

    NBytes Bytes() const { return bytes_; }

    /** A range of the bytes, which must lie within the block. */
    NMemoryBlock Part(std::size_t offset, std::size_t size) const {
        NMemoryBlock part = *this;
        part.bytes_ = bytes_.subspan(offset, size);
        return part;
    }

private:
    std::shared_ptr<const std::vector<std::uint8_t>> owner_;
    NBytes bytes_;
};

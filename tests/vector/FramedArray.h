#pragma once

#include <algorithm>
#include <cstddef>
#include <cstring>
#include <span>
#include <vector>

/** An array that begins at any byte, within a frame of bytes that must not change. */
template <class T> class FramedArray {
public:
    FramedArray(int offset, const std::vector<T>& values)
        : bytes_(frame + offset, filling), begin_(bytes_.size()), count_(values.size()) {
        const auto bytes = std::as_bytes(std::span(values));
        bytes_.insert(bytes_.end(), bytes.begin(), bytes.end());
        bytes_.insert(bytes_.end(), frame, filling);
    }

    T* Data() { return reinterpret_cast<T*>(bytes_.data() + begin_); }

    std::vector<T> Values() {
        std::vector<T> values(count_);
        std::memcpy(values.data(), Data(), count_ * sizeof(T));
        return values;
    }

    bool IsFrameWhole() const {
        const auto isFilling = [](std::byte byte) { return byte == filling; };
        const auto begin = bytes_.begin() + begin_, end = begin + count_ * sizeof(T);
        return std::all_of(bytes_.begin(), begin, isFilling) && std::all_of(end, bytes_.end(), isFilling);
    }

private:
    static constexpr std::size_t frame = 64;
    static constexpr std::byte filling{0x5A};

    std::vector<std::byte> bytes_;
    std::size_t begin_, count_;
};

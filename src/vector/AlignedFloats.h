#pragma once

#include <cstddef>
#include <new>
#include <vector>

/** Memory that begins where a cache line does, so that no register is read from two lines. */
template <class T> struct NCacheLineAllocator {
    using value_type = T;
    static constexpr std::align_val_t lineSize{64};

    T* allocate(std::size_t count) { return static_cast<T*>(::operator new(count * sizeof(T), lineSize)); }
    void deallocate(T* memory, std::size_t) { ::operator delete(memory, lineSize); }
    bool operator==(const NCacheLineAllocator&) const = default;
};

using NAlignedFloats = std::vector<float, NCacheLineAllocator<float>>;

#pragma once

#include <cstdint>

#include "core/NRect.h"

// The window layer keeps the names of Win32 where it does the same. What takes further objects there, like
// device contexts, global memory and monitors, is one function here, with a name of its own.

using UINT = std::uint32_t;
using WPARAM = std::uintptr_t;
using LPARAM = std::intptr_t;
using LRESULT = std::intptr_t;

/** Leads to a window. One of another program has its number in the X server for a handle. */
using HWND = struct NativeWindowHandle*;

/** Pixels of 4 bytes (blue, green, red, alpha), row by row from the top. */
struct Picture {
    const void* pixels;
    NSize size;
};

#pragma once

#include <cstddef>
#include <optional>
#include <span>
#include <vector>

#include "core/NString.h"
#include "platform/NativeTypes.h"

enum : UINT {
    CF_TEXT = 1,         // 8 bits a character
    CF_UNICODETEXT = 13  // UTF-16. Other programs get and give UTF-8
};

/** The number of a format of our own. The same name gives the same data in all programs that know it. */
UINT RegisterClipboardFormatW(const NString& name);

/** Replaces all that the clipboard holds. */
void SetClipboardData(UINT format, std::span<const std::byte> data);

/** Nothing when the clipboard has no such data, or its owner does not answer in time. */
std::optional<std::vector<std::byte>> GetClipboardData(UINT format);

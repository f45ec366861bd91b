#pragma once

#include "core/NEnumNames.h"
#include "gui/draw/NAlphaMask.h"

/** Shapes that are part of the library, the same in every style. */
enum class NEmbeddedMask { Keyboard, Enter, Backspace, Shape, Harmonics, File, AudioFile, Drive };
template <>
inline constexpr const char* NEnumNames<NEmbeddedMask>[] = {"keyboard",  "enter", "backspace", "shape",
                                                            "harmonics", "file",  "audiofile", "drive"};

/** Drawn for a GUI of so many percent, or for the next larger one that there is. */
const NAlphaMask& NGetEmbeddedMask(NEmbeddedMask mask, int scale = 100);

#pragma once

#include "core/NEnumNames.h"

enum class NStdCursor {
    Arrow,
    Wait,
    Cross,
    IBeam,
    Link,
    No,
    Pen,
    Eraser,
    Selection,
    Move,
    Size,
    ArrowUpDown,
    ArrowLeftRight,
    Hollow
};
template <>
inline constexpr const char* NEnumNames<NStdCursor>[] = {"arrow", "wait",    "cross",   "ibeam",     "link",
                                                         "no",    "pen",     "eraser",  "selection", "move",
                                                         "size",  "arrowud", "arrowlr", "hollow"};

#pragma once

#include "gui/controls/NControlContent.h"

/** Tells or shows something. The mouse and the focus pass it by. */
class NStatic : public NControlContent {
public:
    explicit NStatic(NControl& parent, NString name = {}, NContentDataRef content = "");
};

/** A text that may need several lines, and takes the room that it can get. */
class NStaticMultiLine : public NStatic {
public:
    explicit NStaticMultiLine(NControl& parent, NString name = {}, NContentDataRef content = "");
};

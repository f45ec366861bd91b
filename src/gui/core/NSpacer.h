#pragma once

#include "gui/core/NControl.h"

/** Empty space in a layout. */
class NSpacer : public NControl {
public:
    explicit NSpacer(NControl& parent, NString name = {}, NSize size = {0, 0});
};

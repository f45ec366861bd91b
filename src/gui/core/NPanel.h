#pragma once

#include "gui/core/NControl.h"

/** Holds other controls. Without a frame it is invisible itself. */
class NPanel : public NControl {
public:
    explicit NPanel(NControl& parent, NString name = {}, bool isFramed = true);
};

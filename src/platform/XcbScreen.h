#pragma once

#include "platform/Screen.h"

class XcbScreen {
public:
    static std::unique_ptr<Screen> Open() { return nullptr; }
};

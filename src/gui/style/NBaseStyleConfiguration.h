#pragma once

#include "gui/style/NStyleConfiguration.h"

/** Lets the user set the colours of a style, and keep all of it in files. */
class NBaseStyleConfiguration final : public NStyleConfiguration {
public:
    NBaseStyleConfiguration(NControl* owner, NBaseStyle& style);

private:
    void LoadDefinition();
    void SaveDefinition();

    NBaseStyle& style_;
};

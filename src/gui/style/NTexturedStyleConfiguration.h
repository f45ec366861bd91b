#pragma once

#include "gui/style/NStyleConfiguration.h"

class NContainer;
class NListBox;
class NTexturedStyle;

/** Lets the user choose one of the styles that are installed, its size and its colours. */
class NTexturedStyleConfiguration final : public NStyleConfiguration {
public:
    NTexturedStyleConfiguration(NControl* owner, NTexturedStyle& style);
    ~NTexturedStyleConfiguration() override { HideWindow(); }

private:
    void ListStyles();
    void AddSizes(NContainer& panel);
    NXMLItem GetConfiguration() const;
    void ShowStyle();
    void ApplyStyle();
    void ApplySize();

    NTexturedStyle& style_;
    NListBox& styles_;
    double resizeX_ = 1;
    double resizeY_ = 1;
};

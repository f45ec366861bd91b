#pragma once

#include "gui/core/NLayout.h"

/** Keeps the edges of the area empty, so many design units wide. It takes no controls. */
class NLayoutOccupyBorder : public NLayout {
public:
    explicit NLayoutOccupyBorder(int left = 0, int top = 0, int right = 0, int bottom = 0)
        : edges_{{left, top}, {right, bottom}} {}

    void AddControl(NControl& control) override;
    void LoadFromXML(const NXMLItem& item) override;
    void Measure(NLayoutNeeds& needs, Sizes sizes) override;
    NRect Arrange(NRect area) override;

private:
    struct Edges {
        NSize before;
        NSize after;
    };
    Edges GetEdges() const;

    Edges edges_;  // in design units
};

#pragma once

#include <array>

#include "core/NEnumNames.h"
#include "gui/core/NLayoutSide.h"

/** Frames the area with four strips, and a control in each corner. What is inside stays free. */
class NLayoutCorner : public NLayout {
public:
    enum class Target { TopLeft, TopRight, BottomLeft, BottomRight, Left, Top, Right, Bottom };

    void AddControl(NControl& control, Target target);
    /** Ignored: each control needs a target. */
    void AddControl(NControl&) override {}
    void RemoveControl(NControl& control) override;
    void LoadControlAttributes(NControl& control, const NXMLItem& item) override;

    void Measure(NLayoutNeeds& needs, Sizes sizes) override;
    NRect Arrange(NRect area) override;
    NStretch GetLayoutFlags() const override;

private:
    struct Frame {
        NSize before;   // the strips at the left and at the top
        NSize after;    // the room of controls at the right and at the bottom
        NSize content;  // what they need along their own axes
    };
    Frame MeasureFrame();

    std::array<NControl*, 4> corners_ = {};
    NLayoutVertical left_;
    NLayoutHorizontal top_;
    NLayoutVertical right_;
    NLayoutHorizontal bottom_;
};
template <>
inline constexpr const char* NEnumNames<NLayoutCorner::Target>[] = {
    "corner0", "corner1", "corner2", "corner3", "left", "top", "right", "bottom"};

#pragma once

#include "gui/core/NLayout.h"

/**
 * Puts controls one behind the other. The room that is left goes to those with a ratio, in proportion to it.
 * Each kind takes another part of the area.
 */
class NLayoutStrip : public NLayout {
public:
    void LoadControlAttributes(NControl& control, const NXMLItem& item) override;

protected:
    explicit NLayoutStrip(NAxis along) : along_(along), across_(Across(along)) {}

    /** What all visible controls ask for. */
    struct Sums {
        int ratio = 0;
        int fixed = 0;  // room of the controls without a ratio, and all gaps
        int plastic = 0;
        int plasticProportional = 0;
    };
    /** Sets the extents of plastic controls, which follow from that of the strip. */
    Sums Collect(int extentAcross, Sizes sizes) const;
    int GetNeedAcross(Sizes sizes) const;
    int GetNeedAlong(int fixed, int ratio, Sizes sizes) const;
    void ArrangeStrip(const NRect& strip, int fixed, int ratio) const;

    bool HasVisibleControls() const;
    /** Whether a control can use more room there. */
    bool IsStretchable(NAxis axis) const;

    const NAxis along_;
    const NAxis across_;
};

/** A column at the left or right of the area, or a row at its top or bottom. */
class NLayoutSide : public NLayoutStrip {
public:
    enum class Side { Left, Top, Right, Bottom };

    explicit NLayoutSide(Side side);

    void Measure(NLayoutNeeds& needs, Sizes sizes) override;
    NRect Arrange(NRect area) override;
    NStretch GetLayoutFlags() const override;

private:
    NControl* GetSinglePlastic() const;

    const bool isAtEnd_;
};

struct NLayoutLeft : NLayoutSide {
    NLayoutLeft() : NLayoutSide(Side::Left) {}
};
struct NLayoutTop : NLayoutSide {
    NLayoutTop() : NLayoutSide(Side::Top) {}
};
struct NLayoutRight : NLayoutSide {
    NLayoutRight() : NLayoutSide(Side::Right) {}
};
struct NLayoutBottom : NLayoutSide {
    NLayoutBottom() : NLayoutSide(Side::Bottom) {}
};

/** Fills the whole area and leaves nothing. */
class NLayoutClient : public NLayoutStrip {
public:
    explicit NLayoutClient(NAxis along) : NLayoutStrip(along) {}

    void Measure(NLayoutNeeds& needs, Sizes sizes) override;
    NRect Arrange(NRect area) override;
    NStretch GetLayoutFlags() const override;
};

struct NLayoutHorizontal : NLayoutClient {
    NLayoutHorizontal() : NLayoutClient(NAxis::X) {}
};
struct NLayoutVertical : NLayoutClient {
    NLayoutVertical() : NLayoutClient(NAxis::Y) {}
};

#pragma once

#include "core/NList.h"
#include "core/NObject.h"
#include "gui/core/NStretch.h"
#include "gui/draw/NStdMetric.h"

class NControl;
class NXMLItem;

/** What the layouts of a control need together. */
struct NLayoutNeeds {
    NSize taken;    // the room of the strips measured so far, with a gap after each
    NSize content;  // what is placed after them needs at least
    // How much of the gaps in front and behind is not needed when nothing follows.
    NSize looseBefore;
    NSize looseAfter;
};

/**
 * Places some children of a control in a part of its client area, and leaves the rest to the layouts after
 * it. The control owns it:
 *
 *     auto& buttons = window.AddLayout<NLayoutBottom>();
 *     buttons.AddControl(window.Add<NButton>("ok"));
 */
class NLayout : public NObject {
public:
    // In design units.
    int space = 0;                   // between its controls, beside that of the style
    NSize defaultBorder = {-1, -1};  // that added controls get; below 0 they keep their own

    NStdMetric styleSpace = NStdMetric::DefaultLayoutSpace;  // that the style has between them

    NLayout() = default;
    /** The controls stay with their parent. */
    ~NLayout() override;

    NLayout(const NLayout&) = delete;
    NLayout& operator=(const NLayout&) = delete;

    const NList<NControl*>& GetControls() const { return controls_; }
    virtual void AddControl(NControl& control);
    virtual void RemoveControl(NControl& control);
    /** Gives the newest control another place among them. */
    void MoveLastControl(int index) { controls_.Move(controls_.Count() - 1, index); }

    virtual void LoadFromXML(const NXMLItem& item);
    /** Reads what the element of a control says about its place here. */
    virtual void LoadControlAttributes(NControl&, const NXMLItem&) {}

    /** Whether controls count with the least that they need, or as they are. */
    enum Sizes { Minimal, Current };

    /** Adds what the controls need. */
    virtual void Measure(NLayoutNeeds& needs, Sizes sizes) = 0;

    /** Places the controls in a part of the area, and returns the rest. */
    virtual NRect Arrange(NRect area) = 0;

    /** Along which axes its controls can use more than they need. */
    virtual NStretch GetLayoutFlags() const { return {}; }

protected:
    void AttachControl(NControl& control);

    /** Between two controls, and behind the last one. */
    int GetGap() const;
    /** The one whose layout it is, or null for a part of another layout. */
    const NControl* GetOwner() const { return owner_; }

private:
    friend class NControl;  // which owns it

    const NControl* owner_ = nullptr;
    NList<NControl*> controls_;
};

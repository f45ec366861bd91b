#pragma once

#include "gui/core/NControl.h"

/** A square with A, B, C and D in its corners, and a handle that the user drags between them. */
class NMorphPad : public NControl {
public:
    explicit NMorphPad(NControl& parent, NString name = {});

    /** From {0, 0} in the corner of A to {1, 1} in that of D. */
    NPointF GetHandle() const { return handle_; }
    void SetHandle(NPointF place);
    /** The user has let go of the handle. OnNotify tells of each move before. */
    NEvent<NOnNotifyParams> OnRelease;

    NSize GetContentSize() override;
    NStretch GetLayoutFlags() const override { return {true, true}; }

protected:
    void PaintContent(NDrawer& drawer) override;
    bool ProcessEvent(const NSystemEvent& event) override;
    NStdCursor GetCursor(NPoint position) const override;

private:
    int GetRadius() const;
    /** Where the centre of the handle can be. */
    NRect GetRange() const { return GetClientRectangle().ShrunkBy(GetRadius(), GetRadius()); }
    NPoint GetHandleCenter() const;
    bool IsOnHandle(NPoint position) const;
    void Drag(NPoint center);
    void PaintCorner(NDrawer& drawer, NPoint topLeft, const NString& letter) const;

    NPointF handle_ = {0.5, 0.5};
    NPoint grip_;  // where the mouse holds the handle
};

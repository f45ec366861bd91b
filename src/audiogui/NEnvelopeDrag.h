#pragma once

#include "audiogui/NEnvelopeLayout.h"

/** What the user does to an envelope from the press of a button on. Points move from where they were then. */
class NEnvelopeDrag {
public:
    /** Up to Lift they are in the order of the parts that they are for. */
    enum class Tool { Select, Move, Bend, SizeLeft, SizeRight, Lift, Draw, Erase };
    static Tool GetTool(NEnvelopeLayout::Target::Part part) { return static_cast<Tool>(part); }
    static NStdCursor GetCursor(Tool tool) { return tools_[static_cast<int>(tool)].cursor; }

    struct Limits {
        int fewestPoints;
        int mostPoints;
    };
    /** The index is that of the point which the mouse has taken, if any. */
    NEnvelopeDrag(const NGraphEditor& editor, const NEnvelope& envelope, const Limits& limits, Tool tool,
                  int index, const NSystemEvent& press);

    /** What a move of the mouse makes of the envelope, which the last one has left like this. */
    NEnvelope Move(const NEnvelope& last, const NSystemEvent& event);

    Tool GetTool() const { return tool_; }
    const NString& GetHint() const { return hint_; }
    /** Around the points that are being selected, in pixels. */
    NRect GetRectangle() const;

private:
    using ControlPoint = NEnvelope::ControlPoint;
    using Layout = NEnvelopeLayout;

    struct Description {
        void (NEnvelopeDrag::*apply)(NEnvelope& envelope, const Layout& before, const NSystemEvent& event);
        NStdCursor cursor;
        bool goesOn = false;  // each move counts from the last one, not from the press
    };
    static const Description tools_[];
    void Select(NEnvelope& envelope, const Layout& before, const NSystemEvent& event);
    void MovePoints(NEnvelope& envelope, const Layout& before, const NSystemEvent& event);
    void Bend(NEnvelope& envelope, const Layout& before, const NSystemEvent& event);
    void SizeController(NEnvelope& envelope, const Layout& before, const NSystemEvent& event);
    void Lift(NEnvelope& envelope, const Layout& before, const NSystemEvent& event);
    void Draw(NEnvelope& envelope, const Layout& before, const NSystemEvent& event);
    void Erase(NEnvelope& envelope, const Layout& before, const NSystemEvent& event);

    NPointF FindGoal(const Layout& before, const NSystemEvent& event);
    struct Stroke;
    Stroke GetStrokeTo(NPoint mouse) const;
    void DrawOnGrid(NEnvelope& envelope, const Layout& before, const Stroke& stroke) const;
    void DrawFreely(NEnvelope& envelope, const Layout& before, const Stroke& stroke);
    void JoinLines(NEnvelope& envelope, int drawn, NPoint pixel);
    NString Describe(const NEnvelope& envelope) const;

    const NGraphEditor& editor_;
    const NEnvelope start_;
    const Limits limits_;
    const Tool tool_;
    const int index_;
    const NSystemEvent press_;
    NPoint lastMouse_;
    NString hint_;

    // With Shift, what is dragged moves slowly and falls behind the mouse.
    NPointF place_;
    NPointF lag_;

    std::vector<NPoint> path_;  // where the pen was since the last point but one
};

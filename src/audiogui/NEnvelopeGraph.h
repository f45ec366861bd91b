#pragma once

#include <limits>

#include "audiogui/NEditSource.h"
#include "audiogui/NEnvelopeDrag.h"
#include "core/NLock.h"
#include "dsp/NStepSequence.h"
#include "gui/controls/NAxisRenderer.h"

/** Shows an envelope. The user moves its points, bends the curve between them, or draws it freely. */
class NEnvelopeGraph : public NGraph {
public:
    using Source = NEditSource<NEnvelope>;
    using ControlPoint = NEnvelope::ControlPoint;

    NEnvelopeGraph();
    explicit NEnvelopeGraph(const Source& source) : NEnvelopeGraph() { SetSource(source); }

    /** The envelope has to live as long, or until another one is shown. */
    void SetSource(const Source& source);
    /** Begins with an empty envelope of its own, as a new graph does. */
    void ClearSource();
    NEnvelope GetEnvelope() const { return source_->Read(); }

    int fewestPoints = 0;
    int mostPoints = std::numeric_limits<int>::max();
    double baseline = 0;                 // the area from there to the curve is filled
    std::optional<NStepSequence> steps;  // those that the envelope was last made of

    /** Points that a user works on. They are lost when anybody else changes the envelope. */
    struct Targets {
        NEnvelope envelope;        // as it was seen last
        std::vector<int> indices;  // of the points, in order
    };
    using Change = std::function<void(NEnvelope& envelope, std::span<const int> indices)>;
    /**
     * False, and nothing happens, when the targets are lost. Points that move past others stay targets. None
     * are left after a change that adds or removes points.
     */
    bool Edit(Targets& targets, const Change& change);
    bool EditPoints(Targets& targets, const std::function<void(ControlPoint&)>& change);

    /** Puts a new point there, in pixels of the editor, unless there are as many as may be. */
    void InsertPoint(NPoint position);

    struct MenuRequest {
        Targets targets;
        NPoint position;         // of the mouse, in the editor
        bool canInsert = false;  // a point there
    };
    /** Shows the menu that the user has asked for. The graph may be gone when it returns. */
    std::function<void(const MenuRequest& request)> showMenu;

    using NGraph::GetEditor;
    NGraphRange GetRange() const override;
    const NAxisRenderer* GetScale(NAxis axis) const override;
    void Paint(NDrawer& drawer) override;
    NString GetHint() const override { return drag_ ? drag_->GetHint() : NString(); }
    bool ProcessEvent(const NSystemEvent& event) override;
    bool BeginDrag(const NSystemEvent& event) override;
    void Drag(const NSystemEvent& event) override;
    void EndDrag() override { drag_.reset(); }
    std::optional<NStdCursor> GetCursor(NPoint position) const override;
    std::span<const NString> GetHelpItems() const override;
    bool SaveState(NXMLItem& item) const override;
    void LoadState(const NXMLItem& item) override;

private:
    using Tool = NEnvelopeDrag::Tool;
    using Layout = NEnvelopeLayout;

    Layout GetLayout() const { return {GetEnvelope(), GetEditor()}; }
    /** False when the envelope isn't what the caller has seen last. */
    bool Replace(NEnvelope& seen, NEnvelope changed);
    /** Nobody else needs to know which points are selected. */
    bool ReplaceSelection(NEnvelope& seen, NEnvelope changed);
    int AddPoint(NEnvelope& seen, NPoint position);

    void PaintCurve(NDrawer& drawer, Layout& layout) const;
    void PaintHandles(NDrawer& drawer, Layout& layout) const;
    void PaintController(NDrawer& drawer, const Layout& layout, int index) const;
    void PaintPoint(NDrawer& drawer, const Layout& layout, int index) const;

    void BeginDrag(Tool tool, int index, const NSystemEvent& event);
    void ProcessDoubleClick(Layout& layout, const NSystemEvent& event);
    bool ProcessRightClick(const NSystemEvent& event);
    void ShowMenu(const NOnItemParams<MenuRequest>& request);
    bool ProcessWheel(const NSystemEvent& event);
    bool ProcessKey(const NSystemEvent& event);

    NEnvelope ownEnvelope_;
    NLock ownLock_;
    std::optional<Source> source_;  // never empty; an optional, since others can take its place
    std::optional<NEnvelopeDrag> drag_;
    NEnvelope dragged_;  // the envelope as the drag has found or left it
    NEvent<NOnItemParams<MenuRequest>> onMenuRequest_;
    mutable NAxisRenderer ownScales_[2];  // one for each axis
};

#pragma once

#include <limits>

#include "audiogui/NEditSource.h"
#include "dsp/NEnvelope.h"
#include "dsp/NStepSequence.h"
#include "gui/graphs/NGraph.h"

/** Shows an envelope. The user moves its points, bends the curve between them, or draws it freely. */
class NEnvelopeGraph : public NGraph {
public:
    using Source = NEditSource<NEnvelope>;
    using ControlPoint = NEnvelope::ControlPoint;

    NEnvelopeGraph() = default;
    explicit NEnvelopeGraph(const Source& source) { SetSource(source); }

    /** The envelope has to live as long, or until another one is shown. */
    void SetSource(const Source& source);
    /** Shows nothing from now on. */
    void ClearSource();
    /** As it is now. An empty one when nothing is shown. */
    NEnvelope GetEnvelope() const;

    int fewestPoints = 0;
    int mostPoints = std::numeric_limits<int>::max();
    double baseline = 0;                 // the area from there to the curve is filled
    std::optional<NStepSequence> steps;  // which the user has made the envelope of last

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
    void Paint(NDrawer& drawer) override;

private:
    /** False when the envelope isn't what the caller has seen last. */
    bool Replace(NEnvelope& seen, NEnvelope changed);

    std::optional<Source> source_;
};

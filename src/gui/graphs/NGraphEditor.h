#pragma once

#include "gui/controls/NAxisRenderer.h"
#include "gui/core/NControl.h"
#include "gui/graphs/NGraph.h"
#include "values/NUnitTexts.h"

class NZoomer;

/**
 * Shows graphs over a grid with scales. The user zooms and scrolls what is seen of them.
 *
 *     auto& editor = window.Add<NGraphEditor>("EqEditor");
 *     editor.vertical.marks = &decibels;
 *     editor.AddGraph(response);
 */
class NGraphEditor : public NControl {
public:
    explicit NGraphEditor(NControl& parent, NString name = {});
    ~NGraphEditor() override;

    struct Scale {
        const NAxisRenderer* marks = nullptr;  // has to live as long
        // Without marks, labels stand at even distances.
        int labelDistance = 30;
        double first = 0;  // the value at the start of the axis
        double last = 1;
        NString (*toText)(double value) = NFormatPercentage;

        bool hasLabels = true;
        int gridStepCount = 4;  // how many steps of the grid lie between two labels
    };
    Scale horizontal = {.labelDistance = 60};
    Scale vertical;
    std::optional<Scale> verticalRight;  // another one for the vertical axis, without a grid
    bool hasAxisLines = true;            // where there are labels
    bool showsValues = false;            // the values under the pointer, beside it

    /** The first ones lie on top, and get events first. A graph is in one editor at a time. */
    void AddGraph(NGraph& graph);
    void RemoveGraph(NGraph& graph);
    void SetRange(const NGraphRange& range);
    /** Repaints the live graphs alone, which lie on top of the others. On any thread. */
    void InvalidateLiveGraphs();

    void SetZoomable(bool canZoomX, bool canZoomY);
    /** The part of an axis that is seen. */
    NAxisRenderer::View GetView(NAxis axis) const;

    /** The pixels from the first to the last value of both axes. */
    NRect GetArea() const;
    /** For values with this range on the whole axes. */
    NGraphMapping GetMapping(const NGraphRange& range) const;
    /** Whether there are lines to snap to. */
    bool HasGrid(NAxis axis) const { return !gridPlaces_[static_cast<int>(axis)].empty(); }
    /** Moves a place on an axis, from 0 to 1, to the nearest grid line at a mark or between two. */
    double SnapToGrid(NAxis axis, double place) const;

    NSize GetContentSize() override;
    NStretch GetLayoutFlags() const override { return {true, true}; }
    void SaveHelpInfo(NXMLItem& item) override;
    NControlDescription GetDescription() const override;
    bool SaveState(NXMLItem& item) override;
    void LoadState(const NXMLItem& item) override;

protected:
    void PaintContent(NDrawer& drawer) override;
    bool ProcessEvent(const NSystemEvent& event) override;
    NStdCursor GetCursor(NPoint position) const override;

private:
    struct Margins {
        NSize before;
        NSize after;
    };
    Margins GetMargins() const;
    bool CanZoom() const;

    /** Where the labels of a scale stand, and how. */
    struct Strip {
        NRect rectangle;
        NAxis axis;
        int alignment;
        bool hasGrid = true;
    };
    void PaintScale(NDrawer& drawer, const Scale& scale, const Strip& strip);
    void PaintMarks(NDrawer& drawer, const Scale& scale, const NAxisRenderer& marks, const Strip& strip);
    void PaintEvenLabels(NDrawer& drawer, const Scale& scale, const Strip& strip) const;
    void PaintEvenGrid(NDrawer& drawer, const Scale& scale, NAxis axis);
    void PaintGridLine(NDrawer& drawer, NAxis axis, double pixel, bool isMajor) const;
    void PaintAxes(NDrawer& drawer);
    void PaintGraphs(NDrawer& drawer, bool areLive);
    class LiveLayer;
    void AddLiveLayer();
    struct Hint {
        NString text;
        std::optional<NColor> textColor = {};
    };
    void PaintHint(NDrawer& drawer, const Hint& hint) const;
    Hint GetHint() const;
    void PaintZoomRectangle(NDrawer& drawer) const;

    bool BeginDrag(NGraph& graph, const NSystemEvent& event);
    bool ProcessGraphDrag(const NSystemEvent& event);
    void EndDrag();
    bool ProcessZoomEvent(const NSystemEvent& event);
    bool ProcessUnusedEvent(const NSystemEvent& event);
    void ZoomToRectangle();
    void ZoomAt(NPoint position, bool zoomsIn);
    void DragView(NPointF place);
    bool ZoomByDigit(char16_t digit);

    NZoomer& zoomerX_;
    NZoomer& zoomerY_;
    std::vector<NGraph*> graphs_;
    LiveLayer* liveLayer_ = nullptr;     // a child, once there are live graphs
    std::vector<double> gridPlaces_[2];  // the grid lines of each axis

    NGraph* draggedGraph_ = nullptr;
    int dragButton_ = 0;                                                 // that began the drag
    enum class Drag { None, ZoomRectangle, Scroll } drag_ = Drag::None;  // what the mouse does with the view
    NPointF dragStart_;                                                  // places on the axes
    NPointF dragEnd_;
};

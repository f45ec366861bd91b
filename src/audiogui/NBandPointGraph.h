#pragma once

#include "audiogui/NEqualizerResponseGraph.h"

/** The bands of an equalizer as points that the user moves, with handles for their widths. */
class NBandPointGraph : public NGraph {
public:
    explicit NBandPointGraph(const NEqualizerSource& source) : source_(source) {}

    NGraphRange GetRange() const override { return NEqualizerResponseGraph::range; }
    void Paint(NDrawer& drawer) override;
    NString GetHint() const override;
    bool ProcessEvent(const NSystemEvent& event) override;
    bool BeginDrag(const NSystemEvent& event) override;
    void Drag(const NSystemEvent& event) override;
    void EndDrag() override;
    std::optional<NStdCursor> GetCursor(NPoint position) const override;
    std::span<const char* const> GetHelpItems() const override;

    /** The user wants to see all settings of a band. */
    NEvent<NOnItemParams<int>> OnSettings;

private:
    /** A part of a band that the mouse can take. */
    struct Target {
        enum Part { None, Point, Width } part = None;
        int band = -1;

        bool operator==(const Target&) const = default;
    };
    Target FindTarget(NPoint position) const;
    const NEqualizerBand& GetBand(int index) const { return source_.equalizer.bands[index]; }
    NPoint GetPixel(const NEqualizerBand& band) const;
    int Scale(int length) const;
    int GetRadius() const { return Scale(9); }

    void PaintBand(NDrawer& drawer, int index) const;
    void PaintHandles(NDrawer& drawer, const NEqualizerBand& band, NColor handleColor) const;

    void DragPoint(NEqualizerBand& band, const NSystemEvent& event) const;
    void DragWidth(NEqualizerBand& band, const NSystemEvent& event) const;
    bool ProcessDoubleClick(NPoint position);
    bool ProcessRightClick(NPoint position);
    bool ProcessWheel(const NSystemEvent& event);
    void EditBand(int index, const std::function<void(NEqualizerBand&)>& change);

    const NEqualizerSource& source_;
    Target dragged_;
    Target rightPressed_;
    NPoint lastMouse_;
    bool holdsLeftHandle_ = false;
};

#pragma once

#include "audiogui/NEqualizerResponseGraph.h"

/** The bands of an equalizer as points that the user moves, with handles for more of their settings. */
class NBandPointGraph : public NGraph {
public:
    explicit NBandPointGraph(const NEditSource<NEqualizer>& source) : source_(source) {}

    bool hasDynamicGains = false;  // with handles above and below the points
    bool tellsAtRelease = false;   // what is dragged stays the graph's own until then

    NGraphRange GetRange() const override { return NEqualizerResponseGraph::range; }
    void Paint(NDrawer& drawer) override;
    NString GetHint() const override;
    bool ProcessEvent(const NSystemEvent& event) override;
    bool BeginDrag(const NSystemEvent& event) override;
    void Drag(const NSystemEvent& event) override;
    void EndDrag() override;
    std::optional<NStdCursor> GetCursor(NPoint position) const override;
    std::span<const NString> GetHelpItems() const override;

    /** The user wants to see all settings of a band. */
    NEvent<NOnItemParams<int>> OnSettings;

private:
    /** A part of a band that the mouse can take. */
    struct Target {
        enum Part { None, Point, Width, DynamicGain } part = None;
        int band = -1;

        bool operator==(const Target&) const = default;
    };
    Target FindTarget(NPoint position) const;
    NEqualizerBand GetBand(int index) const;
    bool HasDynamicGain(const NEqualizerBand& band) const { return hasDynamicGains && band.HasGain(); }
    NPoint GetPixel(const NEqualizerBand& band) const;
    int Scale(int length) const;
    int GetRadius() const { return Scale(9); }

    void PaintBand(NDrawer& drawer, int index) const;
    void PaintHandles(NDrawer& drawer, const NEqualizerBand& band, NColor handleColor) const;
    void PaintHandle(NDrawer& drawer, NPoint center, NAxis axis, int length, NColor handleColor) const;

    void TellDragged();
    void DragPart(NEqualizerBand& band, const NSystemEvent& event) const;
    void DragPoint(NEqualizerBand& band, const NSystemEvent& event) const;
    void ResetHandle(const Target& handle);
    bool ProcessDoubleClick(NPoint position);
    void BringBand(NPoint position);
    bool ProcessRightClick(NPoint position);
    bool ProcessWheel(const NSystemEvent& event);
    void EditBand(int index, const std::function<void(NEqualizerBand&)>& change);

    const NEditSource<NEqualizer>& source_;
    Target dragged_;
    NEqualizerBand held_;  // the dragged one: hosts may still set that of the equalizer to an earlier place
    Target rightPressed_;
    NPoint lastMouse_;
    bool holdsLeftHandle_ = false;
};

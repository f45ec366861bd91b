#pragma once

#include "audiogui/NEnvelopeGraph.h"
#include "gui/content/NSTMLImage.h"
#include "gui/lists/NWindowMenu.h"

class NButton;
class NCheckBox;
class NContainer;

/** What points of an envelope have in common, and what can be done with them. Each change counts at once. */
class NEnvelopePointMenu : public NWindowMenu {
public:
    /** The graph has to live as long as the menu is open. */
    NEnvelopePointMenu(NEnvelopeGraph& graph, const NEnvelopeGraph::MenuRequest& request);

    /** Shows it until it is closed. What has a window of its own opens when the menu is gone. */
    void Run();

private:
    using Point = NEnvelope::ControlPoint;

    NString MakeTitle() const;
    void AddModes();
    void AddCommands(bool canInsert);
    void AddPointCommands();
    void AddCurvature();
    void AddSmoothing();

    /** What a button or a check box says of itself. */
    struct Entry {
        NString title;
        NString info;
        NSTMLImage::Source icon = {};
    };
    NContainer& AddPanel(const NString& caption);
    template <auto command> NButton& AddButton(NControl& parent, NLayout& layout, const Entry& entry);
    template <auto apply> NCheckBox& AddBox(NControl& parent, NLayout& layout, const Entry& entry, bool isOn);
    template <NAxis axis> void AddGridBox(NLayout& layout, const Entry& entry);

    void Edit(const NEnvelopeGraph::Change& change);
    void EditPoints(const std::function<void(Point& point)>& change);
    template <bool NEnvelope::*option> void SetOption(const NOnNotifyParams& change);
    template <Point::Flag flag> void SetFlag(const NOnNotifyParams& change);
    void SetType(const NOnNotifyParams& change);
    void SetSmoothingType(const NOnNotifyParams& change);
    template <int NEnvelope::*units> void ChooseGrid();

    void InsertPoint();
    void ChooseSteps();
    void MakeSteps();
    void Distribute();
    void Randomize();
    void RemovePoints();
    void ClearCurvature();
    void ClearSmoothing();

    NEnvelopeGraph& graph_;
    NEnvelopeGraph::Targets targets_;
    bool wantsSteps_ = false;
    const NPoint position_;  // of the mouse when the menu was asked for
};

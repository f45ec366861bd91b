#pragma once

#include "audiogui/NAreasGraph.h"
#include "audiogui/NAutoListenGraph.h"
#include "audiogui/NBandPointGraph.h"
#include "audiogui/NEqualizerBandWindow.h"
#include "gui/graphs/NGraphEditor.h"
#include "gui/graphs/NLineGraph.h"

/**
 * Shows the response of an equalizer, whose bands and cuts the user moves there. OnNotify tells of each
 * change, so that other controls can follow.
 */
class NEqualizerEditor : public NGraphEditor {
public:
    using Source = NEditSource<NEqualizer>;

    /** What the source refers to has to live as long. */
    NEqualizerEditor(NControl& parent, NString name, Source source);

    NBandPointGraph& Points() { return points_; }
    NEqualizerResponseGraph& Response() { return response_; }
    /** Shows the response of another equalizer, too, such as that of the other channel. */
    void ShowSecondResponse(const Source& source);

    NEqualizerBandWindow::Options bandWindowOptions;

private:
    template <auto cut> NLineGraph::Value MakeCut();
    void ShowBandWindow(const NOnItemParams<int>& params);
    void OnBandEdited();
    void OnBandsMoved();

    const Source source_;
    const NAxisRenderer frequencies_;
    const NAxisRenderer gains_;
    NBandPointGraph points_{source_};
    NLineGraph lowCut_;
    NLineGraph highCut_;
    NAutoListenGraph listening_{source_};
    NEqualizerResponseGraph response_{source_};
    std::unique_ptr<NEqualizerResponseGraph> secondResponse_;
    NAreasGraph areas_{source_};
    std::unique_ptr<NEqualizerBandWindow> bandWindow_;
};

#pragma once

#include "audiogui/NAreasGraph.h"
#include "audiogui/NAutoListenGraph.h"
#include "audiogui/NBandPointGraph.h"
#include "audiogui/NEqualizerBandWindow.h"
#include "gui/graphs/NGraphEditor.h"

/** Shows the response of an equalizer, whose bands the user moves there. */
class NEqualizerEditor : public NGraphEditor {
public:
    /** What the source refers to has to live as long. */
    NEqualizerEditor(NControl& parent, NString name, NEqualizerSource source);

private:
    void ShowBandWindow(const NOnItemParams<int>& params);
    void OnBandsMoved();

    const NEqualizerSource source_;
    const NAxisRenderer frequencies_;
    const NAxisRenderer gains_;
    NBandPointGraph points_{source_};
    NAutoListenGraph listening_{source_};
    NEqualizerResponseGraph response_{source_};
    NAreasGraph areas_{source_};
    std::unique_ptr<NEqualizerBandWindow> bandWindow_;
};

#pragma once

#include "audiogui/NEnvelopeGraph.h"
#include "gui/graphs/NGraphEditor.h"

/** Lets the user draw an envelope. OnNotify tells of each change. */
class NEnvelopeEditor : public NGraphEditor {
public:
    using Source = NEnvelopeGraph::Source;

    /** Is disabled until it gets an envelope. */
    NEnvelopeEditor(NControl& parent, NString name);
    NEnvelopeEditor(NControl& parent, NString name, const Source& source);

    /** The envelope has to live as long, or until another one is edited. */
    void SetSource(const Source& source);
    /** Edits nothing from now on, and is disabled. */
    void ClearSource();

    /** Adds buttons to the caption of a control, for presets with the same ranges. */
    void AddPresetButtons(NControl& caption);

    /** Shows what the envelope is now. */
    void Actualise() override;

private:
    bool Fits(const NXMLItem& preset) const;
    void StorePreset(NXMLItem& preset) const;
    void LoadPreset(const NXMLItem& preset);
    NContentDataRef DrawPreset(NXMLItem preset) const;

    NAxisRenderer horizontalMarks_;
    NAxisRenderer verticalMarks_;
    NEnvelopeGraph graph_;
};

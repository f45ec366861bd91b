#pragma once

#include "audiogui/NEditWindow.h"
#include "audiogui/NEnvelopeEditor.h"

/** Lets the user draw an envelope. Each change counts at once, until the user cancels them all. */
class NEnvelopeWindow : public NEditWindow<NEnvelope> {
public:
    /** What the source refers to has to live as long. */
    NEnvelopeWindow(NControl& owner, NString name, NString title, Source source);
    ~NEnvelopeWindow() override { HideWindow(); }

    /** Shows what the envelope is now. */
    void Actualise() override { editor_.Actualise(); }

private:
    NEnvelopeEditor& editor_;
};

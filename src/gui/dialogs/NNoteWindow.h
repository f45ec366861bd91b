#pragma once

#include "gui/controls/NEdit.h"
#include "gui/core/NWindow.h"

class NContainer;

/** Asks for a note to the makers. */
class NNoteWindow : public NWindow {
public:
    /** The info explains what happens with the note. */
    NNoteWindow(NControl* owner, NString name, NString title = {}, const NContentDataRef& info = "");

    NString GetEmail() const { return email_.GetText(); }
    NString GetNote() const { return note_.GetText(); }

private:
    NContainer& form_;
    NEdit& email_;
    NEdit& note_;
};

/** Asks who proposes the current settings as a preset for all. */
class NNoteWindowWithAttachement : public NWindow {
    NContainer& form_;  // holds the edits

public:
    explicit NNoteWindowWithAttachement(NString name, NString title = {});

    // Who writes, and what about.
    const NEdit& name;
    const NEdit& email;
    const NEdit& website;
    const NEdit& notes;
};

#pragma once

#include "gui/controls/NViewer.h"

class NWindows;

/** Shows a help text, from which the user may go on to a whole documentation in the browser. */
class NHelpWindow : public NViewerWindow {
public:
    /** The documentation closes the window with NModalValue::Yes. */
    NHelpWindow(NControl& control, NContentDataRef text, NString title, bool offersDocumentation);

    /** Has F1 and the help buttons of captions answered from now on. */
    static void Install(NWindows& windows);

    /** Shows what a control tells about itself. False when that is nothing. */
    static bool ShowFor(NControl& control);
    /** Saves a picture of the whole window among the documentations, with the next free number. */
    static void SaveWindowImage(NControl& control);
};

#include "audiogui/NEnvelopeWindow.h"

#include "gui/controls/NOkCancelButtons.h"
#include "gui/core/NStyle.h"
#include "module/NHelpText.h"

NEnvelopeWindow::NEnvelopeWindow(NControl& owner, NString name, NString title, Source source)
    : NEditWindow(owner, std::move(name), std::move(title), std::move(source)),
      editor_(Add<NEnvelopeEditor>("graph", source_)) {
    SetHelp(NHelpText("NEnvelopeWindow"));
    SetSize(GetStyle().Scale(NSize{600, 344}));
    SetClientControl(&editor_);
    editor_.AddPresetButtons(*this);
    const NOkCancelButtons buttons(*this);
}

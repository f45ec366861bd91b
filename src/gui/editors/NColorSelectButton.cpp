#include "gui/editors/NColorSelectButton.h"

#include "core/NTranslate.h"
#include "gui/controls/NOkCancelButtons.h"
#include "gui/core/NWindow.h"
#include "gui/editors/NColorEditor.h"

NColorSelectButton::NColorSelectButton(NControl& parent, NString name, NColor* color)
    : NColorButton(parent, std::move(name), color) {
    OnClick.Connect<&NColorSelectButton::ChooseColor>(this);
}

void NColorSelectButton::ChooseColor() {
    const NColor before = GetColor();
    NWindow window(this, GetName() + "Editor", NTranslate("Select a color"));
    window.SetShowHelp(NStdCaptionButton::Close);
    const NOkCancelButtons buttons(window);
    auto& editor = window.Add<NColorEditor>("editor");
    window.SetClientControl(&editor);
    editor.AddCaptionButtons(window);
    editor.SetColor(before);
    editor.OnNotify.Connect<&NColorSelectButton::TryColor>(this);

    const bool isChosen = window.ShowModal() == NModalValue::Ok;
    SetColor(isChosen ? editor.GetColor() : before);
    PostNotify();
}

void NColorSelectButton::TryColor(const NOnNotifyParams& params) {
    SetColor(static_cast<const NColorEditor&>(*params.source).GetColor());
    PostNotify();
}

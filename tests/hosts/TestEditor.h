#pragma once

#include "editor/NEditorModule.h"
#include "editor/NEditorWindow.h"
#include "gui/controls/NButton.h"
#include "gui/core/NLayoutSide.h"
#include "gui/core/NPanel.h"

class NTarvikAudioEffectPlugin;

/** An editor with a few things to click. */
class TestEditor final : public NEditorWindow {
public:
    explicit TestEditor(NAudioPlugin& plugin);
    ~TestEditor() override { HideWindow(); }

    void ShowParameter(int index) override;
    void ShowAll() override { ShowParameter(0); }
    void ShowMIDI(const NMIDIEvent&) override {}

    static std::unique_ptr<NEditorWindow> Make(NTarvikAudioEffectPlugin& plugin);
    static std::unique_ptr<NModule> MakeModule();

    NPanel& panel = Add<NPanel>();
    NLayout& buttons = panel.AddLayout<NLayoutTop>();
    NButton& softer = AddButton<&TestEditor::MakeSofter>("Softer");
    NButton& larger = AddButton<&TestEditor::MakeLarger>("Larger");
    NButton& ask = AddButton<&TestEditor::Ask>("Ask");
    NModalValue answer = NModalValue::None;
    static inline TestEditor* latest = nullptr;

private:
    template <auto onClick> NButton& AddButton(NString name) {
        auto& button = panel.Add<NButton>(name, name);
        buttons.AddControl(button);
        button.OnClick.Connect<onClick>(this);
        return button;
    }
    void MakeSofter();
    void MakeLarger();
    void Ask();
};

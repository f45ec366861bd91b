#include "tests/hosts/TestEditor.h"

#include "module/ModuleEntry.h"
#include "plugin/NTarvikAudioEffectPlugin.h"
#include "resources/presets/NCompressorPresets.h"
#include "tests/gui/TestStyle.h"

class TestEditorModule final : public NEditorModule {
public:
    TestEditorModule() : NEditorModule(NCompressorPresets()) {}

private:
    std::unique_ptr<NStyle> MakeStyle() override { return std::make_unique<TestStyle>(); }
};

std::unique_ptr<NModule> TestEditor::MakeModule() { return std::make_unique<TestEditorModule>(); }

std::unique_ptr<NEditorWindow> TestEditor::Make(NTarvikAudioEffectPlugin& plugin) {
    static_cast<TestEditorModule&>(*NEnsureModule()).CreateWindows();
    auto editor = std::make_unique<TestEditor>(plugin);
    latest = editor.get();
    return editor;
}

TestEditor::TestEditor(NAudioPlugin& plugin) : NEditorWindow(plugin) {
    SetClientControl(&panel);
    minimalClientSize = {300, 200};
}

void TestEditor::ShowParameter(int index) {
    if (index == 0) panel.SetCaption(plugin_.GetParameterValueName(index));
}

void TestEditor::MakeSofter() { plugin_.EditParameter(0, plugin_.GetParameter(0) / 2); }

void TestEditor::MakeLarger() { SetSize(GetSize() + NSize{50, 50}); }

void TestEditor::Ask() {
    NWindow question(this, "question", "Really?");
    question.Add<NButton>("yes", NButton::Kind::Yes);
    answer = question.ShowModal();
}

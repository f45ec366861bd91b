#pragma once

#include "editor/NControlBar.h"
#include "editor/NEditorWindow.h"
#include "editor/NMainMenu.h"
#include "editor/NPluginParameters.h"
#include "presets/NPresetBar.h"

/** The editor of every product: the parameters of its effect, and around them what all plug-ins have. */
class NTarvikEditorWindow final : public NEditorWindow {
public:
    NTarvikEditorWindow(NTarvikAudioEffectPlugin& plugin, const NEditorProduct& product);
    ~NTarvikEditorWindow() override;

    void ShowParameter(int index) override;
    void ShowAll() override;
    void ShowMIDI(const NMIDIEvent& event) override { mainMenu_.ShowMIDI(event); }

protected:
    void Refresh() override;

private:
    template <auto onClick> NCaptionButton& AddButton(NString name, NContentData content, NString help);
    void AddCaptionButtons();
    void ShowParameters();

    void OnBypassClicked();
    void ResetSound() { effectPlugin_.ResetSound(); }
    void ChooseChannelMode();
    void ShowMainMenu() { mainMenu_.Show(); }

    NTarvikAudioEffectPlugin& effectPlugin_;
    const std::unique_ptr<NPresetManager> presets_;
    NPresetBar presetBar_;
    NMainMenu mainMenu_;

    NCaptionButton* bypass_ = nullptr;
    NCaptionButton* channelMode_ = nullptr;
    NControlBar& bar_;
    std::unique_ptr<NPluginParameters> parameters_;
};

#pragma once

#include "editor/NControlBar.h"
#include "editor/NEditorWindow.h"
#include "editor/NPluginParameters.h"

class NPresetManager;
class NSettingsWindow;

/** Where the user finds the maker, and what the editor calls itself. */
struct NEditorProduct {
    NString version;
    NString webAddress;
    NString mailAddress;
};

/** The editor of every product: the parameters of its effect, and around them what all plug-ins have. */
class NTarvikEditorWindow final : public NEditorWindow {
public:
    NTarvikEditorWindow(NTarvikAudioEffectPlugin& plugin, NEditorProduct product);
    ~NTarvikEditorWindow() override;

    void ShowParameter(int index) override { parameters_->ShowParameter(index); }
    void ShowAll() override;
    void ShowMIDI(const NMIDIEvent&) override {}

protected:
    void Refresh() override;

private:
    enum Command {
        ShowSettings,
        OpenHome,
        OpenTutorials,
        WriteMail,
        SetDefaultSize,
        ResetLook,
        SetDefaultSettings,
        SetMode  // the first one
    };

    template <auto onClick> NCaptionButton& AddButton(NString name, NContentData content, NString help);
    void AddCaptionButtons();
    void ShowParameters(NEditorMode mode);

    void LoadPreviousPreset();
    void LoadNextPreset();
    void OnBypassClicked();
    void ResetSound() { effectPlugin_.InitProcessing(); }
    void ChooseChannelMode();
    void ShowMainMenu();
    void Run(Command command);
    void ResetSizeAndStyle();

    NTarvikAudioEffectPlugin& effectPlugin_;
    const NEditorProduct product_;
    const std::unique_ptr<NPresetManager> presets_;
    NEditorMode mode_;

    NCaptionButton* bypass_ = nullptr;
    NCaptionButton* channelMode_ = nullptr;
    NControlBar& bar_;
    std::unique_ptr<NPluginParameters> parameters_;
    std::unique_ptr<NSettingsWindow> settings_;
};

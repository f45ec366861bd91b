#pragma once

#include <functional>

#include "gui/core/NWindow.h"
#include "net/NNoteSubmission.h"
#include "plugin/NEditorMode.h"
#include "plugin/NTarvikAudioEffectPlugin.h"

struct NURL;
class NMIDIWindow;
class NSettingsWindow;

/** What the editor calls itself, and where the user finds the maker. */
struct NEditorProduct {
    NString version;
    NString webAddress;
    NString mailAddress;
    int noteKeyMultiplier = 0;

    NString GetExchangePage() const { return webAddress + "/presetexchange.php"; }
    NNoteService GetNoteService() const { return {webAddress + "/submitnote.php", noteKeyMultiplier}; }
};

/** The menu of an editor, and the windows that it opens. */
class NMainMenu {
public:
    NMainMenu(NWindow& editor, NTarvikAudioEffectPlugin& plugin, NEditorProduct product);
    ~NMainMenu();

    NEditorMode mode;
    /** The user has chosen another one. */
    std::function<void()> onModeChange;

    void Show();
    /** Something was played. */
    void ShowMIDI(const NMIDIEvent& event);

private:
    template <class Window, class... Arguments>
    void OpenBeside(std::unique_ptr<Window>& window, const Arguments&... arguments);
    void Tell(const NString& message) const;

    void ConfigureStyle() const;
    void SetDefaultSize() const;
    void SetDefaultSettings() const;
    void ResetSizeAndStyle() const;
    NString GetNewestVersion(const NURL& page) const;
    void FindUpdate() const;
    void SendMail() const;
    void ChangeMode(NEditorMode chosen);

    NWindow& editor_;
    NTarvikAudioEffectPlugin& plugin_;
    const NEditorProduct product_;
    std::unique_ptr<NSettingsWindow> settings_;
    std::unique_ptr<NMIDIWindow> midiSettings_;
};

#pragma once

#include "gui/core/NControl.h"
#include "presets/NPresetManager.h"

class NPresetWindow;

struct NPresetBarOptions {
    bool isCompact = false;        // only the first button, without its text
    bool hasRandomButton = false;  // before it, for a mix of presets
    bool opensMenu = false;        // with the presets that are in no folder
    NString exchangePage = {};     // of a service with presets of other users, while this one takes part
};

/**
 * Puts buttons for presets into the caption of a window or panel: one shows them all, or loads any of them
 * with Ctrl; two load the previous and the next one.
 *
 *     NPresetBar presetBar{*this, *presets};
 */
class NPresetBar : public NEventTarget {
public:
    NPresetBar(NControl& owner, NPresetManager& manager, NPresetBarOptions options = {});
    ~NPresetBar() override;

    /** The one that shows all presets: it may get a help text of its own. */
    NCaptionButton& GetPresetsButton() const { return *presetsButton_; }

    /** The owner can be used beside it. */
    void ShowWindow();
    /** Offers the presets that are in no folder. */
    void ShowMenu();
    void LoadRandomMix();

private:
    /** The user is told when the action fails. */
    NCaptionButton& AddButton(NString name, NContentData content, const NString& help,
                              std::function<void(const NOnClickParams& click)> action);
    void ShowPresets(const NOnClickParams& click);
    void AddPreset();

    NControl& owner_;
    NPresetManager& manager_;
    const NPresetBarOptions options_;
    NCaptionButton* presetsButton_ = nullptr;
    std::unique_ptr<NPresetWindow> window_;
};

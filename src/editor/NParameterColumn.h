#pragma once

#include "gui/controls/NContainer.h"
#include "plugin/NAudioPlugin.h"
#include "plugin/NEditorMode.h"

class NPresetBar;

/** Parameters of an effect in their groups, which stand below each other or side by side. */
class NParameterColumn final : public NContainer {
public:
    /** Either the advanced ones, or all others. Those for both panels are in both. */
    NParameterColumn(NControl& parent, NString name, NAudioPlugin& plugin, NEditorMode mode,
                     NParameterPanel panel);
    ~NParameterColumn() override;

    /** Shows the value of a parameter, and whether it can be changed. False when it is none of these. */
    bool ShowParameter(int hostIndex);
    void Actualise() override;

    /** For buttons in its caption. Null where there is no such group. */
    NPanel* FindGroup(const NEffectParameter& group) const;

    /** The user has changed a parameter. */
    NEvent<NOnItemParams<NEffectParameter*>> OnEdit;

private:
    struct Entry {
        NEffectParameter* parameter;
        int hostIndex;
        NControl* control;             // that can be used when the parameter is enabled, or on; or null
        NCaptionButton* switchButton;  // of a group, or of a parameter that stands in its caption; or null
    };

    std::vector<NEffectParameter*> ListParameters() const;
    void AddGroup(NEffectParameter& group);
    void AddGroupCaption(NEffectParameter& group);
    void AddParameter(NEffectParameter& parameter);
    void AddSwitch(NEffectParameter& parameter, NContentData caption, NControl* switched);
    Entry AddEntry(NEffectParameter& parameter, NControl* control, NCaptionButton* switchButton = nullptr);
    void Show(const Entry& entry);
    void TellEdit(NEffectParameter& parameter);

    NAudioPlugin& plugin_;
    const NEditorMode mode_;
    const NParameterPanel panel_;
    std::vector<Entry> entries_;
    std::vector<std::pair<const NEffectParameter*, NPanel*>> groups_;
    std::vector<std::unique_ptr<NPresetBar>> presetBars_;

    // Where the next one goes.
    NLayout* row_ = nullptr;  // the row that the next group goes into
    NPanel* group_ = nullptr;
    NContainer* form_ = nullptr;
};

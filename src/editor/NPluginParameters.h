#pragma once

#include "editor/NParameterColumn.h"
#include "gui/core/NWindow.h"

/**
 * All parameters of an effect, the advanced ones in a window of their own. Beside them is room for what else
 * the effect shows: it is asked for that once the groups stand, and gets this panel as the parent.
 */
class NPluginParameters final : public NPanel {
public:
    NPluginParameters(NControl& parent, NString name, NAudioPlugin& plugin, NEditorMode mode);
    ~NPluginParameters() override;

    /** Shows the value of a parameter. False when it is none of these. */
    bool ShowParameter(int hostIndex);
    /** Shows all values, and which can be changed. */
    void Actualise() override;

    /** For buttons in its caption. Null where there is no such group. */
    NPanel* FindGroup(const NEffectParameter& group) const { return column_.FindGroup(group); }
    /** For what the effect shows beside its parameters. */
    NContainer& GetContents() const { return contents_; }

    /** The user has changed a parameter. */
    NEvent<NOnItemParams<NEffectParameter*>> OnEdit;

private:
    void AddAdvancedPanel(NEditorMode mode);
    void ShowAdvanced() { advancedWindow_->ShowWindow(); }
    void OnParameterEdited(const NOnItemParams<NEffectParameter*>& edit);

    NAudioPlugin& plugin_;
    NParameterColumn& column_;
    NContainer& contents_;
    std::unique_ptr<NWindow> advancedWindow_;
    NParameterColumn* advanced_ = nullptr;
};

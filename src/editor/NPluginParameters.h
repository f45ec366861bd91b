#pragma once

#include "gui/controls/NContainer.h"
#include "plugin/NAudioPlugin.h"
#include "plugin/NEditorMode.h"

/**
 * All parameters of an effect, in their groups. Beside them is room for what else the effect shows: it is
 * asked for that once the groups stand, and gets this panel as the parent.
 */
class NPluginParameters final : public NPanel {
public:
    NPluginParameters(NControl& parent, NString name, NAudioPlugin& plugin, NEditorMode mode);
    ~NPluginParameters() override;

    /** Shows the value of a parameter. False when it is none of these. */
    bool ShowParameter(int hostIndex);

    /** For buttons in its caption. Null where there is no such group. */
    NPanel* FindGroup(const NEffectParameter& group) const;
    /** For what the effect shows beside its parameters. */
    NContainer& GetContents() const { return contents_; }

private:
    NContainer& AddGroup(NEffectParameter& group);
    void AddParameter(NContainer& form, NEffectParameter& parameter);
    NControlValue& AddSwitcher(NContainer& form, NContentData caption, const NString& name,
                               NObjectHolder<NValue> value);

    struct Entry {
        int hostIndex;
        NControlValue* control;
    };

    NAudioPlugin& plugin_;
    const NEditorMode mode_;
    NContainer& column_;
    NContainer& contents_;
    std::vector<Entry> entries_;
    std::vector<std::pair<const NEffectParameter*, NPanel*>> groups_;
};

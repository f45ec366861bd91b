#pragma once

#include "gui/controls/NCheckBox.h"

class NEdit;

/** Keys on the screen for an edit, which takes them as it takes those of the real keyboard. */
class NKeyboardControl : public NControl {
public:
    /** Has the keys that the edit can use. The edit has to live as long. */
    NKeyboardControl(NControl& parent, NString name, NEdit& edit);

private:
    struct Row {
        NString keys;
        int leftIndent = 0;
        int rightIndent = 0;
    };
    NControl& AddBlock(NString name, int ratio);
    void AddGap();
    void AddModes();
    void AddRows(NControl& block, std::span<const Row> rows);
    void AddSpaceBar(NControl& block);
    void AddEditingKeys();

    void TypeCharacter(const NOnClickParams& click);
    void PressEditingKey(const NOnClickParams& click);
    bool TypesCapitals() const;
    void Send(NSystemEvent event);

    NEdit& edit_;
    NCheckBoxGroup modes_;
    const NCheckBox* automaticCapitals_ = nullptr;  // two of the modes
    const NCheckBox* onlyCapitals_ = nullptr;
};

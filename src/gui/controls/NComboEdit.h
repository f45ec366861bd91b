#pragma once

#include "core/NStringList.h"
#include "gui/controls/NEdit.h"
#include "gui/lists/NMenu.h"

/** An edit with a menu of texts that are often wanted. */
class NComboEdit : public NEdit {
public:
    explicit NComboEdit(NControl& parent, NString name = {});

    void SetItems(const NStringList& texts);

    NControlDescription GetDescription() const override;
    void LoadFromXML(const NXMLItem& item) override;

protected:
    bool ProcessEvent(const NSystemEvent& event) override;

private:
    void ShowMenu() { menu_.Show(); }
    void TakeChosenText();

    NMenu menu_{this};
};

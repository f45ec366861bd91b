#include "gui/lists/NRowItem.h"

#include "gui/content/NLoadAttribute.h"

void NRowItem::LoadFromXML(const NXMLItem& item) {
    content.Edit([&item](NContentData& data) {
        data.alignment = NAlignment::Left;
        data.LoadFromXML(item);
    });
    LoadCheck(item);
    NLoadAttribute(item, "hascheckbox", hasCheckBox);
    NLoadAttribute(item, "enabled", isEnabled);
    NLoadAttribute(item, "selected", isSelected);
}

void NRowItem::LoadCheck(const NXMLItem& item) {
    int check = 0;
    if (NLoadAttribute(item, "check", check)) SetCheck(static_cast<NCheckBoxState>(std::clamp(check, 0, 2)));
}

#pragma once

#include "core/NAttachments.h"
#include "gui/content/NContentData.h"
#include "gui/core/NCheckBoxState.h"

class NXMLItem;

/** A row of a list, a menu or a tree, which owns it. */
class NRowItem : public NObject {
public:
    explicit NRowItem(NContentDataRef shown = "") : content(std::move(shown)) {}
    void LoadFromXML(const NXMLItem& item);

    NContentDataRef content;
    bool isEnabled = true;
    bool hasCheckBox = true;  // which controls with showsItemChecks show
    bool isSelected = false;  // in lists with multiple selection
    std::int64_t value = 0;   // for the use of who made it, as are the attachments
    NAttachments attachments;

    virtual NContentDataRef GetContent() const { return content; }
    /** What state files know it by. */
    virtual NString GetText() const { return GetContent()->GetText(); }

    virtual NCheckBoxState GetCheck() const { return check_; }
    virtual void SetCheck(NCheckBoxState check) { check_ = check; }
    /** From the attribute that files have for it. */
    void LoadCheck(const NXMLItem& item);

private:
    NCheckBoxState check_ = NCheckBoxState::Off;
};

/** The index of the row with a text, or of the first that differs only in capitals and accents, or -1. */
template <class Rows> int NFindRow(const Rows& rows, const NString& text) {
    const auto find = [&rows](auto isSought) {
        const auto found =
            std::ranges::find_if(rows, [&](const auto& row) { return isSought(row->GetText()); });
        return found == rows.end() ? -1 : static_cast<int>(found - rows.begin());
    };
    const int exact = find([&text](const NString& own) { return own == text; });
    return exact >= 0 ? exact : find([&text](const NString& own) { return own.EqualsNoCase(text); });
}

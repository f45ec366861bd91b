#pragma once

#include <memory>

#include "core/NStringList.h"

class NControl;
class NSTML;
class NXMLItem;

/** What F1 tells of a control: what it means here, and how all of its kind are used. */
class NHelpPage {
public:
    explicit NHelpPage(NControl& control);

    /** Whose help it is: parts of a control may use that of the whole. */
    NControl& GetControl() const { return *control_; }
    /** The kind of control, if it has a name. */
    const NString& GetTitle() const { return title_; }
    bool IsEmpty() const { return sections_.IsEmpty(); }
    /** A mistake in one of its texts leaves the others as they are. */
    std::shared_ptr<NSTML> MakeText() const;

private:
    void AddMeaning(const NXMLItem& help);
    void AddUsage(const NXMLItem& help);

    NControl* control_;
    NString title_;
    NStringList sections_;  // rich text, one for each section
};

#pragma once

#include <string_view>

#include "core/NObject.h"
#include "xml/NXMLItem.h"

class NMLSource;

/** Reads markup, that of documents and that of rich texts, and tells a derived class what it meets. */
class NMLParser : public NObject {
protected:
    /** Takes UTF-8. Returns whether there was any tag or declaration. */
    bool Parse(std::string_view markup);

    /** Meets a start or an end tag; one like <br/> is both. True stops the parser. */
    virtual bool OnElement(const NString& name, NAttributes& attributes, bool isClosing) = 0;
    virtual void OnText(NString text) = 0;

private:
    bool ReadMarkup(NMLSource& source);
    bool ReadStartTag(NMLSource& source);
    bool ReadEndTag(NMLSource& source);
    void ReadDeclaration(NMLSource& source);
    void ReadSection(NMLSource& source);

    std::vector<NAttribute> attributes_;  // of one tag; here to keep its memory for the next
};

#pragma once

#include <string_view>

#include "core/NObject.h"
#include "xml/NXMLItem.h"

class NMLSource;

/** A parser for XML documents and rich texts. Derived classes handle the elements and texts that it finds. */
class NMLParser : public NObject {
protected:
    /** Parses UTF-8. Returns whether there was any tag or declaration. */
    bool Parse(std::string_view markup);

    /** Handles a start tag or an end tag; <br/> counts as both. Return true to stop the parser. */
    virtual bool OnElement(const NString& name, NAttributes& attributes, bool isClosing) = 0;
    virtual void OnText(NString text) = 0;

private:
    bool ReadMarkup(NMLSource& source);
    bool ReadStartTag(NMLSource& source);
    bool ReadEndTag(NMLSource& source);
    void ReadDeclaration(NMLSource& source);
    void ReadSection(NMLSource& source);

    std::vector<NAttribute> attributes_;  // of the current tag; a member so that its memory is reused
};

#pragma once

#include "core/NString.h"

class NXMLItem;

/** What users copy and paste, between programs too. Reading throws when there is nothing of the kind. */
class NClipboard {
public:
    static void SetText(const NString& text);
    static NString GetText();

    /** Settings of a kind that only programs of ours know, by a name of its own. */
    static void SetDocument(const NString& kind, const NXMLItem& document);
    static NXMLItem GetDocument(const NString& kind);
};

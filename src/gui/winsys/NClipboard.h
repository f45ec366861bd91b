#pragma once

#include "core/NString.h"
#include "streams/NMemoryBlock.h"

class NXMLItem;

/** What users copy and paste, between programs too. Reading throws when there is nothing of the kind. */
class NClipboard {
public:
    static void SetText(const NString& text);
    static NString GetText();

    /** The number of a format of our own. The same name means the same data everywhere. */
    static int RegisterFormat(const NString& name);

    static void SetDocument(int format, const NXMLItem& document);
    static NXMLItem GetDocument(int format);

    /** Replaces all that was copied before, unless there is no data. */
    static void SetData(int format, NBytes data);
    static NMemoryBlock GetData(int format);
};

#pragma once

#include <functional>

#include "xml/NXMLItem.h"

/** Where notes go, and the number from which the service and we make the key of the year. */
struct NNoteService {
    NString page;
    int keyMultiplier;
};

struct NNote {
    NString subject;
    NString text;
    NString email;  // of the sender, who need not tell it
    NString attachmentName = {};
    NString attachment = {};
    bool isAttachmentHex = false;  // two digits for each byte
};

/**
 * Sends a note. Throws when it is empty, and when the service does not take it. What `onWait` throws while
 * the service is silent ends it, too.
 */
void NSubmitNote(
    const NNoteService& service, const NNote& note, const std::function<void()>& onWait = [] {});

/** Who proposes a preset. All of it may be empty. */
struct NPresetAuthor {
    NString name, email, website, notes;
};

/** Proposes the settings of a plug-in as a preset for all. */
void NSubmitPreset(
    const NNoteService& service, const NString& plugin, const NPresetAuthor& author, const NXMLItem& settings,
    const std::function<void()>& onWait = [] {});

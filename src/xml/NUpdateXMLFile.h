#pragma once

#include <functional>

#include "core/NException.h"
#include "xml/NXMLItem.h"

/** Is thrown when a file can be read in part only. Its owner may want to go on with that part. */
class NDamagedFile final : public NException {
public:
    NDamagedFile(const NString& damagedPath, const NString& problem);

    NString path;
};

/**
 * Changes a document that several instances share, such as presets or settings: reads it afresh, hands it to
 * a function and saves it, while no other instance does so. When a program that knows nothing of our lock,
 * such as a backup, replaces the file meanwhile, the function gets that one, too: it must begin afresh each
 * time. Where there is no file yet, the function gets an item without a name and gives it one. Returns what
 * the file holds then. Throws NDamagedFile for a damaged file, and leaves it as it is.
 *
 *     NUpdateXMLFile(path, [&](NXMLItem& settings) {
 *         settings.name = "settings";
 *         settings.SetAttribute("style", style);
 *     });
 */
NXMLItem NUpdateXMLFile(const NString& path, const std::function<void(NXMLItem& document)>& change,
                        NXMLForm form = NXMLForm::Indented);

/**
 * Whether a file that several instances share is there yet. Throws where a link leads nowhere: a new file
 * would vanish under the disk that has the old one.
 */
bool NHasSharedFile(const NString& path);

/** Reads a document that several instances share, with the same care. */
NXMLItem NReadSharedXMLFile(const NString& path);

/** Replaces a damaged document by what can be read of it, and keeps a copy of the damaged one beside it. */
void NRepairXMLFile(const NString& path);

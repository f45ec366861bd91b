#pragma once

#include <functional>

#include "xml/NXMLItem.h"

/** The presets of one kind in the data folder of the user, in a file that all instances share. */
class NPresetsFile {
public:
    /** What could be read, and what is wrong with the rest. */
    struct Contents {
        NXMLItem presets;
        NString problem = {};  // empty when the file is whole, or not there yet
    };

    /**
     * The kind names the file: that of "NBrevane" is NBrevanepresets.xml. The first presets are there until
     * it exists. It is made of them by the first change.
     */
    NPresetsFile(const NString& kind, const NXMLItem& firstPresets);

    const NString& Path() const { return path_; }
    /** The name of the root element, like "NBrevanepresets". */
    const NString& RootName() const { return beginning_.name; }
    /** What a new file begins with. */
    const NXMLItem& Beginning() const { return beginning_; }
    /** Throws while its disk is missing. */
    bool Exists() const;
    /** Throws when there is a file and nothing of it can be read. */
    Contents Read() const;

    /**
     * Reads the file afresh, has a function change the presets, and saves them, while no other instance does
     * so. Returns what the file holds then. Throws when it fails or the file is damaged, and leaves it as it
     * is.
     */
    NXMLItem Update(const std::function<void(NXMLItem& presets)>& change) const;

private:
    void TakeOverOldFile(const NString& name) const;

    NXMLItem beginning_;
    NString path_;
};

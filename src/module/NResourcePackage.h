#pragma once

#include "core/NList.h"
#include "streams/NMemoryStream.h"
#include "xml/NXMLItem.h"

/** An image, a font or whatever else a package holds under a name. */
class NPackageEntry {
public:
    /** Takes an element of a package's definition, which tells where in the data the resource lies. */
    NPackageEntry(const NXMLItem& element, const NMemoryBlock& data);

    const NString& Id() const { return id_; }

    /** All that the package says of the resource, such as the hot spot of a cursor. */
    const NXMLItem& Definition() const { return definition_; }

    /** Reads the resource, which may be compressed in the package. */
    NMemoryStream Open() const;

    /** Reads the resource in place. Throws when it is compressed. */
    NMemoryStream GetMemoryStream() const;

private:
    NString id_;
    NXMLItem definition_;
    NMemoryBlock data_;
    bool isCompressed_;
};

/** Named resources in one block of bytes, and an XML document that tells of them. */
class NResourcePackage {
public:
    NXMLItem definition;

    NResourcePackage() = default;
    NResourcePackage(NXMLItem packageDefinition, NMemoryBlock data);

    /** Replaces all by what the stream holds next, or throws and leaves it as it is. */
    void Load(NStream& stream);
    void Save(NStream& stream) const;

    /** The first resource of the name, whatever its capitals. Throws when there is none. */
    const NPackageEntry& Find(const NString& id) const;
    /** The first resource of the name, whatever its capitals, or null. */
    const NPackageEntry* FindOrNull(const NString& id) const;

    /** Whether an element of the definition stands for a resource in the package. */
    static bool IsResource(const NXMLItem& element);

private:
    NMemoryBlock data_;
    NList<NPackageEntry> entries_;
};

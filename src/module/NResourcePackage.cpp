#include "module/NResourcePackage.h"

#include <bit>

#include "core/NFormat.h"
#include "core/NTranslate.h"
#include "streams/NZLibStream.h"

namespace {

struct Header {
    std::uint32_t reserved;
    std::uint32_t definitionLength;
    std::uint32_t dataLength;
};
using HeaderBytes = std::array<std::uint8_t, sizeof(Header)>;

/** Takes memory only for what is there, whatever the length says. */
NMemoryStream ReadBlock(NStream& stream, std::uint32_t length) {
    NMemoryStream block;
    std::array<std::uint8_t, 4096> buffer;
    while (length > 0) {
        const NWritableBytes piece =
            NWritableBytes(buffer).first(std::min<std::size_t>(buffer.size(), length));
        stream.ReadExactly(piece);
        block.Write(piece);
        length -= piece.size();
    }
    block.Seek(0);
    return block;
}

}  // namespace

NPackageEntry::NPackageEntry(const NXMLItem& element, const NMemoryBlock& data)
    : id_(element.GetRequiredAttribute("id")),
      definition_(element),
      isCompressed_(element.GetAttribute("compressed").ToInteger() != 0) {
    const auto available = static_cast<std::int64_t>(data.Bytes().size());
    const std::int64_t offset = element.GetRequiredAttribute("offset").ParseInteger().value_or(-1);
    const std::int64_t size = element.GetRequiredAttribute("size").ParseInteger().value_or(-1);
    if (offset < 0 || size < 0 || offset > available || size > available - offset)
        throw NException(NFormatText("The resource \"{0}\" lies outside of its package.", id_));
    data_ = data.Part(offset, size);
}

NMemoryStream NPackageEntry::Open() const {
    if (!isCompressed_) return NMemoryStream(data_);
    NMemoryStream compressed(data_), resource;
    NZLibStream(compressed, NZLibStream::Mode::Decompress).CopyTo(resource);
    resource.Seek(0);
    return resource;
}

NMemoryStream NPackageEntry::GetMemoryStream() const {
    if (isCompressed_) throw NException("Attempt to attach compressed resource using memory-stream.");
    return Open();
}

NResourcePackage::NResourcePackage(NXMLItem packageDefinition, NMemoryBlock data)
    : definition(std::move(packageDefinition)), data_(std::move(data)) {
    for (const NXMLItem& element : definition.GetOrAddSubItem("resources").subItems)
        if (IsResource(element)) entries_.Add(NPackageEntry(element, data_));
}

void NResourcePackage::Load(NStream& stream) {
    HeaderBytes bytes;
    stream.ReadExactly(bytes);
    const auto header = std::bit_cast<Header>(bytes);

    NMemoryStream definitionText = ReadBlock(stream, header.definitionLength);
    NXMLItem root;
    root.LoadCompressed(definitionText);
    *this = NResourcePackage(std::move(root), ReadBlock(stream, header.dataLength).GetSharedBlock());
}

void NResourcePackage::Save(NStream& stream) const {
    NMemoryStream text;
    definition.SaveCompressed(text);

    const NBytes data = data_.Bytes();
    const Header header{0, static_cast<std::uint32_t>(text.GetSize()),
                        static_cast<std::uint32_t>(data.size())};
    stream.Write(std::bit_cast<HeaderBytes>(header));
    stream.Write(text.GetBytes());
    stream.Write(data);
}

const NPackageEntry& NResourcePackage::Find(const NString& id) const {
    if (const NPackageEntry* entry = FindOrNull(id)) return *entry;
    throw NException(NFormatText(NTranslate("Cannot find the requested resource ({0})."), id));
}

const NPackageEntry* NResourcePackage::FindOrNull(const NString& id) const {
    for (const NPackageEntry& entry : entries_)
        if (entry.Id().EqualsNoCase(id)) return &entry;
    return nullptr;
}

bool NResourcePackage::IsResource(const NXMLItem& element) {
    constexpr NString prefix = "resource";
    return NString::CompareNoCase(element.name, 0, prefix, 0, prefix.Length()) == 0;
}

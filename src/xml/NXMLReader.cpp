/*
 * Loads an NXMLItem from XML in a stream or file. The stream is read into one string, which
 * XMLReader parses into a separate root that is moved into the item once parsing has succeeded.
 * LoadCompressed looks at the first byte, puts an inflating stream in between if needed, and then
 * takes the same path as plain XML.
 */
#include <array>

#include "core/NException.h"
#include "streams/NStdFileStream.h"
#include "streams/NZLibStream.h"
#include "xml/NMLParser.h"
#include "xml/NMLSource.h"

namespace {

class XMLReader final : public NMLParser {
public:
    explicit XMLReader(NXMLItem& root) : root_(root) {}

    using NMLParser::Parse;

private:
    static constexpr std::size_t mostLevels = 1000;

    bool OnElement(const NString& name, NAttributes& attributes, bool isClosing) override {
        return isClosing ? Close(name) : Open(name, attributes);
    }

    bool Open(const NString& name, NAttributes& attributes) {
        if (open_.size() == mostLevels) NMLSource::Fail("Too many elements inside each other.");
        // Sub-items are added to the innermost open element; with none open, this is the root,
        // which takes over the name and attributes of the first element.
        NXMLItem& item = open_.empty() ? root_ : open_.back()->AddSubItem(name);
        if (open_.empty()) item.name = name;
        item.attributes = std::move(attributes);
        open_.push_back(&item);
        return false;
    }

    /** What follows the end of the root is never read. */
    bool Close(const NString& name) {
        // Tags must close in reverse order of opening: with a and b open, </a> fails because b is
        // the innermost.
        if (open_.empty() || !open_.back()->IsNamed(name)) NMLSource::Fail("Invalid closing element name.");
        open_.pop_back();
        return open_.empty();
    }

    void OnText(NString text) override {
        // Text reaches an element in pieces when sub-items stand between them. The pieces are
        // trimmed, empty ones are dropped, and the others joined with one blank: " x " and " y "
        // become "x y".
        text.Trim();
        if (text.IsEmpty()) return;
        if (open_.empty()) throw NException(NTranslate("Text outside of any element."));

        NString& whole = open_.back()->text;
        whole = whole.IsEmpty() ? std::move(text) : std::move(whole) + " " + text;
    }

    NXMLItem& root_;
    std::vector<NXMLItem*> open_;
};

/** Refuses what no user has: a few compressed bytes can stand for more than there is memory. */
std::string ReadAll(NStream& stream) {
    constexpr std::size_t mostBytes = 1 << 28;
    std::string all;
    std::array<std::uint8_t, 4096> buffer;
    for (NBytes piece = stream.Read(buffer); !piece.empty(); piece = stream.Read(buffer)) {
        all += NCharactersOf(piece);
        // Checked while reading, so an oversized input is refused after one piece too many instead
        // of being unpacked in full.
        if (all.size() > mostBytes) NMLSource::Fail("There is too much.");
    }
    return all;
}

}  // namespace

void NXMLItem::LoadFromStream(NStream& stream) {
    NXMLItem root(name);
    if (XMLReader(root).Parse(ReadAll(stream)) && root.name.IsEmpty())
        throw NException(NTranslate("The XML does not contain any elements."));
    *this = std::move(root);
}

void NXMLItem::LoadFromFile(const NString& path) {
    NStdFileStream file(path);
    LoadFromStream(file);
}

void NXMLItem::LoadCompressed(NStream& stream) {
    const std::int64_t start = stream.GetPosition();
    std::uint8_t first = 0;
    stream.Read({&first, 1});
    // Puts the byte back, since both ways below have to read the stream from its start.
    stream.Seek(start);
    const bool isCompressed = (first & 15) == Z_DEFLATED;  // no markup begins like that
    if (!isCompressed) return LoadFromStream(stream);

    NZLibStream inflated(stream, NZLibStream::Mode::Decompress);
    // The size limit in ReadAll now counts inflated bytes, not those in the compressed stream.
    LoadFromStream(inflated);
}

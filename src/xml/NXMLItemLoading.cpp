/*
 * Turns XML from streams and files into an NXMLItem tree and gets back what it can from damaged
 * input. The bytes, inflated if need be, are first collected in one string, from which XMLReader
 * builds a tree under a fresh root. That root replaces the item in a last step, so an exception on
 * the way leaves the item as it was. Recover demands a complete document first, turns to
 * NXMLSalvager when there is a problem, and returns the message of an NException instead of
 * throwing it.
 */
#include <array>

#include "core/NException.h"
#include "core/NTranslate.h"
#include "streams/NStdFileStream.h"
#include "streams/NZLibStream.h"
#include "xml/NMLParser.h"
#include "xml/NMLSource.h"
#include "xml/NXMLLimits.h"
#include "xml/NXMLSalvager.h"

namespace {

class XMLReader final : public NMLParser {
public:
    explicit XMLReader(NXMLItem& root) : root_(root) {}

    using NMLParser::Parse;

    void ParseWhole(std::string_view markup) {
        Parse(markup);
        if (!isWhole_) NMLSource::Fail("The end is missing.");
    }

private:
    bool OnElement(const NString& name, NAttributes& attributes, bool isClosing) override {
        return isClosing ? Close(name) : Open(name, attributes);
    }

    bool Open(const NString& name, NAttributes& attributes) {
        // Compared before the push, so 1000 elements may be open at once and the next one inside
        // them fails.
        if (open_.size() == NXMLLimits::mostLevels) NMLSource::Fail("Too many elements inside each other.");
        if (++itemCount_ > NXMLLimits::mostItems) NMLSource::Fail("Too many elements.");
        // The first element fills the root itself, the later ones become sub-items. The pointers
        // in open_ stay valid while siblings are added, because sub-items live in a std::list.
        NXMLItem& item = open_.empty() ? root_ : open_.back()->AddSubItem(name);
        if (open_.empty()) item.name = name;
        item.attributes = std::move(attributes);
        open_.push_back(&item);
        return false;
    }

    /** The end tag of the root stops the parser. */
    bool Close(const NString& name) {
        if (open_.empty() || !open_.back()->IsNamed(name)) NMLSource::Fail("Invalid closing element name.");
        open_.pop_back();
        // For <a><b></b></a> this is false after </b> and true after </a>. ParseWhole relies on it
        // to tell a finished document from one that breaks off.
        isWhole_ = open_.empty();
        return isWhole_;
    }

    void OnText(NString text) override {
        // Text inside an element is passed on with its blanks; outside the root, blanks alone are
        // accepted.
        if (!open_.empty()) return open_.back()->AddText(std::move(text));
        text.Trim();
        if (!text.IsEmpty()) throw NException(NTranslate("Text outside of any element."));
    }

    NXMLItem& root_;
    std::vector<NXMLItem*> open_;
    std::size_t itemCount_ = 0;
    bool isWhole_ = false;
};

/** Limits the size, since a few compressed bytes can expand to more than there is memory. */
void ReadAll(NStream& stream, std::string& markup) {
    std::array<std::uint8_t, 4096> buffer;
    // An empty piece marks the end. The pieces go straight into the caller's string, so Recover
    // still has what came before when a later read throws.
    for (NBytes piece = stream.Read(buffer); !piece.empty(); piece = stream.Read(buffer)) {
        markup += NCharactersOf(piece);
        if (markup.size() > NXMLLimits::mostBytes) NMLSource::Fail("There is too much.");
    }
}

/** Looks at the first byte of the zlib header, which no markup begins with. */
bool IsCompressed(NStream& stream) {
    const std::int64_t start = stream.GetPosition();
    std::uint8_t first = 0;
    stream.Read({&first, 1});
    stream.Seek(start);
    // The low four bits name the compression method: the usual 0x78 gives 8, which is Z_DEFLATED,
    // while '<' is 0x3C and gives 12. An empty stream leaves the 0 and counts as uncompressed.
    return (first & 15) == Z_DEFLATED;
}

void ReadAllInflated(NStream& stream, std::string& markup) {
    if (!IsCompressed(stream)) return ReadAll(stream, markup);
    NZLibStream inflated(stream, NZLibStream::Mode::Decompress);
    ReadAll(inflated, markup);
}

/** The message of the exception that a function throws, or an empty text. */
template <class Body> NString ProblemOf(Body&& body) {
    try {
        body();
    } catch (const NException& exception) {
        return exception.Message();
    }
    return {};
}

}  // namespace

void NXMLItem::LoadFromStream(NStream& stream) {
    std::string markup;
    ReadAll(stream, markup);
    LoadMarkup(markup);
}

void NXMLItem::LoadCompressed(NStream& stream) {
    std::string markup;
    ReadAllInflated(stream, markup);
    LoadMarkup(markup);
}

void NXMLItem::LoadFromFile(const NString& path) {
    NStdFileStream file(path);
    LoadCompressed(file);
}

void NXMLItem::LoadMarkup(std::string_view markup) {
    NXMLItem root(name);
    if (XMLReader(root).Parse(markup) && root.name.IsEmpty())
        throw NException(NTranslate("The XML does not contain any elements."));
    *this = std::move(root);
}

NString NXMLItem::Recover(NStream& stream) {
    std::string markup;
    const NString readProblem = ProblemOf([&] { ReadAllInflated(stream, markup); });
    // After a crash of the system, zeros can stand where data was not written yet. UTF-16 has two at most.
    const std::string_view written = std::string_view(markup).substr(0, markup.find(std::string(3, '\0')));

    NXMLItem root(name);
    NString problem = readProblem;
    // An empty input that was read without a problem is none either: the item then keeps its name
    // and loses the rest. Input of zeros alone is not empty, and fails in ParseWhole because no
    // root ends.
    if (problem.IsEmpty() && !markup.empty())
        problem = ProblemOf([&] { XMLReader(root).ParseWhole(written); });
    if (!problem.IsEmpty()) {
        // Drops the partial tree of the failed attempt, or the salvager would add the same
        // elements again.
        root = NXMLItem(name);
        // Takes out the zeros but keeps what follows them, so that it can be salvaged too. Plain
        // letters in UTF-16 shrink to one byte here. The view in written must not be used after
        // this.
        std::erase(markup, '\0');
        NXMLSalvager(root).Read(markup);
    }
    *this = std::move(root);
    return problem;
}

NString NXMLItem::RecoverFromFile(const NString& path) {
    NStdFileStream file(path);
    return Recover(file);
}

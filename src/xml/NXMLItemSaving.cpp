/*
 * Writes an NXMLItem tree as XML, plain or compressed. XMLWriter builds the document in memory as
 * UTF-8 and checks names, depth and number of elements on the way; SaveToStream then checks the
 * size. The stream gets its first byte after all of these checks, so a refused tree leaves it
 * untouched. Last come the codec's header and the text, converted unless the target is UTF-8 as
 * well.
 */
#include "core/NException.h"
#include "core/NTranslate.h"
#include "streams/NEncoding.h"
#include "streams/NStdFileStream.h"
#include "streams/NZLibStream.h"
#include "xml/NXMLEntities.h"
#include "xml/NXMLItem.h"
#include "xml/NXMLLimits.h"

namespace {

/** Appends elements to markup in UTF-8. */
class XMLWriter {
public:
    XMLWriter(std::string& markup, NXMLForm form)
        : markup_(markup), isIndented_(form == NXMLForm::Indented) {}

    void Write(const NXMLItem& item, std::size_t level = 0) {
        // Levels count from 0, so 0 to 999 pass, the same 1000 that the loader lets be open at
        // once. This also bounds the recursion below.
        if (level == NXMLLimits::mostLevels)
            throw NException(NTranslate("Too many elements inside each other."));
        if (++itemCount_ > NXMLLimits::mostItems) throw NException(NTranslate("Too many elements."));
        const std::string name = MarkupOf(item.name);
        Put(Tabs(level), "<", name);
        for (const auto& [attribute, value] : item.attributes)
            Put(" ", MarkupOf(attribute), "=\"", NXMLEntities::Encode(value), "\"");
        if (item.text.IsEmpty() && item.subItems.empty()) return Put("/>", LineEnd(level));

        // The compact form adds no line end here, since it would become part of the text when
        // read.
        Put(">", isIndented_ ? "\n" : "");
        WriteText(NXMLEntities::Encode(item.text), level + 1);
        for (const NXMLItem& subItem : item.subItems) Write(subItem, level + 1);
        Put(Tabs(level), "</", name, ">", LineEnd(level));
    }

private:
    void Put(const auto&... pieces) { (markup_.append(pieces), ...); }

    std::string Tabs(std::size_t level) const {
        constexpr std::size_t mostTabs = 32;
        // Deeper items stay at 32 tabs: level 40 is indented like level 32. Otherwise the tabs
        // alone could make up most of a deeply nested document.
        return std::string(isIndented_ ? std::min(level, mostTabs) : 0, '\t');
    }

    // Even the compact form ends a line after the root and after its direct sub-items. A root r
    // with an item a that holds b becomes <r><a><b/></a> on one line and </r> on the next.
    const char* LineEnd(std::size_t level) const { return isIndented_ || level < 2 ? "\n" : ""; }

    static std::string MarkupOf(const NString& name) {
        if (name.IsEmpty()) throw NException(NTranslate("An XML entity cannot have an empty name."));
        return NXMLEntities::EncodeName(name);
    }

    /** Breaks lines at blanks only, since the parser turns each line end into a blank. */
    void WriteText(std::string_view text, std::size_t level) {
        constexpr std::size_t shortestLine = 60;
        if (!isIndented_) return Put(text);
        while (!text.empty()) {
            // The search for a blank begins at byte 60, so a line has at least 60 bytes unless it
            // is the last. With blanks at 20 and 65, the line ends before the one at 65.
            const std::string_view line = text.substr(0, text.find(' ', shortestLine));
            Put(Tabs(level), line, "\n");
            // Skips the blank as well, as the line end stands for it. The last line has no blank
            // behind it, and without the minimum the view would be moved past its end.
            text.remove_prefix(std::min(line.size() + 1, text.size()));
        }
    }

    std::string& markup_;
    bool isIndented_;
    std::size_t itemCount_ = 0;
};

}  // namespace

void NXMLItem::SaveToStream(NStream& stream, NXMLForm form, const NString& encoding) const {
    const NEncoding::Codec& codec = NEncoding::GetCodec(encoding);
    // Names the target encoding although the string is still UTF-8; the conversion follows at the
    // end.
    std::string markup = "<?xml version=\"1.0\" encoding=\"" + NToUTF8(encoding) + "\"?>\n";
    XMLWriter(markup, form).Write(*this);
    if (markup.size() > NXMLLimits::mostBytes) throw NException(NTranslate("The document is too large."));

    codec.WriteHeader(stream);
    // Compares the codec objects, not their names. For UTF-8 the markup goes out as it is, which
    // saves decoding and encoding it again.
    const bool isUTF8 = &codec == &NEncoding::GetCodec("utf-8");
    stream.Write(NBytesOf(isUTF8 ? markup : codec.Encode(NFromUTF8(markup))));
}

void NXMLItem::SaveToFile(const NString& path, NXMLForm form, const NString& encoding) const {
    NStdFileStream file(path, NStdFileStream::Mode::Create);
    SaveToStream(file, form, encoding);
    file.Close();
}

void NXMLItem::SaveCompressed(NStream& stream, const NString& encoding) const {
    NZLibStream compressed(stream, NZLibStream::Mode::Compress);
    SaveToStream(compressed, NXMLForm::Compact, encoding);
    // Has to follow the last of the text, since zlib holds data back until it is told that the
    // input has ended.
    compressed.Finish();
}

void NXMLItem::SaveCompressedToFile(const NString& path, const NString& encoding) const {
    NStdFileStream file(path, NStdFileStream::Mode::Create);
    SaveCompressed(file, encoding);
    file.Close();
}

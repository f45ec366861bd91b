/*
 * Writes an NXMLItem tree as XML straight to a stream. XMLWriter walks the tree recursively and
 * passes small pieces to an NStreamWriter, which encodes them with the chosen codec. The layers
 * must be ended from the inside out: SaveToStream flushes the writer, SaveCompressed then finishes
 * the compression, and the file is closed last.
 */
#include "core/NException.h"
#include "core/NFormat.h"
#include "streams/NStdFileStream.h"
#include "streams/NStreamWriter.h"
#include "streams/NZLibStream.h"
#include "xml/NMLSource.h"
#include "xml/NXMLEntities.h"
#include "xml/NXMLItem.h"

namespace {

class XMLWriter {
public:
    XMLWriter(NStreamWriter& target, NXMLForm form)
        : target_(target), isIndented_(form == NXMLForm::Indented) {}

    void Write(const NXMLItem& item, int level = 0) {
        // Comes before the "<", so that a refused name never gets into the markup. Names are
        // written unencoded and must therefore be valid as they are.
        CheckName(item.name);
        Put(Tabs(level), "<", item.name);
        for (const auto& [name, value] : item.attributes) {
            CheckName(name);
            Put(" ", name, "=\"", NXMLEntities::Encode(value), "\"");
        }
        // An item with neither text nor sub-items becomes a single tag such as <a/>.
        if (item.text.IsEmpty() && item.subItems.empty()) return Put("/>", LineEnd(level));

        Put(">", isIndented_ ? "\n" : "");
        WriteText(NXMLEntities::Encode(item.text), level + 1);
        // The level matters for tabs and line ends alone, so it can stop at 32 without changing
        // what is written for deeper items.
        for (const NXMLItem& subItem : item.subItems) Write(subItem, std::min(level + 1, mostTabs));
        Put(Tabs(level), "</", item.name, ">", LineEnd(level));
    }

private:
    static constexpr int mostTabs = 32;

    void Put(const auto&... pieces) { (target_.Write(pieces), ...); }

    NString Tabs(int count) const {
        static constexpr NString tabs = "\t\t\t\t\t\t\t\t\t\t\t\t\t\t\t\t\t\t\t\t\t\t\t\t\t\t\t\t\t\t\t\t\t";
        return isIndented_ ? tabs.Mid(0, count) : NString();
    }

    // In the compact form, the root (level 0) and its direct sub-items (level 1) still end their
    // lines; deeper items follow each other without a break.
    NString LineEnd(int level) const { return isIndented_ || level < 2 ? "\n" : ""; }

    /** A document with a name that is read differently would be lost. */
    static void CheckName(const NString& name) {
        if (name.IsEmpty()) throw NException(NTranslate("XML entity cannot have empty name."));
        if (!NMLSource::IsToken(name))
            throw NException(NFormatText(NTranslate("XML entity cannot have name \"{0}\"."), name));
    }

    /** Lines end at blanks, since reading makes a blank of a line end. */
    void WriteText(const NString& text, int level) {
        constexpr int shortestLine = 60;
        if (!isIndented_) return Put(text);
        for (int start = 0; start < text.Length();) {
            // Looks for a blank from 60 characters after the start of the line. In a text of 100
            // characters with blanks at 20 and 65, the first line is 0 to 64 and the second 66 to
            // 99.
            const int blank = text.Find(u' ', start + shortestLine);
            const int end = blank < 0 ? text.Length() : blank;
            Put(Tabs(level), text.Mid(start, end - start), "\n");
            // Passes over the blank, which the line end replaces. After the last line this lies
            // beyond the length and ends the loop.
            start = end + 1;
        }
    }

    NStreamWriter& target_;
    bool isIndented_;
};

}  // namespace

void NXMLItem::SaveToStream(NStream& stream, NXMLForm form, const NString& encoding) const {
    const NEncoding::Codec& codec = NEncoding::GetCodec(encoding);
    // Goes to the stream directly, so it has to be written before the writer sends its first text.
    codec.WriteHeader(stream);
    NStreamWriter target(stream, codec);
    target.WriteLine("<?xml version=\"1.0\" encoding=\"" + encoding + "\"?>");
    XMLWriter(target, form).Write(*this);
    // Text that the writer still holds must be out before the callers finish or close the stream
    // beneath it.
    target.Flush();
}

void NXMLItem::SaveToFile(const NString& path, NXMLForm form, const NString& encoding) const {
    NStdFileStream file(path, NStdFileStream::Mode::Create);
    SaveToStream(file, form, encoding);
    file.Close();
}

void NXMLItem::SaveCompressed(NStream& stream, const NString& encoding) const {
    NZLibStream compressed(stream, NZLibStream::Mode::Compress);
    SaveToStream(compressed, NXMLForm::Compact, encoding);
    // Follows the flush in SaveToStream, as nothing can be added once the compressed data has
    // ended.
    compressed.Finish();
}

void NXMLItem::SaveCompressedToFile(const NString& path, const NString& encoding) const {
    NStdFileStream file(path, NStdFileStream::Mode::Create);
    SaveCompressed(file, encoding);
    file.Close();
}

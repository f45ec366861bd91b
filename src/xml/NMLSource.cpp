/*
 * Cuts pieces off the front of `rest_`, a view of the markup that is still unread, so each read
 * moves on from the last one. The view points into the caller's markup or, after recoding, into
 * `recoded_`. Tokens and quoted values are cut straight from it, while longer texts pass through
 * `words_`, where runs of blanks are joined. An encoding must be set before the lines that need it
 * are read.
 */
#include "xml/NMLSource.h"

#include <algorithm>

#include "core/NInvalidContents.h"
#include "streams/NMemoryStream.h"
#include "streams/NStreamReader.h"
#include "xml/NXMLEntities.h"

namespace {

constexpr bool IsBlank(unsigned char byte) { return byte <= ' '; }

constexpr bool IsLineEnd(char byte) { return byte == '\n' || byte == '\r' || byte == 0; }

constexpr bool IsPlain(char byte) { return byte >= ' ' && byte != '&'; }

constexpr std::array<bool, 256> tokenEnds = [] {
    std::array<bool, 256> ends{};
    for (unsigned char byte = 0; byte <= ' '; ++byte) ends[byte] = true;
    for (const unsigned char special : std::string_view("<>\"/!=")) ends[special] = true;
    return ends;
}();

constexpr bool EndsToken(unsigned char byte) { return tokenEnds[byte]; }

/** Removes the first bytes and returns them. */
std::string_view Take(std::string_view& text, std::size_t count) {
    // substr limits the count to what is left, so the npos of a failed search takes everything.
    const std::string_view taken = text.substr(0, count);
    text.remove_prefix(taken.size());
    return taken;
}

std::string_view TakeBlanks(std::string_view& text) {
    return Take(text, std::ranges::find_if_not(text, IsBlank) - text.begin());
}

std::string_view TakeToken(std::string_view& text) {
    TakeBlanks(text);
    return Take(text, std::ranges::find_if(text, EndsToken) - text.begin());
}

std::string_view TakeWord(std::string_view& text) {
    constexpr std::size_t block = 64;
    std::size_t length = 0;
    for (; length + block <= text.size(); length += block) {  // blocks, which the compiler vectorizes
        // The least byte of a block is blank exactly when some byte in it is, so one comparison
        // clears 64 bytes. The loop below then finds the exact place.
        unsigned char least = 255;
        for (const unsigned char byte : text.substr(length, block)) least = std::min(least, byte);
        if (IsBlank(least)) break;
    }
    while (length < text.size() && !IsBlank(text[length])) ++length;
    return Take(text, length);
}

}  // namespace

NMLSource::NMLSource(std::string_view markup) : rest_(markup) {
    hasEncoding_ = markup.starts_with("\xFF\xFE");
    if (!hasEncoding_) return;
    recoded_ = NToUTF8(NEncoding::GetCodec("utf-16").Decode(markup.substr(2)));
    rest_ = recoded_;
}

void NMLSource::SetEncoding(const NString& name) {
    const NEncoding::Codec& codec = NEncoding::GetCodec(name);
    // The flag is set even for UTF-8, so a later call has no effect. Thus `recoded_` is filled
    // once at most, and views handed out before stay valid.
    if (std::exchange(hasEncoding_, true) || &codec == &NEncoding::GetCodec("utf-8")) return;

    // The rest of the current line is kept as it is. With "?>", a line end and "<a>" unread,
    // decoding begins at "<a>".
    recoded_ = Take(rest_, rest_.find('\n'));
    Take(rest_, 1);
    NMemoryStream following(NMemoryBlock::Lend(NBytesOf(rest_)));
    NStreamReader lines(following, codec);
    for (NString line; lines.ReadLine(line);) recoded_.append("\n").append(NToUTF8(line));
    rest_ = recoded_;
}

char NMLSource::ReadSpecial() {
    TakeBlanks(rest_);
    return rest_.empty() || !EndsToken(rest_.front()) ? 0 : Take(rest_, 1).front();
}

char NMLSource::ReadCharacter() {
    TakeBlanks(rest_);
    return rest_.empty() ? 0 : Take(rest_, 1).front();
}

std::string_view NMLSource::ReadToken() { return TakeToken(rest_); }

NString NMLSource::ReadValue() {
    if (ReadSpecial() != '"') return NXMLEntities::Decode(ReadToken());

    const std::size_t length = rest_.find('"');
    if (length == std::string_view::npos) Fail("No ending delimiter found.");
    const std::string_view value = Take(rest_, length);
    Take(rest_, 1);
    if (std::ranges::all_of(value, IsPlain)) return NString::Copy(value);

    std::string joined(value);
    // Raw line ends go before the references are decoded, so one that is written as "&#10;"
    // survives.
    std::erase_if(joined, IsLineEnd);
    return NXMLEntities::Decode(joined);
}

bool NMLSource::ReadText(NString& text) {
    const bool isFound = ReadWords("<");
    text = words_ == " " ? " " : NXMLEntities::Decode(words_);
    return isFound;
}

NString NMLSource::ReadUntil(std::string_view delimiter) {
    if (!ReadWords(delimiter)) Fail("No ending delimiter found.");
    return NFromUTF8(words_);
}

bool NMLSource::ReadWords(std::string_view delimiter) {
    const std::size_t length = rest_.find(delimiter);
    const bool isFound = length != std::string_view::npos;
    std::string_view text = Take(rest_, length);
    Take(rest_, delimiter.size());

    words_.clear();
    // A blank at the start gives an empty word and then one blank, so " a", three blanks and "b"
    // become " a b".
    while (!text.empty()) {
        words_ += TakeWord(text);
        if (!TakeBlanks(text).empty()) words_ += ' ';
    }
    if (!isFound && words_.ends_with(' ')) words_.pop_back();
    return isFound;
}

NString NMLSource::GetName(std::string_view markup) {
    // Each name has one of 64 slots, and a clash replaces the older entry. The slot keeps a view,
    // so the markup passed in must last as long as this object.
    Known& known = known_[std::hash<std::string_view>()(markup) % known_.size()];
    if (known.markup != markup) known = {markup, NXMLEntities::Decode(markup)};
    const bool isLost = known.name.IsEmpty() && !markup.empty();  // all its bytes are damaged
    // Keeps the name from being empty. EncodeName writes the same character, as "&#1;", for a name
    // that is lost in conversion.
    if (isLost) known.name = NString(u'\1');
    return known.name;
}

void NMLSource::Fail(const NString& problem) { throw NInvalidContents(problem); }

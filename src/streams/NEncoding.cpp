/*
 * Turns texts into bytes and back for each supported encoding. GetCodec picks a codec by name, and
 * callers work with it through the Codec interface. The codecs are constants without changing
 * state, so all callers share them; NToUTF8 and NFromUTF8 go straight to the one for UTF-8.
 * Malformed UTF-8 is dropped or replaced rather than reported, while an unknown name or a wrong
 * UTF-16 header throws.
 */
#include "streams/NEncoding.h"

#include <algorithm>
#include <array>
#include <bit>

#include "core/NCompare.h"
#include "core/NException.h"
#include "core/NFormat.h"
#include "streams/NStream.h"

namespace {

// Clearing the low ten bits leaves the start of the range, here 0xD800 to 0xDBFF.
constexpr bool IsHighSurrogate(char32_t unit) { return (unit & 0xFFFFFC00) == 0xD800; }
constexpr bool IsLowSurrogate(char32_t unit) { return (unit & 0xFFFFFC00) == 0xDC00; }

std::string_view UpToZero(std::string_view bytes) { return bytes.substr(0, bytes.find('\0')); }

template <class Text> bool IsASCII(Text text) {
    // Collects the bits of all characters, so one test at the end finds any at 0x80 or above. An
    // empty text counts as ASCII.
    typename Text::value_type bits = 0;
    for (const auto character : text) bits |= character;
    return NString::Widen(bits) < 0x80;
}

template <class Put> void ForEachUnit(const NString& text, Put put) {
    text.Read([&](auto characters) {
        for (const auto character : characters) put(NString::Widen(character));
    });
}

class ASCIICodec final : public NEncoding::Codec {
public:
    NString GetName() const override { return "ascii"; }

    NString Decode(std::string_view bytes) const override { return NString::Copy(UpToZero(bytes)); }

    void Encode(const NString& text, std::string& bytes) const override {
        ForEachUnit(text, [&](char16_t unit) { bytes += static_cast<char>(unit); });
    }
};

class UTF8Codec final : public NEncoding::Codec {
public:
    NString GetName() const override { return "utf8"; }

    NString Decode(std::string_view bytes) const override {
        bytes = UpToZero(bytes);
        if (IsASCII(bytes)) return NString::Copy(bytes);

        // One unit for each byte is enough: even a four-byte sequence gives just two units.
        std::u16string text(bytes.size(), 0);
        char16_t* end = text.data();
        while (!bytes.empty()) end = DecodeNext(bytes, end);
        return NString::Copy(std::u16string_view(text.data(), end));
    }

    void Encode(const NString& text, std::string& bytes) const override {
        const std::size_t start = bytes.size();
        text.Read([&](auto units) {
            const bool isASCII = IsASCII(units);
            // Three bytes are the most a unit can need, as a surrogate pair takes 4 for its two
            // units. The second resize cuts off the rest.
            bytes.resize(start + (isASCII ? 1 : 3) * units.size());
            char* end = bytes.data() + start;
            // Empties units, so the loop below has nothing left to do.
            if (isASCII) end = std::ranges::copy(std::exchange(units, {}), end).out;
            while (!units.empty()) end = EncodeNext(units, end);
            bytes.resize(end - bytes.data());
        });
    }

private:
    static constexpr char32_t byteOrderMark = 0xFEFF;
    static constexpr char16_t brokenCharacter = 0x0001;

    template <class Text> static auto Take(Text& text) {
        const auto first = text.front();
        text.remove_prefix(1);
        return first;
    }

    /** Moves the first character of the bytes to `end`, in UTF-16. Returns the new end. */
    static char16_t* DecodeNext(std::string_view& bytes, char16_t* end) {
        const auto first = static_cast<std::uint8_t>(Take(bytes));
        // The leading one bits give the sequence length: 0 for ASCII, 1 for a stray continuation
        // byte, 3 for 0xE2.
        const int length = std::countl_one(first);
        if (length == 0) return Put(end, first);
        // Only this byte is dropped, and decoding goes on with the next.
        if (length == 1 || length > 4) return end;

        // Keeps the payload bits. For E2 82 AC the value is 2, then 0x82, then 0x20AC, the euro
        // sign.
        char32_t character = first & (0x7F >> length);
        for (int missing = length - 1; missing > 0; --missing) {
            // A sequence cut off by the end of the text leaves nothing behind.
            if (bytes.empty()) return end;
            const char next = Take(bytes);
            // The byte that does not fit is used up too and is not decoded again.
            if ((next & 0xC0) != 0x80) return Put(end, brokenCharacter);
            character = character << 6 | (next & 0x3F);
        }
        // Dropped anywhere in the text, not just at its start.
        if (character == byteOrderMark) return end;
        if (character < 0x10000) return Put(end, character);
        // U+1F600 becomes 0xD83D and 0xDE00. Subtracting 0x10000 does not touch the low ten bits,
        // so the second half needs no subtraction.
        return Put(Put(end, 0xD800 + ((character - 0x10000) >> 10)), 0xDC00 + (character & 0x3FF));
    }

    template <class Text> static char* EncodeNext(Text& units, char* end) {
        char32_t character = NString::Widen(Take(units));
        if (character < 0x80) return Put(end, character);
        if (IsLowSurrogate(character)) return end;
        if (IsHighSurrogate(character)) {
            // A high surrogate without its partner is dropped together with the unit after it. At
            // the end of the text, the zero fails the test.
            const char16_t second = units.empty() ? u'\0' : NString::Widen(Take(units));
            if (!IsLowSurrogate(second)) return end;
            character = 0x10000 + ((character - 0xD800) << 10) + (second - 0xDC00);
        }

        const int continuations = character < 0x800 ? 1 : character < 0x10000 ? 2 : 3;
        // The shift leaves the length mark in the low byte: 0xE0 for two continuations, so U+20AC
        // starts with 0xE2. The cast in Put drops the bits above.
        end = Put(end, (0xFF00 >> (continuations + 1)) | (character >> (6 * continuations)));
        for (int shift = 6 * (continuations - 1); shift >= 0; shift -= 6)
            end = Put(end, 0x80 | ((character >> shift) & 0x3F));
        return end;
    }

    template <class Unit> static Unit* Put(Unit* end, char32_t unit) {
        *end = static_cast<Unit>(unit);
        return end + 1;
    }
};

/** Little-endian UTF-16. */
class UTF16Codec final : public NEncoding::Codec {
public:
    NString GetName() const override { return "utf16"; }

    NString Decode(std::string_view bytes) const override {
        NStringBuilder text;
        // Stops at a zero unit and ignores an odd last byte.
        for (; bytes.size() > 1 && UnitOf(bytes) != 0; bytes.remove_prefix(2)) text.Add(UnitOf(bytes));
        return text.Take();
    }

    void Encode(const NString& text, std::string& bytes) const override {
        ForEachUnit(text, [&](char16_t unit) {
            bytes += static_cast<char>(unit);
            bytes += static_cast<char>(unit >> 8);
        });
    }

    void ReadHeader(NStream& stream) const override {
        std::array<std::uint8_t, 2> bytes;
        // Uses up the two bytes, so the text is read from behind them.
        stream.ReadExactly(bytes);
        if (bytes != byteOrderMark) throw NException("The text is not in UTF-16 with the low byte first.");
    }
    void WriteHeader(NStream& stream) const override { stream.Write(byteOrderMark); }

    std::size_t FindLineEnd(std::string_view bytes) const override {
        // Steps by whole units, as a byte of 0x0A can be half of another character, such as
        // U+0A05.
        for (std::size_t index = 0; index + 1 < bytes.size(); index += 2)
            if (const char16_t unit = UnitOf(bytes.substr(index)); unit == u'\n' || unit == 0) return index;
        return std::string_view::npos;
    }
    std::size_t GetUnitSize() const override { return 2; }

private:
    static constexpr std::array<std::uint8_t, 2> byteOrderMark = {0xFF, 0xFE};

    static char16_t UnitOf(std::string_view bytes) {
        // Without the inner cast, a low byte such as 0xAC would be sign-extended and overwrite the
        // high byte.
        return static_cast<char16_t>(static_cast<std::uint8_t>(bytes[0]) | bytes[1] << 8);
    }
};

/** Single-byte code pages: ASCII up to 0x7F, a table above. */
class TableCodec final : public NEncoding::Codec {
public:
    constexpr TableCodec(std::array<const char*, 7> names, std::array<char16_t, 128> characters)
        : names_(names), characters_(characters) {}

    NString GetName() const override { return NString::Borrow(names_[0]); }

    bool HasName(const NString& name) const {
        return std::ranges::any_of(
            names_, [&](const char* own) { return own && name.EqualsNoCase(NString::Borrow(own)); });
    }

    NString Decode(std::string_view bytes) const override {
        NStringBuilder text;
        // A negative char is a byte from 0x80 up: 0x8A picks entry 10 of the table.
        for (const char byte : UpToZero(bytes)) text.Add(byte < 0 ? characters_[byte & 0x7F] : byte);
        return text.Take();
    }

    void Encode(const NString& text, std::string& bytes) const override {
        ForEachUnit(text, [&](char16_t unit) {
            // The place in the table gives the byte, so entry 10 becomes 0x8A. If a character
            // stands there twice, the first place wins.
            const auto* found = std::ranges::find(characters_, unit);
            if (unit < 0x80) bytes += static_cast<char>(unit);
            if (unit >= 0x80 && found != characters_.end())
                bytes += static_cast<char>(0x80 + (found - characters_.begin()));
        });
    }

private:
    std::array<const char*, 7> names_;  // ends in null pointers
    std::array<char16_t, 128> characters_;
};

// GetCodec returns references to these codecs, so they must last as long as the program.
constexpr ASCIICodec asciiCodec;
constexpr UTF8Codec utf8Codec;
constexpr UTF16Codec utf16Codec;
constexpr TableCodec tableCodecs[] = {
#include "streams/CodePages.inc"
};

}  // namespace

std::string NEncoding::Codec::Encode(const NString& text) const {
    std::string bytes;
    Encode(text, bytes);
    return bytes;
}

std::size_t NEncoding::Codec::FindLineEnd(std::string_view bytes) const {
    const std::size_t lineFeed = bytes.find('\n');
    // Looks for a zero only in front of the line feed. npos is the largest value, so min picks
    // whichever was found.
    return std::min(lineFeed, bytes.substr(0, lineFeed).find('\0'));
}

const NEncoding::Codec& NEncoding::GetCodec(const NString& name) {
    if (name.IsEmpty()) return asciiCodec;
    if (name.EqualsNoCase("utf8") || name.EqualsNoCase("utf-8")) return utf8Codec;
    if (name.EqualsNoCase("utf16") || name.EqualsNoCase("utf-16")) return utf16Codec;
    for (const TableCodec& codec : tableCodecs)
        if (codec.HasName(name)) return codec;
    throw NException(NFormatText("No codec found for encoding {0}.", name));
}

std::string NToUTF8(const NString& text) {
    std::string bytes;
    utf8Codec.Encode(text, bytes);
    return bytes;
}

NString NFromUTF8(std::string_view bytes) { return utf8Codec.Decode(bytes); }

std::string NToASCII(const NString& text) {
    std::string bytes;
    ForEachUnit(text, [&](char16_t unit) { bytes += static_cast<char>(NFoldAccents(unit)); });
    return bytes;
}

#pragma once

#include <algorithm>
#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "core/NCompare.h"

class NStringList;

template <class T>
concept NCharacter = std::same_as<T, char> || std::same_as<T, char16_t>;

/**
 * The one text type: UTF-16, copied on write. Literals convert by themselves and are not even copied; other
 * texts go through Borrow or Copy. Literals with more than ASCII are written like u"Größe": the bytes of the
 * others are signed, so 0xE9 would read as the unit 0xFFE9.
 *
 *     NString title = "Gain";
 *     if (title.StartsWith("Ga")) title += u'!';
 */
class NString {
public:
    static constexpr int toEnd = 0x7FFFFFFF;

    constexpr NString() = default;

    /** Refers to a literal, without a copy. */
    consteval NString(const char* literal) : NString(Borrow(literal)) {}
    NString(const char16_t* text) : NString(Copy(std::u16string_view(text ? text : u""))) {}
    /** Holds a single character, or nothing for a zero. */
    explicit NString(NCharacter auto character) {
        if (character) *this += character;
    }

    /** Refers to a text that lives as long as the program, such as `isOn ? "on" : "off"`. */
    static constexpr NString Borrow(const char* constant) {
        NString text;
        if (!constant) return text;
        text.text_ = constant;
        text.length_ = static_cast<int>(std::string_view(constant).size());
        return text;
    }
    static NString Copy(std::u16string_view text);
    /** Takes each byte for a character. UTF-8 goes through NFromUTF8. */
    static NString Copy(std::string_view text);

    constexpr NString(const NString& other) noexcept
        : text_(other.text_), length_(other.length_), isConstant_(other.isConstant_) {
        if (!isConstant_) Share();
    }
    constexpr NString(NString&& other) noexcept { Swap(other); }
    constexpr NString& operator=(NString other) noexcept {
        Swap(other);
        return *this;
    }
    constexpr ~NString() {
        if (!isConstant_) Release();
    }

    /** The sign stands before the fill and is no digit: -5 in four digits filled with '0' is "-0005". */
    static NString FromInteger(std::int64_t value, int base = 10, int minimalDigits = 1, char fill = ' ');
    static NString FromUnsigned(std::uint64_t value, int base = 10, int minimalDigits = 1, char fill = ' ');
    /** With so many decimals up to 9, so many significant digits from 10 on, and "0.00" for -0.001. */
    static NString FromDouble(double value, int decimals);
    /** As std::printf writes, but always with decimal points. Keeps the first 8191 characters. */
    [[gnu::format(printf, 1, 2)]] static NString Printf(const char* format, ...);

    /** The whole text as a number, with blanks around it at most. Nothing if it is none or does not fit. */
    std::optional<std::int64_t> ParseInteger(int base = 10) const;
    /** The whole text as a finite number, such as "-0.5" or "1e3", with blanks around it at most. */
    std::optional<double> ParseDouble() const;

    /** The whole number that the text begins with, or 0. `consumed` receives how many characters it took. */
    std::int64_t ToInteger(int base = 10, int* consumed = nullptr) const;
    /** The number that the text begins with, or 0. `consumed` receives how many characters it took. */
    double ToDouble(int* consumed = nullptr) const;

    constexpr int Length() const { return length_; }
    constexpr bool IsEmpty() const { return length_ == 0; }
    constexpr char16_t operator[](int index) const {
        return isConstant_ ? Widen(text_[index]) : Units()[index];
    }

    /** Calls `reader` with the characters as they are held: a std::string_view or a std::u16string_view. */
    template <class Reader> constexpr decltype(auto) Read(Reader&& reader) const {
        const auto size = static_cast<std::size_t>(length_);
        return isConstant_ ? reader(std::string_view(text_, size))
                           : reader(std::u16string_view(Units(), size));
    }

    static constexpr char16_t Widen(char byte) {
        return static_cast<char16_t>(static_cast<signed char>(byte));
    }
    static constexpr char16_t Widen(char16_t unit) { return unit; }
    static constexpr bool IsBlank(char16_t unit) { return unit <= u' '; }

    class Iterator;
    constexpr Iterator begin() const;
    constexpr Iterator end() const;

    /** Equal to the letter. Names are compared with EqualsNoCase. */
    friend bool operator==(const NString& a, const NString& b);
    friend bool operator==(const NString& a, const char* b) { return a == Borrow(b); }

    /** Equal but for capitals and accents, as names are compared. */
    bool EqualsNoCase(const NString& other) const { return CompareNoCase(*this, other) == 0; }

    /** Negative, 0 or positive as `a` sorts before, with or after `b`. Capitals and accents do not count. */
    static int CompareNoCase(const NString& a, const NString& b) { return CompareNoCase(a, 0, b, 0, toEnd); }
    /** Compares at most `count` characters from each start, whatever their capitals and accents. */
    static int CompareNoCase(const NString& a, int startA, const NString& b, int startB, int count);
    /** The order in which names are sorted. */
    static bool SortsBefore(const NString& a, const NString& b) { return CompareNoCase(a, b) < 0; }
    /** Negative, 0 or positive as `a` sorts before, with or after `b`, whatever their accents. */
    static int CompareNoAccent(const NString& a, const NString& b);

    /** For hash tables of names: equal for texts that differ only in capitals and accents. */
    constexpr std::uint32_t Hash() const {
        return Read([](auto text) {
            std::uint32_t hash = 2166136261;
            for (const auto character : text) hash = (hash ^ NFoldCase(Widen(character))) * 16777619;
            return hash;
        });
    }

    bool StartsWith(const NString& text) const;
    bool EndsWith(const NString& text) const;

    /** The index where a text begins, whatever the case of its A-Z, or -1. */
    int Find(const NString& text, int start = 0) const;
    int Find(char16_t unit, int start = 0) const;
    int ReverseFind(char16_t unit, int start = toEnd) const;

    NString Mid(int start, int count = toEnd) const;
    NString ToUpper() const;
    NString ToLower() const;

    /** The pieces between separators, without empty ones before the first and after the last separator. */
    NStringList Split(char16_t separator) const;
    /** The pieces between separators, without an empty one after the last separator. */
    NStringList Split(const NString& separator) const;

    void Clear() { *this = NString(); }
    void Set(int index, char16_t unit) { Reserve(length_)[index] = unit; }
    void Insert(int position, const NString& text);
    void Delete(int position, int count);
    void Trim();
    void TrimLeft();

    /** Numbers go through FromInteger, FromDouble or NFormatText. */
    NString& operator+=(const NString& text);
    NString& operator+=(NCharacter auto character) {
        *Extend(1) = Widen(character);
        return *this;
    }
    void Append(std::u16string_view units);
    void AppendNewLine() { *this += u'\n'; }

    /** Replaces a character wherever it stands, and returns how often. */
    int Replace(char16_t unit, const NString& by);
    /** Replaces a text wherever it stands, whatever the case of its A-Z, and returns how often. */
    int Replace(const NString& text, const NString& by);

    /** The units for writing, with room for so many. The text no longer shares them with its copies. */
    char16_t* Reserve(int units);

private:
    constexpr void Swap(NString& other) noexcept {
        std::swap(text_, other.text_);
        std::swap(length_, other.length_);
        std::swap(isConstant_, other.isConstant_);
    }
    char16_t* Units() const { return reinterpret_cast<char16_t*>(const_cast<char*>(text_)); }
    void Share() const;
    void Release() const;
    bool IsOwn() const;
    [[gnu::noinline]] char16_t* Move(int count);
    char16_t* Extend(std::size_t count);
    template <class Finder> int ReplaceEach(Finder find, int length, const NString& by);

    const char* text_ = "";  // a constant, or the char16_t units of a reference-counted block
    int length_ = 0;
    bool isConstant_ = true;
};

/** Walks through the UTF-16 units of a text. */
class NString::Iterator {
public:
    using value_type = char16_t;
    using difference_type = std::ptrdiff_t;

    constexpr Iterator() = default;
    constexpr Iterator(const NString& text, int index) : text_(&text), index_(index) {}

    constexpr char16_t operator*() const { return (*text_)[index_]; }
    constexpr Iterator& operator++() {
        ++index_;
        return *this;
    }
    constexpr Iterator operator++(int) { return {*text_, index_++}; }

    friend constexpr bool operator==(const Iterator&, const Iterator&) = default;

private:
    const NString* text_ = nullptr;
    int index_ = 0;
};

constexpr NString::Iterator NString::begin() const { return {*this, 0}; }
constexpr NString::Iterator NString::end() const { return {*this, length_}; }

NString operator+(NString a, const NString& b);

/** Builds a text from single characters, faster than `+=`, and hands it over. */
class NStringBuilder {
public:
    void Add(char16_t unit) {
        if (count_ == std::size(units_)) Flush();
        units_[count_++] = unit;
    }
    int Length() const { return text_.Length() + static_cast<int>(count_); }

    /** The text so far. The next one begins empty. */
    NString Take() {
        Flush();
        return std::exchange(text_, {});
    }

private:
    void Flush() {
        text_.Append({units_, count_});
        count_ = 0;
    }

    NString text_;
    std::size_t count_ = 0;
    char16_t units_[255];
};

/** "Gain - Input", or the one of the two that is not empty. */
NString NJoinWithDash(const NString& a, const NString& b);

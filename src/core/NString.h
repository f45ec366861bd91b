#pragma once

#include <algorithm>
#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>

#include "core/NCompare.h"

class NStringList;

/**
 * The one text type: a small value that borrows a constant, or shares UTF-16 units with its copies until one
 * of them is changed. Constants are ASCII, or written like u"Größe": their bytes are signed, so 0xE9
 * would read as the unit 0xFFE9.
 */
class NString {
public:
    static constexpr int toEnd = 0x7FFFFFFF;

    constexpr NString() = default;

    /** Borrows the text for ever, so it must be a constant. Anything else goes through Copy. */
    constexpr NString(const char* constant) : text_(constant ? constant : "") {
        length_ = static_cast<int>(std::string_view(text_).size());
    }
    NString(char* text) = delete;
    NString(const std::string& text) = delete;

    NString(const char16_t* text) : NString(Copy(std::u16string_view(text ? text : u""))) {}
    /** Of a single character. Numbers go through FromInteger. */
    explicit NString(std::same_as<char16_t> auto unit)
        : NString(Copy(std::u16string_view(&unit, unit ? 1 : 0))) {}
    /** Takes each byte for a character. UTF-8 goes through NFromUTF8. */
    static NString Copy(std::string_view text);
    static NString Copy(std::u16string_view text);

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
    /** Up to 9 these are decimals, from 10 on significant digits. */
    static NString FromDouble(double value, int decimals);
    [[gnu::format(printf, 1, 2)]] static NString Printf(const char* format, ...);

    /** The number that the text begins with, or 0. `consumed` receives how many characters it took. */
    std::int64_t ToInteger(int base = 10, int* consumed = nullptr) const;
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

    /** Equal to the letter. Names are compared with CompareNoCase. */
    friend bool operator==(const NString& a, const NString& b);

    /** Below, at or above 0 as `a` sorts before, with or after `b`, whatever their capitals and accents. */
    static int CompareNoCase(const NString& a, const NString& b) { return CompareNoCase(a, 0, b, 0, toEnd); }
    static int CompareNoCase(const NString& a, int startA, const NString& b, int startB, int count);
    /** The order in which names are sorted. */
    static bool SortsBefore(const NString& a, const NString& b) { return CompareNoCase(a, b) < 0; }
    /** The same as CompareNoCase, but capitals make a difference. */
    static int CompareNoAccent(const NString& a, const NString& b);

    /** The same for texts that CompareNoCase finds equal. */
    constexpr std::uint32_t Hash() const {
        return Read([](auto text) {
            std::uint32_t hash = 2166136261;
            for (const auto character : text) hash = (hash ^ NFoldCase(Widen(character))) * 16777619;
            return hash;
        });
    }

    /** The place of a text, whatever the case of its A-Z, or -1. */
    int Find(const NString& text, int start = 0) const;
    int Find(char16_t unit, int start = 0) const;
    int ReverseFind(char16_t unit, int start = toEnd) const;

    NString Mid(int start, int count = toEnd) const;
    NString ToUpper() const;
    NString ToLower() const;

    /** The pieces between separators. Leading separators give no piece, nor does the end after a last one. */
    NStringList Split(char16_t separator) const;
    /** The same, but a leading separator gives an empty piece. */
    NStringList Split(const NString& separator) const;

    void Clear() { *this = NString(); }
    void Set(int index, char16_t unit) { Reserve(length_)[index] = unit; }
    void Insert(int position, const NString& text);
    void Delete(int position, int count);
    void Trim();
    void TrimLeft();

    NString& operator+=(const NString& text);
    NString& operator+=(char16_t unit);
    /** Numbers go through FromInteger. */
    NString& operator+=(std::integral auto number) requires(sizeof(number) > sizeof(char16_t)) = delete;
    void Append(std::u16string_view units);
    void AppendNewLine() { *this += u'\n'; }

    /** Both return how many places were replaced; a text is found whatever the case of its A-Z. */
    int Replace(char16_t unit, const NString& by);
    int Replace(const NString& text, const NString& by);

    /** Makes the text its own, with room for so many units, and lends them for writing. */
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

    const char* text_ = "";  // constant, or the units of a shared block
    int length_ = 0;
    bool isConstant_ = true;
};

NString operator+(NString a, const NString& b);

/** Collects single characters, which it adds to a text in larger pieces. Ends with Flush. */
class NStringBuilder {
public:
    explicit NStringBuilder(NString& target) : target_(target) {}

    void Add(char16_t unit) {
        if (count_ == std::size(units_)) Flush();
        units_[count_++] = unit;
    }
    void Flush() {
        target_.Append({units_, count_});
        count_ = 0;
    }

private:
    NString& target_;
    std::size_t count_ = 0;
    char16_t units_[255];
};

/** "Gain - Input", or the one of the two that is not empty. */
NString NJoinWithDash(const NString& a, const NString& b);

/*
 * Implements a text that holds either the bytes of a constant or UTF-16 units in a
 * reference-counted block. Readers go through Read or the index operator, which hide the
 * difference. Writers first ask Reserve or Extend for units, and these move the text to a block of
 * its own when it is constant, shared or out of room, so older unit pointers may be stale
 * afterwards. Number parsing passes through an ASCII copy and std::from_chars, which ignores the
 * locale.
 */
#include "core/NString.h"

#include <array>
#include <atomic>
#include <bit>
#include <charconv>
#include <clocale>
#include <cmath>
#include <cstdarg>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <new>

#include "core/NException.h"
#include "core/NHex.h"
#include "core/NStringList.h"

namespace {

/** Stands before the units in a block, which copies of a text share. */
struct BlockHeader {
    std::uint32_t bytes;  // of the whole block, a power of two
    std::int32_t references;
};

BlockHeader& HeaderOf(char16_t* units) { return reinterpret_cast<BlockHeader*>(units)[-1]; }

// The count is a plain integer, so that realloc may move the block. Owners reach it through this
// view, which makes each access atomic.
std::atomic_ref<std::int32_t> ReferencesOf(char16_t* units) {
    return std::atomic_ref(HeaderOf(units).references);
}

std::size_t BytesFor(int units) {
    return sizeof(BlockHeader) + static_cast<std::size_t>(units) * sizeof(char16_t);
}

/** Allocates a block, or enlarges an old one, which keeps what it holds. */
char16_t* Allocate(int units, char16_t* old = nullptr) {
    // Ten units need 8 + 20 = 28 bytes and get 32, which is room for 12. The doubling keeps
    // repeated appends from allocating each time.
    const std::size_t bytes = std::bit_ceil(BytesFor(units));
    // Given null, realloc allocates afresh. When it fails, the old block stays valid and the text
    // still points to it.
    void* block = std::realloc(old ? &HeaderOf(old) : nullptr, bytes);
    if (!block) throw NException("Out of memory.");
    // The count starts at 1 again, so an old block must have had a single owner.
    return reinterpret_cast<char16_t*>(new (block) BlockHeader{static_cast<std::uint32_t>(bytes), 1} + 1);
}

constexpr char16_t Lower(char16_t unit) { return unit >= u'A' && unit <= u'Z' ? unit + 32 : unit; }

constexpr char16_t Upper(char16_t unit) { return unit >= u'a' && unit <= u'z' ? unit - 32 : unit; }

void Write(std::u16string_view text, char16_t* units) { std::ranges::copy(text, units); }

void Write(std::string_view text, char16_t* units) {
    std::ranges::transform(text, units, [](char byte) { return NString::Widen(byte); });
}

// Works on the copy in the parameter. It shares the caller's block at first, so Reserve moves it
// and the caller's text stays as it was.
NString Changed(NString text, char16_t (*change)(char16_t)) {
    char16_t* units = text.Reserve(text.Length());
    std::transform(units, units + text.Length(), units, change);
    return text;
}

}  // namespace

// Relaxed is enough: the caller already holds a reference, so the count cannot reach zero
// meanwhile.
void NString::Share() const { ReferencesOf(Units()).fetch_add(1, std::memory_order_relaxed); }

void NString::Release() const {
    // fetch_sub returns the count before the step, so 1 means that this was the last owner. The
    // ordering completes the other owners' accesses before the block is freed.
    if (ReferencesOf(Units()).fetch_sub(1, std::memory_order_acq_rel) == 1) std::free(&HeaderOf(Units()));
}

bool NString::IsOwn() const {
    // A constant has no header, so it must be ruled out before the count is read. The acquire
    // pairs with Release: former owners are done reading before this one writes.
    return !isConstant_ && ReferencesOf(Units()).load(std::memory_order_acquire) == 1;
}

char16_t* NString::Reserve(int count) {
    // A request below the length must not cut off the text.
    count = std::max(count, length_);
    return IsOwn() && HeaderOf(Units()).bytes >= BytesFor(count) ? Units() : Move(count);
}

/** Moves the text to a block with room for so many units: its own one enlarged, or a copy of a shared one. */
char16_t* NString::Move(int count) {
    const bool isOwn = IsOwn();
    char16_t* units = Allocate(count, isOwn ? Units() : nullptr);
    // A block of its own came along with realloc. A constant or a shared text is copied while the
    // old reference still keeps it alive.
    if (!isOwn) Read([&](auto text) { Write(text, units); });
    // Must come before text_ changes, because Release finds the block through it.
    if (!isOwn && !isConstant_) Release();
    text_ = reinterpret_cast<const char*>(units);
    isConstant_ = false;
    return units;
}

/** Makes the text longer by so many units, and returns where to write them. */
char16_t* NString::Extend(std::size_t count) {
    // This many units take 0x7FFFFFE8 bytes with the header, which round up to 0x80000000 and
    // still fit the 32-bit size.
    constexpr std::size_t longest = 0x3FFFFFF0;
    if (count > longest - static_cast<std::size_t>(length_)) throw NException("Out of memory.");

    const int oldLength = length_;
    char16_t* units = Reserve(oldLength + static_cast<int>(count));
    // The length already counts the new units, which hold nothing defined until the caller writes
    // them.
    length_ += static_cast<int>(count);
    return units + oldLength;
}

NString NString::Copy(std::string_view text) {
    NString copy;
    if (!text.empty()) Write(text, copy.Extend(text.size()));
    return copy;
}

NString NString::Copy(std::u16string_view text) {
    NString copy;
    copy.Append(text);
    return copy;
}

NString NString::FromInteger(std::int64_t value, int base, int minimalDigits, char fill) {
    const auto magnitude = static_cast<std::uint64_t>(value);
    if (value >= 0) return FromUnsigned(magnitude, base, minimalDigits, fill);
    // Negating without a sign also works for the smallest value, whose magnitude no int64_t can
    // hold. For -5 it gives 5.
    return "-" + FromUnsigned(0 - magnitude, base, minimalDigits, fill);
}

// Writes digits from the back of the buffer: 42 with four digits and '0' becomes 2, 4, then two
// fills. 64 places suffice for base 2 and also limit the fill. The base must be at least 2.
NString NString::FromUnsigned(std::uint64_t value, int base, int minimalDigits, char fill) {
    std::array<char, 64> text;
    char* first = text.end();
    do {
        *--first = NHexDigits[value % base];
        value /= base;
    } while (value);
    while (text.end() - first < minimalDigits && first > text.begin()) *--first = fill;
    return Copy({first, text.end()});
}

NString NString::FromDouble(double value, int decimals) {
    // The longest result is fixed: a sign, 309 digits, a point and 9 decimals.
    std::array<char, 512> text;
    const auto format = decimals < 10 ? std::chars_format::fixed : std::chars_format::general;
    const auto end = std::to_chars(text.begin(), text.end(), value, format, std::clamp(decimals, 0, 99)).ptr;
    const std::string_view number(text.begin(), end);
    // With two decimals, -0.001 is written "-0.00". Only zeros and a point follow the sign, so the
    // sign is cut off, while "-0.01" keeps it.
    const bool isMinusZero =
        number.starts_with('-') && number.find_first_not_of("0.", 1) == std::string_view::npos;
    return Copy(number.substr(isMinusZero));
}

NString NString::Printf(const char* format, ...) {
    static const locale_t withDecimalPoints = newlocale(LC_ALL_MASK, "C", nullptr);
    // Changes the locale of this thread alone. The previous one must be back before returning,
    // since the host's code runs on the same thread.
    const locale_t hosts = uselocale(withDecimalPoints);
    std::array<char, 8192> text;
    va_list arguments;
    va_start(arguments, format);
    const int length = std::vsnprintf(text.data(), text.size(), format, arguments);
    va_end(arguments);
    uselocale(hosts);
    // vsnprintf returns the length it would have needed, or a negative number on failure: 9000
    // becomes 8191, and -1 an empty text.
    return Copy({text.data(), static_cast<std::size_t>(std::clamp(length, 0, 8191))});
}

std::int64_t NString::ToInteger(int base, int* consumed) const {
    const bool isNegative = length_ > 0 && (*this)[0] == u'-';
    // Decimal numbers stop at the limits of int64_t, the negative one being one further. Other
    // bases may use all 64 bits, so sixteen hexadecimal F give -1.
    const std::uint64_t largest = base == 10 ? INT64_MAX + std::uint64_t{isNegative} : UINT64_MAX;
    const std::uint64_t withRoom = largest / base;  // for one digit more
    std::uint64_t value = 0;
    int index = isNegative;
    for (; index < length_; ++index) {
        const int digit = NFindHexDigit((*this)[index]);
        if (digit >= base) break;
        // Checks before multiplying, as the product could wrap. A value that has reached the
        // largest stays there while the remaining digits are still consumed.
        value = value > withRoom ? largest : std::min(value * base + digit, largest);
    }
    // A lone "-" has no digit and counts as nothing consumed.
    if (consumed) *consumed = index > isNegative ? index : 0;
    return static_cast<std::int64_t>(isNegative ? 0 - value : value);
}

/** For std::from_chars, which knows no UTF-16. No number has characters beyond ASCII. */
static std::string ToASCII(const NString& text) {
    std::string characters;
    // One byte for each unit keeps offsets equal to those in the text, and '?' ends any number.
    for (const char16_t unit : text) characters += unit > 0 && unit < 0x7F ? static_cast<char>(unit) : '?';
    return characters;
}

template <class Number, class... Base> static std::optional<Number> ParseWhole(NString text, Base... base) {
    text.Trim();
    // from_chars accepts no plus sign. "+-5" keeps its plus and so fails.
    if (text.StartsWith("+") && !text.StartsWith("+-")) text.Delete(0, 1);
    const std::string characters = ToASCII(text);
    const char* end = characters.data() + characters.size();
    Number value{};
    const auto [numberEnd, error] = std::from_chars(characters.data(), end, value, base...);
    // "12a" stops before the end and "" has no number, so both give nothing, as does a value out
    // of range.
    if (error != std::errc() || numberEnd != end) return std::nullopt;
    return value;
}

std::optional<std::int64_t> NString::ParseInteger(int base) const {
    return ParseWhole<std::int64_t>(*this, base);
}

std::optional<double> NString::ParseDouble() const {
    const std::optional<double> value = ParseWhole<double>(*this);
    // from_chars also reads "inf" and "nan", which are turned away here.
    return value && std::isfinite(*value) ? value : std::nullopt;
}

double NString::ToDouble(int* consumed) const {
    const std::string text = ToASCII(*this);
    const std::size_t start = std::min(text.find_first_not_of(" \t\n\v\f\r"), text.size());
    // A std::string ends in a readable zero, so both looks stay in bounds even if the text is all
    // blanks or ends in '+'.
    const bool hasPlus = text[start] == '+' && text[start + 1] != '-';
    double value = 0;
    const auto [end, error] =
        std::from_chars(text.data() + start + hasPlus, text.data() + text.size(), value);
    const bool isNumber = error == std::errc() && std::isfinite(value);
    // Counts from the start of the text, with blanks and plus: "  +1.5x" gives 6.
    if (consumed) *consumed = isNumber ? static_cast<int>(end - text.data()) : 0;
    return isNumber ? value : 0;
}

bool operator==(const NString& a, const NString& b) {
    if (a.length_ != b.length_) return false;
    if (a.isConstant_ == b.isConstant_) {
        const std::size_t unitSize = a.isConstant_ ? sizeof(char) : sizeof(char16_t);
        // Widening maps different bytes to different units, so texts held alike can be compared as
        // raw memory.
        return std::memcmp(a.text_, b.text_, unitSize * static_cast<std::size_t>(a.length_)) == 0;
    }
    int index = 0;
    while (index < a.length_ && a[index] == b[index]) ++index;
    return index == a.length_;
}

template <class View> static View Cut(View text, int start, int count) {
    // substr throws for a start beyond the end. The limit makes that an empty view.
    return text.substr(std::min<std::size_t>(start, text.size()), count);
}

template <class A, class B>
static int Compare(std::basic_string_view<A> a, std::basic_string_view<B> b, char16_t (*fold)(char16_t)) {
    const std::size_t shared = std::min(a.size(), b.size());
    for (std::size_t index = 0; index < shared; ++index) {
        const char16_t fromA = NString::Widen(a[index]), fromB = NString::Widen(b[index]);
        if (fromA == fromB) continue;
        if (const int difference = fold(fromA) - fold(fromB)) return difference;
    }
    // The first unit beyond the shared part decides, as if the shorter text ended in a zero.
    if (a.size() > shared) return fold(NString::Widen(a[shared]));
    return b.size() > shared ? -fold(NString::Widen(b[shared])) : 0;
}

int NString::CompareNoCase(const NString& a, int startA, const NString& b, int startB, int count) {
    // Also keeps a negative count from turning into a huge one in Cut.
    if (count <= 0) return 0;
    return a.Read([&](auto textA) {
        return b.Read([&](auto textB) {
            return Compare(Cut(textA, startA, count), Cut(textB, startB, count), NFoldCase);
        });
    });
}

int NString::CompareNoAccent(const NString& a, const NString& b) {
    return a.Read(
        [&](auto textA) { return b.Read([&](auto textB) { return Compare(textA, textB, NFoldAccents); }); });
}

bool NString::StartsWith(const NString& text) const {
    return text.length_ <= length_ && std::equal(text.begin(), text.end(), begin());
}

bool NString::EndsWith(const NString& text) const {
    return text.length_ <= length_ &&
           std::equal(text.begin(), text.end(), Iterator(*this, length_ - text.length_));
}

int NString::Find(const NString& text, int start) const {
    start = std::max(start, 0);
    // An empty text is never found. Split and ReplaceEach need this, since they would not advance
    // past a match of no length.
    if (text.IsEmpty() || start > length_) return -1;
    return Read([&](auto here) {
        return text.Read([&](auto wanted) {
            const auto found = std::search(here.begin() + start, here.end(), wanted.begin(), wanted.end(),
                                           [](auto a, auto b) { return Lower(Widen(a)) == Lower(Widen(b)); });
            return found == here.end() ? -1 : static_cast<int>(found - here.begin());
        });
    });
}

int NString::Find(char16_t unit, int start) const {
    return Read([&](auto text) {
        const auto isWanted = [&](auto character) { return Widen(character) == unit; };
        const auto found = std::find_if(text.begin() + std::clamp(start, 0, length_), text.end(), isWanted);
        return found == text.end() ? -1 : static_cast<int>(found - text.begin());
    });
}

int NString::ReverseFind(char16_t unit, int start) const {
    // The default start becomes the last index. An empty text gives -1 at once.
    for (int index = std::min(start, length_ - 1); index >= 0; --index)
        if ((*this)[index] == unit) return index;
    return -1;
}

NString NString::Mid(int start, int count) const {
    if (start < 0 || count <= 0 || start >= length_) return {};
    count = std::min(count, length_ - start);
    // Units must follow their header directly, so a part of a block needs a copy. The whole is
    // shared instead.
    if (!isConstant_ && count < length_) return Copy({Units() + start, static_cast<std::size_t>(count)});

    NString piece = *this;
    piece.length_ = count;
    // A piece of a constant points into it: two characters from index 1 of "Gain" are "ai". So no
    // zero need follow the last character.
    if (isConstant_) piece.text_ += start;
    return piece;
}

NString NString::ToUpper() const { return Changed(*this, Upper); }
NString NString::ToLower() const { return Changed(*this, Lower); }

// ",a,,b," split at ',' gives "a", "" and "b".
NStringList NString::Split(char16_t separator) const {
    NStringList pieces;
    int start = 0;
    while (start < length_ && (*this)[start] == separator) ++start;
    while (start < length_) {
        const int found = Find(separator, start);
        const int end = found < 0 ? length_ : found;
        pieces.Add(Mid(start, end - start));
        start = end + 1;
    }
    return pieces;
}

// "--a--b" split at "--" gives "", "a" and "b". An empty separator gives the whole text as one
// piece.
NStringList NString::Split(const NString& separator) const {
    NStringList pieces;
    for (int start = 0; start < length_;) {
        const int found = Find(separator, start);
        const int end = found < 0 ? length_ : found;
        pieces.Add(Mid(start, end - start));
        start = end + separator.Length();
    }
    return pieces;
}

void NString::Insert(int position, const NString& text) {
    // The copy shares the block, so Extend moves this text elsewhere and the characters to insert
    // stay unchanged.
    if (&text == this) return Insert(position, NString(text));
    position = std::clamp(position, 0, length_);
    char16_t* oldEnd = Extend(text.length_);
    char16_t* place = Units() + position;
    // The ranges may overlap and the tail moves right, so it is copied from its end.
    std::copy_backward(place, oldEnd, Units() + length_);
    text.Read([&](auto characters) { Write(characters, place); });
}

void NString::Delete(int position, int count) {
    if (position < 0 || position >= length_ || count <= 0) return;
    count = std::min(count, length_ - position);
    // Copies may share the units, so they must be its own before they shift.
    char16_t* units = Reserve(length_);
    std::copy(units + position + count, units + length_, units + position);
    length_ -= count;
}

void NString::TrimLeft() {
    int start = 0;
    while (start < length_ && IsBlank((*this)[start])) ++start;
    if (!isConstant_) return Delete(0, start);
    // A constant just starts later. A block cannot, since its header must stay right before the
    // units.
    text_ += start;
    length_ -= start;
}

void NString::Trim() {
    while (length_ > 0 && IsBlank((*this)[length_ - 1])) --length_;
    TrimLeft();
}

NString& NString::operator+=(const NString& text) {
    if (&text == this) return *this += NString(text);
    char16_t* end = Extend(text.length_);
    text.Read([&](auto characters) { Write(characters, end); });
    return *this;
}

void NString::Append(std::u16string_view units) {
    if (!units.empty()) Write(units, Extend(units.size()));
}

int NString::Replace(char16_t unit, const NString& by) {
    return ReplaceEach([&](int start) { return Find(unit, start); }, 1, by);
}

int NString::Replace(const NString& text, const NString& by) {
    return ReplaceEach([&](int start) { return Find(text, start); }, text.Length(), by);
}

// Searches the unchanged text and builds the result apart, so inserted text is not searched again:
// "aa" with "a" replaced by "aa" becomes "aaaa" and returns 2. `by` may even be this text, which
// changes only at the end.
template <class Finder> int NString::ReplaceEach(Finder find, int length, const NString& by) {
    NString result;
    int replaced = 0, start = 0;
    for (int found = find(0); found >= 0; found = find(start), ++replaced) {
        result += Mid(start, found - start) + by;
        start = found + length;
    }
    if (replaced) *this = result + Mid(start);
    return replaced;
}

// A temporary is moved into `a`, so a chain of additions goes on in the same block while there is
// room.
NString operator+(NString a, const NString& b) {
    a += b;
    return a;
}

NString NJoinWithDash(const NString& a, const NString& b) {
    if (a.IsEmpty() || b.IsEmpty()) return a.IsEmpty() ? b : a;
    return a + " - " + b;
}

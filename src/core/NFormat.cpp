#include "core/NFormat.h"

#include "core/NException.h"

/** Reads a number of at most so many characters, and moves the position behind it. */
static int ReadNumber(const NString& format, int& position, int mostCharacters) {
    int consumed = 0;
    const auto value = format.Mid(position, mostCharacters).ToInteger(10, &consumed);
    position += consumed;
    return static_cast<int>(value);
}

NPlaceholder NPlaceholder::Read(const NString& format, int& position) {
    NPlaceholder placeholder;
    placeholder.number = ReadNumber(format, position, 3);
    while (position < format.Length()) {
        const char16_t option = format[position++];
        if (option == u'}') return placeholder;
        if (option == u'x') placeholder.isHexadecimal = true;
        if (option == u'+') placeholder.showsPlus = true;
        if (option == u'.') placeholder.decimals = ReadNumber(format, position, 2);
        if (option == u'0' || option == u' ') {
            placeholder.fill = static_cast<char>(option);
            placeholder.width = ReadNumber(format, position, 2);
        }
    }
    throw NException("The format ends within an argument.");
}

NFormat::NFormat(const NString& format) {
    NStringBuilder literal;
    for (int position = 0; position < format.Length();) {
        const char16_t unit = format[position++];
        const char16_t next = position < format.Length() ? format[position] : u'\0';
        if (unit == u'{' && next != u'{') {
            AddSlot(NPlaceholder::Read(format, position), literal.Length());
            continue;
        }
        if (unit != u'{' && unit != u'}') {
            literal.Add(unit);
            continue;
        }
        if (position < format.Length()) literal.Add(next);
        ++position;
    }
    text_->result = literal.Take();
}

void NFormat::AddSlot(const NPlaceholder& placeholder, int position) {
    std::erase_if(text_->slots, [&](const Slot& slot) { return slot.number == placeholder.number; });
    text_->slots.push_back({placeholder, position});
}

NFormat& NFormat::operator<<(const NString& argument) {
    auto& [result, slots, next] = *text_;
    auto slot = std::ranges::find(slots, next++, &Slot::number);
    if (slot == slots.end()) return *this;

    result.Insert(slot->position, argument);
    while (++slot != slots.end()) slot->position += argument.Length();
    return *this;
}

NPlaceholder NFormat::Next() const {
    const auto slot = std::ranges::find(text_->slots, text_->next, &Slot::number);
    return slot == text_->slots.end() ? NPlaceholder() : *slot;
}

NFormat& NFormat::operator<<(double value) {
    const NPlaceholder how = Next();
    const NString digits = NString::FromDouble(value, how.decimals);
    return *this << (how.showsPlus && value > 1e-20 ? "+" + digits : digits);
}

NFormat& NFormat::InsertInteger(std::int64_t value) {
    const NPlaceholder how = Next();
    const NString digits = NString::FromInteger(value, how.isHexadecimal ? 16 : 10, how.width, how.fill);
    return *this << (how.showsPlus && value > 0 ? "+" + digits : digits);
}

NFormat& NFormat::InsertUnsigned(std::uint64_t value) {
    const NPlaceholder how = Next();
    const NString digits = NString::FromUnsigned(value, how.isHexadecimal ? 16 : 10, how.width, how.fill);
    return *this << (how.showsPlus && value > 0 ? "+" + digits : digits);
}

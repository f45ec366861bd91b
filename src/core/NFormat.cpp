#include "core/NFormat.h"

#include "core/NException.h"

/** At most so many characters of a number; the position moves behind those that belong to it. */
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
    throw NException("Formatting string ends in an argument specification.");
}

NFormat::NFormat(const NString& format) {
    NStringBuilder literal(text_->result);
    for (int position = 0; position < format.Length();) {
        const char16_t unit = format[position++];
        const char16_t next = position < format.Length() ? format[position] : u'\0';
        if (unit == u'{' && next != u'{') {
            literal.Flush();
            AddSlot(NPlaceholder::Read(format, position));
            continue;
        }
        if (unit != u'{' && unit != u'}') {
            literal.Add(unit);
            continue;
        }
        if (position < format.Length()) literal.Add(next);
        ++position;
    }
    literal.Flush();
}

void NFormat::AddSlot(const NPlaceholder& placeholder) {
    if (placeholder.number < 0 || placeholder.number >= mostPlaceholders) return;
    auto& slots = text_->slots;
    const auto number = static_cast<std::size_t>(placeholder.number);
    if (number >= slots.size()) slots.resize(number + 1);

    slots[number].position = -1;
    const int position = text_->result.Length();
    const auto order = std::ranges::count(slots, position, &Slot::position);
    slots[number] = {placeholder, position, static_cast<int>(order)};
}

NFormat& NFormat::operator<<(const NString& argument) {
    auto& [result, slots, next] = *text_;
    const std::size_t number = next++;
    if (number >= slots.size() || slots[number].position < 0) return *this;

    const Slot& filled = slots[number];
    result.Insert(filled.position, argument);
    for (std::size_t later = number + 1; later < slots.size(); ++later) {
        Slot& slot = slots[later];
        const bool isBehind = slot.position > filled.position ||
                              (slot.position == filled.position && slot.order > filled.order);
        if (isBehind) slot.position += argument.Length();
    }
    return *this;
}

const NPlaceholder& NFormat::Next() const {
    static constexpr NPlaceholder none;
    return text_->next < text_->slots.size() ? text_->slots[text_->next] : none;
}

NFormat& NFormat::operator<<(double value) {
    const NString digits = NString::FromDouble(value, Next().decimals);
    return *this << (Next().showsPlus && value > 1e-20 ? "+" + digits : digits);
}

NFormat& NFormat::InsertInteger(std::int64_t value) {
    const NPlaceholder& how = Next();
    const NString digits = NString::FromInteger(value, how.isHexadecimal ? 16 : 10, how.width, how.fill);
    return *this << (how.showsPlus && value > 0 ? "+" + digits : digits);
}

NFormat& NFormat::InsertUnsigned(std::uint64_t value) {
    const NPlaceholder& how = Next();
    const NString digits = NString::FromUnsigned(value, how.isHexadecimal ? 16 : 10, how.width, how.fill);
    return *this << (how.showsPlus && value > 0 ? "+" + digits : digits);
}

#include "core/NFormatParser.h"

static int SkipBlanks(const NString& text, int position) {
    while (position < text.Length() && NString::IsBlank(text[position])) ++position;
    return position;
}

NFormatParser::NFormatParser(const NString& pattern, const NString& text) {
    const auto unitAt = [&](int place) { return place < pattern.Length() ? pattern[place] : u'\0'; };
    int place = 0, position = 0;
    while (place < pattern.Length() && position < text.Length()) {
        const char16_t unit = pattern[place++];
        if (unit == u'{' && unitAt(place) != u'{') {
            const NPlaceholder placeholder = NPlaceholder::Read(pattern, place);
            position = Capture(placeholder, text, position, unitAt(place));
            continue;
        }
        const char16_t literal = unit == u'{' || unit == u'}' ? unitAt(place++) : unit;
        if (NString::IsBlank(literal) && NString::IsBlank(text[position])) {
            place = SkipBlanks(pattern, place);
            position = SkipBlanks(text, position);
            continue;
        }
        if (text[position++] != literal) return;
    }
}

/**
 * Fills a placeholder with the text up to the delimiter, and returns where that ends. A blank delimiter
 * means any blank.
 */
int NFormatParser::Capture(const NPlaceholder& placeholder, const NString& text, int start,
                           char16_t delimiter) {
    const bool endsAtBlank = NString::IsBlank(delimiter);
    int end = start;
    while (end < text.Length() && (endsAtBlank ? !NString::IsBlank(text[end]) : text[end] != delimiter))
        ++end;

    if (placeholder.number >= 0 && placeholder.number < mostPlaceholders)
        pieces_[placeholder.number] = {text.Mid(start, end - start), placeholder.isHexadecimal};
    count_ = std::min(count_ + 1, mostPlaceholders);
    return end;
}

std::int64_t NFormatParser::ReadInteger(int& length) const {
    const auto& [text, isHexadecimal] = pieces_[next_];
    return text.ToInteger(isHexadecimal ? 16 : 10, &length);
}

NFormatParser& NFormatParser::operator>>(double& value) {
    if (next_ >= count_) return *this;
    int length = 0;
    value = pieces_[next_].text.ToDouble(&length);
    return Next(length);
}

NFormatParser& NFormatParser::Next(int length) {
    if (length == 0) count_ = next_;
    ++next_;
    return *this;
}

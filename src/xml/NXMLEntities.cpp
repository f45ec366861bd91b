/*
 * Replaces characters that have a meaning in markup by references, and turns these back.
 * `entities` and EndsName serve both directions, so decoding knows what encoding writes and leaves
 * others, such as "&#65;", untouched. Encoding goes through the characters one by one only when
 * IsPlain fails. A character added to either set must therefore fail IsPlain too, or it would be
 * written unchanged.
 */
#include "xml/NXMLEntities.h"

#include <algorithm>
#include <charconv>

#include "streams/NEncoding.h"

namespace {

struct Entity {
    char character;
    std::string_view reference;
};

constexpr Entity entities[] = {{'&', "&amp;"},   {'<', "&lt;"},   {'>', "&gt;"},
                               {'\'', "&apos;"}, {'"', "&quot;"}, {'\n', "&#10;"}};
// The length of "&apos;" and "&quot;". Decode looks no further for the ";", so a longer reference
// in the table needs a larger number.
constexpr std::size_t longestReference = 6;

/** Names have numeric references for blanks, control characters and these. */
constexpr bool EndsName(char character) {
    return (character > 0 && character <= ' ') ||
           std::string_view("!/=?").find(character) != std::string_view::npos;
}

/** A quick test that most texts pass. Also false for some characters that need no reference. */
bool IsPlain(std::string_view text) {
    char special = 0;
    // As signed characters, bytes above 127 are negative, so text beyond ASCII fails the test and
    // takes the slower way.
    for (const signed char character : text)
        special |= (character < '-') | (character == '/') | (character >= '<' && character <= '?');
    return special == 0;
}

std::string Encode(const NString& text, bool isName) {
    std::string markup = NToUTF8(text);
    if (IsPlain(markup)) return markup;

    // The loop gets the old text, while `markup` becomes empty and is built anew.
    for (const char character : std::exchange(markup, {})) {
        const auto* entity = std::ranges::find(entities, character, &Entity::character);
        if (entity != std::end(entities))
            markup += entity->reference;
        else if (isName && EndsName(character))
            markup += "&#" + std::to_string(character) + ";";
        else
            markup += character;
    }
    return markup;
}

bool IsSame(std::string_view reference, const Entity& entity) {
    return std::ranges::equal(reference, entity.reference, {}, NFoldCase, NFoldCase);
}

/** The character that a reference like "&lt;" or "&#32;" stands for, or 0. */
char CharacterOf(std::string_view reference) {
    for (const Entity& entity : entities)
        if (IsSame(reference, entity)) return entity.character;

    std::uint8_t number = 0;
    // A number that does not fit, as in "&#300;", leaves 0, which EndsName rejects.
    if (reference.starts_with("&#")) std::from_chars(reference.begin() + 2, reference.end(), number);
    const char character = static_cast<char>(number);
    return EndsName(character) ? character : 0;
}

}  // namespace

std::string NXMLEntities::Encode(const NString& text) { return ::Encode(text, false); }

std::string NXMLEntities::EncodeName(const NString& name) {
    std::string markup = ::Encode(name, true);
    const bool isLost = markup.empty() && !name.IsEmpty();  // it held nothing but unpaired surrogates
    return isLost ? "&#1;" : markup;
}

NString NXMLEntities::Decode(std::string_view markup) {
    std::string text;
    for (std::size_t place = markup.find('&'); place != std::string_view::npos; place = markup.find('&')) {
        text += markup.substr(0, place);
        markup.remove_prefix(place);
        // Without a ";" in reach, npos + 1 wraps to 0 and the reference is empty. Then the "&"
        // alone is taken and the search goes on behind it, so "&&lt;" gives "&<".
        const std::string_view reference = markup.substr(0, markup.substr(0, longestReference).find(';') + 1);
        const char character = CharacterOf(reference);
        text += character ? character : '&';
        markup.remove_prefix(character ? reference.size() : 1);
    }
    return NFromUTF8(text.empty() ? markup : text += markup);
}

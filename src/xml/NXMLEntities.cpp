#include "xml/NXMLEntities.h"

#include <ranges>
#include <span>

#include "streams/NEncoding.h"

namespace {

struct Entity {
    char character;
    const char* reference;
};

/** Texts need the first six. The 1 is what a damaged character has been read as. */
constexpr Entity inNames[] = {{'&', "&amp;"},  {'<', "&lt;"},   {'>', "&gt;"},  {'\'', "&apos;"},
                              {'"', "&quot;"}, {'\n', "&#10;"}, {' ', "&#32;"}, {'!', "&#33;"},
                              {'/', "&#47;"},  {'=', "&#61;"},  {'?', "&#63;"}, {1, "&#1;"}};
constexpr std::span inTexts = std::span(inNames).first<6>();

/** Most texts hold nothing but letters, digits, dots and the like, which is quickly seen. */
bool IsPlain(std::string_view text) {
    char special = 0;
    for (const signed char character : text)
        special |= (character < '-') | (character == '/') | (character >= '<' && character <= '?');
    return special == 0;
}

std::string Encode(const NString& text, std::span<const Entity> entities) {
    std::string markup = NToUTF8(text);
    if (IsPlain(markup)) return markup;

    for (const char character : std::exchange(markup, {})) {
        const auto entity = std::ranges::find(entities, character, &Entity::character);
        entity == entities.end() ? markup += character : markup += entity->reference;
    }
    return markup;
}

}  // namespace

std::string NXMLEntities::Encode(const NString& text) { return ::Encode(text, inTexts); }
std::string NXMLEntities::EncodeName(const NString& name) { return ::Encode(name, inNames); }

/** The ampersand comes last, so that none is taken for one that another reference begins with. */
NString NXMLEntities::Decode(std::string_view markup) {
    NString text = NFromUTF8(markup);
    if (markup.find('&') == std::string_view::npos) return text;
    for (const auto& [character, reference] : std::views::reverse(inNames))
        text.Replace(NString::Borrow(reference), NString(static_cast<char16_t>(character)));
    return text;
}

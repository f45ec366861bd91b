#include "xml/NXMLEntities.h"

#include <ranges>

#include "streams/NEncoding.h"

namespace {

/** The ampersand comes first, so that none is taken for one that another reference begins with. */
constexpr struct {
    char16_t character;
    NString reference;
} entities[] = {{u'&', "&amp;"},   {u'<', "&lt;"},   {u'>', "&gt;"},
                {u'\'', "&apos;"}, {u'"', "&quot;"}, {u'\n', "&#10;"}};

/** Looks at all characters, which is quicker than to ask at each whether to go on. */
bool NeedsReferences(const NString& text) {
    return text.Read([](auto characters) {
        char16_t found = 0;
        for (const auto& entity : entities)
            for (const char16_t character : characters) found |= character == entity.character;
        return found != 0;
    });
}

}  // namespace

NString NXMLEntities::Encode(NString text) {
    if (!NeedsReferences(text)) return text;
    for (const auto& [character, reference] : entities) text.Replace(character, reference);
    return text;
}

NString NXMLEntities::Decode(std::string_view markup) {
    NString text = NFromUTF8(markup);
    if (markup.find('&') == std::string_view::npos) return text;
    for (const auto& [character, reference] : std::views::reverse(entities))
        text.Replace(reference, NString(character));
    return text;
}

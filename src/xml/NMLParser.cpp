/*
 * Splits markup into texts and tags and hands them to OnText and OnElement in the order of the
 * source. Parse alternates between a stretch of text and one piece of markup, whose first
 * character selects the reader. A handler that returns true ends the parse at once, and this
 * answer travels back through the readers. No stack of open elements is kept, so matching end tags
 * to start tags is left to the derived class.
 */
#include "xml/NMLParser.h"

#include "xml/NMLSource.h"

namespace {

void Expect(char special, NMLSource& source, const NString& problemWithout) {
    if (source.ReadSpecial() != special) NMLSource::Fail(problemWithout);
}

/** Reads up to the end of a tag. Returns whether the tag closes its element, as <br/> does. */
bool ReadAttributes(NMLSource& source, std::vector<NAttribute>& attributes) {
    for (;;) {
        const char special = source.ReadSpecial();
        if (special == '/') Expect('>', source, "Invalid element finishing sequence.");
        // After a slash the closing bracket has been read as well, so both cases leave the source
        // behind the tag.
        if (special == '/' || special == '>') return special == '/';
        if (special) NMLSource::Fail("Special character found where attribute expected.");

        const std::string_view name = source.ReadToken();
        // A lone question mark ends a tag such as <?xml version="1.0"?>, which has no slash and
        // closes nothing.
        if (name == "?") {
            Expect('>', source, "Invalid special element sequence.");
            return false;
        }
        Expect('=', source, "Invalid character found where attribute expected.");
        attributes.emplace_back(source.GetName(name), source.ReadValue());
    }
}

/** Values keep their single quotes, except in the XML declaration, where Python writes them. */
NString Unquote(const NString& value) {
    // For 'utf-8' in single quotes the last quote is at 6, so 5 characters are taken from position
    // 1.
    return value.Mid(0, 1) == "'" ? value.Mid(1, value.ReverseFind(u'\'') - 1) : value;
}

}  // namespace

bool NMLParser::Parse(std::string_view markup) {
    NMLSource source(markup);
    for (bool hasMarkup = false;; hasMarkup = true) {
        NString text;
        const bool meetsMarkup = source.ReadText(text);
        if (!text.IsEmpty()) OnText(std::move(text));
        // Only text that runs to the end without markup gets here in the first round, when
        // hasMarkup is still false.
        if (!meetsMarkup) return hasMarkup;
        if (ReadMarkup(source)) return true;
    }
}

bool NMLParser::ReadMarkup(NMLSource& source) {
    const char special = source.ReadSpecial();
    if (special == 0) return ReadStartTag(source);
    if (special == '/') return ReadEndTag(source);
    if (special == '!') ReadDeclaration(source);
    return false;
}

bool NMLParser::ReadStartTag(NMLSource& source) {
    const std::string_view name = source.ReadToken();
    if (name.empty()) NMLSource::Fail("No element name found.");

    // The elements left from the previous tag have been moved from; clearing drops them but keeps
    // the memory.
    attributes_.clear();
    const bool isClosed = ReadAttributes(source, attributes_);
    NAttributes attributes({std::move_iterator(attributes_.begin()), std::move_iterator(attributes_.end())});
    if (name.starts_with('?')) {
        // A tag that begins with a question mark can set the encoding but is never reported as an
        // element.
        if (const NString* encoding = attributes.Find("encoding")) source.SetEncoding(Unquote(*encoding));
        return false;
    }
    const NString element = source.GetName(name);
    // Both calls for <br/> get the same attributes, so changes made in the first are seen in the
    // second. If the first returns true, the second is not made.
    return OnElement(element, attributes, false) || (isClosed && OnElement(element, attributes, true));
}

bool NMLParser::ReadEndTag(NMLSource& source) {
    const std::string_view name = source.ReadToken();
    Expect('>', source, "Invalid closing element syntax.");
    NAttributes none;
    return OnElement(source.GetName(name), none, true);
}

void NMLParser::ReadDeclaration(NMLSource& source) {
    const char kind = source.ReadCharacter();
    if (kind == '[') return ReadSection(source);
    // A comment may contain a closing bracket, so it ends only at its full mark; other
    // declarations end at the first bracket. Either is dropped.
    source.ReadUntil(kind == '-' ? "-->" : ">");
}

void NMLParser::ReadSection(NMLSource& source) {
    const NString kind = source.ReadUntil("[");
    NString content = source.ReadUntil("]]>");
    content.Trim();
    // A CDATA section is reported as a text of its own, without the spaces around it, and not at
    // all if nothing else is in it. Sections of other kinds are skipped.
    if (kind.EqualsNoCase("CDATA") && !content.IsEmpty()) OnText(std::move(content));
}

#include "gui/content/NSTMLToHTML.h"

/** Tags that only the style sheet of the page knows. */
static constexpr const char* classes[] = {"name",    "shortcut", "shortcutnop", "control",
                                          "value",   "range",    "reference",   "symbol",
                                          "example", "cred",     "cblue",       "cgreen"};

struct Replacement {
    const char* tag;
    const char* html;
};
static constexpr Replacement replacements[] = {
    {"<p>", "<br />"}, {"</p>", ""},       {"<l1>", "<h2>"}, {"</l1>", "</h2>"},
    {"<l2>", "<h1>"},  {"</l2>", "</h1>"}, {"<l3>", "<h1>"}, {"</l3>", "</h1>"},
};

NString NSTMLToHTML(NString markup) {
    for (const char* name : classes) {
        const NString tag = NString::Borrow(name);
        markup.Replace("<" + tag + ">", "<span class=\"" + tag + "\">");
        markup.Replace("</" + tag + ">", "</span>");
    }
    for (const auto& [tag, html] : replacements) markup.Replace(NString::Borrow(tag), NString::Borrow(html));
    return markup;
}

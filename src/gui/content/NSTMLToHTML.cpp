#include "gui/content/NSTMLToHTML.h"

/** Tags that only the style sheet of the page knows. */
static constexpr NString classes[] = {"name",      "shortcut", "shortcutnop", "control", "value", "range",
                                      "reference", "symbol",   "example",     "cred",    "cblue", "cgreen"};

struct Replacement {
    NString tag;
    NString html;
};
static constexpr Replacement replacements[] = {
    {"<p>", "<br />"}, {"</p>", ""},       {"<l1>", "<h2>"}, {"</l1>", "</h2>"},
    {"<l2>", "<h1>"},  {"</l2>", "</h1>"}, {"<l3>", "<h1>"}, {"</l3>", "</h1>"},
};

NString NSTMLToHTML(NString markup) {
    for (const NString& tag : classes) {
        markup.Replace("<" + tag + ">", "<span class=\"" + tag + "\">");
        markup.Replace("</" + tag + ">", "</span>");
    }
    for (const auto& [tag, html] : replacements) markup.Replace(tag, html);
    return markup;
}

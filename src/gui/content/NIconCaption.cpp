#include "gui/content/NIconCaption.h"

#include "core/NFormat.h"
#include "gui/content/NSTML.h"

NContentData NMakeIconCaption(const NString& text, NSTMLImage::Source icon) {
    const auto row = NSTML::Read(NFormatText(
        "<tr padding=0 cellspaces=0 height=100%><td valign=center width=MaxStdIconSizeX padding=3>"
        "<img number=0 align=center valign=center></td><td valign=center autosize=1>{0}</td></tr>",
        text));
    row->SetImage(0, icon);
    return {.customItem = row};
}

NContentData NMakeIconCaption(const NString& title, const NString& explanation, NSTMLImage::Source icon) {
    return NMakeIconCaption(NFormatText("<p><b>{0}</b><p>{1}", title, explanation), icon);
}

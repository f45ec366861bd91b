#pragma once

#include "gui/content/NContentData.h"
#include "gui/content/NSTMLImage.h"

// Captions of menus and large buttons have their icons in a column, also where there is none. The texts are
// rich text; a bitmap has to outlive the caption.

NContentData NMakeIconCaption(const NString& text, NSTMLImage::Source icon = {});
/** With a line that explains the title. */
NContentData NMakeIconCaption(const NString& title, const NString& explanation, NSTMLImage::Source icon = {});

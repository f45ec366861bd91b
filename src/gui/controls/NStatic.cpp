#include "gui/controls/NStatic.h"

NStatic::NStatic(NControl& parent, NString name, NContentDataRef content)
    : NControlContent(parent, std::move(name), std::move(content)) {
    isTabStop = false;
    isMouseTransparent = true;
    placement.ratio = {0, 0};
    SetControlType(NControlType::Static);
    ClearSize();
}

static NContentDataRef WithSeveralLines(NContentDataRef content) {
    content.Edit([](NContentData& data) { data.textAlignment &= ~NTextAlignment::SingleLine; });
    return content;
}

NStaticMultiLine::NStaticMultiLine(NControl& parent, NString name, NContentDataRef content)
    : NStatic(parent, std::move(name), WithSeveralLines(std::move(content))) {
    placement.ratio = {100, 100};
}

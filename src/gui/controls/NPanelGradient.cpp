#include "gui/controls/NPanelGradient.h"

#include "gui/draw/NDrawer.h"

NPanelGradient::NPanelGradient(NControl& parent, NString name, NContentDataRef content)
    : NStatic(parent, std::move(name), std::move(content)) {
    placement.ratio = {100, 100};
    SetControlType(NControlType::NoBackground);
}

static NColor Resolve(const NPanelGradient::Color& color, const NDrawer& drawer) {
    if (color.own.alpha != 0) return color.own;
    const NColor standard = drawer.GetStdColor(color.standard);
    const auto shade = [&color](std::uint8_t channel) {
        return static_cast<std::uint8_t>(std::clamp(channel * color.brightness, 0.0, 255.0));
    };
    return {shade(standard.blue), shade(standard.green), shade(standard.red), standard.alpha};
}

void NPanelGradient::PaintContent(NDrawer& drawer) {
    NRect inside = NRect::Of(GetSize());
    const auto paintBorder = [&](const std::optional<Color>& color, int NRect::*edge, int NRect::*opposite,
                                 int inwards) {
        if (!color) return;
        NRect line = inside;
        line.*opposite = line.*edge;
        drawer.FillRectangle(line, Resolve(*color, drawer));
        inside.*edge += inwards;
    };
    paintBorder(leftBorder, &NRect::left, &NRect::right, 1);
    paintBorder(topBorder, &NRect::top, &NRect::bottom, 1);
    paintBorder(rightBorder, &NRect::right, &NRect::left, -1);
    paintBorder(bottomBorder, &NRect::bottom, &NRect::top, -1);

    drawer.FillRectangleGradient(inside, Resolve(top, drawer).WithAlpha(255),
                                 Resolve(bottom, drawer).WithAlpha(255),
                                 NDrawer::GradientDirection::TopToBottom);
    NStatic::PaintContent(drawer);
}

bool NPanelGradient::ProcessEvent(const NSystemEvent& event) {
    if (event.type != NSystemEvent::LeftDown) return NStatic::ProcessEvent(event);
    PostNotify();
    return false;
}

NStdCursor NPanelGradient::GetCursor(NPoint position) const {
    return isMouseTransparent ? NStatic::GetCursor(position) : NStdCursor::Link;
}

#include "gui/editors/NColorEditorField.h"

#include "gui/draw/NDrawer.h"

/** Components go from 0 to 255, each in a row or column of its own. */
static constexpr int componentCount = 256;
static constexpr int stripLeft = componentCount + 16;
static constexpr int stripWidth = 24;
static constexpr int markLength = 8;  // at both sides of the strip

/** Which component each direction stands for. */
struct Directions {
    std::uint8_t NHSV::*strip;
    std::uint8_t NHSV::*right;
    std::uint8_t NHSV::*up;
};
static constexpr Directions directionsOfModes[] = {
    {&NHSV::hue, &NHSV::saturation, &NHSV::value},
    {&NHSV::saturation, &NHSV::hue, &NHSV::value},
    {&NHSV::value, &NHSV::hue, &NHSV::saturation},
};
static const Directions& GetDirections(NColorEditorField::Mode mode) {
    return directionsOfModes[static_cast<int>(mode)];
}

static std::uint8_t ToComponent(int position) {
    return static_cast<std::uint8_t>(std::clamp(position, 0, componentCount - 1));
}

NColorEditorField::NColorEditorField(NControl& parent, NString name) : NControl(parent, std::move(name)) {
    SetControlType(NControlType::NoBackground);
    placement.ratio = {0, 0};
    isTabStop = false;
}

void NColorEditorField::SetColor(NColor newColor) {
    const NHSV found = newColor.ToHSV();
    color.value = found.value;
    if (found.value > 0) color.saturation = found.saturation;
    if (found.saturation > 0) color.hue = found.hue;
    Invalidate();
}

NSize NColorEditorField::GetContentSize() { return {312, componentCount}; }

bool NColorEditorField::ProcessEvent(const NSystemEvent& event) {
    const bool isDrag = event.type == NSystemEvent::MouseMove && IsPressed(0);
    if (event.type != NSystemEvent::LeftDown && !isDrag) return NControl::ProcessEvent(event);
    PointTo(event.position - GetWindowOrigin());
    return true;
}

void NColorEditorField::PointTo(NPoint position) {
    const auto& [strip, right, up] = GetDirections(mode);
    const std::uint8_t height = ToComponent(componentCount - 1 - position.y);
    if (position.x >= stripLeft - markLength) {
        color.*strip = height;
    } else {
        color.*right = ToComponent(position.x);
        color.*up = height;
    }
    Invalidate();
    PostNotify();
}

void NColorEditorField::PaintContent(NDrawer& drawer) {
    PaintArea(drawer);
    PaintStrip(drawer);
}

/** Whether black stands out from it better than white. */
static bool IsBright(NColor color) {
    return (19595 * color.red + 38469 * color.green + 7471 * color.blue) >> 16 >= 128;
}

void NColorEditorField::PaintArea(NDrawer& drawer) const {
    const auto& [strip, right, up] = GetDirections(mode);
    NBitmap area({componentCount, componentCount});
    NHSV shade = color;
    for (int y = 0; y < componentCount; ++y) {
        shade.*up = ToComponent(componentCount - 1 - y);
        for (int x = 0; x < componentCount; ++x) {
            shade.*right = ToComponent(x);
            area.GetRow(y)[x] = NColor::FromHSV(shade);
        }
    }
    drawer.BitBlt(area.GetRect(), area, {}, 255, NColorOp::Copy);

    const std::uint8_t ring = IsBright(NColor::FromHSV(color)) ? 0 : 255;
    drawer.Circle({color.*right, componentCount - 1 - color.*up}, 4, NColor::FromRGB(ring, ring, ring));
}

void NColorEditorField::PaintStrip(NDrawer& drawer) const {
    const auto& [strip, right, up] = GetDirections(mode);
    NHSV shade = mode == Mode::Hue ? NHSV{0, 255, 255} : color;
    for (int y = 0; y < componentCount; ++y) {
        shade.*strip = ToComponent(componentCount - 1 - y);
        drawer.FillRectangle(NRect::Of({stripLeft, y}, {stripWidth, 1}), NColor::FromHSV(shade));
    }
    const int y = componentCount - 1 - color.*strip;
    for (const int left : {stripLeft - markLength, stripLeft + stripWidth})
        drawer.FillRectangle(NRect::Of({left, y}, {markLength, 1}), drawer.GetStdColor(NStdColor::Shape));
}

#include "gui/editors/NColorEditorField.h"

#include "gui/core/NStyle.h"
#include "gui/draw/NDrawer.h"

// In design units.
static constexpr int areaSize = 256;  // a pixel for each value of a component
static constexpr int stripLeft = areaSize + 16;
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

/** The value of a component that has a place in so many pixels. */
static std::uint8_t ToComponent(int position, int extent) {
    return static_cast<std::uint8_t>(std::clamp(position, 0, extent - 1) * 255 / (extent - 1));
}

static int ToPosition(std::uint8_t component, int extent) {
    return (component * (extent - 1) + 254) / 255;  // the first one that stands for it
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

NSize NColorEditorField::GetContentSize() {
    return GetStyle().Scale(NSize{stripLeft + stripWidth + 2 * markLength, areaSize});
}

NSize NColorEditorField::GetAreaSize() const { return GetStyle().Scale(NSize{areaSize, areaSize}); }

bool NColorEditorField::ProcessEvent(const NSystemEvent& event) {
    const bool isDrag = event.type == NSystemEvent::MouseMove && IsPressed(0);
    if (event.type != NSystemEvent::LeftDown && !isDrag) return NControl::ProcessEvent(event);
    PointTo(event.position - GetWindowOrigin());
    return true;
}

void NColorEditorField::PointTo(NPoint position) {
    const auto& [strip, right, up] = GetDirections(mode);
    const auto [areaWidth, areaHeight] = GetAreaSize();
    const std::uint8_t height = ToComponent(areaHeight - 1 - position.y, areaHeight);
    if (position.x >= GetStyle().ScaleX(stripLeft - markLength)) {
        color.*strip = height;
    } else {
        color.*right = ToComponent(position.x, areaWidth);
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
    const auto [width, height] = GetAreaSize();
    NBitmap area({width, height});
    NHSV shade = color;
    for (int y = 0; y < height; ++y) {
        shade.*up = ToComponent(height - 1 - y, height);
        for (int x = 0; x < width; ++x) {
            shade.*right = ToComponent(x, width);
            area.GetRow(y)[x] = NColor::FromHSV(shade);
        }
    }
    drawer.BitBlt(area.GetRect(), area, {}, 255, NColorOp::Copy);

    const std::uint8_t ring = IsBright(NColor::FromHSV(color)) ? 0 : 255;
    const NPoint center = {ToPosition(color.*right, width), height - 1 - ToPosition(color.*up, height)};
    drawer.Circle(center, drawer.Scale(4), NColor::FromRGB(ring, ring, ring));
}

void NColorEditorField::PaintStrip(NDrawer& drawer) const {
    const auto& [strip, right, up] = GetDirections(mode);
    NHSV shade = mode == Mode::Hue ? NHSV{0, 255, 255} : color;
    const int height = GetAreaSize().height;
    const int left = drawer.ScaleX(stripLeft), width = drawer.ScaleX(stripWidth);
    for (int y = 0; y < height; ++y) {
        shade.*strip = ToComponent(height - 1 - y, height);
        drawer.FillRectangle(NRect::Of({left, y}, {width, 1}), NColor::FromHSV(shade));
    }
    const int y = height - 1 - ToPosition(color.*strip, height);
    const NSize mark = {drawer.ScaleX(markLength), drawer.Scale(1)};
    for (const int markLeft : {left - mark.width, left + width})
        drawer.FillRectangle(NRect::Of({markLeft, y}, mark), drawer.GetStdColor(NStdColor::Shape));
}

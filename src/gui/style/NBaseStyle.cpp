#include "gui/style/NBaseStyle.h"

#include "gui/core/NControl.h"
#include "gui/core/NWindows.h"
#include "gui/style/NBaseStyleConfiguration.h"

NString NBaseStyle::NameMainColor(std::size_t index) { return "maincolor" + NString::FromUnsigned(index); }

void NBaseStyle::LoadConfiguration(const NXMLItem& configuration) {
    for (std::size_t i = 0; i < mainColors.size(); ++i) {
        const NString name = NameMainColor(i);
        if (const NString* color = configuration.FindAttribute(name))
            GetDefinition().SetAttribute(name, *color);
    }
    for (const NString& factor : {NString("ResizeX"), NString("ResizeY")})
        GetDefinition().SetAttribute(factor, configuration.GetAttribute(factor, "1").ToDouble());
}

void NBaseStyle::SaveConfiguration(NXMLItem& configuration) const {
    for (std::size_t i = 0; i < mainColors.size(); ++i) {
        const NString name = NameMainColor(i);
        configuration.SetAttribute(name, GetDefinition().GetRequiredAttribute(name));
    }
    configuration.SetAttribute("ResizeX", resizeX_);
    configuration.SetAttribute("ResizeY", resizeY_);
}

bool NBaseStyle::ShowConfigurationWindow(NControl* owner) {
    return NBaseStyleConfiguration(owner, *this).Run();
}

static bool HasTint(const NXMLItem& item, const NString& attribute) {
    return item.GetAttribute(attribute).ToInteger() > 0 ||
           std::ranges::any_of(item.subItems, [&](const NXMLItem& part) { return HasTint(part, attribute); });
}

bool NBaseStyle::UsesMainColor(std::size_t index) const {
    return HasTint(GetDefinition(), "changecolortomain" + NString::FromUnsigned(index));
}

void NBaseStyle::ApplyMainColors() {
    NAttributes& attributes = GetDefinition().attributes;
    const NAttributes before = attributes;
    for (std::size_t i = 0; i < mainColors.size(); ++i)
        attributes.Set(NameMainColor(i), mainColors[i].ToString());
    if (attributes != before) Rebuild();
}

void NBaseStyle::Rebuild() {
    Initialize();
    NWindows::Get().UpdateWindowsOfStyle(*this);
}

std::uint8_t NBaseStyle::FadeForState(std::uint8_t alpha, int state) const {
    float factor = state & NControlState::Enabled ? 1 : stateFactors_.disabled;
    if (state & NControlState::Focused) factor *= stateFactors_.focused;
    if (state & NControlState::Hovered) factor *= stateFactors_.hovered;
    if (state & NControlState::Pressed) factor *= stateFactors_.pressed;
    return static_cast<std::uint8_t>(std::clamp(static_cast<float>(alpha) * factor, 0.0f, 255.0f));
}

static NColor WithValue(NColor color, int value) {
    NHSV hsv = color.ToHSV();
    hsv.value = static_cast<std::uint8_t>(value);
    return NColor::FromHSV(hsv, color.alpha);
}

NColor NBaseStyle::GetColor(NStdColor color, const NControl* control, int state) const {
    if (!control) return colors_[color];
    const NColor found = FadeForState(colors_[color], state);
    const bool isInverted = IsInverted(*control);
    const auto getValue = [&](NStdColor of) {
        const int value = colors_[of].ToHSV().value;
        return isInverted ? 255 - value : value;
    };
    if (color < NStdColor::Red) return isInverted ? WithValue(found, getValue(color)) : found;
    // Red, green and blue are signals: a third of their brightness is that of the texts beside them.
    return WithValue(found, getValue(NStdColor::Text) / 3 + 2 * found.ToHSV().value / 3);
}

/** The nearest control whose type says so decides. */
bool NBaseStyle::IsInverted(const NControl& control) const {
    for (const NControl* one = &control; one; one = one->GetParent()) {
        const int inversion = contentRendering_[one->GetControlType()].inversion;
        if (inversion == 0 || inversion == 1) return (inversion == 1) != control.isInverted;
    }
    return control.isInverted;
}

std::uint8_t NBaseStyle::GetTextShadowAlpha(const NControl& control) const {
    return contentRendering_[control.GetControlType()].textShadowAlpha;
}

NSize NBaseStyle::GetBorder(const NControl& control) const {
    if (!control.hasPlainFrame) return GetFrameBorder(control.GetControlType());
    return {GetMetric(NStdMetric::WindowBorderSizeX), GetMetric(NStdMetric::WindowBorderSizeY)};
}

/** The rows above the client area: the caption, or else the frame. */
int NBaseStyle::GetTop(const NControl& control) const {
    const int caption =
        GetCaptionHeight(control.GetControlType(), control.GetCaptionType(), !control.hasPlainFrame);
    return caption ? caption : GetBorder(control).height;
}

NSize NBaseStyle::GetDefaultSize(const NControl& control) const {
    const NControlType type = control.GetControlType();
    return defaultControlSizes_[type] | minimalControlSizes_[type];
}

NSize NBaseStyle::GetMinimalClientSize(const NControl& control) const {
    const NSize border = GetBorder(control);
    return minimalControlSizes_[control.GetControlType()] - border - border;
}

NSize NBaseStyle::GetSizeForClient(const NControl& control, NSize clientSize) const {
    const NSize border = GetBorder(control);
    return clientSize + border + NSize{border.width, GetTop(control)};
}

NSize NBaseStyle::GetCollapsedSize(const NControl& control) const {
    const int border = GetFrameBorder(control.GetControlType()).height;
    const int caption = GetCaptionHeight(control.GetControlType(), control.GetCaptionType(), false);
    return {0, (caption ? caption : border) + border};
}

int NBaseStyle::AddFrame(const NControl& control, NAxis axis, int clientExtent) const {
    return clientExtent + 2 * Along(GetBorder(control), axis);
}

int NBaseStyle::RemoveFrame(const NControl& control, NAxis axis, int extent) const {
    return extent - 2 * Along(GetBorder(control), axis);
}

NStyle::FrameRectangles NBaseStyle::GetFrameRectangles(const NControl& control) const {
    const NSize border = GetBorder(control);
    NRect inside = NRect::Of(control.GetSize()).ShrunkBy(border.width, border.height);
    inside.top = GetTop(control);
    return {inside, inside};
}

bool NBaseStyle::IsPointInside(const NControl& control, NPoint point) const {
    return control.GetVisibleRectangle().Contains(point);
}

bool NBaseStyle::IsPointInCaption(const NControl& control, NPoint point) const {
    const NControlType type = control.GetControlType();
    const int caption = GetCaptionHeight(type, control.GetCaptionType(), true);
    return point.y < (caption ? caption : GetFrameBorder(type).height);
}

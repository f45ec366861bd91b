#include "gui/controls/NProgressBar.h"

#include "core/NRound.h"
#include "gui/content/NLoadAttribute.h"

NProgressBar::NProgressBar(NControl& parent, NString name) : NControl(parent, std::move(name)) {
    isTabStop = false;
    isMouseTransparent = true;
    placement.ratio.height = 0;
    SetControlType(NControlType::ProgressBar);
    ClearSize();
}

double NProgressBar::ToNormalized(double value) const {
    return maximum_ == minimum_ ? 1 : (value - minimum_) / (maximum_ - minimum_);
}

void NProgressBar::SetRange(double minimum, double maximum, double value) {
    minimum_ = minimum;
    maximum_ = maximum;
    value_ = value;
    Invalidate();
}

static double GetPercentage(double normalized) { return NRound(100 * normalized); }

void NProgressBar::SetValue(double value) {
    if (value == value_) return;
    const double before = GetNormalized();
    value_ = value;
    const double now = GetNormalized();
    if (GetPercentage(before) != GetPercentage(now)) return Invalidate();

    // The text stays, so only the end of the bar has moved.
    const NSize size = GetSize();
    const auto toPixel = [&size](double position) {
        return static_cast<int>((size.width - 1) * std::clamp(position, 0.0, 1.0));
    };
    InvalidateRectangle({toPixel(std::min(before, now)), 0, toPixel(std::max(before, now)), size.height - 1});
}

void NProgressBar::PaintContent(NDrawer& drawer) {
    const NString text = NString::FromDouble(GetPercentage(GetNormalized()), 0) + "%";
    const NContentDataRef content(
        text, NTextAlignment::Center | NTextAlignment::Middle | NTextAlignment::SingleLine);
    content->Draw(drawer, GetClientRectangle());
}

void NProgressBar::LoadFromXML(const NXMLItem& item) {
    NControl::LoadFromXML(item);
    NLoadAttribute(item, "mmin", minimum_);
    NLoadAttribute(item, "mmax", maximum_);
    NLoadAttribute(item, "value", value_);
}

NControlDescription NProgressBar::GetDescription() const {
    return {
        .title = "Progress-bar",
        .summary = "Progress bar shows how far a time-consuming operation has got. It is finished at 100%."};
}

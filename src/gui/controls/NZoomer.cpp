#include "gui/controls/NZoomer.h"

#include "core/NRound.h"
#include "gui/content/NLoadAttribute.h"
#include "gui/controls/NButton.h"
#include "gui/core/NLayoutSide.h"
#include "gui/lists/NScrollBar.h"

/** The scroll bar counts the range in so many parts. */
static constexpr int barLength = (1 << 30) - 1;

NZoomer::NZoomer(NControl& parent, NString name, NAxis axis)
    : NControl(parent, std::move(name)),
      scrollBar_(Add<NScrollBar>("ScrollBar")),
      defaultButton_(AddButton("ZoomDefault", NStdIcon::ZoomDefault)),
      outButton_(AddButton("ZoomOut", NStdIcon::ZoomOut)),
      inButton_(AddButton("ZoomIn", NStdIcon::ZoomIn)) {
    isTabStop = false;
    SetControlType(NControlType::Empty);
    SetClientControl(&scrollBar_);
    scrollBar_.OnNotify.Connect<&NZoomer::OnScrollBar>(this);
    defaultButton_.OnClick.Connect<&NZoomer::OnZoomDefault>(this);
    outButton_.OnClick.Connect<&NZoomer::OnZoomOut>(this);
    inButton_.OnClick.Connect<&NZoomer::OnZoomIn>(this);
    SetAxis(axis);
    Update();
}

NButton& NZoomer::AddButton(NString name, NStdIcon icon) {
    auto& button = Add<NButton>(std::move(name), NContentData{.image = icon});
    button.MakePart();
    return button;
}

void NZoomer::SetAxis(NAxis axis) {
    DeleteLayouts();
    scrollBar_.SetAxis(axis);
    const auto side = axis == NAxis::X ? NLayoutSide::Side::Right : NLayoutSide::Side::Bottom;
    for (NButton* button : {&defaultButton_, &outButton_, &inButton_}) {
        AddLayout<NLayoutSide>(side).AddControl(*button);
    }
}

void NZoomer::SetButtons(const Buttons& buttons) {
    inButton_.SetVisible(buttons.zoomIn);
    outButton_.SetVisible(buttons.zoomOut);
    defaultButton_.SetVisible(buttons.zoomDefault);
}

void NZoomer::SetMinimalSize(double size) {
    minimalSize_ = size;
    Update();
}

void NZoomer::SetTotal(Part total) {
    total_ = total;
    Update();
}

void NZoomer::SetVisible(Part visible) {
    visible_ = visible;
    Update();
}

void NZoomer::ZoomAt(double point, double factor) {
    factor = std::max(factor, minimalSize_ / visible_.size);
    SetVisible({point - (point - visible_.start) * factor, visible_.size * factor});
}

void NZoomer::SetZoom(double share) {
    const double size = total_.size * share;
    SetVisible({GetCenter() - size / 2, size});
}

void NZoomer::Update() {
    visible_.size = std::max(std::min(visible_.size, total_.size), minimalSize_);
    visible_.start =
        std::max(std::min(visible_.start, total_.start + total_.size - visible_.size), total_.start);

    const auto toBar = [this](double distance) {
        const double share = total_.size > 0 ? distance / total_.size : 1;
        return static_cast<int>(NRound(std::clamp(share, 0.0, 1.0) * barLength));
    };
    const int pageSize = std::max(toBar(visible_.size), 1);
    scrollBar_.SetRange(0, barLength - 1, toBar(visible_.start - total_.start), pageSize);
    scrollBar_.step = std::max(pageSize / 20 * 3, 1);
    inButton_.SetEnabled(visible_.size > minimalSize_);
    outButton_.SetEnabled(visible_.size < total_.size);
    defaultButton_.SetEnabled(visible_.size < total_.size);
}

void NZoomer::ScrollBack() { SetVisible({visible_.start - 0.15 * visible_.size, visible_.size}); }

void NZoomer::ScrollForward() { SetVisible({visible_.start + 0.15 * visible_.size, visible_.size}); }

void NZoomer::OnScrollBar() {
    SetVisible({total_.start + total_.size * scrollBar_.GetPosition() / barLength, visible_.size});
    PostNotify();
}

void NZoomer::OnZoomIn() {
    ZoomInAt(GetCenter());
    PostNotify();
}

void NZoomer::OnZoomOut() {
    ZoomOutAt(GetCenter());
    PostNotify();
}

void NZoomer::OnZoomDefault() {
    SetVisible(total_);
    PostNotify();
}

void NZoomer::LoadFromXML(const NXMLItem& item) {
    NControl::LoadFromXML(item);
    bool isVertical = true;
    NLoadAttribute(item, "vertical", isVertical);
    SetAxis(isVertical ? NAxis::Y : NAxis::X);
    NLoadAttribute(item, "minpagesize", minimalSize_);
    LoadParts(item, "position");
}

bool NZoomer::SaveState(NXMLItem& item) {
    NControl::SaveState(item);
    item.SetAttribute("mmin", total_.start);
    item.SetAttribute("mmax", total_.start + total_.size);
    item.SetAttribute("pos", visible_.start);
    item.SetAttribute("pagesize", visible_.size);
    return true;
}

void NZoomer::LoadState(const NXMLItem& item) {
    NControl::LoadState(item);
    LoadParts(item, "pos");
}

void NZoomer::LoadParts(const NXMLItem& item, const NString& positionAttribute) {
    double end = total_.start + total_.size;
    NLoadAttribute(item, "mmin", total_.start);
    NLoadAttribute(item, "mmax", end);
    total_.size = end - total_.start;
    NLoadAttribute(item, "pagesize", visible_.size);
    NLoadAttribute(item, positionAttribute, visible_.start);
    Update();
}

static constexpr NControlDescription::Item items[] = {
    {"<control>Plus (+) button</control> zooms in."},
    {"<control>Minus (-) button</control> zooms out."},
    {"<control>Slash (/) button</control> goes back to the default zoom, which typically shows everything."},
};

NControlDescription NZoomer::GetDescription() const {
    return {"Zoomer", "Zoomer provides a simple way to zoom and to move the view. ", items};
}

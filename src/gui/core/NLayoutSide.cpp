#include "gui/core/NLayoutSide.h"

#include "gui/content/NLoadAttribute.h"
#include "gui/core/NControl.h"
#include "gui/core/NStyle.h"

/** A collapsed control has only its caption, which does not grow. */
static bool IsProportional(const NControl& control, NAxis axis) {
    return Along(control.placement.ratio, axis) > 0 && !(axis == NAxis::Y && control.IsCollapsed());
}

void NLayoutStrip::LoadControlAttributes(NControl& control, const NXMLItem& item) {
    NLoadAttribute(item, "space", control.placement.space);
}

NLayoutStrip::Sums NLayoutStrip::Collect(int extentAcross, Sizes sizes) const {
    Sums sums;
    for (NControl* control : GetControls()) {
        if (!control->IsVisible()) continue;
        const int ratio = Along(control->placement.ratio, along_);
        if (control->isPlastic) {
            const int inside = extentAcross - 2 * Along(control->GetLayoutBorder(), across_);
            const int extent = control->ComputePlasticSizeFramed(across_, inside);
            control->SetExtent(along_, extent);
            (ratio > 0 ? sums.plasticProportional : sums.plastic) += extent;
            sums.ratio += ratio;
        } else if (IsProportional(*control, along_)) {
            sums.ratio += ratio;
        } else {
            sums.fixed += control->GetLayoutExtent(along_, sizes);
        }
        sums.fixed += control->GetStyle().Scale(control->placement.space) + GetGap();
    }
    return sums;
}

int NLayoutStrip::GetNeedAcross(Sizes sizes) const {
    int need = 0;
    for (const NControl* control : GetControls())
        if (control->IsVisible()) need = std::max(need, control->GetLayoutExtent(across_, sizes));
    return need;
}

/** The proportional part is so large that each control gets at least what it needs. */
int NLayoutStrip::GetNeedAlong(int fixed, int ratio, Sizes sizes) const {
    int proportional = 0;
    for (const NControl* control : GetControls()) {
        if (!control->IsVisible() || control->isPlastic || !IsProportional(*control, along_)) continue;
        const int extent = control->GetLayoutExtent(along_, sizes);
        proportional = std::max(proportional, extent * ratio / Along(control->placement.ratio, along_));
    }
    return std::max(fixed + proportional - GetGap(), 0);
}

void NLayoutStrip::ArrangeStrip(const NRect& strip, int fixed, int ratio) const {
    const int gap = GetGap();
    int free = std::max(0, Along(strip, along_) - fixed + gap);
    NRect cell = strip;
    for (NControl* control : GetControls()) {
        if (!control->IsVisible()) continue;
        int extent = Along(control->GetSize(), along_);
        if (IsProportional(*control, along_)) {
            const int share = Along(control->placement.ratio, along_);
            extent = share * free / ratio;
            free -= extent;
            ratio -= share;
        }
        End(cell, along_) = Start(cell, along_) + extent - 1;
        control->PlaceInCell(cell);
        Start(cell, along_) += extent + control->GetStyle().Scale(control->placement.space) + gap;
    }
}

bool NLayoutStrip::HasVisibleControls() const {
    return std::ranges::any_of(GetControls(), &NControl::IsVisible);
}

bool NLayoutStrip::IsStretchable(NAxis axis) const {
    return std::ranges::any_of(GetControls(), [axis](const NControl* control) {
        return control->IsVisible() && Along(control->placement.ratio, axis) > 0 &&
               control->GetLayoutFlags().Has(axis);
    });
}

NLayoutSide::NLayoutSide(Side side)
    : NLayoutStrip(side == Side::Left || side == Side::Right ? NAxis::Y : NAxis::X),
      isAtEnd_(side == Side::Right || side == Side::Bottom) {}

/** A plastic control that has the side for itself, or null. It is as wide as its height asks for. */
NControl* NLayoutSide::GetSinglePlastic() const {
    if (GetControls().Count() != 1) return nullptr;
    NControl* const control = GetControls()[0];
    return control->isPlastic && control->IsVisible() ? control : nullptr;
}

void NLayoutSide::Measure(NLayoutNeeds& needs, Sizes sizes) {
    if (NControl* const control = GetSinglePlastic(); control && sizes == Minimal) {
        const int least = Along(control->GetParent()->GetScaledMinimalClientSize(), along_);
        control->SetMinimalExtent(across_, control->ComputePlasticSizeFramed(along_, least));
    }
    const int extent = GetNeedAcross(sizes);
    if (extent <= 0) return;
    const Sums sums = Collect(extent, sizes);

    const int gap = GetGap();
    Along(needs.taken, across_) += extent + gap;
    int& contentAcross = Along(needs.content, across_);
    contentAcross -= extent + gap;
    Along(isAtEnd_ ? needs.looseAfter : needs.looseBefore, across_) =
        std::max(0, std::min(gap, -contentAcross));
    Along(needs.looseBefore, along_) = Along(needs.looseAfter, along_) = 0;
    contentAcross = std::max(contentAcross, 0);
    int& contentAlong = Along(needs.content, along_);
    contentAlong = std::max(contentAlong, GetNeedAlong(sums.fixed + sums.plastic, sums.ratio, sizes));
}

NRect NLayoutSide::Arrange(NRect area) {
    if (NControl* const control = GetSinglePlastic()) {
        control->SetMinimalExtent(across_, control->ComputePlasticSizeFramed(along_, Along(area, along_)));
    }
    const int extent = GetNeedAcross(Current);
    if (extent <= 0) return area;
    const Sums sums = Collect(extent, Current);

    NRect strip = area;
    if (isAtEnd_) {
        Start(strip, across_) = End(area, across_) - extent + 1;
        End(area, across_) -= extent + GetGap();
    } else {
        End(strip, across_) = Start(area, across_) + extent - 1;
        Start(area, across_) += extent + GetGap();
    }
    ArrangeStrip(strip, sums.fixed + sums.plastic, sums.ratio);
    return area;
}

NStretch NLayoutSide::GetLayoutFlags() const {
    const bool isStretchable = IsStretchable(along_);
    return {.width = isStretchable && along_ == NAxis::X, .height = isStretchable && along_ == NAxis::Y};
}

void NLayoutClient::Measure(NLayoutNeeds& needs, Sizes sizes) {
    if (GetControls().IsEmpty()) return;
    needs.looseBefore = needs.looseAfter = {};
    if (!HasVisibleControls()) return;

    const int extent = GetNeedAcross(sizes);
    const Sums sums = Collect(extent, sizes);
    const int fixed = sums.fixed + sums.plastic + sums.plasticProportional;
    Along(needs.taken, across_) += extent + GetGap();
    int& contentAcross = Along(needs.content, across_);
    contentAcross = std::max(contentAcross - extent - GetGap(), 0);
    int& contentAlong = Along(needs.content, along_);
    contentAlong = std::max(contentAlong, GetNeedAlong(fixed, sums.ratio, sizes));
}

NRect NLayoutClient::Arrange(NRect area) {
    if (HasVisibleControls()) {
        const Sums sums = Collect(Along(area, across_), Current);
        ArrangeStrip(area, sums.fixed + sums.plastic, sums.ratio);
    }
    return {};
}

NStretch NLayoutClient::GetLayoutFlags() const {
    return {.width = IsStretchable(NAxis::X), .height = IsStretchable(NAxis::Y)};
}

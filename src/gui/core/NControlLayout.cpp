#include <cmath>

#include "gui/core/NStyle.h"
#include "gui/core/NWindow.h"

NSize NControl::GetLayoutBorder() const { return GetStyle().Scale(placement.border); }

/** Where something begins that is aligned in its cell. */
static int Align(NAlignedTo to, int cellStart, int cellEnd, int border, int extent) {
    switch (to) {
        case NAlignedTo::Middle:
            return cellStart + (cellEnd - cellStart - extent + 1) / 2;
        case NAlignedTo::End:
            return cellEnd - border - extent;
        case NAlignedTo::Start:
            break;
    }
    return cellStart + border;
}

void NControl::PlaceInCell(const NRect& cell) {
    const NSize size = GetSize();
    const NSize borders = GetLayoutBorder();
    for (const NAxis axis : NAxes) {
        const int border = Along(borders, axis);
        const int start = Start(cell, axis);
        const int end = End(cell, axis);
        const bool fillsCell = isPlastic || Along(placement.ratio, axis) != 0;
        const int extent = fillsCell ? end - start + 1 - 2 * border : Along(size, axis);
        const NAlignedTo alignment = fillsCell ? NAlignedTo::Start : Along(placement.alignment, axis);
        Along(position_, axis) = Align(alignment, start, end, border, extent);
        if (axis == NAxis::X || !isCollapsed_) Along(size_, axis) = extent;
    }
    UpdateWindowOrigin();
}

int NControl::GetLayoutExtent(NAxis axis, NLayout::Sizes sizes) const {
    const int borders = 2 * Along(GetLayoutBorder(), axis);
    const int minimal = Along(minimalSize_, axis);
    const int current = Along(GetSize(), axis);
    if (sizes == NLayout::Current) return (isPlastic ? minimal : current) + borders;
    if (axis == NAxis::Y && isCollapsed_) return borders;
    const bool keepsSize = !isPlastic && Along(placement.ratio, axis) == 0;
    return (keepsSize ? std::max(minimal, current) : minimal) + borders;
}

int NControl::ComputePlasticSize(NAxis, int) {
    throw NException("Service \"compute plastic control size\" is not implemented.", 1);
}

int NControl::ComputePlasticSizeFramed(NAxis axis, int extent) {
    const int across = ComputePlasticSize(axis, GetStyle().RemoveFrame(*this, axis, extent));
    return GetStyle().AddFrame(*this, Across(axis), across);
}

NStretch NControl::GetLayoutFlags() const {
    NStretch stretch;
    if (clientControl_ && clientControl_->isVisible_) stretch = clientControl_->GetLayoutFlags();
    for (const auto& layout : layouts_) stretch = stretch | layout->GetLayoutFlags();
    return stretch;
}

void NControl::LayoutChildren() {
    GetStyle().UpdateControlState(*this);  // what the style adds needs room, too
    hasStyleData_ = true;
    for (NControl* child : children_) child->LayoutChildren();
    const NSize needed = MeasureSize(NLayout::Minimal);
    if (autodetectsMinimalSize) minimalSize_ = needed;
    if (ratioFollowsMinimalSize) placement.ratio = minimalSize_;
    if (!hasStandardSize || isOverlay) return;

    if (!parent_) return window_.SurroundContents(needed);
    SetSize(hasExactSize ? needed : needed | size_);
}

void NControl::ComputeLayout() {
    const NSize needed = MeasureSize(NLayout::Current);
    SetSize(needed | size_);
    minimalSize_ = needed;
}

NSize NControl::MeasureSize(NLayout::Sizes sizes) {
    NLayoutNeeds needs;
    for (const auto& layout : layouts_) layout->Measure(needs, sizes);

    NSize& content = needs.content;
    content = content | GetScaledMinimalClientSize();
    const bool hasClient = clientControl_ && clientControl_->isVisible_;
    if (hasClient) content = MeasureClientControl(content, sizes);
    const bool hasFreeChildren = coversFreeChildren && MeasureFreeChildren(content);
    if (adaptsPlasticSize) {
        content = AdaptPlasticSize(content);
    } else {
        content = content | GetContentSize();
    }
    if (!hasClient && !hasFreeChildren) needs.taken = needs.taken - needs.looseBefore - needs.looseAfter;
    const NStyle& style = GetStyle();
    const NSize usual = hasStandardSize ? style.GetMinimalClientSize(*this) : NSize();
    return style.GetSizeForClient(*this, (needs.taken + content) | usual);
}

NSize NControl::GetScaledMinimalClientSize() const { return GetStyle().Scale(minimalClientSize); }

NSize NControl::MeasureClientControl(NSize content, NLayout::Sizes sizes) const {
    NControl& client = *clientControl_;
    const NSize border = client.GetLayoutBorder();
    const NSize minimal = client.minimalSize_;
    if (!client.isPlastic) {
        content = content | (sizes == NLayout::Minimal ? minimal : client.GetSize());
        return content + border + border;
    }
    // Either extent may be the one that the other follows from: the one that grows the area less.
    const auto with = [&](NAxis axis) {
        NSize size = content | minimal;
        const int across = client.ComputePlasticSizeFramed(axis, Along(size, axis));
        Along(size, Across(axis)) = std::max(Along(content, Across(axis)), across);
        return size;
    };
    const auto growth = [&](NSize size) { return size.width - content.width + size.height - content.height; };
    const NSize withHeight = with(NAxis::Y);
    const NSize withWidth = with(NAxis::X);
    return (growth(withHeight) < growth(withWidth) ? withHeight : withWidth) + border + border;
}

bool NControl::MeasureFreeChildren(NSize& content) const {
    bool hasAny = false;
    for (const NControl* child : children_) {
        if (!child->isVisible_ || child->isLayoutManaged_ || child->isOverlay) continue;
        const NSize size = child->GetSize();
        content = content | NSize{child->position_.x + size.width, child->position_.y + size.height};
        hasAny = true;
    }
    return hasAny;
}

/** Finds a size of plastic contents whose proportions are those of the screen, by bisection. */
NSize NControl::AdaptPlasticSize(NSize least) {
    const bool wasPlastic = std::exchange(isPlastic, true);
    const NRect screen = window_.GetWorkArea();
    const double proportion = plasticProportion * screen.Width() / screen.Height();
    const auto withWidth = [&](int width) { return NSize{width, ComputePlasticSize(NAxis::X, width)}; };
    const auto fitted = [&](int width) {
        const int height = ComputePlasticSize(NAxis::X, width);
        return NSize{ComputePlasticSize(NAxis::Y, height), height};
    };
    const auto distortion = [&](NSize size) {
        const double ratio = size.height * proportion / std::max(size.width, 1);
        return ratio < 1 ? 1 / ratio : ratio;
    };

    NSize narrow = withWidth(std::max(least.width, GetContentSize().width));
    NSize wide = fitted(GetStyle().RemoveFrame(*this, NAxis::X, screen.Width()));
    for (int step = 0; step < 4; ++step) {
        const double sum = narrow.height * proportion + wide.height * proportion;
        NSize middle = fitted(static_cast<int>(std::floor(sum + 0.5)) / 2);
        if (middle.width == narrow.width || middle.width == wide.width) {
            middle = fitted((narrow.width + wide.width) / 2);
        }
        (distortion(narrow) > distortion(wide) ? narrow : wide) = middle;
    }
    isPlastic = wasPlastic;
    return least | wide;
}

void NControl::AdaptSizes() {
    for (NControl* child : children_) child->AdaptSizes();
    if (adaptsSize) ComputeLayout();
}

void NControl::ApplyStandardSizes() {
    if (isLayoutManaged_ && hasStandardSize) size_ = GetStyle().GetDefaultSize(*this);
    for (NControl* child : children_) child->ApplyStandardSizes();
}

#include "gui/core/NLayoutCorner.h"

#include "gui/core/NControl.h"
#include "xml/NXMLItem.h"

void NLayoutCorner::AddControl(NControl& control, Target target) {
    switch (target) {
        case Target::Left:
            return left_.AddControl(control);
        case Target::Top:
            return top_.AddControl(control);
        case Target::Right:
            return right_.AddControl(control);
        case Target::Bottom:
            return bottom_.AddControl(control);
        default:
            break;
    }
    NControl*& corner = corners_[static_cast<int>(target)];
    if (corner) RemoveControl(*corner);
    AttachControl(control);
    control.placement.alignment = NAlignment::Center;
    corner = &control;
}

void NLayoutCorner::RemoveControl(NControl& control) {
    NLayout::RemoveControl(control);
    std::ranges::replace(corners_, &control, nullptr);
}

void NLayoutCorner::LoadControlAttributes(NControl& control, const NXMLItem& item) {
    const NString target = item.GetRequiredAttribute("target");
    const auto found = NEnumFromString<Target>(target);
    if (NString::CompareNoCase(ToString(found), target) != 0) {
        throw NException("Invalid target for corner layout.");
    }
    AddControl(control, found);
    if (found >= Target::Left) left_.LoadControlAttributes(control, item);
}

NLayoutCorner::Frame NLayoutCorner::MeasureFrame() {
    NLayoutNeeds left, top, right, bottom;
    left_.Measure(left, Minimal);
    top_.Measure(top, Minimal);
    right_.Measure(right, Minimal);
    bottom_.Measure(bottom, Minimal);

    const auto cornerSize = [&](Target corner) {
        const NControl* const control = corners_[static_cast<int>(corner)];
        return control ? control->GetMinimalSize() : NSize();
    };
    const NSize topLeft = cornerSize(Target::TopLeft);
    const NSize topRight = cornerSize(Target::TopRight);
    const NSize bottomLeft = cornerSize(Target::BottomLeft);
    const NSize bottomRight = cornerSize(Target::BottomRight);
    return {.before = {std::max({left.taken.width, topLeft.width, bottomLeft.width}),
                       std::max({top.taken.height, topLeft.height, topRight.height})},
            .after = {std::max({right.taken.width, topRight.width, bottomRight.width}),
                      std::max({bottom.taken.height, bottomLeft.height, bottomRight.height})},
            .content = left.content | top.content | right.content | bottom.content};
}

void NLayoutCorner::Measure(NLayoutNeeds& needs, Sizes) {
    const Frame frame = MeasureFrame();
    const auto has = [&](Target corner) { return corners_[static_cast<int>(corner)] != nullptr; };
    const int gapsAcross = std::max(has(Target::TopRight) + has(Target::BottomRight),
                                    has(Target::TopLeft) + has(Target::BottomLeft));
    const int gapsDown = std::max(has(Target::BottomLeft) + has(Target::BottomRight),
                                  has(Target::TopLeft) + has(Target::TopRight));
    const NSize taken = frame.before + frame.after + NSize{gapsAcross * GetGap(), gapsDown * GetGap()};
    needs.taken = needs.taken + taken;
    needs.content = (needs.content - taken) | frame.content;
    needs.looseBefore = needs.looseAfter = {};
}

NRect NLayoutCorner::Arrange(NRect area) {
    const auto [before, after, content] = MeasureFrame();
    const NRect inside = {area.left + before.width, area.top + before.height, area.right - after.width,
                          area.bottom - after.height};
    NRect left = {area.left, inside.top, inside.left - 1, inside.bottom};
    NRect top = {inside.left, area.top, inside.right, inside.top - 1};
    NRect right = {inside.right + 1, inside.top, area.right, inside.bottom};
    NRect bottom = {inside.left, inside.bottom + 1, inside.right, area.bottom};

    const int gap = GetGap();
    const auto place = [&](Target target, const NRect& cell, int& edgeOfRow, int& edgeOfColumn,
                           NPoint inwards) {
        NControl* const control = corners_[static_cast<int>(target)];
        if (!control) return;
        control->PlaceInCell(cell);
        edgeOfRow += gap * inwards.x;
        edgeOfColumn += gap * inwards.y;
    };
    place(Target::TopLeft, {area.left, area.top, inside.left - 1, inside.top - 1}, top.left, left.top,
          {1, 1});
    place(Target::TopRight, {inside.right + 1, area.top, area.right, inside.top - 1}, top.right, right.top,
          {-1, 1});
    place(Target::BottomLeft, {area.left, inside.bottom + 1, inside.left - 1, area.bottom}, bottom.left,
          left.bottom, {1, -1});
    place(Target::BottomRight, {inside.right + 1, inside.bottom + 1, area.right, area.bottom}, bottom.right,
          right.bottom, {-1, -1});

    left_.Arrange(left);
    top_.Arrange(top);
    right_.Arrange(right);
    bottom_.Arrange(bottom);
    const auto withGap = [gap](int extent) { return extent > 0 ? extent + gap : 0; };
    return {area.left + withGap(before.width), area.top + withGap(before.height),
            area.right - withGap(after.width), area.bottom - withGap(after.height)};
}

NStretch NLayoutCorner::GetLayoutFlags() const {
    return left_.GetLayoutFlags() | top_.GetLayoutFlags() | right_.GetLayoutFlags() |
           bottom_.GetLayoutFlags();
}

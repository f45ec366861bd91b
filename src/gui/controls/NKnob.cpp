#include "gui/controls/NKnob.h"

#include "gui/draw/NDrawer.h"

NKnob::NKnob(NControl& parent, NString name, NObjectHolder<NValue> value)
    : NRotator(parent, std::move(name), NControlType::Knob, std::move(value)) {}

void NKnob::SetCaption(NContentDataRef caption) {
    caption.Edit([](NContentData& data) {
        data.textAlignment = NTextAlignment::Center | NTextAlignment::Middle | NTextAlignment::SingleLine;
        if (data.textColor == NStdColor::Text) data.textColor = NStdColor::Shape;
    });
    caption_ = std::move(caption);
    Invalidate();
}

NSize NKnob::GetContentSize() {
    NDrawer drawer = GetMeasuringDrawer();
    const NSize half = GetContent()->CalcSizeWithBorders(drawer) | caption_->CalcSizeWithBorders(drawer);
    return {half.width, 2 * half.height};
}

void NKnob::PaintContent(NDrawer& drawer) {
    NRect upper = GetClientRectangle();
    NRect lower = upper;
    upper.bottom = lower.top = upper.Center().y;
    caption_->Draw(drawer, upper);
    GetContent()->Draw(drawer, lower);
}

/** The dial is a square at the left. */
bool NKnob::IsOnText(NPoint position) const {
    return position.x > GetSize().height && GetClientRectangle().Contains(position);
}

#include "gui/controls/NSelector.h"

#include "gui/content/NLoadAttribute.h"
#include "gui/core/NStyle.h"
#include "gui/draw/NDrawer.h"
#include "values/NValue.h"

NSelector::NSelector(NControl& parent, NString name, NObjectHolder<NValue> value)
    : NControl(parent, std::move(name)) {
    followsMouse = true;
    usesArrows = true;
    SetControlType(NControlType::NoBackground);
    SetValue(std::move(value));
}

void NSelector::SetValue(NObjectHolder<NValue> value) {
    items_.Clear();
    value_ = std::move(value);
    if (const NValue* steps = value_.Get()) {
        for (int i = 0; i < steps->GetStepCount(); ++i) AddItem(steps->GetStepText(i));
        selected_.Set(steps->GetStep());
    }
    UpdateLayout();
}

void NSelector::AddItem(NContentDataRef content) {
    content.Edit([](NContentData& data) {
        data.alignment = NAlignment::Center;
        if (data.textColor == NStdColor::Text) data.textColor = NStdColor::Shape;
    });
    items_.Add(std::move(content));
}

void NSelector::BindSelected(NValueStorage<int> index) {
    selected_ = index;
    SetSelected(GetSelected());
    Invalidate();
}

void NSelector::SetSelected(int index) {
    selected_.Set(std::clamp(index, 0, std::max(items_.Count() - 1, 0)));
    if (value_.Get()) value_.Get()->SetStep(GetSelected());
    Invalidate();
}

void NSelector::Actualise() {
    if (value_.Get()) selected_.Set(value_.Get()->GetStep());
    Invalidate();
}

void NSelector::UpdateVisibleRectangle() {
    Actualise();
    NControl::UpdateVisibleRectangle();
}

NSize NSelector::GetContentSize() {
    NDrawer drawer = GetMeasuringDrawer();
    NSize size;
    for (const NContentDataRef& item : items_) size = size | item->CalcSizeWithBorders(drawer);
    size = size + GetStyle().Scale(NSize{2, 2});
    Along(size, GetAxis()) *= items_.Count();
    return size;
}

/** What cannot be shared evenly goes to the last ones. */
NRect NSelector::GetItemRectangle(int index) const {
    const NAxis axis = GetAxis();
    NRect rectangle = GetClientRectangle();
    int start = Start(rectangle, axis);
    int end = start - 1;
    for (int i = 0; i <= index; ++i) {
        start = end + 1;
        end += (End(rectangle, axis) - end) / (items_.Count() - i);
    }
    Start(rectangle, axis) = start;
    End(rectangle, axis) = end;
    return rectangle;
}

/** -1 where there is none. The position is that in the window. */
int NSelector::FindItem(NPoint position) const {
    for (int i = 0; i < items_.Count(); ++i)
        if (GetItemRectangle(i).Contains(position - GetWindowOrigin())) return i;
    return -1;
}

bool NSelector::ProcessEvent(const NSystemEvent& event) {
    if (event.IsKeyDown(NKey::Left) || event.IsKeyDown(NKey::Right)) {
        Select(event.key == NKey::Left ? GetSelected() - 1 : GetSelected() + 1);
        return true;
    }
    switch (event.type) {
        case NSystemEvent::LeftDown:
            Select(FindItem(event.position));
            return true;
        case NSystemEvent::MouseMove:
            SetHovered(FindItem(event.position));
            return true;
        case NSystemEvent::MouseLeave:
            SetHovered(-1);
            return true;
        default:
            return NControl::ProcessEvent(event);
    }
}

/** The user's choice, which may be none of the items. */
void NSelector::Select(int index) {
    if (index < 0 || index >= items_.Count() || index == GetSelected()) return;
    SetSelected(index);
    PostNotify();
}

void NSelector::SetHovered(int index) {
    if (index == hovered_) return;
    hovered_ = index;
    Invalidate();
}

/** On a ground of its own colour it would be hard to read. */
static void BrightenText(NContentDataRef& item) {
    item.Edit([](NContentData& data) {
        if (data.textColor == NStdColor::Shape) data.textColor = NStdColor::Text;
    });
}

void NSelector::PaintContent(NDrawer& drawer) {
    const NColor color = drawer.GetStdColor(NStdColor::Shape);
    const bool isFocused = drawer.GetState() & NControlState::Focused;
    if (isTinted || isFocused) drawer.FillRectangle(GetClientRectangle(), color.Faded(15));

    for (int i = 0; i < items_.Count(); ++i) {
        const NRect cell = GetItemRectangle(i);
        NContentDataRef item = items_[i];
        const bool isSelected = i == GetSelected();
        if (hasShadedSelection) {
            if (isSelected) drawer.FillRectangleShaded(cell, color, 40);
            isInverted = isSelected;
        } else if (isSelected) {
            drawer.FillRectangle(cell, color.Faded(90));
            BrightenText(item);
        } else if (i == hovered_) {
            drawer.FillRectangle(cell, color.Faded(30));
        }
        item->Draw(drawer, cell);
        isInverted = false;
    }
}

bool NSelector::SaveState(NXMLItem& item) {
    NControl::SaveState(item);
    item.SetAttribute("selected", GetSelected());
    return true;
}

void NSelector::LoadState(const NXMLItem& item) {
    NControl::LoadState(item);
    int selected = GetSelected();
    if (NLoadAttribute(item, "selected", selected)) SetSelected(selected);
}

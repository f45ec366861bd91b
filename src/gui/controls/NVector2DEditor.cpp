#include "gui/controls/NVector2DEditor.h"

#include <cmath>

#include "core/NPairText.h"
#include "gui/content/NLoadAttribute.h"
#include "gui/core/NStyle.h"
#include "gui/draw/NDrawer.h"

NVector2DEditor::NVector2DEditor(NControl& parent, NString name) : NControl(parent, std::move(name)) {
    placement.ratio = {0, 0};
}

NSize NVector2DEditor::GetContentSize() { return GetStyle().Scale(NSize{64, 64}); }

void NVector2DEditor::SetVector(NPointF vector) {
    const double length = std::hypot(vector.x, vector.y);
    if (length > 0) vector = {vector.x / length, vector.y / length};
    if (vector == GetVector()) return;
    *vector_ = vector;
    Invalidate();
}

void NVector2DEditor::BindVector(NPointF* variable) {
    vector_ = variable ? variable : &own_;
    SetVector(GetVector());
    Invalidate();
}

bool NVector2DEditor::ProcessEvent(const NSystemEvent& event) {
    const bool isDrag = event.type == NSystemEvent::MouseMove && IsPressed(0);
    if (event.type != NSystemEvent::LeftDown && !isDrag) return NControl::ProcessEvent(event);
    PointTo(event.position - GetWindowOrigin());
    return true;
}

void NVector2DEditor::PointTo(NPoint position) {
    const NPoint way = position - GetClientRectangle().Center();
    SetVector({double(way.x), double(isUpwards ? -way.y : way.y)});
    PostNotify();
}

void NVector2DEditor::PaintContent(NDrawer& drawer) {
    const NPoint center = GetClientRectangle().Center();
    const NRect& area = GetClientRectangle();
    const int radius = std::min(area.Width(), area.Height()) / 2;
    const NColor color = drawer.GetStdColor(NStdColor::Shape);
    drawer.FillCircle(center, drawer.Scale(3), color.Faded(120));
    drawer.Circle(center, radius, color.Faded(120));

    const auto [x, y] = GetVector();
    const NPoint way = {static_cast<int>(radius * x), static_cast<int>(radius * (isUpwards ? -y : y))};
    drawer.MoveTo(center);
    drawer.LineTo(center + way, color);
}

void NVector2DEditor::LoadFromXML(const NXMLItem& item) {
    NControl::LoadFromXML(item);
    const NString* const text = item.FindAttribute("value");
    if (!text) return;
    const auto [x, y] = NPairFromString<double>(*text);
    SetVector({x, y});
}

bool NVector2DEditor::SaveState(NXMLItem& item) {
    NControl::SaveState(item);
    item.SetAttribute("x", GetVector().x);
    item.SetAttribute("y", GetVector().y);
    return true;
}

void NVector2DEditor::LoadState(const NXMLItem& item) {
    NControl::LoadState(item);
    NPointF vector = GetVector();
    NLoadAttribute(item, "x", vector.x);
    NLoadAttribute(item, "y", vector.y);
    SetVector(vector);
}

static constexpr NControlDescription::Item items[] = {
    {"<control>Click or drag with the left mouse button</control> to set the direction of the vector."},
};

NControlDescription NVector2DEditor::GetDescription() const {
    return {"Vector editor", "Vector editor is a simple control for a 2D vector.", items};
}

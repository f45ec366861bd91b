#include "gui/graphs/NGraphEditor.h"

#include "core/NFormat.h"
#include "core/NTranslate.h"
#include "gui/controls/NZoomer.h"
#include "gui/core/NLayoutCorner.h"
#include "gui/core/NStyle.h"
#include "xml/NXMLItem.h"

NGraphEditor::NGraphEditor(NControl& parent, NString name)
    : NControl(parent, std::move(name)),
      zoomerX_(Add<NZoomer>("ZoomerX", NAxis::X)),
      zoomerY_(Add<NZoomer>("ZoomerY", NAxis::Y)) {
    usesArrows = true;
    SetControlType(NControlType::Control);
    ClearSize();
    auto& frame = AddLayout<NLayoutCorner>();
    frame.AddControl(zoomerX_, NLayoutCorner::Target::Bottom);
    frame.AddControl(zoomerY_, NLayoutCorner::Target::Right);
    for (NZoomer* zoomer : {&zoomerX_, &zoomerY_}) {
        constexpr double smallestPart = 1e-8;
        zoomer->SetMinimalSize(smallestPart);
        zoomer->OnNotify.Connect<&NGraphEditor::Invalidate>(this);
    }
}

NGraphEditor::~NGraphEditor() {
    EndDrag();
    for (NGraph* graph : graphs_) graph->editor_ = nullptr;
}

void NGraphEditor::AddGraph(NGraph& graph) {
    if (graph.editor_) graph.editor_->RemoveGraph(graph);
    graph.editor_ = this;
    graphs_.push_back(&graph);
    if (graph.isLive && !liveLayer_) AddLiveLayer();
    Invalidate();
}

void NGraphEditor::RemoveGraph(NGraph& graph) {
    if (draggedGraph_ == &graph) EndDrag();
    std::erase(graphs_, &graph);
    graph.editor_ = nullptr;
    Invalidate();
}

void NGraphEditor::SetRange(const NGraphRange& range) {
    horizontal.first = range.first.x;
    horizontal.last = range.last.x;
    vertical.first = range.first.y;
    vertical.last = range.last.y;
    Invalidate();
}

void NGraphEditor::SetZoomable(bool canZoomX, bool canZoomY) {
    usesArrows = canZoomX || canZoomY;
    zoomerX_.NControl::SetVisible(canZoomX);
    zoomerY_.NControl::SetVisible(canZoomY);
}

bool NGraphEditor::CanZoom() const { return zoomerX_.IsVisible() && zoomerY_.IsVisible(); }

/** The vertical zoomer counts from the top. */
NAxisRenderer::View NGraphEditor::GetView(NAxis axis) const {
    const auto& [start, size] = (axis == NAxis::X ? zoomerX_ : zoomerY_).GetVisible();
    if (axis == NAxis::X) return {start, start + size};
    return {1 - start - size, 1 - start};
}

NGraphEditor::Margins NGraphEditor::GetMargins() const {
    constexpr int edge = 5, labelWidth = 41, labelHeight = 17;
    const NStyle& style = GetStyle();
    return {{vertical.hasLabels ? style.ScaleForText(labelWidth) : style.ScaleX(edge), style.ScaleY(edge)},
            {verticalRight ? style.ScaleForText(labelWidth) : style.ScaleX(edge),
             style.ScaleY(horizontal.hasLabels ? labelHeight : edge)}};
}

NRect NGraphEditor::GetArea() const {
    const auto [before, after] = GetMargins();
    const NRect& client = GetClientRectangle();
    return {client.left + before.width, client.top + before.height, client.right - after.width,
            client.bottom - after.height};
}

NSize NGraphEditor::GetContentSize() {
    const auto [before, after] = GetMargins();
    return before + after + GetStyle().Scale(NSize{60, 30});
}

NGraphMapping NGraphEditor::GetMapping(const NGraphRange& range) const {
    const auto [left, right] = GetView(NAxis::X);
    const auto [bottom, top] = GetView(NAxis::Y);
    const auto& [first, last] = range;
    return {{{std::lerp(first.x, last.x, left), std::lerp(first.y, last.y, bottom)},
             {std::lerp(first.x, last.x, right), std::lerp(first.y, last.y, top)}},
            GetArea()};
}

double NGraphEditor::SnapToGrid(NAxis axis, double place) const {
    const std::vector<double>& lines = gridPlaces_[static_cast<int>(axis)];
    if (lines.empty()) return place;
    double nearest = place < 0.5 ? 0 : 1;
    for (const double line : lines)
        if (std::abs(line - place) < std::abs(nearest - place)) nearest = line;
    return nearest;
}

NControlDescription NGraphEditor::GetDescription() const {
    enum { ZoomsOneWay = 1, ZoomsBothWays = 2 };
    static constexpr NControlDescription::Item items[] = {
        {"<control>Zoomers</control> below and on the right control the zoom and the position of the view.",
         ZoomsOneWay},
        {"<control>Mouse wheel</control> zooms in or out. Alternatively, a double-click with <control>Alt + "
         "right button</control> zooms in, and one with <control>Alt + left button</control> zooms out. In "
         "windows of their own, the <control>numbers 0 to 9</control> choose a zoom level.",
         ZoomsBothWays},
        {"<control>Drag a rectangle with the left mouse button while holding Alt</control> to zoom into it.",
         ZoomsBothWays},
        {"<control>Drag with the left mouse button while holding Alt and Ctrl</control> to scroll the view, "
         "unless all of it is visible.",
         ZoomsBothWays}};
    const bool zoomsOneWay = zoomerX_.IsVisible() || zoomerY_.IsVisible();
    return {.title = "Graph editor",
            .summary = "Graph editor shows one or more graphs and lets you edit them.",
            .items = items,
            .flags = (zoomsOneWay ? ZoomsOneWay : 0) | (CanZoom() ? ZoomsBothWays : 0)};
}

void NGraphEditor::SaveHelpInfo(NXMLItem& item) {
    NControl::SaveHelpInfo(item);
    for (const NGraph* graph : graphs_)
        for (const NString& text : graph->GetHelpItems())
            item.AddSubItem("controlitem").text = NTranslate(text);
}

static NString GetStateName(std::size_t index) { return NFormatText("graph{0}", index); }

bool NGraphEditor::SaveState(NXMLItem& item) {
    bool hasState = NControl::SaveState(item);
    for (std::size_t index = 0; index < graphs_.size(); ++index) {
        NXMLItem& graphItem = item.GetOrAddSubItem(GetStateName(index));
        if (graphs_[index]->SaveState(graphItem)) {
            hasState = true;
        } else {
            item.DeleteSubItem(graphItem);
        }
    }
    return hasState;
}

void NGraphEditor::LoadState(const NXMLItem& item) {
    NControl::LoadState(item);
    for (std::size_t index = 0; index < graphs_.size(); ++index)
        if (const NXMLItem* graphItem = item.FindSubItem(GetStateName(index)))
            graphs_[index]->LoadState(*graphItem);
    Invalidate();
}

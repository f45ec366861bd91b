#include "gui/graphs/NGraph.h"

#include "gui/draw/NDrawer.h"
#include "gui/graphs/NGraphEditor.h"

NGraph::~NGraph() {
    if (editor_) editor_->RemoveGraph(*this);
}

NColor NGraph::GetColor(const NDrawer& drawer) const {
    const NColor full = ownColor.value_or(drawer.GetStdColor(color));
    return full.Faded(static_cast<int>(255 * std::clamp(opacity, 0.0, 1.0)));
}

NGraphMapping NGraph::GetMapping() const { return editor_->GetMapping(GetRange()); }

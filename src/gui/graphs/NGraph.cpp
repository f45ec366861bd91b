#include "gui/graphs/NGraph.h"

#include "gui/draw/NDrawer.h"
#include "gui/graphs/NGraphEditor.h"

NGraph::~NGraph() {
    if (editor_) editor_->RemoveGraph(*this);
}

NColor NGraph::GetColor(const NDrawer& drawer) const {
    const NColor full = ownColor.value_or(drawer.GetStdColor(color));
    return full.WithAlpha(static_cast<std::uint8_t>(std::clamp(full.alpha * opacity, 1.0, 255.0)));
}

NGraphMapping NGraph::GetMapping() const { return editor_->GetMapping(GetRange()); }

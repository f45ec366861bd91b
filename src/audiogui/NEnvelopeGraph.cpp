#include "audiogui/NEnvelopeGraph.h"

#include <algorithm>

#include "gui/graphs/NGraphEditor.h"

void NEnvelopeGraph::SetSource(const Source& source) { source_.emplace(source); }

void NEnvelopeGraph::ClearSource() { source_.reset(); }

NEnvelope NEnvelopeGraph::GetEnvelope() const { return source_ ? source_->Read() : NEnvelope(); }

NGraphRange NEnvelopeGraph::GetRange() const {
    const NEnvelope envelope = GetEnvelope();
    return {{envelope.minX, envelope.minY}, {envelope.maxX, envelope.maxY}};
}

void NEnvelopeGraph::Paint(NDrawer&) {}

bool NEnvelopeGraph::Replace(NEnvelope& seen, NEnvelope changed) {
    if (!source_) return false;
    bool isReplaced = false;
    source_->Edit([&](NEnvelope& envelope) {
        if (envelope != seen) return;
        envelope = changed;
        isReplaced = true;
    });
    if (!isReplaced) return false;
    seen = std::move(changed);
    GetEditor().Invalidate();
    GetEditor().PostNotify();
    return true;
}

/** Where points are once the envelope has been brought in order. */
static std::vector<int> FollowPoints(NEnvelope envelope, std::span<const int> indices) {
    constexpr auto mark = NEnvelope::ControlPoint::IsSelected;  // any flag that doesn't count for the order
    for (NEnvelope::ControlPoint& point : envelope.points) point.Set(mark, false);
    for (const int index : indices) envelope.points[index].Set(mark, true);
    envelope.ClampPoints();
    std::vector<int> found;
    for (int index = 0; index < std::ssize(envelope.points); ++index)
        if (envelope.points[index].Has(mark)) found.push_back(index);
    return found;
}

bool NEnvelopeGraph::Edit(Targets& targets, const Change& change) {
    NEnvelope changed = targets.envelope;
    change(changed, targets.indices);
    const bool hasSamePoints = changed.points.size() == targets.envelope.points.size();
    std::vector<int> indices;
    if (hasSamePoints) indices = FollowPoints(changed, targets.indices);
    changed.ClampPoints();
    if (!Replace(targets.envelope, std::move(changed))) return false;
    targets.indices = std::move(indices);
    return true;
}

bool NEnvelopeGraph::EditPoints(Targets& targets, const std::function<void(ControlPoint&)>& change) {
    return Edit(targets, [&](NEnvelope& envelope, std::span<const int> indices) {
        for (const int index : indices) change(envelope.points[index]);
    });
}

void NEnvelopeGraph::InsertPoint(NPoint position) {
    NEnvelope envelope = GetEnvelope();
    if (std::ssize(envelope.points) >= mostPoints) return;
    const auto [x, y] = GetMapping().ToValue(position);
    NEnvelope changed = envelope;
    changed.points.push_back({.x = x, .y = y});
    changed.ClampPoints();
    Replace(envelope, std::move(changed));
}

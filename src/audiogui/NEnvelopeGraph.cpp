#include "audiogui/NEnvelopeGraph.h"

#include "gui/graphs/NScales.h"
#include "xml/NXMLItem.h"

using ControlPoint = NEnvelope::ControlPoint;

NEnvelopeGraph::NEnvelopeGraph() {
    ClearSource();
    onMenuRequest_.Connect<&NEnvelopeGraph::ShowMenu>(this);
}

void NEnvelopeGraph::SetSource(const Source& source) {
    drag_.reset();
    source_.emplace(source);
}

void NEnvelopeGraph::ClearSource() {
    ownEnvelope_ = {};
    SetSource({ownEnvelope_, ownLock_});
}

NGraphRange NEnvelopeGraph::GetRange() const {
    const NEnvelope envelope = GetEnvelope();
    return {{envelope.minX, envelope.minY}, {envelope.maxX, envelope.maxY}};
}

/** An envelope with a grid of its own has lines that are numbered from 1, from one end to the other. */
const NAxisRenderer* NEnvelopeGraph::GetScale(NAxis axis) const {
    const NEnvelope envelope = GetEnvelope();
    const int units = axis == NAxis::X ? envelope.unitsX : envelope.unitsY;
    if (!NEnvelope::HasOwnGrid(units)) return nullptr;
    NAxisRenderer& scale = ownScales_[static_cast<int>(axis)];
    if (std::ssize(scale.marks) != units) scale = NIntegerScale(1, units, 1);
    scale.hasGridLines = true;
    return &scale;
}

bool NEnvelopeGraph::SaveState(NXMLItem& item) const {
    GetEnvelope().Store(NSaveTo(item));
    return true;
}

/** Reads it before the envelope is locked, since sound may wait for that. */
void NEnvelopeGraph::LoadState(const NXMLItem& item) {
    NXMLItem state = item;
    NEnvelope loaded = source_->Read();
    loaded.Store(NLoadFrom(state));
    source_->Edit([&](NEnvelope& envelope) { std::swap(envelope, loaded); });
}

// Changes

/** Swaps them, so that the lock is held for a moment only. */
static bool Exchange(NEnvelope& current, const NEnvelope& seen, NEnvelope& changed) {
    if (current != seen) return false;
    std::swap(current, changed);
    return true;
}

bool NEnvelopeGraph::Replace(NEnvelope& seen, NEnvelope changed) {
    if (changed == seen) return GetEnvelope() == seen;  // nobody needs to hear of it
    NEnvelope next = changed;
    bool isReplaced = false;
    source_->Edit([&](NEnvelope& current) { isReplaced = Exchange(current, seen, next); });
    if (!isReplaced) return false;
    seen = std::move(changed);
    GetEditor().Invalidate();
    GetEditor().PostNotify();
    return true;
}

bool NEnvelopeGraph::ReplaceSelection(NEnvelope& seen, NEnvelope changed) {
    NEnvelope next = changed;
    {
        const NScopedLock guard(source_->lock);
        if (!Exchange(source_->object, seen, next)) return false;
    }
    seen = std::move(changed);
    GetEditor().Invalidate();
    return true;
}

/** Where points are once the envelope has been brought in order. */
static std::vector<int> FollowPoints(NEnvelope envelope, std::span<const int> indices) {
    constexpr auto mark = ControlPoint::IsSelected;  // any flag that doesn't count for the order
    for (ControlPoint& point : envelope.points) point.Set(mark, false);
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
    AddPoint(envelope, position);
}

/** Returns its index, or -1 when there are as many points as may be. */
int NEnvelopeGraph::AddPoint(NEnvelope& seen, NPoint position) {
    if (std::ssize(seen.points) >= mostPoints) return -1;
    const Layout layout(seen, GetEditor());
    NEnvelope changed = seen;
    const int index = changed.Insert(layout.Snap(layout.mapping.ToValue(position)));
    changed.ClampPoints();
    return Replace(seen, std::move(changed)) ? index : -1;
}

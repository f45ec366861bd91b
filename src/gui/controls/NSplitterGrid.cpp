#include "gui/controls/NSplitterGrid.h"

#include "gui/core/NControl.h"
#include "gui/core/NStyle.h"

void NSplitterGrid::SetSize(int columnCount, int rowCount) {
    columns_.resize(std::max(columnCount, 0));
    rows_.resize(std::max(rowCount, 0));
    for (const Cell& cell : std::vector(cells_))
        if (cell.place.x >= columnCount || cell.place.y >= rowCount) RemoveControl(*cell.control);
}

void NSplitterGrid::SetCell(NPoint cell, NControl* control) {
    const auto before = std::ranges::find(cells_, cell, &Cell::place);
    if (before != cells_.end()) RemoveControl(*before->control);
    if (!control) return;
    for (const NAxis axis : NAxes)
        Tracks(axis).at(Along(cell, axis)).size = Along(control->placement.ratio, axis);
    AttachControl(*control);
    cells_.push_back({cell, control});
}

void NSplitterGrid::RemoveControl(NControl& control) {
    NLayout::RemoveControl(control);
    std::erase_if(cells_, [&](const Cell& cell) { return cell.control == &control; });
}

std::vector<double> NSplitterGrid::GetSizes(NAxis axis) const {
    std::vector<double> sizes;
    for (const Track& track : Tracks(axis)) sizes.push_back(track.size);
    return sizes;
}

void NSplitterGrid::SetSizes(NAxis axis, const std::vector<double>& sizes) {
    for (std::size_t i = 0; i < sizes.size(); ++i) Tracks(axis).at(i).size = sizes[i];
}

int NSplitterGrid::GetThickness(NAxis axis) const {
    return splitter_.GetStyle().GetMetric(axis == NAxis::X ? NStdMetric::VSplitterSize
                                                           : NStdMetric::HSplitterSize);
}

int NSplitterGrid::GetTrackStart(NAxis axis, int index) const {
    int start = Start(area_, axis);
    for (int i = 0; i < index; ++i) start += static_cast<int>(Tracks(axis)[i].size) + GetThickness(axis);
    return start;
}

NRect NSplitterGrid::GetSeparator(NAxis axis, int index) const {
    NRect separator = area_;
    End(separator, axis) = GetTrackStart(axis, index + 1) - 1;
    Start(separator, axis) = End(separator, axis) - GetThickness(axis) + 1;
    return separator;
}

int NSplitterGrid::FindSeparator(NAxis axis, NPoint position) const {
    for (int i = 0; i < GetSeparatorCount(axis); ++i)
        if (GetSeparator(axis, i).Contains(position)) return i;
    return -1;
}

void NSplitterGrid::MoveSeparator(NAxis axis, int index, int start) {
    Track& before = Tracks(axis).at(index);
    Track& after = Tracks(axis).at(index + 1);
    const double sum = before.size + after.size;
    const double wanted = start - GetTrackStart(axis, index);
    before.size = std::max<double>(std::min(wanted, sum - after.minimal), before.minimal);
    after.size = sum - before.size;
}

void NSplitterGrid::MeasureTracks(NAxis axis, Sizes sizes) {
    for (Track& track : Tracks(axis)) track.minimal = 1;
    for (const auto& [place, control] : cells_) {
        if (!control->IsVisible()) continue;
        int& minimal = Tracks(axis)[Along(place, axis)].minimal;
        const int lostInRounding = 1;
        minimal = std::max(minimal, control->GetLayoutExtent(axis, sizes) + lostInRounding);
    }
}

void NSplitterGrid::Measure(NLayoutNeeds& needs, Sizes sizes) {
    NSize size;
    for (const NAxis axis : NAxes) {
        MeasureTracks(axis, sizes);
        Along(size, axis) = GetSeparatorCount(axis) * GetThickness(axis);
        for (const Track& track : Tracks(axis)) Along(size, axis) += track.minimal;
    }
    needs.content = needs.content | size;
    needs.looseBefore = needs.looseAfter = {};
}

/** Columns or rows that have too little room take it from the others, if these have enough. */
void NSplitterGrid::ShareRoom(NAxis axis) {
    std::vector<Track>& tracks = Tracks(axis);
    const int room = Along(area_, axis) - GetSeparatorCount(axis) * GetThickness(axis);
    double total = 0;
    for (const Track& track : tracks) total += std::max(track.size, 1.0);
    double missing = 0;
    double spare = 0;
    for (Track& track : tracks) {
        track.size = std::max(std::max(track.size, 1.0) / total * room, 1.0);
        const double rest = track.size - track.minimal;
        (rest < 0 ? missing : spare) += std::abs(rest);
    }
    if (spare < missing) return;
    for (Track& track : tracks) {
        const double given = std::min(track.size - track.minimal, missing);
        track.size -= given;
        if (given > 0) missing -= given;
    }
}

NRect NSplitterGrid::Arrange(NRect area) {
    area_ = area;
    for (const NAxis axis : NAxes) {
        MeasureTracks(axis, Minimal);
        ShareRoom(axis);
    }
    for (const auto& [place, control] : cells_) {
        NRect cell = area;
        for (const NAxis axis : NAxes) {
            const int index = Along(place, axis);
            Start(cell, axis) = GetTrackStart(axis, index);
            const bool isLast = index == GetSeparatorCount(axis);
            if (!isLast) End(cell, axis) = Start(GetSeparator(axis, index), axis) - 1;
        }
        control->PlaceInCell(cell);
    }
    return {};
}

NStretch NSplitterGrid::GetLayoutFlags() const {
    NStretch stretch;
    for (const auto& [place, control] : cells_) {
        const NSize ratio = control->placement.ratio;
        if (control->IsVisible()) stretch = stretch | NStretch{ratio.width > 0, ratio.height > 0};
    }
    return stretch;
}

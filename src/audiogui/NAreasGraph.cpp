#include "audiogui/NAreasGraph.h"

#include <climits>

#include "audiogui/NEqualizerResponseGraph.h"
#include "core/NRound.h"
#include "gui/draw/NDrawer.h"
#include "gui/graphs/NGraphEditor.h"

/** Files may hold anything: no number of rows or pixels is larger than a screen. */
static int ReadCount(const NXMLItem& item, const NString& name, const NString& byDefault) {
    constexpr std::int64_t most = 1000;
    return static_cast<int>(
        std::clamp<std::int64_t>(item.GetAttribute(name, byDefault).ToInteger(), 0, most));
}

/** Leaves out areas that are off. */
std::vector<NAreasGraph::Area> NAreasGraph::Read(const NXMLItem& settings) {
    std::vector<Area> areas;
    for (const NXMLItem& item : settings.SubItems("Item")) {
        const auto getLimit = [&item](const NString& name, double byDefault) {
            const NXMLItem* limit = item.FindSubItem(name);
            return limit ? limit->GetAttribute("value").ToDouble() : byDefault;
        };
        if (ReadCount(item, "Enabled", "1") == 0) continue;
        areas.push_back({item.GetAttribute("Name"), getLimit("Min", NLog10Of20),
                         getLimit("Max", NLog10Of20000), NColor::FromString(item.GetAttribute("Color")),
                         ReadCount(item, "Row", "0"), ReadCount(item, "Height", "1")});
    }
    return areas;
}

void NAreasGraph::Paint(NDrawer& drawer) {
    const NXMLItem settings = source_.Read(&NEqualizer::areas);
    const std::vector<Area> areas = Read(settings);
    if (areas.empty()) return;

    const auto isOn = [&](const NString& name) { return settings.GetAttribute(name).ToInteger() != 0; };
    const bool fillsGraph = isOn("MaximizeRows"), isInverted = isOn("InvertRows"),
               isFromTop = isOn("FromTop");
    const int alpha =
        static_cast<int>(255 * std::clamp(settings.GetAttribute("Alpha", "0.5").ToDouble(), 0.0, 1.0));
    const auto [lowest, end] = GetRows(areas);
    const NRect all = GetEditor().GetArea();
    const double rowHeight = fillsGraph ? (all.Height() - 1.0) / std::max(end - lowest, 1)
                                        : drawer.ScaleY(ReadCount(settings, "RowHeight", "20"));

    drawer.SetClipRect(drawer.GetClipRect() & all);
    const NGraphMapping mapping = GetEditor().GetMapping(NEqualizerResponseGraph::range);
    for (const Area& area : areas) {
        int row = isInverted ? lowest + end - area.row - area.rowCount : area.row;
        if (fillsGraph) row -= lowest;
        const int from = static_cast<int>(NRound(row * rowHeight));
        const int to = static_cast<int>(NRound((row + area.rowCount) * rowHeight));
        const auto [left, right] = std::minmax(
            {mapping.ToNearestPixel({area.first, 0}).x, mapping.ToNearestPixel({area.last, 0}).x});
        const NRect bar = isFromTop ? NRect{left, all.top + from, right, all.top + to}
                                    : NRect{left, all.bottom - to, right, all.bottom - from};
        PaintArea(drawer, area, bar, alpha);
    }
}

/** The lowest row of all areas, and the one above the highest. */
std::pair<int, int> NAreasGraph::GetRows(std::span<const Area> areas) {
    int lowest = INT_MAX, end = 0;
    for (const Area& area : areas) {
        lowest = std::min(lowest, area.row);
        end = std::max(end, area.row + area.rowCount);
    }
    return {lowest, end};
}

/** Dark bars have light names, and light ones have dark names. */
void NAreasGraph::PaintArea(NDrawer& drawer, const Area& area, const NRect& bar, int alpha) const {
    constexpr int contrast = 180;
    NHSV hsv = area.color.ToHSV();
    const int brightness = hsv.value < 128 ? hsv.value + contrast : hsv.value - contrast;
    hsv.value = static_cast<std::uint8_t>(std::clamp(brightness, 0, 255));
    const NColor lineColor = NColor::FromHSV(hsv).Faded(alpha);
    drawer.FillRectangle(bar, area.color.Faded(alpha));
    drawer.Rectangle(bar, lineColor);
    drawer.AlignedTextOut(drawer.GetStdFont(NStdFont::Small), bar.ShrunkBy(drawer.Scale(1), drawer.Scale(1)),
                          area.name, NTextAlignment::Center | NTextAlignment::Middle, lineColor);
}

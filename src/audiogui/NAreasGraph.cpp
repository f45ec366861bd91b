#include "audiogui/NAreasGraph.h"

#include "audiogui/NEqualizerResponseGraph.h"
#include "core/NRound.h"
#include "gui/draw/NDrawer.h"
#include "gui/graphs/NGraphEditor.h"

/** Those that are on. */
std::vector<NAreasGraph::Area> NAreasGraph::Read(const NXMLItem& settings) {
    std::vector<Area> areas;
    for (const NXMLItem& item : settings.SubItems("Item")) {
        const auto getLimit = [&item](const NString& name, double byDefault) {
            const NXMLItem* limit = item.FindSubItem(name);
            return limit ? limit->GetAttribute("value").ToDouble() : byDefault;
        };
        constexpr int mostRows = 1000;
        const auto getCount = [&item](const NString& name, const NString& byDefault) {
            return static_cast<int>(
                std::clamp<std::int64_t>(item.GetAttribute(name, byDefault).ToInteger(), 0, mostRows));
        };
        if (getCount("Enabled", "1") == 0) continue;
        areas.push_back({item.GetAttribute("Name"), getLimit("Min", NLog10Of20),
                         getLimit("Max", NLog10Of20000), NColor::FromString(item.GetAttribute("Color")),
                         getCount("Row", "0"), getCount("Height", "1")});
    }
    return areas;
}

void NAreasGraph::Paint(NDrawer& drawer) {
    NXMLItem settings;
    {
        const NScopedLock guard(source_.lock);
        settings = source_.object.areas;
    }
    std::vector<Area> areas = Read(settings);
    if (areas.empty()) return;

    int lowest = INT_MAX, end = 0;
    for (const Area& area : areas) {
        lowest = std::min(lowest, area.row);
        end = std::max(end, area.row + area.rowCount);
    }
    const auto isOn = [&settings](const NString& name) {
        return settings.GetAttribute(name).ToInteger() != 0;
    };
    const NRect all = GetEditor().GetArea();
    double rowHeight = drawer.ScaleY(static_cast<int>(settings.GetAttribute("RowHeight", "20").ToInteger()));
    if (isOn("MaximizeRows")) rowHeight = (all.Height() - 1.0) / std::max(end - lowest, 1);
    const double share = std::clamp(settings.GetAttribute("Alpha", "0.5").ToDouble(), 0.0, 1.0);

    drawer.SetClipRect(drawer.GetClipRect() & all);
    const NGraphMapping mapping = GetEditor().GetMapping(NEqualizerResponseGraph::range);
    for (const Area& area : areas) {
        int row = area.row;
        if (isOn("InvertRows")) row = end - row - area.rowCount + lowest;
        if (isOn("MaximizeRows")) row -= lowest;
        const auto [left, right] = std::minmax(
            {mapping.ToNearestPixel({area.first, 0}).x, mapping.ToNearestPixel({area.last, 0}).x});
        const int from = static_cast<int>(NRound(row * rowHeight));
        const int to = static_cast<int>(NRound((row + area.rowCount) * rowHeight));
        const NRect bar = isOn("FromTop") ? NRect{left, all.top + from, right, all.top + to}
                                          : NRect{left, all.bottom - to, right, all.bottom - from};
        PaintArea(drawer, area, bar, static_cast<int>(255 * share));
    }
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

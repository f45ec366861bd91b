#include "gui/content/NSTMLSize.h"

#include "gui/content/NSTMLAttributes.h"
#include "gui/content/NSTMLItem.h"
#include "gui/draw/NDrawer.h"

NSTMLSize NSTMLSize::FromString(const NString& text) {
    if (text.IsEmpty()) return {};
    const bool isNumber = text[0] >= u'0' && text[0] <= u'9';
    if (!isNumber) return {Unit::Metric, static_cast<int>(NEnumFromString<NStdMetric>(text))};
    return {text.Find(u'%') >= 0 ? Unit::Percent : Unit::Pixels, NSTMLAttributes::ToInteger(text)};
}

int NSTMLSize::GetFixed(const NDrawer& drawer, NAxis axis) const {
    if (unit == Unit::Percent) return 0;
    if (unit == Unit::Metric) return drawer.GetStyleMetric(static_cast<NStdMetric>(value));
    return axis == NAxis::X ? drawer.ScaleX(value) : drawer.ScaleY(value);
}

int NSTMLSize::GetIn(const NDrawer& drawer, NAxis axis, int room) const {
    if (!IsPercent()) return std::min(GetFixed(drawer, axis), room);
    if (room == NSTMLItem::unlimited) return 0;
    return static_cast<int>(std::int64_t{room} * std::min(value, 100) / 100);
}

#include "gui/editors/NCurvePicture.h"

#include "core/NRound.h"
#include "gui/draw/NDrawer.h"
#include "gui/draw/NPaintCurve.h"

NCurvePicture::Curve NCurvePicture::Through(std::span<const float> samples, double lowest) {
    return [=, last = static_cast<double>(samples.size() - 1)](double place) {
        return (samples[static_cast<std::size_t>(place * last)] - lowest) / (1 - lowest);
    };
}

NCurvePicture::NCurvePicture(Curve curve, const Options& options)
    : curve_(std::move(curve)), options_(options) {}

/** In the middle of the rectangle. */
void NCurvePicture::Paint(const NContentData& content, NDrawer& drawer, const NRect& rectangle) const {
    const NSize size = GetNaturalSize(content, drawer);
    const NPoint corner = {rectangle.left + (rectangle.Width() - size.width) / 2,
                           rectangle.top + (rectangle.Height() - size.height) / 2};
    const NRect frame = NRect::Of(corner, size);
    const NRect area = options_.hasFrame ? frame.ShrunkBy(drawer.Scale(1), drawer.Scale(1)) : frame;
    if (area.Width() < 2 || area.Height() < 2) return;

    constexpr int frameOpacity = 62;
    if (options_.hasFrame) drawer.Rectangle(frame, drawer.GetStdColor(NStdColor::Blue).Faded(frameOpacity));

    const auto getRow = [&](double height) { return area.bottom - height * (area.Height() - 1); };
    std::vector<double> rows;
    for (int column = 0; column < area.Width(); ++column)
        rows.push_back(getRow(curve_(static_cast<double>(column) / (area.Width() - 1))));
    const NColor color = drawer.GetStdColor(NStdColor::Shape).Faded(drawer.GetContentAlpha());
    std::optional<double> baseline;
    if (options_.baseline) baseline = getRow(*options_.baseline);
    NPaintCurve(drawer, area.left, rows, baseline, color);

    if (!options_.dot) return;
    const double dotColumn = area.left + options_.dot->x * (area.Width() - 1);
    const NPoint center = {static_cast<int>(NRound(dotColumn)),
                           static_cast<int>(NRound(getRow(options_.dot->y)))};
    drawer.FillCircle(center, drawer.ScaleX(2), color);
}

NSize NCurvePicture::GetNaturalSize(const NContentData&, NDrawer& drawer) const {
    return {drawer.ScaleX(options_.size.width), drawer.ScaleY(options_.size.height)};
}

#pragma once

#include <functional>
#include <optional>
#include <span>

#include "gui/content/NContentCustomItem.h"

/**
 * A small picture of a curve. It stands alone, or as the image beside a text:
 *
 *     const auto square = [](double x) { return x * x; };
 *     button.SetContent(NContentData{.text = "Square", .image = std::make_shared<NCurvePicture>(square)});
 */
class NCurvePicture final : public NContentCustomItem {
public:
    /** The height at a place: both go from 0 to 1, from the lower left on. */
    using Curve = std::function<double(double place)>;
    /** Through samples from a lowest one up to 1. They have to live as long. */
    static Curve Through(std::span<const float> samples, double lowest = 0);

    struct Options {
        NSize size = {48, 48};                // in design units
        std::optional<double> baseline = {};  // the height up to which it is filled
        std::optional<NPointF> dot = {};
        bool hasFrame = false;
    };
    explicit NCurvePicture(Curve curve, const Options& options);
    explicit NCurvePicture(Curve curve) : NCurvePicture(std::move(curve), Options()) {}

    void Paint(const NContentData& content, NDrawer& drawer, const NRect& rectangle) const override;
    NSize GetNaturalSize(const NContentData& content, NDrawer& drawer) const override;

private:
    const Curve curve_;
    const Options options_;
};

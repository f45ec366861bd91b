#pragma once

#include "gui/content/NSTMLObject.h"
#include "gui/draw/NStdColor.h"

/** A horizontal line from edge to edge: `<hline size=2 color=light>`. */
class NSTMLLine : public NSTMLObject {
public:
    explicit NSTMLLine(const NSTMLAttributes& attributes);

    NSize GetNaturalSize(const NSTMLContext&) const override;

protected:
    void Draw(const NSTMLContext& context, const NRect& rectangle, bool isInverted) const override;

private:
    int thickness_ = 1;
    NStdColor color_ = NStdColor::Shape;
    std::uint8_t alpha_ = 200;
    NSize margin_ = {6, 6};
};

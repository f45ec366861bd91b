#pragma once

#include "gui/content/NSTMLObject.h"

/** A coloured box: `<rectangle width=100% height=20 color=00FF0080 bordercolor=000000>`. */
class NSTMLRectangle : public NSTMLObject {
public:
    explicit NSTMLRectangle(const NSTMLAttributes& attributes);

protected:
    void Draw(const NSTMLContext& context, const NRect& rectangle, bool isInverted) const override;

private:
    NColor fill_ = NColor::FromRGB(255, 0, 0);
    NColor border_;
};

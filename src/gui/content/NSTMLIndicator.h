#pragma once

#include "gui/content/NSTMLObject.h"

/** A value in its range, as a bar: `<indicator min=-1 value=0.5 middle=0 width=100% height=10>`. */
class NSTMLIndicator : public NSTMLObject {
public:
    explicit NSTMLIndicator(const NSTMLAttributes& attributes);

protected:
    void Draw(const NSTMLContext& context, const NRect& rectangle, bool isInverted) const override;

private:
    int GetColumn(const NRect& rectangle, double value) const;

    NColor fill_ = NColor::FromRGB(255, 0, 0);
    NColor border_ = NColor::FromRGB(0, 0, 0);
    double value_ = 0;
    double lowest_ = 0;
    double highest_ = 1;
    double middle_ = 0;  // where the bar begins
};

#pragma once

#include "gui/controls/NRotator.h"

/** A dial with a caption, and the value's text below it. A click there edits the text. */
class NKnob : public NRotator {
public:
    explicit NKnob(NControl& parent, NString name = {}, NObjectHolder<NValue> value = {});

    void SetCaption(NContentDataRef caption);

    NSize GetContentSize() override;
    NStretch GetLayoutFlags() const override { return {.width = true}; }

protected:
    void PaintContent(NDrawer& drawer) override;
    bool IsOnText(NPoint position) const override;

private:
    NContentDataRef caption_ = "";
};

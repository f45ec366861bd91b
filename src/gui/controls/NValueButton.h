#pragma once

#include "gui/controls/NControlValue.h"

/** A value in the smallest room, with a bar behind the text. One of a few choices opens their menu. */
class NValueButton : public NControlValue {
public:
    explicit NValueButton(NControl& parent, NString name = {}, NObjectHolder<NValue> value = {});

    /** A click goes on to the next possible value, and one with the right button back. */
    bool cyclesOnClick = false;

    NStretch GetLayoutFlags() const override { return {.width = true}; }
    NControlDescription GetDescription() const override;

protected:
    void PaintContent(NDrawer& drawer) override;
    bool ProcessEvent(const NSystemEvent& event) override;
    NStdCursor GetCursor(NPoint position) const override;

private:
    bool OpensMenu() const;
    bool ProcessCycling(const NSystemEvent& event);
};

#pragma once

#include "gui/controls/NButton.h"

/** A button that shows a colour. */
class NColorButton : public NButton {
public:
    /** The colour can be a variable that outlives the button. */
    explicit NColorButton(NControl& parent, NString name = {}, NColor* color = nullptr);

    NColor GetColor() const { return color_; }
    void SetColor(NColor color);

    NSize GetContentSize() override;
    void LoadFromXML(const NXMLItem& item) override;
    bool SaveState(NXMLItem& item) override;
    void LoadState(const NXMLItem& item) override;

protected:
    /** Covers as much as other contents do, whatever the alpha of the colour. */
    void PaintContent(NDrawer& drawer) override;

private:
    NColor own_;
    NColor& color_;
};

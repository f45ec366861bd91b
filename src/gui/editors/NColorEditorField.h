#pragma once

#include "gui/core/NControl.h"

/**
 * Shows many colours at once, to point at one: a strip of hues, and beside it all colours of the hue that is
 * chosen there. The strip can show another component of colours in place of the hue.
 */
class NColorEditorField : public NControl {
public:
    explicit NColorEditorField(NControl& parent, NString name = {});

    NHSV color = {.hue = 0, .saturation = 128, .value = 128};

    /** What the strip shows. */
    enum class Mode { Hue, Saturation, Value };
    Mode mode = Mode::Hue;

    /** Black and grey leave the hue as it was, so that the way back leads to the same colour. */
    void SetColor(NColor newColor);

    NSize GetContentSize() override;

protected:
    void PaintContent(NDrawer& drawer) override;
    bool ProcessEvent(const NSystemEvent& event) override;

private:
    NSize GetAreaSize() const;
    void PointTo(NPoint position);
    void PaintArea(NDrawer& drawer) const;
    void PaintStrip(NDrawer& drawer) const;
};

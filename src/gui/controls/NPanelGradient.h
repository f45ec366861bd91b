#pragma once

#include <optional>

#include "gui/controls/NStatic.h"

/** A content on a ground that goes from one colour at the top to another at the bottom. */
class NPanelGradient : public NStatic {
public:
    /** A colour of its own, or one of the style, brighter or darker. */
    struct Color {
        NStdColor standard;
        double brightness = 1;
        NColor own = {};  // unless its alpha is 0
    };

    explicit NPanelGradient(NControl& parent, NString name = {}, NContentDataRef content = "");

    Color top = {NStdColor::Light};
    Color bottom = {NStdColor::Dark};
    /** Lines of one pixel along the edges. */
    std::optional<Color> leftBorder, topBorder, rightBorder, bottomBorder;

protected:
    void PaintContent(NDrawer& drawer) override;
    /** Presses notify its listeners, and go on to the parent. */
    bool ProcessEvent(const NSystemEvent& event) override;
    NStdCursor GetCursor(NPoint position) const override;
};

#pragma once

#include "gui/controls/NCheckBox.h"
#include "gui/core/NPanel.h"

class NColorEditorField;
struct NControlPresets;
class NEdit;
class NLayout;
class NTracker;

/**
 * Lets the user make a colour: from a palette, by pointing, with sliders or as a text. OnNotify tells of each
 * change.
 */
class NColorEditor : public NPanel {
public:
    /** The colour can be a variable that outlives the editor. */
    explicit NColorEditor(NControl& parent, NString name = {}, NColor* color = nullptr);

    NColor GetColor() const;
    void SetColor(NColor color);

    /** Adds buttons to copy and paste the colour, and those of its presets, to a caption. */
    void AddCaptionButtons(NControl& control);

    NSize GetContentSize() override;
    void LoadFromXML(const NXMLItem& item) override;
    bool SaveState(NXMLItem& item) override;
    void LoadState(const NXMLItem& item) override;

protected:
    void PaintContent(NDrawer& drawer) override;

private:
    void AddPalette();
    void AddComponents();
    NTracker& AddSlider(NLayout& form, const NString& name, std::uint8_t& component);
    NControlPresets MakePresets();
    void ShowColor();

    // What the user has changed.
    void TakePaletteColor(const NOnClickParams& params);
    void TakeRGB();
    void TakeHSV();
    void TakeText();
    void TakeMode();
    void Copy() const;
    void Paste();

    NColor own_ = NColor::FromRGB(255, 255, 255);
    NColor& color_;
    NColorEditorField& field_;
    std::vector<const NCheckBox*> modes_;
    NCheckBoxGroup modeGroup_;
    NEdit* text_ = nullptr;
};

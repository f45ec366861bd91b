#include "gui/editors/NColorEditor.h"

#include "core/NTranslate.h"
#include "gui/content/NLoadAttribute.h"
#include "gui/controls/NEdit.h"
#include "gui/controls/NStatic.h"
#include "gui/controls/NTracker.h"
#include "gui/core/NClipboard.h"
#include "gui/core/NControlPresets.h"
#include "gui/core/NLayoutGrid.h"
#include "gui/core/NLayoutSide.h"
#include "gui/core/NStyle.h"
#include "gui/core/NWindows.h"
#include "gui/draw/NDrawer.h"
#include "gui/editors/NColorButton.h"
#include "gui/editors/NColorEditorField.h"
#include "gui/editors/NColorStripes.h"
#include "values/NValueNumber.h"

static constexpr NString clipboardKind = "TarvikColor";

static constexpr int paletteColumnCount = 8;
static constexpr NColor palette[] = {
    NColor::FromRGB(128, 128, 128), NColor::FromRGB(255, 0, 0),     NColor::FromRGB(255, 255, 0),
    NColor::FromRGB(0, 255, 0),     NColor::FromRGB(0, 255, 255),   NColor::FromRGB(0, 0, 255),
    NColor::FromRGB(255, 0, 255),   NColor::FromRGB(255, 255, 255),

    NColor::FromRGB(0, 0, 0),       NColor::FromRGB(128, 0, 0),     NColor::FromRGB(128, 128, 0),
    NColor::FromRGB(0, 128, 0),     NColor::FromRGB(0, 128, 128),   NColor::FromRGB(0, 0, 128),
    NColor::FromRGB(128, 0, 128),   NColor::FromRGB(64, 64, 64),
};

template <class Color> struct Component {
    NString name;
    std::uint8_t Color::*value;
};
static constexpr Component<NColor> rgbComponents[] = {
    {"Red", &NColor::red}, {"Green", &NColor::green}, {"Blue", &NColor::blue}, {"Alpha", &NColor::alpha}};
/** In the order of the field's modes. */
static constexpr Component<NHSV> hsvComponents[] = {
    {"Hue", &NHSV::hue}, {"Saturation", &NHSV::saturation}, {"Value", &NHSV::value}};

NColorEditor::NColorEditor(NControl& parent, NString name, NColor* color)
    : NPanel(parent, std::move(name)),
      color_(color ? *color : own_),
      field_(Add<NColorEditorField>("field")) {
    savesChildrenState = false;
    SetShowHelp(NStdCaptionButton::All & ~NStdCaptionButton::Help);
    AddPalette();
    AddLayout<NLayoutLeft>().AddControl(field_);
    field_.OnNotify.Connect<&NColorEditor::TakeHSV>(this);
    AddComponents();
    SetColor(color_);
}

void NColorEditor::AddPalette() {
    auto& grid = AddLayout<NLayoutGrid>(paletteColumnCount);
    for (const NColor color : palette) {
        auto& button = Add<NColorButton>();
        button.SetColor(color);
        button.OnClick.Connect<&NColorEditor::TakePaletteColor>(this);
        grid.AddControl(button);
    }
}

void NColorEditor::AddComponents() {
    auto& form = AddLayout<NLayoutGrid>(2);
    for (const auto& component : rgbComponents) {
        const NString name = component.name;
        form.AddControl(Add<NStatic>(name + "label", NTranslate(name)));
        AddSlider(form, name, color_.*component.value).OnNotify.Connect<&NColorEditor::TakeRGB>(this);
    }
    for (const auto& component : hsvComponents) {
        const NString name = component.name;
        auto& mode = Add<NCheckBox>(name + "label", NTranslate(name), modes_.empty());
        mode.OnNotify.Connect<&NColorEditor::TakeMode>(this);
        modes_.push_back(&mode);
        modeGroup_.Add(mode);
        mode.placement.ratio.width = 0;  // the sliders need the room
        form.AddControl(mode);
        AddSlider(form, name, field_.color.*component.value).OnNotify.Connect<&NColorEditor::TakeHSV>(this);
    }
    text_ = &Add<NEdit>("hex");
    text_->minimalClientSize.width = 100;
    text_->filter = &NCharFilter::IntegerHexaFilter;
    text_->OnNotify.Connect<&NColorEditor::TakeText>(this);
    form.AddControl(Add<NStatic>("hexlabel", NTranslate("Hex")));
    form.AddControl(*text_);
}

NTracker& NColorEditor::AddSlider(NLayout& form, const NString& name, std::uint8_t& component) {
    auto value = std::make_unique<NValueNumber<std::uint8_t>>(&component, 0, 255);
    value->defaultValue = 128;
    auto& slider = Add<NTracker>(name, std::move(value));
    slider.minimalClientSize.width = 190;  // with the number, and some 120 for 256 values
    slider.usesParentHelp = true;
    form.AddControl(slider);
    return slider;
}

void NColorEditor::AddCaptionButtons(NControl& control) {
    const auto add = [&](const NString& name, NStdIcon icon) -> NCaptionButton& {
        return control.AddCaptionButton(name, NContentData{.image = icon});
    };
    add("copy", NStdIcon::ClipboardCopy).OnClick.Connect<&NColorEditor::Copy>(this);
    add("paste", NStdIcon::ClipboardPaste).OnClick.Connect<&NColorEditor::Paste>(this);

    const auto& addPresetButtons = NWindows::Get().addPresetButtons;
    if (addPresetButtons) addPresetButtons(control, MakePresets());
}

static NColor ReadPreset(const NXMLItem& preset) { return NColor::FromString(preset.GetAttribute("value")); }

static NContentDataRef DrawPreset(const NXMLItem& preset) {
    const std::vector<NColor> colors = {ReadPreset(preset)};
    return NContentData{.customItem = std::make_shared<NColorStripes>(colors, 2)};
}

NControlPresets NColorEditor::MakePresets() {
    const auto store = [this](NXMLItem& preset) { preset.SetAttribute("value", GetColor().ToString()); };
    const auto load = [this](const NXMLItem& preset) {
        SetColor(ReadPreset(preset));
        PostNotify();
    };
    return {.kind = "ncolor", .store = store, .load = load, .draw = DrawPreset, .hasRandomButton = true};
}

NColor NColorEditor::GetColor() const { return color_; }

void NColorEditor::SetColor(NColor color) {
    color_ = color;
    field_.SetColor(color);
    ShowColor();
}

void NColorEditor::ShowColor() {
    text_->SetExactText(color_.ToString());
    for (NControl* const child : GetChildren()) child->Actualise();
    Invalidate();
}

void NColorEditor::TakePaletteColor(const NOnClickParams& params) {
    SetColor(static_cast<const NColorButton&>(*params.source).GetColor());
    PostNotify();
}

void NColorEditor::TakeRGB() {
    SetColor(color_);
    PostNotify();
}

/** Hue and saturation stay where the user has put them, though many of them give the same dark colour. */
void NColorEditor::TakeHSV() {
    color_ = NColor::FromHSV(field_.color, color_.alpha);
    ShowColor();
    PostNotify();
}

/** The text stays as it is typed. */
void NColorEditor::TakeText() {
    const NString typed = text_->GetText();
    SetColor(NColor::FromString(typed));
    text_->SetExactText(typed);
    PostNotify();
}

void NColorEditor::TakeMode() {
    const auto checked = std::ranges::find_if(modes_, &NCheckBox::IsOn);
    if (checked == modes_.end()) return;
    field_.mode = static_cast<NColorEditorField::Mode>(checked - modes_.begin());
    field_.Invalidate();
}

void NColorEditor::Copy() const {
    NXMLItem document("NColor");
    document.text = GetColor().ToString();
    NGuard([&] { NClipboard::SetDocument(clipboardKind, document); });
}

/** Does nothing when there is no colour. */
void NColorEditor::Paste() {
    NGuard([this] {
        SetColor(NColor::FromString(NClipboard::GetDocument(clipboardKind).text));
        PostNotify();
    });
}

NSize NColorEditor::GetContentSize() { return GetStyle().Scale(NSize{32, 32}); }

/** The colour fills the room that the controls leave. */
void NColorEditor::PaintContent(NDrawer& drawer) { drawer.FillRectangle(GetClientRectangle(), color_); }

void NColorEditor::LoadFromXML(const NXMLItem& item) {
    AddCaptionButtons(*this);
    NPanel::LoadFromXML(item);
    if (NColor color; NLoadAttribute(item, "color", color)) SetColor(color);
}

bool NColorEditor::SaveState(NXMLItem& item) {
    NPanel::SaveState(item);
    item.SetAttribute("color", GetColor().ToString());
    return true;
}

void NColorEditor::LoadState(const NXMLItem& item) {
    NPanel::LoadState(item);
    if (!savesChildrenState) return;
    if (NColor color; NLoadAttribute(item, "color", color)) SetColor(color);
    TakeMode();
}

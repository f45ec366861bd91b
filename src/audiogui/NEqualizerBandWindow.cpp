#include "audiogui/NEqualizerBandWindow.h"

#include "core/NFormat.h"
#include "core/NTranslate.h"
#include "gui/content/NSTML.h"
#include "gui/controls/NCheckBox.h"
#include "gui/controls/NContainer.h"
#include "gui/controls/NOkCancelButtons.h"
#include "gui/controls/NScroller.h"
#include "gui/controls/NStatic.h"
#include "gui/controls/NSwitcher.h"
#include "gui/core/NClipboard.h"
#include "gui/core/NLayoutGrid.h"
#include "gui/core/NLayoutOccupyBorder.h"
#include "gui/core/NStyle.h"
#include "gui/dialogs/NMessageDialogWindow.h"
#include "gui/draw/NTGAReader.h"
#include "module/NHelpText.h"
#include "module/NResourcePackage.h"
#include "resources/embedded/NEmbeddedPackage.h"
#include "values/NValueChoice.h"
#include "values/NValueNumber.h"

using NAudioFilters::FilterType;

static NString Help(const NString& about) { return NHelpText("NEqualizerBandWindow", about); }

static constexpr NUnit qUnit{
    [](double width) { return NString::FromDouble(NEqualizerBand{.width = width}.Q(), 2); },
    [](const NString& text) { return NEqualizerBand::WidthOf(NReadNumber(text)); }};

NEqualizerBandWindow::NEqualizerBandWindow(NControl& owner, NEditSource<NEqualizer> source, int index,
                                           const Options& options)
    : NWindow(&owner, NString("EqBandSettings"), NFormatText(NTranslate("Band {0} settings"), index + 1)),
      source_(std::move(source)),
      options_(options),
      index_(index),
      band_(ReadBand()),
      page_(NScroller::AddPage(*this)) {
    closesOnDeactivation = false;
    savesChildrenState = false;
    SetHelp(NHelpText("NEqualizerBandWindow"));
    AddButtons();
    AddTypes();
    AddGeneralPanel();
    AddHarmonicsPanel();
    AddLayout<NLayoutOccupyBorder>(0, 4);
    NOkCancelButtons(*this, false);
    Actualise();
}

NEqualizerBandWindow::~NEqualizerBandWindow() { HideWindow(); }

void NEqualizerBandWindow::AddButtons() {
    const auto addButton = [this](const NString& name, NStdIcon icon) -> NCaptionButton& {
        NCaptionButton& button = AddCaptionButton(name, NContentData{.image = icon});
        button.help = Help(name);
        return button;
    };
    addButton("copy", NStdIcon::ClipboardCopy).OnClick.Connect<&NEqualizerBandWindow::CopyBand>(this);
    addButton("paste", NStdIcon::ClipboardPaste).OnClick.Connect<&NEqualizerBandWindow::PasteBand>(this);
    if (!options_.hasFileButtons) return;
    addButton("load", NStdIcon::Load).OnClick.Connect<&NEqualizerBandWindow::LoadBand>(this);
    addButton("save", NStdIcon::Save).OnClick.Connect<&NEqualizerBandWindow::SaveBand>(this);
}

/** The picture of a filter, which is drawn in three sizes, for an editor of so many percent. */
static const NBitmap& GetPicture(FilterType type, int percent) {
    static constexpr const char* sizes[] = {"", "@150", "@200"};
    using Pictures = std::array<NBitmap, std::size(NEnumNames<FilterType>)>;
    static const auto pictures = [] {
        NMemoryStream data(NMemoryBlock::Lend(NEmbeddedPackage()));
        NResourcePackage package;
        package.Load(data);
        std::array<Pictures, std::size(sizes)> all;
        for (std::size_t size = 0; size < all.size(); ++size) {
            for (std::size_t index = 0; index < all[size].size(); ++index) {
                const NString icon = GetTexts(static_cast<FilterType>(index)).icon;
                NMemoryStream file = package.Find("eq" + icon + NString::Borrow(sizes[size])).Open();
                all[size][index] = NTGAReader::Read(file);
            }
        }
        return all;
    }();
    const int size = std::clamp((percent - 75) / 50, 0, static_cast<int>(std::size(sizes)) - 1);
    return pictures[size][static_cast<std::size_t>(type)];
}

/** The picture of a type, its name, and how steep it is. */
static NContentData MakeTypeCaption(FilterType type, int order, int percent) {
    const auto caption = NSTML::Read(NFormatText(
        "<tr padding=0 cellspaces=0 height=100%><td valign=center autosize=1 padding=3><img number=0>"
        "</td><td valign=center autosize=1><b>{0}</b></td></tr>",
        GetFilterDescription(type, order + 1, "</b><p>")));
    caption->SetImage(0, &GetPicture(type, percent));
    return {.customItem = caption};
}

void NEqualizerBandWindow::AddTypes() {
    auto& panel = page_.Add<NContainer>("bandtype");
    page_.AddLayout<NLayoutTop>().AddControl(panel);
    auto& grid = panel.AddLayout<NLayoutGrid>(2);
    for (int type = 0; type < typeCount; ++type) {
        auto& button = panel.Add<NButton>();
        button.minimalClientSize.height = 35;
        button.isSwitchable = true;
        button.SetGroupValue(&type_);
        button.SetOwnValue(type);
        button.OnClick.Connect(*this, [this, type] {
            Edit([type](NEqualizerBand& band) { band.type = static_cast<FilterType>(type); });
        });
        button.OnDoubleClick.Connect<&NWindow::RequestClose>(this);
        grid.AddControl(button);
        types_[type] = &button;
        if (static_cast<FilterType>(type) != FilterType::Peak) continue;
        button.placement.span.width = 2;  // the others are pairs
        grid.SkipCells(1);
    }
}

NContainer& NEqualizerBandWindow::AddPanel(const NString& name) {
    NContainer& panel = NContainer::AddPanel(page_, page_.AddLayout<NLayoutTop>(), name, NTranslate(name));
    panel.SetHelp(Help(name));
    panel.AddLayout<NLayoutGrid>(GetColumnCount());
    return panel;
}

/** For what follows the values, unless it can stand below them. */
void NEqualizerBandWindow::AddForm(NContainer& panel) const {
    if (GetColumnCount() > 2) panel.AddLayout<NLayoutGrid>(2);
}

template <class T>
NControlValue& NEqualizerBandWindow::AddValue(NContainer& panel, const NString& name,
                                              T NEqualizerBand::*setting, std::unique_ptr<NValue> value) {
    auto& control = panel.AddValueControl(options_.valueControl, NTranslate(name), name, std::move(value));
    control.SetHelp(Help(name));
    control.OnNotify.Connect(*this, [this, setting] { Apply(setting); });
    values_.push_back(&control);
    return control;
}

/** The value behind a slider, which moves the number. */
static std::unique_ptr<NValue> MakeValue(double& number, double minimum, double maximum, double byDefault,
                                         const NUnit& unit) {
    auto value = std::make_unique<NValueNumber<double>>(&number, minimum, maximum);
    value->defaultValue = byDefault;
    value->unit = &unit;
    return value;
}

/** The order of a band as users see it: how steep its type is then. */
class NBandSlope final : public NValueChoice<int> {
public:
    explicit NBandSlope(NEqualizerBand& band) : NValueChoice(&band.order, 10), band_(band) {}

private:
    NString NameOf(int index) const override {
        const int slope = GetTexts(band_.type).slope;
        return NFormatText(NTranslate("{0} dB/oct"), (slope > 0 ? slope : 12) * (index + 1));
    }
    int Find(const NString&) const override { return Get(); }  // nobody types it

    const NEqualizerBand& band_;
};

void NEqualizerBandWindow::AddGeneralPanel() {
    NContainer& panel = AddPanel("General");
    auto& invert = panel.AddCaptionButton("InvertGain", NTranslate("Invert gain"));
    invert.help = Help("Invert gain");
    invert.OnClick.Connect(*this, [this] { Edit([](NEqualizerBand& band) { band.y = 0 - band.y; }); });

    const NEqualizerBand initial = NEqualizer().bands[index_];
    AddValue(panel, "Frequency", &NEqualizerBand::x,
             MakeValue(band_.x, NLog10Of20, NLog10Of20000, initial.x, NFrequencyLogUnit));
    width_ =
        &AddValue(panel, "Q", &NEqualizerBand::width, MakeValue(band_.width, 0, 1, initial.width, qUnit));
    gain_ = &AddValue(panel, "Gain", &NEqualizerBand::y, MakeValue(band_.y, -24, 24, 0, NGainUnit));

    AddForm(panel);
    order_ = &panel.Add<NSwitcher>("Order", std::make_unique<NBandSlope>(band_));
    order_->SetHelp(Help("Order"));
    order_->OnNotify.Connect(*this, [this] { Apply(&NEqualizerBand::order); });
    panel.AddLabel(NTranslate("Order"), *order_);
    values_.push_back(order_);
}

void NEqualizerBandWindow::AddHarmonicsPanel() {
    NContainer& panel = AddPanel("Harmonics");
    panel.minimalClientSize.width = 450;
    auto& linear = panel.AddCaptionButton("Linear", NTranslate("Linear"), true, &band_.areHarmonicsLinear);
    linear.help = Help("Linear");
    linear.OnClick.Connect(*this, [this] { Apply(&NEqualizerBand::areHarmonicsLinear); });

    AddValue(panel, "Depth", &NEqualizerBand::harmonicsDepth,
             MakeValue(band_.harmonicsDepth, -1, 1, 0, NPercentUnit));
    auto semitones = std::make_unique<NValueNumber<double>>(&band_.harmonicsSemitones, 1, 48);
    semitones->defaultValue = 12;
    semitones->format = "{0.2}";
    AddValue(panel, "Semitones", &NEqualizerBand::harmonicsSemitones, std::move(semitones));
    auto count = std::make_unique<NValueNumber<int>>(&band_.harmonicsLimit, 1, NEqualizerBand::harmonicCount);
    count->defaultValue = NEqualizerBand::harmonicCount;
    AddValue(panel, "Maximal count", &NEqualizerBand::harmonicsLimit, std::move(count));

    AddForm(panel);
    auto& switches = panel.Add<NContainer>("Harmonics");
    panel.AddLabel(NTranslate("Harmonics"), switches);
    auto& row = switches.AddLayout<NLayoutTop>();
    for (int harmonic = 0; harmonic < NEqualizerBand::harmonicCount; ++harmonic) {
        auto& box = switches.Add<NCheckBox>(NString::FromInteger(harmonic));
        box.SetHelp(Help("Harmonic"));
        box.OnNotify.Connect(*this, [this, harmonic, &box] {
            Edit([&](NEqualizerBand& band) { band.harmonicSwitches[harmonic] = box.IsOn(); });
        });
        row.AddControl(box);
        harmonics_[harmonic] = &box;
    }
}

NEqualizerBand NEqualizerBandWindow::ReadBand() const {
    return source_.Read([this](const NEqualizer& equalizer) { return equalizer.bands[index_]; });
}

void NEqualizerBandWindow::Actualise() {
    band_ = ReadBand();
    type_ = static_cast<int>(band_.type);
    for (NControlValue* value : values_) value->Actualise();
    for (int harmonic = 0; harmonic < NEqualizerBand::harmonicCount; ++harmonic) {
        const bool isOn = band_.harmonicSwitches[harmonic] != 0;
        harmonics_[harmonic]->SetState(isOn ? NCheckBoxState::On : NCheckBoxState::Off);
    }
    UpdateTypes();
    Invalidate();
}

/** Describes the types, and enables what the band's own one makes use of. */
void NEqualizerBandWindow::UpdateTypes() {
    for (int type = 0; type < typeCount; ++type)
        types_[type]->SetContent(
            MakeTypeCaption(static_cast<FilterType>(type), band_.order, GetStyle().Scale(100)));
    const bool hasOrder = band_.type >= FilterType::LowPass && band_.type <= FilterType::HighPass6;
    gain_->SetEnabled(band_.HasGain());
    order_->SetEnabled(hasOrder);
    width_->SetEnabled(band_.HasWidth());
}

/** Others may have changed the band meanwhile: what the user has not touched stays as it is. */
template <class Change> void NEqualizerBandWindow::Edit(const Change& change) {
    source_.Edit([&](NEqualizer& equalizer) { change(equalizer.bands[index_]); });
    Actualise();
    PostNotify();
}

template <class T> void NEqualizerBandWindow::Apply(T NEqualizerBand::*setting) {
    Edit([=, this](NEqualizerBand& band) { band.*setting = band_.*setting; });
}

// Bands that travel

static constexpr NString documentName = "EqBand";

NXMLItem NEqualizerBandWindow::GetDocument() const {
    NXMLItem document(documentName);
    ReadBand().Store(NSaveTo(document));
    return document;
}

void NEqualizerBandWindow::TakeDocument(NXMLItem document) {
    if (!document.IsNamed(documentName)) throw NException("This is no band of an equalizer.");
    NEqualizerBand loaded = ReadBand();
    loaded.Store(NLoadFrom(document));
    Edit([&](NEqualizerBand& band) { band = loaded; });
}

void NEqualizerBandWindow::CopyBand() const { NClipboard::SetDocument(documentName, GetDocument()); }

void NEqualizerBandWindow::PasteBand() { TakeDocument(NClipboard::GetDocument(documentName)); }

std::optional<NString> NEqualizerBandWindow::ChooseFile(const NString& title, NFileDialog::Mode mode) {
    return NFileDialog(this, "EqBandio", NTranslate(title), mode, {{NTranslate("Equalizer band"), {"neqb"}}})
        .Run();
}

void NEqualizerBandWindow::LoadBand() {
    const auto path = ChooseFile("Load", NFileDialog::Mode::Load);
    if (!path) return;
    try {
        NXMLItem document;
        document.LoadFromFile(*path);
        TakeDocument(std::move(document));
    } catch (const NException&) {
        const NString message = NTranslate("Error loading the file \"{0}\".");
        NMessageDialogWindow::ShowError(NFormatText(message, *path), this);
    }
}

void NEqualizerBandWindow::SaveBand() {
    const auto path = ChooseFile("Save", NFileDialog::Mode::Save);
    if (!path) return;
    try {
        GetDocument().SaveToFile(*path, NXMLForm::Indented);
    } catch (const NException&) {
        const NString message = NTranslate("Error saving the file \"{0}\".");
        NMessageDialogWindow::ShowError(NFormatText(message, *path), this);
    }
}

#include "gui/style/NTexturedStyleConfiguration.h"

#include "core/NTranslate.h"
#include "gui/controls/NContainer.h"
#include "gui/controls/NStatic.h"
#include "gui/controls/NTracker.h"
#include "gui/core/NLayoutSide.h"
#include "gui/lists/NListBox.h"
#include "gui/style/NTexturedStyle.h"
#include "values/NValueUnits.h"

/** Tells of a drag when it is over: a new size moves the slider away from the mouse. */
class SizeSlider : public NTracker {
public:
    using NTracker::NTracker;

    void PostNotify() override {
        if (!IsDragging()) NTracker::PostNotify();
    }

protected:
    bool ProcessEvent(const NSystemEvent& event) override {
        const bool wasDragging = IsDragging();
        const bool isUsed = NTracker::ProcessEvent(event);
        if (wasDragging && !IsDragging()) PostNotify();
        return isUsed;
    }
};

/** A part of the window with a title. */
static NContainer& AddPanel(NControl& window, NLayout& column, NString name, const NString& title) {
    NContainer& panel = NContainer::AddPanel(window, column, std::move(name), NTranslate(title));
    panel.placement.ratio.height = 0;
    return panel;
}

NTexturedStyleConfiguration::NTexturedStyleConfiguration(NControl* owner, NTexturedStyle& style)
    : NStyleConfiguration(owner, style), style_(style), styles_(Add<NListBox>("styles")) {
    auto& column = AddLayout<NLayoutVertical>();
    const NString advice = NTranslate(
        "When you select another style, the size of most controls changes at once. Some properties are only "
        "updated after you restart the application.");
    auto& warning = Add<NStaticMultiLine>("warning", NContentDataRef(advice, 0));
    warning.isPlastic = true;
    warning.placement.ratio.height = 0;
    column.AddControl(warning);
    column.AddControl(styles_);
    ListStyles();
    AddSizes(AddPanel(*this, column, "size", "Size"));
    auto& colors = AddPanel(*this, column, "colors", "Color settings");
    AddColors(colors, colors);
}

void NTexturedStyleConfiguration::ListStyles() {
    styles_.SetCaption(NTranslate("Available styles"));
    styles_.minimalVisibleRows = 8;
    styles_.minimalClientSize.width = 300;
    for (const NString& name : style_.GetStyleNames()) styles_.AddItem(std::make_unique<NRowItem>(name));
    ShowStyle();
    styles_.OnSelectionChange.Connect<&NTexturedStyleConfiguration::ApplyStyle>(this);
}

void NTexturedStyleConfiguration::AddSizes(NContainer& panel) {
    const NXMLItem configuration = GetConfiguration();
    const auto add = [&](const NString& label, NString name, const NString& attribute, double& factor) {
        auto value = std::make_unique<NValueStepPercents>(&factor, 0.8, 2.0);
        factor = configuration.GetAttribute(attribute).ToDouble();  // though it may be out of range
        auto& slider = panel.Add<SizeSlider>(std::move(name), std::move(value));
        slider.OnNotify.Connect<&NTexturedStyleConfiguration::ApplySize>(this);
        panel.AddLabel(label, slider);
    };
    add("X", "resizex", "ResizeX", resizeX_);
    add("Y", "resizey", "ResizeY", resizeY_);
}

NXMLItem NTexturedStyleConfiguration::GetConfiguration() const {
    NXMLItem configuration;
    style_.SaveConfiguration(configuration);
    return configuration;
}

void NTexturedStyleConfiguration::ShowStyle() {
    styles_.SetFocusedItem(styles_.FindItemByText(GetConfiguration().GetAttribute("Style")));
}

void NTexturedStyleConfiguration::ApplyStyle() {
    NXMLItem configuration = GetConfiguration();
    const NString name = styles_.GetItem(styles_.GetFocusedIndex()).GetText();
    if (name.EqualsNoCase(configuration.GetAttribute("Style"))) return;
    configuration.SetAttribute("Style", name);
    Apply([&] {
        style_.LoadConfiguration(configuration);
        style_.Rebuild();
    });
    ShowStyle();
}

/** The same resources serve for all sizes, so none are loaded. */
void NTexturedStyleConfiguration::ApplySize() {
    NXMLItem configuration = GetConfiguration();
    const NXMLItem before = configuration;
    configuration.SetAttribute("ResizeX", resizeX_);
    configuration.SetAttribute("ResizeY", resizeY_);
    if (configuration == before) return;
    Apply([&] {
        style_.NBaseStyle::LoadConfiguration(configuration);
        style_.Rebuild();
    });
}

#include "editor/NPluginParameters.h"

#include "core/NTranslate.h"
#include "gui/controls/NButton.h"
#include "gui/controls/NScroller.h"
#include "gui/core/NLayoutSide.h"

NPluginParameters::NPluginParameters(NControl& parent, NString name, NAudioPlugin& plugin, NEditorMode mode)
    : NPanel(parent, std::move(name), false),
      plugin_(plugin),
      column_(Add<NParameterColumn>("standard", plugin, mode, NParameterPanel::Main)),
      contents_(Add<NContainer>("right")) {
    column_.minimalClientSize = {292, 0};  // in all modes
    column_.OnEdit.Connect<&NPluginParameters::OnParameterEdited>(this);
    AddLayout<NLayoutLeft>().AddControl(column_);
    SetClientControl(&contents_);

    const auto& parameters = plugin.EffectHost().Effect().Description().parameters;
    if (std::ranges::count(parameters, NParameterPanel::Advanced, &NEffectParameter::panel) > 0)
        AddAdvancedPanel(mode);
    plugin.EffectHost().CallEffect(NEffectOpcode::CreateEditorContents,
                                   reinterpret_cast<std::intptr_t>(this));
}

NPluginParameters::~NPluginParameters() {
    plugin_.EffectHost().CallEffect(NEffectOpcode::DestroyEditorContents);
}

void NPluginParameters::AddAdvancedPanel(NEditorMode mode) {
    const NString title = NTranslate("Advanced settings");
    advancedWindow_ = std::make_unique<NWindow>(this, plugin_.ProductName() + "Advanced", title);
    advancedWindow_->savesChildrenState = false;
    auto& scroller = advancedWindow_->Add<NScroller>("container", NStretch{.height = true});
    scroller.minimalClientSize = {300, 300};
    advancedWindow_->SetClientControl(&scroller);
    NContainer& container = scroller.GetContainer();
    advanced_ = &container.Add<NParameterColumn>("standard", plugin_, mode, NParameterPanel::Advanced);
    advanced_->OnEdit.Connect<&NPluginParameters::OnParameterEdited>(this);
    container.SetClientControl(advanced_);

    auto& button =
        column_.Add<NButton>("AdvancedButton", NContentData{.text = title, .textColor = NStdColor::Shape});
    button.OnClick.Connect<&NPluginParameters::ShowAdvanced>(this);
    column_.AddLayout<NLayoutTop>().AddControl(button);
}

bool NPluginParameters::ShowParameter(int hostIndex) {
    const bool isAdvanced = advanced_ && advanced_->ShowParameter(hostIndex);
    return column_.ShowParameter(hostIndex) || isAdvanced;
}

void NPluginParameters::Actualise() {
    column_.Actualise();
    if (advanced_) advanced_->Actualise();
}

/** The plug-in has shown the change itself, but for parameters that hosts don't know. */
void NPluginParameters::OnParameterEdited(const NOnItemParams<NEffectParameter*>& edit) {
    if (!edit.item->isAutomatable) Actualise();
    OnEdit.Fire({.source = this, .item = edit.item});
}

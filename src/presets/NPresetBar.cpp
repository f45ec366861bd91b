#include "presets/NPresetBar.h"

#include "core/NTranslate.h"
#include "gui/dialogs/NTellFailure.h"
#include "gui/lists/NMenu.h"
#include "module/NHelpText.h"
#include "plugin/NPluginConfiguration.h"
#include "presets/NAskPresetName.h"
#include "presets/NPresetWindow.h"

NPresetBar::NPresetBar(NControl& owner, NPresetManager& manager, NPresetBarOptions options)
    : owner_(owner), manager_(manager), options_(std::move(options)) {
    if (options_.hasRandomButton) {
        AddButton("Random", {.text = NTranslate("Random")}, "Random", [this](auto&) {
            manager_.LoadRandomMix();
        }).hasGapAfter = true;
    }
    NContentData caption = {.image = NStdIcon::Process};
    if (!options_.isCompact) caption.text = NTranslate("Presets");
    NCaptionButton* last = presetsButton_ = &AddButton("presetbutton", std::move(caption), "Presets",
                                                       [this](auto& click) { ShowPresets(click); });
    if (!options_.isCompact) {
        AddButton("presetprevious", {.image = NStdIcon::Left}, "Previous",
                  [this](auto&) { manager_.LoadPresetByOffset(-1); });
        last = &AddButton("presetnext", {.image = NStdIcon::Right}, "Next",
                          [this](auto&) { manager_.LoadPresetByOffset(1); });
    }
    last->hasGapAfter = true;
}

NPresetBar::~NPresetBar() = default;

NCaptionButton& NPresetBar::AddButton(NString name, NContentData content, const NString& help,
                                      std::function<void(const NOnClickParams& click)> action) {
    NCaptionButton& button = owner_.AddCaptionButton(std::move(name), std::move(content));
    button.help = NHelpText("NPresetBar", help);
    button.OnClick.Connect(*this, [this, action = std::move(action)](const NOnClickParams& click) {
        NTellFailure(owner_, [&] { action(click); });
    });
    return button;
}

void NPresetBar::LoadRandomMix() {
    NTellFailure(owner_, [this] { manager_.LoadRandomMix(); });
}

void NPresetBar::ShowPresets(const NOnClickParams& click) {
    if (click.HoldsAll(NInputState::Control)) {
        manager_.LoadRandomPreset();
    } else if (options_.opensMenu) {
        ShowMenu();
    } else {
        ShowWindow();
    }
}

void NPresetBar::ShowWindow() {
    window_.reset();
    window_ = std::make_unique<NPresetWindow>(owner_, manager_);
    window_->ShowBeside();
    const bool takesPart = NPluginConfiguration::Get(NPluginConfiguration::Switch::OnlinePresetExchange);
    if (takesPart && !options_.exchangePage.IsEmpty()) window_->ExchangePresets(options_.exchangePage);
}

void NPresetBar::ShowMenu() {
    enum { Close = -1, Edit = -2, Add = -3 };
    const NPresetLibrary library(manager_);
    if (!library.Problem().IsEmpty() || !manager_.File().Exists()) return ShowWindow();

    NMenu menu(&owner_);
    std::vector<const NXMLItem*> listed;
    for (const NXMLItem& preset : library.Presets().SubItems("preset")) {
        if (!manager_.Fits(preset)) continue;
        menu.AddItem(std::make_unique<NMenuItem>(manager_.GetCaption(preset), listed.size()));
        listed.push_back(&preset);
    }
    const NString explanation = NTranslate("Shows a preset editor providing additional features.");
    menu.AddItem("Add", explanation, NStdIcon::Add, Add);
    menu.AddItem("Edit", explanation, NStdIcon::Process, Edit);
    menu.AddItem("Close", NTranslate("Closes this menu."), NStdIcon::Close, Close);
    if (menu.ShowModal() != NModalValue::Ok) return;

    const std::int64_t choice = menu.GetResult();
    if (choice >= 0) manager_.LoadPreset(*listed[choice]);
    if (choice == Edit) ShowWindow();
    if (choice == Add) AddPreset();
}

void NPresetBar::AddPreset() {
    const std::optional<NString> name = manager_.HasNames() ? NAskPresetName(owner_, 1) : NString();
    if (!name) return;
    NPresetLibrary library(manager_);
    library.AddPreset(library.Presets(), *name);
}

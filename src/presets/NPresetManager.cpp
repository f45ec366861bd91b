#include "presets/NPresetManager.h"

#include <cmath>

#include "core/NRandom.h"
#include "core/NTranslate.h"
#include "presets/NPresetItems.h"

NPresetManager::NPresetManager(NPresetObject object)
    : object_(std::move(object)), file_(object_.kind, object_.firstPresets) {}

std::vector<const NXMLItem*> NPresetManager::ListFittingPresets(const NXMLItem& folder) const {
    std::vector<const NXMLItem*> presets = NListPresets(folder);
    std::erase_if(presets, [this](const NXMLItem* preset) { return !Fits(*preset); });
    return presets;
}

bool NPresetManager::LoadPresetByOffset(int offset) {
    const NXMLItem document = file_.Read().presets;
    const std::vector<const NXMLItem*> presets = ListFittingPresets(document);
    if (presets.empty()) return false;
    const NPresetPlace last = object_.lastPreset.Get();
    const auto found = std::ranges::find(presets, NFindPreset(document, last));
    const std::int64_t position = (found != presets.end() ? found - presets.begin() : last.number) + offset;
    const auto count = static_cast<std::int64_t>(presets.size());
    LoadFrom(document, *presets[(position % count + count) % count]);
    return true;
}

bool NPresetManager::LoadRandomPreset() {
    const NXMLItem document = file_.Read().presets;
    const std::vector<const NXMLItem*> presets = ListFittingPresets(document);
    if (presets.empty()) return false;
    LoadFrom(document, *presets[NRandomState().Draw() % presets.size()]);
    return true;
}

/** The next step leads past a damaged one. */
void NPresetManager::LoadFrom(const NXMLItem& document, const NXMLItem& preset) {
    object_.lastPreset.Set(NGetPresetPlace(document, preset));
    LoadPreset(preset);
}

/** What mixes are made of. */
struct Ingredients {
    const NXMLItem& folder;
    bool areMany;
};

/** Users can put aside presets that mix well: a few at a time, or many. */
static Ingredients ChooseIngredients(const NXMLItem& presets) {
    const NXMLItem* few = presets.FindSubItemWithAttribute("Directory", "Name", "Randomizer");
    const NXMLItem* many = presets.FindSubItemWithAttribute("Directory", "Name", "Randomizer Multi");
    if (few && many && NRandomState().Draw() % 2 == 0) return {*few, false};
    if (many) return {*many, true};
    return {few ? *few : presets, false};
}

int NPresetManager::LoadRandomMix() {
    const NXMLItem document = file_.Read().presets;
    const auto [folder, areMany] = ChooseIngredients(document);
    std::vector<const NXMLItem*> presets = ListFittingPresets(folder);
    const int count = static_cast<int>(presets.size());
    if (count < 2) return 0;

    const auto draw = [&] {
        const auto drawn = presets.begin() + NRandomState().Draw() % presets.size();
        NXMLItem preset = NDecodePreset(**drawn);
        presets.erase(drawn);
        return preset;
    };
    NXMLItem mix = draw();
    const int additions =
        areMany ? std::clamp(count / 2, 1, 8) : std::clamp(static_cast<int>(std::pow(count, 0.3333)), 1, 5);
    for (int addition = 0; addition < additions; ++addition) mix.MergeFrom(draw(), NRandomState());
    mix.GetOrAddSubItem("ActivePreset").SetAttribute("Edit", 1);  // by which other versions know a mix
    Load(std::move(mix));
    return count;
}

NContentDataRef NPresetManager::GetCaption(const NXMLItem& preset) const {
    if (!HasNames()) return object_.draw(preset);
    const NString name = preset.GetAttribute("name");
    return name.IsEmpty() ? NTranslate("Unnamed preset") : name;
}

void NPresetManager::LoadPreset(const NXMLItem& preset) { Load(NDecodePreset(preset)); }

void NPresetManager::Load(NXMLItem settings) {
    const NPresetPlace last = object_.lastPreset.Get();
    object_.load(settings);
    object_.lastPreset.Set(last);  // the settings have that of another day
    OnPresetLoaded.Post({});
}

NXMLItem NPresetManager::StorePreset(const NString& name) const {
    NXMLItem preset("preset");
    object_.store(preset);
    if (HasNames()) preset.SetAttribute("name", name);
    return preset;
}

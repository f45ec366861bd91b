#include "presets/NPluginPresets.h"

#include "plugin/NFactoryPresets.h"
#include "plugin/NTarvikAudioEffectPlugin.h"

std::unique_ptr<NPresetManager> NMakePluginPresets(NTarvikAudioEffectPlugin& plugin) {
    const auto store = [&](NXMLItem& preset) { plugin.StoreSettings(NSaveTo(preset)); };
    const auto load = [&](NXMLItem& preset) {
        plugin.EditSettings([&] { plugin.StoreSettings(NLoadFrom(preset)); });
    };
    return std::make_unique<NPresetManager>(NPresetObject{.kind = plugin.ProductName(),
                                                          .store = store,
                                                          .load = load,
                                                          .lastPreset = plugin.lastPreset,
                                                          .firstPresets = NLoadFactoryPresets()});
}

std::unique_ptr<NPresetManager> NMakeGroupPresets(NAudioPlugin& plugin, int group, NString kind,
                                                  NLastPreset& lastPreset) {
    NPlugin& effect = plugin.EffectHost().Effect();
    const auto store = [&effect, group](NXMLItem& preset) { effect.StoreParameterGroup(group, preset); };
    const auto load = [&plugin, &effect, group](NXMLItem& preset) {
        plugin.EditSettings([&] { effect.LoadParameterGroup(group, preset); });
    };
    return std::make_unique<NPresetManager>(NPresetObject{std::move(kind), store, load, lastPreset});
}

#include "hosts/NProduct.h"

#include "presets/NPluginPresets.h"

std::unique_ptr<NTarvikAudioEffectPlugin> NCreateAudioPlugin() {
    auto plugin = std::make_unique<NTarvikAudioEffectPlugin>(NString::Borrow(product.name),
                                                             NString::Borrow(product.maker), product.effect);
    NGuard([&] { plugin->SetPresets(NMakePluginPresets(*plugin)); });
    return plugin;
}

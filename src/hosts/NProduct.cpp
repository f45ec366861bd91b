#include "hosts/NProduct.h"

std::unique_ptr<NTarvikAudioEffectPlugin> NCreateAudioPlugin() {
    return std::make_unique<NTarvikAudioEffectPlugin>(NString::Borrow(product.name),
                                                      NString::Borrow(product.maker), product.effect);
}

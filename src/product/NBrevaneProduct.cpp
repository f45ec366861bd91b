#include "compressor/NBrevane.h"
#include "embedded/NEmbeddedPackage.h"
#include "hosts/NProduct.h"

const NProduct product = {.name = "NBrevane",
                          .maker = "Tarvik",
                          .version = "7.10",
                          .webAddress = MAKER_WEB_ADDRESS,
                          .mailAddress = "mailto:" MAKER_MAIL_ADDRESS,
                          .id = "NBrv",
                          .classId = "TarvikfxNBrvNBrv",
                          .effect = NBrevaneAudioEffectPluginInterface};

std::unique_ptr<NModule> NCreateModuleInstance() { return std::make_unique<NModule>(NEmbeddedPackage()); }

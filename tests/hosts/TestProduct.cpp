#include "tests/hosts/TestProduct.h"

#include "hosts/NProduct.h"

const NProduct product = {.name = "Test",
                          .maker = "Tarvik",
                          .version = "1.0",
                          .webAddress = "https://tarvik.example",
                          .mailAddress = "mailto:info@tarvik.example",
                          .id = "Test",
                          .classId = "TarvikfxTestTest",
                          .effect = [](NPlugin* effect, NEffectOpcode opcode, NHostCallParams& arguments) {
                              return NCallEffect<HostedEffect>(effect, opcode, arguments);
                          }};

std::unique_ptr<NModule> NCreateModuleInstance() { return std::make_unique<NModule>(); }

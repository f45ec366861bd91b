#include "tests/hosts/TestProduct.h"

#include "hosts/NProduct.h"
#include "tests/hosts/TestEditor.h"

const NProduct product = {
    .name = "Test",
    .maker = "Tarvik",
    .version = "1.0",
    .webAddress = "https://tarvik.example",
    .mailAddress = "mailto:info@tarvik.example",
    .category = "Fx|Dynamics",
    .id = "Test",
    .classId = "TarvikfxTestTest",
    .effect = [](NPlugin* effect, NEffectOpcode opcode,
                 NHostCallParams& arguments) { return NCallEffect<HostedEffect>(effect, opcode, arguments); },
    .makeEditor = TestEditor::Make};

std::unique_ptr<NModule> NCreateModuleInstance() { return TestEditor::MakeModule(); }

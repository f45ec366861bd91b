/*
 * Joins the compressor's effect and the test editor in one product description. The module comes
 * from TestEditor, too, so that the plug-in can be loaded like any other while its editor is
 * tried.
 */
#include "compressor/NBrevane.h"
#include "hosts/NProduct.h"
#include "tests/hosts/TestEditor.h"

/** The compressor with an editor that is only there to be tried in hosts. */
const NProduct product = {.name = "Test editor",
                          .maker = "Tarvik",
                          .version = "1.0",
                          .webAddress = "https://tarvik.example",
                          .mailAddress = "mailto:info@tarvik.example",
                          .category = "Fx|Dynamics",
                          .id = "NBrE",
                          .classId = "TarvikfxNBrENBrE",
                          .effect = NBrevaneAudioEffectPluginInterface,
                          .makeEditor = TestEditor::Make};

std::unique_ptr<NModule> NCreateModuleInstance() { return TestEditor::MakeModule(); }

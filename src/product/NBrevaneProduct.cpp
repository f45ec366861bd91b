#include "compressor/NBrevane.h"
#include "editor/NCompressorEditor.h"
#include "editor/NEditorModule.h"
#include "editor/NTarvikEditorWindow.h"
#include "hosts/NProduct.h"
#include "resources/presets/NCompressorPresets.h"

static std::unique_ptr<NEditorWindow> MakeEditor(NTarvikAudioEffectPlugin& plugin) {
    static_cast<NEditorModule&>(*NEnsureModule()).CreateWindows();
    NCompressorEditor::Install();
    return std::make_unique<NTarvikEditorWindow>(
        plugin, NEditorProduct{NString::Borrow(product.version), NString::Borrow(product.webAddress),
                               MAKER_MAIL_ADDRESS, MAKER_NOTE_KEY});
}

const NProduct product = {.name = "NBrevane",
                          .maker = "Tarvik",
                          .version = "7.10",
                          .webAddress = MAKER_WEB_ADDRESS,
                          .mailAddress = "mailto:" MAKER_MAIL_ADDRESS,
                          .category = "Fx|Dynamics",
                          .id = "NBrv",
                          .classId = "TarvikfxNBrvNBrv",
                          .effect = NBrevaneAudioEffectPluginInterface,
                          .makeEditor = MakeEditor};

std::unique_ptr<NModule> NCreateModuleInstance() {
    return std::make_unique<NEditorModule>(NCompressorPresets());
}

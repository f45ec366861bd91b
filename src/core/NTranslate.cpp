#include "core/NTranslate.h"

static std::unique_ptr<NTranslator> translator;

void NInstallTranslator(std::unique_ptr<NTranslator> newTranslator) { translator = std::move(newTranslator); }

NString NTranslate(const NString& text, const NString& context) {
    return translator ? translator->Translate(text, context) : text;
}

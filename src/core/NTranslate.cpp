#include "core/NTranslate.h"

static NTranslator* translator = nullptr;

void NInstallTranslator(NTranslator* newTranslator) { translator = newTranslator; }

NString NTranslate(const NString& text, const NString& context) {
    return translator ? translator->Translate(text, context) : text;
}

#pragma once

#include <memory>

#include "core/NString.h"

/** Translates the texts that users see. */
class NTranslator {
public:
    virtual ~NTranslator() = default;

    /** The text in the user's language, or itself where that is not known. */
    virtual NString Translate(const NString& text, const NString& context) = 0;
};

/** Hands texts to a translator from now on, which lives until the module goes. Null leaves them English. */
void NInstallTranslator(std::unique_ptr<NTranslator> translator);
NString NTranslate(const NString& text, const NString& context = {});

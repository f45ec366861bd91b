#pragma once

#include "core/NSortedByName.h"
#include "core/NTranslate.h"

/**
 * Translates the texts that it was given. Capitals and accents make no difference between them.
 *
 *     auto german = std::make_unique<NTranslationTable>();
 *     german->Add("Load", "Laden");
 *     NInstallTranslator(std::move(german));
 */
class NTranslationTable final : public NTranslator {
public:
    void Add(const NString& text, NString translation, const NString& context = {}) {
        translations_.Set(GetKey(text, context), std::move(translation));
    }

    NString Translate(const NString& text, const NString& context) override {
        const NString* const translation = translations_.Find(GetKey(text, context));
        return translation ? *translation : text;
    }

private:
    static NString GetKey(const NString& text, const NString& context) { return context + "\n" + text; }

    NSortedByName<NString> translations_;
};

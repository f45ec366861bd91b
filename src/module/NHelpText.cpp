#include "module/NHelpText.h"

#include "core/NTranslate.h"
#include "module/NModule.h"

NString NHelpText(const NString& className, const NString& heading) {
    NString text = NModule::LoadDocumentation(className, heading);
    text.Trim();
    text.Replace(u'\n', " ");
    return NTranslate(text);
}

#include <cstdio>

#include "audiogui/NSignalGeneratorEditor.h"
#include "editor/NEditorModule.h"
#include "gui/core/NWindow.h"
#include "gui/style/NTexturedStyle.h"
#include "module/ModuleEntry.h"
#include "streams/NEncoding.h"
#include "xml/NXMLItem.h"

class Module : public NEditorModule {
protected:
    std::unique_ptr<NStyle> MakeStyle() override {
        auto style = std::make_unique<NTexturedStyle>();
        style->stylesFolder = SKIN "/NTexturedStyles";
        style->LoadConfiguration(NXMLItem());
        style->Initialize();
        return style;
    }
};

std::unique_ptr<NModule> NCreateModuleInstance() { return std::make_unique<Module>(); }

/** Shows the editors of signal generators in a window of their own, without a host. */
int main() {
    try {
        const NModuleHold module = NEnsureModule();
        static_cast<Module&>(*module).CreateWindows();
        NWindow window(nullptr, "Generators", "Signal generator");
        auto& editor = window.Add<NSignalGeneratorEditor>("Oscillator");
        editor.SetCaption("Oscillator", NCaptionType::Small);
        editor.minimalClientSize = {580, 260};
        window.SetClientControl(&editor);
        window.closesOnDeactivation = false;
        window.ShowModal();
        return 0;
    } catch (const NException& exception) {
        std::fprintf(stderr, "generators: %s\n", NToUTF8(exception.Message()).c_str());
        return 1;
    }
}

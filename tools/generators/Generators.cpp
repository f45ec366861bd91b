#include <cstdio>

#include "dsp/NSignalGenerator.h"
#include "editor/NEditorModule.h"
#include "gui/core/NWindow.h"
#include "gui/graphs/NBarGraph.h"
#include "gui/graphs/NGraphEditor.h"
#include "gui/graphs/NScales.h"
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
        return style;
    }
};

std::unique_ptr<NModule> NCreateModuleInstance() { return std::make_unique<Module>(); }

/** Shows the editors of signal generators in a window of their own, without a host. */
int main() {
    try {
        const NModuleHold module = NEnsureModule();
        static_cast<Module&>(*module).CreateWindows();
        const NSignalGenerator generator;
        NBarGraph steps(
            {.get = [&] { return std::span(generator.steps.levels).first(generator.steps.count); },
             .minimum = -1});
        const NAxisRenderer numbers = NIntegerScale(0, generator.steps.count, 1);
        const NAxisRenderer levels = NPercentScale(-100, 100, 50);

        NWindow window(nullptr, "Generators", "Signal generator");
        auto& editor = window.Add<NGraphEditor>("Steps");
        editor.minimalClientSize = {400, 250};
        editor.horizontal.marks = &numbers;
        editor.vertical.marks = &levels;
        editor.AddGraph(steps);
        window.SetClientControl(&editor);
        window.ShowModal();
        return 0;
    } catch (const NException& exception) {
        std::fprintf(stderr, "generators: %s\n", NToUTF8(exception.Message()).c_str());
        return 1;
    }
}

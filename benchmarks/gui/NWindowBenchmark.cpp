#include <chrono>

#include "audiogui/NMeterGroup.h"
#include "benchmarks/Comparison.h"
#include "gui/core/NWindow.h"
#include "gui/core/NWindows.h"
#include "platform/HostView.h"
#include "platform/MemoryScreen.h"
#include "tests/gui/TestStyle.h"

namespace {

/** A button with a text, or a meter whose bar moves. */
class Part : public NControl {
public:
    explicit Part(NControl& parent, NString name = {}) : NControl(parent, std::move(name)) {
        SetControlType(NControlType::Button);
    }

protected:
    void PaintContent(NDrawer& drawer) override {
        const NContentDataRef caption = NString("Threshold");
        caption->Draw(drawer, GetClientRectangle());
    }
};

/** What a user may wait for, as a peer. */
template <int microseconds> void Wait() {
    const auto end = std::chrono::steady_clock::now() + std::chrono::microseconds(microseconds);
    while (std::chrono::steady_clock::now() < end) continue;
}

const BenchmarkGroup windows([] {
    MemoryScreen::Use();
    NWindows gui(std::make_unique<TestStyle>(), "/nowhere");
    NWindow window(nullptr, "window", "");
    window.savesStateFile = window.autodetectsMinimalSize = false;
    window.SetSize({900, 600});
    for (int i = 0; i < 100; ++i) {
        Part& part = window.Add<Part>();
        part.SetPosition({i % 10 * 88, i / 10 * 57});
        part.SetSize({84, 53});
    }
    window.Show();
    Pump();

    const auto repaint = [](NControl& control) {
        return [&control] {
            control.Invalidate();
            Pump();
        };
    };
    Compare("window with 100 controls", 900, "limit", repaint(window), Wait<4000>);
    Compare("one control of 100", 84, "limit", repaint(*window.GetChildren()[50]), Wait<100>);

    NLevelMeter reduction, output;
    NLoudnessMeter loudness;
    auto& meters = window.Add<NMeterGroup>("meters", reduction, output, loudness);
    meters.SetSize({300, 364});
    Pump();
    double level = 0.25;
    const auto changeOutput = [&] {
        level = 0.75 - level;
        output.Reset();
        output.Feed(0, level, 1);
        meters.Actualise();
        Pump();
    };
    Compare("meter with a new level", 364, "limit", changeOutput, Wait<100>);
});

}  // namespace

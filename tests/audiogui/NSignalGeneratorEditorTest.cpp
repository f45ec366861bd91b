#include <atomic>
#include <thread>

#include "audiogui/NSignalGeneratorEditor.h"
#include "gui/controls/NControlValue.h"
#include "gui/controls/NOkCancelButtons.h"
#include "tests/Texts.h"
#include "tests/gui/Definition.h"
#include "tests/gui/controls/ControlTest.h"

class NSignalGeneratorEditorTest : public ControlTest {
protected:
    NSignalGeneratorEditorTest() {
        NSignalGeneratorEditor::Install(windows);
        editor.SetSize({600, 400});
        Show();
    }

    void PressButton(const NControl& parent, const NString& name) {
        Find<NButton>(parent, name).Press({});
        Pump();
    }
    NWindow& OpenSteps() { return OpenWindow("EditSteps"); }
    NWindow& OpenWindow(const NString& button) {
        PressButton(editor, button);
        return *window.GetOwnedWindows()[window.GetOwnedWindows().Count() - 1];
    }

    static std::string Save(NSignalGenerator& saved) {
        NXMLItem item("value");
        saved.SaveToXML(item);
        NMemoryStream stream;
        item.SaveToStream(stream, NXMLForm::Compact);
        return std::string(stream.GetBytes().begin(), stream.GetBytes().end());
    }
    static std::vector<float> GetPeriod(const NSignalGenerator& of) {
        return {of.Period().begin(), of.Period().end()};
    }

    NSignalGenerator generator;
    int changes = 0;
    NSignalGeneratorEditor& editor = window.Add<NSignalGeneratorEditor>("generator", &generator);
};

TEST_F(NSignalGeneratorEditorTest, ChangesTheGenerator) {
    Find<NControlValue>(editor, "Smoothness")
        .SetText(*Find<NControlValue>(editor, "Smoothness").GetValue(), "50%");
    Pump();
    EXPECT_EQ(generator.smoothness, 0.5);

    // What others have changed meanwhile stays.
    generator.stepDepth = 0.25;
    NControlValue& depth = Find<NControlValue>(editor, "Custom shape");
    depth.SetText(*depth.GetValue(), "100%");
    Pump();
    EXPECT_EQ(generator.stepDepth, 0.25);
    EXPECT_EQ(generator.envelopeDepth, 1);

    NControl& viewer = Find(editor, "Viewer");
    Press(viewer, {100, 20});
    MoveMouse(viewer, {100 + viewer.GetSize().width / 4, 20});
    Release();
    EXPECT_NEAR(generator.phase, 0.25, 0.01);
    TurnWheel(-1);
    EXPECT_NEAR(generator.phase, 0.24, 0.01);

    PressButton(editor, "Convert");
    EXPECT_EQ(generator.mode, NSignalGeneratorMode::Harmonics);
    EXPECT_TRUE(Find(editor, "Magnitudes").IsShownRecursive());
    EXPECT_FALSE(viewer.IsShownRecursive());
    PressButton(editor, "Shape");
    EXPECT_TRUE(viewer.IsShownRecursive());
}

TEST_F(NSignalGeneratorEditorTest, TakesBackWhatIsNotConfirmed) {
    generator.stepDepth = generator.envelopeDepth = 0.5;
    generator.Generate();
    struct Edit {
        NString button;
        std::function<void(NWindow&)> change;
    };
    const auto changeSteps = [this](NWindow& steps) {
        PressButton(steps, "RandomValues");
        PressButton(steps, "RandomShapes");
        for (const auto& button : steps.GetCaptionButtons()) {
            if (button->name != "StepBaseLowest") continue;
            button->state.Set(!button->state.Get());
            button->OnClick.Fire({});
        }
    };
    const auto changeCurve = [this](NWindow&) {
        generator.envelope.points[1].y -= 0.5;
        generator.Generate();
    };
    const Edit edits[] = {{"EditSteps", changeSteps}, {"EditCurve", changeCurve}};
    struct Way {
        const char* name;
        std::function<void(NWindow&)> close;
        bool isKept = false;
    };
    const Way ways[] = {{"cancel", [this](NWindow& opened) { PressButton(opened, "cancelbutton"); }},
                        {"escape", [this](NWindow&) { TypeKey(NKey::Escape); }},
                        {"close", [](NWindow& opened) { opened.RequestClose(); }},
                        {"ok", [this](NWindow& opened) { PressButton(opened, "okbutton"); }, true}};
    for (const auto& [button, change] : edits) {
        for (const auto& [name, close, isKept] : ways) {
            SCOPED_TRACE(NToUTF8(button) + ", " + name);
            const std::string saved = Save(generator);
            const std::vector<float> period = GetPeriod(generator);
            NWindow& opened = OpenWindow(button);
            change(opened);
            EXPECT_NE(GetPeriod(generator), period);
            close(opened);
            Pump();
            EXPECT_EQ(Save(generator) == saved, !isKept);
            EXPECT_EQ(GetPeriod(generator) == period, !isKept);
        }
    }
}

TEST_F(NSignalGeneratorEditorTest, SwitchesTransformations) {
    NWindow& settings = OpenWindow("AdvancedSettings");
    NControl& panel = Find(settings, "Amplitude transformation");
    const NControl& curve = Find(panel, "Curve");
    EXPECT_FALSE(curve.IsEnabledRecursive());
    NCaptionButton& button = *panel.GetCaptionButtons()[0];
    button.state.Set(true);
    button.OnClick.Fire({});
    EXPECT_TRUE(generator.usesAmplitudeTransform);
    EXPECT_FALSE(generator.usesTransform);
    EXPECT_TRUE(curve.IsEnabledRecursive());

    generator.usesAmplitudeTransform = false;
    editor.Actualise();
    EXPECT_FALSE(curve.IsEnabledRecursive());
    EXPECT_FALSE(button.state.Get());
}

/** Cancelling leads back to what was loaded, not to what was there before. */
TEST_F(NSignalGeneratorEditorTest, KeepsWhatWasLoadedMeanwhile) {
    NSignalGenerator other;
    other.steps.count = 12;
    NXMLItem state("state");
    other.SaveToXML(state.GetOrAddSubItem("value"));

    NWindow& steps = OpenSteps();
    PressButton(steps, "RandomValues");
    editor.LoadState(state);
    EXPECT_EQ(Find<NControlValue>(steps, "Count").GetValue()->GetText(), "12");
    PressButton(steps, "RandomValues");
    PressButton(steps, "cancelbutton");
    EXPECT_EQ(Save(generator), Save(other));
}

TEST_F(NSignalGeneratorEditorTest, IsMadeFromDefinitions) {
    NWindow other(nullptr, "other", "");
    other.savesStateFile = false;
    other.LoadFromXML(
        ParseDefinition("<window><signalgeneratoreditor id=\"a\" type=\"sine SQUARE\"/></window>"));
    auto& made = Find<NSignalGeneratorEditor>(other, "a");
    EXPECT_EQ(made.GetGenerator().shape, 4);
    try {
        made.LoadFromXML(ParseDefinition("<signalgeneratoreditor type=\"Square\"/>"));
        FAIL();
    } catch (const NException& exception) {
        EXPECT_GE(exception.Message().Find("Square"), 0);
    }

    generator.shape = 7.5, generator.skew = 0.5, generator.steps.count = 3;
    generator.usesTransform = true;
    NXMLItem state("state");
    EXPECT_TRUE(editor.SaveState(state));
    made.LoadState(state);
    EXPECT_EQ(Save(made.GetGenerator()), Save(generator));
}

TEST_F(NSignalGeneratorEditorTest, DrawsWhileOthersRenderAndLoad) {
    NXMLItem settings("value");
    generator.SaveToXML(settings);
    std::atomic isRunning = true;
    std::thread other([&] {
        while (isRunning) {
            generator.LoadFromXML(settings);
            generator.Generate();
        }
    });
    NWindow& steps = OpenSteps();
    for (int i = 0; i < 10; ++i) {
        PressButton(steps, "RandomValues");
        PressButton(editor, "Harmonics");
        PressButton(editor, "Shape");
        editor.Actualise();
        Pump();
    }
    isRunning = false;
    other.join();
}

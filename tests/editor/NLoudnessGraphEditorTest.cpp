#include "editor/NLoudnessGraphEditor.h"
#include "gui/controls/NButton.h"
#include "tests/gui/controls/ControlTest.h"
#include "xml/NXMLItem.h"

class NLoudnessGraphEditorTest : public ControlTest {
protected:
    NLoudnessGraphEditorTest() {
        editor.SetSize({350, 372});
        Show();
    }

    NBrevane compressor;
    NLoudnessGraphEditor& editor = window.Add<NLoudnessGraphEditor>("Graph", compressor);
};

TEST_F(NLoudnessGraphEditorTest, SetsTheThreshold) {
    const NRect area = editor.GetArea();
    const auto getRow = [&area](double db) {
        return area.top + static_cast<int>(std::lround(db / -60 * (area.Height() - 1)));
    };
    compressor[NBrevane::Threshold].Set(std::sqrt(0.1));  // -20 dB
    Press(editor, {area.left + 9, getRow(-20)});
    MoveMouse(editor, {area.left + 9, getRow(-30)});
    EXPECT_NEAR(40 * std::log10(compressor[NBrevane::Threshold].Get()), -30, 0.2);
    MoveMouse(editor, {area.left + 9, getRow(-55)});
    EXPECT_NEAR(40 * std::log10(compressor[NBrevane::Threshold].Get()), -40, 1e-6);
    Release();
}

TEST_F(NLoudnessGraphEditorTest, StartsTheAnalysisAnew) {
    NLoudnessDistributionProcessor& levels = compressor.LevelAnalysis();
    NLoudnessDistribution::Record heard;
    heard.counts[40] = 100;
    levels.analyses[0].SetRecord(heard);
    auto& enabled = static_cast<NButton&>(*editor.GetLayouts()[1]->GetControls()[0]);

    levels.isEnabled = true;
    Wait(250);
    EXPECT_TRUE(enabled.IsSwitched());
    Click(enabled);
    EXPECT_FALSE(levels.isEnabled);
    EXPECT_EQ(levels.analyses[0].GetRecord().counts[40], 100);
    Click(enabled);
    EXPECT_TRUE(levels.isEnabled);
    EXPECT_EQ(levels.analyses[0].GetRecord().counts[40], 0);
}

TEST_F(NLoudnessGraphEditorTest, DoesNotRememberWhetherAnAnalysisRan) {
    auto& enabled = static_cast<NButton&>(*editor.GetLayouts()[1]->GetControls()[0]);
    enabled.SetSwitched(true);
    NXMLItem lastWindow("ControlState");
    editor.SaveState(lastWindow);
    enabled.SetSwitched(false);
    editor.LoadState(lastWindow);
    EXPECT_FALSE(enabled.IsSwitched());
}

TEST_F(NLoudnessGraphEditorTest, IsPaintedOnlyWhenSomethingHasChanged) {
    Counter paintings;
    editor.OnPainted.Connect<&Counter::Add>(&paintings);
    NLoudnessDistribution::Record heard;
    heard.counts[40] = 100;
    const std::function<void()> changes[] = {
        [&] { compressor[NBrevane::Threshold].Set(0.5); },
        [&] { compressor.LevelAnalysis().analyses[1].SetRecord(heard); },
        [&] { compressor.LevelAnalysis().primary = 2; },
    };
    for (const auto& change : changes) {
        Wait(500);
        paintings.count = 0;
        Wait(1000);
        EXPECT_EQ(paintings.count, 0);
        change();
        Wait(250);
        EXPECT_EQ(paintings.count, 1);
    }
}

#include "audiogui/NSoundGraph.h"
#include "gui/graphs/NGraphEditor.h"
#include "tests/gui/controls/ControlTest.h"

class NSoundGraphTest : public ControlTest {
protected:
    NSoundGraphTest() {
        editor.SetSize({400, 300});
        editor.AddGraph(graph);
        Show();
    }

    NColor GetColorAt(NPointF value) {
        editor.Invalidate();
        Pump();
        const NPoint pixel =
            editor.GetMapping(graph.GetRange()).ToNearestPixel(value) + editor.GetWindowOrigin();
        return window.GetPicture().GetRow(pixel.y)[pixel.x];
    }
    /** Whether the sound is painted there. */
    bool Shows(NPointF value) {
        const NColor shown = GetColorAt(value);
        graph.isVisible = false;
        const NColor hidden = GetColorAt(value);
        graph.isVisible = true;
        return shown != hidden;
    }

    NSoundGraph graph;
    NGraphEditor& editor = window.Add<NGraphEditor>("sound");
};

TEST_F(NSoundGraphTest, ShowsLevelsInEachScaleAndDirection) {
    std::vector<float> beep(10000);
    for (std::size_t index = 0; index < beep.size(); ++index) beep[index] = index % 2 ? 0.5F : -0.25F;
    const std::vector<float> peak = {0, 1, 0}, level = {-0.5F};
    const struct {
        const std::vector<float>& sound;
        NLevelMapping levelMapping;
        bool runsUpwards;
        NPointF inside, outside;
    } cases[] = {{beep, NLevelMapping::Sample, false, {0.7, 0.4}, {0.7, -0.4}},
                 {beep, NLevelMapping::Sample, true, {0.4, 0.7}, {-0.4, 0.7}},
                 {beep, NLevelMapping::Magnitude, false, {0.7, 0.1}, {0.7, 0.6}},
                 {beep, NLevelMapping::Square, false, {0.7, 0.1}, {0.7, 0.4}},
                 {beep, NLevelMapping::Decibels90, false, {0.7, 0.9}, {0.7, 0.97}},
                 {peak, NLevelMapping::Sample, false, {0.25, 0.5}, {0.5, 0.5}},
                 {peak, NLevelMapping::Sample, true, {0.5, 0.25}, {0.5, 0.5}},
                 {level, NLevelMapping::Sample, false, {0.9, -0.5}, {0.9, 0.1}}};
    for (const auto& [sound, levelMapping, runsUpwards, inside, outside] : cases) {
        graph.levelMapping = levelMapping;
        graph.runsUpwards = runsUpwards;
        graph.SetSound({std::make_shared<std::vector<float>>(sound)});
        EXPECT_TRUE(Shows(inside)) << inside.x << ", " << inside.y;
        EXPECT_FALSE(Shows(outside)) << outside.x << ", " << outside.y;
    }
}

TEST_F(NSoundGraphTest, ColoursChannelsByTurns) {
    const auto loud = std::make_shared<std::vector<float>>(10000, 0.5F);
    (*loud)[5000] = -0.5F;
    graph.SetSound({loud});
    const NColor alone = GetColorAt({0.5, 0});
    std::vector<NColor> colors;
    for (std::size_t channel = 0; channel < 3; ++channel) {
        std::vector<NSoundGraph::Channel> channels(3);
        channels[channel] = loud;
        graph.SetSound(channels);
        colors.push_back(GetColorAt({0.5, 0}));
    }
    EXPECT_NE(colors[0], alone);
    EXPECT_NE(colors[0], colors[1]);
    EXPECT_EQ(colors[0], colors[2]);
}

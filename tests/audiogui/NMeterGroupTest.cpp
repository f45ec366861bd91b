#include "audiogui/NMeterGroup.h"
#include "gui/controls/NButton.h"
#include "gui/lists/NMenu.h"
#include "tests/gui/controls/ControlTest.h"

class NMeterGroupTest : public ControlTest {
protected:
    NMeterGroupTest() {
        output.Feed(0, 0.5, 1);
        reduction.Feed(0, 0.5, 1);
        group.SetChannelCount(2);
        group.minimalClientSize = {0, 300};
        Show();
        group.Actualise();
        Pump();
    }

    NControl& GetMeter(int index) { return *group.GetLayouts()[0]->GetControls()[3 * index + 1]; }
    NButton& GetBox(int index) { return static_cast<NMeterControl&>(GetMeter(index)).GetBox(); }

    /** The share of a bar's rows that are lit in a colour. */
    double GetLitShare(int meter, NStdColor color) {
        const NControl& bar = *GetMeter(meter).GetLayouts()[2]->GetControls()[0];
        const NBitmap& picture = bar.GetPicture();
        int count = 0;
        for (int y = 0; y < picture.GetHeight(); ++y)
            if (picture.GetRow(y)[1] == bar.GetStyleColor(color)) ++count;
        return 2.0 * count / picture.GetHeight();
    }

    void ChooseInMenu(int meter, int index, int lastKey = NKey::Enter) {
        Click(GetBox(meter), {3, 3}, NMouseButton::Right);
        TypeKey(NKey::Home);
        for (int i = 0; i < index; ++i) TypeKey(NKey::Down);
        TypeKey(lastKey);
    }

    NLevelMeter reduction, output;
    NLoudnessMeter loudness;
    NMeterGroup& group = window.Add<NMeterGroup>("meters", reduction, output, loudness);
};

TEST_F(NMeterGroupTest, ShowsLevels) {
    constexpr double tolerance = 0.02;  // a row or two
    EXPECT_EQ(GetBox(0).GetText(), "-6.02");
    EXPECT_NEAR(GetLitShare(0, NStdColor::Shape), 6.02 / 20, tolerance);
    EXPECT_EQ(GetBox(1).GetText(), "-6.02");
    EXPECT_NEAR(GetLitShare(1, NStdColor::Shape), std::sqrt(0.5), tolerance);
    EXPECT_EQ(GetLitShare(1, NStdColor::Red), 0);
    EXPECT_EQ(GetBox(2).GetText(), "silence");
    EXPECT_EQ(GetLitShare(2, NStdColor::Shape), 0);

    output.Feed(0, 1, 1);
    reduction.Feed(0, 1, 1);
    loudness.SetFormat(1, 1000);
    loudness.isWeighted = false;
    const std::vector<float> square(3000, 0.0924F);  // 2 LU
    const float* const channel = square.data();
    loudness.Feed(&channel, 3000);
    group.Actualise();
    Pump();
    EXPECT_EQ(GetBox(0).GetText(), "silence");
    EXPECT_NEAR(GetLitShare(0, NStdColor::Shape), 1, tolerance);
    EXPECT_EQ(GetBox(1).GetText(), "0.00");
    EXPECT_NEAR(GetLitShare(1, NStdColor::Red), 0.1, tolerance);
    EXPECT_EQ(GetBox(2).GetText(), "1.6");
    EXPECT_NEAR(GetLitShare(2, NStdColor::Green), 2.0 / 54, tolerance);

    output.Feed(0, 0.1, 1);
    group.Actualise();
    EXPECT_EQ(GetBox(1).GetText(), "0.00") << "the highest level so far";
}

TEST_F(NMeterGroupTest, IsResetByItsBoxes) {
    HoldKey(NKey::Control);
    Click(GetBox(0));
    EXPECT_EQ(reduction.Maximum(), 0);
    EXPECT_EQ(output.Maximum(), 0.5);
    ReleaseKey(NKey::Control);
    Click(GetBox(0));
    EXPECT_EQ(output.Maximum(), 0);
}

TEST_F(NMeterGroupTest, LetsTheUserChooseHowLoudnessIsMeasured) {
    ChooseInMenu(2, 0);
    EXPECT_EQ(loudness.GetMeasure(), NLoudnessMeter::Momentary);
    ChooseInMenu(2, 2);
    EXPECT_EQ(loudness.GetMeasure(), NLoudnessMeter::Integrated);
    EXPECT_TRUE(loudness.isWeighted);
    ChooseInMenu(2, 3);
    EXPECT_FALSE(loudness.isWeighted);
    ChooseInMenu(2, 0, NKey::Escape);
    EXPECT_EQ(loudness.GetMeasure(), NLoudnessMeter::Integrated);
}

TEST_F(NMeterGroupTest, LetsTheUserChooseAmongMoreChannelsThanBars) {
    std::atomic<int> first = 0;
    group.firstChannel = &first;
    ChooseInMenu(1, 2);
    EXPECT_EQ(first, 0);
    group.SetChannelCount(10);
    ChooseInMenu(1, 2);
    ChooseInMenu(1, 0, NKey::Escape);
    EXPECT_EQ(first, 2);
}

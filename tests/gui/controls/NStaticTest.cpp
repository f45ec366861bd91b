#include "gui/controls/NPanelGradient.h"
#include "gui/controls/NProgressBar.h"
#include "gui/controls/NStatic.h"
#include "tests/gui/controls/ControlTest.h"

using NStaticTest = ControlTest;

TEST_F(NStaticTest, KeepsItsContentApartFromOthers) {
    const NContentDataRef shared = "Gain";
    auto& first = window.Add<NStatic>("first", shared);
    auto& second = window.Add<NStatic>("second", shared);
    NXMLItem item;
    item.SetAttribute("text", "Threshold");
    first.LoadFromXML(item);
    EXPECT_EQ(first.GetText(), "Threshold");
    EXPECT_EQ(second.GetText(), "Gain");
}

TEST_F(NStaticTest, NeedsMoreLinesWhereItIsNarrow) {
    auto& text = window.Add<NStaticMultiLine>("text", "A sound engineer sets a threshold in the dark.");
    text.isPlastic = true;
    const NSize least = text.GetContentSize();
    const int wide = text.ComputePlasticSize(NAxis::X, 1000);
    const int narrow = text.ComputePlasticSize(NAxis::X, least.width);
    EXPECT_GT(narrow, 4 * wide);
    EXPECT_LE(text.ComputePlasticSize(NAxis::Y, narrow), least.width);
}

TEST_F(NStaticTest, ShowsHowFarATaskHasCome) {
    auto& bar = window.Add<NProgressBar>("progress");
    bar.SetRange(0, 1, 0.504);
    EXPECT_EQ(bar.GetNormalized(), 0.504);
    bar.SetRange(5, 5, 5);
    EXPECT_EQ(bar.GetNormalized(), 1);
}

TEST_F(NStaticTest, PaintsAGradientInsideItsBorders) {
    auto& panel = window.Add<NPanelGradient>("panel");
    panel.SetSize({20, 52});
    panel.top.own = NColor::FromRGB(200, 0, 0);
    panel.bottom.own = NColor::FromRGB(0, 0, 0);
    panel.topBorder = {NStdColor::Blue};
    panel.bottomBorder = {NStdColor::Blue, 0.5};
    Show();
    const NBitmap& picture = panel.GetPicture();
    EXPECT_EQ(picture.GetPixels()[0], NColor::FromRGB(0, 0, 255));
    EXPECT_EQ(picture.GetPixels()[20 * 51], NColor::FromRGB(0, 0, 127));
    EXPECT_GT(picture.GetPixels()[20 * 1].red, 190);
    EXPECT_LT(picture.GetPixels()[20 * 50].red, 10);
}

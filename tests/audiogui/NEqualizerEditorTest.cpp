#include <thread>

#include "audiogui/NEqualizerEditor.h"
#include "core/NLock.h"
#include "core/NScopedLock.h"
#include "gui/controls/NButton.h"
#include "gui/controls/NEdit.h"
#include "tests/gui/controls/ControlTest.h"

using NAudioFilters::FilterType;

class NEqualizerEditorTest : public ControlTest {
protected:
    NEqualizerEditorTest() {
        editor.SetSize({400, 400});
        Show();
    }

    NPoint At(double frequency, double gain) const {
        return editor.GetMapping(NEqualizerResponseGraph::range)
            .ToNearestPixel({std::log10(frequency), gain});
    }
    void Drag(NPoint from, NPoint to) {
        Press(editor, from);
        MoveMouse(editor, to);
        Release();
    }
    void DoubleClick(NPoint position) {
        Click(editor, position);
        screen.Press(NMouseButton::Left);
        Pump();
        Release();
    }

    void ClickCaptionButton(NWindow& settings, const NString& name) {
        for (const auto& button : settings.GetCaptionButtons())
            if (button->name == name) button->OnClick.Post({});
        Pump();
    }

    NEqualizer equalizer;
    NLock lock;
    int editCount = 0;
    NEqualizerEditor& editor = window.Add<NEqualizerEditor>(
        "EqEditor", NEditSource<NEqualizer>{equalizer, lock, [this](const auto& change) {
                                                change();
                                                ++editCount;
                                            }});
    NEqualizerBand& band = equalizer.bands[3];  // the one that is on, near 1 kHz
};

TEST_F(NEqualizerEditorTest, MovesBands) {
    constexpr double pixelInDb = 0.15;
    Drag(At(band.Frequency(), 0), At(2000, 12));
    EXPECT_NEAR(band.Frequency(), 2000, 30);
    EXPECT_NEAR(band.y, 12, pixelInDb);
    EXPECT_GT(editCount, 0);
    EXPECT_EQ(equalizer.selectedBand, -1);

    HoldKey(NKey::Shift);
    Drag(At(2000, 12), At(5000, -40));
    ReleaseKey(NKey::Shift);
    EXPECT_NEAR(band.Frequency(), 2000, 30);
    EXPECT_EQ(band.y, -24);
    const double width = band.width;
    Drag(At(2000, -24) + NPoint{30, 0}, At(2000, -24) + NPoint{20, 0});
    EXPECT_NEAR(band.width, width - 0.05, 1e-6);
}

TEST_F(NEqualizerEditorTest, MovesDynamicGainsByTheirHandles) {
    const NPoint handle = At(band.Frequency(), 0) - NPoint{0, 30};
    Drag(handle, handle - NPoint{0, 50});
    EXPECT_EQ(band.dynamicGain, 0);
    editor.Points().hasDynamicGains = true;
    Drag(handle, handle - NPoint{0, 50});
    EXPECT_NEAR(band.dynamicGain, 12, 1e-6);
    EXPECT_EQ(band.y, 0);
    Click(editor, handle, NMouseButton::Right);
    EXPECT_EQ(band.dynamicGain, 0);
}

TEST_F(NEqualizerEditorTest, MayTellOfDragsOnlyAtTheirEnd) {
    editor.Points().tellsAtRelease = true;
    Press(editor, At(band.Frequency(), 0));
    MoveMouse(editor, At(2000, 12));
    EXPECT_EQ(band.y, 0);
    Release();
    EXPECT_NEAR(band.y, 12, 0.15);
}

TEST_F(NEqualizerEditorTest, MovesCutsThatAreOn) {
    Drag(At(100, 20), At(200, 20));
    equalizer.lowCut = {2};
    Drag(At(100, 20), At(200, 20));
    EXPECT_NEAR(std::pow(10, equalizer.lowCut->x), 200, 4);
    Drag(At(200, 20), At(200, 20) - NPoint{1000, 0});
    EXPECT_EQ(equalizer.lowCut->x, NLog10Of20);
}

TEST_F(NEqualizerEditorTest, SwitchesBandsWithDoubleClicks) {
    DoubleClick(At(band.Frequency(), 0));
    EXPECT_FALSE(band.isEnabled);
    DoubleClick(At(150, 10));
    EXPECT_TRUE(equalizer.bands[1].isEnabled);
    EXPECT_NEAR(equalizer.bands[1].y, 10, 0.2);
    DoubleClick({1, 1});  // among the labels of the axes
    EXPECT_TRUE(equalizer.bands[0].isEnabled);
    EXPECT_EQ(equalizer.bands[0].x, NLog10Of20);
    EXPECT_EQ(equalizer.bands[0].y, 24);
}

TEST_F(NEqualizerEditorTest, PlaysAndShowsWhatIsUnderThePointer) {
    const auto isCutAt5000 = [this] {
        const auto getColor = [this](double gain) {
            const NPoint place = editor.GetWindowOrigin() + At(5000, gain);
            return screen.GetPixel(window.GetSystemWindow().Id(), place);
        };
        return getColor(-22) != getColor(22);
    };
    EXPECT_FALSE(isCutAt5000());
    HoldKey(NKey::Shift);
    Press(editor, At(200, 12));
    ASSERT_TRUE(equalizer.listening);
    EXPECT_NEAR(equalizer.listening->frequency, 200, 3);
    EXPECT_NEAR(equalizer.listening->width, 0.75, 0.01);
    EXPECT_TRUE(isCutAt5000());
    Release();
    EXPECT_FALSE(equalizer.listening);
    EXPECT_FALSE(isCutAt5000());
    ReleaseKey(NKey::Shift);
}

/** Hosts load songs on threads of their own. */
TEST_F(NEqualizerEditorTest, ShowsBandsWhileAHostLoadsThem) {
    equalizer.lowCut = {2};
    band.y = 6;
    NXMLItem song;
    equalizer.Store(NSaveTo(song));
    band.y = 0;
    std::atomic<bool> isLoading = true;
    std::thread host([&] {
        do {
            const NScopedLock guard(lock);
            equalizer.Store(NLoadFrom(song));
        } while (isLoading);
    });
    for (int i = 0; i < 50; ++i) {
        editor.Invalidate();
        MoveMouse(editor, At(1000, i % 10));
    }
    isLoading = false;
    host.join();
    EXPECT_EQ(band.y, 6);
}

TEST_F(NEqualizerEditorTest, DragsEndWhenTheMouseIsTakenAway) {
    Press(editor, At(band.Frequency(), 0));
    windows.GetWindowSystem().ReleaseMouse();
    EXPECT_EQ(equalizer.selectedBand, -1);
    MoveMouse(editor, At(2000, 12));
    EXPECT_EQ(band.y, 0);
    Release();

    equalizer.autoListens = true;
    Press(editor, At(200, 12));
    windows.GetWindowSystem().ReleaseMouse();
    EXPECT_FALSE(equalizer.listening);
    MoveMouse(editor, At(300, 12));
    EXPECT_FALSE(equalizer.listening);
    Release();
}

TEST_F(NEqualizerEditorTest, ShowsAllSettingsOfABand) {
    Click(editor, At(band.Frequency(), 0), NMouseButton::Right);
    ASSERT_EQ(window.GetOwnedWindows().Count(), 1);
    NWindow& settings = *window.GetOwnedWindows()[0];
    ASSERT_TRUE(settings.IsWindowVisible());
    NControl& types = Find(settings, "bandtype");
    band.y = 6;  // as when the host loads a state
    auto& notch = static_cast<NButton&>(*types.GetChildren()[static_cast<int>(FilterType::Notch)]);
    notch.Press({});
    Pump();
    EXPECT_EQ(band.type, FilterType::Notch);
    EXPECT_EQ(band.y, 6);

    ClickCaptionButton(settings, "copy");
    band.type = FilterType::Peak;
    ClickCaptionButton(settings, "paste");
    EXPECT_EQ(band.type, FilterType::Notch);

    for (const auto& [type, slope] :
         {std::pair(FilterType::LowPass, "24 dB/oct"), std::pair(FilterType::LowPass6, "12 dB/oct")}) {
        band.type = type;
        band.order = 1;
        settings.Actualise();
        EXPECT_EQ(Find<NControlContent>(settings, "Order").GetContent()->GetText(), slope);
    }
}

TEST_F(NEqualizerEditorTest, SavesAndLoadsBands) {
    editor.bandWindowOptions.hasFileButtons = true;
    Click(editor, At(band.Frequency(), 0), NMouseButton::Right);
    NWindow& settings = *window.GetOwnedWindows()[0];
    const auto openFolder = [&](const NString& button) -> NWindow& {
        ClickCaptionButton(settings, button);
        NWindow& dialog = *settings.FindTopShownOwnedWindow();
        NEdit& path = Find<NEdit>(dialog, "path");
        path.TakeFocus();
        path.SetExactText(folder.Path(""));
        TypeKey(NKey::Enter);
        return dialog;
    };
    const auto load = [&] {
        Find(openFolder("load"), "FileList").TakeFocus();
        TypeKey(NKey::Home);
        TypeKey(NKey::Enter);
    };

    band.type = FilterType::Notch;
    Find(openFolder("save"), "filename").TakeFocus();
    screen.Type("hum");
    Pump();
    TypeKey(NKey::Enter);
    band.type = FilterType::Peak;
    load();
    EXPECT_EQ(band.type, FilterType::Notch);

    folder.Write("hum.neqb", "<preset type=\"peak\"/>");
    load();
    EXPECT_EQ(Find<NControlContent>(*settings.FindTopShownOwnedWindow(), "Info").GetText(),
              "Error loading the file \"" + folder.Path("hum.neqb") + "\".");
    TypeKey(NKey::Enter);
    EXPECT_EQ(band.type, FilterType::Notch);
}

#include <cmath>
#include <gmock/gmock.h>
#include <thread>

#include "editor/NAnalyzerWindow.h"
#include "editor/NCompressorEditor.h"
#include "editor/NMIDISlotPanel.h"
#include "editor/NMIDIWindow.h"
#include "editor/NSettingsWindow.h"
#include "editor/NSurroundWindow.h"
#include "editor/NTarvikEditorWindow.h"
#include "gui/controls/NButton.h"
#include "gui/controls/NControlValue.h"
#include "gui/controls/NSelector.h"
#include "gui/controls/NValueButton.h"
#include "gui/core/NWindows.h"
#include "gui/dialogs/NMessageDialogWindow.h"
#include "gui/dialogs/NStringListBoxWithTree.h"
#include "gui/lists/NListBox.h"
#include "gui/style/NCaptionInstance.h"
#include "gui/style/NTexturedStyle.h"
#include "module/ModuleEntry.h"
#include "platform/Clipboard.h"
#include "platform/Desktop.h"
#include "platform/HostView.h"
#include "platform/MemoryScreen.h"
#include "plugin/NPluginConfiguration.h"
#include "tests/streams/TemporaryFolder.h"
#include "xml/NXMLItem.h"

std::unique_ptr<NModule> NCreateModuleInstance() { return std::make_unique<NModule>(); }

/** Notes what it is told. */
class NotingHost final : public NAudioPluginAdapter {
public:
    void BeginTouch(int index) override { calls.emplace_back("begin", index); }
    void EndTouch(int index) override { calls.emplace_back("end", index); }
    void SendAutomation(int index, double value) override {
        calls.emplace_back("move", index);
        automation[index] = value;
        ++changeCount;
    }
    void SendBypassAutomation(bool isOn) override {
        isBypassed = isOn;
        ++changeCount;
    }
    bool ReportLatency() override { return true; }
    void ReportNewState() override { ++changeCount; }
    void GenerateMIDIEvent(int, const std::array<std::uint8_t, 4>&) override {}
    bool ChangeEditorSize(int, int) override { return true; }

    std::map<int, double> automation;
    std::vector<std::pair<std::string, int>> calls;
    bool isBypassed = false;
    int changeCount = 0;  // for which it offers to save the song
};

/** The editor of the compressor in its real look, as a host has it. */
class NTarvikEditorWindowTest : public testing::Test {
protected:
    NTarvikEditorWindowTest() {
        NCompressorEditor::Install();
        plugin_.SetHostAdapter(&host_);
        plugin_.SetSampleRate(48000);
        plugin_.InitProcessing();
        editor_ = std::make_unique<NTarvikEditorWindow>(plugin_, NEditorProduct{"1.0", "web", "mail"});
        editor_->TakeDefaultSize();
        editor_->Open(0);
        Settle();
    }
    ~NTarvikEditorWindowTest() override {
        editor_->Close();
        editor_.reset();
        plugin_.SetHostAdapter(nullptr);
    }

    static std::unique_ptr<NStyle> MakeStyle() {
        auto style = std::make_unique<NTexturedStyle>();
        style->stylesFolder = SKIN "/NTexturedStyles";
        style->LoadConfiguration(NXMLItem());
        style->Initialize();
        return style;
    }

    /** Until what other threads have left to do is shown. */
    void Settle() {
        for (int i = 0; i < 30; ++i) {
            NSleep(10);
            screen_.Advance(10);
            Pump();
        }
    }

    static NControl* Find(NControl& parent, const NString& name) {
        if (parent.GetName() == name) return &parent;
        for (NControl* child : parent.GetChildren())
            if (NControl* found = Find(*child, name)) return found;
        return nullptr;
    }
    template <class Control = NControl> Control& Get(const NString& name) {
        return dynamic_cast<Control&>(*Find(*editor_, name));
    }
    NString TextOf(const NString& name) { return Get<NControlValue>(name).GetText(); }

    static NPoint PlaceOf(const NControl& control, NPoint position = {5, 5}) {
        return control.GetWindow().GetPosition() + control.GetWindowOrigin() + position;
    }
    /** Whatever a click changes in the state, the host hears of it. */
    void Click(const NControl& control, NPoint position = {5, 5}) {
        const auto name = testing::PrintToString(control.GetName());  // it may go
        const NXMLItem state = plugin_.SaveState();
        const int changeCount = host_.changeCount;
        screen_.Advance(1000);
        screen_.Click(PlaceOf(control, position));
        Settle();
        EXPECT_TRUE(host_.changeCount > changeCount || plugin_.SaveState() == state) << name;
    }
    static NCaptionButton& GetCaption(const NControl& control, const NString& name) {
        const auto getName = [](const auto& button) { return button->name; };
        return **std::ranges::find(control.GetCaptionButtons(), name, getName);
    }
    void ClickCaption(const NControl& control, const NString& name) {
        Click(*NCaptionInstance::FindMirror(GetCaption(control, name)));
    }
    void ExpectRoomForEachChoice(const NControlValue& choices) const {
        const int room = choices.GetClientRectangle().Width();
        for (int step = 0; step < choices.GetValue()->GetStepCount(); ++step) {
            const NString text = choices.GetValue()->GetStepText(step);
            EXPECT_LE(windows_.GetStyle().GetFont(NStdFont::Normal).GetTextWidth(text), room)
                << testing::PrintToString(text);
        }
    }
    void TypeKey(int key) {
        screen_.PressKey(key);
        screen_.ReleaseKey(key);
        Settle();
    }

    TemporaryFolder home_;
    int isAtHome_ = setenv("XDG_DATA_HOME", (home_ / "").c_str(), 1);
    NModuleHold module_ = NEnsureModule();
    MemoryScreen& screen_ = MemoryScreen::Use();
    NWindows windows_{MakeStyle(), home_.Path()};
    NotingHost host_;
    NTarvikAudioEffectPlugin plugin_{"NBrevane", "Tarvik", NBrevaneAudioEffectPluginInterface};
    NBrevane& compressor_ = static_cast<NBrevane&>(plugin_.EffectHost().Effect());
    std::unique_ptr<NTarvikEditorWindow> editor_;
};

TEST_F(NTarvikEditorWindowTest, KnobsHostsAndTheEffectShareValues) {
    EXPECT_EQ(editor_->GetSize(), NSize(979, 444));
    const int ratio = plugin_.FindParameter(compressor_[NBrevane::Ratio]);
    Click(Get("Ratio"));
    TypeKey(NKey::End);
    EXPECT_EQ(host_.automation[ratio], 1);
    EXPECT_EQ(compressor_[NBrevane::Ratio].Get(), 20);

    plugin_.SetParameter(ratio, 0);
    Settle();
    EXPECT_EQ(TextOf("Ratio"), "1.00 : 1");
    Get<NControlValue>("Ratio").SetText(*Get<NControlValue>("Ratio").GetValue(), "4");
    Settle();
    EXPECT_EQ(compressor_[NBrevane::Ratio].Get(), 4);
}

TEST_F(NTarvikEditorWindowTest, IsAsLargeInAllModesAndShowsEachChoice) {
    for (const auto mode : {NEditorMode::Sliders, NEditorMode::Knobs, NEditorMode::Buttons}) {
        SCOPED_TRACE(testing::PrintToString(ToString(mode)));
        editor_->Close();
        editor_.reset();
        NPluginConfiguration::SetEditorMode(mode);
        editor_ = std::make_unique<NTarvikEditorWindow>(plugin_, NEditorProduct{"1.0", "web", "mail"});
        editor_->TakeDefaultSize();
        editor_->Open(0);
        EXPECT_EQ(editor_->GetSize(), NSize(979, 444));

        ExpectRoomForEachChoice(Get<NControlValue>("Mode"));
    }
}

TEST_F(NTarvikEditorWindowTest, WindowsGrowWithTheirStyle) {
    screen_.SetMonitors({NRect::Of({4000, 3000})});
    const auto measure = [&](int percent) {
        NXMLItem configuration;
        configuration.SetAttribute("ResizeX", percent / 100.0);
        configuration.SetAttribute("ResizeY", percent / 100.0);
        windows_.GetStyle().LoadConfiguration(configuration);
        windows_.GetStyle().Initialize();

        NTarvikEditorWindow editor(plugin_, NEditorProduct{"1.0", "web", "mail"});
        NSettingsWindow settings(editor, plugin_, "");
        NAnalyzerWindow analyzer(editor, compressor_);
        NMessageDialogWindow question(&editor, "Question",
                                      "Are you sure you want to delete the selected preset?",
                                      NStdBitmap::Question);
        question.AddButton(NButton::Kind::Yes, false);
        question.AddButton(NButton::Kind::No, true);
        std::vector<NSize> sizes;
        for (NWindow* window : std::initializer_list<NWindow*>{&editor, &question, &settings, &analyzer}) {
            window->savesStateFile = false;
            window->PrepareWindowForShow();
            sizes.push_back(window->GetSize());
        }
        return sizes;
    };
    editor_->Close();
    editor_.reset();
    const std::vector<NSize> usual = measure(100);
    constexpr double tolerance = 0.03;
    for (const int percent : {80, 90, 110, 124, 125, 150, 175, 200}) {
        const std::vector<NSize> sizes = measure(percent);
        for (std::size_t i = 0; i < sizes.size(); ++i) {
            SCOPED_TRACE(testing::Message() << "window " << i << " at " << percent << " %");
            const double factor = percent / 100.0;
            EXPECT_NEAR(sizes[i].width / (usual[i].width * factor), 1, tolerance);
            EXPECT_NEAR(sizes[i].height / (usual[i].height * factor), 1, tolerance);
        }
    }
    editor_ = std::make_unique<NTarvikEditorWindow>(plugin_, NEditorProduct());
}

TEST_F(NTarvikEditorWindowTest, HasItsSizeAgainWhenTheStyleHas) {
    screen_.SetMonitors({NRect::Of({4000, 3000})});
    const auto setScale = [&](double factor) {
        const NSize before = editor_->GetSize();
        NXMLItem configuration;
        for (const NString& axis : {NString("ResizeX"), NString("ResizeY")})
            configuration.SetAttribute(axis, factor);
        windows_.GetStyle().LoadConfiguration(configuration);
        windows_.GetStyle().Initialize();
        windows_.UpdateWindowsOfStyle(windows_.GetStyle());
        for (const NSize size : {before, editor_->GetSize()})  // a late host tells both
            editor_->SetWindowRectangle(NRect::Of(size));
        return editor_->GetSize();
    };
    const NSize usual = editor_->GetSize();
    const NSize atHalfMore = setScale(1.5);
    EXPECT_GT(atHalfMore.height, 600);
    setScale(1.93);
    EXPECT_EQ(setScale(1.5), atHalfMore);
    EXPECT_EQ(setScale(1), usual);

    const NSize chosen = {1100, 600};
    editor_->SetSize(chosen);
    setScale(2);
    EXPECT_EQ(setScale(1), chosen);
}

/** However much higher than wide the user has made all. */
TEST_F(NTarvikEditorWindowTest, ShowsAllLabelsAndTitlesWhole) {
    screen_.SetMonitors({NRect::Of({4000, 3000})});
    for (const double x : {0.8, 1.0, 1.5, 2.0}) {
        for (const double y : {0.8, 1.0, 1.5, 2.0}) {
            SCOPED_TRACE(testing::Message() << x << " by " << y);
            NXMLItem configuration;
            configuration.SetAttribute("ResizeX", x);
            configuration.SetAttribute("ResizeY", y);
            windows_.GetStyle().LoadConfiguration(configuration);
            windows_.GetStyle().Initialize();
            windows_.UpdateWindowsOfStyle(windows_.GetStyle());
            const NFont& font = windows_.GetStyle().GetFont(NStdFont::Small);
            const auto& graph = Get<NGraphEditor>("Graph");
            EXPECT_GE(graph.GetArea().left - graph.GetClientRectangle().left, font.GetTextWidth("-60 dB"));
            const NControl& scale = Get("dB");
            EXPECT_GE(scale.GetClientRectangle().Width(), font.GetTextWidth("-20 dB"));
            const NControl& firstButton =
                *NCaptionInstance::FindMirror(*Get("DynamicsGroup").GetCaptionButtons()[0]);
            EXPECT_GE(firstButton.GetPosition().x,
                      windows_.GetStyle().GetFont(NStdFont::Bold).GetTextWidth("Dynamics"));
        }
    }
}

TEST_F(NTarvikEditorWindowTest, OpensInTheDefaultSizeAsFarAsTheScreenHasRoom) {
    screen_.SetMonitors({NRect::Of({1600, 1100})});
    const auto open = [&](int width, int height) {
        NPluginConfiguration::SetDefaultSize("NBrevane", {width, height});
        NTarvikEditorWindow editor(plugin_, NEditorProduct{"1.0", "web", "mail"});
        editor.TakeDefaultSize();
        return editor.GetSize();
    };
    EXPECT_EQ(open(1200, 700), NSize(1200, 700));
    EXPECT_EQ(open(5000, 700), NSize(1569, 700));
    EXPECT_EQ(open(2400, 1400), NSize(1569, 1000));
    EXPECT_EQ(open(10, 10), editor_->GetMinimalSize());
    EXPECT_EQ(NPluginConfiguration::GetDefaultSize("NBrevane"), std::pair(10, 10));
}

TEST_F(NTarvikEditorWindowTest, HostsHearOfOneTouchWhileSomethingIsHeld) {
    const int threshold = plugin_.FindParameter(compressor_[NBrevane::Threshold]);
    auto& graph = Get<NGraphEditor>("Graph");
    const NRect area = graph.GetArea();
    const int line = area.top + static_cast<int>(std::lround(6.02 / 60 * (area.Height() - 1)));
    const std::pair<std::string, int> begin = {"begin", threshold}, end = {"end", threshold};
    const std::pair<const NControl&, NPoint> held[] = {{graph, {area.left + 9, line}},
                                                       {Get("Threshold"), {5, 5}}};
    for (const auto& [control, position] : held) {
        const NPoint place = control.GetWindow().GetPosition() + control.GetWindowOrigin() + position;
        host_.calls.clear();
        screen_.MoveMouse(place);
        screen_.Press();
        Settle();
        ASSERT_FALSE(host_.calls.empty()) << "before any movement";
        for (int distance = 10; distance <= 30; distance += 10) {
            screen_.MoveMouse({place.x + distance, place.y + distance});
            Settle();
        }
        screen_.Release();
        Settle();
        EXPECT_EQ(host_.calls.front(), begin);
        EXPECT_EQ(host_.calls.back(), end);
        EXPECT_EQ(std::ranges::count(host_.calls, std::pair<std::string, int>("move", threshold)),
                  std::ssize(host_.calls) - 2);
        EXPECT_GE(host_.calls.size(), 5);
    }
    screen_.Press();
    Settle();
    EXPECT_NE(host_.calls.back(), end);
    editor_->Close();
    EXPECT_EQ(host_.calls.back(), end);
}

/** As the bridges of many hosts do: a block brings each edit back some time after it was made. */
TEST_F(NTarvikEditorWindowTest, KnobsFollowTheHandHoweverLateHostsReturnEdits) {
    const int gain = plugin_.FindParameter(compressor_[NBrevane::GainOut]);
    const NControlValue& knob = Get<NControlValue>("GainOut");
    const NPoint start = knob.GetWindow().GetPosition() + knob.GetWindowOrigin() + NPoint{5, 24};
    for (const int lateness : {0, 1, 2, 5}) {
        plugin_.SetParameter(gain, 0);
        screen_.MoveMouse(start);
        screen_.Press();
        Pump();
        std::vector<double> edits;
        for (int way = 1; way <= 100 + lateness; ++way) {
            if (way <= 100) screen_.MoveMouse(screen_.GetPointer().point - NPoint{0, 1});
            screen_.Advance(10);
            Pump();
            edits.push_back(host_.automation[gain]);
            if (way > lateness) plugin_.SetParameter(gain, edits[way - lateness - 1]);
        }
        screen_.Release();
        Pump();
        EXPECT_NEAR(plugin_.GetParameter(gain), 0.2, 1e-9) << 10 * lateness << " ms";
        screen_.Advance(1000);
    }
}

TEST_F(NTarvikEditorWindowTest, LatencyFollowsWhoeverSetsTheAttack) {
    const int attack = plugin_.FindParameter(compressor_[NBrevane::Attack]);
    const auto getPosition = [&](double time) { return compressor_[NBrevane::Attack].PositionOf(time); };
    compressor_.looksAhead = true;
    compressor_.ApplyAndNotifyHost();
    for (const auto set : {&NAudioPlugin::SetParameter,
                           static_cast<void (NAudioPlugin::*)(int, double)>(&NAudioPlugin::EditParameter)}) {
        for (const auto& [time, latency] : {std::pair(0.01, 480), std::pair(0.001, 48)}) {
            (plugin_.*set)(attack, getPosition(time));
            Settle();
            EXPECT_EQ(plugin_.GetLatency(), latency);
        }
    }
}

TEST_F(NTarvikEditorWindowTest, AutomaticCompressionShowsBothGains) {
    NLoudnessDistribution::Record heard;
    for (int level = 6; level < 40; ++level) heard.counts[level] = 100000;
    compressor_.LevelAnalysis().analyses[0].SetRecord(heard);
    for (const auto gain : {NBrevane::Gain, NBrevane::GainOut})
        plugin_.SetParameter(plugin_.FindParameter(compressor_[gain]), 0.625);
    Settle();
    EXPECT_EQ(TextOf("GainOut"), "+6.00 dB");
    compressor_.CompressAutomatically(true);
    Settle();
    for (const auto gain : {NBrevane::Gain, NBrevane::GainOut}) {
        EXPECT_EQ(host_.automation[plugin_.FindParameter(compressor_[gain])], 0.5);
        EXPECT_EQ(TextOf(compressor_[gain].id), "0.00 dB");
    }
}

TEST_F(NTarvikEditorWindowTest, NewInstancesKnowNothingOfTheTrackWhoseSettingsTheyHave) {
    compressor_.EditLevelAnalysis([](auto& record) {
        record.primary = 2;
        record.analyses[2].counts[40] = 9;
    });
    plugin_.SetDefaultSettingsToCurrent();
    const NTarvikAudioEffectPlugin other("NBrevane", "Tarvik", NBrevaneAudioEffectPluginInterface);
    const auto record = static_cast<NBrevane&>(other.EffectHost().Effect()).LevelAnalysis().GetRecord();
    EXPECT_EQ(record.primary, 2);
    EXPECT_EQ(record.analyses[2].counts[40], 0);
}

TEST_F(NTarvikEditorWindowTest, ComparesSlotsAndCopiesBetweenThem) {
    const NString before = TextOf("Threshold");
    compressor_.EditParameter(NBrevane::Threshold, 0.5);
    Click(Get("copy"));
    Click(Get("AH"));
    EXPECT_EQ(plugin_.ActiveSlot(), 1);
    EXPECT_EQ(TextOf("Threshold"), before);
    host_.automation.clear();
    Click(Get("paste"));
    EXPECT_EQ(compressor_[NBrevane::Threshold].Get(), 0.5);
    EXPECT_TRUE(host_.automation.contains(plugin_.FindParameter(compressor_[NBrevane::Threshold])));
    for (const char* const damaged : {"", "no settings", "<other/>"}) {
        SetClipboardData("NAudioPluginSettings", damaged);
        Click(Get("paste"));
        EXPECT_EQ(compressor_[NBrevane::Threshold].Get(), 0.5) << damaged;
    }

    const NSize letters = Get("presets").GetSize();
    Click(Get("presets"), {letters.width - 3, 5});
    EXPECT_EQ(plugin_.ActiveSlot(), 7);
    plugin_.MoveToSlot(4, NXMLItem());  // after morphing
    Settle();
    EXPECT_EQ(Get<NSelector>("presets").GetSelected(), 4);
}

TEST_F(NTarvikEditorWindowTest, ButtonsSwitchWhatThePluginDoes) {
    ClickCaption(*editor_, "Bypass");
    EXPECT_TRUE(host_.isBypassed);
    plugin_.isBypassed = false;  // by a host, without a word
    Settle();
    EXPECT_FALSE(GetCaption(*editor_, "Bypass").state.Get());
    ClickCaption(*Find(*editor_, "DynamicsGroup"), "Link");
    EXPECT_FALSE(compressor_.linksChannels);
    ClickCaption(*Find(*editor_, "DynamicsGroup"), "LookAhead");
    EXPECT_GT(plugin_.GetLatency(), 0);
    Click(Get("AGC"));
    Click(Get("Diff"));
    EXPECT_TRUE(plugin_.GetProcessingSettings().hasAutomaticGain);
    EXPECT_TRUE(plugin_.auditionsDifference);
}

TEST_F(NTarvikEditorWindowTest, MeasuresTheOutputGainWhileSoundGoesOn) {
    Click(Get("SetAGC"));
    EXPECT_TRUE(plugin_.GetProcessingSettings().hasAutomaticGain);
    EXPECT_FALSE(plugin_.SaveState().FindAttribute("AGC")) << "a song would keep it on";
    bool& isHidden = Desktop::Get().Find(editor_->GetSystemWindow().Id())->isHostHidden;
    isHidden = true;
    screen_.Advance(4000);
    Settle();
    isHidden = false;
    EXPECT_FALSE(plugin_.GetProcessingSettings().hasAutomaticGain);
    EXPECT_TRUE(host_.automation.contains(plugin_.FindParameter(compressor_[NBrevane::GainOut])));

    Click(Get("SetAGC"));
    EXPECT_TRUE(plugin_.GetProcessingSettings().hasAutomaticGain) << "once more";
    editor_->Close();
    editor_.reset();
    EXPECT_FALSE(plugin_.GetProcessingSettings().hasAutomaticGain);
    editor_ = std::make_unique<NTarvikEditorWindow>(plugin_, NEditorProduct{});
}

TEST_F(NTarvikEditorWindowTest, PaintsNothingWhileNothingHappens) {
    const int count = screen_.GetPictureCount();
    for (int ms = 0; ms < 5000; ms += 50) {
        screen_.Advance(50);
        Pump();
    }
    EXPECT_EQ(screen_.GetPictureCount(), count);
}

TEST_F(NTarvikEditorWindowTest, LeavesNothingBehind) {
    EXPECT_NE(compressor_.Meters(), nullptr);
    editor_->Close();
    editor_.reset();
    EXPECT_EQ(compressor_.Meters(), nullptr);
    editor_ = std::make_unique<NTarvikEditorWindow>(plugin_, NEditorProduct{});
    editor_->Open(0);
    EXPECT_NE(compressor_.Meters(), nullptr);
}

TEST_F(NTarvikEditorWindowTest, OpenSettingsFollowAndChangeOnlyWhatWasClicked) {
    NSettingsWindow window(*editor_, plugin_, "");
    window.ShowWindow();
    dynamic_cast<NCheckBox&>(*Find(window, "Modulator")->GetChildren()[1]).Toggle();
    NSurroundWindow channels(window, plugin_);
    dynamic_cast<NCheckBox&>(*Find(channels, "check3")).Toggle();
    Settle();
    EXPECT_EQ(plugin_.GetProcessingSettings().interpolationStep, 256);
    EXPECT_FALSE(plugin_.GetProcessingSettings().surroundEnables[2]);

    NProcessingSettings settings = plugin_.GetProcessingSettings();
    settings.channelMode = NChannelMode::Right;
    plugin_.SetProcessingSettings(settings);
    Settle();
    const NControl& modes = *Find(window, "Channel");
    const auto isOn = [&](NChannelMode mode) {
        return dynamic_cast<NCheckBox&>(*modes.GetChildren()[static_cast<int>(mode)]).IsOn();
    };
    EXPECT_TRUE(isOn(NChannelMode::Right));
    EXPECT_FALSE(isOn(NChannelMode::LeftAndRight));

    const auto asksFirst = [] {
        return NPluginConfiguration::Get(NPluginConfiguration::Switch::ConfirmationEnabled);
    };
    const bool askedFirst = asksFirst();
    settings.channelMode = NChannelMode::Left;
    plugin_.SetProcessingSettings(settings);
    NSleep(200);  // the window will hear of it, but only after the clicks
    for (const NString& name : {NString("hqupsampling"), NString("showconfirmations")})
        dynamic_cast<NCheckBox&>(*Find(window, name)).Toggle();
    Settle();
    EXPECT_NE(asksFirst(), askedFirst);
    EXPECT_NE(plugin_.GetProcessingSettings().hasHighQualityUpsampling, settings.hasHighQualityUpsampling);
    EXPECT_EQ(plugin_.GetProcessingSettings().channelMode, NChannelMode::Left);
}

TEST_F(NTarvikEditorWindowTest, MenusChangeWhatTheySay) {
    const auto choose = [&](const NString& menu, int entry) {
        ClickCaption(*editor_, menu);
        for (; entry > 0; --entry) {
            screen_.PressKey(NKey::Down);
            screen_.ReleaseKey(NKey::Down);
        }
        TypeKey(NKey::Enter);
    };
    editor_->SetSize({1100, 600});
    choose("settings", 3);
    TypeKey(NKey::Enter);  // closes the message
    EXPECT_EQ(NPluginConfiguration::GetDefaultSize("NBrevane"), std::pair(1100, 600));

    compressor_.EditParameter(NBrevane::Threshold, 0.5);
    choose("settings", 5);
    TypeKey(NKey::Enter);
    NTarvikAudioEffectPlugin next("NBrevane", "Tarvik", NBrevaneAudioEffectPluginInterface);
    EXPECT_EQ(static_cast<NBrevane&>(next.EffectHost().Effect())[NBrevane::Threshold].Get(), 0.5);

    choose("settings", 8);
    EXPECT_EQ(NPluginConfiguration::GetEditorMode(NEditorMode::Knobs), NEditorMode::Buttons);
    EXPECT_TRUE(dynamic_cast<NValueButton*>(Find(*editor_, "Ratio")));

    choose("ChannelMode", 2);
    EXPECT_EQ(plugin_.GetProcessingSettings().channelMode, static_cast<NChannelMode>(2));
    Get<NControlValue>("upsampling").SetStep(1);
    Settle();
    EXPECT_GT(plugin_.GetProcessingSettings().upsamplingFactor, 1);
}

TEST_F(NTarvikEditorWindowTest, TabletModeLeavesThePointerToTheHand) {
    NSettingsWindow window(*editor_, plugin_, "");
    dynamic_cast<NCheckBox&>(*Find(window, "TabletMode")).Toggle();
    Settle();
    windows_.SetTabletMode(false);  // as after a restart of the host
    editor_->Open(0);
    const NControl& knob = Get("Threshold");
    const NPoint place = editor_->GetPosition() + knob.GetWindowOrigin() + NPoint{5, 5};
    screen_.MoveMouse(place);
    screen_.Press();
    Settle();
    const NPoint end = place + NPoint{0, 40};
    screen_.MoveMouse(end);
    Settle();
    screen_.Release();
    Settle();
    EXPECT_EQ(screen_.GetPointer().point, end);
}

TEST_F(NTarvikEditorWindowTest, OpenMIDISettingsShowWhatIsLoadedAndAutomated) {
    const auto isOn = [](const NControl& panel) { return panel.GetCaptionButtons()[0]->state.Get(); };
    plugin_.midiSlots.areControllersEnabled = true;
    plugin_.presetTrigger.enabled.Set(1);
    const auto state = plugin_.SaveState();
    plugin_.midiSlots.areControllersEnabled = false;
    plugin_.presetTrigger.enabled.Set(0);

    NMIDIWindow window(*editor_, plugin_);
    window.ShowWindow();
    Settle();
    auto& panel = *Find(window, "Controllers");
    auto& trigger = *Find(window, "PresetSwitchTrigger");
    EXPECT_FALSE(isOn(panel));
    EXPECT_FALSE(isOn(trigger));
    plugin_.LoadState(state);
    Settle();
    EXPECT_TRUE(isOn(panel));
    EXPECT_TRUE(isOn(trigger));

    NControllerSlot& slot = plugin_.midiSlots.controllers[0];
    auto& invert = dynamic_cast<NCheckBox&>(*Find(panel, "Invert"));
    plugin_.SetParameter(plugin_.FindParameter(slot.invert), 1);
    plugin_.SetParameter(plugin_.FindParameter(slot.enabled), 1);
    Settle();
    EXPECT_TRUE(invert.IsOn());
    EXPECT_EQ(dynamic_cast<NListBox&>(*Find(panel, "slots")).GetItem(0).GetCheck(), NCheckBoxState::On);
    invert.Toggle();
    EXPECT_FALSE(slot.invert.IsOn());
}

TEST_F(NTarvikEditorWindowTest, SlotsLearnWhatIsPlayed) {
    ClickCaption(*editor_, "settings");
    for (const int key : {NKey::Down, NKey::Enter}) TypeKey(key);
    NWindow& window = *editor_->GetOwnedWindows()[0];
    auto& slots = dynamic_cast<NMIDISlotPanel&>(*Find(window, "Controllers"));
    ClickCaption(slots, "Enable");
    ClickCaption(*Find(slots, "MIDI"), "Learn");
    editor_->ShowMIDI({.type = NMIDIEvent::Type::Controller, .channel = 2, .number = 7});
    EXPECT_TRUE(plugin_.midiSlots.areControllersEnabled);
    EXPECT_EQ(plugin_.midiSlots.controllers[0].channel.ToText(), "3");
    EXPECT_EQ(plugin_.midiSlots.controllers[0].controller.ToText(), "7 - Main volume");
    EXPECT_EQ(plugin_.midiSlots.controllers[1].channel.ToText(), "All");
    ClickCaption(*Find(window, "Notes"), "Enable");
    ClickCaption(*Find(*Find(window, "Notes"), "MIDI"), "Learn");
    editor_->ShowMIDI({.type = NMIDIEvent::Type::Note, .channel = 4, .number = 60});
    EXPECT_EQ(plugin_.midiSlots.noteControllers[0].channel.ToText(), "5");
    EXPECT_EQ(plugin_.midiSlots.controllers[0].channel.ToText(), "5");
    EXPECT_EQ(plugin_.midiSlots.controllers[0].controller.ToText(), "Velocity (on)");
    plugin_.ProcessEvent({.type = NMIDIEvent::Type::Controller, .isOfAnyChannel = true, .number = 74});
    Settle();
    EXPECT_EQ(plugin_.midiSlots.controllers[0].channel.ToText(), "All");

    auto& depth = dynamic_cast<NControlValue&>(*Find(slots, "Depth"));
    depth.SetText(*depth.GetValue(), "30");
    ASSERT_EQ(host_.automation.size(), 1);
    EXPECT_EQ(plugin_.GetParameterID(host_.automation.begin()->first),
              "MIDI controllers - Controller 1 Range");

    window.HideWindow();
    editor_->ShowMIDI({.type = NMIDIEvent::Type::Controller, .channel = 2, .number = 7});
    EXPECT_EQ(plugin_.midiSlots.controllers[0].channel.ToText(), "All") << "learns until it is closed";
}

TEST_F(NTarvikEditorWindowTest, SlotsLearnTheCoarsePartOfPreciseControllers) {
    const struct {
        const char* what;
        int pauseMs;  // before each move
        std::vector<std::vector<int>> moves;
        int learned;
    } cases[] = {
        {"small moves send the fine part only", 10, {{1, 33}, {33}, {33}}, 1},
        {"a slow one begins with small moves", 1000, {{33}, {33}, {1, 33}, {33}}, 1},
        {"two in turn", 1000, {{1, 33}, {2, 34}, {33}, {34}, {1, 33}, {34}, {33}}, 1},
        {"the fine part comes first", 10, {{33, 1}, {33, 1}}, 1},
        {"numbered parameters", 10, {{99, 98, 6, 38}, {38}}, 6},
        {"separate knobs", 1000, {{7}, {7}, {39}, {39}}, 39},
        {"a switch above 63", 10, {{32, 64}}, 64},
    };
    for (const auto& [what, pauseMs, moves, learned] : cases) {
        NMIDIWindow window(*editor_, plugin_, 0, true);
        for (const std::vector<int>& move : moves) {
            screen_.Advance(pauseMs);
            for (const int number : move)
                window.Learn({.type = NMIDIEvent::Type::Controller, .channel = 2, .number = number});
        }
        EXPECT_EQ(plugin_.midiSlots.controllers[0].controller.GetIndex(), learned) << what;
    }
}

TEST_F(NTarvikEditorWindowTest, SlotsShowWhateverControllerTheyLearn) {
    NMIDIWindow window(*editor_, plugin_);
    window.ShowWindow();
    ExpectRoomForEachChoice(dynamic_cast<NControlValue&>(*Find(window, "Controller")));
}

TEST_F(NTarvikEditorWindowTest, SlotsHavePresetsOfTheirOwn) {
    constexpr int number = 5;
    NControllerSlot& slot = plugin_.midiSlots.controllers[number];
    NMIDIWindow window(*editor_, plugin_, number, true);
    window.ShowWindow();
    Settle();
    window.Learn({.type = NMIDIEvent::Type::Controller, .channel = 2, .number = 7});
    ClickCaption(window, "presetbutton");
    Click(*Find(*Find(*window.GetOwnedWindows()[0], "listbox"), "add"));
    TypeKey(NKey::Enter);

    slot.controller.Set(1);
    plugin_.EditParameter(slot.invert, 1);
    plugin_.midiSlots.areControllersEnabled = true;
    host_.automation.clear();
    ClickCaption(window, "presetnext");
    EXPECT_EQ(dynamic_cast<NControlValue&>(*Find(window, "Controller")).GetText(), "7 - Main volume");
    EXPECT_FALSE(dynamic_cast<NCheckBox&>(*Find(window, "Invert")).IsOn());
    EXPECT_EQ(host_.automation, (std::map<int, double>{{plugin_.FindParameter(slot.invert), 0}}));
    EXPECT_TRUE(plugin_.midiSlots.areControllersEnabled);
}

TEST_F(NTarvikEditorWindowTest, SlotsMoveTheParameterThatIsChosen) {
    plugin_.midiSlots.areControllersEnabled = true;
    NMIDIWindow window(*editor_, plugin_);
    window.ShowWindow();
    Settle();
    auto& slots = *Find(window, "Controllers");
    dynamic_cast<NListBox&>(*Find(slots, "slots")).SetFocusedItem(3);
    Settle();
    Click(*Find(slots, "Parameter"));
    auto& selector = dynamic_cast<NStringListBoxWithTreeWindow&>(*window.FindTopShownOwnedWindow()).selector;
    selector.SetSelectedValue(plugin_.FindParameter(compressor_[NBrevane::Ratio]));
    TypeKey(NKey::Enter);
    EXPECT_EQ(plugin_.midiSlots.controllers[3].parameterName, "Compressor - Ratio");
    EXPECT_EQ(dynamic_cast<NButton&>(*Find(slots, "Parameter")).GetText(), "Compressor - Ratio");
}

TEST_F(NTarvikEditorWindowTest, AnalysesAreMeasuredInOtherWays) {
    NLoudnessDistributionProcessor& levels = compressor_.LevelAnalysis();
    for (const int index : {1, 2}) levels.analyses[index].SetRecord({.settings = {}, .counts = {1}});
    NAnalyzerWindow(*editor_, compressor_).ShowWindow();  // leaves a state for the next one
    NAnalyzerWindow window(*editor_, compressor_);
    window.ShowWindow();
    Settle();
    EXPECT_EQ(levels.analyses[2].GetRecord().counts[0], 1);
    auto& second = *Find(window, "1");
    Click(*Find(second, "Primary"));
    EXPECT_EQ(levels.primary, 1);
    auto& type = dynamic_cast<NControlValue&>(*Find(second, "Type"));
    type.SetStep(3);
    Settle();
    screen_.MoveMouse(PlaceOf(*Find(type, "Down")));
    screen_.Press();
    Pump();
    plugin_.SetParameter(0, 1);
    NSleep(200);  // the window will hear of it, but only after the next step
    screen_.Advance(200);
    Pump();
    screen_.Release();
    Settle();
    EXPECT_EQ(levels.analyses[1].Settings().type, NLoudnessSourceType::RMS);
    EXPECT_EQ(levels.analyses[1].GetRecord().counts[0], 0) << "levels of another type";
    EXPECT_TRUE(Find(second, "RMS")->IsVisible());
    EXPECT_FALSE(Find(second, "Follower")->IsVisible());

    ClickCaption(window, "presetbutton");
    Click(*Find(*Find(*window.GetOwnedWindows()[0], "listbox"), "add"));
    TypeKey(NKey::Enter);
    ClickCaption(*Find(window, "GeneralSettings"), "LogScale");
    Click(*Find(second, "Reset"));
    levels.primary = 0;
    levels.requestedRangeDb = 3;
    levels.analyses[1].Settings().type = NLoudnessSourceType::Peak;
    levels.analyses[2].SetRecord({.settings = {}, .counts = {1}});
    ClickCaption(window, "presetnext");
    EXPECT_EQ(levels.primary, 1);
    EXPECT_EQ(levels.requestedRangeDb, 15);
    EXPECT_EQ(levels.analyses[3].Settings().release, 10) << "the longest one";
    EXPECT_EQ(levels.analyses[1].Settings().type, NLoudnessSourceType::RMS);
    EXPECT_TRUE(levels.analyses[1].isLogarithmic);
    EXPECT_EQ(levels.analyses[2].GetRecord().counts[0], 0);
}

TEST_F(NTarvikEditorWindowTest, WindowsWorkWhileTheHostLoadsStates) {
    NAnalyzerWindow window(*editor_, compressor_);
    window.ShowWindow();
    NMIDIWindow midi(*editor_, plugin_);
    midi.ShowWindow();
    NXMLItem state = plugin_.SaveState();
    std::atomic<bool> isDone = false;
    std::jthread host([&] {
        while (!isDone) plugin_.LoadState(state);
    });
    NControl& second = *Find(window, "1");
    screen_.Click(PlaceOf(*Find(second, "Primary")));  // Click would compare states that change meanwhile
    Settle();
    dynamic_cast<NControlValue&>(*Find(second, "Type")).SetStep(1);
    Settle();
    isDone = true;
    host.join();
    Settle();
    EXPECT_FALSE(Find(second, "RMS")->IsVisible());
    EXPECT_TRUE(dynamic_cast<NButton&>(*Find(*Find(window, "0"), "Primary")).IsSwitched());
}

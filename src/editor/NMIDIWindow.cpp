#include "editor/NMIDIWindow.h"

#include "core/NTranslate.h"
#include "editor/NMIDISlotPanel.h"
#include "editor/NParameterValue.h"
#include "gui/controls/NOkCancelButtons.h"
#include "gui/controls/NStatic.h"
#include "gui/controls/NSwitcher.h"
#include "gui/core/NLayoutOccupyBorder.h"

static constexpr NString windowHelp =
    "<name>MIDI settings</name> window lets you configure, how the plugin reacts to various MIDI messages. "
    "You "
    "can use MIDI controllers, MIDI notes and you can also configure a controller to switch between presets, "
    "which is especially useful for realtime performances.";
static constexpr NString channelHelp = "<name>Channel</name> defines controller MIDI channel.";
static constexpr NString controllerHelp = "<name>Controller</name> defines source controller.";
static constexpr NString valueHelp =
    "<name>Value</name> defines center value (or minimum in case <reference>interval mode</reference> is "
    "used).";
static constexpr NString maxValueHelp =
    "<name>Max value</name> defines maximum value in case <reference>interval mode</reference> is used.";
static constexpr NString depthHelp =
    "<name>Depth</name> defines the value range, size of the interval from which the values are used.";
static constexpr NString rangeModeHelp =
    "<name>Range mode</name> defines how the parameter range is deduced. <p><value>Up and down</value> mode "
    "makes the values go above and below selected <reference>Value</reference>, which is considered the "
    "center. The interval is compressed if necessary. For example, when value is 10% and range 100%, "
    "possible "
    "outputs are going from 0% to 20%, thus maximal interval around 10%.<p><value>Full range mode</value> is "
    "similar, except the interval is never compressed, so the selected value may not be the center anymore. "
    "For example, when value is 10% and range 50%, possible outputs are going from 0% to 50%. But if value "
    "is "
    "50%, then the interval is from 25% to 75%.<p><value>Up/down only modes</value> goes from the selected "
    "value up/down only. For example, when value is 10% and range 50%, possible outputs are going from 10% "
    "to "
    "60% in up only mode.<p><value>Interval mode</value> is the most simple and goes between specified value "
    "and maximal value.";
static constexpr NString invertHelp =
    "<name>Invert</name> checkbox inverts the controller shape, so minimum becomes maximum etc.";
static constexpr NString noteHelp =
    "<name>Note</name> defines controller's target MIDI note. It is used only in On/off mode.";
static constexpr NString modeHelp =
    "<name>Mode</name> controls how the controller works. <value>Logarithmic</value> scale is useful for "
    "oscillator frequencies, however may not be useful for general parameters. <value>On/off</value> modes "
    "react only to single notes and can be used for triggers. <value>Switch</value> modes are similar, but "
    "only recognize when a note is pressed. In all octaves mode it doesn't matter which octave is used. So "
    "this is useful, when you for example want use any note C to switch something on and off.";
static constexpr NString noteMinimumHelp =
    "<name>Min value</name> defines minimum value for the target parameter.";
static constexpr NString noteMaximumHelp =
    "<name>Max value</name> defines maximum value for the target parameter.";
static constexpr NString triggerHelp =
    "<name>Preset switch trigger panel</name> lets you select a MIDI controller, which will switch presets. "
    "It "
    "provides the same action as clicking the arrows next to the main preset button. When the controller "
    "value gets below 33%, previous preset is loaded. When the controller value gets above 66%, next preset "
    "is loaded.";

static std::vector<NMIDISlotPanel::Slot> ListControllers(NMIDIControllerSlots& midi) {
    std::vector<NMIDISlotPanel::Slot> slots;
    for (NControllerSlot& slot : midi.controllers)
        slots.push_back(
            {slot,
             {{"Channel", channelHelp, slot.channel}, {"Controller", controllerHelp, slot.controller}},
             {{"Value", valueHelp, slot.value, true},
              {"Max value", maxValueHelp, slot.maxValue, true},
              {"Depth", depthHelp, slot.range},
              {"Range mode", rangeModeHelp, slot.rangeMode},
              {"Invert", invertHelp, slot.invert}}});
    return slots;
}

static std::vector<NMIDISlotPanel::Slot> ListNotes(NMIDIControllerSlots& midi) {
    std::vector<NMIDISlotPanel::Slot> slots;
    for (NNoteControllerSlot& slot : midi.noteControllers)
        slots.push_back({slot,
                         {{"Channel", channelHelp, slot.channel}, {"Note", noteHelp, slot.note}},
                         {{"Mode", modeHelp, slot.mode},
                          {"Min value", noteMinimumHelp, slot.value, true},
                          {"Max value", noteMaximumHelp, slot.maxValue, true}}});
    return slots;
}

NMIDIWindow::NMIDIWindow(NControl& owner, NAudioEffectPluginToAudioPluginAdapter& plugin)
    : NWindow(&owner, "MIDISettings", NTranslate("MIDI settings")), plugin_(plugin) {
    SetHelp(NTranslate(windowHelp));
    minimalClientSize = {600, 0};
    savesChildrenState = false;
    const NOkCancelButtons buttons(*this, false);

    NMIDIControllerSlots& midi = plugin.midiSlots;
    controllers_ =
        &Add<NMIDISlotPanel>("Controllers", plugin, ListControllers(midi), midi.areControllersEnabled);
    controllers_->SetCaption(NTranslate("Controllers"));
    controllers_->SetHelp(
        NTranslate("<name>Controllers panel</name> contains settings of MIDI controllers."));
    notes_ = &Add<NMIDISlotPanel>("Notes", plugin, ListNotes(midi), midi.areNoteControllersEnabled);
    notes_->SetCaption(NTranslate("Notes"));
    notes_->SetHelp(
        NTranslate("<name>Notes panel</name> contains settings of MIDI note controllers, thus if "
                   "you want to control parameters using MIDI keys."));
    for (NMIDISlotPanel* panel : {controllers_, notes_}) AddLayout<NLayoutTop>().AddControl(*panel);
    AddPresetTrigger();
    AddLayout<NLayoutOccupyBorder>();  // keeps the gap above the button
}

void NMIDIWindow::AddPresetTrigger() {
    auto& panel = Add<NPanel>("PresetSwitchTrigger");
    panel.SetCaption(NTranslate("Preset switch trigger"));
    panel.SetHelp(NTranslate(triggerHelp));
    AddLayout<NLayoutTop>().AddControl(panel);

    const auto addButton = [&](const NString& name, bool isOn) {
        auto button = std::make_unique<NCaptionButton>(name, NTranslate(name), true, isOn);
        button->OnClick.Connect<&NMIDIWindow::OnTriggerClicked>(this);
        return &panel.AddCaptionButton(std::move(button));
    };
    NPresetTrigger& trigger = plugin_.presetTrigger;
    triggerEnable_ = addButton("Enable", trigger.enabled.IsOn());
    triggerLearn_ = addButton("Learn", false);
    triggerLearn_->hasGapBefore = true;

    auto& form = panel.Add<NContainer>("form");
    panel.SetClientControl(&form);
    triggerForm_ = &form;
    const auto add = [&](const NString& label, const NString& help, NEffectParameter& parameter) {
        auto& control = form.Add<NSwitcher>(label, std::make_unique<NParameterValue>(parameter));
        control.SetHelp(NTranslate(help));
        form.AddLabel(NTranslate(label), control);
    };
    add("Channel", channelHelp, trigger.channel);
    add("Controller", controllerHelp, trigger.controller);
    OnTriggerClicked();
}

void NMIDIWindow::OnTriggerClicked() {
    plugin_.presetTrigger.enabled.Set(triggerEnable_->state.Get());
    triggerForm_->SetEnabled(triggerEnable_->state.Get());
}

/** The number of what was moved, or -1. */
static int FindSource(const NMIDIEvent& event) {
    switch (event.type) {
        case NMIDIEvent::Type::Controller:
            return event.number;
        case NMIDIEvent::Type::Aftertouch:
            return NMIDISource::Aftertouch;
        case NMIDIEvent::Type::PitchBend:
            return NMIDISource::PitchBend;
        default:
            return -1;
    }
}

void NMIDIWindow::Learn(const NMIDIEvent& event) {
    NMIDIControllerSlots& midi = plugin_.midiSlots;
    const int channel = event.channel + 1;
    if (event.type == NMIDIEvent::Type::Note) {
        notes_->Learn([&](int slot) {
            midi.noteControllers[slot].channel.Set(channel);
            midi.noteControllers[slot].note.Set(event.number);
        });
    }
    const int source = FindSource(event);
    if (source < 0) return;
    controllers_->Learn([&](int slot) {
        midi.controllers[slot].channel.Set(channel);
        midi.controllers[slot].controller.Set(source);
    });
    if (!triggerLearn_->state.Get()) return;
    plugin_.presetTrigger.channel.Set(channel);
    plugin_.presetTrigger.controller.Set(source);
    triggerForm_->Invalidate();
}

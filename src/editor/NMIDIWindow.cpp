#include "editor/NMIDIWindow.h"

#include "core/NTranslate.h"
#include "editor/NMIDISlotPanel.h"
#include "editor/NParameterValue.h"
#include "gui/controls/NOkCancelButtons.h"
#include "gui/controls/NScroller.h"
#include "gui/controls/NStatic.h"
#include "gui/controls/NSwitcher.h"
#include "gui/core/NWindows.h"
#include "module/NHelpText.h"

static NString Help(const NString& about) { return NHelpText("NMIDIWindow", about); }

static std::vector<NMIDISlotPanel::Slot> ListControllers(NMIDIControllerSlots& midi) {
    std::vector<NMIDISlotPanel::Slot> slots;
    for (NControllerSlot& slot : midi.controllers)
        slots.push_back({slot,
                         {{"Channel", Help("Channel"), slot.channel},
                          {"Controller", Help("Controller"), slot.controller}},
                         {{"Value", Help("Value"), slot.value, true},
                          {"Max value", Help("Max value"), slot.maxValue, true},
                          {"Depth", Help("Depth"), slot.range},
                          {"Range mode", Help("Range mode"), slot.rangeMode},
                          {"Invert", Help("Invert"), slot.invert}}});
    return slots;
}

static std::vector<NMIDISlotPanel::Slot> ListNotes(NMIDIControllerSlots& midi) {
    std::vector<NMIDISlotPanel::Slot> slots;
    for (NNoteControllerSlot& slot : midi.noteControllers)
        slots.push_back({slot,
                         {{"Channel", Help("Channel"), slot.channel}, {"Note", Help("Note"), slot.note}},
                         {{"Mode", Help("Mode"), slot.mode},
                          {"Min value", Help("Note min value"), slot.value, true},
                          {"Max value", Help("Note max value"), slot.maxValue, true}}});
    return slots;
}

/** What the slots do; whether they are used at all stays as it is. */
static NControlPresets MakePresets(NTarvikAudioEffectPlugin& plugin) {
    return {.kind = plugin.ProductName() + "Controllers",
            .store = [&](NXMLItem& preset) { plugin.StoreMIDISlots(NSaveTo(preset)); },
            .load =
                [&](NXMLItem settings) {
                    plugin.EditSettings([&] { plugin.StoreMIDISlots(NLoadFrom(settings)); });
                }};
}

NMIDIWindow::NMIDIWindow(NControl& owner, NTarvikAudioEffectPlugin& plugin, int slot, bool isLearning)
    : NWindow(&owner, "MIDISettings", NTranslate("MIDI settings")),
      plugin_(plugin),
      presets_(*this, MakePresets(plugin)) {
    SetHelp(NHelpText("NMIDIWindow"));
    minimalClientSize = {600, 0};
    savesChildrenState = false;
    const NOkCancelButtons buttons(*this, false);
    NContainer& page = NScroller::AddPage(*this);

    NMIDIControllerSlots& midi = plugin.midiSlots;
    controllers_ =
        &page.Add<NMIDISlotPanel>("Controllers", plugin, ListControllers(midi), midi.areControllersEnabled);
    controllers_->SetCaption(NTranslate("Controllers"));
    controllers_->SetHelp(Help("Controllers"));
    notes_ = &page.Add<NMIDISlotPanel>("Notes", plugin, ListNotes(midi), midi.areNoteControllersEnabled);
    notes_->SetCaption(NTranslate("Notes"));
    notes_->SetHelp(Help("Notes"));
    for (NMIDISlotPanel* panel : {controllers_, notes_}) page.AddLayout<NLayoutTop>().AddControl(*panel);
    controllers_->Select(slot, isLearning);
    AddPresetTrigger(page);
    Actualise();
}

void NMIDIWindow::AddPresetTrigger(NControl& page) {
    auto& panel = page.Add<NPanel>("PresetSwitchTrigger");
    panel.SetCaption(NTranslate("Preset switch trigger"));
    panel.SetHelp(Help("Preset switch trigger"));
    page.AddLayout<NLayoutTop>().AddControl(panel);

    const auto addButton = [&](const NString& name) {
        NCaptionButton& button = panel.AddCaptionButton(name, NTranslate(name), true);
        button.help = NHelpText("NMIDISlotPanel", name);
        button.OnClick.Connect<&NMIDIWindow::OnTriggerClicked>(this);
        return &button;
    };
    triggerEnable_ = addButton("Enable");
    triggerLearn_ = addButton("Learn");
    triggerLearn_->hasGapAfter = true;

    auto& form = panel.Add<NContainer>("form");
    panel.SetClientControl(&form);
    triggerForm_ = &form;
    const auto add = [&](const NString& label, const NString& help, NEffectParameter& parameter) {
        auto& control = form.Add<NSwitcher>(label, std::make_unique<NParameterValue>(plugin_, parameter));
        control.SetHelp(help);
        form.AddLabel(NTranslate(label), control);
    };
    add("Channel", Help("Channel"), plugin_.presetTrigger.channel);
    add("Controller", Help("Controller"), plugin_.presetTrigger.controller);
}

void NMIDIWindow::Actualise() {
    for (NMIDISlotPanel* panel : {controllers_, notes_}) panel->Actualise();
    triggerEnable_->state.Set(plugin_.presetTrigger.enabled.IsOn());
    triggerForm_->SetEnabled(triggerEnable_->state.Get());
    Invalidate();
}

void NMIDIWindow::OnTriggerClicked() {
    plugin_.EditParameter(plugin_.presetTrigger.enabled, triggerEnable_->state.Get());
    Actualise();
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
        case NMIDIEvent::Type::Note:
            return NMIDISource::VelocityOn;
        default:
            return -1;
    }
}

/**
 * Precise controllers send a coarse part and, at once, a fine one whose number is 32 higher. After small
 * moves, the fine part comes alone. A separate knob with such a number is moved some time after its
 * neighbour.
 */
void NMIDIWindow::NoticeFinePart(const Controller& controller) {
    constexpr int coarseCount = 32, longestGapMs = 150;  // what is played gets here every 100 ms
    const auto [channel, number] = controller;
    const std::int64_t now = NWindows::Get().GetWindowSystem().Now();
    const bool isAtOnce = now - latestMs_ < longestGapMs;
    const bool isBehindCoarsePart = latestController_ == Controller(channel, number - coarseCount);
    if (isAtOnce && isBehindCoarsePart && number < 2 * coarseCount) fineParts_.insert(controller);
    latestController_ = controller;
    latestMs_ = now;
}

void NMIDIWindow::Learn(const NMIDIEvent& event) {
    if (event.type == NMIDIEvent::Type::Controller) {
        const Controller controller(event.channel, event.number);
        NoticeFinePart(controller);
        if (fineParts_.contains(controller)) return;
    }
    NMIDIControllerSlots& midi = plugin_.midiSlots;
    const int channel = event.isOfAnyChannel ? 0 : event.channel + 1;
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
    plugin_.EditSettings([&] {
        plugin_.presetTrigger.channel.Set(channel);
        plugin_.presetTrigger.controller.Set(source);
    });
    triggerForm_->Invalidate();
}

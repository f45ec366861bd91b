#include "plugin/NMIDIControllerSlots.h"

#include "core/NTranslate.h"
#include "plugin/NAudioPlugin.h"

using enum NMIDIEvent::Type;

/** Hosts list the settings of slots after the parameters of the effect. Nothing randomizes them. */
static NParameterDescription Setting(NParameterType type, NString name, double maximum, double byDefault) {
    return {.type = type,
            .name = std::move(name),
            .maximum = maximum,
            .defaultValue = byDefault,
            .isRandomizable = false,
            .order = 73};
}

static NParameterDescription Switch(NString name) { return Setting(NParameterType::Switch, name, 1, 0); }

static NParameterDescription Percents(NString name, double byDefault) {
    NParameterDescription description = Setting(NParameterType::Number, name, 1, byDefault);
    description.unit = &NPercentUnit;
    return description;
}

/** A number that people know by a name. */
static NParameterDescription Number(NString name, std::span<const NString> names, int byDefault) {
    NParameterDescription description = Setting(NParameterType::Integer, name, 0, byDefault);
    description.choices = names;
    return description;
}

static std::span<const NString> ChannelNames() {
    static const std::vector<NString> names = [] {
        std::vector<NString> all{NTranslate("All")};
        for (int channel = 1; channel < NMIDIEvent::channelCount; ++channel)
            all.push_back(NString::FromInteger(channel));
        return all;
    }();
    return names;
}

static constexpr struct {
    int number;
    NString name;
} controllerNames[] = {
    {0, "Bank select"},
    {1, "Modulation wheel"},
    {2, "Breath controller"},
    {4, "Foot controller"},
    {5, "Portamento time"},
    {6, "Data entry MSB"},
    {7, "Main volume"},
    {8, "Balance"},
    {10, "Pan"},
    {12, "Effect control 1"},
    {13, "Effect control 2"},
    {16, "General purpose 1"},
    {17, "General purpose 2"},
    {18, "General purpose 3"},
    {19, "General purpose 4"},
    {64, "Damper pedal"},
    {65, "Portamento"},
    {66, "Sostenuto"},
    {67, "Soft pedal"},
    {68, "Legato footswitch"},
    {69, "Hold 2"},
    {70, "Sound variation"},
    {71, "Timbre/harmonic content"},
    {72, "Release time"},
    {73, "Attack time"},
    {74, "Brightness"},
    {80, "General purpose 5"},
    {81, "General purpose 6"},
    {82, "General purpose 7"},
    {83, "General purpose 8"},
    {84, "Portamento control"},
    {91, "Effects 1 depth"},
    {92, "Effects 2 depth"},
    {93, "Effects 3 depth"},
    {94, "Effects 4 depth"},
    {95, "Effects 5 depth"},
    {96, "Data increment"},
    {97, "Data decrement"},
    {121, "Reset controllers"},
    {122, "Local control"},
    {123, "All notes off"},
    {124, "Omni off"},
    {125, "Omni on"},
    {126, "Mono on"},
    {127, "Poly on"},
};

static std::span<const NString> SourceNames() {
    static const std::vector<NString> names = [] {
        std::vector<NString> all;
        for (int number = 0; number < NMIDISource::Aftertouch; ++number)
            all.push_back(NString::FromInteger(number));
        for (const auto& [number, name] : controllerNames) all[number] += " - " + name;
        for (const NString& name : {NString("Aftertouch"), NString("Pitch-bend"),
                                    NString("Velocity (on & off)"), NString("Velocity (on)")})
            all.push_back(NTranslate(name));
        return all;
    }();
    return names;
}

static NParameterDescription KeyNumber(NString name, int byDefault) {
    NParameterDescription description = Setting(NParameterType::Integer, name, 127, byDefault);
    description.unit = &NMIDINoteUnit;
    return description;
}

template <class Enum> static NParameterDescription Choice(NString name, Enum byDefault) {
    NParameterDescription description = Setting(NParameterType::Choice, name, 0, static_cast<int>(byDefault));
    description.choices = NEnumTexts<Enum>();
    return description;
}

NMIDISlot::NMIDISlot()
    : enabled(Switch("Enabled")),
      value(Percents("Value", 0)),
      maxValue(Percents("MaxValue", 1)),
      channel(Number("Channel", ChannelNames(), 0)) {}

NControllerSlot::NControllerSlot()
    : range(Percents("Range", 1)),
      rangeMode(Choice("Range mode", NRangeMode::Interval)),
      invert(Switch("Invert")),
      controller(Number("Controller", SourceNames(), 1)) {}

NNoteControllerSlot::NNoteControllerSlot()
    : mode(Choice("Mode", NNoteControllerMode::Logarithmic)), note(KeyNumber("Note", 48)) {}

NPresetTrigger::NPresetTrigger()
    : enabled(Switch("Enabled")),
      controller(Number("Controller", SourceNames(), 0)),
      channel(Number("Channel", ChannelNames(), 0)) {}

static bool IsChannel(const NEffectParameter& channel, const NMIDIEvent& event) {
    return channel.GetIndex() == 0 || event.IsFor(channel.GetIndex() - 1);
}

bool NMIDISlot::Hears(const NMIDIEvent& event) const { return enabled.IsOn() && IsChannel(channel, event); }

bool IsMIDISource(int source, const NMIDIEvent& event) {
    switch (event.type) {
        case Controller:
            return source == event.number;
        case Aftertouch:
            return source == NMIDISource::Aftertouch;
        case PitchBend:
            return source == NMIDISource::PitchBend;
        case Note:
            return source == NMIDISource::VelocityOnAndOff ||
                   (event.isOn && source == NMIDISource::VelocityOn);
        default:
            return false;
    }
}

bool NControllerSlot::IsMovedBy(const NMIDIEvent& event) const {
    return Hears(event) && IsMIDISource(controller.GetIndex(), event);
}

double NControllerSlot::Map(double position) const {
    const double from = value.Get(), width = range.Get();
    if (invert.IsOn()) position = -position;
    const double part = (position + 1) / 2;
    switch (static_cast<NRangeMode>(rangeMode.GetIndex())) {
        case NRangeMode::UpAndDown:
            return from + std::min({width / 2, from, 1 - from}) * position;
        case NRangeMode::FullRange:
            return std::clamp(from, width / 2, 1 - width / 2) + width / 2 * position;
        case NRangeMode::UpOnly:
            return from + std::min(width, 1 - from) * part;
        case NRangeMode::DownOnly:
            return from - std::min(width, from) * part;
        case NRangeMode::Interval:
            return from + (maxValue.Get() - from) * part;
    }
    return from;
}

int NPresetTrigger::GetStep(const NMIDIEvent& event) {
    if (!enabled.IsOn() || !IsChannel(channel, event) || !IsMIDISource(controller.GetIndex(), event))
        return 0;
    if (event.type == Note) return 1;
    const double position = event.type == PitchBend ? (event.value + 1) / 2 : event.value;
    const double last = std::exchange(lastPosition_, position);
    if (last >= 1.0 / 3 && position < 1.0 / 3) return -1;
    return last < 2.0 / 3 && position >= 2.0 / 3 ? 1 : 0;
}

/** Where a pitch stands among all that people hear, from 0 to 1. */
static double FindPosition(double pitch, NNoteControllerMode mode) {
    const double hertz = NFrequencyOfC5 * std::exp2((pitch - 60) / 12);
    if (mode == NNoteControllerMode::Linear) return (hertz - 20) / (20000 - 20);
    return (std::log10(hertz) - NLog10Of20) / (NLog10Of20000 - NLog10Of20);
}

std::optional<double> NNoteControllerSlot::Map(const NMIDIEvent& event, double pitch, double position) const {
    using enum NNoteControllerMode;
    const double from = value.Get(), to = maxValue.Get();
    const auto chosen = static_cast<NNoteControllerMode>(mode.GetIndex());
    const bool isNote = event.type == Note;
    if (chosen == Linear || chosen == Logarithmic) {
        const bool isTracked = isNote ? event.isOn : event.type == PitchBend && event.channelHeldCount > 0;
        if (!isTracked) return {};
        return from + (to - from) * FindPosition(pitch, chosen);
    }

    const bool isAnyOctave = chosen == OnOffAllOctaves || chosen == SwitchAllOctaves;
    const int distance = event.number - note.GetIndex();
    if (!isNote || (isAnyOctave ? distance % 12 : distance) != 0) return {};
    if (chosen == OnOff || chosen == OnOffAllOctaves) return event.isOn ? to : from;
    if (!event.isOn) return {};
    return position >= 0.5 ? from : to;
}

NMIDIControllerSlots::NMIDIControllerSlots() {
    const auto addPrefix = [](auto& slots, const NString& prefix) {
        int number = 1;
        for (auto& slot : slots) {
            for (NEffectParameter* parameter : slot.HostParameters())
                parameter->name = NFormatText("{0} {1} {2}", prefix, number, parameter->name);
            ++number;
        }
    };
    addPrefix(controllers, "Controller");
    addPrefix(noteControllers, "Note controller");
}

std::vector<std::unique_ptr<NAutomationAdapter>> NMIDIControllerSlots::CreateParameters() {
    std::vector<std::unique_ptr<NAutomationAdapter>> adapters;
    const auto add = [&](auto& slots, const NString& path) {
        for (auto& slot : slots)
            for (NEffectParameter* parameter : slot.HostParameters())
                adapters.push_back(std::make_unique<NParameterAdapter>(*parameter, path));
    };
    add(controllers, "MIDI controllers");
    add(noteControllers, "MIDI note controllers");
    return adapters;
}

void NMIDIControllerSlots::Process(const NMIDIEvent& event, NAudioPlugin& plugin) {
    if (event.type == Note && event.isOn) pitches_[event.channel].lastNote = event.number;
    if (event.type == PitchBend)
        for (int channel = 0; channel < NMIDIEvent::channelCount; ++channel)
            if (event.IsFor(channel)) pitches_[channel].bend = event.value;

    if (areControllersEnabled) {
        const double position = event.type == PitchBend ? event.value : 2 * event.value - 1;
        for (const NControllerSlot& slot : controllers)
            if (slot.IsMovedBy(event)) plugin.SetParameter(slot.parameterIndex, slot.Map(position));
    }
    if (areNoteControllersEnabled) {
        for (const NNoteControllerSlot& slot : noteControllers) {
            if (!slot.Hears(event)) continue;
            const int channel = slot.channel.GetIndex() - 1;
            const auto& [lastNote, bend] = pitches_[channel >= 0 ? channel : event.channel];
            const double present = plugin.GetParameter(slot.parameterIndex);
            const std::optional<double> position = slot.Map(event, lastNote + bend, present);
            if (position) plugin.SetParameter(slot.parameterIndex, *position);
        }
    }
}

void NMIDIControllerSlots::FindParameters(const NParameterMatcher& matcher) {
    for (NMIDISlot& slot : controllers) slot.FindParameter(matcher);
    for (NMIDISlot& slot : noteControllers) slot.FindParameter(matcher);
}

/** The default is what states without the attribute mean, not always that of a new slot. */
template <class T>
static void StoreSetting(const NXMLStoreContext& context, const NString& attribute, NEffectParameter& setting,
                         T byDefault) {
    T value = static_cast<T>(setting.Get());
    context.Store(attribute, value, byDefault);
    if (!context.isStoring) setting.Set(static_cast<double>(value));
}

void NPresetTrigger::Store(const NXMLStoreContext& context) {
    StoreSetting(context, "Enabled", enabled, 0);
    StoreSetting(context, "Controller", controller, 0);
    StoreSetting(context, "Channel", channel, 0);
}

void NMIDISlot::Store(const NXMLStoreContext& context, double defaultMaxValue,
                      const NParameterMatcher& matcher) {
    StoreSetting(context, "Enabled", enabled, 0);
    StoreSetting(context, "Value", value, 0.0);
    StoreSetting(context, "MaxValue", maxValue, defaultMaxValue);
    StoreSetting(context, "Channel", channel, 0);
    if (context.isStoring) return context.item.SetAttribute("ParameterName", parameterName);
    parameterName = context.item.GetAttribute("ParameterName");
    FindParameter(matcher);
}

void NMIDISlot::FindParameter(const NParameterMatcher& matcher) {
    parameterIndex = matcher.Match(parameterName);
    if (!parameterName.IsEmpty()) parameterName = matcher.NameOf(parameterIndex);
}

void NControllerSlot::Store(const NXMLStoreContext& context, const NParameterMatcher& matcher) {
    NMIDISlot::Store(context, 0, matcher);
    StoreSetting(context, "Range", range, 1.0);
    StoreSetting(context, "Controller", controller, 1);
    StoreSetting(context, "FullRange", rangeMode, static_cast<int>(NRangeMode::UpOnly));
    StoreSetting(context, "Invert", invert, 0);
}

void NNoteControllerSlot::Store(const NXMLStoreContext& context, const NParameterMatcher& matcher) {
    NMIDISlot::Store(context, 1, matcher);
    StoreSetting(context, "Note", note, 48);
    StoreSetting(context, "Mode", mode, NNoteControllerMode::Logarithmic);
    const NString* isLogarithmic = context.isStoring ? nullptr : context.item.FindAttribute("Logarithmic");
    if (isLogarithmic)
        mode.Set(isLogarithmic->ToInteger() != 0);  // of old states: the second mode, or the first
}

/** Slots that are as new have no item. */
template <class Slots>
static void StoreSlots(const NXMLStoreContext& context, const NString& name, Slots& slots,
                       const NParameterMatcher& matcher) {
    NXMLItem& list = context.item.GetOrAddSubItem(name + "s");
    NXMLItem newSlot;
    typename Slots::value_type().Store(NSaveTo(newSlot), matcher);

    int number = 0;
    for (auto& slot : slots) {
        newSlot.name = name + NString::FromInteger(number++);
        const NXMLItem* stored = list.FindSubItem(newSlot.name);
        NXMLItem item = stored && !context.isStoring ? *stored : newSlot;
        slot.Store({context.isStoring, item}, matcher);
        if (!context.isStoring) continue;
        list.DeleteSubItemsNamed(item.name);
        if (item != newSlot) list.subItems.push_back(std::move(item));
    }
}

void NMIDIControllerSlots::Store(const NXMLStoreContext& context, const NParameterMatcher& matcher) {
    StoreSlots(context, "Controller", controllers, matcher);
    StoreSlots(context, "NoteController", noteControllers, matcher);
}

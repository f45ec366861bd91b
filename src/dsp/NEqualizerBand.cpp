/*
 * Stores a band as XML and describes its settings as a table of parameters for hosts. Each
 * parameter pairs a range and a unit for texts with two functions that read and write one field,
 * and GetPosition and SetPosition map that range to 0 to 1. Width is kept on a scale of its own,
 * but files and texts show it as Q.
 */
#include "dsp/NEqualizerBand.h"

#include "core/NFormat.h"
#include "core/NRound.h"

using NAudioFilters::FilterType;

// Leaves out the all-passes, which come after Notch.
static constexpr int typeCount = static_cast<int>(FilterType::Notch) + 1;

void NEqualizerBand::Store(const NXMLStoreContext& context) {
    context.Store("x", x);
    context.Store("y", y);
    context.Store("enabled", isEnabled, true);
    if (context.isStoring)
        context.item.SetAttribute("q", NString::FromDouble(Q(), 6));
    else
        width = WidthOf(context.item.GetAttribute("q").ToDouble());
    context.Store("type", type);
    context.Store("Order", order, 0);
    context.Store("Harmonics.Depth", harmonicsDepth, 0);
    context.Store("Harmonics.MaxCount", harmonicsLimit, harmonicCount);
    context.Store("Harmonics.Semitones", harmonicsSemitones, 12);
    context.Store("Harmonics.Linear", areHarmonicsLinear, false);
    context.Store("L", isOnLeft, true);
    context.Store("R", isOnRight, true);
    context.Store("DynamicGain", dynamicGain, 0);
    // An item without switches leaves them as they are.
    if (context.isStoring || context.item.FindSubItem("Harmonics"))
        context.In("Harmonics").StoreBytes(harmonicSwitches, "Item", 1);

    x = std::clamp(x, NLog10Of20, NLog10Of20000);
    y = std::clamp(y, -24.0, 24.0);
    dynamicGain = std::clamp(dynamicGain, -highestDynamicGain, highestDynamicGain);
    // The equalizer relies on these limits: order 9 makes ten sections, harmonicsLimit is the
    // bound for indices into harmonicSwitches, and a depth within -1 to 1 lets AddBand stop at the
    // first harmonic that is too weak.
    order = std::clamp(order, 0, 9);
    harmonicsDepth = std::clamp(harmonicsDepth, -1.0, 1.0);
    harmonicsLimit = std::clamp(harmonicsLimit, 1, harmonicCount);
    harmonicsSemitones = std::clamp(harmonicsSemitones, 1.0, 48.0);
}

// The field is a template argument, so each instance is a plain function whose address fits into
// the table.
template <double NEqualizerBand::*field> static double Get(const NEqualizerBand& band) { return band.*field; }
template <double NEqualizerBand::*field> static void Set(NEqualizerBand& band, double value) {
    band.*field = value;
}

static constexpr NUnit switchUnit{
    [](double isOn) { return isOn != 0 ? NString("On") : NString("Off"); },
    [](const NString& text) {
        return NString::CompareNoCase(text, "On") == 0 || text.ToInteger() != 0 ? 1.0 : 0;
    }};

// The value is the width, so a higher position means a lower Q.
static constexpr NUnit qUnit{
    [](double width) { return NString::FromDouble(NEqualizerBand{.width = width}.Q(), 6); },
    [](const NString& text) { return NEqualizerBand::WidthOf(NReadNumber(text)); }};

static constexpr NUnit semitonesUnit{[](double semitones) { return NString::FromDouble(semitones, 2); },
                                     NReadNumber};

static NString DescribeType(double type) {
    return NAudioFilters::GetFilterDescription(static_cast<FilterType>(static_cast<int>(type)), 1, " ");
}
static double FindType(const NString& description) {
    // Searches downwards and stops at 0 without comparing, so an unknown text gives Peak.
    int type = typeCount - 1;
    while (type > 0 && NString::CompareNoCase(DescribeType(type), description) != 0) --type;
    return type;
}

std::span<const NEqualizerParameter> NGetEqualizerParameters() {
    using Band = NEqualizerBand;
    static const NEqualizerParameter parameters[] = {
        {"Enable", false, 0, 1, switchUnit, [](const Band& band) { return band.isEnabled ? 1.0 : 0; },
         [](Band& band, double value) { band.isEnabled = value >= 0.5; }},
        {"Frequency", true, NLog10Of20, NLog10Of20000, NFrequencyLogUnit, Get<&Band::x>, Set<&Band::x>},
        {"Gain", true, -24, 24, NGainUnit, Get<&Band::y>, Set<&Band::y>},
        {"Q", true, 0, 1, qUnit, Get<&Band::width>, Set<&Band::width>},
        {"Type",
         false,
         0,
         typeCount - 1,
         {DescribeType, FindType},
         [](const Band& band) { return static_cast<double>(band.type); },
         [](Band& band, double value) {
             // Positions fall between types: 0.3 of the range up to 8 is 2.4, which becomes 2,
             // HighShelf.
             band.type = static_cast<FilterType>(static_cast<int>(NRound(value)));
         }},
        {"Harmonics", true, -1, 1, NPercentUnit, Get<&Band::harmonicsDepth>, Set<&Band::harmonicsDepth>},
        {"Harmonics semitones", true, 1, 48, semitonesUnit, Get<&Band::harmonicsSemitones>,
         Set<&Band::harmonicsSemitones>},
    };
    return parameters;
}

// Puts the number in as given, so a caller with an index from 0 adds one first.
NString NGetEqualizerParameterName(const NEqualizerParameter& parameter, int band) {
    return NFormatText("Equalizer band {0} - {1} {2}", band, parameter.name, band);
}

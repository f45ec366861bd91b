#pragma once

#include <array>
#include <atomic>
#include <functional>
#include <optional>
#include <span>
#include <vector>

#include "core/NEnumNames.h"
#include "values/NValueNumber.h"

class NPresetSource;

/** The names of an enumeration, for a choice. */
template <class Enum> std::span<const NString> NEnumTexts() {
    static const std::vector<NString> texts = [] {
        std::vector<NString> names;
        for (const char* name : NEnumNames<Enum>) names.push_back(NString::Borrow(name));
        return names;
    }();
    return texts;
}

enum class NParameterType { None, Number, Integer, Choice, Switch, Group, Action, Text };

/** What the editor makes of a parameter, where there is a choice. */
enum class NParameterControl {
    Usual,     // a slider, knob or number; a check box for a switch, and a switcher for choices
    Button,    // for a switch
    Caption,   // for a switch: a button in the caption of its group
    Selector,  // for choices: all side by side
    Switcher   // for an integer
};

/** Where the editor shows a parameter. Advanced ones have a window, which shows all but those of Main. */
enum class NParameterPanel { All, Main, Advanced };

/** What hosts, the editor and saved states are told of a parameter. Fits into constexpr tables. */
struct NParameterDescription {
    NParameterType type = NParameterType::Number;
    NString id = {};    // in saved states
    NString name = {};  // as people read it
    NString path = {};  // before the name, and that of the group, where a host lists parameters

    double minimum = 0;  // choices count from 0, and switches are 0 or 1
    double maximum = 1;
    double defaultValue = 0;
    NValueScale scale = NValueScale::Linear;  // any but the logarithmic one
    std::span<const NString> choices = {};

    const NUnit* unit = nullptr;  // for the texts
    NString format = {};          // where there is no unit

    bool isAutomatable = true;
    bool isInterpolated = false;  // moves evenly through a long block
    bool needsApply = true;       // the effect applies its settings after a change
    bool isRandomizable = true;
    bool isRandomizedWhole = false;  // gets no fractions then
    bool isOutputGain = false;       // in decibels; the effect has FindOutputGain
    bool isHighlighted = false;
    bool isHidden = false;
    bool hasSwitch = false;  // of a group: it can be switched off
    bool endsGroup = false;  // belongs to no group, and so do those after it

    /**
     * Songs know parameters by their numbers, so new ones have to come last: they take the version that
     * brings them, such as 711 for 7.11.
     */
    int order = 0;

    // For the editor. What has three values has one for each mode.
    NParameterControl control = NParameterControl::Usual;
    NParameterPanel panel = NParameterPanel::All;
    std::array<int, 3> columns = {};    // of controls in a row from here on; 0: as before
    std::array<int, 3> moves = {};      // how many places later it stands than here, or earlier below 0
    NString icon = {};                  // of a group: a standard one
    bool isCollapsable = false;         // of a group
    std::array<bool, 3> isBeside = {};  // of a group: it stands beside the one before
};

/**
 * A parameter of an effect with its value, which all threads may read and set at any time. Hosts know the
 * value as a position from 0 to 1.
 *
 *     static constexpr NParameterDescription gain{
 *         .id = "Gain", .name = "Input gain", .minimum = -24, .maximum = 24, .unit = &NGainUnit};
 *     NEffectParameter parameter(gain);
 *     parameter.SetPosition(0.75);  // 12 dB
 */
class NEffectParameter : public NParameterDescription {
public:
    explicit NEffectParameter(NParameterDescription description = {});

    /** What the effect works with: on its way to the value that was set while it is interpolated. */
    double Get() const {
        const double between = interpolated_;
        return std::isnan(between) ? value_.load() : between;
    }
    int GetIndex() const { return static_cast<int>(Get()); }
    bool IsOn() const { return Get() != 0; }

    /** Takes the nearest value that is allowed. */
    void Set(double value) { value_ = Fit(value); }

    double Position() const { return PositionOf(value_); }
    void SetPosition(double position) { Set(At(position)); }

    /** The value at a position, and the position of a value. */
    double At(double position) const;
    double PositionOf(double value) const;

    /** Lets the effect work with another value than was set, until EndInterpolation. For the audio thread. */
    void Interpolate(double position) { interpolated_ = Fit(At(position)); }
    void EndInterpolation() { interpolated_ = NAN; }

    NString ToText() const { return TextOf(value_); }
    NString TextOf(double value) const;
    /** The value that a typed text means; nothing where it means none. */
    std::optional<double> Parse(const NString& text) const;

    /** Moves by up to so much of the range, or to any place when the amount is 1. */
    void Randomize(double amount);

    /** Whether there is a value to save and to automate. */
    bool HasValue() const;

    /** The value of a parameter that is a text. On any thread but that of the sound. */
    NString GetText() const;
    void SetText(NString text);

    /** Saves the value as attributes whose names begin with the key. */
    void Store(NXMLItem& item, const NString& key) const;
    /** Takes the default where the item has no value. */
    void Load(const NXMLItem& item, const NString& key);

    /** Whether the user can change it. The editor follows AllParametersChanged. */
    std::atomic<bool> isEnabled = true;

    std::function<void()> action;      // of one that is a button
    NPresetSource* presets = nullptr;  // of a group that has its own

private:
    double Fit(double value) const;
    std::optional<double> FindChoice(const NString& choice) const;
    double Span() const { return maximum - minimum; }

    NString text_;
    std::atomic<double> value_;
    std::atomic<double> interpolated_ = NAN;  // while there is no interpolation
};

#pragma once

#include <functional>

#include "plugin/NAutomationAdapter.h"

class NPresetSource;

/** An object of an effect that hosts see as several parameters, such as an envelope. */
struct NSpecialParameter {
    /** One of the object's numbers. */
    struct Setting {
        NParameterDescription description;
        std::function<double()> get;  // NaN where the object has no such number now
        std::function<void(double value)> set;
    };

    NString name;
    std::vector<Setting> settings = {};
    std::function<void(double amount)> randomize = {};
    int order = 0;  // hosts see objects with a higher one later

    NPresetSource* presets = nullptr;  // of a signal generator
    int randomizeChance = 1;           // such a generator gets other settings once in so many times
};

/**
 * Shows an object to hosts. Its numbers are read and changed under the lock of the effect, which applies its
 * settings then.
 */
class NSpecialParameterAdapter final : public NAutomationAdapter {
public:
    NSpecialParameterAdapter(NSpecialParameter& object, NPlugin& effect);

    void SetValue(int parameter, double position) override;
    double GetValue(int parameter) const override;
    double GetDefaultValue(int parameter) const override;

    NString GetName(int parameter) const override { return scales_[parameter].name; }
    NString GetPath(int) const override { return object_.name; }
    NString GetValueName(int parameter) const override;
    NString GetValueNameFrom01(int parameter, double position) const override;
    std::optional<double> ParseValueName(int parameter, const NString& text) const override;
    void Randomize(double amount) override;

    bool IsInterpolated(int parameter) const override { return scales_[parameter].isInterpolated; }
    void Interpolate(int parameter, double position) override;
    void EndInterpolation(int parameter, double position) override { Interpolate(parameter, position); }

private:
    double ReadNumber(int parameter) const;

    NSpecialParameter& object_;
    NPlugin& effect_;
    std::vector<NEffectParameter> scales_;  // only for texts and positions
};

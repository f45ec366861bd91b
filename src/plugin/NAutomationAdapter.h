#pragma once

#include <atomic>
#include <optional>

#include "plugin/NEffectParameter.h"

class NPlugin;

/** A thing of the plug-in that hosts see as one or several parameters, with positions from 0 to 1. */
class NAutomationAdapter {
public:
    explicit NAutomationAdapter(int parameterCount = 1) : count(parameterCount) {}
    virtual ~NAutomationAdapter() = default;

    /** On any thread, like all that reads or sets a value. */
    virtual void SetValue(int parameter, double position) = 0;
    virtual double GetValue(int parameter) const = 0;
    virtual double GetDefaultValue(int) const { return 0.5; }
    virtual NParameterType GetType(int) const { return NParameterType::Number; }

    virtual NString GetName(int parameter) const = 0;
    /** What stands before the name where parameters are listed. */
    virtual NString GetPath(int parameter) const = 0;

    virtual NString GetValueName(int parameter) const = 0;
    virtual NString GetValueNameFrom01(int parameter, double position) const = 0;
    /** Nothing where the text means no value. */
    virtual std::optional<double> ParseValueName(int parameter, const NString& text) const = 0;

    /** Moves by up to so much, or to any position when the amount is 1. */
    virtual void Randomize(double amount) = 0;

    virtual bool IsFor(const NEffectParameter&) const { return false; }

    // For the audio thread, under the lock of the effect.
    virtual bool IsInterpolated(int) const { return false; }
    /** Lets the effect work with another position than was set, until EndInterpolation. */
    virtual void Interpolate(int, double) {}
    /** The position is the one that was set. */
    virtual void EndInterpolation(int, double) {}

    const int count;
    int first = 0;                           // the host's index of the first of them
    int order = 0;                           // hosts see things with a higher one later
    bool isDynamic = false;                  // the effect may take it away, so hosts do not see it
    std::atomic<bool> needsRefresh = false;  // the editor shows older values
};

/** A parameter of an effect, or of the plug-in itself. */
class NParameterAdapter final : public NAutomationAdapter {
public:
    /** An effect is told of changes, and calls the parameter by an index of its own. */
    explicit NParameterAdapter(NEffectParameter& parameter, NString path, NPlugin* effect = nullptr,
                               int index = 0)
        : parameter_(parameter), path_(std::move(path)), effect_(effect), index_(index) {
        order = parameter.order;
    }

    void SetValue(int, double position) override;
    double GetValue(int) const override { return parameter_.Position(); }
    double GetDefaultValue(int) const override { return parameter_.PositionOf(parameter_.defaultValue); }
    /** Hosts see a group only where it is a switch. */
    NParameterType GetType(int) const override {
        return parameter_.type == NParameterType::Group ? NParameterType::Switch : parameter_.type;
    }

    NString GetName(int) const override { return parameter_.name; }
    NString GetPath(int) const override { return path_; }

    NString GetValueName(int) const override { return parameter_.ToText(); }
    NString GetValueNameFrom01(int, double position) const override;
    std::optional<double> ParseValueName(int, const NString& text) const override;
    void Randomize(double amount) override;
    bool IsFor(const NEffectParameter& parameter) const override { return &parameter == &parameter_; }

    bool IsInterpolated(int) const override { return parameter_.isInterpolated; }
    void Interpolate(int, double position) override { parameter_.Interpolate(position); }
    void EndInterpolation(int, double) override { parameter_.EndInterpolation(); }

private:
    NEffectParameter& parameter_;
    NString path_;
    NPlugin* effect_;
    int index_;
};

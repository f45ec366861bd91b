#pragma once

#include "plugin/NAudioPlugin.h"

/** A parameter of a plug-in as its user edits it. Controls move along its scale, as hosts do. */
class NParameterValue final : public NValue {
public:
    /** The parameter has to live as long. */
    NParameterValue(NAudioPlugin& plugin, NEffectParameter& parameter)
        : plugin_(plugin), parameter_(parameter) {}
    ~NParameterValue() override { EndTouch(); }

    void LoadDefinition(const NXMLItem&) override {}
    const NCharFilter& GetCharFilter() const override;

    NString GetValueText() const override;
    NString GetValueTextFrom01(double position) const override;
    bool ParseText(const NString& text) override;
    NString ToString() const override { return parameter_.ToText(); }
    void FromString(const NString& text) override { ParseText(text); }

    bool SetDefault() override { return SetNormalized(parameter_.PositionOf(parameter_.defaultValue)); }
    void Clamp() override {}
    void BeginTouch() override;
    void EndTouch() override;

    bool Increment(int steps) override { return IncrementAccelerated(steps, 0); }
    bool IncrementAccelerated(int steps, int level) override;
    double GetNormalized() const override { return held_.value_or(parameter_.Position()); }
    bool SetNormalized(double position) override;
    int GetStepCount() const override;

private:
    bool CanRead(const NString& text) const override { return parameter_.Parse(text).has_value(); }
    double GetStepSize() const;
    double GetDragStep() const override;

    NAudioPlugin& plugin_;
    NEffectParameter& parameter_;
    bool isTouched_ = false;
    // Where the user has it during a touch. The parameter may be elsewhere: hosts return edits some time
    // later.
    std::optional<double> held_;
};

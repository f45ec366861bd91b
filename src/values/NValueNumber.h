#pragma once

#include "values/NUnitTexts.h"
#include "values/NValue.h"
#include "values/NValueStorage.h"

/** How far into its range a number stands at a position between 0 and 1. */
enum class NValueScale {
    Logarithmic = 0,  // equal ways are equal ratios
    Linear = 1,       // from here on, the power of the position
    Square = 2,
    Fourth = 4
};

/**
 * A number within a range.
 *
 *     NValueNumber<int> factor(&upsamplingFactor, 1, 16);
 *     factor.format = "{0}x";
 */
template <class T> class NValueNumber : public NValue {
public:
    using Wide = std::conditional_t<std::is_integral_v<T>, long double, double>;  // holds every T exactly

    T minimum;
    T maximum;
    T defaultValue;
    T increment;                              // of a step
    T largestIncrement;                       // of an accelerated step
    const NUnit* unit = nullptr;              // for the texts
    NString format = "{0}";                   // where there is no unit
    NValueScale scale = NValueScale::Linear;  // integers, which have steps, stay linear
    double grid = std::is_integral_v<T>;      // numbers are multiples of this, or any where it is 0

    /** Brings the number into the range, also that of a variable, and takes it for the default. */
    explicit NValueNumber(NValueStorage<T> storage = {}, T from = 0, T to = 100);

    T Get() const { return storage_.Get(); }
    /** Takes the nearest number that is allowed. */
    bool Set(Wide number);
    /** From now on the number is that of a variable, which stays as it is. */
    void Bind(T* variable) { storage_ = variable; }
    /** Both get smaller where a step would pass a hundredth of the range. */
    void SetIncrements(T single, T largest);

    NString TextOf(T number) const;
    /** The number that a text means; not finite where it means none. */
    Wide NumberOf(const NString& text) const;
    /** Where a number stands in the range, from 0 to 1. */
    double PositionOf(Wide number) const;

    void LoadDefinition(const NXMLItem& item) override;
    const NCharFilter& GetCharFilter() const override;

    NString GetValueText() const override { return TextOf(Get()); }
    NString GetValueTextFrom01(double position) const override { return TextOf(Fit(At(position))); }
    bool ParseText(const NString& text) override;
    NString ToString() const override;
    void FromString(const NString& text) override;

    bool SetDefault() override { return Set(defaultValue); }
    void Clamp() override { Set(Get()); }
    bool Increment(int steps) override;
    bool IncrementAccelerated(int steps, int level) override;
    double GetNormalized() const override { return PositionOf(Get()); }
    bool SetNormalized(double position) override { return Set(At(position)); }
    int GetStepCount() const override;

private:
    Wide At(double position) const;
    T Fit(Wide number) const;

    NValueStorage<T> storage_;
};

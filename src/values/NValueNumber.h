#pragma once

#include "values/NUnitTexts.h"
#include "values/NValue.h"
#include "values/NValueStorage.h"

/** How positions from 0 to 1 map to the range of a number. */
enum class NValueScale {
    Logarithmic = 0,  // equal distances are equal ratios
    Linear = 1,       // from here on, the exponent of the position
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
    using Wide = std::conditional_t<std::is_integral_v<T>, long double, double>;  // represents any T exactly

    T minimum;
    T maximum;
    T defaultValue;
    T increment;                              // the size of a step
    T largestIncrement;                       // the limit of an accelerated step
    const NUnit* unit = nullptr;              // for its texts
    NString format = "{0}";                   // for its texts without a unit
    NValueScale scale = NValueScale::Linear;  // must stay linear for integers
    double grid = std::is_integral_v<T>;      // numbers snap to multiples of this, unless it is 0

    /** Clamps the number, or the bound variable, to the range and makes it the default. */
    explicit NValueNumber(NValueStorage<T> storage = {}, T from = 0, T to = 100);

    T Get() const { return storage_.Get(); }
    /** Sets the nearest number on the grid and within the range. */
    bool Set(Wide number);
    /** Uses a variable from now on, with the number that it has. */
    void Bind(T* variable) { storage_ = variable; }
    /** Scales both down when a single step would exceed a hundredth of the range. */
    void SetIncrements(T single, T largest);

    NString TextOf(T number) const;
    /** Reads a typed text, with or without the unit. The result is not finite when there is no number. */
    Wide NumberOf(const NString& text) const;
    /** The position of a number within the range, from 0 to 1. */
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
    bool CanRead(const NString& text) const override { return std::isfinite(NumberOf(text)); }

    /** A step on scales that are not linear, as a part of the whole range. */
    static constexpr double scaleStep = 0.001;

    double GetDragStep() const override;
    /** Sets a number, but moves at least to the next one on the grid. */
    bool Approach(Wide number);
    Wide At(double position) const;
    T Fit(Wide number) const;

    NValueStorage<T> storage_;
};

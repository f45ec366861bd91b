#pragma once

#include "audiogui/NEditSource.h"
#include "dsp/NSignalGenerator.h"
#include "gui/controls/NContainer.h"
#include "values/NValueNumber.h"

/** What a number may be. */
struct NSliderScale {
    double minimum = 0;
    double byDefault = 0;
    double maximum = 1;
    const NUnit& unit = NPercentUnit;
};

/** The sliders of a window for numbers of a signal generator, which they change under its lock. */
class NGeneratorSliders : public NEventTarget {
public:
    using Source = NEditSource<NSignalGenerator>;
    using Kind = NContainer::ValueControl;

    /** The help on a slider stands under its caption in that of the class. */
    NGeneratorSliders(Source source, NString helpClass, Kind kind = Kind::Tracker)
        : source_(std::move(source)), helpClass_(std::move(helpClass)), kind_(kind) {}

    using Scale = NSliderScale;
    /** Adds one to the last layout of a form, behind its caption. The number is one of the generator. */
    NControlValue& Add(NContainer& form, const NString& caption, double& number, const Scale& scale = {});
    void AddWithoutCaption(NContainer& form, const NString& name, double& number, const Scale& scale = {});

    /** Shows what the numbers are now. */
    void Actualise();

private:
    struct Slider {
        NControlValue* control;
        double* number;

        NValueNumber<double>& GetValue() const;
    };
    void Connect(NControlValue& control, double& number);

    const Source source_;
    const NString helpClass_;
    const Kind kind_;
    std::vector<Slider> sliders_;
};

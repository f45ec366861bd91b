#include "audiogui/NGeneratorSliders.h"

#include "core/NTranslate.h"
#include "gui/controls/NTracker.h"
#include "module/NHelpText.h"

static std::unique_ptr<NValue> MakeValue(double number, const NGeneratorSliders::Scale& scale) {
    auto value = std::make_unique<NValueNumber<double>>(number, scale.minimum, scale.maximum);
    value->defaultValue = scale.byDefault;
    value->unit = &scale.unit;
    return value;
}

NControlValue& NGeneratorSliders::Add(NContainer& form, const NString& caption, double& number,
                                      const Scale& scale) {
    NControlValue& control =
        form.AddValueControl(kind_, NTranslate(caption), caption, MakeValue(number, scale));
    control.SetHelp(NHelpText(helpClass_, caption));
    Connect(control, number);
    return control;
}

void NGeneratorSliders::AddWithoutCaption(NContainer& form, const NString& name, double& number,
                                          const Scale& scale) {
    auto& control = form.Add<NTracker>(name, MakeValue(number, scale));
    form.GetLayouts()[form.GetLayouts().Count() - 1]->AddControl(control);
    Connect(control, number);
}

void NGeneratorSliders::Connect(NControlValue& control, double& number) {
    const Slider slider{&control, &number};
    control.OnNotify.Connect(*this, [this, slider] {
        source_.Edit([&](NSignalGenerator&) { *slider.number = slider.GetValue().Get(); });
    });
    sliders_.push_back(slider);
}

NValueNumber<double>& NGeneratorSliders::Slider::GetValue() const {
    return static_cast<NValueNumber<double>&>(*control->GetValue());
}

void NGeneratorSliders::Actualise() {
    {
        const NScopedLock guard(source_.lock);
        for (const Slider& slider : sliders_) slider.GetValue().Set(*slider.number);
    }
    for (const Slider& slider : sliders_) slider.control->Actualise();
}

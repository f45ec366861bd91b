#include "plugin/NEqualizerParameter.h"

#include "dsp/NEqualizer.h"

static NParameterDescription Describe(const NEqualizerParameter& parameter, int band) {
    static const NEqualizer byDefault;
    const bool hasSteps = !parameter.isInterpolated;
    return {.type = hasSteps ? NParameterType::Integer : NParameterType::Number,
            .name = NGetEqualizerParameterName(parameter, band + 1),
            .minimum = parameter.minimum,
            .maximum = parameter.maximum,
            .defaultValue = parameter.get(byDefault.bands[band]),
            .unit = &parameter.unit,
            .isInterpolated = parameter.isInterpolated};
}

NSpecialParameter NMakeEqualizerParameter(NEqualizer& equalizer) {
    NSpecialParameter object;
    for (int band = 0; band < NEqualizer::bandCount; ++band) {
        for (const NEqualizerParameter& parameter : NGetEqualizerParameters()) {
            const auto get = [&equalizer, &parameter, band] { return parameter.get(equalizer.bands[band]); };
            const auto set = [&equalizer, &parameter, band](double value) {
                parameter.set(equalizer.bands[band], value);
            };
            object.settings.push_back({Describe(parameter, band), get, set});
        }
    }
    return object;
}

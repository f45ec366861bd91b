#include "gui/core/NValueLoader.h"

#include "core/NThread.h"
#include "gui/content/NHorizontalObjectLayout.h"
#include "gui/content/NVerticalObjectLayout.h"
#include "gui/core/NCaptionType.h"
#include "gui/core/NCheckBoxState.h"
#include "gui/core/NControlType.h"
#include "gui/core/NModalValue.h"
#include "gui/core/NNamedMaker.h"
#include "gui/core/NWindows.h"
#include "gui/draw/NStdBitmap.h"
#include "gui/draw/NStdColor.h"
#include "gui/draw/NStdCursor.h"
#include "gui/draw/NStdFont.h"
#include "gui/draw/NStdIcon.h"
#include "values/NLocale.h"
#include "values/NValueChoice.h"
#include "values/NValueUnits.h"

template <class Value> static std::unique_ptr<NValue> MakeValue() { return std::make_unique<Value>(); }

using ValueMaker = std::unique_ptr<NValue>();
static constexpr NamedMaker<ValueMaker> valueMakers[] = {
    {"int", &MakeValue<NValueNumber<int>>},
    {"int32", &MakeValue<NValueNumber<int>>},
    {"int64", &MakeValue<NValueNumber<std::int64_t>>},
    {"int16", &MakeValue<NValueNumber<std::int16_t>>},
    {"float", &MakeValue<NValueNumber<float>>},
    {"double", &MakeValue<NValueNumber<double>>},
    {"stepdouble", &MakeValue<NValueStepDouble>},
    {"percents", &MakeValue<NValuePercents>},
    {"frequency", &MakeValue<NValueFrequency>},
    {"frequencylog", &MakeValue<NValueFrequencyLog>},
    {"frequencylinear", &MakeValue<NValueFrequencyLinear>},
    {"volume", &MakeValue<NValueVolume>},
    {"panorama", &MakeValue<NValuePan>},
    {"pitch", &MakeValue<NValuePitch>},
    {"timems", &MakeValue<NValueTimeMS>},
    {"language", &MakeValue<NValueEnum<NLocale::Language>>},
    {"country", &MakeValue<NValueEnum<NLocale::Country>>},
    {"stdicon", &MakeValue<NValueEnum<NStdIcon>>},
    {"stdbitmap", &MakeValue<NValueEnum<NStdBitmap>>},
    {"stdcursor", &MakeValue<NValueEnum<NStdCursor>>},
    {"stdfont", &MakeValue<NValueEnum<NStdFont>>},
    {"stdcolor", &MakeValue<NValueEnum<NStdColor>>},
    {"horizontalobjectlayout", &MakeValue<NValueEnum<NHorizontalObjectLayout>>},
    {"verticalobjectlayout", &MakeValue<NValueEnum<NVerticalObjectLayout>>},
    {"threadpriority", &MakeValue<NValueEnum<NThread::Priority>>},
    {"controltype", &MakeValue<NValueEnum<NControlType>>},
    {"captiontype", &MakeValue<NValueEnum<NCaptionType>>},
    {"modalvalue", &MakeValue<NValueEnum<NModalValue>>},
    {"checkboxstate", &MakeValue<NValueEnum<NCheckBoxState>>},
};

std::unique_ptr<NValue> NLoadValue(const NXMLItem& item) {
    const NString& type = item.GetRequiredAttribute("type");
    const auto& makeOther = NWindows::Get().makeValue;
    std::unique_ptr<NValue> value;
    if (ValueMaker* const make = FindMaker(valueMakers, type)) {
        value = make();
    } else if (makeOther) {
        value = makeOther(type);
    }
    if (value) value->LoadDefinition(item);
    return value;
}

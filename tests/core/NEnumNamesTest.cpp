#include <gtest/gtest.h>

#include "core/NEnumNames.h"
#include "core/NThread.h"
#include "dsp/NEnvelopePointType.h"
#include "dsp/NFilterType.h"
#include "dsp/NLoudnessSourceType.h"
#include "dsp/NSignalGeneratorMode.h"
#include "gui/content/NAlignment.h"
#include "gui/content/NHorizontalObjectLayout.h"
#include "gui/content/NVerticalObjectLayout.h"
#include "gui/core/NCaptionType.h"
#include "gui/core/NCheckBoxState.h"
#include "gui/core/NControlType.h"
#include "gui/core/NModalValue.h"
#include "gui/draw/NBitmapFill.h"
#include "gui/draw/NColorOp.h"
#include "gui/draw/NStdBitmap.h"
#include "gui/draw/NStdColor.h"
#include "gui/draw/NStdCursor.h"
#include "gui/draw/NStdFont.h"
#include "gui/draw/NStdIcon.h"
#include "gui/draw/NStdMetric.h"
#include "plugin/NChannelMode.h"
#include "plugin/NEditorMode.h"
#include "plugin/NNoteControllerMode.h"
#include "plugin/NRangeMode.h"
#include "tests/Texts.h"
#include "values/NLocale.h"

template <class Enum> static void ExpectNames(int count, Enum last, const NString& lastName) {
    EXPECT_EQ(std::size(NEnumNames<Enum>), count);
    EXPECT_EQ(ToString(last), lastName);
    for (int index = 0; index < count; ++index) {
        const NString name = ToString(static_cast<Enum>(index));
        EXPECT_EQ(static_cast<int>(NEnumFromString<Enum>(name.ToUpper())), index)
            << testing::PrintToString(name);
    }
}

TEST(NEnumNames, EveryNameInCapitalsGivesItsValue) {
    ExpectNames(53, NStdIcon::Phone, "phone");
    ExpectNames(5, NStdBitmap::Exclamation, "exclamation");
    ExpectNames(14, NStdCursor::Hollow, "hollow");
    ExpectNames(8, NStdFont::Large4, "large4");
    ExpectNames(8, NStdColor::Blue, "blue");
    ExpectNames(27, NStdMetric::WindowBorderSizeY, "windowbordersizey");
    ExpectNames(22, NControlType::MenuBar, "menubar");
    ExpectNames(4, NCaptionType::Large, "large");
    ExpectNames(5, NModalValue::No, "no");
    ExpectNames(3, NCheckBoxState::Grayed, "grayed");
    ExpectNames(3, NHorizontalObjectLayout::Right, "Right");
    ExpectNames(3, NVerticalObjectLayout::Bottom, "Bottom");
    ExpectNames(11, NAlignment::BottomRight, "right,bottom");
    ExpectNames(5, NBitmapFill::None, "None");
    ExpectNames(17, NColorOp::AddAndOverflow, "AddAndOverflow");
    ExpectNames(9, NAudioFilters::FilterType::Notch, "Notch");
    ExpectNames(11, NLowPassSlope::LP120, "LP 120");
    ExpectNames(11, NHighPassSlope::HP120, "HP 120");
    ExpectNames(12, NEnvelopePointType::Sines, "Sines");
    ExpectNames(2, NEnvelopeSmoothingType::Mode2, "Mode 2");
    ExpectNames(2, NSignalGeneratorMode::Harmonics, "Harmonics");
    ExpectNames(4, NLoudnessSourceType::Follower, "Follower");
    ExpectNames(5, NRangeMode::Interval, "Interval");
    ExpectNames(6, NNoteControllerMode::SwitchAllOctaves, "Switch (all octaves)");
    ExpectNames(3, NEditorMode::Buttons, "Buttons");
    ExpectNames(8, NChannelMode::Surround, "Surround");
    ExpectNames(7, NThread::Priority::Critical, "Critical");
    ExpectNames(142, static_cast<NLocale::Language>(141), "Nynorsk");
    ExpectNames(241, static_cast<NLocale::Country>(240), "Zimbabwe");
}

TEST(NEnumNames, UnknownNamesGiveTheFirstValueOrAnError) {
    for (const NString& name : NStringList{"", "LP 1", "LP 1200", "heavy"})
        EXPECT_EQ(NEnumFromString<NLowPassSlope>(name), NLowPassSlope::LP6);
    EXPECT_EQ(NEnumFromString<NAlignment>(""), NAlignment::Center);
    EXPECT_EQ(MessageOf([] { NEnumFromString<NAlignment>("left, top"); }),
              "Invalid NAlignment identifier to parse (left, top).");
    EXPECT_EQ(ToString(static_cast<NStdFont>(-1)), "");
}

#include <gmock/gmock.h>

#include "gui/graphs/NScales.h"
#include "streams/NEncoding.h"

using testing::DoubleNear;
using testing::ElementsAre;
using testing::Pair;

static std::vector<std::pair<std::string, double>> List(const NAxisRenderer& scale) {
    std::vector<std::pair<std::string, double>> marks;
    for (const auto& mark : scale.marks) {
        const double place = std::round(1000 * mark.value) / 1000;
        marks.emplace_back(NToUTF8(mark.label->GetText()), place);
    }
    return marks;
}

TEST(NScalesTest, HaveTheirMarksWhereValuesLie) {
    const auto volumes = List(NVolumeScale(0));
    EXPECT_EQ(volumes.size(), 22);
    EXPECT_THAT(volumes.front(), Pair("silence", 0));
    EXPECT_THAT(volumes[20], Pair("-6 dB", 0.708));
    EXPECT_THAT(volumes.back(), Pair("0 dB", 1));
    EXPECT_THAT(List(NVolumeScale(-121)), ElementsAre(Pair("silence", 0)));

    EXPECT_THAT(List(NDecibelScale(-20, 0, 10)),
                ElementsAre(Pair("-20 dB", 0), Pair("-10 dB", 0.5), Pair("0 dB", 1)));
    EXPECT_THAT(List(NDecibelScale(-7, 10, 6, false)),
                ElementsAre(Pair("-6", 0.059), Pair("0", 0.412), Pair("6", 0.765)));
    EXPECT_THAT(List(NDecibelScale(0, 6.4, 3, false)),
                ElementsAre(Pair("0", 0), Pair("3", 0.469), Pair("6", 1)));
    EXPECT_THAT(List(NPercentScale(-100, 100, 100)),
                ElementsAre(Pair("-100%", 0), Pair("0%", 0.5), Pair("100%", 1)));
    EXPECT_THAT(List(NIntegerScale(1, 3, 1)), ElementsAre(Pair("1", 0), Pair("2", 0.5), Pair("3", 1)));
    EXPECT_THAT(List(NIntegerScale(1, 0, 1)), ElementsAre());

    const NAxisRenderer frequencies = NFrequencyScale(2, 4);  // 100 Hz to 10 kHz
    EXPECT_THAT(List(frequencies),
                ElementsAre(Pair("100", 0), Pair("200", 0.151), Pair("500", 0.349), Pair("1k", 0.5),
                            Pair("2k", 0.651), Pair("5k", 0.849), Pair("10k", 1)));
    EXPECT_THAT(frequencies.marks[1].minorValues,
                ElementsAre(DoubleNear(std::log10(3) / 2, 1e-9), DoubleNear(std::log10(4) / 2, 1e-9)));
}

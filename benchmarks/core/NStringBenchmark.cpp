#include <string>

#include "benchmarks/Comparison.h"
#include "core/NString.h"

namespace {

constexpr const char* peer = "std::u16string";

void CompareBuilding() {
    constexpr int length = 1000;
    Compare(
        "NStringBuilder, letters", length, peer,
        [] {
            NStringBuilder text;
            for (int index = 0; index < length; ++index) text.Add(u'a');
            Use(text.Take());
        },
        [] {
            std::u16string text;
            for (int index = 0; index < length; ++index) text += u'a';
            Use(text);
        });

    const std::u16string peerWord(40, u'a');
    const NString word = NString::Copy(peerWord);
    Compare(
        "NString, joining words", length, peer,
        [&] {
            NString text;
            while (text.Length() < length) text += word;
            Use(text);
        },
        [&] {
            std::u16string text;
            while (text.size() < length) text += peerWord;
            Use(text);
        });
}

void CompareCopiesAndComparisons() {
    for (const int length : {8, 40, 1000}) {
        const std::u16string peerText(length, u'a'), peerSame = peerText;
        const NString text = NString::Copy(peerText), same = NString::Copy(peerText);
        Compare(
            "NString, copying", length, peer, [&] { Use(NString(text)); },
            [&] { Use(std::u16string(peerText)); });
        Compare(
            "NString ==", length, peer, [&] { Use(text == same); }, [&] { Use(peerText == peerSame); });
        Compare(
            "NString::CompareNoCase", length,
            "u16string ==", [&] { Use(NString::CompareNoCase(text, same)); },
            [&] { Use(peerText == peerSame); });
    }
}

const BenchmarkGroup building(CompareBuilding);
const BenchmarkGroup copiesAndComparisons(CompareCopiesAndComparisons);

}  // namespace

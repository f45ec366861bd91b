#include "values/NTextSimilarity.h"

#include <limits>

#include "core/NCharFilter.h"
#include "core/NStringList.h"

/** Letters and digits only. A number belongs to the word before it: "Band 1 Enable" has two words. */
static NStringList WordsOf(const NString& text) {
    NStringList words;
    for (const NString& piece : text.Split(u' ')) {
        const NString word = NCharFilter::AlphaStrictFilter.Filter(piece);
        if (word.IsEmpty()) continue;
        const bool isNumber = NCharFilter::IntegerFilter.Filter(word) == word;
        if (isNumber && !words.IsEmpty())
            words[words.Count() - 1] += " " + word;
        else
            words.Add(word);
    }
    return words;
}

/** Counts the equal words from two positions on. */
static int LengthOfRun(const NStringList& a, int placeA, const NStringList& b, int placeB) {
    const auto [endA, endB] =
        std::mismatch(a.begin() + placeA, a.end(), b.begin() + placeB, b.end(),
                      [](const NString& wordA, const NString& wordB) { return wordA.EqualsNoCase(wordB); });
    return static_cast<int>(endA - a.begin()) - placeA;
}

int NTextSimilarity(const NString& a, const NString& b) {
    const NStringList wordsA = WordsOf(a), wordsB = WordsOf(b);
    const auto isInB = [&](const NString& word) {
        return std::ranges::any_of(
            wordsB, [&](const NString& other) { return NString::CompareNoAccent(word, other) == 0; });
    };
    const auto found = std::ranges::count_if(wordsA, isInB);
    if (found == wordsA.Count() || found >= wordsB.Count()) return std::numeric_limits<int>::max();

    int score = 0;
    for (int placeA = 0; placeA < wordsA.Count(); ++placeA) {
        for (int placeB = 0, run = 0; placeB < wordsB.Count(); placeB += std::max(run, 1)) {
            run = LengthOfRun(wordsA, placeA, wordsB, placeB);
            score += run * run;
        }
    }
    return score;
}

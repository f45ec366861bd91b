#include "plugin/NParameterMatcher.h"

#include "values/NTextSimilarity.h"

static NString Simplify(NString id) {
    id.Replace("- Shape - Shape", "Shape");
    id.Replace(" - ", " ");
    return id;
}

NParameterMatcher::NParameterMatcher(NStringList ids) : ids_(std::move(ids)) {
    std::vector<Places::Entry> exact, simplified;
    for (int index = ids_.Count() - 1; index >= 0; --index) {  // of equal names, the first parameter counts
        exact.push_back({ids_[index], index});
        simplified.push_back({Simplify(ids_[index]), index});
    }
    exact_ = Places(std::move(exact));
    simplified_ = Places(std::move(simplified));
}

int NParameterMatcher::Find(const Places& places, const NString& id) {
    if (id.IsEmpty()) return 0;
    for (const NString& prefix : {NString(), NString("Band 1 ")})
        if (const int* index = places.Find(prefix + id)) return *index;
    return -1;
}

static bool IsCapital(char16_t unit) { return unit >= u'A' && unit <= u'Z'; }

/** "Low Frequency (Band 2)" was the name of what is "Low Band 2 Frequency" now. */
static NString MoveParentheses(NString id) {
    for (;;) {
        const int first = id.Find(u'('), close = first < 0 ? -1 : id.Find(u')', first);
        if (close < 0) return id;
        const int open = id.ReverseFind(u'(', close);

        int word = std::max(open - 1, 0);  // where the capitalised word before the parenthesis begins
        while (word > 0 && !(NString::IsBlank(id[word - 1]) && IsCapital(id[word]))) --word;
        const NString inner = id.Mid(open + 1, close - open - 1);
        if (open > 0) id.Delete(open - 1, close - open + 2);
        id.Insert(std::min(word, id.Length()), inner + " ");
    }
}

int NParameterMatcher::Match(NString id) const {
    constexpr int mostUnits = 256;  // no parameter has a longer name; a damaged project may have any
    id = id.Mid(0, mostUnits);
    if (const int index = Find(id); index >= 0) return index;
    id = MoveParentheses(std::move(id));
    if (const int index = Find(simplified_, id); index >= 0) return index;

    int best = 0, bestScore = 0;
    for (int index = 1; index < ids_.Count(); ++index) {
        const int score = NTextSimilarity(id, ids_[index]);
        if (score <= bestScore) continue;
        best = index;
        bestScore = score;
    }
    return best;
}

#pragma once

#include <array>
#include <limits>

#include "core/NFormat.h"

/**
 * Reads back what NFormat wrote: `NFormatParser("{0}-{1}", "12-34") >> from >> to`. A text that stops
 * matching fills the placeholders up to there; the values behind them stay as they are.
 */
class NFormatParser {
public:
    static constexpr int mostPlaceholders = 32;

    NFormatParser(const NString& pattern, const NString& text);

    /**
     * How many placeholders the text filled. After one that was read as a number and is none, how many came
     * before it.
     */
    int Count() const { return count_; }

    template <std::integral Integer> NFormatParser& operator>>(Integer& value) {
        static_assert(std::in_range<std::int64_t>(std::numeric_limits<Integer>::max()));
        if (next_ >= count_) return *this;
        int length = 0;
        const std::int64_t number = ReadInteger(length);
        value = static_cast<Integer>(std::clamp<std::int64_t>(number, std::numeric_limits<Integer>::min(),
                                                              std::numeric_limits<Integer>::max()));
        return Next(length);
    }
    NFormatParser& operator>>(double& value);

private:
    struct Piece {
        NString text;
        bool isHexadecimal = false;
    };

    int Capture(const NPlaceholder& placeholder, const NString& text, int start, char16_t delimiter);
    std::int64_t ReadInteger(int& length) const;
    NFormatParser& Next(int length);

    std::array<Piece, mostPlaceholders> pieces_;
    int count_ = 0;
    int next_ = 0;
};

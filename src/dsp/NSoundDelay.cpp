#include "dsp/NSoundDelay.h"

#include <algorithm>

#include "dsp/NForEachPiece.h"
#include "vector/FloatRoutines.h"

void NSoundDelay::Setup(int longest, double fadeLength) {
    memory_.SetLength(longest + NLongestPiece);
    tap_.SetFadeLength(fadeLength);
    isStarting_ = true;
    SetLength(0);
}

void NSoundDelay::SetLength(int length) {
    if (length == length_ && !isStarting_) return;
    length_ = length;
    memory_.GrowTo(length + NLongestPiece);
    if (!isStarting_) return;
    tap_.Jump(length);
    known_ = length;
}

void NSoundDelay::Delay(float* destination, const float* source, int count) {
    NForEachPiece(count, [=, this](int start, int size) {
        memory_.Write(source + start, size);
        known_ = std::min(known_ + size, memory_.Length());
        if (known_ >= length_ + size) tap_.SetDelay(length_);
        tap_.Read(destination + start, memory_, size);
    });
}

float NSoundDelay::GetPeak() const {
    const int length = std::min(std::max(length_, tap_.LongestDelay()), known_);
    float peak = 0;
    NForEachPiece(length, [&](int start, int size) {
        float sound[NLongestPiece];
        memory_.Read(sound, length - start, size);
        peak = std::max(peak, NMaxAbsFloats(sound, size));
    });
    return peak;
}

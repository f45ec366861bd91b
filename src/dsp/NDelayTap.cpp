#include "dsp/NDelayTap.h"

#include "dsp/NForEachPiece.h"

void NDelayTap::Read(float* destination, const NSoundMemory& memory, int count) {
    if (heard_ == next_) next_ = delay_;
    memory.Read(destination, heard_ + count, count);
    if (heard_ == next_) return;

    NForEachPiece(count, [&](int start, int size) {
        float sound[NLongestPiece], *const piece = destination + start;
        memory.Read(sound, next_ + count - start, size);
        fade_.Process(true, piece, piece, sound, size);
    });
    if (!fade_.IsAt(true)) return;
    heard_ = next_;
    fade_.Jump(false);
}

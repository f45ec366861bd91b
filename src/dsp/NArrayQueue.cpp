#include "dsp/NArrayQueue.h"

#include <algorithm>

#include "core/NException.h"

void NArrayQueue::Append(const float* samples, int count) {
    DropTaken();
    samples_.insert(samples_.end(), samples, samples + count);
}

void NArrayQueue::AppendSilence(int count) {
    DropTaken();
    samples_.resize(samples_.size() + count);
}

/** Waits until there is more to drop than to move, so that short blocks from a long queue cost little. */
void NArrayQueue::DropTaken() {
    if (start_ < Count()) return;
    samples_.erase(samples_.begin(), samples_.begin() + start_);
    start_ = 0;
}

void NArrayQueue::Pop(float* destination, int count) {
    if (count > Count()) throw NException("Not enough data in the queue.");
    std::copy_n(samples_.begin() + start_, count, destination);
    start_ += count;
}

void NArrayQueue::Clear() {
    samples_.clear();
    start_ = 0;
}

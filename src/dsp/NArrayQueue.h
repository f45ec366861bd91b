#pragma once

#include <vector>

/** Samples that wait in line, to be taken out in blocks of another size. NSoundDelay is a mere delay. */
class NArrayQueue {
public:
    /** Allocates for so many samples: while no more wait, nothing else is allocated. */
    void Reserve(int count) { samples_.reserve(2 * count); }

    int Count() const { return static_cast<int>(samples_.size()) - start_; }

    void Append(const float* samples, int count);
    void AppendSilence(int count);
    /** Throws when there are fewer, and leaves them in line. */
    void Pop(float* destination, int count);
    void Clear();

private:
    void DropTaken();

    std::vector<float> samples_;
    int start_ = 0;  // what stands before it has been taken out
};

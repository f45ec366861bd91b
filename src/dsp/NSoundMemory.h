#pragma once

#include <vector>

/** Remembers the latest sound. */
class NSoundMemory {
public:
    /** Begins with silence. */
    void SetLength(int length);
    /** Keeps the sound. Allocates nothing where the memory is long enough. */
    void GrowTo(int length);
    int Length() const { return static_cast<int>(ring_.size()); }

    void Write(const float* source, int count);

    /** Copies sound that began so many samples ago. */
    void Read(float* destination, int samplesAgo, int count) const;

private:
    std::vector<float> ring_;
    int position_ = 0;  // where the next sample comes
};

#pragma once

/** Finds the gain that makes all that comes out of an effect as loud as what went in. */
class NLoudnessComparison {
public:
    /** Powers are averages over so many samples. */
    explicit NLoudnessComparison(int averagingSize = 0) : averagingSize_(averagingSize) {}

    /** Forgets all, as soon as the powers know nothing of the time before. */
    void BeginAnew();
    /** The effect makes its output louder by a factor, and is else the same. */
    void FollowOutputGain(double factor);

    /** Takes the powers at the end of each block. */
    void Add(double inputPower, double outputPower, int sampleCount);

    double GetGain() const { return gain_; }

private:
    int averagingSize_;
    int untilSum_ = 0;  // samples until the sums go on
    double inputSum_ = 0, outputSum_ = 0;
    double gain_ = 1;
};

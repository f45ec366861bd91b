#pragma once

/** Leads from one sound to another and back, since a mere switch would click. */
class NCrossFade {
public:
    /** How many samples it takes from one to the other. */
    void SetLength(double length) { step_ = static_cast<float>(1 / length); }

    /** Is at one of them from now on. */
    void Jump(bool isOn) { share_ = isOn; }
    bool IsAt(bool isOn) const { return share_ == static_cast<float>(isOn); }

    /** Goes on towards one of them. The destination may be either. */
    void Process(bool isOn, float* destination, const float* off, const float* on, int count);

private:
    float share_ = 0;  // of the sound that is heard when it is on
    float step_ = 1;
};

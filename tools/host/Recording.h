#pragma once

#include <array>
#include <string>
#include <vector>

/** Stereo sound. */
struct Recording {
    double sampleRate = 48000;
    std::array<std::vector<float>, 2> channels;

    /** Reads a file, or makes up "drums", "voice", "bass" or "music". Throws a std::runtime_error. */
    static Recording Get(const std::string& name);
    void Save(const std::string& path) const;

    int Length() const { return static_cast<int>(channels[0].size()); }
    double Seconds() const { return Length() / sampleRate; }

    double PeakDb() const;
    /** The mean level of each 10 ms. */
    std::vector<double> LevelsDb() const;
};

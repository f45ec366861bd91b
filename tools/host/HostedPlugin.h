#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

/** An effect that this program carries as a host does. What goes wrong throws a std::runtime_error. */
class HostedPlugin {
public:
    /** Opens a library for VST 2.4, or a bundle for VST3. Sound has two channels. */
    static std::unique_ptr<HostedPlugin> Load(const std::string& path, double sampleRate, int blockSize);
    virtual ~HostedPlugin() = default;

    virtual std::string Name() = 0;
    virtual int Latency() = 0;

    virtual int ParameterCount() = 0;
    virtual std::string ParameterName(int index) = 0;
    virtual std::string ParameterText(int index) = 0;
    /** From 0 to 1. */
    virtual double Parameter(int index) = 0;
    virtual void SetParameter(int index, double position) = 0;
    /** As a person types it, such as "-12 dB". */
    virtual void SetParameterText(int index, const std::string& text) = 0;
    /** The index of the parameter whose name contains a text. */
    int FindParameter(const std::string& text);

    virtual std::vector<std::uint8_t> SaveState() = 0;
    /** False when the plug-in refuses it. */
    virtual bool LoadState(std::span<const std::uint8_t> state) = 0;

    /** At most as many samples as a block has. */
    virtual void Process(float* const* inputs, float* const* outputs, int sampleCount) = 0;
};

#pragma once

#include <array>
#include <cstdint>

/** The binary interface between hosts and plug-ins of the VST 2.4 kind. */
namespace Vst2 {

/** What a host asks of a plug-in. */
enum class EffectOpcode : std::int32_t {
    Open = 0,
    Close = 1,
    GetProgramName = 5,
    GetParameterLabel = 6,
    GetParameterDisplay = 7,
    GetParameterName = 8,
    SetSampleRate = 10,
    SetBlockSize = 11,
    SetActive = 12,
    GetEditorRectangle = 13,
    OpenEditor = 14,
    CloseEditor = 15,
    EditorIdle = 19,
    GetChunk = 23,
    SetChunk = 24,
    ProcessEvents = 25,
    CanBeAutomated = 26,
    GetInputProperties = 33,
    GetOutputProperties = 34,
    SetSpeakerArrangement = 42,
    GetEffectName = 45,
    GetVendorName = 47,
    GetProductName = 48,
    CanDo = 51,
    GetProtocolVersion = 58,
    KeyDown = 59,
    KeyUp = 60,
    GetSpeakerArrangement = 69
};

/** What a plug-in asks of its host. */
enum class HostOpcode : std::int32_t {
    Automate = 0,
    GetVersion = 1,
    WantMIDI = 6,
    GetTime = 7,
    ProcessEvents = 8,
    GetTempo = 10,
    IOChanged = 13,
    SizeWindow = 15,
    UpdateDisplay = 42,  // anything has changed
    BeginEdit = 43,
    EndEdit = 44
};

struct AEffect;
template <class Opcode>
using Dispatcher = std::intptr_t (*)(AEffect* effect, Opcode opcode, std::int32_t index, std::intptr_t value,
                                     void* pointer, float option);
using HostCallback = Dispatcher<HostOpcode>;
template <class Sample>
using ProcessFunction = void (*)(AEffect* effect, Sample** inputs, Sample** outputs, std::int32_t count);

/** "NBrv" as hosts compare it, the first character in the highest byte. */
constexpr std::int32_t FourCharacters(const char* text) {
    std::uint32_t code = 0;
    for (int i = 0; i < 4; ++i) code = code << 8 | static_cast<unsigned char>(text[i]);
    return static_cast<std::int32_t>(code);
}

/** The plug-in as the host holds it. */
struct AEffect {
    enum Flag { hasEditor = 1, canReplace = 16, programsAreChunks = 32, isSynth = 256 };

    std::int32_t magic = FourCharacters("VstP");
    Dispatcher<EffectOpcode> dispatcher = nullptr;
    ProcessFunction<float> process = nullptr;  // adds to the outputs
    void (*setParameter)(AEffect* effect, std::int32_t index, float value) = nullptr;
    float (*getParameter)(AEffect* effect, std::int32_t index) = nullptr;
    std::int32_t numPrograms = 0;
    std::int32_t numParams = 0;
    std::int32_t numInputs = 0;
    std::int32_t numOutputs = 0;
    std::int32_t flags = 0;
    void* hostData[2] = {};
    std::int32_t initialDelay = 0;  // in samples
    std::int32_t reserved[2] = {};
    float ioRatio = 1;
    void* object = nullptr;  // of the plug-in
    void* user = nullptr;
    std::int32_t uniqueID = 0;
    std::int32_t version = 1;
    ProcessFunction<float> processReplacing = nullptr;
    ProcessFunction<double> processDoubleReplacing = nullptr;
    char future[56] = {};
};

struct TimeInfo {
    enum Flag { isPlaying = 2 };
    static constexpr int transportMask = 0x3EC7;  // what of the time the host is asked for
    static constexpr int positionMask = 0x2E00;

    double samplePos = 0;
    double sampleRate = 0;
    double nanoSeconds = 0;
    double ppqPos = 0;  // this one and the next ones in quarter notes
    double tempo = 0;
    double barStartPos = 0;
    double cycleStartPos = 0;
    double cycleEndPos = 0;
    std::int32_t timeSigNumerator = 0;
    std::int32_t timeSigDenominator = 0;
    std::int32_t reserved[3] = {};
    std::int32_t flags = 0;
};

struct MIDIEvent {
    static constexpr std::int32_t midiType = 1;

    std::int32_t type = midiType;
    std::int32_t byteSize = 32;
    std::int32_t deltaFrames = 0;  // into the block
    std::int32_t flags = 0;
    std::int32_t noteLength = 0;
    std::int32_t noteOffset = 0;
    std::array<std::uint8_t, 4> midiData = {};
    std::uint8_t detune = 0;
    std::uint8_t noteOffVelocity = 0;
    std::uint8_t reserved[2] = {};
};

/** A list of events that goes on behind its end. */
struct Events {
    std::int32_t numEvents;
    std::intptr_t reserved;
    MIDIEvent* events[1];
};

struct PinProperties {
    enum Flag { isActive = 1, isStereo = 2, usesSpeaker = 4 };
    enum Arrangement { mono = 0, stereo = 1, music71 = 25 };

    char label[64];
    std::int32_t flags;
    std::int32_t arrangementType;
    char shortLabel[8];
    char future[48];
};

struct SpeakerArrangement {
    std::int32_t type;
    std::int32_t numChannels;
    char speakers[8][112];
};

struct ERect {
    std::int16_t top, left, bottom, right;
};

}  // namespace Vst2

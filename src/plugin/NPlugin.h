#pragma once

#include <climits>
#include <vector>

#include "core/NEventTarget.h"
#include "core/NLock.h"
#include "module/NModule.h"
#include "plugin/NEffectParameter.h"
#include "plugin/NTransport.h"
#include "xml/NXMLStoreContext.h"

class NMIDIListener;
class NPlugin;
struct NSpecialParameter;

/** What an effect tells of itself. */
struct NPluginDescription {
    std::span<NEffectParameter> parameters;
    std::span<NSpecialParameter> specialParameters;

    int inputBusCount = 1;  // the main input and the side chains
    int maximumBlockLength = INT_MAX;
    bool usesTransport = false;
    bool sendsMIDI = false;
    bool addsToOutputs = false;         // instead of replacing them: they are silent before
    double outputLimit = -1;            // the highest sample that leaves it up-sampled; below 0 for none
    NMIDIListener* listener = nullptr;  // hears the MIDI of the plug-in

    // A second set of parameters, which the effect may exchange once its host has taken them out of use.
    std::vector<NEffectParameter*> dynamicParameters;
    std::vector<NSpecialParameter*> dynamicSpecialParameters;
};

/** What an effect is asked through its interface function, by numbers that other modules know. */
enum class NEffectOpcode : std::int64_t {
    Connect = 0,  // the host and its callback; returns the instance
    Destroy = 1,
    GetDescription = 2,
    Notify = 3,
    ParameterChanged = 4,  // the index; -1 for all
    CreateEditorContents = 5,
    DestroyEditorContents = 6,
    GetInstance = 7,
    StoreParameters = 11,  // the item
    LoadParameters = 12,
    RandomizeParameters = 15,  // a pointer to the amount
    Prepare = 100,             // the channels and a pointer to the rate
    Process = 101,             // transport, inputs, outputs and the number of samples
    IsTailSilent = 102,
    GetLatency = 103,
    ProcessSilence = 104,  // the number of samples
    GetTailSize = 105,
    ProcessUpdate = 106,
    RefreshDisplay = 107
};

/** What an effect asks of its host. */
enum class NHostRequest : std::int64_t {
    Query = 0,
    SettingsChanged = 1,
    AllParametersChanged = 2,
    ParameterChanged = 3,  // the index
    DestroyDynamicParameters = 4,
    CreateDynamicParameters = 5,
    ConnectObjects = 6,
    UpdateMaximumBlockLength = 7,
    BeginTouch = 8,  // the index of a parameter that the user holds from now on
    EndTouch = 9,
    StateEdited = 10  // the user has changed what only states keep
};

/** Either function returns -1 for what it does not know. */
using NHostCallback = std::int64_t (*)(void* host, NHostRequest request, NHostCallParams& arguments);
using NEffectInterface = std::int64_t (*)(NPlugin* effect, NEffectOpcode opcode, NHostCallParams& arguments);

/**
 * An effect without what every plug-in has. It knows nothing of who carries it, and is reached through one
 * function:
 *
 *     std::int64_t MyInterface(NPlugin* effect, NEffectOpcode opcode, NHostCallParams& arguments) {
 *         return NCallEffect<MyEffect>(effect, opcode, arguments);
 *     }
 */
class NPlugin : public NEventTarget {
public:
    virtual std::int64_t Dispatch(NEffectOpcode opcode, NHostCallParams& arguments);

    const NPluginDescription& Description() const { return description_; }

    /** Is held while sound or settings are at work in the effect. */
    NSynchronizer& Lock() const { return *lock_; }
    /** Before anything is at work. */
    void UseLock(NSynchronizer& lock) { lock_ = &lock; }

    /** Takes over what the parameters say. Also called on the audio thread, where it must not allocate. */
    virtual void ApplySettings() {}

    /** Has the settings applied before the next block. */
    void RequestApplySettings() { needsApply_ = true; }
    bool NeedsToApplySettings() const { return needsApply_; }
    void ApplySettingsIfRequested();

    /** Sets a parameter for the user: sound follows, and the host is told. */
    void EditParameter(int index, double value);
    /** Tells the host that the user takes hold of a parameter, or lets it go. */
    void TouchParameter(int index, bool isHeld);

    /** A parameter has another value, or all of them when the index is -1. On any thread. */
    virtual void ParameterChanged(int) {}

    void StoreParameters(NXMLItem& item);
    void LoadParameters(NXMLItem& item);

    /** One group, such as a band, from its first parameter on. Its values fit other groups of the kind. */
    void StoreParameterGroup(int first, NXMLItem& item) const;
    void LoadParameterGroup(int first, const NXMLItem& item);

    virtual void RandomizeParameters(double amount);
    void RandomizeSignalGenerators();
    void RandomizeAttachedPresets();

protected:
    NPlugin() = default;

    virtual void OnNotification() {}
    virtual void OnParametersLoaded() {}

    /** The parent is what the editor hands over. */
    virtual void CreateEditorContents(void*) {}
    virtual void DestroyEditorContents(void*) {}

    /**
     * Saves or loads what is no parameter. Sound waits for the lock, so it is only held to copy what is
     * saved, and to take over what has been loaded.
     */
    virtual void SerializeSettings(const NXMLStoreContext&) {}

    /** Never under the lock, which the host may need for its answer. */
    std::int64_t AskHost(NHostRequest request, std::int64_t argument = 0);

    NPluginDescription description_;

private:
    void Connect(void* host, NHostCallback callback);
    void Destroy();
    void OnParameterEdited(int index);
    std::span<NEffectParameter> GroupAt(int first) const;

    NLock ownLock_;
    NSynchronizer* lock_ = &ownLock_;
    NHostCallback hostCallback_ = nullptr;
    void* host_ = nullptr;
    std::atomic<bool> needsApply_ = false;
};

/** The interface function of an effect. Without an effect it creates one. */
template <class Effect>
std::int64_t NCallEffect(NPlugin* effect, NEffectOpcode opcode, NHostCallParams& arguments) {
    return NGuard(0, [&] {
        if (!effect) effect = new Effect;
        return effect->Dispatch(opcode, arguments);
    });
}

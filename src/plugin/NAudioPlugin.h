#pragma once

#include <chrono>
#include <mutex>
#include <set>
#include <shared_mutex>
#include <thread>

#include "core/NEvent.h"
#include "core/NStringList.h"
#include "dsp/NSeam.h"
#include "plugin/NAudioPluginAdapter.h"
#include "plugin/NAutomationAdapter.h"
#include "plugin/NBlockProcessing.h"
#include "plugin/NDeferredWork.h"
#include "plugin/NMIDIProcessor.h"
#include "plugin/NMissedSound.h"
#include "plugin/NPluginEditor.h"
#include "plugin/NPluginHost.h"

/**
 * A plug-in as host adapters see it: sound in blocks, parameters by their index, MIDI and state.
 *
 * The audio thread processes blocks and MIDI. Parameters are read and set on all threads, and everything else
 * happens on others.
 */
class NAudioPlugin : public NMIDIProcessor {
public:
    const NString& ProductName() const { return productName_; }
    const NString& MakerName() const { return makerName_; }

    /** Tells the plug-in its host: before anything else, and null before it is destroyed. */
    void SetHostAdapter(NAudioPluginAdapter* adapter);

    // Channels come in groups of equal size, one for each bus: the main input, then the side chains. There is
    // one group of outputs.
    const NStringList& InputChannelNames() const { return inputChannelNames_; }
    const NStringList& OutputChannelNames() const { return outputChannelNames_; }
    int ChannelsPerGroup() const { return outputChannelNames_.Count(); }
    int GetInputGroupCount() const { return inputChannelNames_.Count() / ChannelsPerGroup(); }

    /** How many channels of each group the host uses. */
    void SetChannels(int inputCount, int outputCount);
    /** Ignores rates that no host can mean. */
    void SetSampleRate(double sampleRate);
    /** Sets the way of the sound up anew. What sounds goes on. */
    void InitProcessing();
    /** The host starts: what sounded is over. It asks for the latency now. */
    void Activate();
    /** Sets the way of the sound up anew, and has the latency reported again. What sounds goes on. */
    void ResetSound();

    NProcessingSettings GetProcessingSettings() const;
    /** Changes some of the settings, and loses no change that others make meanwhile. */
    void EditProcessingSettings(const std::function<void(NProcessingSettings& settings)>& change);
    /** Changes all the settings at once. */
    void SetProcessingSettings(const NProcessingSettings& settings);

    /** Processes a block of any length, whatever its samples are. */
    void ProcessBlock(const NAudioBlock& block);

    /** Whether the effect wants to know the host's transport. */
    bool UsesTransport() const { return Effect().Description().usesTransport; }

    /** Lets the input pass, as late as the processed sound would come. */
    std::atomic<bool> isBypassed = false;
    /** Lets only the difference between output and input be heard. */
    std::atomic<bool> auditionsDifference = false;

    /** In samples of the host, which is told of changes. */
    int GetLatency() const { return processing_.Latency(); }
    /** Has the host told soon what it has missed, and the adapter's own deferred work done. */
    void RequestDeferredWork() { deferredWork_.Request(); }
    /** How many samples of the host there may be sound after the end of the input; -1 for ever. */
    int GetHostTailSize();

    // Parameters have positions from 0 to 1. Where there is none of an index, nothing happens.
    int GetParameterCount() const { return hostParameterCount_; }
    /** Takes over what the host or MIDI says. It counts from the next block on, and the editor follows. */
    void SetParameter(int index, double value);
    void SetParameterIfChanged(int index, double value);
    double GetParameter(int index) const;
    double GetParameterDefaultValue(int index) const;
    NParameterType GetParameterType(int index) const;
    /** "Dynamics - Attack": unlike all others, and what saved settings call it. */
    NString GetParameterID(int index) const;
    NString GetParameterName(int index) const;
    NString GetParameterValueName(int index) const;
    NString GetParameterValueNameFrom01(int index, double value) const;
    /** Nothing where the text means no value. */
    std::optional<double> ParseParameterValueName(int index, const NString& text) const;

    /** Counts all parameters: those that hosts see, and then the others. */
    int GetTotalParameterCount() const;
    /** The index of a parameter of the effect, or -1. */
    int FindParameter(const NEffectParameter& parameter) const;

    // For what the user does in the plug-in itself. Never under a lock.

    /** Sets a parameter, and tells the host. */
    void EditParameter(int index, double value);
    /** Sets a parameter of the effect, and tells the host if that knows it. */
    void EditParameter(NEffectParameter& parameter, double value);
    /**
     * Sets the output gain so that the output gets as loud as the input was, as far as both were heard with
     * an open editor and automatic gain. Returns its parameter; null without one.
     */
    NEffectParameter* TakeAutomaticGain();
    /** Makes any change of settings. The host hears which parameters that has moved, and offers to save. */
    void EditSettings(const std::function<void()>& edit);
    /** The user takes hold of a parameter. An edit of one that nobody holds is a whole touch by itself. */
    void BeginTouch(int index);
    /** The user lets go of a parameter. */
    void EndTouch(int index);
    void SwitchBypass(bool isOn);
    /** Asks the host for another size of the editor's window. False when it declines. */
    bool ResizeEditor(int width, int height);
    bool SendsMIDI() const { return Effect().Description().sendsMIDI; }
    /** Sends a message with the block that is being processed. */
    void GenerateMIDIEvent(int sampleOffset, const std::array<std::uint8_t, 4>& message);
    /** Plays a note in the block that is being processed. */
    void GenerateNote(int sampleOffset, int channel, int note, double velocity, bool isOn);

    /** All settings, in an item "settings". Sound goes on meanwhile. */
    NXMLItem SaveState();
    /** Throws when it cannot, and leaves the settings as they were. */
    void LoadState(NXMLItem state);
    /** How many states have been loaded: what was found in the one before counts no longer. */
    int GetStateCount() const { return stateCount_; }

    /** The editor that is open, or null when it goes. On the GUI thread. */
    void SetEditor(NPluginEditor* editor);
    /** For the editor, which shows the effect. */
    const NPluginHost& EffectHost() const { return host_; }

protected:
    /** Throws when the effect cannot be created. */
    NAudioPlugin(NString productName, NString makerName, NEffectInterface effect, bool isSurround);

    /** Hosts see things in the order of their addition, but for those with a higher `order`. */
    void AddParameters(std::vector<std::unique_ptr<NAutomationAdapter>> adapters);

    NAudioEffectPlugin& Effect() const { return host_.Effect(); }
    bool HasEditor() const { return hasEditor_; }

    std::vector<double> GetParameters() const;
    void RandomizeParameters(double amount);
    NStringList GetParameterIDs() const;
    /** The user has changed what states keep beside parameters. The host will offer to save it. */
    void OnStateEdited();
    /** Many parameters have other values at once. Sound goes on with them. */
    void OnSettingsExchanged();
    /** Dynamic parameters have come, or have gone. */
    virtual void OnParametersExchanged() {}

    /** Takes the nearest ones that can be had. InitProcessing has to follow. */
    void UseProcessingSettings(NProcessingSettings settings);

    /** Saves or loads all settings, under the locks. */
    virtual void Store(const NXMLStoreContext& context) = 0;
    /** Saves or loads the settings that a set-up depends on. */
    virtual void StoreProcessingSettings(const NXMLStoreContext& context,
                                         NProcessingSettings& settings) const = 0;

    /** At the start of each block, on the audio thread. */
    virtual void PrepareForProcessingOnce() {}

    /**
     * Does what the audio thread has left to others: on the GUI thread while there is an editor, else on a
     * thread of its own, without one. Derived destructors begin with deferredWork_.Stop().
     */
    virtual void DoDeferredWork(NPluginEditor* editor);

    // Taken in this order. Neither the host nor the editor is called under them.
    mutable NLock processingLock_;     // held while sound is processed, which only tries it
    mutable NLock stateLock_;          // held while settings are saved or loaded
    std::atomic<int> stateCount_ = 0;  // how many states have been loaded, under stateLock_
    mutable NLock pluginLock_;         // the lock of the effect, too: sound waits for it

    NDeferredWork deferredWork_{[this] { PassOnDeferredWork(); }};

private:
    /** Holds all locks of a plug-in. */
    class Pause {
    public:
        explicit Pause(const NAudioPlugin& plugin)
            : processing_(plugin.processingLock_), state_(plugin.stateLock_), plugin_(plugin.pluginLock_) {}

    private:
        std::lock_guard<NLock> processing_, state_, plugin_;
    };

    using Clock = std::chrono::steady_clock;

    struct HostParameter {
        NAutomationAdapter* adapter;
        int index;  // within the adapter
    };

    std::int64_t HandleRequest(NHostRequest request, std::int64_t argument);
    std::int64_t HandleParameterRequest(NHostRequest request, std::int64_t parameter);
    void SendAutomation(int index);

    std::vector<std::unique_ptr<NAutomationAdapter>> AdaptParameters(
        std::span<NEffectParameter* const> parameters, int index) const;
    void CreateParameters();
    void CreateDynamicParameters();
    void DestroyDynamicParameters();
    void IndexParameters();
    void ExchangeInterpolatedParameters();
    template <class Result, class... Types, class... Arguments>
    Result Ask(int index, Result otherwise, Result (NAutomationAdapter::*question)(int, Types...) const,
               const Arguments&... arguments) const;

    void PassOnDeferredWork();
    void ApplySettingsInSilence();
    void OnDeferredWork() { DoDeferredWork(editor_); }
    bool NeedsSetup(NXMLItem& state) const;
    void FollowProcessingSettings();
    void FollowSettings();
    void ReportLatency();
    void RefreshEditor();
    void ExpectNextBlock(int sampleCount);
    void AwaitEndOfBlock() const;

    NString productName_;
    NString makerName_;
    NPluginHost host_;
    NStringList inputChannelNames_;
    NStringList outputChannelNames_;

    std::vector<std::unique_ptr<NAutomationAdapter>> adapters_;
    std::vector<HostParameter> parameters_;
    std::atomic<int> hostParameterCount_ = 0;
    mutable std::shared_mutex parametersMutex_;  // exclusive while dynamic parameters come and go

    std::mutex touchMutex_;
    std::multiset<int> touches_;  // by the index of the parameter

    NBlockProcessing processing_;
    std::atomic<Clock::time_point> nextBlockEnd_;  // at the latest, if sound goes on
    std::atomic<std::thread::id> audioThread_;     // of the last block
    std::atomic<bool> hasPlayed_ = false;          // since deferred work last asked
    NProcessingSettings settings_;
    std::atomic<int> usedChannelCount_;  // of each group
    // For the audio thread
    NMissedSound missedSound_;
    std::array<NSeam, NAudioBlock::groupStride> seams_;

    static constexpr int unknownLatency = -1;
    std::atomic<int> reportedLatency_ = 0;   // that the host knows
    std::atomic<bool> hasNewState_ = false;  // that the host does not know of
    std::atomic<int> seenLatency_ = 0;       // at the last check: reported once two checks agree

    std::atomic<NAudioPluginAdapter*> hostAdapter_ = nullptr;
    std::atomic<bool> hasEditor_ = false;
    std::atomic<bool> needsFullRefresh_ = false;
    NPluginEditor* editor_ = nullptr;  // for the GUI thread
    NEvent<NOnNotifyParams> onDeferredWork_;
    NEvent<NOnNotifyParams> onRefresh_;  // comes after clicks and what they cause: it would undo them
};

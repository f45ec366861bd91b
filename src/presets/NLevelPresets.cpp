#include "presets/NLevelPresets.h"

#include <exception>

#include "core/NTranslate.h"
#include "gui/dialogs/NProgressWindow.h"
#include "gui/dialogs/NTellFailure.h"
#include "presets/NPresetLeveller.h"

namespace {

/** Lets one preset after the other play. The host goes on meanwhile. */
class NLevellingWindow final : public NProgressWindow {
public:
    NLevellingWindow(NControl& owner, NPresetLeveller& leveller)
        : NProgressWindow(&owner), leveller_(leveller) {
        SetStep(NTranslate("Processing presets"), 0, leveller.GetPresetCount());
    }

    /** Throws what the leveller has thrown, and when the user has cancelled it. */
    void Run() {
        if (!leveller_.PlayNext()) return;
        StartTimer(stepMs);
        const NModalValue result = ShowModal();
        if (failure_) std::rethrow_exception(failure_);
        if (result != NModalValue::Ok) ThrowCancelled();
    }

private:
    static constexpr int stepMs = 50;
    static constexpr int stepCount = NPresetLeveller::playingMs / stepMs;  // for each preset

    void Refresh() override {
        if (isLoading_ || GetModalResult() != NModalValue::None) return;
        AddProgress(1.0 / stepCount);
        if (++step_ % stepCount == 0) PlayNext();
    }

    void PlayNext() {
        isLoading_ = true;  // the host hears of the new settings, and may let the timer run
        try {
            if (!leveller_.PlayNext()) CloseWindow(NModalValue::Ok);
        } catch (...) {
            failure_ = std::current_exception();
            CloseWindow(NModalValue::Cancel);
        }
        isLoading_ = false;
    }

    void KeepWindowsAlive() override {}  // they are, while it is modal

    NPresetLeveller& leveller_;
    int step_ = 0;
    bool isLoading_ = false;
    std::exception_ptr failure_;
};

}  // namespace

void NLevelPresets(NControl& owner, NTarvikAudioEffectPlugin& plugin, NPresetManager& presets) {
    NTellFailure(owner, [&] {
        NPresetLeveller leveller(plugin, presets);
        NLevellingWindow(owner, leveller).Run();
    });
}

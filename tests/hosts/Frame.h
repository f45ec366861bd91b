#pragma once

#include <optional>
#include <poll.h>
#include <vector>

#include "hosts/vst3/NVST3Object.h"
#include "pluginterfaces/gui/iplugview.h"
#include "pluginterfaces/vst/ivsteditcontroller.h"

/** A host with a window for one view, which has the loop of all of them. */
class Frame final : public NVST3Object<Steinberg::IPlugFrame, Steinberg::Linux::IRunLoop,
                                       Steinberg::Vst::IComponentHandler> {
public:
    Steinberg::tresult resizeView(Steinberg::IPlugView* view, Steinberg::ViewRect* size) override {
        if (!resizes) return Steinberg::kResultFalse;
        sizes.emplace_back(size->getWidth(), size->getHeight());
        return view->onSize(size);
    }

    Steinberg::tresult registerEventHandler(Steinberg::Linux::IEventHandler* handler,
                                            int descriptor) override {
        for (const auto& [other, watched] : handlers_)
            if (watched == descriptor) return Steinberg::kResultFalse;
        handlers_.emplace_back(handler, descriptor);
        return Steinberg::kResultOk;
    }
    Steinberg::tresult unregisterEventHandler(Steinberg::Linux::IEventHandler* handler) override {
        std::erase_if(handlers_, [&](const auto& entry) { return entry.first == handler; });
        return Steinberg::kResultOk;
    }
    Steinberg::tresult registerTimer(Steinberg::Linux::ITimerHandler* timer, Steinberg::uint64) override {
        if (hasTimers) timers.push_back(timer);
        return hasTimers ? Steinberg::kResultOk : Steinberg::kResultFalse;
    }
    Steinberg::tresult unregisterTimer(Steinberg::Linux::ITimerHandler* timer) override {
        return std::erase(timers, timer) > 0 ? Steinberg::kResultOk : Steinberg::kResultFalse;
    }

    static std::size_t CountDescriptors() { return handlers_.size(); }

    /** Runs the loop until nothing waits. */
    static void Run() {
        for (int turn = 0; turn < 100; ++turn) {
            bool isIdle = true;
            for (const auto& [handler, descriptor] : std::vector(handlers_)) {
                pollfd question = {descriptor, POLLIN, 0};
                if (poll(&question, 1, 0) < 1) continue;
                handler->onFDIsSet(descriptor);
                isIdle = false;
            }
            if (isIdle) return;
        }
    }

    Steinberg::tresult beginEdit(Steinberg::uint32 id) override {
        editedParameter_ = id;
        return Steinberg::kResultOk;
    }
    /** Like hosts that record only what is touched. */
    Steinberg::tresult performEdit(Steinberg::uint32 id, double position) override {
        if (editedParameter_ != id) return Steinberg::kResultFalse;
        edits.emplace_back(id, position);
        return Steinberg::kResultOk;
    }
    Steinberg::tresult endEdit(Steinberg::uint32) override {
        editedParameter_.reset();
        return Steinberg::kResultOk;
    }
    Steinberg::tresult restartComponent(Steinberg::int32 reasons) override {
        restarts += reasons == Steinberg::Vst::kLatencyChanged;
        return Steinberg::kResultOk;
    }

    bool hasRunLoop = true;
    bool hasTimers = false;
    std::vector<Steinberg::Linux::ITimerHandler*> timers;
    bool resizes = true;
    std::atomic<int> restarts = 0;
    std::vector<std::pair<int, int>> sizes;
    std::vector<std::pair<Steinberg::uint32, double>> edits;

private:
    void* FindInterface(const Steinberg::TUID id) override {
        if (!hasRunLoop) return nullptr;
        return FindIn({{Steinberg::Linux::IRunLoop_iid, static_cast<Steinberg::Linux::IRunLoop*>(this)}}, id);
    }

    std::optional<Steinberg::uint32> editedParameter_;
    static inline std::vector<std::pair<Steinberg::Linux::IEventHandler*, int>> handlers_;
};

#pragma once

#include <optional>

#include "hosts/vst3/NAudioPluginVST3Adapter.h"
#include "platform/HostView.h"
#include "pluginterfaces/gui/iplugview.h"

/** The editor as VST3 hosts see it. */
class NAudioPluginVST3View final : public NVST3Object<Steinberg::IPlugView, Steinberg::Linux::ITimerHandler,
                                                      Steinberg::Linux::IEventHandler> {
public:
    using tresult = Steinberg::tresult;

    NAudioPluginVST3View(NAudioPluginVST3Adapter& adapter, NHostedEditor& editor);
    ~NAudioPluginVST3View() override;

    tresult isPlatformTypeSupported(Steinberg::FIDString type) override;
    tresult attached(void* hostWindow, Steinberg::FIDString type) override;
    tresult removed() override;

    tresult onWheel(float) override { return Steinberg::kResultFalse; }  // it reaches the editor by itself
    tresult onKeyDown(Steinberg::char16 character, Steinberg::int16 key, Steinberg::int16) override;
    tresult onKeyUp(Steinberg::char16 character, Steinberg::int16 key, Steinberg::int16) override;
    tresult onFocus(Steinberg::TBool) override { return Steinberg::kResultFalse; }

    tresult getSize(Steinberg::ViewRect* size) override;
    tresult onSize(Steinberg::ViewRect* size) override;
    tresult canResize() override { return Steinberg::kResultTrue; }
    tresult checkSizeConstraint(Steinberg::ViewRect* size) override;
    tresult setFrame(Steinberg::IPlugFrame* frame) override;

    void onTimer() override;
    /** Something waits for the GUI thread. */
    void onFDIsSet(Steinberg::Linux::FileDescriptor) override { Pump(); }

    /** Asks the host for another size. */
    bool Resize(int width, int height);

private:
    void* FindInterface(const Steinberg::TUID id) override;
    tresult Start();
    Steinberg::IPtr<Steinberg::Linux::IRunLoop> FindRunLoop() const;
    void StartPumping();
    void StopPumping();
    void AskForWantedSize();

    Steinberg::IPtr<NAudioPluginVST3Adapter> adapter_;
    NHostedEditor& editor_;
    std::uintptr_t hostWindow_ = 0;           // while the view is attached
    Steinberg::IPlugFrame* frame_ = nullptr;  // the host keeps it alive
    Steinberg::IPtr<Steinberg::Linux::IRunLoop> runLoop_;
    NSize refusedSize_ = {};           // the last one that was too small for the editor
    std::int64_t refusedMs_ = 0;       // when such a size last came, or the host was asked for more
    std::optional<NSize> wantedSize_;  // that the host is still to be asked for
    bool hasTimer_ = false;
    std::optional<PumpDescriptor> pump_;
};

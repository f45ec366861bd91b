#pragma once

#include "hosts/vst3/NVST3Object.h"
#include "pluginterfaces/base/ipluginbase.h"

/** What VST3 hosts learn of the library before they make an instance. */
class NPluginFactory final : public NVST3Object<Steinberg::IPluginFactory3> {
public:
    /** It lives as long as the library. */
    static NPluginFactory& Get();

    Steinberg::tresult getFactoryInfo(Steinberg::PFactoryInfo* info) override;
    Steinberg::int32 countClasses() override { return 1; }
    Steinberg::tresult getClassInfo(Steinberg::int32 index, Steinberg::PClassInfo* info) override;
    Steinberg::tresult getClassInfo2(Steinberg::int32 index, Steinberg::PClassInfo2* info) override;
    Steinberg::tresult getClassInfoUnicode(Steinberg::int32 index, Steinberg::PClassInfoW* info) override;
    Steinberg::tresult createInstance(Steinberg::FIDString classId, Steinberg::FIDString interfaceId,
                                      void** object) override;
    Steinberg::tresult setHostContext(Steinberg::FUnknown* context) override;
    /** What the host offers to all instances. Null where it is silent. */
    Steinberg::FUnknown* HostContext() const { return hostContext_; }

private:
    void* FindInterface(const Steinberg::TUID id) override;

    Steinberg::IPtr<Steinberg::FUnknown> hostContext_;
};

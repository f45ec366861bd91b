#include "hosts/vst2/NAudioPluginVSTAdapter.h"

/** Where VST 2.4 hosts begin. They get null when there is no plug-in for them. */
NBREVANE_EXPORT Vst2::AEffect* VSTPluginMain(Vst2::HostCallback host) {
    if (!host) return nullptr;
    const auto version = static_cast<int>(host(nullptr, Vst2::HostOpcode::GetVersion, 0, 0, nullptr, 0));
    if (version == 0) return nullptr;
    return NGuard(nullptr, [&] { return (new Vst2::NAudioPluginVSTAdapter(host, version))->GetAEffect(); });
}

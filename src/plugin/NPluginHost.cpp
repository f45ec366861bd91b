#include "plugin/NPluginHost.h"

static NException Error(NPluginHost::Failure reason) {
    return NException("Error creating the plugin.", reason);
}

NPluginHost::NPluginHost(NEffectInterface interface, RequestHandler onRequest)
    : interface_(interface), onRequest_(std::move(onRequest)) {
    if (!interface_) throw Error(NoInterface);

    NHostCallParams arguments;
    arguments[0].value = reinterpret_cast<std::intptr_t>(this);
    arguments[1].value = reinterpret_cast<std::intptr_t>(&PassRequest);
    effect_ = reinterpret_cast<NAudioEffectPlugin*>(interface_(nullptr, NEffectOpcode::Connect, arguments));
    if (!effect_) throw Error(NoInstance);

    if (CallEffect(NEffectOpcode::GetDescription) == 0) {
        CallEffect(NEffectOpcode::Destroy);
        throw Error(NoDescription);
    }
    CallEffect(NEffectOpcode::Notify);
}

NPluginHost::~NPluginHost() { CallEffect(NEffectOpcode::Destroy); }

std::int64_t NPluginHost::CallEffect(NEffectOpcode opcode, std::int64_t argument) const {
    NHostCallParams arguments;
    arguments[0].value = argument;
    return interface_(effect_, opcode, arguments);
}

std::int64_t NPluginHost::PassRequest(void* host, NHostRequest request, NHostCallParams& arguments) {
    const RequestHandler& handler = static_cast<NPluginHost*>(host)->onRequest_;
    if (!handler) return -1;
    return NGuard(-1, [&] { return handler(request, arguments[0].value); });
}

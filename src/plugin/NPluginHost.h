#pragma once

#include <functional>

#include "plugin/NAudioEffectPlugin.h"

/** Creates an effect, keeps it, and passes on what it asks. */
class NPluginHost {
public:
    /** Comes on any thread; -1 is the answer to what one does not know. */
    using RequestHandler = std::function<std::int64_t(NHostRequest request, std::int64_t argument)>;

    /** Why there is no effect: codes of the exception. */
    enum Failure { NoInterface = 4, NoInstance = 5, NoDescription = 6 };

    explicit NPluginHost(NEffectInterface interface, RequestHandler onRequest = {});
    ~NPluginHost();

    NPluginHost(const NPluginHost&) = delete;
    NPluginHost& operator=(const NPluginHost&) = delete;

    NAudioEffectPlugin& Effect() const { return *effect_; }

    /** For what has no function of its own. -1 where the effect does not know the question. */
    std::int64_t CallEffect(NEffectOpcode opcode, std::int64_t argument = 0) const;

private:
    static std::int64_t PassRequest(void* host, NHostRequest request, NHostCallParams& arguments);

    NEffectInterface interface_;
    RequestHandler onRequest_;
    NAudioEffectPlugin* effect_ = nullptr;
};

#pragma once

#include <vector>

#include "core/NObject.h"

class NEventBase;

/**
 * A class whose member functions handle events. Its destructor disconnects them; no other thread may be
 * calling one of them then.
 */
class NEventTarget : public NObject {
public:
    NEventTarget() = default;
    ~NEventTarget() override;

    NEventTarget(const NEventTarget&) = delete;
    NEventTarget& operator=(const NEventTarget&) = delete;

private:
    friend class NEventBase;

    std::vector<NEventBase*> events_;  // that are connected to it, each once
};

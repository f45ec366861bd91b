#pragma once

#include <vector>

#include "core/NObject.h"

class NEventBase;

/** An object that events call. They forget it when it goes, which must not happen while another thread calls
 * it. */
class NEventTarget : public NObject {
public:
    NEventTarget() = default;
    ~NEventTarget() override;

    NEventTarget(const NEventTarget&) = delete;
    NEventTarget& operator=(const NEventTarget&) = delete;

private:
    friend class NEventBase;

    std::vector<NEventBase*> events_;  // that have handlers here, each once
};

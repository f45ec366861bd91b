#include "plugin/NDeferredWork.h"

void NDeferredWork::Request() {
    isRequested_ = true;
    if (isAsleep_.exchange(false)) Wake();
}

int NDeferredWork::Thread() {
    constexpr std::uint32_t pauseMs = 100;
    while (!StopRequested()) {
        if (isRequested_.exchange(false)) {
            NGuard(work_);
            Sleep(pauseMs);
            continue;
        }
        isAsleep_ = true;
        if (!isRequested_) Sleep(NSynchronizer::noLimit);
    }
    return 0;
}

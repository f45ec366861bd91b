#include "core/NEventProcessor.h"

#include "core/NEventBase.h"
#include "core/NLibraryLock.h"
#include "core/NUndying.h"

void NEventProcessor::ProcessQueue() {
    const NScopedGlobalLock guard;
    const auto comesNow = [](const NEventBase* event) { return !event->comesLast; };
    while (!events_.IsEmpty()) events_.TakeFirst(comesNow)->DeliverOldest();
}

void NEventProcessor::Clear() {
    const NScopedGlobalLock guard;
    while (!events_.IsEmpty()) events_.First()->ClearQueue();
    events_ = {};
}

NEventProcessor& NLibraryEventProcessor() {
    static NUndying<NEventProcessor> processor;
    return processor.value;
}

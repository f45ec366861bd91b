#include "core/NEventProcessor.h"

#include "core/NEventBase.h"
#include "core/NLibraryLock.h"

NEventProcessor::~NEventProcessor() {
    const NScopedGlobalLock guard;
    while (!events_.IsEmpty()) events_.First()->ClearQueue();
}

void NEventProcessor::ProcessQueue() {
    const NScopedGlobalLock guard;
    while (!events_.IsEmpty()) events_.Take()->DeliverOldest();
}

NEventProcessor& NLibraryEventProcessor() {
    static NEventProcessor processor;
    return processor;
}

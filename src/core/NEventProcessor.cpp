#include "core/NEventProcessor.h"

#include "core/NEventBase.h"
#include "core/NLibraryLock.h"

void NEventProcessor::ProcessQueue() {
    const NScopedGlobalLock guard;
    while (!events_.IsEmpty()) events_.Take()->DeliverOldest();
}

void NEventProcessor::Clear() {
    const NScopedGlobalLock guard;
    while (!events_.IsEmpty()) events_.First()->ClearQueue();
    events_ = {};
}

NEventProcessor& NLibraryEventProcessor() {
    // Is never destroyed: a host may use its instances up to the last moment of the process.
    static union Undying {
        Undying() : processor() {}
        ~Undying() {}
        NEventProcessor processor;
    } library;
    return library.processor;
}

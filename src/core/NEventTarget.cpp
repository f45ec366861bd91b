#include "core/NEventTarget.h"

#include "core/NEventBase.h"
#include "core/NLibraryLock.h"

NEventTarget::~NEventTarget() {
    const NScopedGlobalLock guard;
    while (!events_.empty()) events_.back()->DisconnectTarget(*this);
}

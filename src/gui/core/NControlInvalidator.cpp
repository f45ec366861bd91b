#include "gui/core/NControlInvalidator.h"

#include "core/NLock.h"
#include "gui/core/NControl.h"
#include "gui/winsys/NWindows.h"

static NLock listLock;
static NList<NControlInvalidator*> invalidators;

NControlInvalidator::NControlInvalidator(NControl* control) : control_(control) {
    onInvalidate_.Connect<&NControlInvalidator::OnInvalidateHandler>(this);
    const NScopedLock guard(listLock);
    invalidators.Add(this);
}

NControlInvalidator::~NControlInvalidator() {
    const NScopedLock guard(listLock);
    invalidators.Remove(this);
}

bool NControlInvalidator::IsActive() const { return NWindows::Exist() && control_; }

void NControlInvalidator::Process() {
    if (!isDirty_ || isPosted_.exchange(true)) return;
    onInvalidate_.Post({});
    NWindows::Get().SetEventsPending();
}

void NControlInvalidator::OnInvalidateHandler() {
    isPosted_ = false;
    NControl* const control = control_;
    if (isDirty_.exchange(false) && control) control->Invalidate();
}

int NControlInvalidatorThread::Thread() {
    for (; !StopRequested(); Sleep(50)) {
        const NScopedLock guard(listLock);
        for (NControlInvalidator* invalidator : invalidators) invalidator->Process();
    }
    return 0;
}

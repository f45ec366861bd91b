#include "gui/core/NControlInvalidator.h"

#include "core/NLock.h"
#include "gui/core/NControl.h"
#include "gui/core/NWindows.h"

// All of them. At the end of the process, hosts may still have some when other static objects are gone.
static NLock listLock;
static NControlInvalidator* first = nullptr;

NControlInvalidator::NControlInvalidator(NControl* control) : control_(control) {
    onInvalidate_.Connect<&NControlInvalidator::OnInvalidateHandler>(this);
    const NScopedLock guard(listLock);
    next_ = std::exchange(first, this);
}

NControlInvalidator::~NControlInvalidator() {
    const NScopedLock guard(listLock);
    NControlInvalidator** link = &first;
    while (*link != this) link = &(*link)->next_;
    *link = next_;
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
        for (NControlInvalidator* next = first; next; next = next->next_) next->Process();
    }
    return 0;
}

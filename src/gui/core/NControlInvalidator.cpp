#include "gui/core/NControlInvalidator.h"

#include "core/NLock.h"
#include "core/NThread.h"
#include "core/NUndying.h"
#include "gui/core/NControl.h"
#include "gui/core/NWindows.h"

// All of them. At the end of the process, hosts may still have some when other static objects are gone.
static NLock listLock;
static NControlInvalidator* first = nullptr;

/** Looks for invalidators with requests, as long as there are any. */
class NControlInvalidatorThread : public NThread {
public:
    static NControlInvalidatorThread& Get() {
        static NUndying<NControlInvalidatorThread> thread;
        return thread.value;
    }

    NLock lock;  // while it is started or stopped

private:
    int Thread() override {
        for (; !StopRequested(); Sleep(50)) {
            const NScopedLock guard(listLock);
            for (NControlInvalidator* next = first; next; next = next->next_) next->Process();
        }
        return 0;
    }
};

NControlInvalidator::NControlInvalidator(NControl* control) : control_(control) {
    onInvalidate_.Connect<&NControlInvalidator::OnInvalidateHandler>(this);
    auto& thread = NControlInvalidatorThread::Get();
    const NScopedLock threadGuard(thread.lock);
    thread.Start(NThread::Priority::Idle);
    const NScopedLock guard(listLock);
    next_ = std::exchange(first, this);
}

NControlInvalidator::~NControlInvalidator() {
    auto& thread = NControlInvalidatorThread::Get();
    const NScopedLock threadGuard(thread.lock);
    Unlink();
    if (!first) thread.Stop();
}

void NControlInvalidator::Unlink() {
    const NScopedLock guard(listLock);
    NControlInvalidator** link = &first;
    while (*link != this) link = &(*link)->next_;
    *link = next_;
}

bool NControlInvalidator::IsActive() const { return NWindows::Exist() && control_; }

void NControlInvalidator::Process() {
    if (isDirty_ && !isPosted_.exchange(true)) onInvalidate_.Post({});
}

void NControlInvalidator::OnInvalidateHandler() {
    isPosted_ = false;
    NControl* const control = control_;
    if (isDirty_.exchange(false) && control) control->Invalidate();
}

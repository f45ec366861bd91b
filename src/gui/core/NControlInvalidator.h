#pragma once

#include <atomic>

#include "core/NEvent.h"

class NControl;

/**
 * Has a control repainted by any thread, however often: the GUI thread does it once for all requests of some
 * 50 ms. The GUI thread sets the control, and takes it away before it goes.
 */
class NControlInvalidator : public NEventTarget {
public:
    explicit NControlInvalidator(NControl* control = nullptr);
    ~NControlInvalidator() override;

    void SetControl(NControl* control) { control_ = control; }
    /** False while nobody sees the control, so that nothing needs to be measured for it. */
    bool IsActive() const;
    /** Neither waits nor allocates. */
    void Invalidate() { isDirty_ = true; }

private:
    friend class NControlInvalidatorThread;
    void Unlink();
    void Process();
    void OnInvalidateHandler();

    std::atomic<NControl*> control_;
    std::atomic<bool> isDirty_ = false;
    std::atomic<bool> isPosted_ = false;
    NEvent<NOnNotifyParams> onInvalidate_;
    NControlInvalidator* next_ = nullptr;
};

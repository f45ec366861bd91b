#pragma once

#include <memory>

#include "platform/NWindowEvent.h"

class WakeUp;

// What the adapter between a host and an editor needs, besides the editor's window:
//
//     const GuiLock guard;
//     editor.SetHost(hostWindow);
//     editor.Show();
//     runLoop.Register(descriptor.Number());  // which calls Pump, as an idle function does
//     ...
//     if (EndDialogs(editor.Id())) ...  // it can be destroyed

/**
 * Held by the adapter in every call of the host that reaches the GUI: some hosts close editors on other
 * threads than they open them. The thread that has it may take it again.
 */
class GuiLock {
public:
    [[nodiscard]] GuiLock();
    ~GuiLock();

    GuiLock(const GuiLock&) = delete;
    GuiLock& operator=(const GuiLock&) = delete;
};

/**
 * Does all that waits: input, timers, notifications of other threads, one repaint. Never blocks. A host
 * calls it through its idle function, or when a PumpDescriptor becomes readable.
 */
void Pump();

/**
 * A file descriptor for the host's run loop. Each view has one of its own, since hosts refuse to watch the
 * same one twice. A silent one never becomes readable.
 */
class PumpDescriptor {
public:
    explicit PumpDescriptor(bool isSilent = false);
    ~PumpDescriptor();

    PumpDescriptor(const PumpDescriptor&) = delete;
    PumpDescriptor& operator=(const PumpDescriptor&) = delete;

    int Number() const { return number_; }

private:
    std::shared_ptr<WakeUp> wakeUp_;  // what all descriptors watch
    int number_;
};

/**
 * Gives an editor the size of the host's window from now on, whenever that changes. For hosts that say
 * nothing of it.
 */
void FollowHostSize(NWindowId editor);

/** Gives the host's window the size of the editor, when the host declines to do it itself. */
void ResizeHostOf(NWindowId editor, NSize size);

/**
 * Ends all dialogs that an editor waits for, innermost first, before its window is destroyed. False while one
 * of its handlers is inside a call to the host, of which this is a part: the editor has to live until that
 * returns.
 */
bool EndDialogs(NWindowId editor);

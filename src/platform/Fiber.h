#pragma once

#include <functional>
#include <memory>

/**
 * Runs a function on a stack of its own. It can pause and go on later, on another thread if need be.
 *
 *     Fiber fiber([&] { Ask(); fiber.Pause(); Answer(); });
 *     fiber.Resume();  // asks
 *     fiber.Resume();  // answers
 *
 * One thread at a time uses fibers.
 */
class Fiber {
public:
    /** The function must not throw. */
    explicit Fiber(std::function<void()> function);
    /** The function must have ended: what lies on its stack is not destroyed. */
    ~Fiber();

    Fiber(const Fiber&) = delete;
    Fiber& operator=(const Fiber&) = delete;

    /** Runs the function until it pauses or ends. */
    void Resume();
    /** Is called by the function. */
    void Pause();
    bool HasEnded() const { return hasEnded_; }

    /** Gives back the stacks that are kept for the next fibers. */
    static void FreeStacks();

private:
    class Stack;
    struct Side;
    static void Start(unsigned highHalf, unsigned lowHalf);

    std::function<void()> function_;
    std::unique_ptr<Stack> stack_;
    std::unique_ptr<Side> inside_;   // where the function goes on
    std::unique_ptr<Side> outside_;  // where Resume was called
    bool hasEnded_ = false;
};

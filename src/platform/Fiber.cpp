#include "platform/Fiber.h"

#include <cstdint>
#include <cxxabi.h>
#include <new>
#include <sys/mman.h>
#include <ucontext.h>
#include <utility>
#include <vector>

#include "core/NUndying.h"
#include "platform/FiberSanitizer.h"

/** Memory for a stack. The page below it is closed, so an overflow damages nothing. */
class Fiber::Stack {
public:
    static constexpr std::size_t size = 1 << 20;

    static std::unique_ptr<Stack> Take();
    /** Kept for the next fibers. */
    static std::vector<std::unique_ptr<Stack>>& Spare() {
        static NUndying<std::vector<std::unique_ptr<Stack>>> stacks;
        return stacks.value;
    }

    ~Stack() { munmap(memory_, guardSize + size); }

    Stack(const Stack&) = delete;
    Stack& operator=(const Stack&) = delete;

    std::byte* Bottom() const { return memory_ + guardSize; }

private:
    static constexpr std::size_t guardSize = 4096;

    explicit Stack(void* memory) : memory_(static_cast<std::byte*>(memory)) {}

    std::byte* const memory_;
};

std::unique_ptr<Fiber::Stack> Fiber::Stack::Take() {
    if (!Spare().empty()) {
        std::unique_ptr<Stack> stack = std::move(Spare().back());
        Spare().pop_back();
        return stack;
    }
    constexpr int kind = MAP_PRIVATE | MAP_ANONYMOUS | MAP_STACK;
    void* const memory = mmap(nullptr, guardSize + size, PROT_READ | PROT_WRITE, kind, -1, 0);
    if (memory == MAP_FAILED) throw std::bad_alloc();
    mprotect(memory, guardSize, PROT_NONE);
    return std::unique_ptr<Stack>(new Stack(memory));
}

/** Where code goes on later, and what its thread has to remember for it. */
struct Fiber::Side {
    /** What abi::__cxa_get_globals returns. Each stack has its own, since code may pause in a catch block. */
    struct Exceptions {
        void* caught = nullptr;
        unsigned uncaughtCount = 0;
    };

    ucontext_t context = {};
    FiberSanitizer sanitizer;
    Exceptions exceptions = {};

    void SwitchTo(Side& other) {
        auto* const exceptionsOfThread = reinterpret_cast<Exceptions*>(abi::__cxa_get_globals());
        exceptions = std::exchange(*exceptionsOfThread, other.exceptions);
        sanitizer.Leave(other.sanitizer);
        swapcontext(&context, &other.context);
        sanitizer.Arrive(other.sanitizer);
    }
};

Fiber::Fiber(std::function<void()> function)
    : function_(std::move(function)),
      stack_(Stack::Take()),
      inside_(new Side{.sanitizer = {stack_->Bottom(), Stack::size}}),
      outside_(new Side) {
    getcontext(&inside_->context);
    inside_->context.uc_stack.ss_sp = stack_->Bottom();
    inside_->context.uc_stack.ss_size = Stack::size;
    const auto self = reinterpret_cast<std::uintptr_t>(this);
    makecontext(&inside_->context, reinterpret_cast<void (*)()>(&Start), 2, static_cast<unsigned>(self >> 32),
                static_cast<unsigned>(self));
}

Fiber::~Fiber() { Stack::Spare().push_back(std::move(stack_)); }

void Fiber::FreeStacks() { Stack::Spare() = std::vector<std::unique_ptr<Stack>>(); }

void Fiber::Resume() { outside_->SwitchTo(*inside_); }

void Fiber::Pause() { inside_->SwitchTo(*outside_); }

/** makecontext hands over numbers of 32 bits only. */
void Fiber::Start(unsigned highHalf, unsigned lowHalf) {
    auto* const self = reinterpret_cast<Fiber*>(std::uintptr_t{highHalf} << 32 | lowHalf);
    self->inside_->sanitizer.Arrive(self->outside_->sanitizer);
    self->function_();
    self->hasEnded_ = true;
    self->inside_->sanitizer.WillNotComeBack();
    self->Pause();
}

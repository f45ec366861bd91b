// A library that is closed while its threads run.
#include "core/NThread.h"

class Ticker final : public NThread {
public:
    ~Ticker() override { Stop(); }

    std::atomic<int>* ticks = nullptr;

private:
    int Thread() override {
        while (!StopRequested()) {
            ++*ticks;
            NGuard([] { throw NException("Tick."); });
            Sleep(ticks->load() % 2 ? 0 : 60'000);
        }
        return 0;
    }
};

static Ticker ticker;

extern "C" [[gnu::visibility("default")]] void StartTicking(std::atomic<int>& ticks) {
    ticker.ticks = &ticks;
    ticker.Start(NThread::Priority::Idle);

    auto loose = std::make_unique<Ticker>();
    loose->ticks = &ticks;
    NStartLooseThread(std::move(loose));
}

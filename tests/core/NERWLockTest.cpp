#include <array>
#include <functional>
#include <gtest/gtest.h>
#include <optional>
#include <random>
#include <thread>

#include "core/NERWLock.h"
#include "core/NThread.h"
#include "tests/Texts.h"

using Mode = NERWLock::Mode;
constexpr Mode Shared = NERWLock::Shared, Exclusive = NERWLock::Exclusive;

/** A thread that takes and releases a lock on command, and what it should hold. */
struct Player : NThread {
    Player() { Start(); }
    ~Player() override { Stop(); }

    void Do(std::function<void()> newCommand) {
        command = std::move(newCommand);
        isBusy = true;
        Wake();
    }

    int Thread() override {
        while (!StopRequested()) {
            Sleep(NSynchronizer::noLimit);
            if (isBusy) command();
            isBusy = false;
        }
        return 0;
    }

    int holds[2] = {};
    std::optional<Mode> wanted;  // while it has to wait
    std::function<void()> command;
    std::atomic<bool> isBusy = false;
};

/** Players with one lock. Totals tell who may have it. One that waits in vain hangs the test. */
class NERWLockTest : public testing::Test {
protected:
    void Acquire(Player& player, Mode mode) {
        Want(player, mode);
        player.Do([this, mode] { lock.Acquire(mode); });
        Await([&] { return !player.isBusy || mode == Shared || WaitingWriters() == waitingWriters; });
        Check();
    }

    void Release(Player& player, Mode mode) {
        Count(player, mode, -1);
        player.Do([this, mode] { lock.Release(mode); });
        Await([&] { return !player.isBusy; });
        Check();
    }

    /** Asks for the lock without waiting, and gives it back. */
    void Try(Player& player, Mode mode) {
        Want(player, mode);
        const bool mayHave = MayHave(player);
        StopWanting(player);

        bool isMine = false;
        player.Do([&] {
            isMine = lock.Acquire(mode, 0) == 0;
            if (isMine) lock.Release(mode);
        });
        Await([&] { return !player.isBusy; });
        EXPECT_EQ(isMine, mayHave);
    }

    bool MayHave(const Player& player) const {
        if (!player.wanted) return false;
        if (player.holds[Exclusive] > 0) return true;
        if (player.wanted == Exclusive)
            return holds[Exclusive] == 0 && holds[Shared] == holdsOfWaitingWriters;
        return player.holds[Shared] > 0 || (holds[Exclusive] == 0 && waitingWriters == 0);
    }

    void Want(Player& player, Mode mode) {
        player.wanted = mode;
        CountWaiting(player, 1);
    }

    void StopWanting(Player& player) {
        CountWaiting(player, -1);
        player.wanted.reset();
    }

    void CountWaiting(const Player& player, int change) {
        if (player.wanted != Exclusive) return;
        waitingWriters += change;
        holdsOfWaitingWriters += change * player.holds[Shared];
    }

    void Count(Player& player, Mode mode, int change) {
        player.holds[mode] += change;
        holds[mode] += change;
    }

    /** Waits for everybody who may have the lock now. Nobody else may be back from waiting. */
    void Check() {
        const auto mayHave = [this](const Player& player) { return MayHave(player); };
        while (std::ranges::any_of(players, mayHave)) {
            const auto isBack = [&](const Player& player) { return MayHave(player) && !player.isBusy; };
            Await([&] { return std::ranges::any_of(players, isBack); });
            Player& player = *std::ranges::find_if(players, isBack);
            const Mode mode = *player.wanted;
            StopWanting(player);
            Count(player, mode, 1);
        }
        for (const Player& player : players) EXPECT_EQ(player.isBusy, player.wanted.has_value());
    }

    template <class Condition> static void Await(Condition condition) {
        while (!condition()) std::this_thread::yield();
    }

    int WaitingWriters() {
        const std::lock_guard guard(lock.mutex_);
        return static_cast<int>(std::ranges::count(lock.holders_, true, &NERWLock::Holder::waitsToWrite));
    }

    std::size_t HolderCount() const { return lock.holders_.size(); }

    NERWLock lock;
    std::array<Player, 4> players;
    int holds[2] = {};
    int waitingWriters = 0;
    int holdsOfWaitingWriters = 0;
};

TEST_F(NERWLockTest, AdmitsWhomItsRulesAdmit) {
    std::mt19937 random(1);
    const auto oneOf = [&](int count) { return static_cast<int>(random() % count); };
    for (int move = 0; move < 5000 && !HasFailure(); ++move) {
        Player& player = players[oneOf(4)];
        const Mode mode = oneOf(3) ? Shared : Exclusive;
        if (player.wanted) continue;
        const bool releases = player.holds[mode] > 0 && oneOf(4) > 0;
        if (releases) {
            Release(player, mode);
        } else if (oneOf(4) == 0) {
            Try(player, mode);
        } else {
            Acquire(player, mode);
        }
    }

    const auto holdsAny = [](const Player& player) {
        return player.holds[Shared] + player.holds[Exclusive] > 0;
    };
    while (std::ranges::any_of(players, holdsAny)) {
        Player& player = *std::ranges::find_if(
            players, [&](const Player& candidate) { return holdsAny(candidate) && !candidate.wanted; });
        Release(player, player.holds[Exclusive] > 0 ? Exclusive : Shared);
    }
}

TEST_F(NERWLockTest, KeepsWhatAWriterSharesThatMayGiveUp) {
    auto& [reader, patient, hasty, late] = players;
    for (Player* player : {&reader, &patient, &hasty}) Acquire(*player, Shared);
    Acquire(patient, Exclusive);

    int result = 1;
    hasty.Do([&] { result = lock.Acquire(Exclusive, 10'000); });
    Await([&] { return WaitingWriters() == 2; });
    reader.Do([&] { lock.Release(Shared); });
    Await([&] { return !hasty.isBusy; });
    EXPECT_EQ(result, 0);
    EXPECT_TRUE(patient.isBusy);

    hasty.Do([&] {
        lock.Release(Exclusive);
        lock.Release(Shared);
    });
    Await([&] { return !patient.isBusy; });
}

TEST_F(NERWLockTest, LetsReadersInWhenAWriterGivesUp) {
    auto& [reader, writer, late, last] = players;
    Acquire(reader, Shared);
    writer.Do([&] { lock.Acquire(Exclusive, 50); });
    Await([&] { return WaitingWriters() == 1 || !writer.isBusy; });
    late.Do([&] { lock.Acquire(Shared); });
    Await([&] { return !late.isBusy; });
}

TEST_F(NERWLockTest, LetsAWriterInAsSoonAsAnotherGivesWay) {
    auto& [hasty, patient, third, fourth] = players;
    for (Player* player : {&hasty, &patient}) Acquire(*player, Shared);
    hasty.Do([&] { lock.Acquire(Exclusive, NSynchronizer::noLimit - 1); });
    Await([&] { return WaitingWriters() == 1; });
    patient.Do([&] { lock.Acquire(Exclusive); });
    Await([&] { return !hasty.isBusy; });
    hasty.Do([&] {
        lock.Release(Exclusive);
        lock.Release(Shared);
    });
    Await([&] { return !patient.isBusy; });
}

TEST_F(NERWLockTest, ForgetsThreadsThatHoldNothing) {
    for (int thread = 0; thread < 100; ++thread) {
        Acquire(players[thread % 2], Shared);
        std::thread([&] { const NSharedLock guard(lock); }).join();
        Release(players[thread % 2], Shared);
    }
    EXPECT_LE(HolderCount(), 3);
}

TEST(NScopedRWLock, HoldsUntilTheBlockEndsOrThrows) {
    NERWLock lock;
    const auto messageElsewhere = [&] {
        NString message;
        std::thread([&] { message = MessageOf([&] { NSharedLock busy(lock, 0); }); }).join();
        return message;
    };
    {
        const NExclusiveLock guard(&lock);
        EXPECT_EQ(messageElsewhere(), "Could not acquire emulated synchronization object.");
    }
    EXPECT_EQ(messageElsewhere(), "(nothing was thrown)");
    const NExclusiveLock nothing(nullptr);
}

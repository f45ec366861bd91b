#include <array>
#include <fstream>
#include <functional>
#include <gtest/gtest.h>
#include <optional>
#include <random>
#include <unistd.h>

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
        systemId = gettid();
        while (!StopRequested()) {
            Sleep(NSynchronizer::noLimit);
            if (isBusy) command();
            isBusy = false;
        }
        return 0;
    }

    /** Its state and how often it went to sleep, among other things. */
    std::string Status() const {
        std::ifstream status("/proc/self/task/" + std::to_string(systemId) + "/status");
        return {std::istreambuf_iterator<char>(status), {}};
    }

    int holds[2] = {};
    std::optional<Mode> wanted;
    std::function<void()> command;
    std::atomic<bool> isBusy = false;
    std::atomic<int> systemId = 0;
};

/** Several players with one lock. Totals tell who may have it. */
class Game {
public:
    void Acquire(Player& player, Mode mode) {
        player.wanted = mode;
        CountWaiting(player, 1);
        player.Do([this, mode] { lock_.Acquire(mode); });
        Check();
    }

    void Release(Player& player, Mode mode) {
        Count(player, mode, -1);
        player.Do([this, mode] { lock_.Release(mode); });
        Check();
    }

    /** Asks for the lock without waiting, and gives it back. */
    void Try(Player& player, Mode mode) {
        player.wanted = mode;
        CountWaiting(player, 1);
        const bool mayHave = MayHave(player, mode);
        CountWaiting(player, -1);
        player.wanted.reset();

        bool isMine = false;
        player.Do([&] {
            isMine = lock_.Acquire(mode, 0) == 0;
            if (isMine) lock_.Release(mode);
        });
        Check();
        EXPECT_EQ(isMine, mayHave);
    }

    std::array<Player, 4> players;

private:
    bool MayHave(const Player& player, Mode mode) const {
        if (player.holds[Exclusive] > 0) return true;
        if (mode == Exclusive) return holds_[Exclusive] == 0 && holds_[Shared] == holdsOfWaitingWriters_;
        return player.holds[Shared] > 0 || (holds_[Exclusive] == 0 && waitingWriters_ == 0);
    }

    void Count(Player& player, Mode mode, int change) {
        player.holds[mode] += change;
        holds_[mode] += change;
    }

    void CountWaiting(const Player& player, int change) {
        if (player.wanted != Exclusive) return;
        waitingWriters_ += change;
        holdsOfWaitingWriters_ += change * player.holds[Shared];
    }

    void Check() {
        WaitForSilence();
        while (AdmitNext()) {
        }
        for (const Player& player : players) {
            EXPECT_EQ(player.isBusy, player.wanted.has_value()) << "somebody has what he may not have";
            EXPECT_FALSE(player.wanted && MayHave(player, *player.wanted)) << "somebody waits in vain";
        }
    }

    /** Every player is done, or asleep and stays so. */
    void WaitForSilence() const {
        for (std::string before, now;; before = now) {
            bool isSilent = true;
            now.clear();
            for (const Player& player : players) {
                if (!player.isBusy) continue;
                now += player.Status();
                isSilent = isSilent && player.Status().find("(sleeping)") != std::string::npos;
            }
            if (isSilent && now == before) return;
        }
    }

    bool AdmitNext() {
        for (Player& player : players) {
            if (!player.wanted || player.isBusy || !MayHave(player, *player.wanted)) continue;
            CountWaiting(player, -1);
            Count(player, *player.wanted, 1);
            player.wanted.reset();
            return true;
        }
        return false;
    }

    NERWLock lock_;
    int holds_[2] = {};
    int waitingWriters_ = 0;
    int holdsOfWaitingWriters_ = 0;
};

TEST(NERWLock, AdmitsWhomItsRulesAdmit) {
    Game game;
    std::mt19937 random(1);
    const auto oneOf = [&](int count) { return static_cast<int>(random() % count); };
    for (int move = 0; move < 2000 && !testing::Test::HasFailure(); ++move) {
        Player& player = game.players[oneOf(4)];
        if (player.isBusy) continue;
        const Mode mode = oneOf(3) ? Shared : Exclusive;
        const int kind = oneOf(5);
        if (kind == 0) game.Try(player, mode);
        if (kind == 1 || kind == 2) game.Acquire(player, mode);
        if (kind > 2 && player.holds[mode] > 0) game.Release(player, mode);
    }
    for (int held = 1; held > 0;) {
        held = 0;
        for (Player& player : game.players) {
            for (const Mode mode : {Exclusive, Shared}) {
                held += player.holds[mode];
                if (!player.isBusy && player.holds[mode] > 0) game.Release(player, mode);
            }
        }
    }
}

TEST(NERWLock, LetsReadersInWhenAWriterGivesUp) {
    NERWLock lock;
    lock.Acquire(Shared);
    std::atomic<bool> hasGivenUp = false;
    std::thread writer([&] {
        EXPECT_EQ(lock.Acquire(Exclusive, 50), 1);
        hasGivenUp = true;
    });
    std::thread reader([&] {
        while (!hasGivenUp && lock.Acquire(Shared, 0) == 0) lock.Release(Shared);
        lock.Acquire(Shared);
        lock.Release(Shared);
    });
    writer.join();
    reader.join();
    lock.Release(Shared);
}

TEST(NScopedSyncLock, HoldsUntilTheBlockEndsOrThrows) {
    NERWLock lock;
    const auto messageElsewhere = [&] {
        NString message;
        std::thread([&] { message = MessageOf([&] { NScopedSyncLock(&lock, Shared, 0); }); }).join();
        return message;
    };
    {
        const NScopedSyncLock guard(&lock, Exclusive);
        EXPECT_EQ(messageElsewhere(), "Could not acquire emulated synchronization object.");
    }
    EXPECT_EQ(messageElsewhere(), "(nothing was thrown)");
    const NScopedSyncLock nothing(nullptr, Exclusive);
}

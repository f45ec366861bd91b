#include <gtest/gtest.h>
#include <thread>

#include "tests/plugin/TestHost.h"

#if !defined(__SANITIZE_ADDRESS__) && !defined(__SANITIZE_THREAD__)  // which have allocators of their own

#include <dlfcn.h>

/** What the audio thread must not do, and how often it did. */
struct Offences {
    int allocations = 0;
    int waits = 0;
};
static constinit thread_local Offences* offences = nullptr;

extern "C" {
void* __libc_malloc(std::size_t size);
void __libc_free(void* memory);

void* malloc(std::size_t size) {
    if (offences) ++offences->allocations;
    return __libc_malloc(size);
}

void free(void* memory) {
    if (offences && memory) ++offences->allocations;
    __libc_free(memory);
}

int pthread_mutex_lock(pthread_mutex_t* mutex) noexcept {
    static const auto lock =
        reinterpret_cast<decltype(&pthread_mutex_lock)>(dlsym(RTLD_NEXT, "pthread_mutex_lock"));
    if (offences && pthread_mutex_trylock(mutex) == 0) return 0;
    if (offences) ++offences->waits;
    return lock(mutex);
}
}

TEST(NAudioPlugin, NeitherAllocatesNorWaitsWhileSoundRuns) {
    const struct {
        const char* name;
        NProcessingSettings settings;
        int latency;
    } cases[] = {{"plain", {}, 0},
                 {"delayed", {.channelMode = NChannelMode::Mid}, 480},
                 {"up-sampled", {.upsamplingFactor = 4, .hasAutomaticGain = true}, 100},
                 {"up-sampled fast", {.upsamplingFactor = 2, .hasHighQualityUpsampling = false}, 0}};
    for (const auto& [name, settings, latency] : cases) {
        TestHost host;
        host.Effect().latency = latency;
        host.plugin->SetProcessingSettings(settings);
        host.plugin->InitProcessing();
        host.plugin->midiSlots.areControllersEnabled = true;

        std::atomic<bool> isDone = false;
        std::jthread saving([&] {
            while (!isDone) host.plugin->SaveState();
        });
        Offences found;
        std::jthread([&] {
            std::array<float, 2048> left{}, right{};
            std::array<float*, 8> channels{left.data(), right.data()};
            for (int block = 0; block < 300; ++block) {
                if (block == 10) offences = &found;
                host.Effect().latency = latency > 0 ? latency - block % 7 : 0;
                host.plugin->SetParameter(0, block % 100 / 100.0);
                host.plugin->ProcessMessage(0, std::array<std::uint8_t, 3>{0xB0, 1, 64});
                host.plugin->ProcessBlock({channels.data(), channels.data(), 1 + block * 37 % 2048});
            }
            offences = nullptr;
        }).join();
        isDone = true;
        EXPECT_EQ(found.allocations, 0) << name;
        EXPECT_EQ(found.waits, 0) << name;
    }
}

#endif

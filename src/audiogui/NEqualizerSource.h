#pragma once

#include <functional>

#include "core/NScopedLock.h"
#include "dsp/NEqualizer.h"

/** The equalizer that an editor shows and changes, while sound runs through it. */
struct NEqualizerSource {
    NEqualizer& equalizer;
    NSynchronizer& lock;
    std::function<double()> getSampleRate;
    std::function<void()> apply;  // lets changes reach the sound and the host

    void Edit(const std::function<void(NEqualizer&)>& change) const {
        {
            const NScopedLock guard(lock);
            change(equalizer);
        }
        apply();
    }
};

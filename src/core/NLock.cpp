#include "core/NLock.h"

NLock::NLock() {
    pthread_mutexattr_t attributes;
    pthread_mutexattr_init(&attributes);
    pthread_mutexattr_settype(&attributes, PTHREAD_MUTEX_RECURSIVE);
    for (const int protocol : {PTHREAD_PRIO_INHERIT, PTHREAD_PRIO_NONE}) {  // not every system has the first
        pthread_mutexattr_setprotocol(&attributes, protocol);
        if (pthread_mutex_init(&mutex_, &attributes) == 0) break;
    }
    pthread_mutexattr_destroy(&attributes);
}

void NLock::lock() {
    // Spins first: most holds end sooner than a thread could sleep and be woken.
    for (int tries = 0; tries < 500; ++tries) {
        if (try_lock()) return;
        __builtin_ia32_pause();
    }
    pthread_mutex_lock(&mutex_);
}

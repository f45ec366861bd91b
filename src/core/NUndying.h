#pragma once

/**
 * Holds what is never destroyed: a host may use its instances up to the last moment of the process, when
 * other static objects are gone.
 *
 *     static NUndying<Registry> registry;
 *     return registry.value;
 */
template <class T> union NUndying {
    NUndying() : value() {}
    ~NUndying() {}
    NUndying(const NUndying&) = delete;
    NUndying& operator=(const NUndying&) = delete;

    T value;
};

#pragma once

#include <source_location>
#include <type_traits>

#include "core/NString.h"

/** The one exception of the library: a clear English sentence, and a code where callers ask for the kind. */
class NException {
public:
    explicit NException(NString message, int code = 0) : message_(std::move(message)), code_(code) {}

    const NString& Message() const { return message_; }
    int Code() const { return code_; }

private:
    NString message_;
    int code_;
};

/** Is told where every exception that is not ours ended. Does nothing: a place to stop a debugger at. */
void NReportSystemException(const std::source_location& place) noexcept;

/**
 * Runs what a host, a thread or the window system calls. No exception leaves it: the caller gets the failure
 * value instead.
 *
 *     int GetParameterCount() {
 *         return NGuard(0, [&] { return effect.Parameters().Count(); });
 *     }
 */
template <class Body>
std::invoke_result_t<Body> NGuard(
    std::invoke_result_t<Body> failure, Body&& body,
    const std::source_location& place = std::source_location::current()) noexcept {
    try {
        return body();
    } catch (const NException&) {
    } catch (...) {
        NReportSystemException(place);
    }
    return failure;
}

/** Runs what a host, a thread or the window system calls. No exception leaves it. */
template <class Body>
void NGuard(Body&& body, const std::source_location& place = std::source_location::current()) noexcept {
    const auto run = [&] {
        body();
        return true;
    };
    NGuard(false, run, place);
}

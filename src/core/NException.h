#pragma once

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

/** Translates the texts that users see. */
class NTranslator {
public:
    virtual ~NTranslator() = default;

    /** The text in the user's language, or itself where that is not known. */
    virtual NString Translate(const NString& text, const NString& context) = 0;
};

/** Hands texts to a translator from now on; null leaves them English. */
void NInstallTranslator(NTranslator* translator);
NString NTranslate(const NString& text, const NString& context = {});

/** Is told of every exception that is not ours. Does nothing: a place to stop a debugger at. */
void NReportSystemException(const char* method) noexcept;

/**
 * Runs a method that a host, a thread or the window system calls. No exception leaves it: the caller gets the
 * failure value instead.
 */
template <class Result, class Body> Result NGuard(const char* method, Result failure, Body&& body) noexcept {
    try {
        return body();
    } catch (const NException&) {
    } catch (...) {
        NReportSystemException(method);
    }
    return failure;
}

template <class Body> void NGuard(const char* method, Body&& body) noexcept {
    NGuard(method, true, [&] {
        body();
        return true;
    });
}

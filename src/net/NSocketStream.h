#pragma once

#include <cerrno>

#include "streams/NStream.h"

/** A connection to another host. It ends when the host closes it or stays silent for too long. */
class NSocketStream : public NStream {
public:
    NSocketStream() = default;
    /** Takes over a connected socket. */
    explicit NSocketStream(int socket) : socket_(socket) {}
    NSocketStream(const NSocketStream&) = delete;
    ~NSocketStream() override { CloseSocket(); }

    bool IsOpen() override { return socket_ >= 0; }
    void CloseSocket();

    void Write(NBytes bytes) override;
    NWritableBytes Read(NWritableBytes buffer) override;

protected:
    /** Calls the system again where a signal has interrupted it. */
    template <class Call> static auto Retry(Call call) {
        auto result = call();
        while (result < 0 && errno == EINTR) result = call();
        return result;
    }

    int socket_ = -1;
};

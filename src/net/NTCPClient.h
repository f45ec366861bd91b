#pragma once

#include <chrono>

#include "net/NNetEntity.h"
#include "net/NSocketStream.h"

/** A connection that we open to a server. */
class NTCPClient : public NSocketStream {
public:
    /** How long to wait for the server each time. */
    std::chrono::milliseconds timeout{30'000};

    /** Ends an older connection. Throws when the server cannot be reached. */
    void Connect(const NString& host, std::uint16_t port);

private:
    void CreateSocket();
};

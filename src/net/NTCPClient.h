#pragma once

#include "net/NSocketStream.h"

/** A connection that we open to a server. */
class NTCPClient : public NSocketStream {
public:
    /** Ends an older connection. Throws when the server cannot be reached. */
    void Connect(const NString& host, std::uint16_t port);

private:
    bool ConnectSocket(const struct sockaddr_in& address);
};

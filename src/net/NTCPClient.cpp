#include "net/NTCPClient.h"

#include <sys/socket.h>
#include <sys/time.h>

#include "core/NException.h"
#include "core/NFormat.h"
#include "core/NTranslate.h"

void NTCPClient::Connect(const NString& host, std::uint16_t port) {
    CreateSocket();
    const NNetEntity server = NNetEntity::ResolveName(host);
    const sockaddr_in address = {
        .sin_family = AF_INET, .sin_port = htons(port), .sin_addr = server.address, .sin_zero = {}};
    const int result =
        Retry([&] { return connect(socket_, reinterpret_cast<const sockaddr*>(&address), sizeof(address)); });
    if (result != 0)
        throw NException(
            NFormatText(NTranslate("Could not connect to a TCP server (host {0}, port {1}, code {2})."),
                        server.AddressText(), port, result),
            512);
}

void NTCPClient::CreateSocket() {
    CloseSocket();
    socket_ = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    if (socket_ < 0) throw NException(NTranslate("Could not create TCP socket."), 512);
    const timeval limit = {.tv_sec = timeout.count() / 1000, .tv_usec = timeout.count() % 1000 * 1000};
    for (const int direction : {SO_SNDTIMEO, SO_RCVTIMEO})
        setsockopt(socket_, SOL_SOCKET, direction, &limit, sizeof(limit));
}

#include "net/NTCPClient.h"

#include <cerrno>
#include <poll.h>
#include <sys/socket.h>

#include "core/NException.h"
#include "core/NFormat.h"
#include "core/NTranslate.h"
#include "net/NNetEntity.h"

void NTCPClient::Connect(const NString& host, std::uint16_t port) {
    CloseSocket();
    const NNetEntity server = NNetEntity::ResolveName(host, wait);
    socket_ = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0);
    if (socket_ < 0) throw NException(NTranslate("Could not create TCP socket."), 512);
    if (ConnectSocket(
            {.sin_family = AF_INET, .sin_port = htons(port), .sin_addr = server.address, .sin_zero = {}}))
        return;
    throw NException(
        NFormatText(NTranslate("Could not connect to a TCP server (host {0}, port {1}, code {2})."),
                    server.AddressText(), port, -1),
        512);
}

bool NTCPClient::ConnectSocket(const sockaddr_in& address) {
    if (connect(socket_, reinterpret_cast<const sockaddr*>(&address), sizeof(address)) == 0) return true;
    if (errno != EINPROGRESS && errno != EINTR) return false;
    wait.ForSocket(socket_, POLLOUT);
    int error = 0;
    socklen_t size = sizeof(error);
    return getsockopt(socket_, SOL_SOCKET, SO_ERROR, &error, &size) == 0 && error == 0;
}

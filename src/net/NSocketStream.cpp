#include "net/NSocketStream.h"

#include <sys/socket.h>
#include <unistd.h>

#include "core/NException.h"
#include "core/NTranslate.h"

static constexpr int errorCode = 512;

void NSocketStream::CloseSocket() {
    if (socket_ >= 0) close(socket_);
    socket_ = -1;
}

void NSocketStream::Write(NBytes bytes) {
    if (!IsOpen()) throw NException(NTranslate("Could not write to socket stream."), errorCode);
    const std::size_t size = bytes.size();
    while (!bytes.empty()) {
        // Without the flag, a closed connection ends the process.
        const auto sent = Retry([&] { return send(socket_, bytes.data(), bytes.size(), MSG_NOSIGNAL); });
        if (sent <= 0 && bytes.size() == size)
            throw NException(NTranslate("All data were not sent before target disconnected."), errorCode);
        if (sent <= 0) throw NException(NTranslate("Not all data have been sent."), errorCode);
        bytes = bytes.subspan(static_cast<std::size_t>(sent));
    }
}

NWritableBytes NSocketStream::Read(NWritableBytes buffer) {
    if (!IsOpen())
        throw NException(NTranslate("The network socket stream has not been initialized."), errorCode);
    const auto received = Retry([&] { return recv(socket_, buffer.data(), buffer.size(), 0); });
    return buffer.first(received < 0 ? 0 : static_cast<std::size_t>(received));
}

#include "net/NSocketStream.h"

#include <cerrno>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include "core/NException.h"
#include "core/NTranslate.h"

static constexpr int errorCode = 512;

void NSocketStream::CloseSocket() {
    if (socket_ >= 0) close(socket_);
    socket_ = -1;
}

/** Sends or receives what is possible at once, as soon as something is. */
template <class Call>
std::size_t NSocketStream::Transfer(short events, Call call, const NString& failure) const {
    for (;;) {
        wait.Check();
        const ssize_t count = call();
        if (count >= 0) return static_cast<std::size_t>(count);
        const bool hasFailed = errno != EINTR && errno != EAGAIN;
        if (hasFailed) throw NException(NTranslate(failure), errorCode);
        wait.ForSocket(socket_, events);
    }
}

void NSocketStream::Write(NBytes bytes) {
    if (!IsOpen()) throw NException(NTranslate("Could not write to the socket stream."), errorCode);
    NString failure = "The target disconnected before all data were sent.";
    while (!bytes.empty()) {
        // Without MSG_NOSIGNAL, a closed connection ends the process.
        const auto sendSome = [&] {
            return send(socket_, bytes.data(), bytes.size(), MSG_NOSIGNAL | MSG_DONTWAIT);
        };
        bytes = bytes.subspan(Transfer(POLLOUT, sendSome, failure));
        failure = "Not all data have been sent.";
    }
}

NWritableBytes NSocketStream::Read(NWritableBytes buffer) {
    if (!IsOpen())
        throw NException(NTranslate("The network socket stream has not been initialized."), errorCode);
    const auto receive = [&] { return recv(socket_, buffer.data(), buffer.size(), MSG_DONTWAIT); };
    return buffer.first(Transfer(POLLIN, receive, "The connection to the server has been lost."));
}

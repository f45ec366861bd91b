#pragma once

#include "net/NServerWait.h"
#include "streams/NStream.h"

/** A connection to another host. It ends when the host closes it. */
class NSocketStream : public NStream {
public:
    NSocketStream() = default;
    /** Takes over a connected socket. */
    explicit NSocketStream(int socket) : socket_(socket) {}
    NSocketStream(const NSocketStream&) = delete;
    ~NSocketStream() override { CloseSocket(); }

    NServerWait wait;

    bool IsOpen() override { return socket_ >= 0; }
    void CloseSocket();

    void Write(NBytes bytes) override;
    NWritableBytes Read(NWritableBytes buffer) override;

protected:
    int socket_ = -1;

private:
    template <class Call> std::size_t Transfer(short events, Call call, const NString& failure) const;
};

#pragma once

#include <arpa/inet.h>
#include <list>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

#include "core/NException.h"
#include "net/NSocketStream.h"
#include "net/NURL.h"
#include "streams/NEncoding.h"

/** A web server on this machine. It answers one request after the other with what it was given for it. */
class WebServer {
public:
    static constexpr char silence[] = "never answer";
    static constexpr char trickle[] = "HTTP/1.0 200 OK\n\nwithout an end";

    explicit WebServer(std::vector<std::string> replies) : replies_(std::move(replies)) {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof(address);
        bind(socket_, reinterpret_cast<sockaddr*>(&address), size);
        listen(socket_, 8);
        getsockname(socket_, reinterpret_cast<sockaddr*>(&address), &size);
        port_ = ntohs(address.sin_port);
        thread_ = std::thread([this] { Run(); });
    }
    ~WebServer() {
        Stop();
        close(socket_);
    }
    WebServer(const WebServer&) = delete;

    NURL Page(const NString& path = "/page") const { return {"127.0.0.1", path, port_}; }
    NString Address(const NString& path = "/page") const {
        return "http://127.0.0.1:" + NString::FromInteger(port_) + path;
    }

    /** The requests so far. No more are answered. */
    const std::vector<std::string>& Stop() {
        shutdown(socket_, SHUT_RDWR);
        if (thread_.joinable()) thread_.join();
        return requests_;
    }

private:
    void Run() {
        for (const std::string& reply : replies_) {
            const int connection = accept(socket_, nullptr, nullptr);
            if (connection < 0) return;
            NSocketStream& client = connections_.emplace_back(connection);
            requests_.push_back(ReadRequest(client));
            if (reply == silence) continue;
            NGuard([&] {
                client.Write(NBytesOf(reply));
                for (; reply == trickle; usleep(20'000)) client.WriteString(".");
            });
            client.CloseSocket();
        }
    }

    static std::string ReadRequest(NStream& client) {
        constexpr std::string_view sizeName = "Content-Length: ";
        std::string request;
        std::size_t size = std::string::npos;
        std::uint8_t byte;
        while (request.size() < size && !client.Read({&byte, 1}).empty()) {
            request += static_cast<char>(byte);
            const std::size_t sizePlace = request.find(sizeName);
            const bool isHeaderRead = size == std::string::npos && request.ends_with("\r\n\r\n");
            if (!isHeaderRead) continue;
            size = request.size();
            if (sizePlace != std::string::npos)
                size += std::stoul(request.substr(sizePlace + sizeName.size()));
        }
        return request;
    }

    std::vector<std::string> replies_;
    std::vector<std::string> requests_;
    std::list<NSocketStream> connections_;  // silent ones stay open
    int socket_ = socket(AF_INET, SOCK_STREAM, 0);
    std::uint16_t port_ = 0;
    std::thread thread_;
};

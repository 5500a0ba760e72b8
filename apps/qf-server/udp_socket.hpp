#pragma once

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>
#include <cstdint>
#include <span>

namespace qf {

// Talks to one port of this machine, and never waits.
class UdpSocket {
public:
    explicit UdpSocket(std::uint16_t to) : socket_(::socket(AF_INET, SOCK_DGRAM | SOCK_NONBLOCK, 0)) {
        const sockaddr_in own = local(0), other = local(to);
        open_ = to != 0 && ::bind(socket_, reinterpret_cast<const sockaddr*>(&own), sizeof own) == 0 &&
                ::connect(socket_, reinterpret_cast<const sockaddr*>(&other), sizeof other) == 0;
    }
    ~UdpSocket() {
        if (socket_ >= 0) ::close(socket_);
    }
    UdpSocket(const UdpSocket&) = delete;

    explicit operator bool() const { return open_; }
    void send(std::span<const std::byte> datagram) { ::send(socket_, datagram.data(), datagram.size(), 0); }
    // The next one, cut to that room. False: there is none.
    bool receive(std::span<std::byte>& into) {
        const ssize_t got = ::recv(socket_, into.data(), into.size(), 0);
        if (got < 0) return false;
        into = into.first(static_cast<std::size_t>(got));
        return true;
    }

private:
    static sockaddr_in local(std::uint16_t port) {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_port = htons(port);
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        return address;
    }
    int socket_;
    bool open_ = false;
};

}

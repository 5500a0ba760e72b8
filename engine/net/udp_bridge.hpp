#pragma once

#include "engine/net/udp_socket.hpp"

#include <netinet/in.h>

#include <list>
#include <memory>
#include <string>

namespace qf {

// ENet knows only the short addresses of IPv4. Peers with long ones reach it through this: each gets a socket
// on this machine, and ENet takes it for them.
class UdpBridge {
public:
    // For an ENet at that port of this machine. Null: the long address is taken, or none that leads anywhere.
    static std::unique_ptr<UdpBridge> for_host(const std::string& address, int port, std::uint16_t enet);
    static std::unique_ptr<UdpBridge> to_host(const std::string& address, int port, std::uint16_t enet);
    ~UdpBridge();
    UdpBridge(const UdpBridge&) = delete;

    std::uint16_t host_port() const { return peers_.front().here.port(); }  // where ENet finds the host
    void forward();                                                         // what has come, either way

private:
    struct Peer {
        sockaddr_in6 address{};
        double heard_s = 0;
        UdpSocket here{};
    };
    UdpBridge(int socket, std::uint16_t enet) : socket_(socket), enet_(enet) {}
    Peer* peer_at(const sockaddr_in6& address);

    const int socket_;
    const std::uint16_t enet_;
    bool hosts_ = true;
    std::list<Peer> peers_;
};

}

#pragma once

#include "engine/net/udp_socket.hpp"

#include <netinet/in.h>

#include <functional>
#include <list>
#include <memory>
#include <span>
#include <string>

namespace qf {

// ENet only supports IPv4. This bridge connects it to IPv6 peers: each gets a local socket, which ENet takes
// for the peer itself.
class UdpBridge {
public:
    // Returns true if ENet has a peer at that port of this machine.
    using IsKnown = std::function<bool(std::uint16_t port)>;
    // Returns true if that is how a stranger asks ENet for a connection. ENet ignores everything else from
    // them.
    using IsCall = bool (*)(std::span<const std::byte> datagram);

    // `enet` is ENet's port on this machine. Both return null if the IPv6 address is taken or can't be used.
    // `slots` limits the number of peers. Those that ENet knows keep their slots.
    static std::unique_ptr<UdpBridge> for_host(const std::string& address, int port, std::uint16_t enet,
                                               std::size_t slots, IsKnown is_known, IsCall is_call);
    static std::unique_ptr<UdpBridge> to_host(const std::string& address, int port, std::uint16_t enet);
    ~UdpBridge();
    UdpBridge(const UdpBridge&) = delete;

    std::uint16_t host_port() const { return peers_.front().here.port(); }  // where ENet reaches the host
    void forward();  // forwards waiting packets in both directions

private:
    struct Peer {
        sockaddr_in6 address{};
        UdpSocket here{};
    };
    UdpBridge(int socket, std::uint16_t enet) : socket_(socket), enet_(enet) {}
    Peer* find_peer(const sockaddr_in6& address);
    Peer* add_peer(const sockaddr_in6& address);

    const int socket_;
    const std::uint16_t enet_;
    std::size_t slots_ = 0;  // 0: this is a guest
    IsKnown is_known_;
    IsCall is_call_ = nullptr;
    std::list<Peer> peers_;  // the oldest first
};

}

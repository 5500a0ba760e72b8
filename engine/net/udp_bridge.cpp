#include "engine/net/udp_bridge.hpp"

#include "engine/base/clock.hpp"

#include <netdb.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cerrno>
#include <optional>

namespace qf {

namespace {

std::optional<sockaddr_in6> ipv6_address(const std::string& text, int port) {
    if (port < 1 || port > 65535) return std::nullopt;
    addrinfo wanted{}, *found = nullptr;
    wanted.ai_family = AF_INET6;
    wanted.ai_socktype = SOCK_DGRAM;
    wanted.ai_flags = AI_NUMERICHOST;
    if (getaddrinfo(text.c_str(), nullptr, &wanted, &found) != 0) return std::nullopt;
    sockaddr_in6 address = *reinterpret_cast<const sockaddr_in6*>(found->ai_addr);
    freeaddrinfo(found);
    address.sin6_port = htons(static_cast<std::uint16_t>(port));
    return address;
}

const sockaddr* as_any(const sockaddr_in6& address) { return reinterpret_cast<const sockaddr*>(&address); }

bool is_same(const sockaddr_in6& one, const sockaddr_in6& other) {
    return one.sin6_port == other.sin6_port && one.sin6_scope_id == other.sin6_scope_id &&
           IN6_ARE_ADDR_EQUAL(&one.sin6_addr, &other.sin6_addr);
}

int ipv6_socket() { return ::socket(AF_INET6, SOCK_DGRAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0); }

}

std::unique_ptr<UdpBridge> UdpBridge::for_host(const std::string& address, int port, std::uint16_t enet) {
    const auto own = ipv6_address(address, port);
    std::unique_ptr<UdpBridge> bridge(new UdpBridge(ipv6_socket(), enet));
    if (!own || ::bind(bridge->socket_, as_any(*own), sizeof *own) != 0) return nullptr;
    return bridge;
}

// Connecting the socket to its only peer makes it report when nothing listens there.
std::unique_ptr<UdpBridge> UdpBridge::to_host(const std::string& address, int port, std::uint16_t enet) {
    const auto host = ipv6_address(address, port);
    std::unique_ptr<UdpBridge> bridge(new UdpBridge(ipv6_socket(), enet));
    if (!host || ::connect(bridge->socket_, as_any(*host), sizeof *host) != 0) return nullptr;
    bridge->hosts_ = false;
    bridge->peers_.emplace_back().address = *host;
    return bridge;
}

UdpBridge::~UdpBridge() {
    if (socket_ >= 0) ::close(socket_);
}

// Returns the peer with that address. A host adds unknown ones; if it has too many peers, in place of one
// that has fallen silent. Otherwise, returns null.
UdpBridge::Peer* UdpBridge::peer_at(const sockaddr_in6& address) {
    constexpr std::size_t max_peers = 16;
    constexpr double silent_s = 1;  // guests send at least twice as often
    const double now = clock::seconds();
    auto peer =
        std::ranges::find_if(peers_, [&](const Peer& known) { return is_same(known.address, address); });
    if (peer == peers_.end()) {
        if (!hosts_) return nullptr;
        if (peers_.size() == max_peers) {
            const auto longest = std::ranges::min_element(peers_, {}, &Peer::heard_s);
            if (now < longest->heard_s + silent_s) return nullptr;
            peers_.erase(longest);
        }
        peers_.emplace_back().address = address;
        peer = std::prev(peers_.end());
    }
    peer->heard_s = now;
    return &*peer;
}

void UdpBridge::forward() {
    constexpr int max_at_once = 1000;  // during a flood, the rest waits for the next frame
    std::array<std::byte, 4096> room;
    for (int heard = 0; heard < max_at_once; ++heard) {
        sockaddr_in6 sender{};
        socklen_t size = sizeof sender;
        const ssize_t got =
            ::recvfrom(socket_, room.data(), room.size(), 0, reinterpret_cast<sockaddr*>(&sender), &size);
        if (got < 0 && errno == ECONNREFUSED) peers_.clear();  // so that ENet gets an error, too
        if (got < 0) break;
        if (const Peer* peer = peer_at(sender))
            peer->here.send(std::span(room).first(static_cast<std::size_t>(got)), enet_);
    }
    for (const Peer& peer : peers_) {
        std::uint16_t from = 0;
        for (std::span<std::byte> said = room; peer.here.receive(said, from); said = room)
            if (from == enet_)
                ::sendto(socket_, said.data(), said.size(), 0, as_any(peer.address), sizeof peer.address);
    }
}

}

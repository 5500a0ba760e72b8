#include "engine/net/udp_bridge.hpp"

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

std::unique_ptr<UdpBridge> UdpBridge::for_host(const std::string& address, int port, std::uint16_t enet,
                                               std::size_t slots, IsKnown is_known, IsCall is_call) {
    const auto own = ipv6_address(address, port);
    std::unique_ptr<UdpBridge> bridge(new UdpBridge(ipv6_socket(), enet));
    bridge->slots_ = slots;
    bridge->is_known_ = std::move(is_known);
    bridge->is_call_ = is_call;
    if (!own || ::bind(bridge->socket_, as_any(*own), sizeof *own) != 0) return nullptr;
    return bridge;
}

// Connecting the socket to its only peer makes it report when nothing listens there.
std::unique_ptr<UdpBridge> UdpBridge::to_host(const std::string& address, int port, std::uint16_t enet) {
    const auto host = ipv6_address(address, port);
    std::unique_ptr<UdpBridge> bridge(new UdpBridge(ipv6_socket(), enet));
    if (!host || ::connect(bridge->socket_, as_any(*host), sizeof *host) != 0) return nullptr;
    bridge->peers_.emplace_back().address = *host;
    return bridge;
}

UdpBridge::~UdpBridge() {
    if (socket_ >= 0) ::close(socket_);
}

UdpBridge::Peer* UdpBridge::find_peer(const sockaddr_in6& address) {
    const auto known =
        std::ranges::find_if(peers_, [&](const Peer& peer) { return is_same(peer.address, address); });
    return known == peers_.end() ? nullptr : &*known;
}

// If all slots are taken, the new peer replaces the oldest one that ENet doesn't know. Returns null if ENet
// knows them all.
UdpBridge::Peer* UdpBridge::add_peer(const sockaddr_in6& address) {
    if (peers_.size() == slots_) {
        const auto oldest =
            std::ranges::find_if(peers_, [&](const Peer& peer) { return !is_known_(peer.here.port()); });
        if (oldest == peers_.end()) return nullptr;
        peers_.erase(oldest);
    }
    peers_.emplace_back().address = address;
    return &peers_.back();
}

void UdpBridge::forward() {
    constexpr int max_at_once = 1000;  // during a flood, the rest waits for the next frame
    std::array<std::byte, 4096> room;
    std::size_t added = 0;
    for (int heard = 0; heard < max_at_once; ++heard) {
        sockaddr_in6 sender{};
        socklen_t size = sizeof sender;
        const ssize_t got =
            ::recvfrom(socket_, room.data(), room.size(), 0, reinterpret_cast<sockaddr*>(&sender), &size);
        if (got < 0 && errno == ECONNREFUSED) peers_.clear();  // so that ENet gets an error, too
        if (got < 0) break;
        const auto said = std::span(room).first(static_cast<std::size_t>(got));
        const Peer* peer = find_peer(sender);
        if (!peer && added < slots_ && is_call_(said))  // any more would replace one another
            peer = add_peer(sender), ++added;
        if (peer) peer->here.send(said, enet_);
    }
    for (const Peer& peer : peers_) {
        std::uint16_t from = 0;
        for (std::span<std::byte> said = room; peer.here.receive(said, from); said = room)
            if (from == enet_)
                ::sendto(socket_, said.data(), said.size(), 0, as_any(peer.address), sizeof peer.address);
    }
}

}

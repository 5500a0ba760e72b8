#include "engine/net/name_lookup.hpp"

#include <netdb.h>

#include <array>
#include <thread>

namespace qf {

// Prefers IPv4, since most hosts only listen there.
static const addrinfo* best_of(const addrinfo* all) {
    for (const addrinfo* each = all; each; each = each->ai_next)
        if (each->ai_family == AF_INET) return each;
    return all;
}

static std::string address_of(const std::string& name) {
    addrinfo wanted{}, *found = nullptr;
    wanted.ai_socktype = SOCK_DGRAM;
    if (getaddrinfo(name.c_str(), nullptr, &wanted, &found) != 0) return "";
    const addrinfo& best = *best_of(found);
    std::array<char, NI_MAXHOST> text{};
    const int problem =
        getnameinfo(best.ai_addr, best.ai_addrlen, text.data(), text.size(), nullptr, 0, NI_NUMERICHOST);
    freeaddrinfo(found);
    return problem == 0 ? text.data() : "";
}

NameLookup::NameLookup(const std::string& name) {
    std::thread([name, found = found_] {
        found->address = address_of(name);
        found->done = true;
    }).detach();
}

std::optional<std::string> NameLookup::poll() const {
    return found_->done ? std::optional(found_->address) : std::nullopt;
}

}

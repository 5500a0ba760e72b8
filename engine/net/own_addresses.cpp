#include "engine/net/own_addresses.hpp"

#include <arpa/inet.h>
#include <ifaddrs.h>
#include <net/if.h>

#include <array>

namespace qf {

std::vector<std::string> own_addresses() {
    std::vector<std::string> addresses;
    ifaddrs* all = nullptr;
    if (getifaddrs(&all) != 0) return addresses;
    for (const ifaddrs* each = all; each; each = each->ifa_next) {
        const bool is_of_use = each->ifa_addr && each->ifa_addr->sa_family == AF_INET &&
                               (each->ifa_flags & IFF_UP) != 0 && (each->ifa_flags & IFF_LOOPBACK) == 0;
        std::array<char, INET_ADDRSTRLEN> text{};
        if (is_of_use && inet_ntop(AF_INET, &reinterpret_cast<const sockaddr_in*>(each->ifa_addr)->sin_addr,
                                   text.data(), text.size()))
            addresses.emplace_back(text.data());
    }
    freeifaddrs(all);
    return addresses;
}

}

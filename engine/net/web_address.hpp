#pragma once

#include <libwebsockets.h>

#include <optional>
#include <string>
#include <string_view>

namespace qf {

// The parts of "wss://host:port/path", or of any other web address.
struct WebAddress {
    std::string host, path;
    int port = 0;
    bool uses_tls = false;
};

inline std::optional<WebAddress> web_address(std::string url) {
    const char *protocol = nullptr, *host = nullptr, *path = nullptr;
    int port = 0;
    if (lws_parse_uri(url.data(), &protocol, &host, &port, &path) != 0) return std::nullopt;
    const std::string_view way = protocol;
    return WebAddress{host, std::string("/") + path, port, way == "wss" || way == "https"};
}

}

#include "engine/net/web_address.hpp"

#include <libwebsockets.h>

#include <string_view>

namespace qf {

std::optional<WebAddress> WebAddress::read(std::string url) {
    const char *protocol = nullptr, *host = nullptr, *path = nullptr;
    int port = 0;
    if (lws_parse_uri(url.data(), &protocol, &host, &port, &path) != 0) return std::nullopt;
    const std::string_view way = protocol;
    return WebAddress{host, std::string("/") + path, port, way == "wss" || way == "https"};
}

}

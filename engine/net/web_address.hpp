#pragma once

#include <optional>
#include <string>

namespace qf {

// "wss://host:port/path" in its parts, or any other address of the web.
struct WebAddress {
    std::string host, path;
    int port = 0;
    bool is_secret = false;

    static std::optional<WebAddress> read(std::string url);
};

}

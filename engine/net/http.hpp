#pragma once

#include <memory>
#include <optional>
#include <string>

// What a web server has, fetched while the game goes on.
namespace qf::http {

struct Reply {
    int status = 0;  // 200: here it is. 0: nobody answered, or not to the end
    std::string body;
};

class Request {  // whoever drops it ends it
public:
    static constexpr std::size_t max_bytes = 64 << 20;

    virtual ~Request() = default;
    virtual std::optional<Reply> poll() = 0;  // once a frame; nothing: not yet. It is told once
};

// Within so many seconds, or not at all. In browsers `url` may also be a path beside the page.
std::unique_ptr<Request> get(const std::string& url, double timeout_s);

}

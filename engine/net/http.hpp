#pragma once

#include <memory>
#include <optional>
#include <string>

// Downloads from web servers, without blocking the game.
namespace qf::http {

struct Reply {
    int status = 0;  // 200: found. 0: no answer, or an incomplete one
    std::string body;
};

class Request {  // destroying it cancels it
public:
    static constexpr std::size_t max_bytes = 64 << 20;

    virtual ~Request() = default;
    // Call it once per frame. Returns the reply once, and nothing before and after that.
    virtual std::optional<Reply> poll() = 0;
};

// Fails after `timeout_s`. In browsers, `url` may also be a path relative to the page.
std::unique_ptr<Request> get(const std::string& url, double timeout_s);

}

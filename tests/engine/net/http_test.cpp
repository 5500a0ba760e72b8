#include "engine/net/http.hpp"
#include "engine/base/clock.hpp"
#include "tests/engine/net/web_server.hpp"

#include <gtest/gtest.h>

namespace qf {

static std::string reply(const std::string& status, const std::string& body, std::size_t size) {
    return "HTTP/1.1 " + status + "\r\nContent-Length: " + std::to_string(size) + "\r\n\r\n" + body;
}

static http::Reply fetched(const std::string& url, double timeout_s = 9) {
    const auto request = http::get(url, timeout_s);
    std::optional<http::Reply> reply;
    for (const double until = clock::seconds() + 10; !reply && clock::seconds() < until;)
        reply = request->poll();
    EXPECT_TRUE(reply);
    return reply.value_or(http::Reply{-1, ""});
}

TEST(Http, returns_complete_replies_or_an_error) {
    const std::string large(3'000'000, 'x');
    struct Case {
        std::string answer;
        int status;
        std::string body;
    };
    for (const Case& given : {Case{reply("200 OK", large, large.size()), 200, large},
                              {reply("404 Not Found", "no", 2), 404, "no"},
                              {reply("200 OK", "half of it", 20), 0, ""},
                              {"", 0, ""},
                              {"nonsense", 0, ""}}) {
        const WebServer server(given.answer);
        const http::Reply got = fetched(server.address() + "/films/one.ogv", given.status ? 9 : 0.3);
        EXPECT_EQ(got.status, given.status) << given.answer.substr(0, 80);
        EXPECT_TRUE(got.body == given.body) << got.body.size() << " bytes";
    }
    for (const char* unreachable : {"http://127.0.0.1:1/", "http://nobody.invalid/", "no address"})
        EXPECT_EQ(fetched(unreachable).status, 0) << unreachable;
}

TEST(Http, disconnects_when_the_request_is_destroyed) {
    const WebServer server(reply("200 OK", "half of it", 20));
    auto request = http::get(server.address(), 9);
    auto until = [&](int callers) {
        for (const double end = clock::seconds() + 9; server.callers() != callers && clock::seconds() < end;)
            if (request) request->poll();
        return server.callers() == callers;
    };
    ASSERT_TRUE(until(1));
    request.reset();
    EXPECT_TRUE(until(0));
}

}

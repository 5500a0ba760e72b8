#include "engine/net/http.hpp"

#include "engine/base/clock.hpp"

#include <emscripten/wget.h>

namespace qf::http {

namespace {

class PageRequest : public Request {
public:
    PageRequest(const std::string& url, double timeout_s) : ends_at_s_(clock::seconds() + timeout_s) {
        constexpr int and_free = 1;
        asked_ = emscripten_async_wget2_data(
            url.c_str(), "GET", "", this, and_free,
            [](unsigned, void* request, void* bytes, unsigned size) {
                static_cast<PageRequest*>(request)->reply_ = {200, {static_cast<char*>(bytes), size}};
            },
            [](unsigned, void* request, int status, const char*) {
                static_cast<PageRequest*>(request)->reply_ = {status, ""};
            },
            nullptr);
    }
    ~PageRequest() override { emscripten_async_wget2_abort(asked_); }

    std::optional<Reply> poll() override {
        if (!reply_ && clock::seconds() > ends_at_s_) {
            emscripten_async_wget2_abort(asked_);
            reply_.emplace();
        }
        if (!reply_ || told_) return std::nullopt;
        told_ = true;
        return std::move(reply_);
    }

private:
    const double ends_at_s_;
    int asked_ = 0;
    std::optional<Reply> reply_;
    bool told_ = false;
};

}

std::unique_ptr<Request> get(const std::string& url, double timeout_s) {
    return std::make_unique<PageRequest>(url, timeout_s);
}

}

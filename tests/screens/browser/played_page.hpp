#pragma once

#include "engine/app/web_page.hpp"

namespace qf {

// A page for tests: it records the calls that it receives, and says what the test wants.
struct FakeWebPage : WebPage {
    bool is_launch_page = true;
    std::string server;
    Words calls;  // "quillfaneHunt.reject nameTaken create"

    bool is_there() const override { return true; }
    std::string origin() const override { return server; }
    bool has(const std::string& name) const override { return is_launch_page && name == "quillfaneHunt"; }
    void call_when_drawn(const std::string& function) override { calls.push_back(function + " when drawn"); }
    void invoke(const Call& call) override {
        std::string line = call.function;
        const JsonDocument values = JsonDocument::parse(call.values);
        for (auto [_, value] : values.root()) line += " " + std::string(value.text().value_or(value.raw()));
        if (!call.heard_as.empty()) line += " (" + call.heard_as + ")";
        calls.push_back(line);
    }
    Words take_calls() { return std::exchange(calls, {}); }
    void says(std::string_view what, const Words& values) { said.emit(what, values); }
};

}

#pragma once

#include <functional>
#include <memory>
#include <utility>
#include <vector>

namespace qf {

// Keeps a listener connected; destroying it disconnects. It may outlive the signal.
class Connection {
public:
    Connection() = default;
    explicit Connection(std::shared_ptr<void> listener) : listener_(std::move(listener)) {}
    void disconnect() { listener_.reset(); }
    bool connected() const { return listener_ != nullptr; }

private:
    std::shared_ptr<void> listener_;
};

// Calls its listeners in the order in which they connected. During a call, listeners may connect and
// disconnect, including themselves; new ones are first called for the next event.
template <class... Args>
class Signal {
public:
    using Listener = std::function<void(Args...)>;

    [[nodiscard]] Connection connect(Listener listener) {
        auto kept = std::make_shared<Listener>(std::move(listener));
        listeners_.push_back(kept);
        return Connection(std::move(kept));
    }

    void emit(Args... args) {
        std::erase_if(listeners_, [](const auto& listener) { return listener.expired(); });
        auto told = listeners_;  // listeners may change the list
        for (const auto& listener : told)
            if (auto alive = listener.lock()) (*alive)(args...);
    }

private:
    std::vector<std::weak_ptr<Listener>> listeners_;
};

}

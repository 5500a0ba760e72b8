#pragma once

#include <functional>
#include <memory>
#include <utility>
#include <vector>

namespace qf {

// Keeps a listener connected. It may outlive the signal, and dropping it disconnects.
class Connection {
public:
    Connection() = default;
    explicit Connection(std::shared_ptr<void> listener) : listener_(std::move(listener)) {}
    void disconnect() { listener_.reset(); }
    bool connected() const { return listener_ != nullptr; }

private:
    std::shared_ptr<void> listener_;
};

// Tells listeners that something happened, in the order in which they connected. Listeners may connect and
// disconnect, themselves included, while they are being told; who connects then hears the next one.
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
        auto told = listeners_;  // the list may change under our feet
        for (const auto& listener : told)
            if (auto alive = listener.lock()) (*alive)(args...);
    }

private:
    std::vector<std::weak_ptr<Listener>> listeners_;
};

}

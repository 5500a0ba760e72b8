#pragma once

#include <atomic>
#include <memory>
#include <optional>
#include <string>

namespace qf {

// Finds where somebody is who is called like that. Where the network is bad it takes seconds, so a thread of
// its own waits for it.
class NameLookup {
public:
    explicit NameLookup(const std::string& name);
    // Nothing: not yet. An address in numbers; "": nobody is called like that.
    std::optional<std::string> poll() const;

private:
    struct Found {
        std::string address;
        std::atomic<bool> done = false;
    };
    std::shared_ptr<Found> found_ = std::make_shared<Found>();  // nobody may want it any more
};

}

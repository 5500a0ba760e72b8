#pragma once

#include <atomic>
#include <memory>
#include <optional>
#include <string>

namespace qf {

// Looks up the address of a host. On a bad network that takes seconds, so it is done in a separate thread.
class NameLookup {
public:
    explicit NameLookup(const std::string& name);
    // Returns nothing until it is done, then the numeric address, or "" if there is no such host.
    std::optional<std::string> poll() const;

private:
    struct Found {
        std::string address;
        std::atomic<bool> done = false;
    };
    // Shared, since the thread may outlive this object.
    std::shared_ptr<Found> found_ = std::make_shared<Found>();
};

}

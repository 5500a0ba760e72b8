/*
 * Decides which orders need painting and does it on several threads. keys_of derives the keys, and
 * painted expects them in the same order as the orders. Of equal keys only the first is loaded or
 * painted; the others get copies at the end.
 */
#include "paint/studio/workshop.hpp"

#include "paint/studio/cache.hpp"
#include "paint/studio/sources.hpp"
#include "paint/toolbox/fingerprint.hpp"

#include <atomic>
#include <thread>
#include <unordered_map>

namespace qf::paint {

std::vector<std::string> keys_of(const Subject& subject, std::span<const Order> orders) {
    const std::string own_sources = source_fingerprint("paint/" + subject.name);
    std::vector<std::string> keys;
    // An order with a request of its own is keyed without the subject's name, so different
    // subjects that ask for the same thing share one picture.
    for (const Order& order : orders)
        keys.push_back(fingerprint(order.asked.empty() ? own_sources + order.name
                                                       : source_fingerprint(order.painted_by) + order.asked));
    return keys;
}

Painted painted(std::span<const Order> orders, std::span<const std::string> keys) {
    std::unordered_map<std::string_view, std::size_t> first;  // of equal orders
    std::vector<std::size_t> distinct;
    for (std::size_t i = 0; i < orders.size(); ++i)
        if (first.emplace(keys[i], i).second) distinct.push_back(i);

    Painted all;
    all.pictures.resize(orders.size());
    std::atomic<std::size_t> next = 0;
    std::atomic<int> fresh = 0;
    auto work = [&] {
        // The atomic counter gives each index to one thread. The threads write to different
        // elements of a vector that no longer grows, so they need no lock.
        for (std::size_t i; (i = next++) < distinct.size();) {
            std::size_t index = distinct[i];
            if (auto kept = cache::find(keys[index])) {
                all.pictures[index] = std::move(*kept);
                continue;
            }
            all.pictures[index] = orders[index].paint().trimmed();
            cache::store(keys[index], all.pictures[index]);
            ++fresh;
        }
    };
    {
        // The threads are joined at the end of this block, before the copies below read their
        // pictures.
        std::vector<std::jthread> hands;
        for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i)
            hands.emplace_back(work);
    }
    for (std::size_t i = 0; i < orders.size(); ++i) {
        std::size_t same = first[keys[i]];
        if (same != i) all.pictures[i] = all.pictures[same];
        // Cached pictures have no name, and copies have that of the first order.
        all.pictures[i].name = orders[i].name;
    }
    all.fresh = fresh;
    return all;
}

}

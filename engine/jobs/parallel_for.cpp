#include "engine/jobs/parallel_for.hpp"

#include <atomic>
#include <thread>
#include <vector>

namespace qf {

void parallel_for(std::size_t count, int threads, const std::function<void(std::size_t)>& work) {
    std::atomic<std::size_t> next = 0;
    auto go_on = [&] {
        for (std::size_t i = next++; i < count; i = next++) work(i);
    };
    std::vector<std::jthread> others;
    for (int i = 1; i < threads; ++i) others.emplace_back(go_on);
    go_on();
}

}

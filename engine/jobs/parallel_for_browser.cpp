#include "engine/jobs/parallel_for.hpp"

namespace qf {

void parallel_for(std::size_t count, int, const std::function<void(std::size_t)>& work) {
    for (std::size_t i = 0; i < count; ++i) work(i);
}

}

#include "engine/jobs/share_out.hpp"

namespace qf {

void share_out(std::size_t count, int, const std::function<void(std::size_t)>& work) {
    for (std::size_t i = 0; i < count; ++i) work(i);
}

}

#ifndef __SANITIZE_ADDRESS__  // the sanitizer allocates in its own way
#include "game/creatures/swarm_spacing.hpp"
#include "tests/game/creatures/meadow.hpp"

#include <cstdlib>
#include <new>

static std::size_t allocations = 0;

[[gnu::noinline]] void* operator new(std::size_t size) {
    ++allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

namespace qf {
namespace {

class AllocationTest : public Meadow {};

// They chase, warn, strike and leap without allocating memory.
TEST_F(AllocationTest, a_crowd_fights_without_allocating_memory) {
    stage.open(std::make_unique<CrowdSpacing>());
    Hunter& prey = hunter();
    const std::array kinds{"stalker", "brute", "lunger", "dragon"};
    for (int i = 0; i < 40; ++i)
        creature(kinds[static_cast<std::size_t>(i) % 4], direction_at(static_cast<float>(i)) * 100.0f)
            .give_chase();
    steps(120);
    const std::size_t before = allocations;
    const float health = prey.hp;
    steps(120);
    EXPECT_EQ(allocations, before);
    EXPECT_LT(prey.hp, health);
}

}
}
#endif

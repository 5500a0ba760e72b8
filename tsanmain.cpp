/*
 * Follows a position that moves 16 to the right in each of 600 steps while worker jobs run, asks
 * for a distance field every 50 steps, and prints the totals.
 */
#include "game/world/world_streamer.hpp"
#include "game/world/distance_field.hpp"
#include <thread>
#include <cstdio>
using namespace qf;
int main(){ Jobs jobs(6); WorldSetup u; u.forced_seed=3; WorldStreamer st(jobs,u); st.boot_now(); DistanceFieldBaker b(jobs, st.world()); Vec2 at{0,0}; int fields=0; for(int i=0;i<600;++i){ at.x+=16; st.follow(at); if(i%50==0) b.ask(); fields+=b.step(at); std::this_thread::sleep_for(std::chrono::milliseconds(3)); } std::printf("%zu chunks %d fields\n", st.world().chunks().size(), fields); }

/*
 * Runs small jobs with and without worker threads and checks that results, waiting and canceling
 * behave the same. Jobs calls work() again and again until it returns true. Without workers, jobs
 * advance only while the caller is in work_for() or wait().
 */
#include "engine/jobs/jobs.hpp"

#include "engine/base/hash.hpp"

#include <gtest/gtest.h>

using namespace qf;

// Adds up random values, a few at a time.
struct Sum : Job {
    std::int64_t seed;
    int left = 5000;
    double sum = 0;
    explicit Sum(std::int64_t seed) : seed(seed) {}
    // Each call adds at most 100 values, so the 5000 take 50 calls, and the job can be paused in
    // between.
    bool work() override {
        for (int i = 0; i < 100 && left > 0; ++i) sum += chance_at(--left, seed, 7);
        return left == 0;
    }
};

struct Endless : Job {
    // A test watches this pointer through a weak_ptr to learn when the job itself has been
    // destroyed.
    std::shared_ptr<int> alive = std::make_shared<int>();
    bool work() override { return false; }
};

static std::vector<double> sums_with(int workers) {
    Jobs jobs(workers);
    std::vector<JobHandle<Sum>> started;
    for (int seed = 0; seed < 20; ++seed) started.push_back(jobs.start(Sum(seed)));
    std::vector<double> sums;
    for (auto& sum : started) {
        while (!sum.done()) jobs.work_for(1);
        sums.push_back(sum.result().sum);
    }
    return sums;
}

// The sums are compared exactly. This works because each job adds its own values in a fixed order,
// whichever thread runs it.
TEST(JobsTest, work_between_frames_has_the_same_results_as_workers) { EXPECT_EQ(sums_with(0), sums_with(3)); }

TEST(JobsTest, waiting_runs_the_job) {
    Jobs jobs(0);
    JobHandle<Sum> sum = jobs.start(Sum(3));
    EXPECT_FALSE(sum.done());
    EXPECT_GT(sum.wait().sum, 0);
}

TEST(JobsTest, a_dropped_job_is_canceled) {
    for (int workers : {0, 1}) {
        Jobs jobs(workers);
        Endless endless;
        std::weak_ptr<int> alive = endless.alive;
        auto started = jobs.start(std::move(endless));
        // Assigning an empty handle drops the only one, which has to cancel the endless job.
        started = {};
        auto next = jobs.start(Sum(1));  // would wait forever
        while (!next.done()) jobs.work_for(1);
        EXPECT_TRUE(alive.expired());
    }
}

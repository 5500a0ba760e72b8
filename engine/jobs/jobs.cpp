/*
 * Runs jobs in slices, on worker threads or, where there are none, within the time that work_for()
 * is given. `guard_` protects the queue and the ending flag, while each task's `working` lock
 * keeps two threads from running the same job at once. Between slices, workers check whether the
 * task was cancelled or everything is ending.
 */
#include "engine/jobs/jobs.hpp"

#include "engine/base/platform.hpp"

#include <sys/resource.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>

namespace qf {

namespace {

// The game itself has priority over jobs. On Linux, this applies to the calling thread only.
void step_back() { ::setpriority(PRIO_PROCESS, static_cast<id_t>(::gettid()), 10); }

}

int Jobs::default_workers() {
    // Leaves a core for the game: 8 give 7, capped at 4. An unknown count of 0 gives -1, raised to
    // 1; the cast comes first because an unsigned 0 would wrap around.
    return std::clamp(static_cast<int>(std::thread::hardware_concurrency()) - 1, 1, 4);
}

Jobs::Jobs(int workers) {
    for (int i = 0; i < workers && !in_browser; ++i)
        workers_.emplace_back([this] {
            step_back();
            work_on_tasks();
        });
}

Jobs::~Jobs() {
    {
        // Set under the lock, so that no worker can miss the notification between its test and its
        // wait.
        std::lock_guard lock(guard_);
        ending_ = true;
    }
    added_.notify_all();
    for (std::thread& worker : workers_) worker.join();
}

void Jobs::Task::slice() {
    std::lock_guard lock(working);
    // Tested under the lock, since another thread may have finished the job meanwhile.
    if (!done && !cancelled && job->work()) done = true;
}

// Never waits for a slice in progress. True means that a slice ran, not that the job is done.
bool Jobs::Task::slice_if_idle() {
    std::unique_lock lock(working, std::try_to_lock);
    if (!lock || done || cancelled) return false;
    done = job->work();
    return true;
}

void Jobs::add(std::shared_ptr<Task> task) {
    {
        std::lock_guard lock(guard_);
        waiting_.push_back(std::move(task));
    }
    added_.notify_one();
}

void Jobs::work_on_tasks() {
    std::unique_lock lock(guard_);
    while (true) {
        added_.wait(lock, [this] { return ending_ || !waiting_.empty(); });
        if (ending_) return;
        auto task = std::move(waiting_.front());
        waiting_.pop_front();
        // Released while working, so that add() isn't blocked by a long job.
        lock.unlock();
        while (!task->done && !task->cancelled) {
            task->slice();
            std::lock_guard end(guard_);
            if (ending_) break;
        }
        task.reset();  // a cancelled job is destroyed here, not on the main thread
        lock.lock();
    }
}

// Needs no lock, as there are no workers. The time is checked only between slices, so a long one
// can exceed it.
void Jobs::work_for(double milliseconds) {
    if (!workers_.empty()) return;
    using Clock = std::chrono::steady_clock;
    auto end = Clock::now() + std::chrono::duration<double, std::milli>(milliseconds);
    while (!waiting_.empty() && Clock::now() < end) {
        auto task = waiting_.front();
        task->slice();
        if (task->done || task->cancelled) std::erase(waiting_, task);
    }
}

// The caller runs slices itself, taking turns with a worker that has the same task.
void Jobs::finish(Task& task) {
    while (!task.done) task.slice();
}

}

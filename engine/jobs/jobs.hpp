#pragma once

#include <atomic>
#include <condition_variable>
#include <deque>
#include <memory>
#include <mutex>
#include <thread>
#include <utility>
#include <vector>

namespace qf {

// Work that goes on beside the frames. A job owns a copy of all it reads, so nothing can change under it;
// what it made is read from it once it is done.
class Job {
public:
    virtual ~Job() = default;
    virtual bool work() = 0;  // goes on for a few milliseconds; true when nothing is left to do
};

// A job that was started. Dropping it gives the job up after the slice that it is in.
template <class T>
class JobHandle;

// Works on jobs in the order in which they were started: with worker threads, or, where a platform has none,
// slice by slice in the spare time of each frame. Either way gives the same results.
class Jobs {
public:
    static int default_workers();  // leaves a processor to the game itself
    explicit Jobs(int workers = default_workers());
    ~Jobs();
    Jobs(const Jobs&) = delete;
    Jobs& operator=(const Jobs&) = delete;

    template <class T>
    [[nodiscard]] JobHandle<T> start(T job);

    void work_for(double milliseconds);  // each frame; returns at once where workers do it

private:
    template <class T>
    friend class JobHandle;
    struct Task {
        std::unique_ptr<Job> job;
        std::atomic<bool> done = false, cancelled = false;
        std::mutex working;  // held during a slice, so that whoever waits may help
        void slice();
        bool slice_if_idle();
    };
    void add(std::shared_ptr<Task> task);
    void work_on_tasks();
    static void finish(Task& task);

    std::mutex guard_;
    std::condition_variable added_;
    std::deque<std::shared_ptr<Task>> waiting_;
    bool ending_ = false;
    std::vector<std::thread> workers_;
};

template <class T>
class JobHandle {
public:
    JobHandle() = default;
    JobHandle(JobHandle&&) = default;
    JobHandle& operator=(JobHandle&& other) {
        cancel();
        task_ = std::move(other.task_);
        return *this;
    }
    ~JobHandle() { cancel(); }

    explicit operator bool() const { return task_ != nullptr; }
    bool done() const { return task_ && task_->done; }
    T& result() { return static_cast<T&>(*task_->job); }  // only once it is done
    // Does a piece of it here and now. False: it is done, or a worker is at it.
    bool help() { return task_ && task_->slice_if_idle(); }
    T& wait() {  // works along until it is done
        Jobs::finish(*task_);
        return result();
    }

private:
    friend class Jobs;
    explicit JobHandle(std::shared_ptr<Jobs::Task> task) : task_(std::move(task)) {}
    void cancel() {
        if (task_) task_->cancelled = true;
        task_.reset();
    }
    std::shared_ptr<Jobs::Task> task_;
};

template <class T>
JobHandle<T> Jobs::start(T job) {
    auto task = std::make_shared<Task>();
    task->job = std::make_unique<T>(std::move(job));
    add(task);
    return JobHandle<T>(std::move(task));
}

}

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

// Work in the background. A job owns copies of everything it reads, so nothing can change while it works. Its
// results are read from it when it is done.
class Job {
public:
    virtual ~Job() = default;
    virtual bool work() = 0;  // works for a few milliseconds; returns true when it is finished
};

// A job that was started. Destroying the handle cancels the job after its current slice.
template <class T>
class JobHandle;

// Runs jobs in the order in which they were started: on worker threads or, on platforms without threads,
// slice by slice in the spare time of each frame. The results are the same.
class Jobs {
public:
    static int default_workers();  // leaves a processor to the game itself
    explicit Jobs(int workers = default_workers());
    ~Jobs();
    Jobs(const Jobs&) = delete;
    Jobs& operator=(const Jobs&) = delete;

    template <class T>
    [[nodiscard]] JobHandle<T> start(T job);

    void work_for(double milliseconds);  // call it each frame; does nothing if there are workers

private:
    template <class T>
    friend class JobHandle;
    struct Task {
        std::unique_ptr<Job> job;
        std::atomic<bool> done = false, cancelled = false;
        std::mutex working;  // held during a slice, so that a waiting thread can help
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
    T& result() { return static_cast<T&>(*task_->job); }  // only when it is done
    // Runs a slice of it now. Returns false if it is done, or if a worker is busy with it.
    bool help() { return task_ && task_->slice_if_idle(); }
    T& wait() {  // helps until it is done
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

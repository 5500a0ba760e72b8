#include "engine/bench/bench.hpp"

#include <algorithm>
#include <ctime>

namespace qf::bench {

namespace {

// Entries register before main, in no fixed order of files, so the list is created on first use.
template <class T>
std::vector<const T*>& registered() {
    static std::vector<const T*> all;
    return all;
}

template <class T>
void add(const T* entry) {
    auto& all = registered<T>();
    auto behind =
        std::find_if(all.begin(), all.end(), [&](const T* other) { return other->name > entry->name; });
    all.insert(behind, entry);
}

}

Command::Command(std::string name_, std::string help_, std::function<int(const Arguments&)> run_)
    : name(std::move(name_)), help(std::move(help_)), run(std::move(run_)) {
    add(this);
}

Check::Check(std::string name_, std::function<void(const Report&)> run_, bool plays_)
    : name(std::move(name_)), run(std::move(run_)), plays(plays_) {
    add(this);
}

Measure::Measure(std::string name_, std::string unit_, double bound_, std::function<double()> run_)
    : name(std::move(name_)), unit(std::move(unit_)), bound(bound_), run(std::move(run_)) {
    add(this);
}

std::span<const Command* const> commands() { return registered<Command>(); }
std::span<const Check* const> checks() { return registered<Check>(); }
std::span<const Measure* const> measures() { return registered<Measure>(); }

double cpu_time_ms(CpuTimeOf whose) {
    timespec now{};
    clock_gettime(whose == CpuTimeOf::thread ? CLOCK_THREAD_CPUTIME_ID : CLOCK_PROCESS_CPUTIME_ID, &now);
    return 1e3 * static_cast<double>(now.tv_sec) + 1e-6 * static_cast<double>(now.tv_nsec);
}

double milliseconds(const std::function<void()>& work, int runs, CpuTimeOf whose) {
    work();
    std::vector<double> times;
    for (int run = 0; run < runs; ++run) {
        const double start = cpu_time_ms(whose);
        work();
        times.push_back(cpu_time_ms(whose) - start);
    }
    std::nth_element(times.begin(), times.begin() + runs / 2, times.end());
    return times[static_cast<std::size_t>(runs / 2)];
}

}

#include "engine/bench/bench.hpp"

#include "engine/base/number.hpp"

#include <algorithm>
#include <charconv>
#include <ctime>

namespace qf::bench {

namespace {

// Registration happens before main, in any order of sources; a list made on first use is always there.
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

Arguments::Arguments(std::span<const std::string> given) {
    for (std::size_t i = 0; i < given.size(); ++i) {
        if (!given[i].starts_with("--")) {
            words_.push_back(given[i]);
            continue;
        }
        std::string name = given[i].substr(2), value;
        if (auto equals = name.find('='); equals != std::string::npos) {
            value = name.substr(equals + 1);
            name.resize(equals);
        } else if (i + 1 < given.size() && !given[i + 1].starts_with("--")) {
            value = given[++i];
        }
        std::ranges::replace(name, '_', '-');  // either will do between its words
        options_[name] = value;
    }
}

std::string Arguments::word(std::size_t index, std::string_view otherwise) const {
    return index < words_.size() ? words_[index] : std::string(otherwise);
}

std::string Arguments::option(std::string_view name, std::string_view otherwise) const {
    auto found = options_.find(std::string(name));
    return found != options_.end() ? found->second : std::string(otherwise);
}

double Arguments::number(std::string_view name, double otherwise) const {
    return number_in(option(name)).value_or(otherwise);
}

std::optional<Vec2i> Arguments::size(std::string_view name, Vec2i otherwise) const {
    constexpr int most = 8192;
    if (!has(name)) return otherwise;
    std::string text = option(name);
    const char* end = text.data() + text.size();
    Vec2i size{0, 0};
    const char* cross = std::from_chars(text.data(), end, size.x).ptr;
    if (cross == end || *cross != 'x' || std::from_chars(cross + 1, end, size.y).ptr != end)
        return std::nullopt;
    return std::min(size.x, size.y) > 0 && std::max(size.x, size.y) <= most ? std::optional(size)
                                                                            : std::nullopt;
}

Command::Command(std::string name_, std::string help_, std::function<int(const Arguments&)> run_)
    : name(std::move(name_)), help(std::move(help_)), run(std::move(run_)) {
    add(this);
}

Check::Check(std::string name_, std::function<void(const Report&)> run_)
    : name(std::move(name_)), run(std::move(run_)) {
    add(this);
}

Measure::Measure(std::string name_, std::string unit_, double bound_, std::function<double()> run_)
    : name(std::move(name_)), unit(std::move(unit_)), bound(bound_), run(std::move(run_)) {
    add(this);
}

std::span<const Command* const> commands() { return registered<Command>(); }
std::span<const Check* const> checks() { return registered<Check>(); }
std::span<const Measure* const> measures() { return registered<Measure>(); }

double worked_ms(Worker worker) {
    timespec now{};
    clock_gettime(worker == Worker::thread ? CLOCK_THREAD_CPUTIME_ID : CLOCK_PROCESS_CPUTIME_ID, &now);
    return 1e3 * static_cast<double>(now.tv_sec) + 1e-6 * static_cast<double>(now.tv_nsec);
}

double milliseconds(const std::function<void()>& work, int runs, Worker worker) {
    work();
    std::vector<double> times;
    for (int run = 0; run < runs; ++run) {
        const double start = worked_ms(worker);
        work();
        times.push_back(worked_ms(worker) - start);
    }
    std::nth_element(times.begin(), times.begin() + runs / 2, times.end());
    return times[static_cast<std::size_t>(runs / 2)];
}

}

#include "game/session/career_bench.hpp"
#include "game/career/saved_hunter.hpp"
#include "game/session/deeds/places.hpp"

#include <fmt/format.h>
#include <unistd.h>

#include <algorithm>

namespace qf::career {

// --- the hunter ---

Career::Career(std::string name, std::uint64_t seed, bool disk_fails)
    : name_(std::move(name)), rng_(seed), seed_(seed), disk_fails_(disk_fails) {
    login();
}

void Career::login() {
    session_ = std::make_unique<Session>();
    session_->seed(seed_);
    expect("logs in", static_cast<bool>(session_->login(name_)));
}

void Career::restart() {
    session_.reset();
    login();
}

void Career::expect(const std::string& what, bool holds) {
    succeeded_ = succeeded_ && holds;
    if (!holds) fmt::print("  FAILS: {}\n", what);
}

void Career::kill(int times) { session_->change().kills += times; }

void Career::rise(int level) {
    HunterState& hunter = session_->change();
    hunter.skills.skill_points += std::max(level - hunter.level, 0);
    hunter.level = std::max(hunter.level, level);
    deeds::record_hunt_biome_level(*session_);
}

// --- failing disk ---

namespace {

// As long as it exists, the file can't be read or written.
class Blocked {
public:
    explicit Blocked(const files::Path& file) : file_(file), aside_(file.string() + ".aside") {
        std::error_code none;
        std::filesystem::rename(file_, aside_, none);
        std::filesystem::create_directories(file_ / "in the way");
    }
    ~Blocked() {
        std::error_code none;
        std::filesystem::remove_all(file_, none);
        std::filesystem::rename(aside_, file_, none);
    }
    Blocked(const Blocked&) = delete;

private:
    files::Path file_, aside_;
};

}

// Returns true if the change was kept in memory all the same, to be written later.
bool Career::try_with_failing_disk(const std::string& what, const std::function<bool()>& act) {
    session_->save();
    const HunterState before = hunter();
    bool done = false;
    {
        Blocked blocked(session_->save_path());
        done = act();
        expect(what + ": only part of it was kept", done || hunter() == before);
    }
    if (done) expect(what + ": can't be saved later", session_->save());
    return done;
}

void Career::perform(const std::string& what, const std::function<bool()>& act) {
    const bool done = disk_fails_ && try_with_failing_disk(what, act);
    const bool well = done || act();
    fmt::print("  {}{}\n", what, done ? " (saved later)" : disk_fails_ ? " (on the second try)" : "");
    expect(what, well);
}

// --- chapters ---

static std::vector<const Chapter*>& chapters() {
    static std::vector<const Chapter*> all;
    return all;
}

Chapter::Chapter(int place, std::string title, std::function<void(Career&)> play,
                 std::function<Journal(const Session&)> tell)
    : place(place), title(std::move(title)), play(std::move(play)), tell(std::move(tell)) {
    chapters().push_back(this);
}

namespace {

Journal journal(const Session& session) {
    Journal lines;
    for (const Chapter* chapter : chapters())
        for (const std::string& line : chapter->tell(session))
            lines.push_back(fmt::format("{:<12} {}", chapter->title, line));
    return lines;
}

void print(std::string_view title, const Journal& lines) {
    fmt::print("\n{}\n", title);
    for (const std::string& line : lines) fmt::print("  {}\n", line);
}

int play_career(const Arguments& arguments) {
    lang::set_lang(arguments.option("lang", "en"));
    const files::Path folder =
        std::filesystem::temp_directory_path() / fmt::format("quillfane-career-{}", ::getpid());
    files::set_user_folder(folder);
    std::ranges::sort(chapters(), {}, &Chapter::place);

    bool well = false;
    {
        Career career("Ana", arguments.seed(), arguments.has("disk-fails"));
        for (const Chapter* chapter : chapters()) {
            fmt::print("\n{}\n", chapter->title);
            chapter->play(career);
        }
        const Journal before = journal(career.session());
        const std::string saved = to_json(career.hunter());
        print("The journal", before);
        career.restart();
        const Journal after = journal(career.session());
        print("The journal after a restart", after);
        career.expect("the journal has changed", before == after);
        career.expect("the hunter has changed", saved == to_json(career.hunter()));
        well = career.succeeded();
    }
    std::filesystem::remove_all(folder);
    fmt::print("\n{}\n", well ? "Nothing was lost or only partly done." : "Something went wrong.");
    return well ? 0 : 1;
}

const bench::Command command{
    "career",
    "[--seed N] [--disk-fails] [--lang pt]  a hunter's goals and collections, before and after a restart",
    play_career};

}

}

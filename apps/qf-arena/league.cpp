#include "apps/qf-arena/league.hpp"

#include "engine/jobs/child_process.hpp"
#include "engine/jobs/jobs.hpp"
#include "game/arena/ai_defaults.hpp"
#include "game/arena/requests.hpp"
#include "game/league/run_folders.hpp"
#include "game/league/tournament.hpp"

#include <fmt/format.h>

#include <algorithm>
#include <sstream>

using namespace qf;

namespace {

int refuse(std::string_view why) {
    fmt::print(stderr, "league: {}\n", why);
    return 1;
}

int int_option(const Arguments& given, std::string_view name, int otherwise, int most = 100000) {
    return static_cast<int>(std::clamp(given.number(name, otherwise), 1.0, static_cast<double>(most)));
}

int jobs(const Arguments& given) { return int_option(given, "jobs", Jobs::default_workers(), 256); }

// A multiple of real time. Returns 0, which means no limit, for "max".
float speed(const Arguments& given) {
    return static_cast<float>(std::clamp(given.number("speed", 0), 0.0, 1000.0));
}

std::vector<std::string> split(const std::string& list) {
    std::vector<std::string> all;
    std::istringstream words(list);
    for (std::string word; std::getline(words, word, ',');)
        if (!word.empty()) all.push_back(word);
    return all;
}

// "scripted@core.arena.bog_golem,native@core.arena.bog_golem"
std::vector<Sparring> opponents(const std::string& list) {
    std::vector<Sparring> all;
    for (const std::string& word : split(list))
        all.push_back({full_build_id(word.substr(word.find('@') + 1)), word.substr(0, word.find('@'))});
    return all;
}

std::optional<NetShape> shape_from_name(const files::Path& repository, const std::string& name) {
    const auto shapes = net_shapes(repository);
    const auto found = shapes.find(name);
    return found == shapes.end() ? std::nullopt : std::optional(found->second);
}

struct Trainee {
    std::string key, build;
};

// The net that the arguments name, or those of all creatures with --all. Returns none, and says why, if its
// key or its build is missing.
std::vector<Trainee> trainees(const Arguments& given, const LeagueFolders& folders) {
    std::vector<Trainee> all;
    if (!given.has("all")) {
        const std::string key = given.option("key");
        const auto net = folders.registry().newest(key);
        const std::string build =
            full_build_id(given.option("build", net && !net->build.empty() ? net->build : key));
        if (!is_valid_key(key))
            refuse("name a net with --key, or use --all");
        else if (!build_catalog().find(build))
            refuse("there is no build called " + build + "; name that of the net with --build");
        else
            all.push_back({key, build});
        return all;
    }
    for (const BuildDef& def : build_catalog().builds)
        if (def.kind == BuildKind::creature) all.push_back({ai_defaults::key_for(def.id), def.id});
    return all;
}

TrainingPlan plan_of(const Arguments& given, const NetShape& shape) {
    return {.method = from_word<TrainingMethod>(given.option("method")).value_or(TrainingMethod::es),
            .opponents = opponents(given.option("opponents")),
            .generations = int_option(given, "generations", 3),
            .population = int_option(given, "pop", 6, 4096),
            .episodes = int_option(given, "episodes", 4, 1000),
            .jobs = jobs(given),
            .speed = speed(given),
            .seed = given.seed(),
            .shape = shape,
            .pace = {.reach = given.number("reach", 0.05), .step = given.number("step", 0.02)},
            .steps = int_option(given, "steps", 500000, 100000000),
            .duels = int_option(given, "envs", 32, 4096),
            .patience = static_cast<int>(std::clamp(given.number("patience", 0), 0.0, 1e8)),
            .teacher = given.option("clone"),
            .drills = given.has("drill")};
}

// Returns nothing unless the folder is directly below ml/runs.
std::optional<std::string> run_folder(const std::string& given) {
    const files::Path path = files::Path(given).lexically_normal(), name = path.filename();
    if (path.parent_path() != "ml/runs" || name.empty() || name.string().starts_with('.'))
        return std::nullopt;
    return path.string();
}

std::string git_head(const files::Path& repository) {
    const auto told =
        run_to_end({.arguments = {"git", "rev-parse", "--short", "HEAD"}, .folder = repository});
    return told && told->exit_code == 0 ? told->output.substr(0, told->output.find('\n')) : "?";
}

// Trains all nets in the folder of a new run, each by a tournament if one is given.
int train_in_folder(const Arguments& given, const LeagueFolders& folders,
                    const std::vector<Trainee>& trainees, const TrainingPlan& plan,
                    const std::optional<TournamentPlan>& tournament = {}) {
    const auto folder = run_folder(given.option("run-dir"));
    if (!folder) return refuse("--run-dir must be a folder in ml/runs");
    RunConfig config{.started = now_as_text(),
                     .mode = std::string(tournament ? "tournament" : word_of(plan.method)),
                     .seeded_from = "deployed registry",
                     .es = {plan.generations, plan.population, plan.episodes, plan.jobs},
                     .plan = plan,
                     .tournament = tournament,
                     .env = {git_head(folders.repository)}};
    for (const Trainee& one : trainees) config.keys.push_back({one.key, one.build});
    return train_run({folders.repository, *folder}, config) ? 0 : 1;
}

int resume_training(const Arguments& given, const LeagueFolders& folders) {
    const auto folder = run_folder(given.option("resume"));
    if (!folder) return refuse("--resume must be a folder in ml/runs");
    const auto threads = given.has("jobs") ? std::optional(jobs(given)) : std::nullopt;
    return resume_run({folders.repository, *folder}, threads) ? 0 : 1;
}

int train(const Arguments& given, const LeagueFolders& folders) {
    if (given.has("resume")) return resume_training(given, folders);
    const auto shape = shape_from_name(folders.repository, given.option("net", "default"));
    if (!shape) return refuse("there is no net shape called " + given.option("net"));
    const std::vector<Trainee> all = trainees(given, folders);
    if (all.empty()) return 1;
    if (!from_word<TrainingMethod>(given.option("method", "es")))
        return refuse("there is no training method called " + given.option("method"));
    const TrainingPlan plan = plan_of(given, *shape);
    if (given.has("run-dir")) return train_in_folder(given, folders, all, plan);
    for (const Trainee& one : all)
        if (!League(folders, one.key, one.build).train(plan)) return 1;
    return 0;
}

int gate(const Arguments& given, const LeagueFolders& folders) {
    const std::vector<Trainee> all = trainees(given, folders);
    if (all.empty()) return 1;
    for (const Trainee& one : all) {
        const auto passed =
            League(folders, one.key, one.build).gate(int_option(given, "episodes", 40, 10000), jobs(given));
        if (!passed) return 1;
        fmt::print("{} {}\n", one.key, *passed ? "PASS" : "fail");
    }
    return 0;
}

int tournament(const Arguments& given, const LeagueFolders& folders) {
    const auto shape = shape_from_name(folders.repository, given.option("net", "default"));
    if (!shape) return refuse("there is no net shape called " + given.option("net"));
    const std::vector<Trainee> all = trainees(given, folders);
    if (all.empty()) return 1;
    TournamentPlan plan{.training = plan_of(given, *shape),
                        .best_of = int_option(given, "best-of", 5, 99),
                        .gate_episodes = int_option(given, "gate-episodes", 20, 10000)};
    plan.methods.clear();
    for (const std::string& word : split(given.option("methods", "es,ppo"))) {
        const auto method = from_word<TrainingMethod>(word);
        if (!method) return refuse("there is no training method called " + word);
        plan.methods.push_back(*method);
    }
    if (given.has("run-dir")) return train_in_folder(given, folders, all, plan.training, plan);
    for (const Trainee& one : all) {
        plan.key = one.key, plan.build = one.build;
        const auto verdict = play_tournament(folders, plan);
        if (!verdict) return 1;
        fmt::print("{}: {} wins, {}\n", one.key, verdict->champion,
                   verdict->deployed ? "now deployed" : "not deployed");
    }
    return 0;
}

int versus(const Arguments& given, const LeagueFolders& folders) {
    auto side = [&](const std::string& which) {
        const std::string spec = given.option(which);
        return VerdictSide{spec, spec,
                           full_build_id(given.option(which + "-build", given.option("a-build")))};
    };
    const auto score = play_versus(folders, {side("a"), side("b"), int_option(given, "best-of", 9, 999),
                                             int_option(given, "episodes", 3, 1000), speed(given)});
    if (!score) return 1;
    const VersusVerdict& verdict = score->verdict;
    const auto file = write_verdict(folders, "versus", to_json(verdict, "  "), given.option("out"));
    if (!file) return 1;
    fmt::print("{} {} : {} {} -> {}\n", verdict.a.label, verdict.rounds_a, verdict.rounds_b, verdict.b.label,
               file->string());
    return 0;
}

int ladder(const Arguments& given, const LeagueFolders& folders) {
    LadderPlan plan{.episodes = int_option(given, "episodes", 1, 1000),
                    .jobs = jobs(given),
                    .speed = speed(given),
                    .deployed_only = given.has("deployed-only")};
    const std::string wanted = full_build_id(given.option("arena"));
    for (const BuildDef& def : build_catalog().builds)
        if (given.has("all-arenas") || wanted.empty() ? def.kind == BuildKind::creature : def.id == wanted)
            plan.arenas.push_back(def.id);
    if (!given.has("all-arenas") && !plan.arenas.empty()) plan.arenas.resize(1);
    if (plan.arenas.empty()) return refuse("there is no build called " + given.option("arena"));
    const auto verdict = play_ladder(folders, plan);
    const auto file = verdict ? write_verdict(folders, "ladder", to_json(*verdict, "  "), given.option("out"))
                              : std::nullopt;
    if (!file) return 1;
    for (const LadderVerdict::Row& row : verdict->table)
        fmt::print("{:2}  {:<32}{:4} points, wins {:3.0f}%\n", row.rank, row.label, row.points,
                   100 * row.win_rate);
    fmt::print("-> {}\n", file->string());
    return 0;
}

int promote(const Arguments& given, const LeagueFolders& folders) {
    const auto run = run_folder(given.word(1));
    if (!run) return refuse("promote needs a folder in ml/runs");
    const int promoted = promote_run(folders, {folders.repository, *run});
    fmt::print("{} nets deployed\n", promoted);
    return promoted > 0 ? 0 : 1;
}

}

files::Path given_repository(const Arguments& given) {
    const files::Path folder = std::filesystem::absolute(given.option("repo", ".")).lexically_normal();
    return std::filesystem::exists(folder / "content/data/arena/builds.json") ? folder : files::Path();
}

std::optional<int> run_league(const Arguments& given) {
    using Command = int (*)(const Arguments&, const LeagueFolders&);
    static const std::map<std::string, Command> commands{{"train", train},           {"gate", gate},
                                                         {"tournament", tournament}, {"versus", versus},
                                                         {"ladder", ladder},         {"promote", promote}};
    const auto command = commands.find(given.word(0));
    if (command == commands.end()) return std::nullopt;
    const files::Path repository = given_repository(given);
    if (repository.empty())
        return refuse(std::filesystem::absolute(given.option("repo", ".")).string() +
                      " is not the repository of this game; name its folder with --repo");
    ai_defaults::set_repository(repository);
    return command->second(given, {repository});
}

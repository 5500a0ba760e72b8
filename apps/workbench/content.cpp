#include "engine/bench/bench.hpp"
#include "engine/files/files.hpp"

#include <fmt/format.h>

using namespace qf;

// The code that loads a table contains the name of its file, so a file whose name is in no source is never
// read.
static void report_unread_files(const bench::Report& report) {
    namespace fs = std::filesystem;
    const fs::path content = fs::canonical(files::content(""));
    std::string sources;
    for (const char* layer : {"game", "view", "screens"})
        for (const auto& source : fs::recursive_directory_iterator(content.parent_path() / layer))
            if (source.path().extension() == ".cpp") sources += files::read(source.path()).value_or("");
    for (const char* folder : {"data", "living"})
        for (const auto& file : fs::recursive_directory_iterator(content / folder)) {
            const std::string name = file.path().stem().string();
            const auto is_named = [&](const std::string& text) { return sources.find(text) != sources.npos; };
            if (file.is_regular_file() && !is_named(name + '"') && !is_named(name + ".json\""))
                report(file.path().filename().string(), "", "no code reads it");
        }
}

static int check_content(const Arguments&) {
    int faults = 0;
    auto report = [&](std::string_view file, std::string_view key, std::string_view fault) {
        ++faults;
        fmt::print("{}: {}{}{}\n", file, key, key.empty() ? "" : ": ", fault);
    };
    for (const bench::Check* check : bench::checks()) check->run(report);
    report_unread_files(report);
    fmt::print("{} checks, {} faults\n", bench::checks().size(), faults);
    return faults > 0 ? 1 : 0;
}

static const bench::Command content{"content", "checks the game's data, texts and pictures for errors",
                                    check_content};

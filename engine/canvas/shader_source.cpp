#include "engine/canvas/shader_source.hpp"

#include "engine/base/log.hpp"

#include <fmt/format.h>

#include <regex>
#include <sstream>

namespace qf {

namespace {

// "#line" tells the driver the number of the file, which its complaints then name.
bool append(ShaderSource& source, const std::string& file) {
    auto text = files::read(ShaderSource::path(file));
    if (!text || source.files.size() > 16) {
        log::error(fmt::format("{}: missing", ShaderSource::path(file).string()));
        return false;
    }
    std::size_t number = source.files.size();
    source.files.push_back(file);
    source.text += fmt::format("#line 1 {}\n", number);
    std::istringstream lines(*text);
    std::string line;
    for (int at = 1; std::getline(lines, line); ++at) {
        std::size_t name = line.find('"');
        if (!line.starts_with("#include ") || name == std::string::npos) {
            source.text += line + "\n";
            continue;
        }
        if (!append(source, line.substr(name + 1, line.find('"', name + 1) - name - 1))) return false;
        source.text += fmt::format("#line {} {}\n", at + 1, number);
    }
    return true;
}

}

files::Path ShaderSource::path(std::string_view file) { return files::content("shaders") / file; }

std::optional<ShaderSource> ShaderSource::read(const std::string& file, std::string_view defined) {
    ShaderSource source;
    source.text = fmt::format("#version 300 es\n{}precision highp float;\nprecision highp int;\n"
                              "precision highp sampler2DArray;\nprecision highp sampler2D;\n", defined);
    return append(source, file) ? std::optional(source) : std::nullopt;
}

std::string ShaderSource::readable(const std::string& driver_log) const {
    // Drivers write "1:12(5): error: ...", "ERROR: 1:12: ..." or "1(12) : error ...".
    static const std::regex place(R"((\d+)[:(](\d+)\)?(?:\(\d+\))?\s*:\s*([^\n]*))");
    std::smatch found;
    if (std::regex_search(driver_log, found, place)) {
        auto file = static_cast<std::size_t>(std::stoul(found[1]));
        if (file < files.size()) return fmt::format("{}:{}: {}", path(files[file]).string(), found[2].str(), found[3].str());
    }
    return fmt::format("{}: {}", path(files.empty() ? "" : files[0]).string(), driver_log);
}

}

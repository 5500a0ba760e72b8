/*
 * Assembles the text that a driver compiles and translates positions in its log back to files.
 * read() writes the common header, then append() inserts the file and, recursively, its includes.
 * Each inserted file is numbered by its index in `files`, which is how readable() finds its path
 * again. The first failure is kept in `fault` and ends the assembly.
 */
#include "engine/canvas/shader_source.hpp"

#include <fmt/format.h>

#include <cstdio>
#include <sstream>

namespace qf {

namespace {

constexpr const char* digits = "0123456789";

// "#line" tells the driver the file's number, which then appears in its error messages.
void append(ShaderSource& source, const std::string& file) {
    constexpr std::size_t max_files = 16;
    const std::optional<std::string> text = files::read(ShaderSource::path(file));
    // Endless recursion is noticed by the number of insertions and not by name, so a file included
    // twice also counts twice.
    if (!text || source.files.size() > max_files) {
        const std::string_view why = text ? "includes itself" : "missing";
        source.fault = fmt::format("{}: {}", ShaderSource::path(file).string(), why);
        return;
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
        append(source, line.substr(name + 1, line.find('"', name + 1) - name - 1));
        if (!source.fault.empty()) return;
        source.text += fmt::format("#line {} {}\n", at + 1, number);
    }
}

}

files::Path ShaderSource::path(std::string_view file) { return files::content("shaders") / file; }

ShaderSource ShaderSource::read(const std::string& file, std::string_view defined) {
    ShaderSource source;
    // "#version" has to come first, so the definitions follow it. They must end with a line break,
    // because the precision statements come right after them.
    source.text = fmt::format(
        "#version 300 es\n{}precision highp float;\nprecision highp int;\n"
        "precision highp sampler2DArray;\nprecision highp sampler2D;\n",
        defined);
    append(source, file);
    return source;
}

static std::string_view picture_defined(bool own_picture) {
    return own_picture ? "#define OWN_PICTURE\n" : "";
}

ShaderSource ShaderSource::vertex(std::string_view program, bool own_picture) {
    const std::string own = fmt::format("{}.vert", program);
    return read(std::filesystem::exists(path(own)) ? own : "canvas.vert",
                fmt::format("#define VERTEX\n{}", picture_defined(own_picture)));
}

ShaderSource ShaderSource::fragment(std::string_view program, bool own_picture) {
    return read(fmt::format("{}.frag", program),
                fmt::format("#define FRAGMENT\n{}", picture_defined(own_picture)));
}

// Drivers write "1:12(5): error: ...", "ERROR: 1:12: ..." or "1(12) : error ...".
std::string ShaderSource::readable(const std::string& driver_log) const {
    for (std::size_t at = driver_log.find_first_of(digits); at != std::string::npos;
         at = driver_log.find_first_of(digits, driver_log.find_first_not_of(digits, at))) {
        unsigned file = 0, line = 0;
        char between[2];
        if (std::sscanf(driver_log.c_str() + at, "%9u%1[:(]%9u", &file, between, &line) != 3 ||
            file >= files.size())
            continue;
        // The message starts after the next ": " on the same line, so "1:12(5): error: x" leaves
        // "error: x". Without one, the whole log is kept.
        std::size_t said = driver_log.find(": ", at), end = driver_log.find('\n', at);
        std::string fault = said < end ? driver_log.substr(said + 2, end - said - 2) : driver_log;
        return fmt::format("{}:{}: {}", path(files[file]).string(), line, fault);
    }
    return fmt::format("{}: {}", path(files.empty() ? "" : files[0]).string(), driver_log);
}

}

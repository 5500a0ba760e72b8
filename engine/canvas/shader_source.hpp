#pragma once

#include "engine/files/files.hpp"

#include <optional>
#include <string>
#include <vector>

namespace qf {

// The text of a shader with its includes put in, and the way back from the driver's complaints to files and lines.
struct ShaderSource {
    std::string text;
    std::vector<std::string> files;

    // Nothing, and a line in the log, when a file is missing. `defined` stands before all else.
    static std::optional<ShaderSource> read(const std::string& file, std::string_view defined);
    static files::Path path(std::string_view file);

    // The first fault of a driver's log: "content/shaders/fog.frag:12: ..."
    std::string readable(const std::string& driver_log) const;
};

}

#pragma once

#include "engine/files/files.hpp"

#include <stdexcept>
#include <string>
#include <vector>

namespace qf {

// One line that names a file and what is wrong with it.
struct ShaderFault : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// The text of a shader with its includes put in, and the way back from the driver's complaints to files and
// lines.
struct ShaderSource {
    std::string text;
    std::vector<std::string> files;

    // Throws a ShaderFault when a file is missing. `defined` stands before all else.
    static ShaderSource read(const std::string& file, std::string_view defined);
    static files::Path path(std::string_view file);

    // The first fault of a driver's log: "content/shaders/fog.frag:12: ..."
    std::string readable(const std::string& driver_log) const;
};

}

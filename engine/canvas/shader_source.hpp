#pragma once

#include "engine/files/files.hpp"

#include <string>
#include <vector>

namespace qf {

// The text of a shader with its includes inserted. Also translates the driver's error messages back to files
// and lines.
struct ShaderSource {
    std::string text;
    std::vector<std::string> files;
    std::string fault;  // names a file that is missing or includes itself

    // By the program's name: "fog" uses fog.frag and fog.vert, or canvas.vert if fog.vert doesn't exist.
    static ShaderSource vertex(std::string_view program, bool own_picture);
    static ShaderSource fragment(std::string_view program, bool own_picture);

    // `defined` is inserted at the start.
    static ShaderSource read(const std::string& file, std::string_view defined);
    static files::Path path(std::string_view file);

    // The first error in a driver's log, as in "content/shaders/fog.frag:12: ..."
    std::string readable(const std::string& driver_log) const;
};

}

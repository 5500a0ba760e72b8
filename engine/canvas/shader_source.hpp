#pragma once

#include "engine/files/files.hpp"

#include <string>
#include <vector>

namespace qf {

// The text of a shader with its includes put in, and the way back from the driver's complaints to files and
// lines.
struct ShaderSource {
    std::string text;
    std::vector<std::string> files;
    std::string fault;  // a line that names a missing file; empty when all were there

    // Of a program, by its name: "fog" is fog.frag with fog.vert, or with canvas.vert where it has none of
    // its own.
    static ShaderSource vertex(std::string_view program, bool own_picture);
    static ShaderSource fragment(std::string_view program, bool own_picture);

    // `defined` stands before all else.
    static ShaderSource read(const std::string& file, std::string_view defined);
    static files::Path path(std::string_view file);

    // The first fault of a driver's log: "content/shaders/fog.frag:12: ..."
    std::string readable(const std::string& driver_log) const;
};

}

/*
 * Defines what a Program holds: its shader's name, and its uniforms by name.
 */
#pragma once

#include "engine/canvas/program.hpp"

#include <map>
#include <string>
#include <variant>
#include <vector>

namespace qf {

struct Program::Values {
    struct Numbers {  // float, vec2 or vec4, or arrays of them
        // Floats per element: six values with 2 components are three vec2.
        int components = 1;
        std::vector<float> values;
        bool operator==(const Numbers&) const = default;
    };
    using Value = std::variant<int, Numbers, std::shared_ptr<Texture::Data>>;

    std::string name;
    std::map<std::string, Value, std::less<>> uniforms;
};

}

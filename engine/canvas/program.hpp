#pragma once

#include "engine/base/color.hpp"
#include "engine/canvas/render_target.hpp"

#include <memory>
#include <span>
#include <string_view>

namespace qf {

// A shader of content/shaders with its own set of values: NAME.frag, and NAME.vert where it also moves what
// it draws. Both begin with #include "canvas.glsl", which explains what they find. Cheap to make and to copy;
// compiled when first drawn. A fault is told once, with file and line, and what the program should draw shows
// as plain pink.
class Program {
public:
    explicit Program(std::string_view name);

    // Values of uniforms. What was drawn already keeps the values that held then. Unknown names are ignored,
    // since a driver drops those that a shader doesn't use.
    void set(std::string_view uniform, float value);
    void set(std::string_view uniform, int value);
    void set(std::string_view uniform, Vec2 value);
    void set(std::string_view uniform, Color value);                    // a vec4
    void set(std::string_view uniform, std::span<const Color> values);  // vec4[]
    void set(std::string_view uniform, const Texture& texture);
    void set(std::string_view uniform, const RenderTarget& target) { set(uniform, target.texture()); }

    struct Values;
    const std::shared_ptr<Values>& values() const { return values_; }

private:
    Values& changeable();
    void put(std::string_view uniform, const auto& value);
    std::shared_ptr<Values> values_;
};

}

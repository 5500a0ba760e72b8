#pragma once

#include "engine/base/color.hpp"
#include "engine/canvas/render_target.hpp"

#include <memory>
#include <span>
#include <string_view>

namespace qf {

// A shader from content/shaders with its own values: NAME.frag, and NAME.vert if it also moves what it draws.
// Both start with #include "canvas.glsl", which explains their inputs. Cheap to create and to copy; compiled
// when first drawn. An error is logged once, with file and line, and everything drawn with the shader is
// plain pink.
class Program {
public:
    explicit Program(std::string_view name);

    // Sets uniforms. Earlier drawing calls keep the values they were made with. Unknown names are ignored,
    // since drivers remove uniforms that a shader doesn't use.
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

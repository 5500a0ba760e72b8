#pragma once

#include "engine/canvas/program_values.hpp"
#include "engine/canvas/shader_source.hpp"

#include <map>
#include <memory>
#include <optional>
#include <set>

namespace qf {

// The texture units of the canvas's own textures. Those set by programs come after them.
enum class Unit { pages, normals, picture, screen, first_free };

// Compiled shaders by name. If one is missing or broken, this is logged once and it draws plain pink.
class Programs {
public:
    Programs();
    ~Programs();
    Programs(const Programs&) = delete;
    Programs& operator=(const Programs&) = delete;

    void start_frame();  // compiles preloaded shaders (read_ahead.hpp)

    // `values`: null for the canvas's own shader. `own_picture` selects a separate variant for drawing a
    // texture, so that the others needn't check for one.
    void use(const Program::Values* values, bool own_picture);
    void place_mesh(const Transform& transform, Color tint);

private:
    struct Uniform {
        int location = -1;
        unsigned type = 0;
        int count = 1;
    };
    struct Compiled {
        unsigned name = 0;
        std::map<std::string, Uniform, std::less<>> uniforms;
    };

    class Linking;

    const Compiled& compiled(std::string_view name, bool own_picture);
    static std::unique_ptr<Linking> begin(std::string_view name, bool own_picture);
    static Compiled described(unsigned made);
    void set(const Compiled& program, const std::string& name, const Program::Values::Value& value,
             int& free_unit);

    void tell_once(const std::string& fault);

    std::map<std::string, Compiled, std::less<>> all_[2];  // [1]: the variants with own_picture
    std::map<std::string, std::unique_ptr<Linking>, std::less<>> begun_;  // without own_picture
    std::set<std::string> told_;
    const Compiled* used_ = nullptr;
};

}

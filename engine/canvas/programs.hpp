#pragma once

#include "engine/canvas/program_values.hpp"
#include "engine/canvas/shader_source.hpp"

#include <map>
#include <memory>
#include <optional>
#include <set>

namespace qf {

// Where the canvas's own textures are bound. Those that programs set follow.
enum class Unit { pages, normals, picture, screen, first_free };

// Compiled shaders by name. One that is missing or broken is told once and draws plain pink.
class Programs {
public:
    Programs();
    ~Programs();
    Programs(const Programs&) = delete;
    Programs& operator=(const Programs&) = delete;

    void start_frame();  // begins with what is expected (read_ahead.hpp)

    // nullptr: the canvas's own. What draws a texture is compiled anew, which spares all else the look at it.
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

    std::map<std::string, Compiled, std::less<>> all_[2];  // without and with a picture of one's own
    std::map<std::string, std::unique_ptr<Linking>, std::less<>> begun_;  // without one
    std::set<std::string> told_;
    const Compiled* used_ = nullptr;
};

}

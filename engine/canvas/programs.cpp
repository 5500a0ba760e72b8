/*
 * Compiles shaders on first use or ahead of time, and passes them their uniforms. use() gets a
 * program from compiled(), which returns a finished one, completes one that start_frame() began,
 * or builds it on the spot; described() then lists its uniforms. A shader that fails is replaced
 * by a plain pink one under the same name, so it isn't tried again. `used_` points into `all_`,
 * whose map entries don't move when others are added. All but the collecting of names needs a
 * current OpenGL context.
 */
#include "engine/canvas/programs.hpp"

#include "engine/base/log.hpp"
#include "engine/canvas/read_ahead.hpp"
#include "engine/canvas/shader_source.hpp"
#include "engine/canvas/texture_data.hpp"

#include <GLES3/gl3.h>
#include <fmt/format.h>

namespace qf {

namespace {

// Fills everything with pink. Replaces shaders that can't be compiled.
constexpr const char* plain_vertex = R"(#version 300 es
layout(std140) uniform View { highp vec2 extent; } view;
layout(location = 0) in highp vec2 corner_place;
uniform highp vec2 mesh_x, mesh_y, mesh_origin;
void main() {
    highp vec2 place = mesh_x * corner_place.x + mesh_y * corner_place.y + mesh_origin;
    gl_Position = vec4(place / view.extent * 2.0 - 1.0, 0, 1);
})";
// Alpha is scaled together with the colour: this is pink with 80% opacity, premultiplied.
constexpr const char* plain_fragment = R"(#version 300 es
out mediump vec4 pixel;
void main() { pixel = vec4(1, 0.35, 0.7, 1) * 0.8; })";

struct Sampler {
    const char* name;
    Unit unit;
};
// These samplers have fixed units, so described() sets them once per program and use() needn't
// repeat it.
constexpr Sampler own_samplers[] = {
    {"pages", Unit::pages}, {"normals", Unit::normals}, {"picture", Unit::picture}, {"screen", Unit::screen}};

// The driver's messages about a shader or program.
template <class Get, class Read>
std::string driver_log(unsigned name, Get get, Read read) {
    // Stays 0 if there is no message; the buffer then still has one character. The text is cut at
    // the first zero, since the length includes the terminator.
    int length = 0;
    get(name, GL_INFO_LOG_LENGTH, &length);
    std::string text(static_cast<std::size_t>(std::max(length, 1)), 0);
    read(name, length, nullptr, text.data());
    return text.substr(0, text.find('\0'));
}

// Names of shaders to compile ahead. It is separate from Programs, so that preload_programs() can
// fill it without having one.
std::vector<std::string>& wanted_soon() {
    static std::vector<std::string> all;
    return all;
}

}

void preload_programs() {
    // A folder that can't be opened gives an empty list instead of an exception.
    std::error_code missing;
    for (const auto& file : std::filesystem::directory_iterator(ShaderSource::path(""), missing))
        if (file.path().extension() == ".frag") wanted_soon().push_back(file.path().stem().string());
}

// A program that the driver may still be compiling. Only asking for the result waits for it.
class Programs::Linking {
public:
    // Only starts the work. Asking for the compile status here would make each shader wait for the
    // driver, so all checks are left to take().
    Linking(ShaderSource vertex, ShaderSource fragment)
        : vertex_(GL_VERTEX_SHADER, std::move(vertex)), fragment_(GL_FRAGMENT_SHADER, std::move(fragment)) {
        glAttachShader(program_, vertex_.name);
        glAttachShader(program_, fragment_.name);
        glLinkProgram(program_);
    }
    // After a successful take(), this is 0, which OpenGL ignores.
    ~Linking() { glDeleteProgram(program_); }
    Linking(const Linking&) = delete;
    Linking& operator=(const Linking&) = delete;

    // Returns the program. If it can't be compiled, returns 0 and describes the error in `fault`.
    unsigned take(std::string& fault) {
        // Waits until the driver has finished. On success the caller owns the program and must
        // delete it. A fault in either source counts as failure even if the driver accepts the
        // text.
        int good = 0;
        glGetProgramiv(program_, GL_LINK_STATUS, &good);
        if (good && vertex_.source.fault.empty() && fragment_.source.fault.empty())
            return std::exchange(program_, 0);
        fault = fragment_.source.readable(driver_log(program_, glGetProgramiv, glGetProgramInfoLog));
        // Each shader overwrites `fault` only if it has an error of its own. So the fragment
        // shader's error comes before the vertex shader's, and the linker's message remains only
        // if both compiled.
        for (const Shader* shader : {&vertex_, &fragment_}) shader->tell(fault);
        return 0;
    }

private:
    struct Shader {
        Shader(unsigned kind, ShaderSource given) : source(std::move(given)), name(glCreateShader(kind)) {
            const char* text = source.text.c_str();
            glShaderSource(name, 1, &text, nullptr);
            glCompileShader(name);
        }
        // OpenGL keeps an attached shader until its program is deleted, so a program handed out by
        // take() still works.
        ~Shader() { glDeleteShader(name); }
        Shader(const Shader&) = delete;
        Shader& operator=(const Shader&) = delete;
        // A fault found in the source itself comes before the driver's message.
        void tell(std::string& fault) const {
            int good = 0;
            glGetShaderiv(name, GL_COMPILE_STATUS, &good);
            if (!source.fault.empty())
                fault = source.fault;
            else if (!good)
                fault = source.readable(driver_log(name, glGetShaderiv, glGetShaderInfoLog));
        }

        ShaderSource source;
        unsigned name;
    };

    Shader vertex_, fragment_;
    unsigned program_ = glCreateProgram();
};

// Defined here, as is the destructor, because the unique_ptrs in `begun_` need the complete
// Linking.
Programs::Programs() = default;

// Programs that are still being linked are deleted by their Linking.
Programs::~Programs() {
    for (const auto& variant : all_)
        for (const auto& [name, program] : variant) glDeleteProgram(program.name);
}

// Starts or finishes one shader per frame. All are started before the first is finished, since drivers may
// compile several in the background.
void Programs::start_frame() {
    // With a, b and c waiting, three frames begin c, b and a, and the next three finish a, b and
    // c. Those already drawn by then are skipped. The name passed to compiled() is a copy, because
    // compiled() erases the entry that owns the original.
    if (!wanted_soon().empty()) {
        const std::string name = std::move(wanted_soon().back());
        wanted_soon().pop_back();
        if (!all_[0].contains(name) && !begun_.contains(name)) begun_.emplace(name, begin(name, false));
    } else if (!begun_.empty())
        compiled(std::string(begun_.begin()->first), false);
}

std::unique_ptr<Programs::Linking> Programs::begin(std::string_view name, bool own_picture) {
    return std::make_unique<Linking>(ShaderSource::vertex(name, own_picture),
                                     ShaderSource::fragment(name, own_picture));
}

// Asks the driver for the uniforms that are left in the linked program, so that set() can check
// types and array lengths without asking again.
Programs::Compiled Programs::described(unsigned made) {
    Compiled program;
    program.name = made;
    int uniforms = 0;
    glGetProgramiv(made, GL_ACTIVE_UNIFORMS, &uniforms);
    for (int i = 0; i < uniforms; ++i) {
        char text[128];
        Uniform uniform;
        glGetActiveUniform(made, static_cast<unsigned>(i), sizeof text, nullptr, &uniform.count,
                           &uniform.type, text);
        uniform.location = glGetUniformLocation(made, text);
        std::string_view plain(text);
        // The driver reports an array as "name[0]". It is stored as "name", which is what callers
        // of Program::set() use, and its length is in `count`.
        program.uniforms.emplace(plain.substr(0, plain.find('[')), uniform);
    }
    // glUniform1i changes the program in use, so this must come first. A sampler that the shader
    // lacks has location -1, which OpenGL ignores.
    glUseProgram(made);
    for (const Sampler& sampler : own_samplers)
        glUniform1i(glGetUniformLocation(made, sampler.name), static_cast<int>(sampler.unit));
    // Shaders that don't use the View block don't have it. For the others, its data is expected at
    // binding 0.
    unsigned block = glGetUniformBlockIndex(made, "View");
    if (block != GL_INVALID_INDEX) glUniformBlockBinding(made, block, 0);
    return program;
}

const Programs::Compiled& Programs::compiled(std::string_view name, bool own_picture) {
    auto& all = all_[own_picture];
    if (auto found = all.find(name); found != all.end()) return found->second;
    std::unique_ptr<Linking> linking;
    // A shader begun by start_frame() is taken over, even if the driver is still busy; take() then
    // waits for it. Variants for an own picture are never begun early.
    if (const auto begun = begun_.find(name); begun != begun_.end() && !own_picture) {
        linking = std::move(begun->second);
        begun_.erase(begun);
    } else
        linking = begin(name, own_picture);

    std::string fault;
    unsigned made = linking->take(fault);
    if (!made) {
        // Logged before the next line, since the fallback's take() may overwrite `fault`.
        tell_once(fault);
        made = Linking({plain_vertex}, {plain_fragment}).take(fault);
    }
    // If even the fallback fails, an entry with program 0 and no uniforms is stored.
    return all.emplace(name, made ? described(made) : Compiled()).first->second;
}

// insert() reports whether the text is new, so a fault that recurs in every frame is logged once.
void Programs::tell_once(const std::string& fault) {
    if (told_.insert(fault).second) log::error(fault);
}

// Passes on one value if its type fits the uniform's. Each match returns, so reaching the end
// means that no pair of types fitted. The program must already be in use.
void Programs::set(const Compiled& program, const std::string& name, const Program::Values::Value& value,
                   int& free_unit) {
    auto found = program.uniforms.find(name);
    if (found == program.uniforms.end()) return;
    const Uniform& uniform = found->second;
    if (auto* texture = std::get_if<std::shared_ptr<Texture::Data>>(&value);
        texture && uniform.type == GL_SAMPLER_2D) {
        // Each texture takes the next unit: the first gets 4, the second 5. use() starts again at
        // first_free for every call, so units are shared between programs.
        glActiveTexture(GL_TEXTURE0 + static_cast<unsigned>(free_unit));
        glBindTexture(GL_TEXTURE_2D, (*texture)->name);
        glUniform1i(uniform.location, free_unit++);
        return;
    }
    if (auto* number = std::get_if<int>(&value);
        number && (uniform.type == GL_INT || uniform.type == GL_BOOL)) {
        glUniform1i(uniform.location, *number);
        return;
    }
    if (auto* numbers = std::get_if<Program::Values::Numbers>(&value)) {
        // Neither more than was given nor more than the shader has room for: twelve floats with 4
        // components are three elements, but a vec4[2] receives two.
        int count = std::min(uniform.count, static_cast<int>(numbers->values.size()) / numbers->components);
        const float* values = numbers->values.data();
        if (uniform.type == GL_FLOAT && numbers->components == 1)
            return glUniform1fv(uniform.location, count, values);
        if (uniform.type == GL_FLOAT_VEC2 && numbers->components == 2)
            return glUniform2fv(uniform.location, count, values);
        if (uniform.type == GL_FLOAT_VEC4 && numbers->components == 4)
            return glUniform4fv(uniform.location, count, values);
    }
    tell_once(fmt::format("shader: \"{}\" was set to a value of another type", name));
}

// Makes the program current and sets all its values again. Must come before place_mesh(), which
// relies on `used_`.
void Programs::use(const Program::Values* values, bool own_picture) {
    used_ = &compiled(values ? std::string_view(values->name) : "canvas", own_picture);
    glUseProgram(used_->name);
    if (!values) return;
    int free_unit = static_cast<int>(Unit::first_free);
    for (const auto& [name, value] : values->uniforms) set(*used_, name, value, free_unit);
}

// A corner p lands at transform.x * p.x + transform.y * p.y + transform.origin. Uniforms that the
// shader lacks get location -1 and are ignored, such as the tint in the pink fallback.
void Programs::place_mesh(const Transform& transform, Color tint) {
    auto location = [&](std::string_view name) {
        auto found = used_->uniforms.find(name);
        return found != used_->uniforms.end() ? found->second.location : -1;
    };
    glUniform2f(location("mesh_x"), transform.x.x, transform.x.y);
    glUniform2f(location("mesh_y"), transform.y.x, transform.y.y);
    glUniform2f(location("mesh_origin"), transform.origin.x, transform.origin.y);
    glUniform4f(location("mesh_tint"), tint.r, tint.g, tint.b, tint.a);
}

}

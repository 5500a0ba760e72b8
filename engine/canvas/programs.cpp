#include "engine/canvas/programs.hpp"

#include "engine/base/log.hpp"
#include "engine/canvas/shader_source.hpp"
#include "engine/canvas/texture_data.hpp"

#include <GLES3/gl3.h>
#include <fmt/format.h>

namespace qf {

namespace {

// Draws the shape of things in pink: what is left when a shader can't be used.
constexpr const char* plain_vertex = R"(#version 300 es
layout(std140) uniform View { highp vec2 extent; } view;
layout(location = 0) in highp vec2 corner_place;
uniform highp vec2 mesh_x, mesh_y, mesh_origin;
void main() {
    highp vec2 place = mesh_x * corner_place.x + mesh_y * corner_place.y + mesh_origin;
    gl_Position = vec4(place / view.extent * 2.0 - 1.0, 0, 1);
})";
constexpr const char* plain_fragment = R"(#version 300 es
out mediump vec4 pixel;
void main() { pixel = vec4(1, 0.35, 0.7, 1) * 0.8; })";

struct Sampler {
    const char* name;
    Unit unit;
};
constexpr Sampler own_samplers[] = {
    {"pages", Unit::pages}, {"normals", Unit::normals}, {"picture", Unit::picture}, {"screen", Unit::screen}};

// What the driver has to say about a shader or program.
template <class Get, class Read>
std::string driver_log(unsigned name, Get get, Read read) {
    int length = 0;
    get(name, GL_INFO_LOG_LENGTH, &length);
    std::string text(static_cast<std::size_t>(std::max(length, 1)), 0);
    read(name, length, nullptr, text.data());
    return text.substr(0, text.find('\0'));
}

class Shader {
public:
    Shader(unsigned kind, const ShaderSource& source, std::string& fault) : name_(glCreateShader(kind)) {
        const char* text = source.text.c_str();
        glShaderSource(name_, 1, &text, nullptr);
        glCompileShader(name_);
        int good = 0;
        glGetShaderiv(name_, GL_COMPILE_STATUS, &good);
        if (!source.fault.empty())
            fault = source.fault;
        else if (!good)
            fault = source.readable(driver_log(name_, glGetShaderiv, glGetShaderInfoLog));
    }
    ~Shader() { glDeleteShader(name_); }
    Shader(const Shader&) = delete;
    Shader& operator=(const Shader&) = delete;
    unsigned name() const { return name_; }

private:
    unsigned name_;
};

}

Programs::~Programs() {
    for (const auto& variant : all_)
        for (const auto& [name, program] : variant) glDeleteProgram(program.name);
}

std::optional<Programs::Compiled> Programs::linked(const ShaderSource& vertex, const ShaderSource& fragment,
                                                   std::string& fault) {
    const Shader first(GL_VERTEX_SHADER, vertex, fault), second(GL_FRAGMENT_SHADER, fragment, fault);
    if (!fault.empty()) return std::nullopt;
    Compiled program;
    unsigned made = glCreateProgram();
    glAttachShader(made, first.name());
    glAttachShader(made, second.name());
    glLinkProgram(made);
    int good = 0, uniforms = 0;
    glGetProgramiv(made, GL_LINK_STATUS, &good);
    if (!good) {
        fault = fragment.readable(driver_log(made, glGetProgramiv, glGetProgramInfoLog));
        glDeleteProgram(made);
        return std::nullopt;
    }
    program.name = made;
    glGetProgramiv(made, GL_ACTIVE_UNIFORMS, &uniforms);
    for (int i = 0; i < uniforms; ++i) {
        char text[128];
        Uniform uniform;
        glGetActiveUniform(made, static_cast<unsigned>(i), sizeof text, nullptr, &uniform.count,
                           &uniform.type, text);
        uniform.location = glGetUniformLocation(made, text);
        std::string_view plain(text);
        program.uniforms.emplace(plain.substr(0, plain.find('[')), uniform);
    }
    glUseProgram(made);
    for (const Sampler& sampler : own_samplers)
        glUniform1i(glGetUniformLocation(made, sampler.name), static_cast<int>(sampler.unit));
    unsigned block = glGetUniformBlockIndex(made, "View");
    if (block != GL_INVALID_INDEX) glUniformBlockBinding(made, block, 0);
    return program;
}

const Programs::Compiled& Programs::compiled(std::string_view name, bool own_picture) {
    auto& all = all_[own_picture];
    if (auto found = all.find(name); found != all.end()) return found->second;
    std::string fault;
    std::optional<Compiled> program =
        linked(ShaderSource::vertex(name, own_picture), ShaderSource::fragment(name, own_picture), fault);
    if (!program) {
        tell_once(fault);
        program = linked({plain_vertex}, {plain_fragment}, fault = "");
    }
    return all.emplace(name, program.value_or(Compiled())).first->second;
}

void Programs::tell_once(const std::string& fault) {
    if (told_.insert(fault).second) log::error(fault);
}

void Programs::set(const Compiled& program, const std::string& name, const Program::Values::Value& value,
                   int& free_unit) {
    auto found = program.uniforms.find(name);
    if (found == program.uniforms.end()) return;
    const Uniform& uniform = found->second;
    if (auto* texture = std::get_if<std::shared_ptr<Texture::Data>>(&value);
        texture && uniform.type == GL_SAMPLER_2D) {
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

void Programs::use(const Program::Values* values, bool own_picture) {
    used_ = &compiled(values ? std::string_view(values->name) : "canvas", own_picture);
    glUseProgram(used_->name);
    if (!values) return;
    int free_unit = static_cast<int>(Unit::first_free);
    for (const auto& [name, value] : values->uniforms) set(*used_, name, value, free_unit);
}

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

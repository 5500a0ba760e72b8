/*
 * Stores the uniforms of a Program until it is drawn. Each set() turns its argument into a
 * Values::Value and hands it to put(), which writes only if something changes. Copies and recorded
 * calls share one Values object, so put() goes through changeable() before it writes.
 */
#include "engine/canvas/program_values.hpp"

namespace qf {

namespace {

// Flattens colours to four floats each: two colours give eight values with 4 components.
Program::Values::Numbers numbers(std::span<const Color> values) {
    Program::Values::Numbers all{4, {}};
    for (const Color& value : values)
        all.values.insert(all.values.end(), {value.r, value.g, value.b, value.a});
    return all;
}

}

Program::Program(std::string_view name) : values_(std::make_shared<Values>()) { values_->name = name; }

// Values are shared with recorded calls and with copies of the program, so they are copied before a change.
Program::Values& Program::changeable() {
    if (values_.use_count() > 1) values_ = std::make_shared<Values>(*values_);
    return *values_;
}

void Program::put(std::string_view uniform, const auto& value) {
    auto found = values_->uniforms.find(uniform);
    // Setting an equal value keeps the same Values object. Batches compare programs by that
    // pointer, so calls before and after can still be drawn together.
    if (found != values_->uniforms.end() && found->second == Values::Value(value)) return;
    changeable().uniforms.insert_or_assign(std::string(uniform), value);
}

void Program::set(std::string_view uniform, int value) { put(uniform, value); }
void Program::set(std::string_view uniform, float value) { put(uniform, Values::Numbers{1, {value}}); }
void Program::set(std::string_view uniform, Vec2 value) {
    put(uniform, Values::Numbers{2, {value.x, value.y}});
}
void Program::set(std::string_view uniform, Color value) { put(uniform, numbers(std::span(&value, 1))); }
void Program::set(std::string_view uniform, std::span<const Color> values) { put(uniform, numbers(values)); }
// The stored shared_ptr keeps the texture's data alive while recorded calls need it.
void Program::set(std::string_view uniform, const Texture& texture) { put(uniform, texture.data()); }

}

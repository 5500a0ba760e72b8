#pragma once

#include "engine/base/hash.hpp"
#include "engine/records/binary.hpp"

#include <fmt/format.h>

#include <map>
#include <typeindex>

namespace qf {

// Identifies the binary format of records by a number that is the same on every machine. It changes with the
// name, order, type and limits of every field.
class SchemaHash {
public:
    template <class T>
    void add() {
        T value{};
        add(value);
    }
    std::uint32_t number() const { return hash32(said_); }

    template <class T, class... Limits>
    void operator()(std::string_view key, T& value, const Limits&... limits) {
        say(key);
        (limit(limits), ...);
        add(value);
        // Some records only describe their entries if the list isn't empty.
        if constexpr (requires { value.emplace_back(); })
            if (value.empty()) value.emplace_back();
    }
    void rest(auto&) {}

private:
    template <class T>
    void add(T& value) {
        using namespace binary_values;
        if constexpr (Record<T> || Spread<T>) {
            const auto [known, is_new] = records_.try_emplace(typeid(T), records_.size());
            say(fmt::format("record {}", known->second));
            if (!is_new) return;
            if constexpr (Record<T>)
                T::fields(*this, value);
            else
                T::fields_at({}, *this, value);
            say("end");
        } else if constexpr (is_copy_on_write<T>) {
            add(value.edit());
        } else if constexpr (std::same_as<T, Vec2>) {
            say("place");
        } else if constexpr (std::same_as<T, Color>) {
            say("colour");
        } else if constexpr (std::same_as<T, bool>) {
            say("yes or no");
        } else if constexpr (std::is_enum_v<T>) {
            for (std::string_view word : words<T>) say(word);
        } else if constexpr (std::floating_point<T>) {
            say(fmt::format("number of {} bytes", sizeof value));
        } else if constexpr (std::integral<T>) {
            // The type's size doesn't matter: each value takes as many bytes as it needs.
            say(std::unsigned_integral<T> ? "count" : "whole");
        } else if constexpr (std::same_as<T, std::string>) {
            say("text");
        } else if constexpr (requires { value.has_value(); }) {
            say("perhaps");
            add<typename T::value_type>();
        } else if constexpr (is_variant<T>) {
            add_each(std::type_identity<T>());
        } else if constexpr (requires { value.first; }) {
            add(value.first);
            add(value.second);
        } else if constexpr (requires { typename T::mapped_type; }) {
            say("map");
            add<typename T::key_type>();
            add<typename T::mapped_type>();
        } else {
            say(is_fixed_list<T> ? fmt::format("{}", value.size()) : "list");
            add<typename T::value_type>();
        }
    }
    template <class... Held>
    void add_each(std::type_identity<std::variant<Held...>>) {
        say("one of");
        (add<Held>(), ...);
        say("end");
    }

    void say(std::string_view word) { (said_ += word) += '\n'; }
    void limit(AtMost most) { say(fmt::format("at most {}", most.count)); }
    void limit(Between range) { say(fmt::format("{} to {}", range.lowest, range.highest)); }
    void limit(InSteps steps) { say(fmt::format("in steps of {}", steps.step)); }
    template <class... Limits>
    void limit(const Each<Limits...>& each) {
        std::apply([this](const auto&... limits) { (limit(limits), ...); }, each.limits);
    }

    std::string said_;
    std::map<std::type_index, std::size_t> records_;  // records already described, by order
};

}

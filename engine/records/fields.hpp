#pragma once

#include "engine/base/utf8.hpp"
#include "engine/records/lists.hpp"

#include <algorithm>
#include <array>
#include <cmath>
#include <concepts>
#include <limits>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <vector>

// A record lists its fields once, and everything that saves, loads or sends it uses that list:
//
//     struct WaypointPin {
//         float x = 0, y = 0;  std::string name;
//         static void fields(auto& field, auto& pin) {
//             field("x", pin.x);
//             field("y", pin.y);
//             field("name", pin.name, at_most(24));
//         }
//     };
//
// Reading never throws and never trusts its input: fields that are missing or of the wrong type keep their
// default, and limits apply.
namespace qf {

// --- limits, given after a field ---

struct AtMost {  // characters of a text, or entries of a list
    std::size_t count;
};
constexpr AtMost at_most(std::size_t count) { return {count}; }

struct Between {
    double lowest, highest;
};
constexpr Between between(double lowest, double highest) { return {lowest, highest}; }
constexpr Between at_least(double lowest) { return {lowest, std::numeric_limits<double>::max()}; }

struct InSteps {  // the precision of a number sent to peers; files keep it exactly
    double step;
};
constexpr InSteps in_steps(double step) { return {step}; }

template <class... Limits>
struct Each {  // limits for the entries of a list or map
    std::tuple<Limits...> limits;
};
template <class... Limits>
constexpr Each<Limits...> each(Limits... limits) {
    return {{limits...}};
}

// --- words for enums ---

// The words that files use for an enum's values, in order. WORDS defines them together with the enum.
template <class Enum>
inline constexpr std::array<std::string_view, 0> words{};

template <class Enum>
constexpr std::string_view word_of(Enum value) {
    auto index = static_cast<std::size_t>(value);
    return index < words<Enum>.size() ? words<Enum>[index] : std::string_view();
}

template <class Enum>
constexpr std::optional<Enum> from_word(std::string_view word) {
    for (std::size_t i = 0; i < words<Enum>.size(); ++i)
        if (words<Enum>[i] == word) return static_cast<Enum>(i);
    return std::nullopt;
}

// --- kinds of fields ---

// Keys that a record doesn't know, with their values as JSON text. To preserve them, a record ends its list
// with field.rest(record.unknown).
using UnknownKeys = std::map<std::string, std::string>;

struct AnyField {
    template <class... Args>
    void operator()(std::string_view, Args&&...) {}
    void rest(auto&) {}
};

template <class T>
concept Record = requires(AnyField& field, T& record) { T::fields(field, record); };

// A value stored under several keys of its record, such as a text and its translation.
template <class T>
concept Spread = requires(AnyField& field, T& value) { T::fields_at(std::string_view(), field, value); };

template <class T>
concept Number = std::is_arithmetic_v<T> && !std::same_as<T, bool>;

// A small value that files store as text, so that it can also be a key: a cell as "3,-7".
template <class T>
concept AsText = requires(const T& value, std::string_view text) {
    { value.text() } -> std::same_as<std::string>;
    { T::from_text(text) } -> std::same_as<std::optional<T>>;
};

// The nearest number that T can hold; integers drop the fraction.
template <Number T>
constexpr T saturated(double value) {
    if constexpr (std::floating_point<T>) {
        constexpr double limit = std::numeric_limits<T>::max();
        return static_cast<T>(std::clamp(value, -limit, limit));
    } else {
        if (value <= static_cast<double>(std::numeric_limits<T>::min())) return std::numeric_limits<T>::min();
        if (value >= static_cast<double>(std::numeric_limits<T>::max())) return std::numeric_limits<T>::max();
        return static_cast<T>(value);
    }
}

template <class T>
void apply_limit(T& value, AtMost limit) {
    if constexpr (std::same_as<T, std::string>)
        value.resize(utf8::first(value, limit.count).size());
    else if (value.size() > limit.count)
        value.erase(std::next(value.begin(), static_cast<std::ptrdiff_t>(limit.count)), value.end());
}

template <Number T>
void apply_limit(T& value, Between limit) {
    if (static_cast<double>(value) < limit.lowest) value = saturated<T>(limit.lowest);
    if (static_cast<double>(value) > limit.highest) value = saturated<T>(limit.highest);
}

template <class T, class Limit>
void apply_limit(std::optional<T>& value, Limit limit) {
    if (value) apply_limit(*value, limit);
}

template <class T>
void apply_limit(T&, InSteps) {}
template <class T>
void apply_limit(std::optional<T>&, InSteps) {}

template <class List, class... Limits>
void apply_limit(List& list, const Each<Limits...>& each) {
    for (auto& entry : list) {
        auto& value = [&]() -> auto& {
            if constexpr (requires { entry.second; })
                return entry.second;
            else
                return entry;
        }();
        std::apply([&](const auto&... limits) { (apply_limit(value, limits), ...); }, each.limits);
    }
}

}

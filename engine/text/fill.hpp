#pragma once

#include <array>
#include <concepts>
#include <span>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace qf {

// Fills the placeholders of a text: %s accepts anything, %d an integer, %f and %.2f a number, optionally with
// "+", "0" and a width; %% is a percent sign. The result doesn't depend on the locale. A placeholder without
// a value is left as it is; a value of the wrong type is written in its own format.
using FillValue = std::variant<std::int64_t, double, std::string_view>;
std::string fill_values(std::string_view text, std::span<const FillValue> values, char decimal_mark = '.');

template <class T>
FillValue fill_value(const T& value) {
    if constexpr (std::integral<T>)
        return static_cast<std::int64_t>(value);
    else if constexpr (std::floating_point<T>)
        return static_cast<double>(value);
    else
        return std::string_view(value);
}

template <class... Args>
std::string fill(std::string_view text, const Args&... args) {
    std::array<FillValue, sizeof...(Args)> values{fill_value(args)...};
    return fill_values(text, values);
}

// A number with at most two decimals and no trailing zeros: 3, 2.5, 1.25.
std::string short_number(double number);

// The placeholders of a text in order, such as "%s%d": a text and its translation must have the same ones.
std::string placeholders(std::string_view text);

}

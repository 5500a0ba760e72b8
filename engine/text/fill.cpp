#include "engine/text/fill.hpp"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

namespace qf {

namespace {

struct Placeholder {
    bool plus = false, zeros = false, left = false;
    int width = 0, precision = -1;
    char kind = 0;  // s, d, f or %; 0 if this isn't a placeholder
    std::size_t length = 0;
};

int read_number(std::string_view text, std::size_t& at) {
    int number = 0;
    for (; at < text.size() && text[at] >= '0' && text[at] <= '9'; ++at)
        number = std::min(number * 10 + text[at] - '0', 99);
    return number;
}

Placeholder placeholder_at(std::string_view text) {  // `text` starts with '%'
    Placeholder found;
    std::size_t at = 1;
    for (; at < text.size(); ++at) {
        if (text[at] == '+')
            found.plus = true;
        else if (text[at] == '0')
            found.zeros = true;
        else if (text[at] == '-')
            found.left = true;
        else
            break;
    }
    found.width = read_number(text, at);
    if (at < text.size() && text[at] == '.') found.precision = read_number(text, ++at);
    if (at >= text.size() || std::string_view("sdf%").find(text[at]) == std::string_view::npos) return {};
    found.kind = text[at];
    found.length = at + 1;
    return found;
}

std::string digits(const Placeholder& how, const FillValue& value) {
    double number = 0;
    if (auto whole = std::get_if<std::int64_t>(&value)) {
        if (how.kind != 'f') return fmt::format("{}", *whole);
        number = static_cast<double>(*whole);
    } else {
        number = std::get<double>(value);
    }
    if (how.kind == 'd') return fmt::format("{:.0f}", std::trunc(number));
    if (how.kind == 's') return fmt::format("{}", number);
    // Halves are rounded away from zero, as players expect, not to even.
    int places = how.precision < 0 ? 6 : how.precision;
    double scale = std::pow(10.0, places);
    double rounded = std::abs(number) < 1e15 / scale ? std::round(number * scale) / scale : number;
    return fmt::format("{:.{}f}", rounded == 0 ? 0.0 : rounded, places);
}

std::string written(const Placeholder& how, const FillValue& value, char decimal_mark) {
    std::string text;
    if (auto words = std::get_if<std::string_view>(&value)) {
        text = *words;
    } else {
        text = digits(how, value);
        std::ranges::replace(text, '.', decimal_mark);
        if (how.plus && text.front() != '-') text.insert(text.begin(), '+');
        if (how.zeros && !how.left) {
            std::size_t sign = text.front() == '-' || text.front() == '+' ? 1 : 0;
            if (text.size() < static_cast<std::size_t>(how.width))
                text.insert(sign, static_cast<std::size_t>(how.width) - text.size(), '0');
        }
    }
    if (text.size() < static_cast<std::size_t>(how.width)) {
        std::size_t missing = static_cast<std::size_t>(how.width) - text.size();
        text.insert(how.left ? text.size() : 0, missing, ' ');
    }
    return text;
}

}

std::string fill_values(std::string_view text, std::span<const FillValue> values, char decimal_mark) {
    std::string filled;
    std::size_t next = 0;
    while (!text.empty()) {
        std::size_t plain = std::min(text.find('%'), text.size());
        filled += text.substr(0, plain);
        text.remove_prefix(plain);
        if (text.empty()) break;

        Placeholder found = placeholder_at(text);
        std::size_t length = std::max<std::size_t>(found.length, 1);
        if (found.kind == '%')
            filled += '%';
        else if (found.kind && next < values.size())
            filled += written(found, values[next++], decimal_mark);
        else
            filled += text.substr(0, length);
        text.remove_prefix(length);
    }
    return filled;
}

std::string short_number(double number) {
    std::string text = fill("%.2f", number);
    text.erase(text.find_last_not_of('0') + 1);
    if (text.ends_with('.')) text.pop_back();
    return text;
}

std::string placeholders(std::string_view text) {
    std::string all;
    for (std::size_t at = text.find('%'); at != std::string_view::npos; at = text.find('%', at)) {
        Placeholder found = placeholder_at(text.substr(at));
        if (found.kind && found.kind != '%') all += {'%', found.kind};
        at += std::max<std::size_t>(found.length, 1);
    }
    return all;
}

}

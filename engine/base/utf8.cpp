#include "engine/base/utf8.hpp"

#include <utf8proc.h>

#include <algorithm>

namespace qf::utf8 {

char32_t next(std::string_view& text) {
    utf8proc_int32_t character = 0;
    auto bytes = reinterpret_cast<const utf8proc_uint8_t*>(text.data());
    auto taken = utf8proc_iterate(bytes, static_cast<utf8proc_ssize_t>(text.size()), &character);
    if (taken <= 0) {
        text.remove_prefix(1);
        return 0xfffd;
    }
    text.remove_prefix(static_cast<std::size_t>(taken));
    return static_cast<char32_t>(character);
}

void append(std::string& text, char32_t character) {
    utf8proc_uint8_t bytes[4];
    auto count = utf8proc_encode_char(static_cast<utf8proc_int32_t>(character), bytes);
    text.append(reinterpret_cast<const char*>(bytes), static_cast<std::size_t>(count));
}

std::size_t length(std::string_view text) {
    std::size_t count = 0;
    for (; !text.empty(); ++count) next(text);
    return count;
}

std::string_view first(std::string_view text, std::size_t characters) {
    std::string_view rest = text;
    while (!rest.empty() && characters-- > 0) next(rest);
    return text.substr(0, text.size() - rest.size());
}

std::string_view trimmed(std::string_view text) {
    auto blank = [](char c) { return static_cast<unsigned char>(c) <= 32; };
    while (!text.empty() && blank(text.front())) text.remove_prefix(1);
    while (!text.empty() && blank(text.back())) text.remove_suffix(1);
    return text;
}

static std::string changed(std::string_view text, utf8proc_int32_t (*change)(utf8proc_int32_t)) {
    std::string changed;
    while (!text.empty())
        append(changed, static_cast<char32_t>(change(static_cast<utf8proc_int32_t>(next(text)))));
    return changed;
}

std::string lower(std::string_view text) { return changed(text, utf8proc_tolower); }
std::string upper(std::string_view text) { return changed(text, utf8proc_toupper); }
std::string printable(std::string_view text) {
    return changed(text, [](utf8proc_int32_t character) {
        return utf8proc_category(character) == UTF8PROC_CATEGORY_CC ? 0xfffd : character;
    });
}

// Each number is preceded by its count of digits, so that numbers sort by value.
std::string sort_key(std::string_view text) {
    constexpr std::string_view digits = "0123456789";
    const std::string lowered = lower(text);
    std::string key;
    for (std::size_t at = 0; at < lowered.size();) {
        if (digits.find(lowered[at]) == digits.npos) {
            key += lowered[at++];
            continue;
        }
        const std::size_t end = std::min(lowered.find_first_not_of(digits, at), lowered.size());
        at = std::min(lowered.find_first_not_of('0', at), end);
        key += static_cast<char>('0' + std::min<std::size_t>(end - at, 9));
        key.append(lowered, at, end - at);
        at = end;
    }
    return key;
}

std::string valid(std::string_view text) {
    const auto plain = std::ranges::find_if(text, [](char c) { return c & 128; }) - text.begin();
    std::string mended(text.substr(0, static_cast<std::size_t>(plain)));
    text.remove_prefix(mended.size());
    while (!text.empty()) append(mended, next(text));
    return mended;
}

}

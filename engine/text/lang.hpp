#pragma once

#include "engine/records/fields.hpp"
#include "engine/text/fill.hpp"

#include <concepts>
#include <string>
#include <string_view>
#include <vector>

namespace qf {

// A text that a content record holds in both languages, under "name" and "name_pt".
struct Bilingual {
    std::string en, pt;
    static void fields_at(std::string_view key, auto& field, auto& text) {
        field(key, text.en);
        field(std::string(key) + "_pt", text.pt);
    }
    bool operator==(const Bilingual&) const = default;
};

// What fills a placeholder of a text that others will read, each in their own language.
struct TextValue {
    Bilingual text;

    TextValue() = default;
    TextValue(Bilingual words) : text(std::move(words)) {}
    TextValue(std::integral auto number) : text{std::to_string(number), {}} {}
    FIELDS(text)
    bool operator==(const TextValue&) const = default;
};

// Everything the player reads, in English ("en") or Brazilian Portuguese ("pt"). The texts lie in
// content/text, each file with one subject: {"key": {"en": "...", "pt": "..."}}. The answers of `t` and
// `term` stay valid for good.
namespace lang {

std::string_view code();
void set_lang(std::string_view code);  // anything but "pt" is English
void change_lang();                    // to the other one

std::string_view t(std::string_view key);  // a missing key answers with itself
bool has(std::string_view key);
// What stands under the key "vocabulary.id"; else the id.
std::string_view term(std::string_view vocabulary, std::string_view id);
const std::string& pick(const Bilingual& text);  // English where Portuguese is missing
std::string decimal(double number);              // 2.5, in Portuguese 2,5
char decimal_mark();

// A text that players read, its numbers written as in their language.
template <class... Args>
std::string fill(std::string_view text, const Args&... args) {
    std::array<FillValue, sizeof...(Args)> values{fill_value(args)...};
    return fill_values(text, values, decimal_mark());
}

// The text of a key with its placeholders filled: "%s", "%d", "%.1f", "%%".
template <class... Args>
std::string t(std::string_view key, const Args&... args) requires(sizeof...(Args) > 0) {
    return lang::fill(t(key), args...);
}
std::string t(std::string_view key, const std::vector<TextValue>& with);
// The same in both languages: for names that others read, or that records keep.
Bilingual both(std::string_view key, const std::vector<TextValue>& with = {});
Bilingual in_capitals(const Bilingual& text);
Bilingual in_a_sentence(Bilingual name);  // whose article is small there: "the Deaf Sexton"

}

}

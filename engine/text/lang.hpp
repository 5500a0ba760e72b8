#pragma once

#include "engine/records/fields.hpp"
#include "engine/text/fill.hpp"

#include <concepts>
#include <string>
#include <string_view>
#include <vector>

namespace qf {

// A text that content records have in both languages, as "name" and "name_pt".
struct Bilingual {
    std::string en, pt;
    static void fields_at(std::string_view key, auto& field, auto& text) {
        field(key, text.en);
        field(std::string(key) + "_pt", text.pt);
    }
    bool operator==(const Bilingual&) const = default;
};

// A value for a placeholder in a text that several players read, each in their own language.
struct TextValue {
    Bilingual text;

    TextValue() = default;
    TextValue(Bilingual words) : text(std::move(words)) {}
    TextValue(std::integral auto number) : text{std::to_string(number), {}} {}
    FIELDS(text)
    bool operator==(const TextValue&) const = default;
};

// Everything players read, in English ("en") or Brazilian Portuguese ("pt"). The texts are in content/text,
// one file per subject: {"key": {"en": "...", "pt": "..."}}. The results of `t` and `term` stay valid
// forever.
namespace lang {

std::string_view code();
void set_lang(std::string_view code);  // anything but "pt" means English
void change_lang();                    // switches to the other one

std::string_view t(std::string_view key);  // returns the key itself if it is missing
bool has(std::string_view key);
std::vector<std::string> missing_texts();  // all keys without a text that were asked for so far
// The text of the key "vocabulary.id", or the id if there is none.
std::string_view term(std::string_view vocabulary, std::string_view id);
const std::string& pick(const Bilingual& text);  // English if there is no Portuguese text
std::string decimal(double number);              // 2.5, or 2,5 in Portuguese
char decimal_mark();

// Fills a text for players, with numbers written as in their language.
template <class... Args>
std::string fill(std::string_view text, const Args&... args) {
    std::array<FillValue, sizeof...(Args)> values{fill_value(args)...};
    return fill_values(text, values, decimal_mark());
}

// The text of a key with its placeholders filled: "%s", "%d", "%.1f", "%%".
template <class... Args>
std::string t(std::string_view key, const Args&... args)
    requires(sizeof...(Args) > 0)
{
    return lang::fill(t(key), args...);
}
std::string t(std::string_view key, const std::vector<TextValue>& with);
// The text in both languages: for names that other players read or that records store.
Bilingual both(std::string_view key, const std::vector<TextValue>& with = {});
Bilingual in_capitals(const Bilingual& text);
// With a lower-case article, as within a sentence: "the Deaf Sexton".
Bilingual in_a_sentence(Bilingual name);

}

}

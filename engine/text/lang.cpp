#include "engine/text/lang.hpp"

#include "engine/base/log.hpp"
#include "engine/base/text_map.hpp"
#include "engine/base/utf8.hpp"
#include "engine/files/json_file.hpp"

#include <algorithm>
#include <atomic>
#include <mutex>
#include <set>

namespace qf::lang {

namespace {

struct Text {
    std::string en, pt;
    FIELDS(en, pt)
};

using Catalogue = TextMap<Text>;

Catalogue load() {
    Catalogue all;
    std::error_code error;
    for (const auto& file : std::filesystem::directory_iterator(files::content("text"), error)) {
        JsonDocument document = read_json_or_exit(file.path());
        for (auto [key, value] : document.root()) read_json(value, all[std::string(key)]);
    }
    if (error) log::error(files::content("text").string() + ": " + error.message());
    return all;
}

const Catalogue& catalogue() {
    static const Catalogue texts = load();
    return texts;
}

std::atomic<bool> portuguese = false;

const Text* find(std::string_view key) {
    auto found = catalogue().find(key);
    return found == catalogue().end() ? nullptr : &found->second;
}

std::mutex missing_guard;
std::set<std::string, std::less<>> missing;  // never shrinks, since callers keep views of its keys

// Notes a missing key, and returns a permanent copy, since the caller's may be temporary.
std::string_view lasting(std::string_view key) {
    std::lock_guard lock(missing_guard);
    auto known = missing.find(key);
    return known != missing.end() ? *known : *missing.emplace(key).first;
}

std::string_view in_language(const Text& text) { return portuguese && !text.pt.empty() ? text.pt : text.en; }

}

std::string_view code() { return portuguese ? "pt" : "en"; }
void set_lang(std::string_view code) { portuguese = code == "pt"; }
void change_lang() { portuguese = !portuguese; }

std::string_view t(std::string_view key) {
    const Text* text = find(key);
    return text ? in_language(*text) : lasting(key);
}

bool has(std::string_view key) { return find(key) != nullptr; }

std::vector<std::string> missing_texts() {
    std::lock_guard lock(missing_guard);
    return {missing.begin(), missing.end()};
}

std::string_view term(std::string_view vocabulary, std::string_view id) {
    const Text* text = find(std::string(vocabulary) + "." + std::string(id));
    return text ? in_language(*text) : lasting(id);
}

const std::string& pick(const Bilingual& text) { return portuguese && !text.pt.empty() ? text.pt : text.en; }

std::string t(std::string_view key, const std::vector<TextValue>& with) {
    std::vector<FillValue> values;
    for (const TextValue& value : with) values.push_back(fill_value(pick(value.text)));
    return fill_values(t(key), values);
}

Bilingual both(std::string_view key, const std::vector<TextValue>& with) {
    const Text* text = find(key);
    std::vector<FillValue> en, pt;
    for (const TextValue& value : with) {
        en.push_back(fill_value(value.text.en));
        pt.push_back(fill_value(value.text.pt.empty() ? value.text.en : value.text.pt));
    }
    if (!text) return {std::string(lasting(key)), {}};
    return {fill_values(text->en, en), fill_values(text->pt, pt)};
}

Bilingual in_capitals(const Bilingual& text) { return {utf8::upper(text.en), utf8::upper(text.pt)}; }

Bilingual in_a_sentence(Bilingual name) {
    if (name.en.starts_with("The ")) name.en.front() = 't';
    for (std::string_view article : {"O ", "A ", "Os ", "As "})
        if (name.pt.starts_with(article)) name.pt.front() = article.front() == 'O' ? 'o' : 'a';
    return name;
}

char decimal_mark() { return portuguese ? ',' : '.'; }

std::string decimal(double number) {
    std::string text = short_number(number);
    std::ranges::replace(text, '.', decimal_mark());
    return text;
}

}

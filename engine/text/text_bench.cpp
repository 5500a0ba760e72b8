#include "engine/bench/bench.hpp"
#include "engine/files/files.hpp"
#include "engine/records/json.hpp"
#include "engine/text/fill.hpp"

#include <map>

namespace qf {

// Checks that every text exists once, in both languages, with the same placeholders.
static void check_texts(const bench::Report& report) {
    std::map<std::string, std::string, std::less<>> file_of;
    for (const auto& entry : std::filesystem::directory_iterator(files::content("text"))) {
        std::string file = "text/" + entry.path().filename().string();
        JsonDocument document = JsonDocument::parse(files::read(entry.path()).value_or(""));
        if (!document.root()) report(file, "", document.error());
        for (auto [key, text] : document.root()) {
            auto [first, fresh] = file_of.emplace(key, file);
            if (!fresh) report(file, key, "is also in " + first->second);
            auto en = text["en"].text(), pt = text["pt"].text();
            if (!en || en->empty()) report(file, key, "has no English text");
            if (!pt || pt->empty()) report(file, key, "has no Portuguese text");
            if (en && pt && placeholders(*en) != placeholders(*pt))
                report(file, key, "has different placeholders in English and Portuguese");
        }
    }
}

static const bench::Check texts{"texts", check_texts};

}

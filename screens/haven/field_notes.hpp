#pragma once

#include "engine/text/lang.hpp"

#include <vector>

namespace qf {

// Where the game's creatures come from, as the codex tells it: bestiary_collections.json.
struct FieldNotes {
    struct Source {  // a web page with more information
        std::string name, url;
        FIELDS(name, url)
    };
    struct Specimen {
        Bilingual name, specimen, fiction, history;
        std::vector<Source> sources;
        FIELDS(name, specimen, fiction, history, sources)
    };
    Bilingual title;
    std::vector<Specimen> collections, references;
    FIELDS(title, collections, references)
};

}

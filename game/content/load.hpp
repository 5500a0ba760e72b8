#pragma once

#include "engine/files/json_file.hpp"

#include <string>

namespace qf {

// Reads content/data/NAME.json. Each room keeps its own tables, read on first use and never changed:
//
//     const ItemTables& item_tables() {
//         static const ItemTables tables = load_content<ItemTables>("items");
//         return tables;
//     }
template <class T>
T load_content(std::string_view name) {
    T tables{};
    JsonDocument document = read_json_or_exit(files::content("data/" + std::string(name) + ".json"));
    read_json(document.root(), tables);
    return tables;
}

}

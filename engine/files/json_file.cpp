#include "engine/files/json_file.hpp"

#include "engine/base/log.hpp"

namespace qf {

JsonDocument read_json_file(const files::Path& path) {
    auto text = files::read(path);
    JsonDocument document = JsonDocument::parse(text.value_or(""));
    if (!document.root())
        log::error(path.string() + ": " + (text ? document.error() : "missing or unreadable"));
    return document;
}

}

/*
 * Reads JSON files, with a document without a root standing for failure. The strict variant builds
 * on the lenient one, so the log already holds the reason when the program ends.
 */
#include "engine/files/json_file.hpp"

#include "engine/base/log.hpp"

namespace qf {

JsonDocument read_json_file(const files::Path& path) {
    auto text = files::read(path);
    // A file that couldn't be read is parsed as empty text and also ends up without a root.
    JsonDocument document = JsonDocument::parse(text.value_or(""));
    if (!document.root())
        log::error(path.string() + ": " + (text ? document.error() : "missing or unreadable"));
    return document;
}

JsonDocument read_json_or_exit(const files::Path& path) {
    JsonDocument document = read_json_file(path);
    if (!document.root())
        log::fatal(
            "Quillfane can't read one of its own files, and ends before hunters lose what it holds.\n"
            "O Quillfane não conseguiu ler um dos próprios arquivos e vai fechar, para nada se perder.\n\n" +
            path.string());
    return document;
}

}

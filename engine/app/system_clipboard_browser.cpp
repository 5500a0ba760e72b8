#include "engine/app/system_clipboard.hpp"

#include <emscripten.h>

EM_JS(void, page_copy, (const char* text), { Module.copy(UTF8ToString(text)); })

namespace qf {

// The page enters pasted text as if it was typed (program.js), so Ctrl+V itself has nothing to insert.
clipboard::System system_clipboard() {
    return {[] { return std::string(); }, [](const std::string& copied) { page_copy(copied.c_str()); }};
}

}

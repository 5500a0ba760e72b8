/*
 * Passes both questions on to functions of the page's Module object, which must be there before
 * the first call; answers return as 1 or 0.
 */
#include "engine/files/fetched.hpp"

#include <emscripten.h>

// Answered by the page's program.js.
EM_JS(int, file_is_here, (const char* path), { return Module.fileIsHere(UTF8ToString(path)) ? 1 : 0; });
EM_JS(int, files_are_kept, (), { return Module.filesAreKept() ? 1 : 0; });

namespace qf::files {

bool is_fetched(const Path& path) { return file_is_here(path.c_str()) != 0; }
bool are_persistent() { return files_are_kept() != 0; }

}

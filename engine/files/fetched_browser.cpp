#include "engine/files/fetched.hpp"

#include <emscripten.h>

// The page does it: program.js.
EM_JS(int, file_is_here, (const char* path), { return Module.fileIsHere(UTF8ToString(path)) ? 1 : 0; });
EM_JS(int, files_are_kept, (), { return Module.filesAreKept() ? 1 : 0; });

namespace qf::files {

bool is_here(const Path& path) { return file_is_here(path.c_str()) != 0; }
bool outlast_the_program() { return files_are_kept() != 0; }

}

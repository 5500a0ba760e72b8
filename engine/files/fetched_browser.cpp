#include "engine/files/fetched.hpp"

#include <emscripten.h>

// The page does it: program.js.
EM_JS(int, file_is_here, (const char* path), { return Module.fileIsHere(UTF8ToString(path)) ? 1 : 0; });

namespace qf::files {

bool is_here(const Path& path) { return file_is_here(path.c_str()) != 0; }

}

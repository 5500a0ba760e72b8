#pragma once

#include <string>

namespace qf::paint {

// Returns the fingerprint of a source or a folder, including all sources of the painter that it uses.
std::string source_fingerprint(const std::string& path);

// Returns true if a source whose fingerprint was requested is newer than this program, which would then put
// wrong pictures into the cache.
bool is_outdated();

}

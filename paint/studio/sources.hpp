#pragma once

#include <string>

namespace qf::paint {

// The fingerprint of a source or a folder, and of every source of the painter that it uses.
std::string source_fingerprint(const std::string& path);

// Whether a source that was asked about changed after this
// program was built. It would put wrong pictures into the cache.
bool is_outdated();

}

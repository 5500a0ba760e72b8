#pragma once

#include <string>
#include <string_view>

namespace qf::paint {

// A short name for any bytes: the same bytes, the same name.
std::string fingerprint(std::string_view bytes);

// The fingerprint of a source or a folder below paint/ and of every source of the painter that it uses.
std::string source_fingerprint(const std::string& path);

// Whether a source that was asked about changed after this
// program was built. It would put wrong pictures into the cache.
bool older_than_sources();

}

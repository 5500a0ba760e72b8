#pragma once

#include "paint/toolbox/painting.hpp"

namespace qf::paint {

// The normal of level ground, as pictures store it.
inline const Color level_ground{128 / 255.0f, 128 / 255.0f, 1, 0};

inline Picture flat(Image colors) {
    Image normals(colors.width(), colors.height(), level_ground);
    return {"", std::move(colors), std::move(normals)};
}

}

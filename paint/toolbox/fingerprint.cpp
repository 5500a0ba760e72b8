/*
 * Hashes bytes with libsodium's generic hash into 32 hex digits, and identifies a picture by its
 * width followed by the hashes of its two layers.
 */
#include "paint/toolbox/fingerprint.hpp"

#include <sodium.h>

namespace qf::paint {

std::string fingerprint(std::string_view bytes) {
    constexpr std::size_t size = 16;
    unsigned char hash[size];
    crypto_generichash(hash, size, reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size(),
                       nullptr, 0);
    // Two digits per byte, plus the terminating zero that sodium_bin2hex writes and pop_back
    // drops.
    std::string text(size * 2 + 1, 0);
    sodium_bin2hex(text.data(), text.size(), hash, size);
    text.pop_back();
    return text;
}

std::string fingerprint(const Picture& picture) {
    // The hashes see a flat run of pixels, so the width tells 2 x 8 pixels from 4 x 4.
    std::string name = std::to_string(picture.colors.width());
    for (const Image* layer : {&picture.colors, &picture.normals}) {
        const auto& pixels = layer->pixels();
        name += fingerprint({reinterpret_cast<const char*>(pixels.data()), pixels.size() * sizeof pixels[0]});
    }
    return name;
}

}

/*
 * Hashes the bytes with libsodium and writes each byte of the digest as two lower-case digits, so
 * that 10 becomes "0a".
 */
#include "engine/files/digest.hpp"

#include <fmt/format.h>
#include <sodium.h>

#include <array>

namespace qf {

std::string sha256(std::string_view bytes) {
    std::array<unsigned char, crypto_hash_sha256_BYTES> digest;
    crypto_hash_sha256(digest.data(), reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size());
    std::string hex;
    for (unsigned char byte : digest) hex += fmt::format("{:02x}", byte);
    return hex;
}

}

#pragma once

#include "game/packs/content_pack.hpp"

// What people do with packs. Each function returns an error message, or "".
namespace qf {

inline constexpr std::string_view approved = "approved", rejected = "rejected";

// Only packs that were built and have no faults can be approved. A rejection needs a reason.
std::string approve(const ContentPack& pack, const std::string& note);
std::string reject(const ContentPack& pack, const std::string& reason);

// Creates a pack with the records and pictures of another one, under its own ids.
std::string create(const ContentPack& from, const ContentPack& pack, const std::string& title);

// Returns a file of `from` as `create` copies it to a new pack: with the ids of that pack.
std::optional<std::string> drafted(const ContentPack& from, std::string_view file, std::string_view name);

}

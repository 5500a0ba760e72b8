#pragma once

#include "game/packs/content_pack.hpp"

// What people do to packs. Each answers with what went wrong, or with nothing.
namespace qf {

inline constexpr std::string_view approved = "approved", rejected = "rejected";

// Only what was built and has no fault can be approved; a rejection needs a reason.
std::string approve(const ContentPack& pack, const std::string& note);
std::string reject(const ContentPack& pack, const std::string& reason);

// A new pack with the records and pictures of another, under its own ids.
std::string create(const ContentPack& from, const ContentPack& pack, const std::string& title);

// A file of a pack as another of that name would begin with it.
std::optional<std::string> drafted(const ContentPack& from, std::string_view file, std::string_view name);

}

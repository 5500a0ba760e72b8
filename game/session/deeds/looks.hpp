#pragma once

#include "game/session/session.hpp"

// What players change about the looks of their hunter, and about the marks shown where skills are aimed.
namespace qf::deeds {

const CosmeticRecord* grant_hunt_cosmetic(Session& session, std::string_view biome, bool legendary);
void toggle_cosmetic(Session& session, std::string_view id);
void set_wings_visible(Session& session, bool visible);
bool set_hunter_look(Session& session, const TrailLook& look, bool immediate = false);

// --- indicators ---

bool set_indicator_choice(Session& session, std::string_view skill, std::string_view choice);
void begin_guest_indicators(Session& session, std::string_view nickname);
void end_guest_indicators(Session& session);
void read_account_themes(Session& session, int status, std::string_view reply);  // of the web page

}

#pragma once

#include "engine/app/web_page.hpp"
#include "engine/base/arguments.hpp"
#include "game/coop/coop_game.hpp"

namespace qf {

// Returns the first screen of a program that runs in a browser, as the page's arguments say. Usually the page
// itself lets the player choose a hunter. Returns "" if that is needed and the page can't do it.
//
//     --lang-pt                          in Portuguese instead of English
//     --browser-server URL               the lobby, with the address of that host
//       --refuge NAME CLASS                joins their party at once, as this hunter
//       --hunter-look DYE CAPE             with this look
//     --browser-films                    the title's films
std::string browser_start(const Arguments& given, CoopGame& coop, WebPage& page);

}

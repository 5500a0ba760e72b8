#pragma once

#include "engine/app/web_page.hpp"
#include "engine/base/arguments.hpp"
#include "game/coop/coop_game.hpp"

namespace qf {

// The first screen of a program that runs in a browser, as the arguments that its page gave it say. Usually
// the page itself lets its player choose a hunter; "": it would have to, and can't.
//
//     --lang-pt                          in Portuguese, else in English
//     --browser-server URL               to the lobby of that host
//       --refuge NAME CLASS                and into their party at once, as this hunter
//       --hunter-look DYE CAPE             who looks like this
//     --browser-films                    to the title's films
std::string browser_start(const Arguments& given, CoopGame& coop, WebPage& page);

}

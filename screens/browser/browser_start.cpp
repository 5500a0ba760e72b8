#include "screens/browser/browser_start.hpp"

#include "engine/base/log.hpp"
#include "engine/base/utf8.hpp"
#include "engine/text/lang.hpp"

#include <algorithm>

namespace qf {

static void join_party(const Arguments& given, CoopGame& coop) {
    const std::vector<std::string> hunter = given.values("refuge"), look = given.values("hunter-look");
    if (hunter.size() < 2 || std::ranges::find(class_ids, hunter[1]) == class_ids.end()) return;
    RosterEntry me{.name = std::string(utf8::first(hunter[0], RosterEntry::max_name_length)),
                   .class_id = hunter[1]};
    if (look.size() >= 2) me.look = TrailLook::read(look[0], look[1]);
    coop.introduce(std::move(me));
    coop.browser_auto_join = true;
}

std::string browser_start(const Arguments& given, CoopGame& coop, WebPage& page) {
    lang::set_lang(given.has("lang-pt") ? "pt" : "en");
    const std::string opened = "quillfaneHunt.ready";
    if (const std::string server = given.option("browser-server"); !server.empty()) {
        coop.server_url = server;
        join_party(given, coop);
        page.call_when_drawn(opened);
        return "lobby";
    }
    if (given.has("browser-films")) {
        page.call_when_drawn(opened);
        return "films";
    }
    if (page.has("quillfaneHunt")) return "browser_hunt";
    log::error("Web Hunt requires its launch page.");
    return "";
}

}

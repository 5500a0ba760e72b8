#include "screens/browser/browser_start.hpp"

#include "engine/base/log.hpp"
#include "engine/base/utf8.hpp"
#include "engine/text/lang.hpp"

#include <algorithm>

namespace qf {

using Words = std::span<const std::string>;

// What follows a flag; empty where as many don't.
static Words after(Words arguments, std::string_view flag, std::size_t count) {
    const auto found = std::ranges::find(arguments, flag);
    const auto values =
        arguments.subspan(std::min<std::size_t>(found - arguments.begin() + 1, arguments.size()));
    return values.size() < count ? Words() : values.first(count);
}

static void join_party(Words arguments, CoopGame& net) {
    const Words hunter = after(arguments, "--refuge", 2);
    if (hunter.empty() || std::ranges::find(class_ids, hunter[1]) == class_ids.end()) return;
    RosterEntry me{.name = std::string(utf8::first(hunter[0], RosterEntry::longest_name)),
                   .class_id = hunter[1]};
    if (const Words look = after(arguments, "--hunter-look", 2); !look.empty())
        me.look = TrailLook::read(look[0], look[1]);
    net.introduce(std::move(me));
    net.browser_auto_join = true;
}

std::string browser_start(Words arguments, CoopGame& net, WebPage& page) {
    const auto has = [&](std::string_view flag) {
        return std::ranges::find(arguments, flag) != arguments.end();
    };
    lang::set_lang(has("--lang-pt") ? "pt" : "en");
    const std::string opened = "quillfaneHunt.ready";
    if (const Words server = after(arguments, "--browser-server", 1); !server.empty()) {
        net.server_url = server[0];
        join_party(arguments, net);
        page.call_when_drawn(opened);
        return "lobby";
    }
    if (has("--browser-films")) {
        page.call_when_drawn(opened);
        return "films";
    }
    if (page.has("quillfaneHunt")) return "browser_hunt";
    log::error("Web Hunt requires its launch page.");
    return "";
}

}

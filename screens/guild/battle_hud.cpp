#include "screens/guild/battle_hud.hpp"

#include "engine/text/lang.hpp"
#include "engine/ui/button.hpp"
#include "screens/guild/battle_hero.hpp"
#include "screens/panels/indicator_picker.hpp"
#include "view/kit/combat_hud.hpp"

namespace qf {

using namespace ui;
using namespace theme;
using lang::t;

namespace {

using Result = GuildBattle::Result;

constexpr Rect header{{6, 4}, {628, 54}}, orders{{6, 294}, {628, 61}};
constexpr Rect capture_bar{orders.pos + Vec2(7, 44), {188, 9}};

Anchor within(Rect plate, Vec2 at) { return Anchor::point({0, 0}, plate.pos + at); }

}

BattleHud::BattleHud(const ScreenNeeds& needs, std::function<void()> restart, std::function<void()> leave)
    : needs_(needs), restart_(std::move(restart)), leave_(std::move(leave)) {
    named("BattleHud");
    connections_.push_back(
        needs_.session.indicator_choice_changed.connect([this](std::string_view) { refresh(); }));
    connections_.push_back(needs_.session.indicator_themes_changed.connect([this] { refresh(); }));
    connections_.push_back(needs_.keys.labels_changed.connect([this] { refresh(); }));
}

void BattleHud::build() {
    add_header();
    add_orders();
    say(news_);
}

void BattleHud::add_header() {
    add<Label>(t("guild_title")).variation("Title").anchored(within(header, {7, 4}));
    add<Label>(t("guild_local")).color(dim).anchored(within(header, {7, 22}));
    counts_ = &add<Label>().named("Counts").color(lumen).anchored(within(header, {7, 37}));
    attachments_ = &add<Label>().named("Attachments").color(pale).anchored(within(header, {300, 37}));
    add<IndicatorPicker>(needs_.session, BattleHero::strike_id, BattleHero::tint)
        .exactly(184, 24)
        .anchored(within(header, {438, 4}));
}

void BattleHud::add_orders() {
    status_ = &add<Label>().named("Status").anchored(within(orders, {7, 4}));
    const std::string strike = needs_.keys.labels("attack");
    add<Label>(strike.empty() ? std::string(t("guild_controls_touch")) : t("guild_controls", strike))
        .color(pale)
        .anchored(within(orders, {7, 20}));
    auto add_button = [&](std::string_view name, std::string_view text, float x,
                          std::function<void()> press) -> Button& {
        return add<Button>(t(text))
            .named(name)
            .min_size(106, 22)
            .anchored(within(orders, {x, 34}))
            .on_press(std::move(press));
    };
    add_button("GuildRestart", "guild_restart", 398, restart_);
    add_button("GuildLeave", "guild_leave", 514, leave_).restyle(accent_button(lumen));
}

void BattleHud::tell(const News& news) {
    news_ = news;
    say(news);
}

void BattleHud::say(const News& news) {
    const GuildBattle::Snapshot& now = news.battle;
    counts_->text(t("guild_counts", now.allies, now.enemies, static_cast<int>(std::ceil(now.hp))));
    attachments_->text(t("guild_attachments", now.companions, now.mounts));
    switch (now.result) {
        case Result::open:
            status_->text(t("guild_goal", static_cast<int>(now.capture * 100))).color(gold);
            break;
        case Result::won: {
            std::string text(t("guild_won"));
            if (news.victories) text += " · " + t("guild_career_wins", *news.victories);
            status_->text(text).color(lumen);
            break;
        }
        case Result::lost: status_->text(t("guild_lost")).color(combat_hud::danger); break;
    }
}

void BattleHud::draw(Canvas& canvas, Rect) const {
    for (const Rect& plate : {header, orders}) combat_hud::draw_plate(canvas, plate);
    combat_hud::draw_channel(canvas, capture_bar);
    const bool slips = news_.battle.their_capture > news_.battle.capture;
    combat_hud::draw_gauge(canvas, capture_bar, slips ? news_.battle.their_capture : news_.battle.capture,
                           slips ? combat_hud::danger : brass_light);
}

}

#pragma once

#include "engine/ui/label.hpp"
#include "engine/ui/page.hpp"
#include "engine/ui/shapes.hpp"
#include "game/arena/guild_battle.hpp"
#include "screens/panels/panel_host.hpp"

namespace qf {

// The texts above and below the field: the state of both armies, what to do, and buttons to restart or leave.
class BattleHud : public ui::Page {
public:
    BattleHud(const ScreenNeeds& needs, std::function<void()> restart, std::function<void()> leave);

    struct News {
        GuildBattle::Snapshot battle;
        std::optional<int> victories;  // the hunter's total, once this victory has been saved
    };
    void tell(const News& news);

private:
    void build() override;
    void draw(Canvas& canvas, Rect at) const override;
    void add_header();
    void add_orders();
    void say(const News& news);

    const ScreenNeeds needs_;
    std::function<void()> restart_, leave_;
    News news_;
    ui::Handle<ui::Label> counts_, attachments_, status_;
    std::vector<Connection> connections_;
};

}

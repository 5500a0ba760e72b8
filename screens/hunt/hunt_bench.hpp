#pragma once

#include "engine/app/screen_maker.hpp"
#include "game/creatures/proto_creature.hpp"
#include "game/session/accounts.hpp"
#include "game/session/character_file.hpp"
#include "game/session/deeds/companions.hpp"
#include "game/session/deeds/looks.hpp"
#include "game/world/day_cycle.hpp"
#include "screens/hunt/hunt.hpp"

#include <fmt/format.h>

#include <algorithm>
#include <filesystem>
#include <thread>
#include <unordered_map>

// A hunt on the workbench, and who hunts there.
namespace qf {

inline const SaveListRow& last_played(const std::vector<SaveListRow>& saves) {
    return *std::ranges::max_element(saves, {}, [](const SaveListRow& save) {
        return std::filesystem::last_write_time(character_file::main_save(save.name));
    });
}

struct Player {
    Session session;
    KeyBindings keys;

    Player(Devices& devices, const bench::Arguments& given) : keys(devices.input.actions) {
        const auto saves = accounts::list_saves();
        if (!given.has("class") && !saves.empty()) {
            session.login(last_played(saves).name);
            return;
        }
        const std::string class_id = "core.class." + given.option("class", "reaver");
        const auto skills = class_tree(class_id).starter_loadout();
        const std::string name = saves.empty() ? "Hunter" : fmt::format("Hunter {}", saves.size() + 1);
        session.create_hunter(name, {class_id, {skills.begin(), skills.end()}, {}});
        if (given.has("mount")) deeds::grant_mount(session, HuntMounts::new_instance(given.option("mount")));
        const auto dye = from_word<HunterDye>(given.option("dye")).value_or(HunterDye::original);
        const auto cape = from_word<HunterCape>(given.option("cape")).value_or(HunterCape::none);
        deeds::set_hunter_look(session, {dye, cape});
    }

    HuntPlan plan(const bench::Arguments& given) {
        HuntPlan plan = HuntPlan::of(session);
        if (plan.resume.empty()) plan.seed = given.seed();
        return plan;
    }
};

// What blows cost the hunter and the creatures, as their health tells.
class DamageTally {
public:
    void step(const Stage& stage) {
        for (const Body* body : stage.hunters.all()) taken += lost_by(*body);
        for (const Body* body : stage.creatures.all()) dealt += lost_by(*body);
    }
    float dealt = 0, taken = 0;

private:
    float lost_by(const Body& body) {
        auto [known, _] = health_.try_emplace(body.id(), body.hp);
        return std::max(std::exchange(known->second, body.hp) - body.hp, 0.0f);
    }
    std::unordered_map<BodyId, float> health_;
};

struct HuntAlone : private Player, public HuntScreen {
    using Player::session;

    HuntAlone(Devices& devices, const bench::Arguments& given)
        : Player(devices, given), HuntScreen({devices, session, keys}, plan(given)) {
        while (!play() && !hunt().failed()) {
            frame_step({});
            std::this_thread::yield();
        }
        hunt().day_s = day_s_at_hour(given.number("hour", 12));
        for (int i = 0; i < static_cast<int>(given.number("foes", 1)); ++i) add_stalker(i);
        moment_ = given.option("moment");
    }

    void fixed_step(double real_seconds) override {
        constexpr std::uint64_t begins_at = 20;  // when it is being watched
        HuntScreen::fixed_step(real_seconds);
        tally_.step(hunt().stage());
        if (!moment_.empty() && hunt().stage().step_count == begins_at) live_through(moment_);
    }

    void live_through(const std::string& moment) {
        constexpr float form_s = 6;
        ProtoPlayer& hunter = hunt().player();
        if (moment == "level") return hunter.refresh_on_level_up();
        if (moment == "burial") return void(hunter.apply_burial());
        hunter.buffs.take_form(moment, form_s, {});
    }

    std::vector<std::string> state_lines() const override {
        auto lines = HuntScreen::state_lines();
        lines.push_back(fmt::format("dealt {:.0f}", tally_.dealt));
        lines.push_back(fmt::format("taken {:.0f}", tally_.taken));
        return lines;
    }

    ProtoCreature& add_foe(std::unique_ptr<ProtoCreature> foe, Vec2 beside_hunter) {
        foe->place = foe->pack_anchor = hunt().player().place + beside_hunter;
        return hunt().stage().add(std::move(foe));
    }

    void add_stalker(int number) {
        auto stalker = std::make_unique<ProtoCreature>();
        stalker->setup_archetype("stalker");
        add_foe(std::move(stalker), Vec2(95, 25 * number));
    }

private:
    DamageTally tally_;
    std::string moment_;
};

}

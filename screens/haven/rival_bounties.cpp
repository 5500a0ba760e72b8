#include "screens/haven/rival_bounties.hpp"

#include "engine/base/clock.hpp"
#include "engine/ui/button.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/scroll.hpp"
#include "engine/ui/shapes.hpp"
#include "game/bosses/rival_hunter.hpp"
#include "game/builds/build_catalog.hpp"
#include "game/career/biomes.hpp"
#include "game/career/rivals.hpp"
#include "game/companions/pet.hpp"
#include "game/hunter/dressing.hpp"
#include "game/items/item_tables.hpp"
#include "game/items/named_gear.hpp"
#include "screens/panels/skill_card.hpp"
#include "screens/panels/skill_icon.hpp"
#include "view/bodies/body_pictures.hpp"
#include "view/kit/icons.hpp"
#include "view/kit/theme.hpp"

#include <fmt/format.h>
#include <fmt/ranges.h>

namespace qf {

using namespace ui;
using namespace theme;
using lang::pick;
using lang::t;

namespace {

struct Prize {
    RewardKind kind = RewardKind::skill;
    const RewardSkillRecord* what = nullptr;
    const Reward* reward = nullptr;  // null for this week's technique
};

// In the order in which they are won.
std::vector<Prize> prizes_of(const RivalHuntEntry& rival) {
    std::vector<Prize> prizes;
    if (rival.projectile_reward) prizes.push_back({.what = &*rival.projectile_reward});
    if (const Reward* reward = rivals::rival_hunter_reward(rival.hunter))
        prizes.push_back({reward->kind, reward, reward});
    return prizes;
}

std::string name_of(const Prize& prize) {
    const ItemBase* base = prize.kind == RewardKind::item ? items::fixed_gear_base(prize.what->id) : nullptr;
    return base && lang::code() == "en" ? base->name.en : pick(prize.what->name);
}

std::string_view kind_key(RewardKind kind) {
    switch (kind) {
        case RewardKind::item: return "rival_board_reward_item";
        case RewardKind::pet: return "rival_board_reward_pet";
        case RewardKind::skill: return "rival_board_reward_skill";
        default: return "rival_board_reward_cosmetic";
    }
}

void add_picture(Control& prize_row, const Prize& prize) {
    constexpr float side = 26;
    auto& row = prize_row.add<Column>().min_size(side);
    auto add = [&](const Picture& picture, Color tint = {}) {
        row.add<TextureRect>(picture, TextureRect::Fit::whole).tint(tint).exactly(side, side);
    };
    if (prize.kind == RewardKind::skill) {
        row.add<SkillIcon>(reward_skills::skill_of(*prize.what));
    } else if (prize.kind == RewardKind::item) {
        add(sprites::item_icon(items::make_fixed_gear(prize.what->id, prize.what->name.pt, 1), side));
    } else if (prize.kind == RewardKind::pet) {
        const auto pet = rewards::make_reward_pet(*prize.reward);
        const SpriteLook portrait = pet ? Pet::portrait(*pet) : SpriteLook();
        add(picture_of(portrait.anim), portrait.tint);
    } else if (prize.reward->is_cosmetic()) {
        add(sprites::cosmetic_icon(rewards::cosmetic_of(*prize.reward), side));
    }
}

}

RivalBounties::RivalBounties(const Session& session, Page& page)
    : session_(session), page_(page), entries_(hunt_entries(load_weekly())) {
    if (!entries_.empty()) choose(0);
}

void RivalBounties::choose(std::size_t index) {
    chosen_ = index;
    const BuildDef* build = build_catalog().find(entries_[index].hunter);
    look_ = standing_hunter(build ? clothes_of(*build) : WornLook());
}

void RivalBounties::add_list(Control& rows) {
    if (entries_.empty()) rows.add<Label>(t("rival_board_empty")).wrapped().color(dim);
    auto& list = rows.add<Column>(3).named("RivalBountyList");
    for (std::size_t i = 0; i < entries_.size(); ++i)
        list.add<Button>(pick(entries_[i].name))
            .named(entries_[i].hunter)
            .restyle(socket_button(gold, i == chosen_))
            .choice("rivals", i == chosen_)
            .align_text(Align::left)
            .shortened()
            .tooltip(pick(entries_[i].name))
            .min_size(0, 24)
            .on_press([this, i] {
                choose(i);
                page_.refresh();
            });
}

// --- the card ---

void RivalBounties::add_card(Control& row) {
    if (entries_.empty()) return;
    constexpr float width = 316;
    auto& rows = row.add<Panel>()
                     .restyle([](Look& look) { look.box[State::normal] = chip_box(gold, 0.06f); })
                     .min_size(width)
                     .add<Scroll>()
                     .named("RivalBountyDetails")
                     .add<Column>(2);
    auto& person = rows.add<Row>(8);
    add_portrait(person);
    add_facts(person.add<Column>(3).wide());
    rows.add<Separator>();
    add_rewards(rows);
}

void RivalBounties::add_portrait(Control& row) {
    constexpr Vec2 size(84, 92), feet(42, 82);
    constexpr float enlarged = 2;
    row.add<Panel>()
        .variation("InsetPanel")
        .exactly(size.x, size.y)
        .add<Drawing>([this](Canvas& canvas, Rect at) {
            HunterLook look = look_;
            const double now = clock::seconds();
            look.body.anim.step(std::fmod(now, 60));
            canvas.rect({at.pos + Vec2(0, at.size.y - 14), {at.size.x, 14}}, Color(0x080f12, 0.5f));
            figure_.draw(canvas, look, at.pos + Vec2(at.size.x / 2, feet.y - 12), enlarged, {now});
        });
}

void RivalBounties::add_facts(Control& rows) {
    const RivalHuntEntry& rival = entries_[chosen_];
    rows.add<Label>(pick(rival.name)).variation("Title").wrapped().color(gold);
    if (!rival.style.en.empty()) rows.add<Label>(pick(rival.style)).wrapped();
    if (!rival.id.empty()) rows.add<Label>(t("rival_board_weekly")).wrapped().color(gold);
    rows.add<Label>(t("rival_board_regions", regions())).wrapped().color(dim);
    const int missing = rival.min_level - session_.level();
    rows.add<Label>(t("rival_board_level", rival.min_level)).wrapped().color(missing > 0 ? dim : lumen);
    if (missing > 0) rows.add<Label>(t("levels_missing", missing)).wrapped().color(gold);
}

// Rivals need open land, so nobody meets them behind a guarded gate.
std::string RivalBounties::regions() const {
    std::vector<std::string> names;
    for (const BiomeJournalRow& region :
         biomes::hunt_biome_journal(session_.hunter(), session_.logged_in())) {
        const auto& roamed = entries_[chosen_].biomes;
        if (region.biome->entrance() || std::ranges::find(roamed, region.biome->id) == roamed.end()) continue;
        const std::string& name = pick(region.biome->name);
        names.push_back(region.unlocked ? name : t("rival_board_region_locked", name));
    }
    return names.empty() ? std::string(t("rival_board_any_region"))
                         : fmt::format("{}", fmt::join(names, ", "));
}

void RivalBounties::add_rewards(Control& rows) {
    const RivalHuntEntry& rival = entries_[chosen_];
    const std::vector<Prize> prizes = prizes_of(rival);
    if (prizes.empty()) rows.add<Label>(t("rival_board_reward_unknown")).wrapped().color(dim);
    for (const Prize& prize : prizes) {
        auto& row = rows.add<Row>(8);
        add_picture(row, prize);
        auto& text = row.add<Column>(2).wide();
        text.add<Label>(t("rival_board_reward", name_of(prize))).wrapped().color(gold);
        text.add<Label>(t(kind_key(prize.kind))).wrapped();
        if (prize.kind == RewardKind::skill)
            text.add<Label>(skill_card::description(reward_skills::skill_of(*prize.what))).wrapped();
        if (!prize.what->desc.en.empty()) text.add<Label>(pick(prize.what->desc)).wrapped().color(dim);
        const RewardSkillRecord* technique = prize.reward ? nullptr : prize.what;
        const bool won = rivals::rival_hunter_reward_claimed(session_.hunter(), rival.hunter, technique);
        text.add<Label>(t(won ? "rival_board_paid" : "rival_board_pending"))
            .wrapped()
            .color(won ? lumen : pale);
    }
}

}

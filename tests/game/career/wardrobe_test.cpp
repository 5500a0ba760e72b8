#include "engine/base/log.hpp"
#include "game/career/discoveries.hpp"
#include "game/session/deeds/looks.hpp"
#include "game/session/loading.hpp"
#include "game/session/session.hpp"

#include "tests/game/session/folder.hpp"

#include <gtest/gtest.h>

using namespace qf;

namespace {

constexpr std::string_view peaks = "core.biome.palecrown_peaks", wings = "core.cosmetic.rimecrest_wings",
                           frost = "core.cosmetic.summit_frost", hand = "core.cosmetic.avalanche_hand";

std::string worn(const HunterState& hunter, std::string_view kind) {
    const CosmeticRecord* piece = wardrobe::worn_cosmetic(hunter, kind);
    return piece ? piece->id : "";
}

TEST(Wardrobe, a_region_gives_missing_pieces_first) {
    HunterState hunter;
    EXPECT_EQ(wardrobe::grant_hunt_cosmetic(hunter, peaks, false)->id, frost);
    EXPECT_EQ(wardrobe::grant_hunt_cosmetic(hunter, peaks, false)->id, frost) << "elites drop nothing else";
    EXPECT_EQ(wardrobe::grant_hunt_cosmetic(hunter, peaks, true)->id, wings);
    EXPECT_EQ(wardrobe::grant_hunt_cosmetic(hunter, peaks, true)->id, hand);
    EXPECT_EQ(wardrobe::grant_hunt_cosmetic(hunter, peaks, true)->id, wings);
    EXPECT_EQ(wardrobe::grant_hunt_cosmetic(hunter, "core.biome.nowhere", true), nullptr);
    EXPECT_EQ(wardrobe::hunt_cosmetic_count(hunter, frost), 2);
    EXPECT_EQ(wardrobe::cosmetic_collection(hunter).size(), 3u);

    EXPECT_EQ(worn(hunter, "aura"), frost) << "the first of its kind is worn at once";
    EXPECT_EQ(worn(hunter, "wings"), "") << "but never wings";
    wardrobe::earn(hunter, *wardrobe::definition("core.cosmetic.slow_burn"));
    EXPECT_EQ(worn(hunter, "aura"), frost);
}

TEST(Wardrobe, only_one_piece_is_worn_on_the_back) {
    HunterState hunter;
    hunter.level = 19;
    hunter.wardrobe.look.cape = HunterCape::travel;
    EXPECT_FALSE(wardrobe::toggle_cosmetic(hunter, wardrobe::class_mantle_id));
    hunter.level = 20;
    EXPECT_TRUE(wardrobe::toggle_cosmetic(hunter, wardrobe::class_mantle_id));
    EXPECT_TRUE(wardrobe::class_mantle_visible(hunter));
    EXPECT_EQ(wardrobe::trail_cape_visible(hunter), HunterCape::travel);

    wardrobe::earn(hunter, *wardrobe::definition(wings));
    wardrobe::toggle_cosmetic(hunter, wings);
    EXPECT_FALSE(wardrobe::class_mantle_visible(hunter));
    EXPECT_EQ(worn(hunter, "wings"), wings);
    EXPECT_EQ(wardrobe::trail_cape_visible(hunter), HunterCape::none);
    wardrobe::toggle_cosmetic(hunter, wings);
    EXPECT_EQ(hunter.wardrobe.hunt_cosmetics.equipped_back, "") << "nothing comes back by itself";

    hunter.class_id = "core.class.archer";
    EXPECT_FALSE(wardrobe::toggle_cosmetic(hunter, wardrobe::class_mantle_id));
}

TEST(Wardrobe, an_earned_piece_replaces_that_of_the_quest) {
    HunterState hunter;  // a reaver, whose ferry quest pays an attack effect
    hunter.discoveries.discovery_quest_history["core.quest.oath_at_the_ferry"] = {0, true};
    EXPECT_EQ(worn(hunter, "attack_effect"), "core.cosmetic.oathmark");
    wardrobe::earn(hunter, *wardrobe::definition(hand));
    EXPECT_EQ(worn(hunter, "attack_effect"), "core.cosmetic.oathmark") << "one of its kind is there already";
    wardrobe::toggle_cosmetic(hunter, hand);
    EXPECT_EQ(worn(hunter, "attack_effect"), hand);
    wardrobe::toggle_cosmetic(hunter, hand);
    EXPECT_EQ(worn(hunter, "attack_effect"), "");
    wardrobe::toggle_cosmetic(hunter, "core.cosmetic.oathmark");
    EXPECT_EQ(worn(hunter, "attack_effect"), "core.cosmetic.oathmark");
}

TEST(Wardrobe, invalid_pieces_of_a_file_are_dropped) {
    const HunterState hunter = load_hunter(JsonDocument::parse(R"({"hunt_cosmetics": {
        "earned": {"core.cosmetic.rimecrest_wings": 2.5, "core.cosmetic.summit_frost": 0, "of_a_newer_game": 4},
        "equipped": {"wings": "core.cosmetic.rimecrest_wings", "aura": "core.cosmetic.rimecrest_wings",
                     "attack_effect": "of_a_newer_game"}}})")
                                               .root(),
                                           default_class, {})
                                   .hunter;
    const HuntCosmetics& cosmetics = hunter.wardrobe.hunt_cosmetics;
    EXPECT_EQ(cosmetics.earned,
              (std::map<std::string, int>{{std::string(wings), 2}, {"of_a_newer_game", 4}}));
    EXPECT_EQ(wardrobe::cosmetic_collection(hunter).size(), 1u);
    EXPECT_EQ(cosmetics.equipped_back, wings) << "once worn like everything else";
    EXPECT_TRUE(cosmetics.equipped.empty());
}

// --- the marks of skills ---

class IndicatorsTest : public testing::Test {
protected:
    std::string choice(std::string_view skill = "rv_gash") {
        return std::string(session.indicators().choice(session.hunter(), skill));
    }
    TestFolder folder;
    Session session;
};

TEST_F(IndicatorsTest, a_theme_can_be_chosen_once_it_is_earned) {
    session.login("Ana");
    for (const char* refused : {"custom", "tomb_hourglass", "mastery_compass", "first_lamp"})
        EXPECT_FALSE(deeds::set_indicator_choice(session, "rv_gash", refused)) << refused;
    EXPECT_FALSE(deeds::set_indicator_choice(session, "rv_red_thirst", "crown"))
        << "a passive is never aimed";
    EXPECT_TRUE(deeds::set_indicator_choice(session, "innate_whirlwind", "crown"));
    session.change().lairs.hunt_dungeons["core.lair.tomb"].ordinary = true;
    EXPECT_TRUE(deeds::set_indicator_choice(session, "rv_gash", "tomb_hourglass"));
    EXPECT_TRUE(session.login("Ana"));
    EXPECT_EQ(choice(), "tomb_hourglass");
    EXPECT_TRUE(deeds::set_indicator_choice(session, "rv_gash", "auto"));
    EXPECT_EQ(session.indicators().choices(session.hunter()).size(), 1u);
}

TEST_F(IndicatorsTest, account_themes_are_available_only_with_the_account) {
    session.login("Ana");
    deeds::read_account_themes(session, 200,
                               R"({"earned": ["first_lamp", "mastery_compass", "unheard_of", 3]})");
    EXPECT_EQ(session.indicators().account_themes.size(), 1u);
    EXPECT_TRUE(deeds::set_indicator_choice(session, "rv_gash", "first_lamp"));
    deeds::begin_guest_indicators(session, "Ana");
    EXPECT_EQ(choice(), "auto");
    deeds::end_guest_indicators(session);
    EXPECT_EQ(choice(), "first_lamp");
    deeds::read_account_themes(session, 401, "");
    EXPECT_EQ(choice(), "auto");
    EXPECT_EQ(session.hunter().wardrobe.indicator_choices.size(), 1u) << "kept until it is back";
}

TEST_F(IndicatorsTest, a_guest_uses_the_marks_of_their_saved_hunter) {
    session.login("Bia");
    deeds::set_indicator_choice(session, "rv_gash", "thorn");
    session.login("Ana");
    deeds::begin_guest_indicators(session, " bia ");
    EXPECT_EQ(choice(), "thorn");
    EXPECT_TRUE(deeds::set_indicator_choice(session, "rv_gash", "crown"));
    deeds::end_guest_indicators(session);
    EXPECT_EQ(choice(), "auto");
    deeds::begin_guest_indicators(session, "nobody");
    EXPECT_EQ(choice(), "auto");
}

TEST_F(IndicatorsTest, a_host_uses_the_marks_of_their_own_hunter) {
    auto saved = [](const files::Path& path) {
        return from_json<CharacterSave>(files::read(path).value_or("")).hunter;
    };
    session.login("Ana");
    session.change().level = 7;
    deeds::set_indicator_choice(session, "innate_whirlwind", "crown");
    const files::Path own = session.save_path();
    session.set_coop_role(CoopRole::host);
    ASSERT_TRUE(session.begin_host_party(7, "Ana", "core.class.reaver"));
    EXPECT_EQ(choice("innate_whirlwind"), "crown");
    deeds::set_indicator_choice(session, "innate_whirlwind", "thorn");
    session.save();
    EXPECT_EQ(saved(own).wardrobe.indicator_choices["innate_whirlwind"], "thorn");
    EXPECT_EQ(saved(own).level, 7) << "nothing else of it is touched";
    EXPECT_TRUE(saved(session.save_path()).wardrobe.indicator_choices.empty()) << "the party's character";
    session.end_host_party();
    EXPECT_EQ(choice("innate_whirlwind"), "thorn");
}

}

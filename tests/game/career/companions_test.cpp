/*
 * Covers the life of companions and mounts: bond levels, skill slots and chosen skills, then
 * captures and eggs, names, recovery, moves between party and stables, and the sale of mounts.
 * Most inputs derive from two helpers, the stalker profile, which tests copy before changing, and
 * bonded, which gives a pet with the wanted bond experience. Results are compared as whole records
 * where possible, so a field that changes by accident is noticed too.
 */
#include "engine/base/log.hpp"
#include "game/career/bonds.hpp"
#include "game/career/hunter_state.hpp"

#include <gtest/gtest.h>

using namespace qf;

namespace {

using Skills = std::vector<std::string>;

const CaptureProfile stalker{.species = "core.creature.gloamfen_stalker",
                             .species_name = {"Gloamfen Stalker", "Espreitador"},
                             .family = "gloamfen"};

// Two skills of its own and three lessons. Each slot after the first makes one lesson known, so
// three slots bring the first two lessons and four bring all of them.
PetRecord bonded(int bond_xp) {
    return {.uid = 7,
            .bond_xp = bond_xp,
            .skills = {"core.skill.ambush_claw", "core.skill.void_step"},
            .bond_lessons = Skills{"core.skill.fen_mist", "core.skill.pack_howl", "core.skill.hex_bolt"}};
}

// --- bonds ---

TEST(Bonds, levels_follow_from_shared_kills) {
    struct Case {
        int xp, level, slots;
        double progress;
    };
    // The figures fit steps that grow by two, from 8 for the first level to 24 for the last. So 4
    // is half of level 1, and 143 lies 23 of 24 into level 9. At level 10 progress stays at 1,
    // however many kills follow.
    for (const Case& c : {Case{0, 1, 1, 0},
                          {4, 1, 1, 0.5},
                          {7, 1, 1, 0.875},
                          {8, 2, 1, 0},
                          {30, 4, 2, 0},
                          {78, 7, 3, 0},
                          {143, 9, 3, 23.0 / 24},
                          {144, 10, 4, 1},
                          {1440, 10, 4, 1}}) {
        EXPECT_EQ(bonds::bond_level(bonded(c.xp)), c.level) << c.xp;
        EXPECT_EQ(bonds::bond_skill_slots(c.level), c.slots) << c.xp;
        EXPECT_DOUBLE_EQ(bonds::bond_progress(bonded(c.xp)), c.progress) << c.xp;
    }
    for (int slot = 0; slot < 4; ++slot) {
        const int opens_at = bonds::bond_slot_level(slot);
        EXPECT_EQ(bonds::bond_skill_slots(opens_at), slot + 1);
        // For slot 0 this asks about the level below its own, where one slot is still given; hence
        // the max.
        EXPECT_EQ(bonds::bond_skill_slots(opens_at - 1), std::max(slot, 1));
    }
}

TEST(Bonds, each_new_slot_brings_a_skill) {
    // At level 2 there is one slot, so the second skill has to wait.
    EXPECT_EQ(bonds::companion_build(bonded(8)).slots, Skills{"core.skill.ambush_claw"});
    CompanionBuildPlan plan = bonds::companion_build(bonded(78));
    // Lessons become known but are not placed by themselves: the third slot stays empty until the
    // player chooses. An empty slot has no definition, so there are only two.
    EXPECT_EQ(plan.slots, (Skills{"core.skill.ambush_claw", "core.skill.void_step", ""}));
    EXPECT_EQ(plan.known, (Skills{"core.skill.ambush_claw", "core.skill.void_step", "core.skill.fen_mist",
                                  "core.skill.pack_howl"}));
    EXPECT_EQ(plan.definitions.size(), 2u);
    EXPECT_EQ(bonds::companion_build(bonded(144)).known.back(), "core.skill.hex_bolt");
}

TEST(Bonds, a_chosen_skill_must_be_known_and_takes_one_slot) {
    PetRecord pet = bonded(78);
    // Three slots are open, so 3 and -1 are out of range. The third lesson is not known yet at
    // this level, stonefall is not the pet's, and an empty name is no choice.
    for (auto [slot, skill] : {std::pair(3, "core.skill.fen_mist"),
                               {-1, "core.skill.fen_mist"},
                               {1, "core.skill.hex_bolt"},
                               {1, "core.skill.stonefall"},
                               {1, ""}})
        EXPECT_FALSE(bonds::select_companion_skill(pet, slot, skill)) << slot << skill;
    // Refused choices must not leave a stored build behind.
    EXPECT_FALSE(pet.skill_build);
    EXPECT_TRUE(bonds::select_companion_skill(pet, 2, "core.skill.pack_howl"));
    // void_step was in slot 1, so the two slots trade places: ambush_claw moves there instead of
    // being lost or void_step appearing twice.
    EXPECT_TRUE(bonds::select_companion_skill(pet, 0, "core.skill.void_step"));
    EXPECT_EQ(bonds::companion_build(pet).slots,
              (Skills{"core.skill.void_step", "core.skill.ambush_claw", "core.skill.pack_howl"}));

    log::Captured log;
    // A stored build is checked again when it is read. The skill the pet does not know and the
    // second void_step both turn into empty slots.
    pet.skill_build = Skills{"core.skill.stonefall", "core.skill.void_step", "core.skill.void_step"};
    EXPECT_EQ(bonds::companion_build(pet).slots, (Skills{"", "core.skill.void_step", ""}));
    // This build is shorter than the three open slots. The rest is filled with the pet's own
    // unused skills, and ambush_claw is the only one left.
    pet.skill_build = Skills{"core.skill.void_step"};
    EXPECT_EQ(bonds::companion_build(pet).slots,
              (Skills{"core.skill.void_step", "core.skill.ambush_claw", ""}))
        << "slots that opened since then are not left empty";
}

TEST(Bonds, some_skills_strengthen_each_other) {
    auto effects = [](const Skills& skills) {
        std::vector<const CompanionSkillDef*> definitions;
        for (const std::string& id : skills) definitions.push_back(pet_skill_def(id));
        return CompanionBuild::effects(definitions);
    };
    EXPECT_EQ(effects({"core.skill.cinder_spit", "core.skill.ambush_claw"}), CompanionBuildEffects());
    CompanionBuildEffects both =
        effects({"core.skill.cinder_spit", "core.skill.hearth_ring", "core.skill.pack_howl"});
    // The size is checked before the lookup below, since indexing a map can add a missing key.
    EXPECT_EQ(both.damage.size(), 2u);
    EXPECT_FLOAT_EQ(both.damage["core.skill.hearth_ring"], 1.1f);
    EXPECT_FLOAT_EQ(both.cooldown, 0.85f);
}

// --- captures and eggs ---

TEST(Companions, a_captured_creature_becomes_a_companion_of_its_species) {
    Rng rng(1);
    const PetRecord pet = *companions::roll_pet(stalker, rng);
    // The expected name uses the percentage the pet was given, so the test does not depend on what
    // the seed yields.
    EXPECT_EQ(pet.name.en, fill("Gloamfen Stalker %d%%", pet.roll_pct));
    EXPECT_EQ(pet.name.pt, fill("Espreitador %d%%", pet.roll_pct));
    EXPECT_EQ(pet.skills.front(), "core.skill.ambush_claw");
    EXPECT_EQ(pet.chassis, stalker);
    EXPECT_EQ(pet.bond_lessons->size(), 3u);
    // A lesson the pet already has as a skill would bring nothing when its slot opens.
    for (const std::string& lesson : *pet.bond_lessons)
        EXPECT_EQ(std::ranges::find(pet.skills, lesson), pet.skills.end()) << lesson;

    CaptureProfile other = stalker;
    // The skills expected for this species follow from its archetype and element.
    other.species = "gen.creature.unheard_of";
    other.archetype = "lunger";
    other.element = "frost";
    EXPECT_EQ(companions::roll_pet(other, rng)->skills,
              (Skills{"core.skill.tusk_rush", "core.skill.rime_breath", "core.skill.rending_bite"}))
        << "the body's first, the element's, the rest of the body's";
}

TEST(Companions, an_unknown_species_cannot_become_a_companion) {
    log::Captured log;
    Rng rng(1);
    CaptureProfile nameless = stalker, unskilled = stalker;
    nameless.species_name = {};
    // The kit is set explicitly, and neither skill can be used. Nothing is left to give the pet,
    // so roll_pet returns no pet and logs why.
    unskilled.kit = {"core.skill.abyssal", "core.skill.not_a_real_skill"};
    EXPECT_FALSE(companions::roll_pet(nameless, rng));
    EXPECT_TRUE(log.mentions("Capture profile missing a species identity"));
    EXPECT_FALSE(companions::roll_pet(unskilled, rng));
    EXPECT_TRUE(log.mentions("Capture profile has no executable skills for core.creature.gloamfen_stalker"));
    // An unknown id still gets a readable name, made from its last part.
    EXPECT_EQ(pet_skill_name("core.skill.not_a_real_skill"), "Not A Real Skill");
}

// The chassis is the stalker's whatever the species, so the tests below show that the species
// decides what hatches.
PetRecord egg(std::int64_t uid, std::string species) {
    return {.uid = uid, .species = std::move(species), .chassis = stalker};
}

TEST(Companions, each_egg_hatches_once_and_goes_to_the_party_or_stables) {
    HunterState hunter;
    using enum EggClaim;
    // The first three fill the party and the fourth goes to the stables. Claiming 1004 again is
    // recognised by its uid, and 0 is not a valid uid.
    for (auto [uid, expected] : {std::pair(1001, active_pet),
                                 {1002, active_pet},
                                 {1003, active_pet},
                                 {1004, stables},
                                 {1004, already_claimed},
                                 {0, refused}})
        EXPECT_EQ(companions::claim_hunt_egg(hunter, egg(uid, stalker.species)), expected) << uid;
    EXPECT_EQ(companions::claim_hunt_egg(hunter, egg(1005, "")), refused);
    // Neither the repeated nor the refused claims have left a pet behind.
    EXPECT_EQ(hunter.companions.pets.size(), 3u);
    EXPECT_EQ(hunter.companions.stables.size(), 1u);
}

TEST(Companions, some_eggs_hatch_mounts) {
    HunterState hunter;
    EXPECT_EQ(companions::claim_hunt_egg(hunter, egg(1001, "core.creature.gloamfen_lunger")),
              EggClaim::mount);
    EXPECT_EQ(hunter.mounts.active_mount, 1001);
    EXPECT_TRUE(hunter.companions.pets.empty());
    // The hunter already has this mount, so a second egg of the species becomes a companion.
    EXPECT_EQ(companions::claim_hunt_egg(hunter, egg(1002, "core.creature.gloamfen_lunger")),
              EggClaim::active_pet);

    // This egg gives both: the result names only the companion, but a mount is added too, tied to
    // it by bond_uid.
    EXPECT_EQ(companions::claim_hunt_egg(hunter, egg(1003, "core.creature.shadow_wyrm")),
              EggClaim::active_pet);
    ASSERT_EQ(hunter.mounts.mounts.size(), 2u);
    const MountRecord& dragon = hunter.mounts.mounts.back();
    EXPECT_EQ(dragon.bond_uid, 1003);
    EXPECT_EQ(dragon.chassis, stalker);
    EXPECT_EQ(hunter.mounts.active_mount, 1001) << "the first one stays";
}

TEST(Companions, names_are_cleaned_and_shortened) {
    HunterState hunter;
    companions::add_to_stables(hunter.companions, {.uid = 5, .name = {"Wisp 80%", ""}});
    hunter.mounts.mounts.push_back({.uid = 6, .name = {"Gloam Eagle", ""}});
    auto named = [&](std::string_view nickname) {
        EXPECT_TRUE(companions::rename_companion(hunter, 5, nickname));
        return companions::companion_name(*hunter.companions.stables[0]);
    };
    // Blanks at the ends are trimmed, and the tab is dropped, not turned into a blank.
    EXPECT_EQ(named("  Fog\to "), "Fogo");
    EXPECT_EQ(named(std::string(30, 'a')), std::string(24, 'a'));
    // A blank nickname gives the original name back.
    EXPECT_EQ(named(" "), "Wisp 80%");
    EXPECT_TRUE(companions::rename_companion(hunter, 6, "Ícaro"));
    EXPECT_EQ(companions::companion_name(hunter.mounts.mounts[0]), "Ícaro");
    EXPECT_FALSE(companions::rename_companion(hunter, 7, "Nobody"));
}

TEST(Companions, defeated_ones_recover_in_the_haven) {
    Companions companions;
    companions::add_to_stables(companions, {.uid = 5, .recovery_left = 2.5f, .health_fraction = 0.1f});
    // Two calls leave 0.5 of the 2.5. Only the call that uses up the rest returns true, and later
    // calls do not report it again.
    EXPECT_FALSE(companions::recover(companions, 1));
    EXPECT_FALSE(companions::recover(companions, 1));
    EXPECT_TRUE(companions::recover(companions, 0.5f));
    // The whole record is back to its defaults, so health was restored as well.
    EXPECT_EQ(*companions.stables[0], PetRecord{.uid = 5});
    EXPECT_FALSE(companions::recover(companions, 1));
}

TEST(Companions, keep_their_state_when_they_join_or_leave_the_party) {
    Companions companions;
    // The recovery time serves as a mark: it must survive each move unchanged.
    for (int uid = 1; uid <= 4; ++uid)
        companions::add_to_stables(companions, {.uid = uid, .recovery_left = 9});
    for (int uid = 1; uid <= 3; ++uid) EXPECT_TRUE(companions::take_along(companions, uid));
    EXPECT_FALSE(companions::take_along(companions, 4)) << "three are enough";
    EXPECT_FALSE(companions::send_home(companions, 4)) << "it is there already";
    EXPECT_TRUE(companions::send_home(companions, 2));
    EXPECT_TRUE(companions::take_along(companions, 4));
    EXPECT_EQ(companions.pets.back(), (PetRecord{.uid = 4, .recovery_left = 9}));
    ASSERT_EQ(companions.stables.size(), 1u);
    EXPECT_EQ(*companions.stables[0], (PetRecord{.uid = 2, .recovery_left = 9}));
}

// --- mounts ---

TEST(Mounts, are_sold_in_order_and_also_recognised_by_name) {
    HunterState hunter;
    // One gold short, so only the price can be the reason.
    hunter.gold = mounts::profile(mounts::eagle)->gold - 1;
    EXPECT_FALSE(mounts::can_buy_mount(hunter, mounts::eagle));
    hunter.gold = 100'000;
    EXPECT_TRUE(mounts::can_buy_mount(hunter, mounts::eagle));
    EXPECT_FALSE(mounts::can_buy_mount(hunter, mounts::strider)) << "the eagle comes first";
    EXPECT_FALSE(mounts::can_buy_mount(hunter, mounts::drakeling)) << "never sold";

    // Without a key the name has to identify the mount. Once recognised as owned, the eagle is no
    // longer for sale and opens the way to the strider.
    hunter.mounts.mounts.push_back({.uid = 9, .name = {"Gloam Eagle", ""}});
    EXPECT_FALSE(mounts::can_buy_mount(hunter, mounts::eagle)) << "an old record without a key";
    EXPECT_TRUE(mounts::can_buy_mount(hunter, mounts::strider));
    // Putting a record into the list does not make it the active mount.
    EXPECT_EQ(mounts::active_mount_data(hunter.mounts), nullptr);
}

}

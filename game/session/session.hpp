#pragma once

#include "engine/base/signal.hpp"
#include "game/items/build_source.hpp"
#include "game/session/accounts.hpp"
#include "game/session/character_file.hpp"
#include "game/session/links.hpp"
#include "game/session/play_mode.hpp"
#include "game/session/play_time.hpp"
#include "game/settings/display.hpp"
#include "game/skills/effective_skill.hpp"
#include "game/skills/mastery.hpp"

#include <functional>

namespace qf {

// The hunter who is logged in, and the way to change one for good. The rules stand in the files of their
// facets; here it is decided who may act, what is written when, and who is told. What only asks is no
// operation of the session: belongings::stash_capacity(session.hunter()). One thread uses it.
class Session : public BuildSource {
public:
    explicit Session(const Bestiary& bestiary = no_bestiary);
    ~Session() override;  // writes what is not yet written
    Session(const Session&) = delete;

    // --- the hunter ---

    const HunterState& hunter() const { return hunter_; }
    HunterState& change();  // for what others decide, like levels and loot; the autosave writes it
    const std::string& player_name() const { return player_name_; }
    bool logged_in() const { return logged_in_; }
    std::string class_display() const;  // the title earned, else the class
    std::string base_class_display() const;
    const std::string& solo_world() const { return solo_world_; }  // its label; empty on the main save
    std::int64_t solo_world_seed() const { return solo_world_seed_; }

    PlayMode play_mode() const;
    bool can_use_solo_checkpoint() const { return play_mode() == PlayMode::solo; }
    void set_coop_role(CoopRole role) { coop_role_ = role; }

    // --- accounts ---

    Answer create_hunter(std::string_view name, const NewHunter& chosen);
    Answer login(std::string_view name, const NewHunter& chosen = {}, bool require_save = false);
    Answer leave_character();  // refused while the hunter can't be saved

    Signal<const std::string&> notice;  // the player must read this: a damaged save was put aside

    // --- saving: a change is written soon, at once, or not made at all ---

    files::Path save_path() const;
    void request_save();  // soon: the autosave writes
    bool save();          // at once; what fails is written later

    // Makes a change and writes it. Where it is refused or can't be written, nothing has happened.
    bool commit(const std::function<bool(HunterState&)>& change);

    void step(double seconds);         // every frame
    void set_in_front(bool in_front);  // the window got or lost the player's attention
    bool finish_writing();             // waits for the autosave; false when something is left to write

    // --- gold and training ---

    void change_gold(std::int64_t amount, std::string_view reason);  // whoever spends has checked the price
    void record_gold_change(const GoldChange& change);               // booked only
    bool adjust_attribute(Attribute attribute, int requested) {
        return changed(training::adjust_attribute(hunter_, attribute, requested));
    }
    bool can_buy_endurance_training() const;
    bool buy_endurance_training(int expected_rank);  // the rank that the offer was made for

    // --- bag, gear, chest, runes ---

    bool add_item(ItemRecord item) { return changed(belongings::add_item(hunter_, std::move(item))); }
    bool remove_item(std::int64_t uid) { return changed(!belongings::remove_item(hunter_, uid).empty()); }
    bool destroy_item(std::int64_t uid) { return changed(belongings::destroy_item(hunter_, uid)); }
    bool sell_bag_rarity(std::string_view rarity, const BulkSaleQuote& quote);
    bool sell_item(std::int64_t uid);
    bool equip(std::int64_t uid) { return changed(belongings::equip(hunter_, uid)); }
    bool unequip(GearSlot slot) { return changed(belongings::unequip(hunter_, slot)); }
    bool stash_item(std::int64_t uid) { return changed(belongings::stash_item(hunter_, uid)); }
    bool unstash_item(std::int64_t uid) { return changed(belongings::unstash_item(hunter_, uid)); }
    bool socket_rune(RuneSocket socket, std::int64_t uid) {
        return changed(belongings::socket_rune(hunter_, socket, uid));
    }
    bool unsocket_rune(RuneSocket socket) { return changed(belongings::unsocket_rune(hunter_, socket)); }

    // --- skills ---

    Learner learner() const { return {hunter_.class_id, hunter_.level}; }
    bool learn_node(std::string_view id, int cost = 1) {
        return changed(learning::learn_node(hunter_.skills, learner(), id, cost));
    }
    bool assign_skill(int slot, std::string_view id) {
        return changed(learning::assign_skill(hunter_.skills, learner(), slot, id));
    }
    bool set_skill_modifier(std::string_view id, std::string_view key) {
        return changed(learning::set_skill_modifier(hunter_.skills, learner(), id, key));
    }

    // --- mastery ---

    std::optional<mastery::Gain> record_mastery_kill(int credit = 1);
    bool can_reset_specialization() const { return haven_ && haven_->is_live(); }
    bool reset_specialization();
    static constexpr int tree_retrain_gold = 25;
    bool retrain_tree(int expected_refund);  // the refund that the player was shown

    // --- the build, as bodies and stats read it ---

    const std::string& class_id() const override { return hunter_.class_id; }
    int level() const override { return hunter_.level; }
    int mastery_level() const override { return mastery::level(hunter_.skills, hunter_.level); }
    const Attributes& attributes() const override { return hunter_.training.attributes; }
    const Equipment& equipment() const override { return hunter_.items.equipment; }
    std::span<const SkillDef> class_tree() const override { return learner().tree.nodes(); }
    const SkillDef* skill_def(std::string_view id) const override;
    bool def_learned(const SkillDef& def) const override;
    bool node_learned(std::string_view id) const override;
    std::span<const std::string> skill_loadout() const override { return hunter_.skills.skill_loadout; }
    SkillRef effective_skill_def(const SkillDef& def, double cdr_mult) const override;
    std::optional<int> mastery_rank(std::string_view id) const override {
        return mastery::rank(hunter_.skills, id);
    }
    const ClassCharge* class_charge() const override;
    std::string_view rune_effect(std::string_view socket) const override;
    std::uint64_t revision() const override { return revision_; }

    // --- what listeners hear, right after it happened ---

    Signal<> discovery_rewards_changed;                 // looks and reward skills
    Signal<> materials_changed;
    Signal<> hunt_biomes_changed;
    Signal<std::string_view> hunt_biome_unlocked;       // the biome
    Signal<std::string_view> indicator_choice_changed;  // the skill
    Signal<> indicator_themes_changed;
    Signal<std::string_view> hunt_achievement_earned;   // the achievement

private:
    friend HuntLink;
    friend HavenLink;
    static const Bestiary no_bestiary;

    bool changed(bool did) {  // passes the answer of a rule on, and has a change written soon
        if (did) request_save();
        return did;
    }
    bool save_pending();
    void flush_play_time();
    CharacterSave snapshot() const;
    void reset(std::string_view name);
    void take_over(const JsonValue& saved);
    void begin_anew(const NewHunter& chosen, bool fresh_ledger);
    void open_ledger(bool fresh);

    HunterState hunter_;
    std::string player_name_ = "Hunter";
    bool logged_in_ = false;
    CoopRole coop_role_ = CoopRole::none;
    std::string solo_world_;
    std::int64_t solo_world_seed_ = -1;
    int party_port_ = 0;      // while a party character plays

    bool dirty_ = false;
    double save_timer_s_ = 0;
    SaveWriter writer_;
    PlayTime play_time_;
    std::uint64_t revision_ = 0;
    mutable EffectiveSkills effective_skills_;

    const Bestiary& bestiary_;
    HuntLink* hunt_ = nullptr;
    HavenLink* haven_ = nullptr;
    Connection art_preview_ =
        ProtoDisplay::cosmetic_art_changed.connect([this] { discovery_rewards_changed.emit(); });
};

}

#pragma once

#include "engine/base/signal.hpp"
#include "game/career/former_names.hpp"
#include "game/career/hunter_state.hpp"
#include "game/career/lair_run.hpp"
#include "game/items/build_source.hpp"
#include "game/session/accounts.hpp"
#include "game/session/indicators.hpp"
#include "game/session/links.hpp"
#include "game/session/play_mode.hpp"
#include "game/session/play_time.hpp"
#include "game/session/save_writer.hpp"
#include "game/skills/effective_skill.hpp"
#include "game/skills/mastery.hpp"

#include <functional>

namespace qf {

class JsonValue;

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

    PlayMode play_mode() const;
    bool can_use_solo_checkpoint() const { return play_mode() == PlayMode::solo; }
    void set_coop_role(CoopRole role) { coop_role_ = role; }

    // --- accounts ---

    Answer create_hunter(std::string_view name, const NewHunter& chosen);
    Answer login(std::string_view name, const NewHunter& chosen = {}, bool require_save = false);
    Answer leave_character();  // refused while the hunter can't be saved

    Signal<const std::string&> notice;  // the player must read this: a damaged save was put aside

    // --- other characters of the same hunter: in solo worlds, at a checkpoint, and in a hosted party ---

    const std::string& solo_world() const { return solo_world_; }  // its label; empty on the main save
    std::int64_t solo_world_seed() const { return solo_world_seed_; }
    bool create_solo_world(std::string_view label, std::int64_t seed);
    bool open_solo_world(std::string_view label);  // "": back to the main save

    std::string solo_checkpoint_name() const;  // empty where there is none
    bool save_solo_checkpoint(std::string_view label);
    bool restore_solo_checkpoint();

    Answer begin_host_party(int port, std::string_view nickname, std::string_view selected_class);
    void end_host_party();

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
    bool adjust_attribute(Attribute attribute, int requested);
    bool can_buy_endurance_training() const;
    bool buy_endurance_training(int expected_rank);  // the rank that the offer was made for

    // --- bag, gear, chest, runes ---

    bool add_item(ItemRecord item);
    bool remove_item(std::int64_t uid);
    bool destroy_item(std::int64_t uid);
    bool sell_item(std::int64_t uid);
    bool sell_bag_rarity(std::string_view rarity, const BulkSaleQuote& quote);
    bool equip(std::int64_t uid);
    bool unequip(GearSlot slot);
    bool stash_item(std::int64_t uid);
    bool unstash_item(std::int64_t uid);
    bool socket_rune(RuneSocket socket, std::int64_t uid);
    bool unsocket_rune(RuneSocket socket);

    // --- the workshop ---

    bool add_material(std::string_view material, int amount);
    bool collect_hunt_material(std::string_view site, const workshop::Find& find);
    bool can_craft(std::string_view recipe, std::int64_t gear_uid = 0) const;
    bool craft(std::string_view recipe, std::int64_t gear_uid = 0);

    // --- skills and mastery ---

    Learner learner() const { return {hunter_.class_id, hunter_.level}; }
    bool learn_node(std::string_view id, int cost = 1);
    bool assign_skill(int slot, std::string_view id);
    bool set_skill_modifier(std::string_view id, std::string_view key);
    bool discover_world_spell(const RewardSkillRecord& spell);
    bool inscribe_alchemical_skill(std::string_view base_id, std::string_view recipe_id);

    std::optional<mastery::Gain> record_mastery_kill(int credit = 1);
    bool can_reset_specialization() const { return haven_ && haven_->is_live(); }
    bool reset_specialization();
    static constexpr int tree_retrain_gold = 25;
    bool retrain_tree(int expected_refund);  // the refund that the player was shown

    // --- biomes ---

    void record_hunt_biome_level();
    void record_hunt_biome_event(BiomeEvent event, const BiomeFacts& facts);
    bool record_guarded_hunt_entrance(std::string_view entrance, std::string_view guardian);
    bool record_guarded_hunt_boss(const biomes::InteriorVictory& won);

    // --- where the hunter has been, and what was done to the world there ---

    void request_hunt_resume() { resume_hunt_on_entry_ = !hunter_.travels.hunt_resume.empty(); }
    HuntResume take_hunt_resume();  // where the next hunt begins, if that was asked for
    void record_hunt_resume(HuntResume resume);
    void record_hunt_visit(HuntSeed seed, const travels::Visit& visit);

    // Waypoints answer with the key of the text that tells why not, or with nothing.
    void record_hunt_spawn(HuntSeed seed, Vec2 at, bool inferred = false);
    std::string_view add_hunt_waypoint(HuntSeed seed, std::string_view label, Vec2 at, bool track = false);
    std::string_view target_hunt_waypoint(HuntSeed seed, int index);
    std::string_view remove_hunt_waypoint(HuntSeed seed, int index);

    const WorldMarks& world_marks() const;  // none but a solo hunter's
    void record_shelter_ruin(HuntSeed seed, GridKey cell, double work = 0);
    void record_trampled(HuntSeed seed, std::span<const Vec2i> tiles);
    void record_meteor_crater(HuntSeed seed, const MeteorCrater& crater);
    void record_spell_rifts(HuntSeed seed, std::vector<SpellRift> rifts);

    // --- the frontier, its settlements and lairs ---

    std::string_view record_fortress_assault(std::string_view entrance);  // "pending", "inventory", "stash"
    bool pledge_frontier_market(MarketSide side);
    bool buy_frontier_supply(const frontier::SupplyOffer& offer);
    void record_marches_delivery();
    void record_marches_envoy_outcome(EnvoyOutcome outcome);
    bool advance_political_contract(PoliticalContract next);
    bool record_watch_town_assault(HuntSeed seed);
    bool record_watch_town_arrest(HuntSeed seed);
    bool record_settlement_injury(const frontier::ResidentPlace& who);
    void learn_settlement_facts(std::string_view resident);
    bool claim_merchant_bounty();

    DungeonClearResult record_hunt_dungeon_clear(LairRun& run);

    // --- companions and mounts ---

    bool can_claim_hunt_egg() const { return may::earn_rewards(play_mode()); }
    EggClaim claim_hunt_egg(const PetRecord& egg);
    bool rename_companion(std::int64_t uid, std::string_view nickname);
    bool tick_haven_companions(float seconds);  // true when one has rested enough
    bool select_companion_skill(std::int64_t uid, int slot, std::string_view skill);
    bool credit_bond_kill(std::int64_t uid);  // true when its bond has grown

    bool buy_mount(std::string_view key);
    void grant_mount(MountRecord mount);
    void record_mount_duo_victory();
    bool bond_dragon();
    FirstMountQuestStatus first_mount_quest_status() const;
    bool accept_first_mount_quest();
    bool first_mount_quest_just_completed_objective() const;
    bool claim_first_mount_quest();

    // --- contracts, discoveries and rivals ---

    void record_hunt_annals(const annals::Event& event);
    bool select_hunt_title(std::string_view achievement);  // "": none
    bool advance_contract(std::string_view expected_id);   // accepts it, or claims its pay
    bool accept_endgame_contract(std::string_view id);
    contracts::EndgamePay claim_endgame_contract(std::string_view id, std::string_view boss_id);
    void record_myth_boss(std::string_view id);
    bool record_giant_defeat(std::string_view species);
    void begin_army_contract();  // the next hunt is its battle
    bool take_army_battle() { return std::exchange(enter_army_battle_, false); }

    void record_hunt_discovery(std::string_view id);
    DiscoveryQuestAnswer accept_discovery_quest(std::string_view id);
    DiscoveryQuestAnswer claim_discovery_quest(std::string_view id);
    bool use_discovery_potion(std::int64_t uid);
    double take_discovery_ward();
    RivalClaim claim_rival_hunter(std::string_view hunter_id, const RewardSkillRecord* weekly = nullptr);

    // --- looks, and the marks where skills are aimed ---

    const CosmeticRecord* grant_hunt_cosmetic(std::string_view biome, bool legendary);
    void toggle_cosmetic(std::string_view id);
    void set_wings_visible(bool visible);
    bool set_hunter_look(const TrailLook& look, bool immediate = false);

    const IndicatorsInForce& indicators() const { return indicators_; }
    bool set_indicator_choice(std::string_view skill, std::string_view choice);
    void begin_guest_indicators(std::string_view nickname);
    void end_guest_indicators();
    void read_account_themes(int status, std::string_view reply);  // of the page that hosts the game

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

    Signal<> discovery_rewards_changed;  // looks and reward skills
    Signal<> materials_changed;
    Signal<> hunt_biomes_changed;
    Signal<const BiomeUnlockEntry&> hunt_biome_unlocked;
    Signal<std::string_view> indicator_choice_changed;  // the skill
    Signal<> indicator_themes_changed;
    Signal<const AchievementRule&> hunt_achievement_earned;

    void seed(std::uint64_t seed) { rng_.reseed(seed); }  // for who must have the same luck twice

private:
    friend HuntLink;
    friend HavenLink;
    friend LairBook;
    static const Bestiary no_bestiary;

    bool changed(bool did) {  // passes the answer of a rule on, and has a change written soon
        if (did) request_save();
        return did;
    }
    bool saved(bool did) {  // the same, written at once; what fails is written later
        if (changed(did)) save();
        return did;
    }
    bool noted(bool did) {  // like changed(), for what makes no difference to the hunter's build
        dirty_ = dirty_ || (did && logged_in_);
        return did;
    }
    void tell_of(const biomes::Opened& opened);
    std::string_view change_waypoints(HuntSeed seed,
                                      const std::function<std::string_view(WaypointEntry&)>& change);
    void sync_rushes();

    // Who played, put aside while somebody else does.
    struct Player {
        HunterState hunter;
        std::string name, solo_world;
        std::int64_t solo_world_seed;
        bool logged_in, dirty;
    };
    Player player() const;
    void bring_back(Player player);
    std::optional<HostIndicators> indicators_of_host(std::string_view nickname) const;
    bool write_unsaved_party();

    bool save_pending();
    void write_back_indicators();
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
    std::string solo_world_;  // its label; empty on the main save
    std::int64_t solo_world_seed_ = -1;
    int party_port_ = 0;  // while a party character plays

    std::optional<Player> solo_before_party_;
    struct UnsavedParty {
        files::Path path;
        CharacterSave save;
    };
    std::optional<UnsavedParty> unsaved_party_;  // of a party that ended while the disk was full
    bool resume_hunt_on_entry_ = false;

    bool dirty_ = false;
    double save_timer_s_ = 0;
    SaveWriter writer_;
    PlayTime play_time_;
    std::uint64_t revision_ = 0;
    Rng rng_ = Rng::from_entropy();
    IndicatorsInForce indicators_;
    bool enter_army_battle_ = false;
    mutable EffectiveSkills effective_skills_;

    const Bestiary& bestiary_;
    HuntLink* hunt_ = nullptr;
    HavenLink* haven_ = nullptr;
    LairBook* lair_book_ = nullptr;
    Connection art_preview_;
};

}

#pragma once

#include "engine/base/signal.hpp"
#include "game/career/hunter_state.hpp"
#include "game/career/lair_run.hpp"
#include "game/items/build_source.hpp"
#include "game/session/accounts.hpp"
#include "game/session/hunt_seeds.hpp"
#include "game/session/indicators.hpp"
#include "game/session/links.hpp"
#include "game/session/play_mode.hpp"
#include "game/session/play_time.hpp"
#include "game/session/save_writer.hpp"
#include "game/skills/effective_skill.hpp"
#include "game/skills/mastery.hpp"

#include <functional>

namespace qf {

struct SavedCharacter;

// What is decided about the next hunt before it begins.
struct NextHunt {
    std::optional<HuntSeed> seed;  // of the chosen world; empty: the last one, if any
    bool is_army_battle = false;
    std::string notice;  // shown to the player when the hunt begins
};

// The hunter who is played here, and the ways to change and save that hunter. What players do is in deeds/,
// with a file for each subject: deeds::sell_item(session, uid). Queries only need the hunter:
// belongings::stash_capacity(session.hunter()). Only one thread may use a session.
class Session : public BuildSource {
public:
    Session();
    ~Session() override;  // saves unwritten changes
    Session(const Session&) = delete;

    // --- the hunter ---

    const HunterState& hunter() const { return hunter_; }
    const std::string& player_name() const { return player_name_; }
    bool logged_in() const { return logged_in_; }

    PlayMode play_mode() const;
    bool plays_alone() const { return play_mode() == PlayMode::solo; }
    bool in_haven() const { return haven_ && haven_->is_live(); }
    void set_coop_role(CoopRole role) { coop_role_ = role; }

    // --- accounts ---

    Answer create_hunter(std::string_view name, const NewHunter& chosen);
    Answer login(std::string_view name, const NewHunter& chosen = {}, bool require_save = false);
    Answer leave_character();  // refused while the hunter can't be saved

    // A message that the player must read, such as that a damaged save was renamed or that nothing is saved.
    Signal<const std::string&> notice;

    // --- other characters of the same hunter: in solo worlds, in a checkpoint, and in a hosted party ---

    const std::string& solo_world() const { return solo_world_; }  // its label; empty for the main save
    std::int64_t solo_world_seed() const { return solo_world_seed_; }
    bool create_solo_world(std::string_view label, std::int64_t seed);
    bool open_solo_world(std::string_view label);  // "": back to the main save

    std::string solo_checkpoint_name() const;  // empty if there is none
    bool save_solo_checkpoint(std::string_view label);
    bool restore_solo_checkpoint();

    Answer begin_host_party(int port, std::string_view nickname, std::string_view selected_class);
    void end_host_party();

    // --- changing the hunter: pass `edit()` to a rule, and its result to one of these functions ---
    //
    //     return session.mark_changed(belongings::equip(session.edit(), uid));

    HunterState& edit() { return hunter_; }
    bool mark_changed(bool did);  // saved soon
    bool save_if(bool did);       // saved at once, in the background; tried again later if that fails
    bool mark_unsaved(bool did);  // saved soon; stats aren't recalculated

    // Changes and saves at once. If the change is refused or can't be written, the hunter stays as before.
    using Change = std::function<bool(HunterState&)>;
    bool commit(const Change& change);
    bool commit_async(const Change& change);  // saved in the background, unless the last save failed

    HunterState& change();  // like `edit()`, and saves soon

    void change_gold(std::int64_t amount, std::string_view reason);  // the caller has checked the price

    // --- saving ---

    files::Path save_path() const;
    void request_save();  // soon, with the next autosave
    bool save();          // at once; tried again later if that fails

    void step(double seconds);          // every frame
    void set_focused(bool is_focused);  // the window was activated or deactivated
    bool finish_writing();              // waits for the autosave; false if unsaved changes are left
    bool cannot_save() const { return logged_in_ && disk_fails_; }  // until a save succeeds

    // --- what deeds need besides the hunter ---

    Learner learner() const { return {hunter_.class_id, hunter_.level}; }
    const ActiveIndicators& indicators() const { return indicators_; }
    ActiveIndicators& indicators() { return indicators_; }
    // The current hunt, or null. During a lair, this is the lair's hunt, and the one above it is paused.
    HuntLink* hunt() const { return hunts_.empty() ? nullptr : hunts_.back(); }
    Rng& rng() { return rng_; }
    void sync_rushes();  // reports missing clears to the book of lairs
    NextHunt next_hunt;
    HuntSeeds hunt_seeds;

    // --- the build, for bodies and stats ---

    const std::string& class_id() const override { return hunter_.class_id; }
    int level() const override { return hunter_.level; }
    int mastery_level() const override { return mastery::level(hunter_.skills, hunter_.level); }
    const Attributes& attributes() const override { return hunter_.training.attributes; }
    const Equipment& equipment() const override { return hunter_.items.equipment; }
    const std::vector<SkillDef>& class_tree() const override;
    const SkillDef* skill_def(std::string_view id) const override;
    bool def_learned(const SkillDef& def) const override;
    bool node_learned(std::string_view id) const override;
    std::span<const std::string> skill_loadout() const override;
    SkillRef effective_skill_def(const SkillDef& def, double cdr_mult) const override;
    std::optional<int> mastery_rank(std::string_view id) const override {
        return mastery::rank(hunter_.skills, id);
    }
    std::string_view rune_effect(std::string_view socket) const override;
    std::string_view cast_sign(std::string_view skill) const override {
        return indicators_.choice(hunter_, skill);
    }
    std::uint64_t revision() const override { return revision_; }

    // --- signals, emitted right after the change ---

    Signal<int> level_gained;            // the new level
    Signal<> discovery_rewards_changed;  // looks and reward skills
    Signal<> materials_changed;
    Signal<> belongings_changed;  // gold changed, or an item was found
    Signal<> mounts_changed;      // a mount was gained, or the first one was earned
    Signal<> hunt_biomes_changed;
    Signal<const BiomeUnlockEntry&> hunt_biome_unlocked;
    Signal<std::string_view> indicator_choice_changed;  // passes the skill
    Signal<> indicator_themes_changed;
    Signal<const AchievementRule&> hunt_achievement_earned;

    void seed(std::uint64_t seed) { rng_.reseed(seed); }  // for tests that need the same random numbers twice

private:
    friend HuntLink;
    friend HavenLink;
    friend LairBook;

    // The player's own hunter, kept here while a hosted party's character plays.
    struct Player {
        HunterState hunter;
        std::string name, solo_world;
        std::int64_t solo_world_seed;
        bool logged_in, dirty;
        std::shared_ptr<files::Lock> lock;
    };
    Player player() const;
    void restore_player(Player player);
    std::optional<HostIndicators> indicators_of_host(std::string_view nickname) const;
    bool write_unsaved_party();

    std::shared_ptr<files::Lock> lock_character(const files::Path& character) const;
    void poll_writer(bool wait);
    void on_write_finished(bool well);
    bool save_pending();
    void write_back_indicators();
    void flush_play_time();
    CharacterSave snapshot() const;
    void reset(std::string_view name);
    void load_character(const SavedCharacter& saved);
    void start_career(const NewHunter& chosen, bool fresh_ledger);
    void open_ledger(bool fresh);

    HunterState hunter_;
    std::string player_name_ = "Hunter";
    bool logged_in_ = false;
    std::shared_ptr<files::Lock> lock_;  // keeps other programs from playing this hunter
    CoopRole coop_role_ = CoopRole::none;
    std::string solo_world_;  // its label; empty for the main save
    std::int64_t solo_world_seed_ = -1;
    int party_port_ = 0;  // while a party's character plays

    std::optional<Player> solo_before_party_;
    struct UnsavedParty {
        files::Path path;
        CharacterSave save;
        std::shared_ptr<files::Lock> lock;
    };
    std::optional<UnsavedParty> unsaved_party_;  // of a party that ended while the disk was full

    bool dirty_ = false;
    bool disk_fails_ = false, disk_warning_shown_ = false;
    double save_timer_s_ = 0;
    SaveWriter writer_;
    PlayTime play_time_;
    std::uint64_t revision_ = 0;
    Rng rng_ = Rng::from_entropy();
    ActiveIndicators indicators_;
    mutable EffectiveSkills effective_skills_;

    std::vector<HuntLink*> hunts_;
    HavenLink* haven_ = nullptr;
    LairBook* lair_book_ = nullptr;
};

}

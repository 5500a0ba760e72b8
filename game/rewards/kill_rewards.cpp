#include "game/rewards/kill_rewards.hpp"

#include "game/content/progression.hpp"
#include "game/creatures/proto_creature.hpp"
#include "game/hunter/proto_player.hpp"
#include "game/session/deeds/goals.hpp"
#include "game/session/deeds/places.hpp"
#include "game/session/deeds/skills.hpp"

namespace qf {

void KillRewards::creature_died(ProtoCreature& creature, const Hit&) {
    record_defeat(creature);
    ++session_.change().kills;
    feed_flasks();
    credit_experience(creature);
}

void KillRewards::record_defeat(const ProtoCreature& creature) {
    const CreatureEntry& species = creature.entry();
    if (creature.is_boss()) {
        const Biome home = stage().world.biome_at(creature.pack_anchor);
        deeds::record_hunt_biome_event(session_, BiomeEvent::boss, {{"biome", word_of(home)}});
    } else {
        deeds::record_hunt_biome_event(
            session_, BiomeEvent::mob,
            {{"archetype", creature.archetype().word}, {"elite", creature.is_elite() ? "true" : "false"}});
    }
    if (session_.plays_alone() && !species.id.empty())
        deeds::record_hunt_annals(session_,
                                  {AnnalsEvent::defeat, species.id, species.name, creature.is_elite()});
}

void KillRewards::feed_flasks() {
    for (ProtoPlayer& hunter : stage().hunters)
        if (hunter.flask.count_kill() && hunter.role == HunterRole::local)
            stage().tell(FieldHint{hunter.id(), "msg_flask_charge"});
}

// Whoever fights above their level learns faster.
void KillRewards::credit_experience(const ProtoCreature& creature) {
    const int level = session_.hunter().level, above = std::max(creature.spawn_level() - level, 0);
    const int bonus = std::min((above + 4) / 5, 9);
    if (level < ProtoProgression::mastery_start) session_.change().risk_xp += bonus;
    const std::optional<mastery::Gain> gain = deeds::record_mastery_kill(session_, 1 + bonus);
    if (!grant_level_ups(gain ? gain->points : 0) && gain) tell_mastery(*gain);
}

bool KillRewards::grant_level_ups(int mastery_points) {
    const HunterState& now = session_.hunter();
    const bool mastery = now.level >= ProtoProgression::mastery_start;
    const int level = mastery ? session_.mastery_level()
                              : ProtoProgression::pre_mastery_status(now.kills + now.risk_xp).level;
    const int levels = level - now.level;
    if (levels <= 0) return false;

    HunterState& hunter = session_.change();
    const int attribute_points = levels * ProtoProgression::points_per_level;
    hunter.level = level;
    hunter.training.attribute_points += attribute_points;
    if (!mastery) hunter.skills.skill_points += levels;  // mastery has paid its own
    deeds::record_hunt_biome_level(session_);

    ProtoPlayer* body = own_hunter();
    if (!body) return true;
    body->refresh_on_level_up(
        ProtoLang::t("msg_level_points", attribute_points, mastery ? mastery_points : levels));
    stage().tell(PlayUi{Sfx::victory, -6});
    stage().tell(Aura{.who = body->id(), .tone = Tone::gold, .life = 0.8f});
    stage().tell(Orbital{.at = body->place, .radius = 15, .life = 0.42f, .colour = Color(0xffd166)});
    return true;
}

void KillRewards::tell_mastery(const mastery::Gain& gain) {
    const ProtoPlayer* body = own_hunter();
    if (!body) return;
    const bool prestige = gain.prestige > 0;
    stage().tell(FieldHint{body->id(), prestige ? "msg_mastery_prestige" : "msg_mastery_level",
                           prestige ? gain.prestige : gain.level});
    stage().tell(PlayUi{Sfx::victory, -6});
}

ProtoPlayer* KillRewards::own_hunter() const {
    for (ProtoPlayer& hunter : stage().hunters)
        if (hunter.role == HunterRole::local) return &hunter;
    return nullptr;
}

}

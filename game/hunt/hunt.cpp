#include "game/hunt/hunt.hpp"

#include "game/creatures/proto_creature.hpp"

#include <fmt/format.h>
#include <fmt/ranges.h>

namespace qf {

namespace {

constexpr float gold_lost = 0.25f;

// The countries that may lie in a solo world. They are named one by one, so that
// the world stays as it is when the game learns of new ones.
std::vector<std::string> all_countries() {
    return {words<Biome>.begin(), words<Biome>.begin() + static_cast<int>(Biome::duduzivor_keep)};
}

WorldSetup setup_for(const HuntPlan& plan) {
    const HuntResume& resume = plan.resume;
    if (resume.empty())
        return {.forced_seed = plan.seed,
                .biome_pool = plan.keeps_place ? fmt::format("{}", fmt::join(all_countries(), ",")) : ""};
    return {.forced_seed = static_cast<std::uint32_t>(resume.seed),
            .biome_pool = fmt::format("{}", fmt::join(resume.biomes, ",")),
            .mountain_passes = resume.mountain_passes,
            .boot_position = Vec2(resume.x, resume.y)};
}

}

HuntPlan HuntPlan::of(const Session& session) {
    if (session.solo_world().empty() || !session.can_use_solo_checkpoint()) return {};
    return {.seed = static_cast<std::uint32_t>(session.solo_world_seed()),
            .resume = session.hunter().travels.hunt_resume,
            .keeps_place = true};
}

Hunt::Hunt(Session& session, Jobs& jobs, HuntPlan plan)
    : session_(session),
      plan_(std::move(plan)),
      streamer_(jobs, setup_for(plan_)),
      stage_(streamer_.world(), *this, Rng::from_entropy().next()) {}

bool Hunt::boot() {
    if (player_) return true;
    if (!streamer_.boot() || failed()) return false;
    const HuntResume& resume = plan_.resume;
    auto hunter = std::make_unique<ProtoPlayer>(session_);
    hunter->teleport(resume.empty() ? world().spawn_point() : world().resume_point(Vec2(resume.x, resume.y)));
    player_ = &stage_.add(std::move(hunter));
    outfit_.fit(*player_);
    return true;
}

void Hunt::step(double real_seconds) {
    day_s += Body::step_s;
    stage_.step(real_seconds);
    streamer_.follow(player_->place);
}

// Before everybody moves.
void Hunt::step() {
    outfit_.fit(*player_);
    if (respawn_left_s_ > 0) {
        respawn_left_s_ = counted_down(respawn_left_s_, Body::step_s);
        if (respawn_left_s_ <= 0) player_->respawn(world().spawn_point());
    }
    prowlers_.step(stage_, *player_);
}

void Hunt::on_creature_died(ProtoCreature&) {
    ++session_.change().kills;
    if (player_->flask.count_kill()) stage_.tell(FieldHint{player_->id(), "msg_flask_charge"});
}

void Hunt::on_player_death(ProtoPlayer& who) {
    const auto lost = static_cast<std::int64_t>(static_cast<double>(session_.hunter().gold) * gold_lost);
    if (lost > 0) session_.change_gold(-lost, "death");
    stage_.tell(FieldHint{who.id(), "msg_died", lost});
    respawn_left_s_ = respawn_after_s;
}

void Hunt::keep_place() {
    if (!player_ || !plan_.keeps_place) return;
    HuntResume& resume = session_.change().travels.hunt_resume;
    if (resume.empty()) resume.biomes = all_countries(), resume.mountain_passes = true;
    resume.seed = world().hunt_seed();
    resume.x = player_->place.x;
    resume.y = player_->place.y;
}

void Hunt::return_home() {
    if (player_) player_->flask.refill();
    keep_place();
    session_.save();
}

}

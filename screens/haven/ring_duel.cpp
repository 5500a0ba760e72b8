/*
 * Runs the exhibition in the ring and shows it with its score and the mood of the spectators.
 * `step` advances the fight, and `frame` gives each new round a view of its own, listens for its
 * blows and lets the excitement fade. `draw` shows a round only once `frame` has made its view.
 * The number of the latest round shown is shared by all instances, so a new one carries on from
 * there.
 */
#include "screens/haven/ring_duel.hpp"

#include "engine/text/lang.hpp"
#include "game/arena/policy.hpp"
#include "game/content/haven_places.hpp"
#include "game/stage/happenings.hpp"
#include "view/bodies/duel_view.hpp"
#include "view/kit/depths.hpp"
#include "view/kit/theme.hpp"

namespace qf {

namespace {

constexpr Vec2 score_at{197, 99}, sand_middle{320, 184};  // sand_middle: the middle of the visible sand
constexpr std::array side_colours{Color(0x77d9de), Color(0xf1a46b)};
constexpr Color score_gold(0xe3c18b), score_ink(0.045f, 0.04f, 0.055f, 0.94f);

// Creatures fight by their default policy. Hunters are scripted and also get `show_policy`.
std::vector<Exhibition::Round> rounds() {
    auto side = [](const char* name, const char* policy) {
        return MatchSide{"core.arena." + std::string(name), policy};
    };
    auto hunter = [](const char* name) {
        return MatchSide{"core.arena." + std::string(name), "scripted", show_policy};
    };
    return {{{side("gloamfen_stalker", "default"), side("cinder_drake", "default")}, {0.511f, 0.45f}},
            {{hunter("dusk_revenant"), side("fen_boar_alpha", "default")}, {2.5f, 2.1f}},
            {{hunter("pale_concord"), hunter("bloodwarrant")}, {9.2f, 9.3f}}};
}

std::string title_of(const Exhibition::Score& score) {
    constexpr std::array<std::string_view, 3> kinds{"hv_exhibition_wild", "hv_exhibition_mixed",
                                                    "hv_exhibition_hunters"};
    // The number of hunters, 0 to 2, is the index into `kinds`, so their order matters: one hunter
    // against a creature gives 1, the mixed title.
    const int hunters = score.sides[0].hunter + score.sides[1].hunter;
    switch (score.outcome) {
        case Duel::Outcome::open: return std::string(lang::t(kinds[static_cast<std::size_t>(hunters)]));
        case Duel::Outcome::draw: return std::string(lang::t("hv_exhibition_draw"));
        case Duel::Outcome::first: return lang::t("hv_exhibition_winner", score.sides[0].name);
        case Duel::Outcome::second: break;
    }
    return lang::t("hv_exhibition_winner", score.sides[1].name);
}

}

Exhibition RingDuel::exhibition(Rng rng, int seen) { return Exhibition(rounds(), rng, seen); }

static int rounds_seen = 0;  // so that the next visit shows the next round

RingDuel::RingDuel(const Program* light, Rng rng)
    : light_(light), exhibition_(exhibition(rng, rounds_seen)) {}
// Defined here, where `DuelView` is complete: the header only declares it, and the `unique_ptr`
// needs the whole type to delete it.
RingDuel::~RingDuel() = default;

void RingDuel::step() {
    if (!paused) exhibition_.step();
}

void RingDuel::frame(const FrameTime& time) {
    // Without a score there is no round to show, so the view goes too.
    if (!exhibition_.score()) return view_.reset();
    if (!view_ || shown_ != exhibition_.number()) {
        view_.reset();  // its stage no longer exists
        view_ = std::make_unique<DuelView>(exhibition_.stage(), light_, DuelView::ViewedFrom::far);
        rounds_seen = shown_ = exhibition_.number();
        // Each round has its own stage, so the listener is set up again together with the view.
        blows_ = exhibition_.stage().hear<Struck>([this](const Struck& told) {
            constexpr float a_great_blow = 0.12f;  // as a share of a fighter's health
            // A blow that takes 6% of the health gives 0.5, and one of 12% or more gives 1, as
            // does a fatal one. The maximum keeps a light blow from calming the spectators.
            excitement_ = std::max(excitement_, told.fatal ? 1 : std::min(told.share / a_great_blow, 1.0f));
        });
    }
    // Comes after the view is made, so that a paused duel can still be drawn. The excitement
    // stands still as well.
    if (paused) return;
    view_->frame(time);
    constexpr float lasts_s = 1.6f;
    // Full excitement is gone after 1.6 s if no other blow lands; after 0.8 s it is at 0.5.
    excitement_ = std::max(excitement_ - static_cast<float>(time.seconds) / lasts_s, 0.0f);
}

void RingDuel::draw(Canvas& canvas) {
    // A step may have begun the next round since the last frame. The view still belongs to the
    // former stage then, so nothing is drawn until `frame` replaces it.
    if (!view_ || shown_ != exhibition_.number()) return;
    view_->draw(canvas, {.center = Vec2(haven::art_size) / 2.0f - sand_middle});
    if (shows_score) draw_score(canvas);
}

// Each health bar shrinks towards its fighter's side.
void RingDuel::draw_score(Canvas& canvas) const {
    // Each side gets 246 / 2 - 4 = 119 pixels, which leaves a gap of 8 in the middle.
    constexpr float width = 246, side_width = width / 2 - 4;
    const auto score = exhibition_.score();
    if (!score) return;
    auto scope = canvas.push();
    canvas.depth(depth::screen::hud);
    canvas.transform(Transform::move(score_at));
    canvas.rect({{-2, -3}, {width + 4, 24}}, score_ink);
    canvas.rect({{0, 20}, {width, 1}}, score_gold.with_alpha(0.45f));
    canvas.text(title_of(*score), {width / 2, 7},
                {.size = theme::size_body, .color = score_gold, .align = Align::center});
    for (std::size_t i = 0; i < 2; ++i) {
        const Exhibition::Side& side = score->sides[i];
        // Rounded down to whole pixels: half the health gives 59 of 119. The first bar then covers
        // 0 to 59, the second 187 to 246, so both empty from the middle outwards.
        const float left = i == 0 ? 0 : width - side_width, length = std::floor(side_width * side.health);
        canvas.text((side.hunter ? "[AI] " : "") + std::string(side.name), {i == 0 ? 0 : width, 15},
                    {.size = theme::size_body,
                     .color = side_colours[i].mixed({1, 1, 1}, 0.35f),
                     .align = i == 0 ? Align::left : Align::right});
        canvas.rect({{left, 17}, {side_width, 2}}, side_colours[i].with_alpha(0.2f));
        canvas.rect({{i == 0 ? 0 : width - length, 17}, {length, 2}}, side_colours[i]);
    }
}

}

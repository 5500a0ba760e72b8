#include "view/bodies/dressed_hunter.hpp"

#include "engine/atlas/atlas.hpp"
#include "engine/base/text_map.hpp"
#include "game/frames/actor_frames.hpp"
#include "game/items/item_tables.hpp"
#include "game/settings/settings.hpp"
#include "game/skills/hunter_class.hpp"
#include "view/bodies/bodies_view.hpp"
#include "view/bodies/body_pictures.hpp"
#include "view/kit/soft_pictures.hpp"

#include <fmt/format.h>

namespace qf {

namespace {

// --- pictures ---

using Frames = std::vector<Picture>;

// All painted ornaments by name, like "wings/rimecrest_wings", with their frames.
TextMap<Frames> painted_ornaments() {
    TextMap<Frames> all;
    for (const AtlasPicture& entry : read_atlas(art_folder(), "worn").value_or(Atlas{}).pictures)
        all[entry.name.substr(0, entry.name.rfind('/'))].push_back(picture("worn/" + entry.name));
    return all;
}

const Frames* frames_of(std::string_view name) {  // null if it has no art of its own
    static const TextMap<Frames> painted = painted_ornaments();
    const auto found = painted.find(name);
    return found == painted.end() ? nullptr : &found->second;
}

Picture running(std::string_view name, double seconds, double fps) {
    const Frames* frames = frames_of(name);
    return frames ? (*frames)[static_cast<std::size_t>(seconds * fps) % frames->size()] : Picture();
}

// Ornaments with a motif of their own; all others show their element's.
struct Motif {
    std::string_view of, name;
};
constexpr std::array<Motif, 18> motifs{{{"fire", "flame"},
                                        {"frost", "crystal"},
                                        {"storm", "lightning"},
                                        {"venom", "veil"},
                                        {"umbral", "eclipse"},
                                        {"blood", "ember"},
                                        {"core.cosmetic.pollen_step", "reeds"},
                                        {"core.cosmetic.windfall", "leaves"},
                                        {"core.cosmetic.loose_feathers", "leaves"},
                                        {"core.cosmetic.fen_lanterns", "lantern"},
                                        {"core.cosmetic.tallow_halo", "lantern"},
                                        {"core.cosmetic.bell_afterglow", "bells"},
                                        {"core.cosmetic.curfew", "bells"},
                                        {"core.cosmetic.slow_burn", "ember"},
                                        {"core.cosmetic.chimney_breath", "ember"},
                                        {"core.cosmetic.incense_trail", "veil"},
                                        {"core.cosmetic.held_breath", "veil"},
                                        {"core.cosmetic.unpaid_shadow", "veil"}}};

// If players turn this off, each piece shows the art of its kind instead of its own.
bool shows_own_art() { return settings().display.own_cosmetic_art; }

const Motif* motif_named(std::string_view name) {
    const auto found = std::ranges::find(motifs, name, &Motif::of);
    return found == motifs.end() ? nullptr : &*found;
}

std::string_view motif_of(const Ornament& aura) {
    const Motif* motif = shows_own_art() ? motif_named(aura.id) : nullptr;
    if (!motif) motif = motif_named(aura.style);
    return motif ? motif->name : "";
}

const Frames* wings_of(const Ornament& wings) {
    const auto key = items::content_key(wings.id);
    const Frames* own = shows_own_art() ? frames_of(fmt::format("wings/{}", key)) : nullptr;
    if (own) return own;
    return frames_of(wings.style == "feather" ? "wings/vesper_wings"
                     : wings.style == "moth"  ? "wings/everbloom_wings"
                                              : "wings/gloamfen_wings");
}

// --- one hunter ---

// The tint that blows and ice give to everything a hunter wears. That of a class is left out: it is only for
// skin and cloth.
Color cast_on(const HunterLook& look) {
    const Color own = hunter_class(look.worn->class_id).tint, all = look.body.tint;
    return {all.r / own.r, all.g / own.g, all.b / own.b, all.a};
}

// Draws what hangs on a body. Places are relative to where it stands, as if it faced right.
class Wearer {
public:
    Wearer(Canvas& canvas, const HunterLook& look, Vec2 at, const WornMotion& motion)
        : canvas_(canvas), look_(look), worn_(*look.worn), motion_(motion), scope_(canvas.push()) {
        const SpriteLook& body = look.body;
        const FrameSet* set = body.anim.set();
        const Vec2 scale = body.place.scale;
        const Vec2 below_middle = set ? -set->root_offset().value_or(Vec2(0, -set->height / 2)) : Vec2(0);
        const Vec2 feet = body.place.offset + below_middle;
        canvas.transform(Transform::move(at) * body.pose *
                         Transform::move(body.place.position + feet * scale) *
                         Transform::scale({body.place.flip ? -scale.x : scale.x, scale.y}));
        is_small_ = !set || set->armor_hunter_rig != HunterRig::lumen;
        if (!is_small_ && body.anim.body()) points_ = *body.anim.body();
        seated_ = set && set->hunter_seated;
        has_bow_ = set && set->archer_hunter;
        flash_ = cast_on(look);
    }

    void draw_behind() const {
        for (const ArmorSetDef& set : items::armor_sets())
            if (const auto worn = worn_.armor.effects.find(items::content_key(set.id));
                worn != worn_.armor.effects.end())
                draw_set(set.glow, worn->second);
        if (const Ornament* aura = find("aura")) draw_aura(*aura);
        if (const Ornament* wings = find("wings")) draw_wings(*wings);
        if (const Ornament* beads = find("necklace")) draw_beads(*beads, false);
        if (worn_.attack_fire && shows_back()) draw_fire();
    }

    void draw_before() const {
        if (!shows_back()) {
            for (const std::string& relic : worn_.armor.prestige) draw_relic(relic);
            if (worn_.attack_fire) draw_fire();
        }
        if (const Ornament* attack = find("attack_effect")) draw_flare(*attack);
        if (const Ornament* beads = find("necklace")) draw_beads(*beads, true);
    }

private:
    const Ornament* find(const char* kind) const {
        const auto found = worn_.ornaments.find(kind);
        return found == worn_.ornaments.end() ? nullptr : &found->second;
    }
    // Makes a colour so bright that white parts of a picture burn out, and only darker ones keep the hue.
    static Color white_hot(Color colour) {
        const Color pale = colour.mixed(Color(), 0.2f);
        return {1.45f * pale.r, 1.45f * pale.g, 1.45f * pale.b, colour.a};
    }
    static Color colour_of(const Ornament& piece) {
        const WornElement* element = worn_element(piece.style);
        return piece.colour.value_or(element ? element->core : Color());
    }
    bool plays(std::string_view clip) const { return look_.body.anim.clip() == clip; }
    bool shows_back() const { return plays("spin") || plays("dodge"); }
    bool strikes() const { return plays("attack") || plays("heavy") || plays("spin"); }
    Vec2 waist() const { return points_.back + Vec2(3, 3); }

    void hang(const Picture& picture, Vec2 place, Color tint = {}) const {
        Sprite how = standing(picture, {});
        how.custom[3] -= place.y;  // it stands where its wearer stands
        how.tint = flash_ * tint;
        canvas_.sprite(picture, place, how);
    }

    void shine(Vec2 place, Vec2 radius, Color colour) const {
        auto scope = canvas_.push();
        canvas_.blend(Blend::add);
        canvas_.soft(true);
        canvas_.draw(sprites::glow_picture(), {place - radius, radius * 2.0f},
                     colour.with_alpha(colour.a * motion_.effects));
    }

    void draw_set(const SetGlow& glow, int pieces) const {
        if (motion_.effects <= 0) return;
        const bool whole = pieces >= 3;
        const Color colour = glow.color;
        shine({0, seated_ ? 4 : -2}, {whole ? 22 : 16, whole ? 9 : 6},
              colour.with_alpha(whole ? 0.5f : 0.32f));
        if (whole) shine(waist(), {17, 21}, colour.with_alpha(0.3f));
        hang(running("aura/" + glow.motif, motion_.seconds, 8), {0, seated_ ? 8 : 0},
             white_hot(colour).with_alpha(whole ? 0.95f : 0.6f));
    }

    void draw_aura(const Ornament& aura) const {
        const std::string_view motif = motif_of(aura);
        if (motif.empty()) return;
        const Color colour = colour_of(aura);
        shine(waist(), {22, 26}, colour.with_alpha(0.6f));
        hang(running("aura/" + std::string(motif), motion_.seconds + 0.4, 10), {0, seated_ ? 8 : 0},
             white_hot(colour));
    }

    // Wings beat slowly at rest and quickly while walking, open for a blow, and are swept back in a leap or a
    // saddle.
    void draw_wings(const Ornament& wings) const {
        const Frames* frames = wings_of(wings);
        if (!frames) return;
        const std::size_t wing_beats = frames->size() - 1, swept_wings = wing_beats;
        const double beats_per_s = plays("walk") ? 1.7 : 0.55;
        auto frame =
            static_cast<std::size_t>(motion_.seconds * beats_per_s * static_cast<double>(wing_beats)) %
            wing_beats;
        if (strikes()) frame = look_.body.anim.frame() < 2 ? 2 : 5;
        if (plays("dodge") || seated_) frame = swept_wings;
        hang((*frames)[frame], points_.back + Vec2(0, -1));
    }

    void draw_beads(const Ornament& beads, bool in_front) const {
        const int count = motion_.effects < 0.3f ? 1 : motion_.effects < 0.8f ? 2 : 3;
        for (int i = 0; i < count; ++i) {
            const Vec2 way =
                direction_at(tau * static_cast<float>(glm::fract(motion_.seconds / 3.2 + i / 3.0)));
            if ((way.y >= 0) != in_front) continue;
            const Vec2 at = glm::round(waist() + Vec2(14, 6) * way);
            shine(at, Vec2(5 + way.y), colour_of(beads).with_alpha(0.7f));
            auto scope = canvas_.push();
            canvas_.blend(Blend::add);
            canvas_.disk(at, 1.4f + 0.3f * way.y, colour_of(beads).mixed(Color(), 0.5f));
        }
    }

    void draw_relic(std::string_view relic) const {
        struct Place {
            std::string_view relic;
            Vec2 from_back;  // where it is sewn on
            Color glint;
        };
        constexpr std::array<Place, 5> places{{{"thundercrest_stormheart", {4.5f, 8}, Color(0x6ec0ff)},
                                               {"ivory_bloodseal", {7.5f, 12}, Color(0xff3050)},
                                               {"saltglass_inlay", {4.5f, 7.5f}, Color(0xffedbc)},
                                               {"rook_circuit", {9.5f, 9}, Color(0xff6977)},
                                               {"lamplighter_lens", {4.5f, 8}, Color(0xe4bdff)}}};
        const auto place = std::ranges::find(places, relic, &Place::relic);
        if (place == places.end()) return;
        const Vec2 at = points_.back + (is_small_ ? 0.64f : 1.0f) * place->from_back;
        hang(picture(fmt::format("worn/relic/{}", relic)), at);
        const double beat = glm::fract(motion_.seconds * 0.67);
        const float glint = beat < 0.24 ? std::sin(pi * static_cast<float>(beat / 0.24)) : 0;
        shine(at, Vec2(4 + 5 * glint), place->glint.with_alpha(0.12f + 0.6f * glint));
    }

    void draw_fire() const {
        const bool in_hand = hunter_class(worn_.class_id).shoots();
        const Vec2 root = in_hand ? points_.hand : points_.blade;
        shine(root - Vec2(0, 3), Vec2(9), Color(0xff8a3c).with_alpha(0.55f));
        hang(running("flame", motion_.seconds, 14), root);
    }

    // Draws a flare in the free hand, which all classes without a bow raise for a spell.
    void draw_spell_flare(std::size_t frame, Color colour) const {
        constexpr std::array<Vec2, 3> cast{{{5, -17}, {10, -17}, {13, -17}}},
            call{{{6, -9}, {11, -19}, {11, -25}}};
        const Vec2 hand = (plays("cast") ? cast : call)[frame];
        const float far = frame == 1 ? 11.0f : 8.0f;
        shine(hand, Vec2(far + 2), colour.with_alpha(0.7f));
        auto scope = canvas_.push();
        canvas_.blend(Blend::add);
        for (Vec2 ray : {Vec2(far, 0), Vec2(0, far)}) {
            const Vec2 aside = Vec2(ray.y, ray.x) * 0.16f;
            canvas_.polygon(std::array{hand - ray, hand + aside, hand + ray, hand - aside},
                            colour.with_alpha(0.8f));
        }
    }

    // Light runs along the blade while it strikes, and ends in a point beyond it.
    void draw_flare(const Ornament& attack) const {
        const int frame = look_.body.anim.frame();
        const bool spell = plays("cast") || plays("call");
        if ((!strikes() && !spell) || frame > 2) return;
        const Color colour = colour_of(attack);
        if (spell && !has_bow_) return draw_spell_flare(static_cast<std::size_t>(frame), colour);
        const Vec2 way = points_.blade - points_.hand, aside = Vec2(-way.y, way.x) * 0.3f;
        const std::array<Vec2, 4> blade{points_.hand, points_.blade + aside, points_.hand + way * 3.1f,
                                        points_.blade - aside};
        shine(points_.blade, Vec2(frame == 1 ? 13 : 9), colour.with_alpha(0.7f));
        auto scope = canvas_.push();
        canvas_.blend(Blend::add);
        canvas_.polygon(blade, colour.with_alpha(0.8f));
    }

    static constexpr BodyPoint usual_back{-3, -16}, usual_hand{4, -9}, usual_blade{7, -5};

    Canvas& canvas_;
    const HunterLook& look_;
    const WornLook& worn_;
    const WornMotion& motion_;
    Canvas::Scope scope_;
    struct Points {
        Vec2 back = usual_back, hand = usual_hand, blade = usual_blade;
        Points() = default;
        Points(const BodyPicture& body) : back(body.back), hand(body.hand), blade(body.blade) {}
    } points_;
    bool is_small_ = false, seated_ = false, has_bow_ = false;
    Color flash_;  // what blows and ice do to everything worn
};

// How far the mantle of a class has grown.
std::string_view mantle_at(int level) {
    return level >= 50 ? "mantle_3" : level >= 35 ? "mantle_2" : "mantle_1";
}

struct Layer {
    SpriteLook sprite;
    Cloth cloth;
};

// The layers that are painted in the pose of the body itself, from the skin outwards.
std::vector<Layer> layers_of(const HunterLook& look) {
    const WornLook& worn = *look.worn;
    const Cloth cloth{hunter_class(worn.class_id).cloth_hue, worn.trail.dye};
    SpriteLook untinted = look.body;
    untinted.tint = cast_on(look);
    const SpriteLook& body = cloth.dye == HunterDye::original ? look.body : untinted;
    std::vector<Layer> layers{{body, cloth}};
    auto put_on = [&layers](SpriteLook layer, std::string_view name, Cloth dyed = {}) {
        const FrameSet* frames = armor_frames(layer.anim.set(), name);
        if (!frames) return;
        layer.anim.wear(frames);
        layers.push_back({layer, dyed});
    };
    if (!worn.armor.pieces.contains(GearSlot::chest)) {
        if (worn.class_mantle)
            put_on(untinted, mantle_at(worn.level));
        else if (worn.trail.cape != HunterCape::none)
            put_on(body, worn.trail.cape == HunterCape::short_ ? "cape_short" : "cape_travel", cloth);
    }
    for (GearSlot slot : {GearSlot::boots, GearSlot::chest, GearSlot::helm})  // a coat hangs over boots
        if (const auto piece = worn.armor.pieces.find(slot); piece != worn.armor.pieces.end())
            put_on(untinted, piece->second);
    return layers;
}

}

namespace dressed_hunter {

void draw_figure(Canvas& canvas, const HunterLook& look, Vec2 at, Color tint) {
    for (const Layer& layer : layers_of(look))
        BodiesView::draw_sprite(canvas, layer.sprite, at, tint, layer.cloth);
}

void draw_outline(Canvas& canvas, const HunterLook& look, Vec2 at, float width, Color light) {
    constexpr Color dark(0x0b0d18);
    constexpr int copies = 8;
    std::vector<Layer> layers = layers_of(look);
    if (look.mount) layers.push_back({*look.mount, {}});
    for (auto [far, colour] : {std::pair(2 * width, dark), {width, light}})
        for (int i = 0; i < copies; ++i) {
            const Vec2 aside = far * direction_at(tau * static_cast<float>(i) / copies);
            for (const Layer& layer : layers)
                BodiesView::draw_shape(canvas, layer.sprite, at + aside, colour);
        }
}

void draw_with_back(Canvas& canvas, const HunterLook& look, Vec2 at, const WornMotion& motion) {
    if (look.mount) BodiesView::draw_sprite(canvas, *look.mount, at);
    if (!look.dead) Wearer(canvas, look, at, motion).draw_behind();
    draw_figure(canvas, look, at);
}

void draw_front(Canvas& canvas, const HunterLook& look, Vec2 at, const WornMotion& motion) {
    if (!look.dead) Wearer(canvas, look, at, motion).draw_before();
}

void draw(Canvas& canvas, const HunterLook& look, Vec2 at, const WornMotion& motion) {
    draw_with_back(canvas, look, at, motion);
    draw_front(canvas, look, at, motion);
}

void preload(const HunterLook& look) {
    for (const Layer& layer : layers_of(look)) preload_body(layer.sprite.anim);
    if (look.mount) preload_body(look.mount->anim);
}

void preload(const CreatureLook& rival) { preload(HunterLook{.body = rival.body, .worn = *rival.worn}); }

void draw(Canvas& canvas, const CreatureLook& rival, Vec2 at, const WornMotion& motion) {
    HunterLook look{.body = rival.body, .worn = *rival.worn, .dead = rival.dead};
    look.body.tint.a *= rival.alpha;
    draw(canvas, look, at, motion);
}

}

void HunterFigure::draw(Canvas& canvas, const HunterLook& look, Vec2 feet, float enlarged,
                        const WornMotion& motion) const {
    auto scope = canvas.push();
    canvas.transform(Transform::move(feet) * Transform::scale(Vec2(enlarged)));
    canvas.program(&program_);
    dressed_hunter::draw(canvas, look, {0, 0}, motion);
}

}

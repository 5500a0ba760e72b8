#include "paint/bodies/armor.hpp"

#include "paint/bodies/clays.hpp"

namespace qf::paint {

namespace {

struct Style {
    Clay base, plate, ornament;
};

// The fen's own leather and bone; iron that still burns; what the drowned wore; a storm cut to measure.
const std::array<Style, 4> styles{{
    {{.ramp = ramps::dark_fern, .grain = 0.1f, .lift = 0.03f}, clays::leather, clays::ivory},
    {{.ramp = ramps::dark_crimson, .lift = 0.02f}, {.ramp = ramps::iron, .gloss = 0.3f}, clays::flame},
    {{.ramp = {0x0c2036, 0x124450, 0x1c7070, 0x3ea890, 0x8edcb4, 0xecffe4}, .gloss = 0.25f},
     {.ramp = ramps::belly, .lift = 0.08f},
     {.ramp = ramps::rune, .glow = 0.9f}},
    {{.ramp = ramps::trousers, .lift = 0.04f},
     {.ramp = ramps::steel, .gloss = 0.15f, .lift = 0.06f},
     clays::bolt},
}};

const std::array<ArmorPiece, 17> pieces{{
    {"mirebound_boots", ArmorSlot::boots, 0},
    {"gloamhide_vest", ArmorSlot::chest, 0},
    {"fenwarden_helm", ArmorSlot::helm, 0},
    {"slagstride_boots", ArmorSlot::boots, 1},
    {"emberplate_coat", ArmorSlot::chest, 1},
    {"cinderwatch_helm", ArmorSlot::helm, 1},
    {"shoalguard_spurs", ArmorSlot::boots, 2},
    {"shoalguard_harness", ArmorSlot::chest, 2},
    {"shoalguard_crown", ArmorSlot::helm, 2},
    {"stormwake_greaves", ArmorSlot::boots, 3},
    {"stormwake_mantle", ArmorSlot::chest, 3},
    {"stormwake_visor", ArmorSlot::helm, 3},
    {"cape_short", ArmorSlot::cape, 0},
    {"cape_travel", ArmorSlot::cape, 1},
    {"mantle_1", ArmorSlot::mantle, 0},
    {"mantle_2", ArmorSlot::mantle, 1},
    {"mantle_3", ArmorSlot::mantle, 2},
}};

void boots(ClayModel& m, const HunterJoints& j, const Style& style) {
    for (std::size_t leg = 0; leg < 2; ++leg) {
        Vec3 foot = j.foot[leg], shin = lerp(j.knee[leg], foot, 0.12f);
        Vec3 toes = unit(Vec3(j.front.x, j.front.y, 0)), aside = unit(Vec3(j.side.x, j.side.y, 0));
        m.part();
        m.limb(shin, foot + up * 0.5f, 2.7f * j.bulk, 2.1f * j.bulk, style.base, 1);
        m.egg(foot + toes * 1.2f - up * 0.1f, {2.1f, 3.1f, 1.8f}, up, aside, style.base, 1);
        m.part();
        m.egg(shin, {3.1f * j.bulk, 3.0f * j.bulk, 1.3f}, unit(shin - foot), aside, style.plate);
        m.part();
        m.block(lerp(shin, foot, 0.5f) + toes * 1.9f, {1.2f, 0.7f, 2.0f}, unit(shin - foot), aside, 0.4f,
                style.plate);
        m.part();
        m.limb(foot - toes * 1.6f + up * 1.0f, foot - toes * 3.8f + up * 2.2f, 0.7f, 0.15f, style.ornament);
    }
}

void chest(ClayModel& m, const HunterJoints& j, const Style& style, int kind) {
    const float bulk = j.bulk * (j.look->robe ? 1.22f : 1.0f);  // over a robe, not under it
    const Vec3 ahead = j.front * (j.look->robe ? 1.5f : 0.0f);
    m.part();
    m.limb(j.hip + j.high * 1.6f, j.chest + j.high * 0.6f, 4.4f * bulk, 5.1f * bulk, style.base, 2);
    for (int i = -3; i <= 3; ++i) {  // a skirt of plates
        auto n = static_cast<float>(i);
        Vec3 top = j.hip + j.side * (n * 1.35f * bulk) + j.front * (2.6f - std::abs(n) * 0.5f) + ahead;
        m.part();
        m.limb(top, top - up * 4.6f + j.side * (n * 0.3f) + j.front * 0.9f, 1.6f, 1.2f,
               i % 2 ? style.plate : style.base);
        if (!j.look->robe) continue;
        m.part();
        m.limb(top - j.front * 3.4f, top - j.front * 4.6f - up * 6.2f + j.side * (n * 0.7f), 1.9f, 2.5f,
               style.base, 2);
    }
    m.part();
    m.egg(j.chest + ahead + j.front * 2.2f - j.high * 0.4f, {4.4f * bulk, 3.4f, 3.8f}, j.high, j.side,
          style.plate);
    m.part();
    m.ball(j.chest + ahead + j.front * 5.4f, 1.2f, style.ornament);
    for (float side : {-1.0f, 1.0f}) {
        Vec3 shoulder = j.chest + j.high * 3.0f + j.side * (side * 5.6f * bulk);
        Vec3 out = unit(j.high + j.side * (side * 0.8f));
        m.part();
        m.egg(shoulder, {3.3f, 3.7f, 2.1f}, out, j.side, style.plate);
        m.part();
        m.egg(shoulder - out * 1.7f, {3.5f, 3.8f, 1.2f}, out, j.side, style.base);
        if (kind == 1) continue;
        m.part();
        m.limb(shoulder + out, shoulder + out * 4.0f - j.front * 1.5f, 1.1f, 0.15f, style.ornament);
    }
}

void helm(ClayModel& m, const HunterJoints& j, const Style& style, int kind) {
    auto h = [&](float ahead, float above, float out) {
        return j.head + j.head_front * ahead + j.head_high * above + j.head_side * out;
    };
    m.part();
    m.egg(h(-0.4f, 0.2f, 0), {6.0f, 5.8f, 6.2f}, j.head_high, j.head_side, style.plate);
    for (float side : {-1.0f, 1.0f})
        m.limb(h(0.8f, 0, side * 5.0f), h(1.2f, -5.0f, side * 4.2f), 1.3f, 1.0f, style.plate, 1);
    m.egg(h(6.2f, -2.0f, 0), {4.6f, 4.6f, 4.6f}, j.head_high, j.head_side, clays::shade).carves = true;
    m.part();
    for (int i = -2; i <= 2; ++i) {  // the brow
        float at = static_cast<float>(i) * 0.42f, next = at + 0.42f;
        if (i == 2) break;
        m.limb(h(5.6f * std::cos(at), 2.3f, 5.8f * std::sin(at)),
               h(5.6f * std::cos(next), 2.3f, 5.8f * std::sin(next)), 0.9f, 0.9f, style.base, 0.3f);
    }
    for (float side : {-1.0f, 1.0f}) {
        m.part();
        Vec3 root = h(0.5f, 4.2f, side * 3.8f);
        if (kind == 0) {  // antlers
            m.limb(root, h(-1.5f, 9.0f, side * 6.0f), 0.9f, 0.6f, style.ornament, 0.3f);
            m.limb(h(-0.6f, 7.0f, side * 5.2f), h(2.0f, 9.5f, side * 5.4f), 0.6f, 0.15f, style.ornament,
                   0.3f);
        } else if (kind == 2) {  // fins
            m.plate(root, h(-3.5f, 9.5f, side * 5.0f), h(-4.5f, 3.0f, side * 5.0f), 0.5f, style.base);
        } else if (kind == 3) {  // wings of steel, swept back
            m.limb(root, h(-6.5f, 7.5f, side * 6.0f), 1.2f, 0.15f, style.plate, 0.3f);
            m.limb(h(0, 2.8f, side * 4.6f), h(-6.0f, 4.6f, side * 6.4f), 1.0f, 0.15f, style.ornament, 0.3f);
        }
    }
    if (kind != 1) return;
    m.part();  // a comb of embers
    for (int i = 0; i < 5; ++i) {
        float at = static_cast<float>(i);
        m.limb(h(2.6f - at * 1.7f, 5.2f - at * at * 0.16f, 0), h(1.0f - at * 2.2f, 9.0f - at * 0.9f, 0), 1.3f,
               0.2f, style.ornament, 0.6f);
    }
}

}

std::span<const ArmorPiece> armor_pieces() { return pieces; }

HelmClay helm_clay(const ArmorPiece& helm) {
    const Style& style = styles[static_cast<std::size_t>(helm.style)];
    return {&style.plate, &style.base};
}

void wear(ClayModel& model, const HunterJoints& joints, const ArmorPiece& piece) {
    const Style& style = styles[static_cast<std::size_t>(piece.style)];
    model.layer(armor_layer);
    if (piece.slot == ArmorSlot::cape || piece.slot == ArmorSlot::mantle)
        hang_back_piece(model, joints, piece);
    if (piece.slot == ArmorSlot::boots) boots(model, joints, style);
    if (piece.slot == ArmorSlot::chest) chest(model, joints, style, piece.style);
    if (piece.slot == ArmorSlot::helm) helm(model, joints, style, piece.style);
    model.layer(0);
}

}

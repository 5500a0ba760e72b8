/*
 * Draws the icons of equipment and lists them by name in gear(). A builder adds layers one after
 * another to a local Relief and returns it by value, often joined by + to a smaller sign that at
 * has placed. The relief's turn is state that the layers added after it take on, so the order of
 * those lines matters. pendant and signet are frames for a sign handed in from the table, and
 * circuit builds on signet in turn. The third field of an entry decides whether icons.cpp also
 * paints the item in the colours of the rarities.
 */
#include "paint/icons/forms.hpp"
#include "paint/icons/icons.hpp"
#include "paint/icons/signs.hpp"

namespace qf::paint::icons {

using namespace ramps;

// What hangs on a neck chain instead of a gem.
static Relief pendant(const Relief& hanging, float size = 0.66f) {
    // Both halves of the chain end at {14, 11} and are joined into one shape, so that they share
    // one bevel and show no seam where they meet.
    Relief r;
    r.add(both(path({{4.6f, 1}, {7, 7.4f}, {14, 11}}, 0.8f, 0.8f),
               path({{23.4f, 1}, {21, 7.4f}, {14, 11}}, 0.8f, 0.8f)),
          gold, 0.9f, 0.4f, 0.3f);
    // The centre rises as the sign grows, so that its foot stays where it is. At 0.66 the centre
    // lies at 27 - 8.58 = 18.42, and a point 13 units below the sign's own centre lands on 27,
    // whatever the size.
    return std::move(r) + at(hanging, {14, 27 - 13 * size}, size);
}

// What a ring bears instead of a gem.
static Relief signet(const Ramp& metal, const Relief& sign, float size = 0.54f) {
    Relief r;
    // The hole lies 0.6 lower than the band around it, so the band is 3.6 thick at the top, behind
    // the plate, and 2.4 at the bottom. form is used because the metal comes from the caller and
    // may be a ramp of light.
    form(r, cut(disc({14, 18}, 9), disc({14, 18.6f}, 6)), metal, 1.7f);
    form(r, disc({14, 8.2f}, 7.4f), metal, 1.6f, 0.2f);
    // A dark ground, sunk below the plate, against which the sign stands out. It leaves a rim of
    // 7.4 - 5.7 = 1.7 units of metal.
    r.add(disc({14, 8.2f}, 5.7f), night, 2, -0.6f);
    return std::move(r) + at(sign, {14, 8.2f}, size);
}

static Relief ironmaw() {
    Relief r = sword(iron);
    // The teeth below are written down as if the blade stood upright along x = 14, and the turn
    // lays them along the slanted one. It has to be set before they are added.
    r.turn = 45;
    for (int i = 0; i < 4; ++i) {
        // The rows start at y = 3, 7, 11 and 15. The left tooth mirrors the right one at x = 14,
        // so each x there is 28 minus its counterpart; change both together.
        float y = 3 + 4 * static_cast<float>(i);
        r.add(polygon({{17, y - 1.6f}, {20.6f, y + 1.4f}, {16.6f, y + 2.4f}}), steel, 0.9f, 0.5f);
        r.add(polygon({{11, y - 1.6f}, {7.4f, y + 1.4f}, {11.4f, y + 2.4f}}), steel, 0.9f, 0.9f);
    }
    return r;
}

static Relief emberfang() {
    Relief r = sword(steel);
    // Relies on sword() adding its blade as the first layer. If the layers there change order,
    // this removes another part and the steel blade stays.
    r.layers.erase(r.layers.begin());  // its blade is a tooth that still burns
    Relief blade;
    // The halo is added before the turn is set, so its centre is given as it appears in the
    // picture, while the blade after it is drawn upright and turned by 45.
    blade.halo({18, 9}, 9, flame[2].with_alpha(0.5f));
    blade.turn = 45;
    blade.shine(
        cut(polygon({{19.4f, -6}, {19, 6}, {17, 18.6f}, {10.6f, 18.6f}, {10.6f, 8}, {13.6f, 0}}, 0.4f),
            disc({25, 4}, 6)),
        flame, 3.4f, -0.4f);
    // The blade goes before the rest of the sword, the place its layer had in the original order,
    // so that the hilt closes over its lower end.
    return at(std::move(blade) + r, {13.4f, 14.6f}, 0.9f);
}

static Relief compass() {
    Relief r;
    r.add(disc({14, 15.4f}, 11.4f), gold, 1.9f, 0, 0.5f);
    r.add(disc({14, 15.4f}, 8.8f), ivory, 3, 0.7f);
    r.add(spikes({14, 15.4f}, 4, 7.8f, 1.6f), teal, 1, 0.4f);
    // Only the two halves of the needle are turned; the case, the dial and the star were added
    // before and stay upright. Both halves have their base on y = 15.4, the height of the dial's
    // centre.
    r.turn = 38;
    r.add(polygon({{14, 7}, {16.4f, 15.4f}, {11.6f, 15.4f}}), blood, 0.9f, 1).tone = halves(14);
    r.add(polygon({{14, 23.6f}, {16.4f, 15.4f}, {11.6f, 15.4f}}), steel, 0.9f, 0.6f).tone = halves(14);
    // Without this the small ring at the top would be swung round with the needle.
    r.turn = 0;
    r.add(cut(disc({14, 2.6f}, 2.6f), disc({14, 2.6f}, 1.2f)), gold, 1, 0.4f);
    return r;
}

static Relief spurs(const Ramp& metal, const Ramp& skin_of) {
    Relief r = boots(skin_of);
    // The metal is a parameter, bolt for one pair and rose for the other, so form decides whether
    // the wheel shines or is shaded.
    form(r, spikes({3.4f, 22.6f}, 6, 4.6f, 2), metal, 1.2f, 0.8f);
    r.add(disc({3.4f, 22.6f}, 1.2f), gold, 1, 0.8f);
    return r;
}

// A tooth that the tide brought in, a dark sun in its hilt.
static Relief eclipsetide_fang() {
    Relief r;
    // The tone darkens bands by their distance from the centre of the horn's curve, so they run
    // along the tooth and bend with it. The sine repeats every 2 * pi / 1.9, about 3.3 units, and
    // is above 0.7 for about 0.84 of them.
    r.add(horn({20.6f, 22.6f}, 14.2f, 176, 278, 4.9f, 0.3f), ivory, 4, 0.5f, 0.3f).tone = [](Vec2 p) {
        return std::sin(glm::length(p - Vec2(20.6f, 22.6f)) * 1.9f) > 0.7f ? -0.7f : 0.0f;
    };
    r.add(limb({2, 20.6f}, {11.6f, 21.6f}, 1.7f, 1.7f), gold, 1.6f, 0, 0.4f);
    r.add(disc({7, 22.4f}, 4.6f), gold, 2, 0, 0.4f);
    r.add(disc({7, 22.4f}, 3.1f), night, 3, -1.4f);
    // A disc less an equal one moved by {1.1, 0.8} leaves a sickle on the upper left, about 1.36
    // units at its thickest.
    r.shine(cut(disc({7, 22.4f}, 3.1f), disc({8.1f, 23.2f}, 3.1f)), rune, 0.9f, 1.6f);
    return r;
}

// A moon split by its own light.
static Relief moonbreak_talisman() {
    Relief r;
    r.add(both(limb({6, 1}, {10.5f, 8}, 0.6f, 0.6f), limb({22, 1}, {17.5f, 8}, 0.6f, 0.6f)), gold, 0.9f);
    r.add(disc({14, 16.4f}, 9.6f), gold, 1.6f, -0.2f, 0.4f);
    // The craters are only a darker tone within three circles. The shape itself stays a smooth
    // disc, so the crack of light can run over it unbroken.
    r.add(disc({14, 16.4f}, 8), ivory, 6, 0.3f).tone = [](Vec2 p) {
        bool crater = glm::length(p - Vec2(11, 19.4f)) < 1.9f || glm::length(p - Vec2(17.8f, 13)) < 1.4f ||
                      glm::length(p - Vec2(17.6f, 20)) < 1.1f;
        return crater ? -1.1f : 0.0f;
    };
    r.shine(polygon({{15.8f, 7.6f},
                     {17, 8},
                     {14.6f, 13},
                     {16.6f, 15.6f},
                     {12.6f, 25},
                     {11.6f, 24.6f},
                     {13.8f, 17},
                     {12, 14}}),
            frost, 0.9f, 1.4f);
    r.add(disc({14, 7}, 1.6f), gold, 1.6f, 0.2f, 0.5f);
    return r;
}

static Relief stormheart() {
    Relief r = heart(scales);
    // Added before the heart is scaled, so the halo grows with it, from a radius of 14 to 14.7.
    // The lightning is joined afterwards and keeps its own scale.
    r.halo({14, 14}, 14, bolt[2].with_alpha(0.5f));
    return at(std::move(r), {14, 14}, 1.05f) + at(lightning(bolt), {14, 14}, 0.74f);
}

static Relief bloodseal() {
    Relief r;
    // The radii 13 and 11 are so close that the twelve points read as the uneven rim of a seal.
    // The disc after it is sunk by 1.6 to make the pressed field.
    r.add(spikes({14, 14}, 12, 13, 11), ivory, 3, 0.1f, 0.3f);
    r.add(disc({14, 14}, 8), ivory, 1, -1.6f);
    return std::move(r) + at(drop(blood), {14, 13.4f}, 0.56f);
}

// A pearl that keeps the tide, in the shell that grew it.
static Relief tidepearl() {
    Relief r;
    r.halo({14, 12}, 12, frost[2].with_alpha(0.35f));
    for (int i = 0; i < 7; ++i) {
        // Seven ribs from 200 to 339.8 degrees. As y grows downwards, 270 points up, so the fan is
        // even to both sides of the middle rib. Every other rib lies lower, at 0.2 instead of 0.7,
        // which gives the shell its grooves.
        float angle = (200 + 23.3f * static_cast<float>(i)) * pi / 180;
        r.add(limb({14, 21}, Vec2(14, 20) + direction_at(angle) * 13.4f, 1.2f, 3), teal, 2.2f,
              i % 2 ? 0.2f : 0.7f);
    }
    r.add(limb({5, 22}, {23, 22}, 3.4f, 3.4f), gold, 2.4f, 0, 0.4f);
    r.add(disc({14, 15}, 6), frost, 5.6f, 0.4f, 0.8f);
    r.shine(disc({11.8f, 12.6f}, 1.5f), glint, 1, 3);
    return r;
}

// Plates that fold over one another like evening over evening.
static Relief carapace() {
    Relief r;
    for (int i = 0; i < 4; ++i) {
        // Counts from the lowest plate up: y goes 22.4, 17.4, 12.4, 7.4 while the half width grows
        // from 7.6 to 12.1 and the lift from 0.2 to 1.1. Each plate therefore covers the top of
        // the one below it; the tip of the second reaches 17.4 + 4.6 = 22, past the first one's
        // upper edge at 16.4.
        float y = 22.4f - 5 * static_cast<float>(i), w = 7.6f + 1.5f * static_cast<float>(i);
        r.add(polygon({{14 - w, y - 6},
                       {14 + w, y - 6},
                       {14 + w * 0.86f, y + 1},
                       {14, y + 4.6f},
                       {14 - w * 0.86f, y + 1}},
                      0.4f),
              hide, 2.2f, 0.2f + 0.3f * static_cast<float>(i), 0.4f)
            .tone = halves(14, 0.4f, -0.5f);
    }
    r.add(both(polygon({{2.6f, 6}, {0.6f, 0.6f}, {8, 3}}), polygon({{25.4f, 6}, {27.4f, 0.6f}, {20, 3}})),
          ivory, 1.2f, 0.4f);
    r.shine(polygon({{14, 6.4f}, {16.4f, 10}, {14, 14}, {11.6f, 10}}), gloam, 1.8f, 0.4f);
    return r;
}

// Three feathers of the Matriarch, warm for a hundred years.
static Relief cinderplume() {
    Relief r;
    r.halo({14, 11}, 11, flame[2].with_alpha(0.5f));
    // The upright feather comes last and is lifted by 0.2 against -0.9 for the others, so that it
    // lies over both. The comparison with 0 below depends on this exact value.
    for (float turn : {-34.0f, 34.0f, 0.0f}) {
        r.turn = turn;
        r.shine(polygon({{14, -1}, {18, 5}, {18, 13}, {14.6f, 21}, {13.4f, 21}, {10, 13}, {10, 5}}, 0.3f),
                flame, 3.4f, turn == 0 ? 0.2f : -0.9f)
            .tone = [](Vec2 p) {
            // Equal sums of y and the distance from the shaft form a V, so dark barbs 0.9 wide
            // rise to both sides every 3.6 units. The 40 keeps the argument of fmod positive for
            // the tip, which lies at y = -1.
            return std::fmod(p.y + std::abs(p.x - 14) + 40, 3.6f) < 0.9f ? -1.2f : 0.0f;
        };
    }
    // The last feather already leaves the turn at 0; setting it again keeps the gold socket
    // upright should the list of turns change.
    r.turn = 0;
    r.add(polygon({{7.4f, 19}, {20.6f, 19}, {18.4f, 27}, {9.6f, 27}}, 0.5f), gold, 2, 0, 0.5f);
    r.add(disc({14, 22.6f}, 2.2f), blood, 1.8f, 1, 0.5f);
    return r;
}

// The ember of a dead king's hearth, in a cage of his crown.
static Relief last_coal() {
    Relief cage;
    // The centres lie far to the opposite side, so each arc bows outwards: the left bar reaches x
    // = 25.4 - 14 = 11.4 and the right one 2.6 + 14 = 16.6.
    cage.add(both(arc({25.4f, 15.6f}, 14, 0.8f, 142, 218), arc({2.6f, 15.6f}, 14, 0.8f, -38, 38)), gold, 0.9f,
             0.4f);
    cage.add(limb({9, 6.4f}, {19, 6.4f}, 1.6f, 1.6f), gold, 1.5f, 0.2f, 0.5f);
    cage.add(limb({10, 25.4f}, {18, 25.4f}, 1.4f, 1.4f), gold, 1.4f, 0, 0.5f);
    cage.add(cut(disc({14, 2.8f}, 2.6f), disc({14, 2.8f}, 1.2f)), gold, 1, 0.4f);
    // The coal goes first, so that the layers of the cage follow it and its bars stand in front.
    return at(coal(flame), {14, 15.6f}, 0.86f) + cage;
}

static Relief coral_crown() {
    Relief r;
    for (float x : {6.0f, 14.0f, 22.0f}) {
        // Comparing floats for equality works here because x is taken unchanged from the list, and
        // 14 has an exact value. The middle branch is 3.6 units taller than its neighbours.
        float top = x == 14 ? 1.4f : 5;
        r.add(both(path({{x, 18}, {x - 0.6f, top + 5}, {x, top}}, 2, 1),
                   both(limb({x, top + 8}, {x - 3.4f, top + 3.6f}, 1.2f, 0.8f),
                        limb({x, top + 6}, {x + 3, top + 2.6f}, 1.2f, 0.8f))),
              rose, 1.4f, 0.8f);
    }
    r.add(polygon({{3, 15}, {25, 15}, {23.4f, 25}, {4.6f, 25}}, 0.6f), teal, 2.6f, 0.6f, 0.4f);
    r.add(both(limb({3.6f, 15.4f}, {24.4f, 15.4f}, 1.1f, 1.1f), limb({5, 24.6f}, {23, 24.6f}, 1.1f, 1.1f)),
          gold, 1.1f, 0.3f, 0.4f);
    for (float x : {8.4f, 14.0f, 19.6f}) r.add(disc({x, 20}, 1.9f), chalk, 1.8f, 0.8f, 0.5f);
    return r;
}

static Relief harness() {
    Relief r = cuirass(teal);
    // The straps are joined into one shape before they are added, so no edge shows where they
    // cross under the clasp.
    r.add(both(path({{8, 7}, {14, 14}, {20, 7}}, 1.3f, 1.3f), limb({14, 14}, {14, 26}, 1.2f, 1.2f)), leather,
          1.2f, 0.8f);
    r.add(disc({14, 14}, 3), rose, 2.6f, 0.8f, 0.4f);
    return r;
}

static Relief visor() {
    Relief r;
    // The horns are added before the face plate, whose edge then hides their roots.
    r.add(both(polygon({{4, 11}, {0.8f, 1.6f}, {9, 6}}), polygon({{24, 11}, {27.2f, 1.6f}, {19, 6}})), gold,
          1.3f, 0.2f, 0.4f);
    r.add(polygon(
              {{4, 13}, {6, 7.4f}, {10, 4.6f}, {18, 4.6f}, {22, 7.4f}, {24, 13}, {23, 22}, {14, 27}, {5, 22}},
              0.4f),
          sky, 5, -0.3f, 0.4f);
    r.shine(both(polygon({{6.4f, 12}, {12.4f, 15.4f}, {12, 17.6f}, {7, 15.4f}}),
                 polygon({{21.6f, 12}, {15.6f, 15.4f}, {16, 17.6f}, {21, 15.4f}})),
            bolt, 1.2f, 0.8f);
    r.add(both(limb({14, 4.4f}, {14, 26}, 1.2f, 0.9f),
               both(limb({5.4f, 10.4f}, {14, 13.4f}, 0.9f, 1), limb({22.6f, 10.4f}, {14, 13.4f}, 0.9f, 1))),
          gold, 1.2f, 0.3f, 0.4f);
    return r;
}

static Relief storm_mantle() {
    Relief r;
    // The folds spread from the point {14, -6}: the quotient in the tone is the same along any
    // line through it. The cloak begins at y = 6, so the divisor is at least 12 and never comes
    // near zero.
    r.add(polygon({{7, 6},
                   {21, 6},
                   {26, 24},
                   {20.6f, 22},
                   {17, 27},
                   {13, 22.6f},
                   {8.6f, 26.6f},
                   {6.4f, 21.6f},
                   {1.8f, 23}},
                  0.4f),
          sky, 4, -0.5f)
        .tone = [](Vec2 p) { return std::sin((p.x - 14) / (p.y + 6) * 26) > 0.4f ? -0.8f : 0.3f; };
    // Five puffs of cloud at x = 6, 10, 14, 18 and 22, by turns at 7.6 and 6.4, cover the cloak's
    // straight upper edge. With a radius of 3.2 they overlap.
    for (int i = 0; i < 5; ++i)
        r.add(disc({6 + 4 * static_cast<float>(i), i % 2 ? 6.4f : 7.6f}, 3.2f), chalk, 2.6f, -0.2f);
    r.add(disc({14, 9}, 3), gold, 2.4f, 0.1f, 0.5f);
    return std::move(r) + at(lightning(bolt), {14, 18}, 0.5f);
}

static Relief inlay() {
    Relief r = cuirass(frost);
    r.add(path({{7, 8}, {14, 17}, {21, 8}}, 1.7f, 1.7f), gold, 1.4f, 0.9f, 0.5f);
    r.add(disc({14, 20.4f}, 1.8f), gold, 1.6f, 1, 0.5f);
    return r;
}

static Relief circuit() {
    Relief r = signet(dark_crimson, bird(ember));
    // The radii follow signet(): 7.6 runs inside its band, between 6 and 9, and 6.6 inside the rim
    // of its plate, between 5.7 and 7.4. If the ring changes there, these have to change too.
    r.shine(both(arc({14, 18}, 7.6f, 0.6f, -10, 190), arc({14, 8.2f}, 6.6f, 0.6f, 0, 360)), flame, 0.8f,
            0.2f);
    return r;
}

static Relief lens() {
    Relief r;
    r.halo({14, 14}, 14, gloam[2].with_alpha(0.5f));
    r.add(polygon({{14, 0.6f}, {26, 14}, {14, 27.4f}, {2, 14}}, 0.3f), violet, 2.2f, 0.2f, 0.4f);
    r.shine(polygon({{14, 5}, {21.6f, 14}, {14, 23}, {6.4f, 14}}), gloam, 5, -0.2f).tone =
        halves(14, 0.6f, -0.6f);
    r.add(both(disc({14, 2}, 1.6f), disc({14, 26}, 1.6f)), gold, 1.5f, 0.4f, 0.4f);
    return r;
}

std::vector<Icon> gear() {
    // With true an item is ordered at each of gear_sizes and then again at each of dyed_sizes for
    // every rarity after the first. Without it the item has only its own colours.
    std::vector<Icon> all{
        // found everywhere, in every rarity
        {"emberfang_blade", emberfang(), true},
        {"emberglass_staff", staff(flame), true},
        {"ironmaw_sword", ironmaw(), true},
        {"rimeguard_sword", lit(sword(frost), frost), true},
        {"gloamthread_staff", staff(gloam), true},
        {"veilthorn_dagger", knife(violet), true},
        {"hollowreed_bow", bow(fern), true},
        {"duskwarden_amulet", amulet(violet), true},
        {"palecrown_signet", signet(chalk, crown(gold)), true},
        {"gloamhide_vest", coat(hide), true},
        {"fenwarden_helm", helm(moss), true},
        {"mirebound_boots", boots(bark) + at(leaf(moss), {9, 13}, 0.4f), true},
        {"emberplate_coat", cuirass(ember), true},
        {"cinderwatch_helm", helm(crimson), true},
        {"slagstride_boots", boots(ash) + at(fire(flame), {10.6f, 20}, 0.36f), true},
        {"ashbound_seal", signet(ash, coal(flame)), true},
        // named, and one of a kind
        {"borderward_signet", signet(gold, shield(teal))},
        {"lantern_of_the_ninth_bell", pendant(bell(gold) + at(fire(rune), {14, 15}, 0.44f))},
        {"gravewarden_key", key(iron) + at(skull(ivory), {19.4f, 8.4f}, 0.5f)},
        {"sunken_king_mask", at(mask(teal), {14, 16}, 0.88f) + at(crown(gold), {14, 6}, 0.66f)},
        {"marshbell_charm", pendant(bell(moss))},
        {"wayfarers_compass", compass()},
        {"tollkeepers_coin", coin(gold)},
        {"duskwarrant_writ", letter(violet)},
        {"pale_concord_mask", mask(ivory)},
        {"stormwarrant_spurs", spurs(bolt, scales)},
        {"bloodwarrant_hook", hook(blood)},
        {"eclipsetide_fang", eclipsetide_fang()},
        {"moonbreak_talisman", moonbreak_talisman()},
        {"thundercrest_stormheart", stormheart()},
        {"ivory_bloodseal", bloodseal()},
        {"leviathan_tidepearl", tidepearl()},
        {"duskfold_carapace", carapace()},
        {"matriarch_cinderplume", at(cinderplume(), {14, 15.4f}, 0.88f)},
        {"sovereign_last_coal", last_coal()},
        {"ebbglass_cuirass", cuirass(frost)},
        {"rookwatch_band", signet(iron, bird(steel))},
        {"lamplighters_vigil", pendant(lantern(gloam))},
        {"shoalguard_crown", coral_crown()},
        {"shoalguard_harness", harness()},
        {"shoalguard_spurs", spurs(rose, teal)},
        {"stormwake_visor", visor()},
        {"stormwake_mantle", storm_mantle()},
        {"stormwake_greaves", boots(sky) + at(lightning(bolt), {9, 14}, 0.5f)},
        // rare makes of the named ones
        {"saltglass_inlay", inlay()},
        {"rook_circuit", circuit()},
        {"lamplighter_lens", lens()},
    };
    return all;
}

}

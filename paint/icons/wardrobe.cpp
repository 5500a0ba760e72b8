/*
 * Makes the list of named icons for wings, auras and attack effects. wardrobe() walks two tables:
 * a row of the first holds a name, a drawing function and a ramp and yields one wings/ icon, while
 * a row of the second holds an element and its light and yields an aura/ and an attack_effect/
 * icon. hide_wings and feathers have the same signature as moth, which lets a row store any of the
 * three as a plain function pointer.
 */
#include "paint/icons/forms.hpp"
#include "paint/icons/icons.hpp"
#include "paint/icons/signs.hpp"

namespace qf::paint::icons {

using namespace ramps;

static Relief drake_wing(const Ramp& skin_of) {
    Relief r;
    constexpr Vec2 wrist{9, 4};
    form(r,
         polygon({{2, 18},
                  wrist,
                  {26, 7},
                  {23, 13.6f},
                  {21.4f, 20},
                  {16.4f, 17.6f},
                  {13.6f, 24},
                  {9, 19.6f},
                  {4.4f, 24}},
                 0.3f),
         skin_of, 4, -0.2f);
    // These tips repeat corners of the membrane outline above, so the bones end at its points;
    // change both together.
    for (Vec2 tip : {Vec2(26, 7), Vec2(21.4f, 20), Vec2(13.6f, 24)})
        r.add(limb(wrist, tip, 1.1f, 0.5f), ivory, 1, 0.3f);
    r.add(limb({2.4f, 19}, wrist, 1.6f, 1.3f), ivory, 1.3f, 0.5f);
    return r;
}

// Takes one finished wing and lets pair make the set, so hide and feathered wings share the same
// placing.
static Relief both_sides(const Relief& wing_of) { return pair(at(wing_of, {20, 14}, 0.58f)); }
static Relief hide_wings(const Ramp& skin) { return both_sides(at(drake_wing(skin), {14, 14}, 1.15f)); }
static Relief feathers(const Ramp& quills) { return both_sides(wing(quills)); }

std::vector<Icon> wardrobe() {
    // The ramp is held by reference, so it must outlive the table; the rows name ramps from the
    // ramps namespace.
    struct Wings {  // first the styles, then individual wings
        std::string name;
        Relief (*shape)(const Ramp&);
        const Ramp& ramp;
    };
    std::vector<Icon> all;
    // Naming Wings in the first row fixes the list's element type, which bare braces alone could
    // not.
    for (const auto& [name, shape, ramp] : {Wings{"drake", hide_wings, crimson},
                                            {"feather", feathers, chalk},
                                            {"moth", moth, violet},
                                            {"gloamfen_wings", hide_wings, violet},
                                            {"cinder_wings", hide_wings, ash},
                                            {"keep_wings", hide_wings, crimson},
                                            {"wings_of_the_slack_sail", hide_wings, linen},
                                            {"thunderbreak_ridge_wings", feathers, bolt},
                                            {"vesper_wings", feathers, braid},
                                            {"rimecrest_wings", feathers, sky},
                                            {"inherited_wings", feathers, rose},
                                            {"saltglass_basin_wings", feathers, linen},
                                            {"hollow_star_expanse_wings", feathers, night},
                                            {"everbloom_wings", moth, snout},
                                            {"tuesday_wings", moth, violet},
                                            {"lightless_wings", moth, night}})
        all.push_back({"wings/" + name, shape(ramp)});
    struct Element {
        std::string name;
        const Ramp& light;
    };
    for (const auto& [name, light] : {Element{"fire", flame},
                                      {"blood", blood},
                                      {"storm", bolt},
                                      {"frost", frost},
                                      {"umbral", spirit},
                                      {"venom", venom}}) {
        // One light colours both the effect and the final lit step, keeping an element's two icons
        // in step.
        all.push_back({"aura/" + name, lit(fire(light) + at(figure(shade), {14, 18}, 0.56f), light)});
        all.push_back(
            {"attack_effect/" + name, lit(slash(light) + at(sword(steel), {12.6f, 15.4f}, 0.8f), light)});
    }
    return all;
}

}

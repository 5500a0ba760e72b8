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
    for (Vec2 tip : {Vec2(26, 7), Vec2(21.4f, 20), Vec2(13.6f, 24)})
        r.add(limb(wrist, tip, 1.1f, 0.5f), ivory, 1, 0.3f);
    r.add(limb({2.4f, 19}, wrist, 1.6f, 1.3f), ivory, 1.3f, 0.5f);
    return r;
}

static Relief both_sides(const Relief& wing_of) { return pair(at(wing_of, {20, 14}, 0.58f)); }

std::vector<Icon> wardrobe() {
    std::vector<Icon> all{
        {"wings/drake", both_sides(at(drake_wing(crimson), {14, 14}, 1.15f))},
        {"wings/feather", both_sides(wing(chalk))},
        {"wings/moth", moth(violet)},
    };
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
        all.push_back({"aura/" + name, lit(fire(light) + at(figure(shade), {14, 18}, 0.56f), light)});
        all.push_back(
            {"attack_effect/" + name, lit(slash(light) + at(sword(steel), {12.6f, 15.4f}, 0.8f), light)});
    }
    return all;
}

}

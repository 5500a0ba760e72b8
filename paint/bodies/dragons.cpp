#include "paint/bodies/boss_move.hpp"
#include "paint/bodies/clays.hpp"
#include "paint/bodies/dragon.hpp"

// The great dragons. They share one skeleton, but each can be recognised from afar by its crest, its horns
// and the colour of its wings.
namespace qf::paint {

namespace {

using namespace clays;

Clay scaled(Ramp ramp) {
    return {.ramp = ramp, .grain = 0.12f, .grain_size = {0.3f, 0.3f, 0.3f}, .plates = 4.2f};
}
Clay skin(Ramp ramp, float lift = 0.06f) {
    return {.ramp = ramp, .grain = 0.10f, .grain_size = {0.12f, 0.12f, 0.12f}, .lift = lift};
}
const Clay pale_belly{.ramp = ramps::belly, .lift = 0.16f};

// thundercrest: blue slate and lightning
const Clay storm_scales = scaled(ramps::scales), dusk = skin(ramps::violet),
           dark_dusk = skin(ramps::dark_violet, 0);
// its ashen kin: burnt white, red lightning
const Clay ashen = scaled({0x1a1626, 0x322c40, 0x55505e, 0x87828a, 0xbdb8b2, 0xf0eadc}),
           blood_wing = skin({0x1e0c26, 0x421430, 0x74203a, 0xaa3842, 0xdc6e58, 0xf8b888}),
           dark_blood_wing = skin({0x170a20, 0x300f2a, 0x561834, 0x80283c, 0xa84a48, 0xcc8068}, 0),
           red_bolt{.ramp = {0x7a1838, 0xc42a48, 0xf45a50, 0xff9a7c, 0xffdcc0, 0xffffff}, .glow = 0.86f};
// the matriarch: copper and embers
const Clay copper = scaled({0x200e2a, 0x4a1a34, 0x80303a, 0xba543c, 0xe68c4e, 0xffcf84}),
           ember_wing = skin({0x2a0f30, 0x5c1c3c, 0x9a3040, 0xd85a3c, 0xf89a48, 0xffd888}),
           dark_ember_wing = skin({0x200c28, 0x421632, 0x702438, 0xa23e3a, 0xcc6c42, 0xe8a468}, 0),
           warm_belly{.ramp = ramps::linen, .lift = 0.14f};
// the sovereign: black glass and gold, lit from inside
const Clay obsidian = scaled({0x0c0a1c, 0x191630, 0x2c2644, 0x4a3e58, 0x7c6a74, 0xc4b09c}),
           gold_wing = skin({0x2c1236, 0x642a3c, 0xa65a38, 0xe09a40, 0xffd068, 0xfff0a8}),
           dark_gold_wing = skin({0x200e2c, 0x462034, 0x784038, 0xa86c3e, 0xcc9c54, 0xe8c888}, 0),
           lit_belly{.ramp = ramps::flame, .glow = 0.62f};
// the leviathan: salt and green glass
const Clay glass{.ramp = {0x0c2036, 0x124450, 0x1c7070, 0x3ea890, 0x8edcb4, 0xecffe4},
                 .gloss = 0.30f,
                 .grain = 0.08f,
                 .grain_size = {0.3f, 0.3f, 0.3f},
                 .plates = 5},
    fin_skin = skin({0x12284c, 0x1c4a7c, 0x2f7cae, 0x60b4cc, 0xaae4dc, 0xf0fff0}, 0.10f),
    dark_fin_skin = skin({0x101f40, 0x183a64, 0x265e8a, 0x4688a4, 0x7cb4b8, 0xb8dcd0}, 0),
    salt{.ramp = {0x3c3a5c, 0x726c88, 0xa8a4ac, 0xdcd4c8, 0xf8f2e0, 0xffffff}, .lift = 0.10f},
    brine{.ramp = {0x146070, 0x26a0a0, 0x64dcc0, 0xb8ffe0, 0xf0fff4, 0xffffff}, .glow = 0.9f};
// the tide's: wet chalk, weed, and a lamp
const Clay chalk = scaled({0x16283c, 0x2e4c5c, 0x587c80, 0x90b0a4, 0xc8d8c0, 0xfaf8e0}),
           weed_fin = skin({0x10242c, 0x1c443c, 0x32704a, 0x5c9c58, 0x9cc878, 0xe4f0b0}, 0.08f),
           dark_weed_fin = skin({0x0e1c28, 0x163434, 0x265440, 0x42744a, 0x6c9860, 0xa8c088}, 0);
// the shadow wyrm: almost without light
const Clay umbral = scaled({0x08061a, 0x120c2e, 0x20164a, 0x382672, 0x6244a6, 0xa884e0}),
           night_wing = skin({0x0a0820, 0x180f3c, 0x2c1a60, 0x482c8c, 0x744cb8, 0xb48ce4}),
           dark_night_wing = skin({0x080618, 0x100a2a, 0x1d1244, 0x301e64, 0x4e3488, 0x7858b0}, 0),
           umbral_belly{.ramp = ramps::dark_violet, .lift = 0.10f};
// one that slept below a field: earth, grass, and wings of last year's leaves
const Clay loam{.ramp = {0x1a1028, 0x34203a, 0x563844, 0x80584e, 0xac8460, 0xdcbc8c},
                .grain = 0.24f,
                .grain_size = {0.3f, 0.3f, 0.3f},
                .top = &moss,
                .top_from = 0.58f,
                .plates = 6},
    leaf_wing = skin({0x2a1030, 0x58283a, 0x8e4a3c, 0xc47c40, 0xe8b458, 0xfce8a0}),
    dark_leaf_wing = skin({0x200c28, 0x421e32, 0x6c3838, 0x985a3e, 0xbc864e, 0xdcb87c}, 0),
    grass{.ramp = ramps::moss, .lift = 0.10f};
// weathered copper, and gold where it was touched
const Clay verdigris = scaled({0x0c1c30, 0x163a48, 0x28645c, 0x4c9a78, 0x90cc98, 0xe0f4c4}),
           patina_wing = skin({0x14203c, 0x24444e, 0x3c705a, 0x6ca068, 0xacca7c, 0xecf0b0}),
           dark_patina_wing = skin({0x101a32, 0x1c3440, 0x2c544c, 0x4c7858, 0x78986a, 0xacbe90}, 0),
           poison{.ramp = ramps::venom, .glow = 0.95f};

using Skills = std::vector<std::string_view>;
const Skills kit{"bolt", "dive", "gust", "screech", "breath"};  // of most dragons

Body great_dragon(std::string name, float span, std::function<ClayModel(const DragonMove&)> shape,
                  const Skills& skills) {
    Body body = boss(std::move(name), span, boss_clips(skills));
    body.set.clips.front() = clip("idle", 8, 6.5f, true);  // wings, tail and head never rest
    body.view.pitch = dragon_pitch;
    body.pose = [shape = std::move(shape)](const Moment& moment) { return shape(dragon_move(moment)); };
    return body;
}
Body great_dragon(std::string name, float span, const DragonLook& look, const Skills& skills) {
    return great_dragon(
        std::move(name), span, [look](const DragonMove& move) { return dragon(move, look); }, skills);
}

}

std::vector<Body> dragons() {
    const DragonLook thundercrest{&storm_scales, &pale_belly, &dusk,           &dark_dusk,     &ivory,
                                  &bolt,         &bolt,       Color(0x6ad8ff), Color(0xffffff)};
    DragonLook burnt{&ashen,    &warm_belly, &blood_wing,     &dark_blood_wing, &hoof,
                     &red_bolt, &red_bolt,   Color(0xff6a5c), Color(0xffffff)};
    burnt.crest_kind = Crest::spikes, burnt.horns = Horns::ram;
    burnt.neck = 0.78f, burnt.bulk = 1.16f, burnt.torn = 0.42f, burnt.wing_set = -0.35f;
    DragonLook leviathan{&glass, &salt,  &fin_skin,       &dark_fin_skin, &salt,
                         &brine, &brine, Color(0xffe08a), Color(0xffffff)};
    leviathan.crest_kind = Crest::fin, leviathan.horns = Horns::frill;
    leviathan.neck = 1.62f, leviathan.bulk = 0.92f, leviathan.wings = 0.60f, leviathan.wing_set = -0.9f,
    leviathan.stoop = 3;
    DragonLook ebbmaw{&chalk, &salt,  &weed_fin,       &dark_weed_fin, &hoof,
                      &brine, &brine, Color(0x7cffe0), Color(0xffffff)};
    ebbmaw.crest_kind = Crest::fin, ebbmaw.horns = Horns::ram;
    ebbmaw.neck = 0.72f, ebbmaw.bulk = 1.26f, ebbmaw.wings = 0.52f, ebbmaw.wing_set = -0.6f, ebbmaw.stoop = 5;
    ebbmaw.wrecked = true;
    DragonLook shadow{&umbral, &umbral_belly, &night_wing,     &dark_night_wing, &hoof,
                      &gloam,  &gloam,        Color(0xd49cff), Color(0xffffff)};
    shadow.crest_kind = Crest::flames;
    shadow.neck = 1.05f, shadow.bulk = 0.76f, shadow.wings = 1.22f, shadow.torn = 0.55f,
    shadow.wing_set = 0.25f, shadow.stoop = 8;
    DragonLook matriarch{&copper, &warm_belly, &ember_wing,     &dark_ember_wing, &ivory,
                         &flame,  &flame,      Color(0xffe070), Color(0xffffff)};
    matriarch.crest_kind = Crest::spikes;
    matriarch.size = 0.74f, matriarch.neck = 1.08f, matriarch.bulk = 0.90f, matriarch.wings = 1.22f,
    matriarch.wing_set = 0.35f;
    DragonLook sovereign{&obsidian, &lit_belly, &gold_wing,      &dark_gold_wing, &gold,
                         &flame,    &flame,     Color(0xfff0a0), Color(0xffffff)};
    sovereign.crest_kind = Crest::flames, sovereign.horns = Horns::crown;
    sovereign.size = 0.80f, sovereign.bulk = 1.10f, sovereign.wings = 0.95f, sovereign.wing_set = -0.1f;
    DragonLook field{&loam,  &warm_belly, &leaf_wing,      &dark_leaf_wing, &hoof,
                     &grass, &flame,      Color(0xffd860), Color(0xffffff)};
    field.crest_kind = Crest::flames, field.horns = Horns::ram;
    field.size = 0.80f, field.neck = 0.74f, field.bulk = 1.24f, field.wings = 0.90f, field.torn = 0.46f,
    field.wing_set = -0.3f, field.stoop = 4;
    DragonLook statue{&verdigris, &gold,   &patina_wing,    &dark_patina_wing, &gold,
                      &gold,      &poison, Color(0xd8ff70), Color(0xffffff)};
    statue.crest_kind = Crest::fin, statue.horns = Horns::swept;
    statue.size = 0.78f, statue.neck = 1.34f, statue.bulk = 0.84f, statue.wings = 1.08f,
    statue.wing_set = 0.15f;
    Body wyrm = great_dragon("shadow_wyrm", 104, shadow, kit);
    Body ambrose = great_dragon("ninth_shadow", 64, ninth_shadow, kit);
    for (Body* folds : {&wyrm, &ambrose}) {
        folds->set.clips.push_back(windup("shadow_fold"));  // invisible until it returns
        folds->set.clips.push_back(release("shadow_veil"));
    }
    return {
        great_dragon("thundercrest_wyrm", 85, thundercrest, {"breath", "gust"}),
        great_dragon("ashen_thundercrest_wyrm", 90, burnt, {"breath", "gust"}),
        great_dragon("saltglass_leviathan", 85, leviathan, {"dive", "gust"}),
        great_dragon("ebbmaw", 85, ebbmaw, kit),
        wyrm,
        ambrose,
        great_dragon("red_corona", 63, red_corona, kit),
        great_dragon("loam_dragon", 74, field, kit),
        great_dragon("verdigris_dragon", 74, statue, kit),
        great_dragon("emberwing_matriarch", 74, matriarch, kit),
        great_dragon("pyre_crown", 74, sovereign, {"bolt", "dive", "gust", "screech", "breath", "meteor"}),
    };
}

}

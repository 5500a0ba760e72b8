#include "engine/bench/bench.hpp"
#include "engine/canvas/offscreen.hpp"
#include "engine/canvas/renderer.hpp"
#include "engine/canvas/scene.hpp"
#include "game/builds/hunter_build.hpp"
#include "game/career/mounts.hpp"
#include "game/career/wardrobe.hpp"
#include "game/frames/actor_frames.hpp"
#include "game/hunter/dressing.hpp"
#include "game/hunter/hunter.hpp"
#include "game/items/item_tables.hpp"
#include "view/bodies/bodies_view.hpp"
#include "view/bodies/burial_fx.hpp"
#include "view/bodies/dressed_hunter.hpp"
#include "view/bodies/form_fx.hpp"
#include "view/kit/depths.hpp"
#include "view/world/places_bench.hpp"

#include <sstream>

// What hunters wear, in every kind of pose and both ways, on the ground of a country:
//
//     workbench shot worn --class mage --set stormwake --wings rimecrest_wings --hour 23 --out F.png
//
// --set fenwarden [--pieces 2]   armour            --cape short|travel  --dye burgundy|amber
// --level 50                     the class mantle  --relics rook_circuit,ivory_bloodseal
// --wings, --aura, --attack      a cosmetic's id, or an element; --necklace frost, --fire
// --mount gloam_eagle            the last of a row rides
// --form eclipse, --buried 1     a class form, or rubble over them
// --page                         on a page, as panels show it
// Without --class, all six have a row each.
using namespace qf;

namespace {

constexpr std::array armor_slots{GearSlot::helm, GearSlot::chest, GearSlot::boots};

ArmorAppearance armor_of(const std::string& set, int count) {
    ArmorAppearance armor;
    for (const ArmorSetDef& def : items::armor_sets())
        if (items::content_key(def.id) == set)
            for (GearSlot slot : armor_slots)
                for (const auto& [piece_slot, base] : def.pieces)
                    if (piece_slot == slot && static_cast<int>(armor.pieces.size()) < count)
                        armor.pieces[slot] = items::content_key(base);
    if (armor.pieces.size() >= 2) armor.effects[set] = count;
    return armor;
}

Ornament ornament(const std::string& name) {
    const CosmeticRecord* piece = wardrobe::definition("core.cosmetic." + name);
    return piece ? Ornament::of(*piece) : Ornament{.style = name, .id = "core.cosmetic." + name};
}

WornLook wanted(const Arguments& given, std::string_view class_id) {
    WornLook worn;
    worn.class_id = class_id;
    worn.level = static_cast<int>(given.number("level", 1));
    worn.class_mantle = hunter_class(class_id).has_mantle && worn.level >= wardrobe::class_mantle_level;
    worn.armor = armor_of(given.option("set"), static_cast<int>(given.number("pieces", 3)));
    worn.trail.cape = from_word<HunterCape>(given.option("cape", "none")).value_or(HunterCape::none);
    worn.trail.dye = from_word<HunterDye>(given.option("dye", "original")).value_or(HunterDye::original);
    worn.attack_fire = given.has("fire");
    constexpr std::array<std::pair<const char*, const char*>, 4> kinds{
        {{"wings", "wings"}, {"aura", "aura"}, {"attack", "attack_effect"}, {"necklace", "necklace"}}};
    for (const auto& [option, kind] : kinds)
        if (given.has(option)) worn.ornaments[kind] = ornament(given.option(option));
    std::istringstream relics(given.option("relics"));
    for (std::string relic; std::getline(relics, relic, ',');) worn.armor.prestige.push_back(relic);
    return worn;
}

struct WornPose {
    std::string_view clip;
    int frame;
};
constexpr std::array<WornPose, 10> worn_poses{{{"idle", 0},
                                               {"walk", 0},
                                               {"walk", 2},
                                               {"attack", 0},
                                               {"attack", 1},
                                               {"attack", 2},
                                               {"cast", 2},
                                               {"spin", 2},
                                               {"dodge", 1},
                                               {"death", 3}}};

HunterLook posed(const WornLook& worn, const WornPose& pose, bool left) {
    HunterLook look = standing_hunter(worn);
    look.body.anim.play(pose.clip);
    look.body.anim.hold(pose.frame);
    look.body.place.flip = left;
    look.dead = pose.clip == "death";
    return look;
}

HunterLook riding(const WornLook& worn, std::string_view mount, bool left) {
    HunterBuild build;
    build.change().class_id = worn.class_id;
    Stage stage;
    auto& hunter = stage.add(std::make_unique<Hunter>(build));
    hunter.mounting.choose(Mount::of(mounts::new_instance(mount)));
    hunter.mounting.toggle();
    hunter.dress(worn);
    stage.step();
    HunterLook look = *std::get<const HunterLook*>(hunter.look());
    look.body.place.flip = left;
    if (look.mount) look.mount->place.flip = left;
    return look;
}

void draw_worn(Canvas& canvas, const Arguments& given) {
    constexpr float room = 58, row = 54;
    std::vector<std::string_view> classes(class_ids.begin(), class_ids.end());
    const std::string one = "core.class." + given.option("class");
    if (given.has("class")) classes.assign(2, one);  // to the right, and to the left
    const bool on_page = given.has("page");
    bench::Lookout place(canvas, given, bench::wanted_place(given), 1);
    const HunterFigure figure;
    const WornMotion motion{given.number("time", 0.3), static_cast<float>(given.number("effects", 1))};

    {
        auto scope = canvas.push();
        canvas.transform(place.camera.to_canvas());
        canvas.depth(depth::droplets);  // in front of all plants
        canvas.program(place.view.scenery().program());
        Vec2 at =
            place.camera.center - Vec2(4.5f * room, row * (static_cast<float>(classes.size()) / 2 - 0.9f));
        for (std::size_t i = 0; i < classes.size(); ++i, at.y += row) {
            const WornLook worn = wanted(given, classes[i]);
            for (std::size_t pose = 0; pose < worn_poses.size(); ++pose) {
                const bool rides = given.has("mount") && pose + 1 == worn_poses.size(), left = i % 2 == 1;
                HunterLook look =
                    rides ? riding(worn, given.option("mount"), left) : posed(worn, worn_poses[pose], left);
                const float buried = static_cast<float>(given.number("buried", 0));
                const Vec2 feet = at + Vec2(room * static_cast<float>(pose), 0);
                look.form = given.option("form"), look.form_left = 6, look.form_duration = 8;
                canvas.program(nullptr);
                form_fx::draw_mantle(canvas, look, feet);
                canvas.program(place.view.scenery().program());
                if (on_page)
                    figure.draw(canvas, look, feet, 1, motion);
                else
                    dressed_hunter::draw(canvas, look, feet, motion);
                burial_fx::draw(canvas, buried, feet);
            }
        }
    }
    if (on_page) return canvas.rect({{0, 0}, canvas.size()}, Color(0x2a2438));
    place.draw(canvas);
}

const bench::Scene dressed{"worn", draw_worn};

// A crowd of hunters, each a little lower than the last, and as many creatures between them.
int calls_of_crowd(const WornLook& worn) {
    Jobs jobs;
    WorldStreamer streamer(jobs, {.forced_seed = 1});
    streamer.boot_now();
    WorldView world(streamer.world());
    const Camera camera{streamer.world().spawn_point(), 1};
    SpriteLook stalker;
    stalker.anim.wear(sprites::stalker_frames());
    Renderer renderer;
    for (int picture = 0; picture < 2; ++picture) {  // the first loads pages
        Canvas& canvas = renderer.begin({});
        {
            auto scope = canvas.push();
            canvas.transform(camera.to_canvas());
            canvas.program(world.scenery().program());
            for (int i = 0; i < 24; ++i) {
                const Vec2 at = camera.center + Vec2(i % 6 * 40 - 100, i * 5 - 60);
                canvas.depth(depth::bodies, at.y);
                dressed_hunter::draw(canvas, standing_hunter(worn), at, {});
                BodiesView::draw_sprite(canvas, stalker, at + Vec2(16, 0));
            }
        }
        world.draw(canvas, camera, day_s_at_hour(12));
        renderer.end();
    }
    return renderer.statistics().draw_calls;
}

const bench::Measure calls{"draw_calls_that_dressed_hunters_add", "calls", 0, [] {
                               Offscreen offscreen;
                               WornLook plain, dressed;
                               dressed.armor = armor_of("stormwake", 3);
                               dressed.armor.prestige = {"rook_circuit", "ivory_bloodseal"};
                               dressed.attack_fire = true;
                               for (const char* kind : {"wings", "aura", "attack_effect", "necklace"})
                                   dressed.ornaments[kind] = ornament("storm");
                               return static_cast<double>(calls_of_crowd(dressed) - calls_of_crowd(plain));
                           }};

}

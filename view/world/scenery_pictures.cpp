#include "view/world/scenery_pictures.hpp"

namespace qf {

SceneryPictures::SceneryPictures() {
    auto fill = [](auto& variants, const std::string& row) {
        for (std::size_t i = 0; i < variants.size(); ++i)
            variants[i] = picture(row + "/" + std::to_string(i));
    };
    for (std::size_t biome = 0; biome < props_.size(); ++biome) {
        std::string id(words<Biome>[biome]), country = "scenery/" + id.substr(id.rfind('.') + 1) + "/";
        for (std::size_t kind = 0; kind < props_[biome].size(); ++kind)
            fill(props_[biome][kind], country + std::string(words<PropKind>[kind]));
        fill(grass_[biome], country + "grass");
    }
    fill(wet_flowers, "scenery/flowers/wet"), fill(burnt_flowers, "scenery/flowers/burnt");
    constexpr std::array forms{"gate", "broken", "vault", "foundations", "spring"};
    for (std::size_t i = 0; i < forms.size(); ++i)
        ruins_[i] = picture(std::string("scenery/fen_ruins/") + forms[i]);
    constexpr std::array houses{"shelter", "dyer",        "wayhouse",     "watch_hall",
                                "annex",   "trail_lodge", "trail_cottage"};
    for (std::size_t i = 0; i < houses.size(); ++i) {
        std::string name = std::string("scenery/houses/") + houses[i];
        houses_[0][i] = picture(name), houses_[1][i] = picture(name + "_mirrored");
    }
    constexpr std::array fixtures{"stall", "post", "well", "crate", "courtyard"};
    for (std::size_t kind = 0; kind < fixtures.size(); ++kind)
        for (std::size_t faction = 0; faction < fixtures_[kind].size(); ++faction) {
            bool alike = kind > static_cast<std::size_t>(Fixture::Kind::post);
            fixtures_[kind][faction] = picture(std::string("scenery/market/") + fixtures[kind] + "/" +
                                               std::to_string(alike ? 0 : faction));
        }
}

const Picture& SceneryPictures::fixture(const Fixture& fixture) const {
    return fixtures_[static_cast<std::size_t>(fixture.kind)][fixture.faction];
}

Picture landmark(const std::string& name) { return picture("scenery/landmarks/" + name); }

}

#include "screens/haven/stations.hpp"

#include "engine/base/platform.hpp"
#include "game/content/haven_places.hpp"
#include "game/session/deeds/companions.hpp"
#include "game/stage/colours.hpp"
#include "screens/haven/attributes_service.hpp"
#include "screens/haven/chest.hpp"
#include "screens/haven/codex.hpp"
#include "screens/haven/contract_board.hpp"
#include "screens/haven/enchanter.hpp"
#include "screens/haven/forge.hpp"
#include "screens/haven/haven.hpp"
#include "screens/haven/quartermaster.hpp"
#include "view/kit/theme.hpp"

#include <array>

namespace qf {

namespace {

template <std::derived_from<Service> S>
void open(HavenScreen& haven) {
    haven.panels.open<S>(haven);
}

template <CharacterTab tab>
void open_sheet(HavenScreen& haven) {
    haven.open_character(tab);
}

bool has_board_reward(const Session& session) {
    const HuntContract* contract = contracts::current_contract(session.hunter());
    const FirstMountState mount = deeds::first_mount_quest_status(session).state;
    return (contract && contracts::contract_ready(session.hunter(), *contract)) ||
           mount == FirstMountState::ready || mount == FirstMountState::offered;
}

const std::array<Station, 6> all_stations{{
    {haven::forge,
     "Forge",
     "hv_forge",
     {".......", "#####..", "#####..", "..##...", "..##...", "..##...", "......."},
     "core.inhabitant.edda",
     "forge",
     Color(0xe9a76b),
     1.1,
     {.up = "Forge", .down = "Stables", .left = "Forge", .right = "WatchControl"},
     open<Forge>},
    {haven::enchanter,
     "Enchanter",
     "hv_enchanter",
     {"...#...", "..###..", ".#.#.#.", "##.#.##", ".#.#.#.", "..###..", "...#..."},
     "core.inhabitant.ivo",
     "enchanter",
     Color(0xcf9dff),
     1.8,
     {.up = "Enchanter", .down = "Quartermaster", .left = "WatchControl", .right = "Enchanter"},
     open<Enchanter>},
    {haven::stables,
     "Stables",
     "hv_stables",
     {"..##...", ".####..", ".#..#..", "#...##.", "#....#.", "##..##.", ".####.."},
     "core.inhabitant.nel",
     "pets",
     Color(0xb7d89c),
     1.4,
     {.up = "Forge", .down = "Character", .left = "Stables", .right = "Stash"},
     open_sheet<CharacterTab::pets>},
    {haven::quartermaster,
     "Quartermaster",
     "hv_vendor",
     {"...#...", "..###..", ".#.#.#.", ".#.##..", "..##.#.", ".#.#.#.", "..###.."},
     "core.inhabitant.tessa",
     "vendor",
     colours::cyan,
     2.2,
     {.up = "Enchanter", .down = "Quit", .left = "Contracts", .right = "Quartermaster"},
     open<Quartermaster>},
    {haven::stash,
     "Stash",
     "hv_chest",
     {".......", ".#####.", "##...##", "#######", "#..#..#", "#.....#", "#######"},
     "core.inhabitant.nara",
     "keeper",
     theme::gold,
     2.8,
     {.up = "Forge", .down = "Skills", .left = "Stables", .right = "HuntExit"},
     open<Chest>},
    {haven::contracts,
     "Contracts",
     "contract_board_short",
     {"..####.", ".#....#", ".#.##.#", ".#....#", ".#.##.#", ".#...#.", ".####.."},
     "core.inhabitant.eron",
     "contracts",
     Color(0xefd399),
     2.4,
     {.up = "Enchanter", .down = "MainMenu", .left = "HuntExit", .right = "Quartermaster"},
     open<ContractBoard>,
     has_board_reward},
}};

constexpr std::array<DockButton, 8> all_dock_buttons{{
    {"Character", "hv_character", [](HavenScreen& haven) { haven.open_character(haven.character.tab); },
     "Stables"},
    {"Skills", "hv_skills", open_sheet<CharacterTab::skills>, "Stash"},
    {"Attributes", "hv_attributes", open<AttributesService>, "HuntExit"},
    {"Codex", "hv_codex", open<Codex>, "HuntExit"},
    {"BiomeJournal", "hv_biomes", open_sheet<CharacterTab::biomes>, "HuntExit"},
    {"Language", "lang_toggle", [](HavenScreen& haven) { haven.toggle_language(); }, "Contracts"},
    {"MainMenu", "hv_main_menu", [](HavenScreen& haven) { haven.return_to_menu(); }, "Contracts"},
    {"Quit", "hv_quit", [](HavenScreen& haven) { haven.quit(); }, "Quartermaster"},
}};

}

std::span<const Station> stations() { return all_stations; }
// The last button quits the program, which a web page can't do.
std::span<const DockButton> dock() {
    return std::span(all_dock_buttons).first(all_dock_buttons.size() - (in_browser ? 1 : 0));
}

}

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <map>
#include <string>
#include <vector>

// Holds the house to its plan. Arrows between layers and between the rooms of a layer only point down these
// lists; a room may always include itself. Rooms on one line may include one another.
using Floors = std::vector<std::vector<std::string>>;

static const Floors layers = {{"engine"}, {"game"}, {"view"}, {"screens"}, {"apps", "tests"}};

// clang-format off
static const std::map<std::string, Floors> rooms = {
    {"engine",
     {{"base"}, {"records"}, {"files"}, {"text"}, {"input"}, {"jobs"}, {"atlas"}, {"bench"}, {"canvas"}, {"audio"},
      {"ui"}, {"app"}}},
    {"game",
     {{"content"}, {"settings"}, {"frames"}, {"skills"}, {"items"}, {"career"}, {"builds"}, {"session"}, {"stage"},
      {"world"}, {"hunter", "creatures", "companions", "combat"}, {"bosses"}, {"rewards", "population"},
      {"settlements", "encounters", "lairs"}, {"coop"}, {"hunt", "arena"}}},
    {"view", {{"kit"}, {"atmosphere"}, {"world"}, {"effects"}, {"bodies"}, {"sound"}}},
};
// clang-format on

// What the painter may use beside itself.
static const std::vector<std::string> painter_uses = {"engine", "game/content", "game/frames", "game/stage"};

static int floor_of(const Floors& floors, const std::string& name) {
    for (std::size_t floor = 0; floor < floors.size(); ++floor)
        if (std::find(floors[floor].begin(), floors[floor].end(), name) != floors[floor].end())
            return static_cast<int>(floor);
    return -1;
}

struct Place {
    std::string layer, room;
};

static Place place_of(const std::string& path) {
    std::size_t first = path.find('/');
    if (first == std::string::npos) return {path, ""};
    std::size_t second = path.find('/', first + 1);
    return {path.substr(0, first),
            second == std::string::npos ? "" : path.substr(first + 1, second - first - 1)};
}

// Screens are made of panels, and ask for one another by name.
static std::string fault_of_screens(const std::string& from, const std::string& to) {
    static const std::vector<std::string> made_of = {"hud", "character", "journal", "options", "title"};
    auto is_part = [](const std::string& room) {
        return std::find(made_of.begin(), made_of.end(), room) != made_of.end();
    };
    if (to == "panels" || (from == "title" && to == "options")) return "";
    if (!is_part(to)) return "nobody includes a screen";
    return from == "panels" || is_part(from) ? from + " may not include " + to : "";
}

static std::string fault(const Place& from, const Place& to, bool bench) {
    if (from.layer == "paint") {
        if (to.layer == "paint") return "";
        for (const std::string& allowed : painter_uses)
            if (to.layer == allowed || to.layer + "/" + to.room == allowed) return "";
        return "paint may not include " + to.layer + "/" + to.room;
    }
    int here = floor_of(layers, from.layer), there = floor_of(layers, to.layer);
    if (there < 0) return to.layer + " is no layer that others may include";
    if (there > here) return from.layer + " may not include " + to.layer;
    if (from.layer != to.layer || from.room == to.room) return "";
    if (from.layer == "screens") return bench ? "" : fault_of_screens(from.room, to.room);
    auto floors = rooms.find(from.layer);
    if (floors == rooms.end() || bench)
        return "";  // what only the workbench takes may show a room through any other
    int here_floor = floor_of(floors->second, from.room), there_floor = floor_of(floors->second, to.room);
    if (here_floor < 0) return from.layer + "/" + from.room + " has no place in the plan yet";
    if (there_floor > here_floor || there_floor < 0) return from.room + " may not include " + to.room;
    return "";
}

int main(int, char** given) {
    const std::filesystem::path root = given[1];
    int faults = 0;
    for (const char* layer : {"engine", "game", "view", "screens", "apps", "paint"}) {
        if (!std::filesystem::exists(root / layer)) continue;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(root / layer)) {
            std::string extension = entry.path().extension();
            if (extension != ".cpp" && extension != ".hpp") continue;
            std::string path = entry.path().lexically_relative(root).generic_string(), line;
            std::ifstream file(entry.path());
            for (int number = 1; std::getline(file, line); ++number) {
                if (!line.starts_with("#include \"")) continue;
                std::string included = line.substr(10, line.find('"', 10) - 10);
                std::string wrong = fault(place_of(path), place_of(included), path.ends_with("_bench.cpp"));
                if (wrong.empty()) continue;
                std::cerr << path << ":" << number << ": " << wrong << "\n";
                ++faults;
            }
        }
    }
    return faults > 0 ? 1 : 0;
}

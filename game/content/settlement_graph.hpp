#pragma once

#include "engine/records/hex_color.hpp"
#include "engine/text/lang.hpp"

#include <array>
#include <vector>

// The people of the settlements: where they live and go, whom they care for, and what they tell.
namespace qf {

struct SettlementPlace {
    std::array<float, 2> offset{0, 0};  // pixels from the settlement's middle
    Bilingual name;

    FIELDS(offset, name)
};

struct SettlementFact {
    Bilingual title, text;
    std::vector<std::string> requires_;  // facts that must be known before this one can be understood

    static void fields(auto& field, auto& fact) {
        field("title", fact.title);
        field("text", fact.text);
        field("requires", fact.requires_);
    }
};

struct Relationship {
    std::string to;
    Bilingual relation, concern;  // said while all is well, and while the other one is injured

    FIELDS(to, relation, concern)
};

// Where a resident lives, and the places they visit in turn. A journey has several, each in one settlement.
struct DailyRound {
    std::string settlement, home;
    std::vector<std::string> visits;

    FIELDS(settlement, home, visits)
};

struct Resident {
    std::string name;  // in every language
    HexColor tint;
    std::string role;
    Bilingual line, wounded;
    std::vector<Relationship> relationships;
    std::vector<std::string> offers;  // facts
    std::string home;
    std::vector<std::string> visits;
    std::vector<DailyRound> journey;  // empty for residents who stay

    bool travels() const { return !journey.empty(); }
    FIELDS(name, tint, role, line, wounded, relationships, offers, home, visits, journey)
};

struct Settlement {
    std::vector<std::string> residents;
    FIELDS(residents)
};

struct SettlementGraph {  // settlement_graph.json
    std::map<std::string, Settlement, std::less<>> settlements;
    std::map<std::string, Resident, std::less<>> residents;
    std::map<std::string, SettlementPlace, std::less<>> places;
    std::vector<std::pair<std::string, SettlementFact>> facts;  // in the order of the field notes

    const Resident* resident(std::string_view id) const;
    const SettlementFact* fact(std::string_view id) const;
    FIELDS(settlements, residents, places, facts)
};

const SettlementGraph& settlement_graph();

}

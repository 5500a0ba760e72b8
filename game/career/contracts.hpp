#pragma once

#include "game/career/rewards.hpp"
#include "game/content/creature_entry.hpp"

// The Haven's patrols, endgame contracts, defeated great foes, and the size of the army on offer.
namespace qf {

struct EndgameDrop;
struct HunterState;

struct Contracts {
    static constexpr int dark_army_min = 16, dark_army_max = 2048;  // soldiers

    std::vector<std::string> contract_claims;
    int contract_start_kills = -1;  // the kill count when the running contract began
    int dark_army_remaining = 0;
    int dark_army_called = 0;  // its size when it was agreed on

    static void fields(auto& field, auto& contracts) {
        field("contract_claims", contracts.contract_claims);
        field("contract_start_kills", contracts.contract_start_kills);
        field("dark_army_remaining", contracts.dark_army_remaining, between(0, dark_army_max));
        field("dark_army_called", contracts.dark_army_called, between(0, dark_army_max));
    }
    bool operator==(const Contracts&) const = default;
};

struct HuntContract {
    std::string id;
    Bilingual name, brief;
    int kills = 0;     // after it was accepted
    int equipped = 0;  // learned active skills that must be in slots
    int points = 0;    // skill points as a reward

    FIELDS(id, name, brief, kills, equipped, points)
};

struct MerchantBounty {
    std::string id, target;  // a myth boss
    int stones = 0;
    Bilingual name, brief;

    FIELDS(id, target, stones, name, brief)
};

struct ContractTable {                    // hunt_contracts.json
    std::vector<HuntContract> contracts;  // taken in this order
    MerchantBounty merchant_bounty;
    HuntContract first_mount;

    FIELDS(contracts, merchant_bounty, first_mount)
};

struct MythCycle {
    struct Boss {
        std::string id;
        Bilingual name, hint;
        FIELDS(id, name, hint)
    };
    Bilingual name, motif;
    std::vector<Boss> bosses;

    FIELDS(name, motif, bosses)
};

struct MythTable {  // hunt_myth_cycles.json
    std::vector<MythCycle> cycles;
    CreatureEntry ferrier;  // the boss of the temple
    FIELDS(cycles, ferrier)
};

const ContractTable& contract_table();
const MythTable& myth_table();

namespace contracts {

// --- patrols ---

const HuntContract* current_contract(const HunterState& hunter);              // null if all are done
int contract_kills(const HunterState& hunter, const HuntContract& contract);  // since it was accepted
int contract_equipped(const HunterState& hunter);
bool contract_ready(const HunterState& hunter, const HuntContract& contract);
enum class Step : std::uint8_t { refused, accepted, claimed };
Step advance_contract(HunterState& hunter, std::string_view expected_id);

// --- endgame contracts ---

enum class State : std::uint8_t { offered, accepted, claimed };
State endgame_contract_state(const HunterState& hunter, std::string_view id);
// The contracts in that state, among all whose level the hunter has reached.
std::vector<const EndgameDrop*> endgame_contracts(const HunterState& hunter, State state);
bool owns_ornament(const HunterState& hunter, const EndgameDrop& contract);
bool accept_endgame_contract(HunterState& hunter, std::string_view id);

struct EndgamePay {
    ItemRecord item;
    const CosmeticRecord* cosmetic = nullptr;
    Destination destination = Destination::inventory;
    explicit operator bool() const { return cosmetic != nullptr; }
};
EndgamePay claim_endgame_contract(HunterState& hunter, std::string_view id, std::string_view boss_id);

// --- great foes ---

bool is_myth_boss(std::string_view id);
bool record_myth_boss(HunterState& hunter, std::string_view id, std::int64_t unix_seconds);
bool has_giant_defeat(const HunterState& hunter, std::string_view species);
bool record_giant_defeat(HunterState& hunter, std::string_view species);  // returns true the first time

// --- the dark army ---

inline constexpr std::string_view dark_army = "core.contract.dark_army";
double horde_progress(const HunterState& hunter);  // 0 to 1, by level and gear
int dark_army_contract_size(const HunterState& hunter);
void call_dark_army(HunterState& hunter);  // or the rest of it

}

}

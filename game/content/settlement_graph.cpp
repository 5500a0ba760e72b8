#include "game/content/settlement_graph.hpp"

#include "game/content/load.hpp"

#include <algorithm>

namespace qf {

const Resident* SettlementGraph::resident(std::string_view id) const {
    auto found = residents.find(id);
    return found == residents.end() ? nullptr : &found->second;
}

const SettlementFact* SettlementGraph::fact(std::string_view id) const {
    auto found = std::ranges::find(facts, id, &std::pair<std::string, SettlementFact>::first);
    return found == facts.end() ? nullptr : &found->second;
}

const SettlementGraph& settlement_graph() {
    static const SettlementGraph graph = load_content<SettlementGraph>("settlement_graph");
    return graph;
}

}

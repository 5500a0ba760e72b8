/*
 * Asks the page for each covered edge; the order must match `Covered`: left, top, right, bottom.
 */
#include "engine/app/covered_edges.hpp"

#include <emscripten.h>

// Answered by the page's program.js.
EM_JS(float, covered_edge, (const char* side), { return Module.coveredEdge(UTF8ToString(side)); });

namespace qf {

Display::Covered edges_covered_now() {
    return {covered_edge("left"), covered_edge("top"), covered_edge("right"), covered_edge("bottom")};
}

}

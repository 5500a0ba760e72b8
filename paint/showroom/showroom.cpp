/*
 * Builds three exhibits on request and offers them as the orders of one subject. The two scenes
 * are lists of named landmarks with positions, which assembled paints and copies over each other;
 * the third exhibit is a single coin icon. The order within a list is the order of depth: what
 * comes later covers what came before.
 */
#include "paint/icons/signs.hpp"
#include "paint/scenery/landmarks.hpp"
#include "paint/toolbox/relief.hpp"
#include "paint/toolbox/subject.hpp"

#include <algorithm>

// The exhibits of the showroom, assembled from landmarks and icons of the game.
namespace qf::paint {

namespace {

struct PlacedLandmark {
    std::string_view landmark;
    Vec2i corner;  // upper left
};

// The names must be those of landmarks(). A corner may lie outside the sheet: the corner (20, -2)
// puts pixel (0, 2) of its piece at (20, 0) of the whole.
Picture assembled(Vec2i size, std::initializer_list<PlacedLandmark> parts) {
    Painting whole(size.x, size.y);
    for (const PlacedLandmark& part : parts) {
        const auto landmark = std::ranges::find(landmarks(), part.landmark, &Landmark::name);
        Painting piece(landmark->width, landmark->height);
        landmark->paint(piece);
        for (int y = 0; y < piece.height(); ++y)
            for (int x = 0; x < piece.width(); ++x)
                if (piece.solid(x, y)) whole.put(part.corner.x + x, part.corner.y + y, piece.at(x, y));
    }
    return whole.finish("", 1);
}

// A gate with two fires before its pillars.
Picture gate() {
    return assembled({233, 148}, {{"eclipse_spire", {-6, 53}},
                                  {"eclipse_spire", {170, 53}},
                                  {"eclipse_gate", {20, -2}},
                                  {"standard", {10, 92}},
                                  {"standard", {196, 92}},
                                  {"amber_brazier_0", {29, 108}},
                                  {"amber_brazier_0", {180, 108}}});
}

// An arch on a dais, between coffins and two lamps.
Picture shrine() {
    return assembled({180, 137}, {{"surface_arch", {52, 4}},
                                  {"coffin", {0, 89}},
                                  {"coffin", {148, 89}},
                                  {"oath_dais", {37, 87}},
                                  {"crypt_column", {30, 89}},
                                  {"crypt_column", {120, 89}},
                                  {"aqua_lantern", {35, 66}},
                                  {"aqua_lantern", {125, 66}}});
}

Picture obol() { return paint(icons::coin(ramps::gold), 109).finish("", 1); }

// The functions are handed over uncalled, so an exhibit found in the cache isn't painted.
std::vector<Order> plan() { return {{"gate", gate}, {"shrine", shrine}, {"obol", obol}}; }

// The name is also that of the folder paint/showroom, whose sources keys_of fingerprints for the
// cache keys.
const Subject showroom{"showroom", plan};

}

}

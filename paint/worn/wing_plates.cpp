#include "paint/worn/wing_plates.hpp"

#include "paint/worn/worn.hpp"

namespace qf::paint {

namespace {

const Vec2 hinge(0, 0), wrist(9, 14);

WingDab dab(const WingMaterial& of, float level) { return {of.ramp, level, of.glows}; }

// A round bone, lit on the side that faces the light.
struct Bone {
    Vec2 from, to;
    float thick, thin;
};
std::optional<WingDab> meets(const Bone& bone, const WingMaterial& of, Vec2 place, Vec2 light) {
    const Vec2 at = along(bone.from, bone.to, place), way = glm::normalize(bone.to - bone.from);
    if (at.x < 0 || at.x > 1) return std::nullopt;
    const float across = at.y / qf::lerp(bone.thick, bone.thin, at.x);
    if (std::abs(across) > 1) return std::nullopt;
    return dab(of, 3.2f + 1.9f * across * glm::dot(Vec2(-way.y, way.x), light));
}

}

// Long blades spread out from the arm; shorter ones cover their roots, and the shortest cover those.
WingPlate bladed_wing(Blade blade, WingMaterial blades, WingMaterial tips, WingMaterial coverts) {
    struct Quill {
        Vec2 root, tip;
        float half_width;
        int row;
    };
    struct Row {
        int count;
        float length, half_width;
    };
    constexpr std::array<Row, 3> rows{{{7, 0.24f, 1.9f}, {9, 0.46f, 2.1f}, {11, 1, 2.3f}}};  // from the top
    std::vector<Quill> quills;
    for (int row = 0; row < 3; ++row) {
        const Row& r = rows[static_cast<std::size_t>(row)];
        for (int i = r.count; i-- > 0;) {  // the outermost is on top
            const float out = static_cast<float>(i) / static_cast<float>(r.count - 1);
            const Vec2 root = qf::lerp(Vec2(1, 1), wrist, std::min(1.0f, 0.1f + out));
            const float length = r.length * (qf::lerp(9.0f, 20.0f, out) + 3 * std::sin(pi * out));
            quills.push_back(
                {root, root + direction_at(qf::lerp(-1.5f, 0.78f, out)) * length, r.half_width, row});
        }
    }
    return [=](Vec2 place, Vec2 light) -> WingDab {
        if (const auto arm = meets({hinge, wrist + Vec2(1, 1.4f), 1.5f, 1.3f}, coverts, place, light))
            return *arm;
        for (const Quill& quill : quills) {
            Vec2 at = along(quill.root, quill.tip, place);
            if (at.x < 0 || at.x > 1) continue;
            const bool feather = blade == Blade::feather;
            if (feather) at.y += 1.6f * at.x * (1 - at.x);  // it bends
            const float width =
                quill.half_width * (feather ? std::sqrt(saturate((1 - at.x) * 5)) * (0.7f + 0.3f * at.x)
                                            : std::min(0.5f + at.x, 2.6f * (1 - at.x)));
            const float across = at.y / width;
            if (std::abs(across) > 1) continue;
            const Vec2 way = glm::normalize(quill.tip - quill.root);
            const float lit = across * glm::dot(Vec2(-way.y, way.x), light);
            const bool is_tip = quill.row == 2 && at.x > (feather ? 0.80f : 0.66f) - 0.1f * std::abs(across);
            float level = 2.1f + 1.3f * at.x + 0.35f * static_cast<float>(2 - quill.row);
            if (feather)
                level += std::abs(across) < 0.16f ? 0.9f : across < -0.6f ? -1.5f : 0.5f * lit;
            else
                level += lit > 0 ? 1.3f : -0.8f;  // two facets
            return dab(quill.row < 2 ? coverts : is_tip ? tips : blades, level);
        }
        return {};
    };
}

// Skin between long fingers, hollow where the wind fills it and frayed at its edge.
WingPlate hide_wing(WingMaterial skin, WingMaterial bones, WingMaterial edge) {
    const std::array<Vec2, 5> tips{{{26, 22}, {28, 9}, {21, -3}, {11, -8}, {-1, -4}}};
    return [=](Vec2 place, Vec2 light) -> WingDab {
        if (const auto claw = meets({wrist, wrist + Vec2(0.6f, 5), 1.2f, 0.2f}, bones, place, light))
            return *claw;
        if (const auto arm = meets({hinge, wrist, 1.3f, 1.2f}, bones, place, light)) return *arm;
        for (std::size_t i = 0; i + 1 < tips.size(); ++i)
            if (const auto finger = meets({wrist, tips[i], 1.0f, 0.4f}, bones, place, light)) return *finger;
        for (std::size_t i = 0; i + 1 < tips.size(); ++i) {
            const Vec2 a = tips[i] - wrist, b = tips[i + 1] - wrist, at = place - wrist;
            const float area = a.x * b.y - a.y * b.x;
            const float to_a = (at.x * b.y - at.y * b.x) / area, to_b = (a.x * at.y - a.y * at.x) / area;
            if (to_a < 0 || to_b < 0) continue;
            const float far = to_a + to_b, across = to_b / std::max(far, 1e-3f);
            const float hem = 1 - 0.95f * across * (1 - across) + 0.03f * std::sin(across * 25);
            if (far > hem) return {};
            const float out = far / hem;
            if (out > 0.92f) return dab(edge, 3.6f);
            const bool vein = std::abs(across - 0.5f) < 0.035f / far && out > 0.3f;
            return dab(skin, 3.5f - 2.4f * std::pow(across, 0.8f) + 0.9f * out - (vein ? 0.8f : 0.0f));
        }
        return {};
    };
}

// Two wings in one: round, veined and edged, each with an eyespot.
WingPlate moth_wing(WingMaterial wing, WingMaterial edge, WingMaterial eyes) {
    struct Lobe {
        float from, to;            // directions from the hinge
        std::array<float, 8> far;  // how far it reaches, in even steps between these directions
        Vec2 eye;
        float eye_size;
    };
    const std::array<Lobe, 2> lobes{{{-0.12f, 1.36f, {11, 19, 22.5f, 25, 28, 30, 27, 14}, {17, 13}, 3.4f},
                                     {-1.62f, 0.1f, {6, 13, 19, 17.5f, 17, 18, 17, 9}, {11, -5.5f}, 2.6f}}};
    return [=](Vec2 place, Vec2 light) -> WingDab {
        const float angle = angle_of(place), distance = glm::length(place);
        for (const Lobe& lobe : lobes) {
            const float on_way = between(lobe.from, lobe.to, angle) * 7;
            if (on_way <= 0 || on_way >= 7) continue;
            const auto step = static_cast<std::size_t>(on_way);
            const float rim = qf::lerp(lobe.far[step], lobe.far[step + 1], smooth(0, 1, glm::fract(on_way))) +
                              0.5f * std::cos(on_way * tau);
            if (distance > rim) continue;
            const float out = distance / rim;
            const float eye = glm::length(place - lobe.eye) / lobe.eye_size;
            if (eye < 0.3f) return dab(eyes, 5);
            if (eye < 0.62f) return dab(edge, 0.6f);
            if (eye < 1) return dab(eyes, 3.6f);
            if (eye < 1.3f) return dab(edge, 1.4f);
            if (out > 0.86f) {
                const float spot = glm::length(Vec2(glm::fract(on_way * 1.5f) - 0.5f, (out - 0.93f) * 8));
                return spot < 0.27f ? dab(eyes, 4) : dab(edge, out > 0.97f ? 3.2f : 1.6f);
            }
            const bool vein = std::abs(glm::fract(on_way) - 0.5f) * out > 0.5f * out - 0.55f / distance;
            const float lit = glm::dot(place / std::max(distance, 1.0f), light);
            return dab(wing, 2.2f + 1.9f * out + 0.5f * lit - (vein ? 1.0f : 0.0f));
        }
        return {};
    };
}

// The sail of a junk: bulging panels between spars, with patches.
WingPlate sail_wing(WingMaterial cloth, WingMaterial spars, WingMaterial patches) {
    const std::array<Vec2, 5> ends{{{21, 24}, {27, 15}, {28, 5}, {23, -4}, {12, -9}}};
    const std::array<Vec2, 5> roots{{{8, 19}, {5.5f, 13}, {3.5f, 7}, {1.5f, 1}, {0, -4}}};
    return [=](Vec2 place, Vec2 light) -> WingDab {
        if (const auto mast = meets({{-0.5f, -5}, {9, 22}, 1.4f, 0.9f}, spars, place, light)) return *mast;
        for (std::size_t i = 0; i < ends.size(); ++i)
            if (const auto spar = meets({roots[i], ends[i], 0.8f, 0.6f}, spars, place, light)) return *spar;
        for (std::size_t i = 0; i + 1 < ends.size(); ++i) {
            const Vec2 above = along(roots[i], ends[i], place),
                       below = along(roots[i + 1], ends[i + 1], place);
            if (above.y > 0 || below.y < 0) continue;
            const float down = above.y / (above.y - below.y), out = qf::lerp(above.x, below.x, down);
            if (out < 0 || out > 1 - 0.5f * down * (1 - down)) continue;
            const bool patch = (i == 1 && out > 0.55f && out < 0.8f && down > 0.25f && down < 0.8f) ||
                               (i == 2 && out > 0.2f && out < 0.4f && down > 0.3f);
            const bool seam = std::abs(glm::fract(out * 3) - 0.5f) > 0.46f;
            return dab(patch ? patches : cloth, 4.2f - 2.3f * down + 0.4f * out - (seam ? 0.8f : 0.0f));
        }
        return {};
    };
}

}

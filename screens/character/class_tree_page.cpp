#include "engine/ui/label.hpp"
#include "engine/ui/shapes.hpp"
#include "game/skills/class_tree.hpp"
#include "screens/character/skills_tab.hpp"
#include "screens/panels/skill_card.hpp"
#include "screens/panels/skill_icon.hpp"
#include "view/kit/theme.hpp"

// The skill tree of a class: a column for each branch, the free root above them, and lines to each node from
// those that it requires.
namespace qf {

using namespace ui;
using namespace theme;
using lang::pick;
using lang::t;

namespace {

constexpr Vec2 chip(28, 20);
constexpr float row_step = 20, first_row = 36, head_top = 21, head_height = 14;
constexpr std::size_t split_at = 8;  // a branch with this many nodes has two lanes

// --- layout ---

struct PlacedBranch {
    const ClassBranch* branch;
    std::string title;
    float x = 0, width = 0;

    bool split() const { return branch->nodes.size() >= split_at; }
    std::size_t rows() const { return split() ? (branch->nodes.size() + 1) / 2 : branch->nodes.size(); }
    // The nodes go down the left lane, and up again in the right one.
    Rect place(std::size_t node) const {
        const bool back = node >= rows();
        const float lane = split() ? width / 2 : width;
        const auto row = static_cast<float>(back ? 2 * rows() - node - 1 : node);
        return {{std::floor(x + (back ? lane : 0) + (lane - chip.x) / 2), first_row + row * row_step}, chip};
    }
};

struct TreeLayout {
    const SkillDef* root = nullptr;
    std::vector<PlacedBranch> branches;
    std::map<std::string_view, Rect> places;
    Vec2 size{tree_width, 0};

    explicit TreeLayout(const ClassTree& tree) {
        for (const ClassBranch& branch : tree.branches()) add(branch);
        spread();
        for (const PlacedBranch& placed : branches)
            for (std::size_t i = 0; i < placed.branch->nodes.size(); ++i)
                places[placed.branch->nodes[i].id] = placed.place(i);
        if (root) places[root->id] = {{root_x() - chip.x / 2, 0}, chip};
    }

private:
    void add(const ClassBranch& branch) {
        constexpr float wide = 60, narrow = 30, beside_title = 6;
        if (!branch.in_main_tree()) return;
        if (branch.nodes.size() == 1 && branch.nodes.front().cost <= 0) {
            root = &branch.nodes.front();
            return;
        }
        const std::string& brief = pick(branch.short_name);
        PlacedBranch placed{&branch, brief.empty() ? pick(branch.name) : brief};
        const float title = std::ceil(text_width(placed.title, ui::theme().look("Accent").text_style()));
        placed.width = std::max(placed.split() ? wide : narrow, title + beside_title);
        branches.push_back(std::move(placed));
    }
    void spread() {
        float needed = 0;
        std::size_t most_rows = 1;
        for (const PlacedBranch& placed : branches) {
            needed += placed.width;
            most_rows = std::max(most_rows, placed.rows());
        }
        size = {std::max(tree_width, needed), first_row + static_cast<float>(most_rows) * row_step};
        const float more =
            std::floor((size.x - needed) / static_cast<float>(std::max<std::size_t>(branches.size(), 1)));
        float x = 0;
        for (PlacedBranch& placed : branches) {
            placed.width += more;
            placed.x = std::exchange(x, x + placed.width);
        }
    }
    // The root is on the border between two columns that is closest to the middle.
    float root_x() const {
        float best = branches.size() > 1 ? branches[1].x : size.x / 2;
        for (std::size_t i = 2; i < branches.size(); ++i)
            if (std::abs(branches[i].x - size.x / 2) < std::abs(best - size.x / 2)) best = branches[i].x;
        return std::floor(best);
    }
};

// --- lines from a node to what it requires ---

struct Edge {
    std::vector<Vec2> path;  // only horizontal and vertical lines
    Color colour;
    bool pulses;
};

Color colour_of(const learning::NodeState& state) {
    if (state.learned) return {1, 0.6f, 0.24f, 0.85f};
    if (state.learnable()) return {1, 0.82f, 0.4f, 0.8f};
    return state.reachable() ? Color(0.5f, 0.45f, 0.3f, 0.7f) : Color(0x33404d);
}

// The line runs from the root along the branches' titles, and down beside the chips.
std::vector<Vec2> path_from_root(Rect root, Rect child) {
    constexpr float beside_chip = 2;
    const float down = child.pos.x - beside_chip;
    const Vec2 from(root.center().x, root.end().y), to = child.center();
    return {from, {down, from.y}, {down, to.y}, to};
}

// Straight to the next chip, or around those in between, alternately on the left and on the right.
std::vector<Vec2> path_between(Rect parent, Rect child) {
    constexpr float beside = chip.x / 2 + 2, to_gutter = chip.x / 2 + 3;
    const Vec2 from = parent.center(), to = child.center();
    if (std::abs(from.x - to.x) >= 1) {
        const float gutter = from.x + (to.x > from.x ? to_gutter : -to_gutter), over = child.pos.y - 1;
        return {from, {gutter, from.y}, {gutter, over}, {to.x, over}, to};
    }
    if (std::abs(from.y - to.y) <= row_step) return {from, to};
    const bool even = static_cast<int>((parent.pos.y - first_row) / row_step) % 2 == 0;
    const float around = from.x + (even ? beside : -beside);
    return {from, {around, from.y}, {around, to.y}, to};
}

void draw_edge(Canvas& canvas, Vec2 origin, const Edge& edge) {
    const Color lit(1, 0.95f, 0.7f, edge.colour.a);
    const Color colour = edge.pulses ? pulsing(edge.colour, edge.colour.mixed(lit, 0.45f)) : edge.colour;
    for (std::size_t i = 1; i < edge.path.size(); ++i) {
        const Vec2 a = glm::floor(glm::min(edge.path[i - 1], edge.path[i])),
                   b = glm::floor(glm::max(edge.path[i - 1], edge.path[i]));
        canvas.rect({origin + a, b - a + 1.0f}, colour);
    }
}

// --- a node ---

class TreeChip : public Fluent<TreeChip, Button> {
public:
    TreeChip(const SkillDef& node, learning::NodeState state) : node_(node), state_(std::move(state)) {}

private:
    bool locked() const { return !state_.learned && !state_.reachable(); }
    void draw(Canvas& canvas, Rect at) const override {
        plate().draw(canvas, at);
        draw_skill_icon(canvas, at.pos + Vec2(locked() ? 5 : 6, 2), node_, locked() ? 0.4f : 1);
        if (locked()) draw_lock(canvas, at.pos + Vec2(17, 10));
    }
    Box plate() const {
        constexpr Color glow(1, 0.93f, 0.62f), learned(0x34291e);
        constexpr int corner = 3;
        if (on()) return box(btn_bg_pressed, lumen, corner, 0, 2);
        Box plate = box(recess, steel_edge, corner, 0);
        if (state_.learned)
            plate = box(learned, gold, corner, 0);
        else if (state_.learnable())
            plate = box(btn_bg, pulsing(good, glow), corner, 0);
        else if (state_.reachable())
            plate = box(panel_bg, brass_shade, corner, 0);
        if (hovered()) plate.fill = lightened(plate.fill, 0.07f);
        return plate;
    }
    SkillDef node_;
    learning::NodeState state_;
};

void add_chip(Control& layer, SkillsTab& tab, const SkillDef& node, Rect place) {
    auto& button = layer.add<TreeChip>(node, tab.state_of(node))
                       .named(node.id)
                       .anchored(Anchor::point({0, 0}, place.pos))
                       .exactly(chip.x, chip.y)
                       .tooltip(skill_card::tooltip(tab.session, tab.stats, node));
    tab.select_on_press(button, node);
}

std::vector<Edge> edges_of(const TreeLayout& layout, const SkillsTab& tab) {
    std::vector<Edge> edges;
    for (const PlacedBranch& placed : layout.branches)
        for (const SkillDef& node : placed.branch->nodes)
            for (const std::string& needed : node.requires_) {
                auto parent = layout.places.find(needed);
                if (parent == layout.places.end()) continue;  // it is on another page
                const learning::NodeState state = tab.state_of(node);
                const Rect child = layout.places.at(node.id);
                const bool from_root = layout.root && needed == layout.root->id;
                edges.push_back(
                    {from_root ? path_from_root(parent->second, child) : path_between(parent->second, child),
                     colour_of(state), state.learnable()});
            }
    return edges;
}

void add_ground(Control& layer, const TreeLayout& layout, const SkillsTab& tab) {
    std::vector<Rect> lanes;
    for (const PlacedBranch& placed : layout.branches)
        lanes.push_back(
            {{std::floor(placed.x) + 1, head_top}, {std::floor(placed.width) - 2, layout.size.y - head_top}});
    layer.add<Drawing>([lanes, edges = edges_of(layout, tab)](Canvas& canvas, Rect at) {
        for (Rect lane : lanes) {
            canvas.rect({at.pos + lane.pos, lane.size}, recess);
            canvas.rect({at.pos + lane.pos, {lane.size.x, head_height + 1}}, btn_bg);
        }
        for (const Edge& edge : edges) draw_edge(canvas, at.pos, edge);
    });
}

}

void add_class_tree(Control& page, SkillsTab& tab) {
    const TreeLayout layout(tab.session.learner().tree);
    if (layout.branches.empty()) {
        page.add<Label>(t("cp_no_tree")).wrapped().color(dim);
        return;
    }
    auto& layer =
        page.add<Layer>().named("TreeCanvas").exactly(layout.size.x, layout.size.y).align(Placing::center);
    add_ground(layer, layout, tab);
    for (const PlacedBranch& placed : layout.branches) {
        layer.add<Label>(placed.title)
            .variation("Accent")
            .align_text(Align::center)
            .anchored(Anchor::point({0, 0}, {placed.x, head_top + 1}))
            .exactly(placed.width, head_height)
            .tooltip(pick(placed.branch->name));
        for (const SkillDef& node : placed.branch->nodes)
            add_chip(layer, tab, node, layout.places.at(node.id));
    }
    if (layout.root) add_chip(layer, tab, *layout.root, layout.places.at(layout.root->id));
}

}

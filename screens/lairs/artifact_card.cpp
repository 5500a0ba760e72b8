#include "screens/lairs/artifact_card.hpp"

#include "engine/base/utf8.hpp"
#include "engine/canvas/canvas.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/shapes.hpp"
#include "view/kit/artifact_color.hpp"
#include "view/kit/icons.hpp"
#include "view/kit/theme.hpp"

#include <fmt/format.h>

namespace qf {

using namespace ui;
using namespace theme;
using lang::pick;
using lang::t;

// What the artifact does, and its story.
static std::string told(const Artifact& artifact, int owned) {
    constexpr std::size_t longest = 220;
    const LairLore* lore = lair_chapter().lore(artifact.lore);
    const std::string_view story = lore ? std::string_view(pick(lore->story)) : "";
    return fmt::format("{}\n{}{}{}{}\n{}", pick(artifact.name),
                       utf8::first(pick(artifact.signature), longest), lore ? "\n\n" : "",
                       utf8::first(story, longest), utf8::length(story) > longest ? "…" : "",
                       t("lm_earned", owned));
}

ArtifactCard::ArtifactCard(const Artifact& artifact, int owned) {
    constexpr float icon_size = 32;
    const bool won = owned > 0;
    const Color color = color_of(artifact.rarity);
    // Focusable so that its tooltip can be read without a pointer.
    named("Artifact_" + artifact.id).exactly(99, 42).focusable(true);
    restyle([&](Look& look) {
        look.box[State::normal] = chip_box(won ? color : steel_edge, won ? 0.1f : 0.04f);
    });
    tooltip([text = told(artifact, owned)](Control& plate) {
        plate.add<Label>(text).variation("TooltipText").wrapped(260);
    });
    auto& row = add<Row>(3);
    row.add<Drawing>([icon = sprites::icon(artifact.id, icon_size), won](Canvas& canvas, Rect at) {
           const Rect place{glm::round(at.center() - icon_size / 2), Vec2(icon_size)};
           canvas.draw(icon, place, won ? Color() : Color(0.14f, 0.18f, 0.25f));
       })
        .min_size(icon_size - 5, icon_size);
    auto& said = row.add<Column>(1).wide().align(Placing::fill, Placing::center);
    said.add<Label>(
            fmt::format("{} × {}", t(fmt::format("tr_tier_{}", static_cast<int>(artifact.rarity))), owned))
        .size(size_micro)
        .color(won ? color : dim);
    said.add<Label>(pick(artifact.name)).size(size_micro).color(won ? pale : dim).wrapped().max_lines(2);
}

}

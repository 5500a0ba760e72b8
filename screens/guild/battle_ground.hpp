#pragma once

#include "engine/canvas/texture.hpp"
#include "game/arena/guild_battle.hpp"

namespace qf {

// The traces of both armies on the meadow: trodden ground, and the dust that drifts over it.
class BattleGround {
public:
    BattleGround();

    void clear();
    void step(const GuildBattle& battle);
    void raise_dust(Vec2 at, float amount, float radius);
    const Texture& texture() const { return texture_; }  // red: trodden, green: dust

private:
    static constexpr float cell = 8;
    static constexpr Vec2i cells{static_cast<int>(GuildBattle::field.x / cell),
                                 static_cast<int>(GuildBattle::field.y / cell)};
    static std::size_t index(Vec2i at) { return static_cast<std::size_t>(at.y * cells.x + at.x); }
    static Vec2i cell_at(Vec2 at) {
        return glm::clamp(Vec2i(glm::floor((at + GuildBattle::field / 2.0f) / cell)), Vec2i(0), cells - 1);
    }
    void drift();
    void upload();

    std::vector<float> trodden_, dust_, drifted_;
    std::vector<std::byte> pixels_;
    Texture texture_{cells, Texture::Format::rg8, true};
};

}

#include "view/effects/sparks.hpp"

#include "view/kit/depths.hpp"

#include <algorithm>

namespace qf {

void Sparks::add(const Shower& shower) {
    const float heading = angle_of(shower.direction);
    const auto wanted = std::lround(static_cast<float>(shower.amount) * lerp(0.4f, 1, quality.intensity));
    const int amount = std::clamp(static_cast<int>(wanted), 1, max_at_once);
    for (int i = 0; i < amount && all_.size() < most; ++i) {
        const Vec2 way = direction_at(heading + rng_.range(-shower.spread, shower.spread));
        all_.push_back({.at = shower.at + way * shower.ring,
                        .velocity = way * rng_.range(shower.slowest, shower.fastest),
                        .swirl = shower.swirl,
                        .rise = shower.rise * rng_.range(0.6f, 1.2f),
                        .weight = shower.weight,
                        .life = shower.life * rng_.range(0.7f, 1.1f),
                        .size = shower.size,
                        .colour = shower.colour});
    }
    peak_ = std::max(peak_, all_.size());
}

void Sparks::step(float seconds) {
    for (Spark& spark : all_) {
        spark.age += seconds;
        spark.velocity *= std::exp(-4 * seconds);
        if (spark.swirl != 0) spark.velocity = Transform::turn(spark.swirl * seconds)(spark.velocity);
        spark.rise -= spark.weight * seconds;
        spark.at += spark.velocity * seconds;
        spark.height = std::max(spark.height + spark.rise * seconds, 0.0f);
    }
    std::erase_if(all_, [](const Spark& spark) { return spark.age >= spark.life; });
}

// Sparks fade in steps, like all pixel art.
void Sparks::draw(Canvas& canvas) const {
    auto scope = canvas.push();
    canvas.depth(depth::sparks);
    for (const Spark& spark : all_) {
        const float left = 1 - spark.age / spark.life, size = left < 0.35f ? spark.size / 2 : spark.size;
        const Vec2 at = glm::floor((spark.at - Vec2(0, spark.height)) * 2.0f) / 2.0f;
        canvas.rect({at, Vec2(size)}, spark.colour.with_alpha(spark.colour.a * std::ceil(left * 4) / 4));
    }
}

}

#pragma once

#include <algorithm>
#include <array>
#include <cmath>
#include <cstddef>
#include <ranges>

namespace qf {

// The share of all effects that is shown, 0 to 1. Effects that players must read are shown even at 0.
struct EffectsQuality {
    float intensity = 0.5f;

    bool detailed() const { return intensity >= 0.2f; }
    bool shots_shine() const { return intensity >= 0.45f; }  // on the ground, with a trail behind them
    std::size_t between(std::size_t least, std::size_t most) const {
        const float more = static_cast<float>(most - least) * std::clamp(intensity, 0.0f, 1.0f);
        return least + static_cast<std::size_t>(std::lround(more));
    }
};

// A fixed number of objects that have an age and a life, both in seconds. Nothing is allocated while a game
// runs: a new object takes a free place, or that of the one nearest its end. Objects that are `pinned` stay.
template <class T, std::size_t size>
class Pool {
public:
    static constexpr std::size_t capacity = size;

    T* add(const T& one, std::size_t most = size) {  // nullptr when all are pinned
        T* place = nullptr;
        for (std::size_t i = 0; i < std::min(most, size); ++i) {
            T& other = all_[i];
            if (left(other) > 0 && is_pinned(other)) continue;
            if (!place || left(other) < left(*place)) place = &other;
            if (left(*place) <= 0) break;
        }
        if (!place) return nullptr;
        *place = one;
        peak_ = std::max(peak_, count());
        return place;
    }
    void step(float seconds) {
        for (T& one : all_)
            if (left(one) > 0) one.age += seconds;
    }
    void trim(std::size_t most) {  // to what a lower quality shows
        for (std::size_t i = most; i < size; ++i) all_[i].life = 0;
    }
    auto live() {
        return all_ | std::views::filter([](const T& one) { return left(one) > 0; });
    }
    auto live() const {
        return all_ | std::views::filter([](const T& one) { return left(one) > 0; });
    }
    std::size_t count() const {
        std::size_t living = 0;
        for (const T& one : all_) living += left(one) > 0;
        return living;
    }
    std::size_t peak() const { return peak_; }  // the most that lived at once

private:
    static float left(const T& one) { return one.life - one.age; }
    static bool is_pinned(const T& one) {
        if constexpr (requires { one.pinned; })
            return one.pinned;
        else
            return false;
    }
    static std::array<T, size> none() {
        std::array<T, size> all{};
        for (T& one : all) one.life = 0;
        return all;
    }

    std::array<T, size> all_ = none();
    std::size_t peak_ = 0;
};

}

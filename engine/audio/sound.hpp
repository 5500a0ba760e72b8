#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace qf {

// A sound: 16-bit mono samples. Cheap to copy, and immutable.
class Sound {
public:
    static constexpr int default_rate = 44100;

    Sound() = default;  // empty and silent
    explicit Sound(std::vector<std::int16_t> samples, int rate = default_rate, bool loops = false);
    // The wave's values are between -1 and 1.
    static Sound from_wave(std::span<const float> wave, int rate = default_rate, bool loops = false);

    std::span<const std::int16_t> samples() const;
    int rate() const { return data_ ? data_->rate : default_rate; }
    bool loops() const { return data_ && data_->loops; }  // starts over at the end
    double seconds() const { return static_cast<double>(samples().size()) / rate(); }
    bool operator==(const Sound&) const = default;  // the same recording, not just equal samples

private:
    struct Data {
        std::vector<std::int16_t> samples;
        int rate;
        bool loops;
    };
    std::shared_ptr<const Data> data_;
};

std::string to_wav(std::span<const std::int16_t> samples, int rate, int channels = 1);

}

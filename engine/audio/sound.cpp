#include "engine/audio/sound.hpp"

#include <algorithm>
#include <cstring>

namespace qf {

namespace {

constexpr int pcm = 1, bytes_per_sample = 2, lowest_rate = 1000, highest_rate = 192000;

// A WAV file counts from the lowest byte up, as every machine does that we build for.
template <class Number>
Number number_at(std::string_view bytes, std::size_t at) {
    Number number = 0;
    if (at + sizeof number <= bytes.size()) std::memcpy(&number, bytes.data() + at, sizeof number);
    return number;
}

template <class Number>
void append(std::string& bytes, Number number) {
    bytes.append(reinterpret_cast<const char*>(&number), sizeof number);
}

struct Format {
    int kind = 0, channels = 0, rate = 0, bits = 0;
};

Format format_of(std::string_view chunk) {
    return {number_at<std::uint16_t>(chunk, 0), number_at<std::uint16_t>(chunk, 2),
            static_cast<int>(number_at<std::uint32_t>(chunk, 4)), number_at<std::uint16_t>(chunk, 14)};
}

bool playable(const Format& format) {
    return format.kind == pcm && format.channels == 1 && format.bits == 8 * bytes_per_sample &&
           format.rate >= lowest_rate && format.rate <= highest_rate;
}

std::vector<std::int16_t> samples_of(std::string_view chunk) {
    std::vector<std::int16_t> samples(chunk.size() / bytes_per_sample);
    if (!samples.empty()) std::memcpy(samples.data(), chunk.data(), samples.size() * bytes_per_sample);
    return samples;
}

}

Sound::Sound(std::vector<std::int16_t> samples, int rate, bool loops)
    : data_(std::make_shared<const Data>(std::move(samples), rate, loops)) {}

Sound Sound::from_wave(std::span<const float> wave, int rate, bool loops) {
    std::vector<std::int16_t> samples;
    samples.reserve(wave.size());
    for (float value : wave)
        samples.push_back(static_cast<std::int16_t>(std::clamp(value, -1.0f, 1.0f) * 32767));
    return Sound(std::move(samples), rate, loops);
}

std::span<const std::int16_t> Sound::samples() const {
    return data_ ? std::span<const std::int16_t>(data_->samples) : std::span<const std::int16_t>();
}

std::optional<Sound> read_wav(std::string_view file) {
    if (file.size() < 12 || !file.starts_with("RIFF") || file.substr(8, 4) != "WAVE") return std::nullopt;
    Format format;
    for (std::size_t at = 12; at + 8 <= file.size();) {
        std::string_view name = file.substr(at, 4);
        std::size_t size = number_at<std::uint32_t>(file, at + 4);
        std::string_view chunk = file.substr(at + 8, size);
        if (name == "fmt ") format = format_of(chunk);
        if (name == "data")
            return playable(format) ? std::optional(Sound(samples_of(chunk), format.rate)) : std::nullopt;
        at += 8 + size + size % 2;
    }
    return std::nullopt;
}

std::string to_wav(std::span<const std::int16_t> samples, int rate, int channels) {
    auto size = static_cast<std::uint32_t>(samples.size_bytes());
    std::string file = "RIFF";
    append(file, size + 36);
    file += "WAVEfmt ";
    append(file, std::uint32_t(16));
    append(file, std::uint16_t(pcm));
    append(file, static_cast<std::uint16_t>(channels));
    append(file, static_cast<std::uint32_t>(rate));
    append(file, static_cast<std::uint32_t>(rate * channels * bytes_per_sample));
    append(file, static_cast<std::uint16_t>(channels * bytes_per_sample));
    append(file, std::uint16_t(8 * bytes_per_sample));
    file += "data";
    append(file, size);
    file.append(reinterpret_cast<const char*>(samples.data()), samples.size_bytes());
    return file;
}

}

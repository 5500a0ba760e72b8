/*
 * Holds recordings as shared, constant samples, so that copies of a Sound point to the same data,
 * and writes samples as WAV files.
 */
#include "engine/audio/sound.hpp"

#include <algorithm>
#include <cstring>

namespace qf {

namespace {

constexpr int pcm = 1, bytes_per_sample = 2;

// WAV files are little-endian, as are all machines we build for.
template <class Number>
void append(std::string& bytes, Number number) {
    bytes.append(reinterpret_cast<const char*>(&number), sizeof number);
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

std::string to_wav(std::span<const std::int16_t> samples, int rate, int channels) {
    auto size = static_cast<std::uint32_t>(samples.size_bytes());
    std::string file = "RIFF";
    // The RIFF size counts what follows it: 4 bytes for "WAVE", 24 for the format chunk and 8 for
    // the header of the data. 100 mono samples are 200 bytes, so this is 236.
    append(file, size + 36);
    file += "WAVEfmt ";
    append(file, std::uint32_t(16));
    append(file, std::uint16_t(pcm));
    append(file, static_cast<std::uint16_t>(channels));
    append(file, static_cast<std::uint32_t>(rate));
    // Bytes per second, then bytes per frame: 88200 and 2 for mono at 44100.
    append(file, static_cast<std::uint32_t>(rate * channels * bytes_per_sample));
    append(file, static_cast<std::uint16_t>(channels * bytes_per_sample));
    append(file, std::uint16_t(8 * bytes_per_sample));
    file += "data";
    append(file, size);
    file.append(reinterpret_cast<const char*>(samples.data()), samples.size_bytes());
    return file;
}

}

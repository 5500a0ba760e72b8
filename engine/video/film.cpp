#include "engine/video/film.hpp"

#include <ogg/ogg.h>
#include <theora/theoradec.h>
#include <vorbis/codec.h>

#include <algorithm>
#include <cstring>
#include <map>

namespace qf {

struct FilmPacket {
    std::string bytes;
    ogg_int64_t granule = 0;
    bool first = false, last = false;

    ogg_packet as_ogg(std::size_t number) const {
        return {.packet = reinterpret_cast<unsigned char*>(const_cast<char*>(bytes.data())),
                .bytes = static_cast<long>(bytes.size()),
                .b_o_s = first,
                .e_o_s = last,
                .granulepos = granule,
                .packetno = static_cast<ogg_int64_t>(number)};
    }
};
using FilmStream = std::vector<FilmPacket>;

namespace {

// The streams in a file, without damaged pages.
std::vector<FilmStream> streams_of(std::string_view file) {
    struct Open {
        ogg_stream_state state;
        FilmStream packets;
    };
    std::map<int, Open> open;
    ogg_sync_state sync;
    ogg_sync_init(&sync);
    std::memcpy(ogg_sync_buffer(&sync, static_cast<long>(file.size())), file.data(), file.size());
    ogg_sync_wrote(&sync, static_cast<long>(file.size()));
    ogg_page page;
    for (int got; (got = ogg_sync_pageout(&sync, &page)) != 0;) {
        if (got < 0) continue;
        auto [entry, is_new] = open.try_emplace(ogg_page_serialno(&page));
        auto& [state, packets] = entry->second;
        if (is_new) ogg_stream_init(&state, entry->first);
        ogg_stream_pagein(&state, &page);
        ogg_packet packet;
        for (int found; (found = ogg_stream_packetout(&state, &packet)) != 0;)
            if (found > 0)
                packets.push_back(
                    {{reinterpret_cast<char*>(packet.packet), static_cast<std::size_t>(packet.bytes)},
                     packet.granulepos,
                     packet.b_o_s != 0,
                     packet.e_o_s != 0});
    }
    ogg_sync_clear(&sync);
    std::vector<FilmStream> streams;
    for (auto& [serial, stream] : open) {
        ogg_stream_clear(&stream.state);
        streams.push_back(std::move(stream.packets));
    }
    return streams;
}

// --- sound ---

struct VorbisReader {
    vorbis_info info;
    vorbis_comment comment;
    vorbis_dsp_state dsp{};
    vorbis_block block{};
    bool open = false;

    VorbisReader() { vorbis_info_init(&info), vorbis_comment_init(&comment); }
    ~VorbisReader() {
        if (open) vorbis_block_clear(&block), vorbis_dsp_clear(&dsp);
        vorbis_comment_clear(&comment);
        vorbis_info_clear(&info);
    }
    // Mixes all channels into one.
    void read(std::vector<std::int16_t>& samples) {
        float** channels;
        for (int count; (count = vorbis_synthesis_pcmout(&dsp, &channels)) > 0;) {
            for (int i = 0; i < count; ++i) {
                float sum = 0;
                for (int channel = 0; channel < info.channels; ++channel) sum += channels[channel][i];
                const float mean = std::clamp(sum / static_cast<float>(info.channels), -1.0f, 1.0f);
                samples.push_back(static_cast<std::int16_t>(32767 * mean));
            }
            vorbis_synthesis_read(&dsp, count);
        }
    }
};

std::optional<Sound> sound_of(const FilmStream& stream) {
    constexpr std::size_t headers = 3;
    VorbisReader reader;
    std::vector<std::int16_t> samples;
    for (std::size_t i = 0; i < stream.size(); ++i) {
        ogg_packet packet = stream[i].as_ogg(i);
        if (i < headers) {
            if (vorbis_synthesis_headerin(&reader.info, &reader.comment, &packet) != 0) return std::nullopt;
            continue;
        }
        if (!reader.open) {
            if (vorbis_synthesis_init(&reader.dsp, &reader.info) != 0) return std::nullopt;
            vorbis_block_init(&reader.dsp, &reader.block);
            reader.open = true;
        }
        if (vorbis_synthesis(&reader.block, &packet) == 0)
            vorbis_synthesis_blockin(&reader.dsp, &reader.block);
        reader.read(samples);
    }
    if (!reader.open) return std::nullopt;
    return Sound(std::move(samples), static_cast<int>(reader.info.rate));
}

// --- pictures ---

std::uint8_t byte_of(int value) { return static_cast<std::uint8_t>(std::clamp(value >> 8, 0, 255)); }

// There is a brightness value per pixel, and a colour per 2 x 2 pixels.
void write_rgba(const th_ycbcr_buffer& planes, const th_info& info, std::vector<std::uint8_t>& rgba) {
    std::uint8_t* out = rgba.data();
    for (unsigned y = info.pic_y; y < info.pic_y + info.pic_height; ++y) {
        const auto row = [&](int plane, unsigned line) {
            return planes[plane].data + static_cast<std::ptrdiff_t>(line) * planes[plane].stride;
        };
        const std::uint8_t *light = row(0, y), *blue = row(1, y / 2), *red = row(2, y / 2);
        for (unsigned x = info.pic_x; x < info.pic_x + info.pic_width; ++x, out += 4) {
            const int l = 298 * (light[x] - 16) + 128, b = blue[x / 2] - 128, r = red[x / 2] - 128;
            out[0] = byte_of(l + 409 * r);
            out[1] = byte_of(l - 100 * b - 208 * r);
            out[2] = byte_of(l + 516 * b);
            out[3] = 255;
        }
    }
}

}

struct Film::Reel {
    FilmStream packets;
    std::size_t first = 0;  // the first packet with a picture
    th_info info;
    th_comment comment;
    th_setup_info* setup = nullptr;
    th_dec_ctx* decoder = nullptr;
    std::size_t next = 0;  // the next packet to decode
    std::vector<std::uint8_t> rgba;
    Sound sound;

    Reel() { th_info_init(&info), th_comment_init(&comment); }
    ~Reel() {
        th_decode_free(decoder);
        th_setup_free(setup);
        th_comment_clear(&comment);
        th_info_clear(&info);
    }
    Reel(const Reel&) = delete;

    bool thread(FilmStream stream) {
        constexpr unsigned largest = 4096;
        packets = std::move(stream);
        for (first = 0; first < packets.size(); ++first) {
            ogg_packet packet = packets[first].as_ogg(first);
            const int found = th_decode_headerin(&info, &comment, &setup, &packet);
            if (found < 0) return false;
            if (found == 0) break;
        }
        if (first == packets.size() || info.pixel_fmt != TH_PF_420 || info.fps_numerator == 0 ||
            info.fps_denominator == 0 || info.pic_width == 0 || info.pic_height == 0 ||
            std::max(info.frame_width, info.frame_height) > largest)
            return false;
        rgba.resize(std::size_t{4} * info.pic_width * info.pic_height);
        return rewind();
    }
    bool rewind() {
        th_decode_free(decoder);
        decoder = th_decode_alloc(&info, setup);
        next = first;
        return decoder != nullptr;
    }
    double pictures_a_second() const {
        return static_cast<double>(info.fps_numerator) / info.fps_denominator;
    }
    std::size_t count() const { return packets.size() - first; }
};

Film::Film(std::unique_ptr<Reel> reel) : reel_(std::move(reel)) {}
Film::~Film() = default;

std::unique_ptr<Film> Film::read(const files::Path& path) {
    const std::optional<std::string> file = files::read(path);
    return file ? from(*file) : nullptr;
}

std::unique_ptr<Film> Film::from(std::string_view file) {
    if (!file.starts_with("OggS")) return nullptr;
    std::unique_ptr<Reel> reel;
    Sound sound;
    for (FilmStream& stream : streams_of(file)) {
        if (std::optional<Sound> heard = sound_of(stream)) {
            sound = std::move(*heard);
            continue;
        }
        auto seen = std::make_unique<Reel>();
        if (seen->thread(std::move(stream))) reel = std::move(seen);
    }
    if (!reel) return nullptr;
    reel->sound = std::move(sound);
    return std::unique_ptr<Film>(new Film(std::move(reel)));
}

Vec2i Film::size() const { return {reel_->info.pic_width, reel_->info.pic_height}; }
double Film::seconds() const { return static_cast<double>(reel_->count()) / reel_->pictures_a_second(); }
const Sound& Film::sound() const { return reel_->sound; }
const std::vector<std::uint8_t>& Film::picture() const { return reel_->rgba; }

// Each picture depends on earlier ones, so going back means decoding from the start.
bool Film::seek(double seconds) {
    Reel& reel = *reel_;
    const double number =
        std::clamp(seconds * reel.pictures_a_second(), 0.0, static_cast<double>(reel.count() - 1));
    const std::size_t wanted = reel.first + static_cast<std::size_t>(number);
    if (wanted + 1 == reel.next) return false;
    if (wanted < reel.next && !reel.rewind()) return false;
    for (; reel.next <= wanted; ++reel.next) {
        ogg_packet packet = reel.packets[reel.next].as_ogg(reel.next);
        th_decode_packetin(reel.decoder, &packet, nullptr);  // if it is damaged, the last picture stays
    }
    th_ycbcr_buffer planes;
    if (th_decode_ycbcr_out(reel.decoder, planes) == 0) write_rgba(planes, reel.info, reel.rgba);
    return true;
}

}

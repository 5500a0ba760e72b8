/*
 * Turns values into bytes and back by their type: write and read each pick a branch at compile
 * time, and a record hands its fields back to them through operator(). The bytes hold values,
 * counts and indexes but no keys or types, so the two functions must match branch for branch.
 * After the first refusal the reader has no input left and stays invalid. What it had read until
 * then remains in the value, so check finished() or is_valid() before using it.
 */
#pragma once

#include "engine/base/color.hpp"
#include "engine/base/copy_on_write.hpp"
#include "engine/base/geometry.hpp"
#include "engine/records/fields.hpp"

#include <cstdint>
#include <cstring>
#include <utility>
#include <variant>

// A compact format for the same records, for peers and for painted bodies: values in the order of their
// fields, without keys. Both sides must know the record. Readers check everything: bytes from a peer are
// never trusted.
namespace qf {

class BinaryWriter {
public:
    const std::string& bytes() const { return bytes_; }
    std::string take() { return std::move(bytes_); }
    void byte(std::uint8_t value) { bytes_ += static_cast<char>(value); }
    void count(std::uint64_t value);  // small numbers take few bytes
    void whole(std::int64_t value);
    void append(const void* data, std::size_t size) { bytes_.append(static_cast<const char*>(data), size); }

    // The key is dropped: a field is known only by its place in the list, so moving, adding or
    // removing one changes the format for both sides.
    template <class T, class... Limits>
    void operator()(std::string_view, const T& value, const Limits&... limits) {
        write(value, limits...);
    }
    void rest(const UnknownKeys&) {}
    template <class T, class... Limits>
    void write(const T& value, const Limits&... limits);

private:
    std::string bytes_;
};

// The memory that one packet may take: an empty item is one byte to send, but hundreds in memory.
inline constexpr std::size_t packet_memory = 16 << 20;

class BinaryReader {
public:
    // Keeps a view, not a copy, so the bytes must outlive the reader.
    explicit BinaryReader(std::string_view bytes, std::size_t memory = packet_memory)
        : left_(bytes), memory_left_(memory) {}
    bool is_valid() const { return is_valid_; }  // false once anything was invalid
    bool finished() const { return is_valid_ && left_.empty(); }
    std::uint8_t byte();
    std::uint64_t count() {
        // A first byte below 128 is the number itself: byte 5 gives 5. A set high bit or an empty
        // input goes to long_count().
        if (left_.empty() || left_.front() & 128) return long_count();
        const auto value = static_cast<std::uint8_t>(left_.front());  // most numbers take one byte
        left_.remove_prefix(1);
        return value;
    }
    std::int64_t whole();
    bool take(void* data, std::size_t size);
    // Dropping the rest keeps later reads from taking bytes out of the middle of a value. It also
    // means that an empty input is no proof of success, so finished() asks is_valid_ too.
    void refuse() { is_valid_ = false, left_ = {}; }
    // Reads the number of entries that follow, and refuses more than `most`.
    std::size_t entries(std::size_t most, std::size_t entry_size);

    template <class T, class... Limits>
    void operator()(std::string_view, T& value, const Limits&... limits) {
        read(value, limits...);
    }
    void rest(UnknownKeys&) {}
    template <class T, class... Limits>
    void read(T& value, const Limits&... limits);

private:
    std::uint64_t long_count();
    template <class Variant, std::size_t... Index>
    void read_variant(Variant& value, std::index_sequence<Index...>) {
        std::uint64_t held = count();
        // The fold stops at the first match. With three alternatives and held = 1, index 0 fails,
        // index 1 is emplaced and read, and index 2 is never tried. With held = 3 nothing matches,
        // and the value keeps what it held. The comma makes a match count as known even if reading
        // its content fails.
        bool known = ((held == Index ? (read(value.template emplace<Index>()), true) : false) || ...);
        if (!known) refuse();
    }

    std::string_view left_;
    std::size_t memory_left_;
    bool is_valid_ = true;
};

template <class T>
std::string to_binary(const T& value) {
    BinaryWriter out;
    out.write(value);
    return out.take();
}

// Returns nothing if the bytes aren't exactly one such value.
template <class T>
std::optional<T> from_binary(std::string_view bytes, std::size_t memory = packet_memory) {
    BinaryReader in(bytes, memory);
    T value{};
    in.read(value);
    if (!in.finished()) return std::nullopt;
    return value;
}

namespace binary_values {

template <class T>
inline constexpr bool is_variant = false;
template <class... V>
inline constexpr bool is_variant<std::variant<V...>> = true;

template <class T>
inline constexpr bool is_fixed_list = false;
template <class V, std::size_t N>
inline constexpr bool is_fixed_list<std::array<V, N>> = true;

template <class T>
inline constexpr bool is_copy_on_write = false;
template <class V>
inline constexpr bool is_copy_on_write<CopyOnWrite<V>> = true;

// Returns the limit of type `Limit` among a field's limits, or `otherwise`.
template <class Limit, class... Given>
constexpr Limit limit_among(Limit otherwise, const Given&... given) {
    // Only a limit of the wanted type can be assigned, so others are skipped, and the last of
    // several wins. Given at_most(8) and in_steps(0.25), a search for InSteps returns 0.25.
    [[maybe_unused]] auto take = [&](const auto& limit) {
        if constexpr (requires { otherwise = limit; }) otherwise = limit;
    };
    (take(given), ...);
    return otherwise;
}

template <class... Given>
constexpr double step_of(const Given&... given) {
    // A step of 0 means that none was given, and numbers then travel with their full precision.
    return limit_among(in_steps(0), given...).step;
}

template <class... Given>
constexpr std::size_t most_of(const Given&... given) {
    return limit_among(at_most(std::numeric_limits<std::size_t>::max()), given...).count;
}

}

// The first branch that fits wins, so the order matters: a string also has a size and entries, and
// must be caught before the last branch, which takes whatever is left as a list or map.
template <class T, class... Limits>
void BinaryWriter::write(const T& value, const Limits&... limits) {
    using namespace binary_values;
    if constexpr (Record<T>) {
        T::fields(*this, value);
    } else if constexpr (Spread<T>) {
        T::fields_at({}, *this, value);
    } else if constexpr (is_copy_on_write<T>) {
        write(*value);
    } else if constexpr (std::same_as<T, Vec2>) {
        write(value.x, limits...);
        write(value.y, limits...);
    } else if constexpr (std::same_as<T, Color>) {
        for (float part : {value.r, value.g, value.b, value.a}) write(part, limits...);
    } else if constexpr (std::same_as<T, bool>) {
        // bool is an unsigned integral as well, so it has its own branch before that one.
        byte(value);
    } else if constexpr (std::is_enum_v<T>) {
        // The reader compares this number with the size of words<T>, so an enum's values must run
        // from 0 in the order of its words.
        count(static_cast<std::uint64_t>(value));
    } else if constexpr (std::floating_point<T>) {
        // With a step, the number of steps is sent: 3.1 in steps of 0.25 is 12.4, goes out as 12
        // and comes back as 3. Without one, the raw bytes are sent, so both sides need the same
        // float format and byte order.
        double step = step_of(limits...);
        if (step > 0)
            whole(saturated<std::int64_t>(std::round(value / step)));
        else
            append(&value, sizeof value);
    } else if constexpr (std::unsigned_integral<T>) {
        count(value);
    } else if constexpr (std::integral<T>) {
        whole(value);
    } else if constexpr (std::same_as<T, std::string>) {
        count(value.size());
        append(value.data(), value.size());
    } else if constexpr (requires { value.has_value(); }) {
        byte(value.has_value());
        if (value) write(*value, limits...);
    } else if constexpr (is_variant<T>) {
        count(value.index());
        std::visit([this](const auto& held) { write(held); }, value);
    } else if constexpr (requires { value.first; }) {
        write(value.first);
        write(value.second);
    } else {
        // With 12 entries and at_most(8), the count is 8 and the first 8 entries follow. A fixed
        // list has its length in its type and sends no count.
        std::size_t left = std::min(value.size(), most_of(limits...));  // readers refuse more
        if constexpr (!is_fixed_list<T>) count(left);
        // Entries get the list's own step and no other limit. A step inside each() isn't seen
        // here.
        for (auto entry = value.begin(); left > 0; ++entry, --left)
            write(*entry, in_steps(step_of(limits...)));
    }
}

// Mirrors write. Limits are applied at the end, once the value is complete, so a number outside
// its range is moved to the nearest bound rather than refused. Branches that return early skip
// them.
template <class T, class... Limits>
void BinaryReader::read(T& value, const Limits&... limits) {
    using namespace binary_values;
    if constexpr (Record<T>) {
        T::fields(*this, value);
    } else if constexpr (Spread<T>) {
        T::fields_at({}, *this, value);
    } else if constexpr (is_copy_on_write<T>) {
        read(value.edit());
    } else if constexpr (std::same_as<T, Vec2>) {
        read(value.x, limits...);
        read(value.y, limits...);
    } else if constexpr (std::same_as<T, Color>) {
        for (float* part : {&value.r, &value.g, &value.b, &value.a}) read(*part, limits...);
    } else if constexpr (std::same_as<T, bool>) {
        value = byte() != 0;
    } else if constexpr (std::is_enum_v<T>) {
        std::uint64_t index = count();
        // Checked before the cast, so no value without a word gets into the enum. An enum without
        // words has size 0 and is refused altogether.
        if (index >= words<T>.size()) return refuse();
        value = static_cast<T>(index);
    } else if constexpr (std::floating_point<T>) {
        double step = step_of(limits...);
        if (step > 0)
            value = static_cast<T>(static_cast<double>(whole()) * step);
        else
            take(&value, sizeof value);
        // Raw bytes can spell NaN or infinity. NaN would also slip through Between, as both of its
        // comparisons are false, so it has to be stopped here.
        if (!std::isfinite(value)) {
            value = 0;
            return refuse();
        }
    } else if constexpr (std::unsigned_integral<T>) {
        // Too large a number becomes the largest one: 300 read into a std::uint8_t gives 255,
        // where a bare cast would give 44.
        value = static_cast<T>(std::min<std::uint64_t>(count(), std::numeric_limits<T>::max()));
    } else if constexpr (std::integral<T>) {
        value = static_cast<T>(
            std::clamp<std::int64_t>(whole(), std::numeric_limits<T>::min(), std::numeric_limits<T>::max()));
    } else if constexpr (std::same_as<T, std::string>) {
        std::uint64_t size = count();
        // remove_prefix must not go past the end of the view, so the size is checked first.
        if (size > left_.size()) return refuse();
        value = utf8::valid(left_.substr(0, size));
        // Skips the size that was sent, not value.size(), which may differ if the text was
        // repaired.
        left_.remove_prefix(size);
    } else if constexpr (requires { value.has_value(); }) {
        value.reset();
        // is_valid_ is asked after byte(), so nothing is emplaced once the input was refused.
        if (byte() != 0 && is_valid_) read(value.emplace(typename T::value_type{}), limits...);
    } else if constexpr (is_variant<T>) {
        read_variant(value, std::make_index_sequence<std::variant_size_v<T>>());
    } else if constexpr (requires { value.first; }) {
        read(value.first);
        read(value.second);
    } else if constexpr (is_fixed_list<T>) {
        // Overwrites the entries in place, without a count to read or anything to clear.
        for (auto& entry : value) read(entry, in_steps(step_of(limits...)));
        return;
    } else {
        value.clear();
        // The count is checked against the limit before any memory is reserved for it. The size of
        // an entry goes along because one byte of input can stand for a much larger object.
        const std::size_t size = entries(most_of(limits...), sizeof(typename T::value_type));
        if constexpr (requires { value.reserve(size); }) value.reserve(size);
        // Stops at the first refusal. Otherwise a large count with no data behind it would fill
        // the list with default entries.
        for (std::size_t i = 0; i < size && is_valid_; ++i) {
            if constexpr (requires { typename T::mapped_type; }) {
                // A map's own value_type has a const key, which can't be read into. No step is
                // passed on, because write drops it for pairs too.
                std::pair<typename T::key_type, typename T::mapped_type> entry{};
                read(entry.first);
                read(entry.second);
                value.insert(std::move(entry));
            } else {
                typename T::value_type entry{};
                read(entry, in_steps(step_of(limits...)));
                // Inserting at the end suits vectors, and for a sorted set the position is only a
                // hint.
                value.insert(value.end(), std::move(entry));
            }
        }
    }
    (apply_limit(value, limits), ...);
}

}

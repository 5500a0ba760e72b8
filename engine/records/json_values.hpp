#pragma once

#include "engine/base/copy_on_write.hpp"

#include <charconv>

// How each kind of value is read from JSON and written to it. Included by json.hpp.
namespace qf {

namespace json_values {

template <class T>
inline constexpr bool is_map = false;  // std::map<Key, V>
template <class K, class V, class L>
inline constexpr bool is_map<std::map<K, V, L>> = true;

template <class T>
inline constexpr bool is_ordered_map = false;  // std::vector<std::pair<Key, V>>: an object in file order
template <class K, class V>
inline constexpr bool is_ordered_map<std::vector<std::pair<K, V>>> = true;

template <class T>
inline constexpr bool is_optional = false;
template <class V>
inline constexpr bool is_optional<std::optional<V>> = true;

template <class T>
inline constexpr bool is_copy_on_write = false;
template <class V>
inline constexpr bool is_copy_on_write<CopyOnWrite<V>> = true;

template <class T>
inline constexpr bool is_fixed_list = false;
template <class V, std::size_t N>
inline constexpr bool is_fixed_list<std::array<V, N>> = true;

template <class Key>
bool read_key(std::string_view text, Key& key) {
    if constexpr (std::same_as<Key, std::string>) {
        key = text;
        return true;
    } else if constexpr (std::is_enum_v<Key>) {
        auto value = from_word<Key>(text);
        if (value) key = *value;
        return value.has_value();
    } else if constexpr (AsText<Key>) {
        auto value = Key::from_text(text);
        if (value) key = *value;
        return value.has_value();
    } else {
        auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), key);
        return error == std::errc() && end == text.data() + text.size();
    }
}

template <class Key>
std::string written_key(const Key& key) {
    if constexpr (std::same_as<Key, std::string>)
        return key;
    else if constexpr (std::is_enum_v<Key>)
        return std::string(word_of(key));
    else if constexpr (AsText<Key>)
        return key.text();
    else
        return std::to_string(key);
}

}

template <class T, class... Limits>
bool read_json(const JsonValue& json, T& value, const Limits&... limits) {
    using namespace json_values;
    using Kind = JsonValue::Kind;
    if constexpr (Record<T>) {
        if (json.kind() != Kind::object) return false;
        JsonFieldReader field(json);
        T::fields(field, value);
    } else if constexpr (is_copy_on_write<T>) {
        return read_json(json, value.edit(), limits...);
    } else if constexpr (is_optional<T>) {
        typename T::value_type read{};
        if (!read_json(json, read, limits...)) return false;
        value = std::move(read);
    } else if constexpr (std::same_as<T, bool>) {
        auto read = json.boolean();
        if (!read) return false;
        value = *read;
    } else if constexpr (std::integral<T> && sizeof(T) == 8) {
        auto read = json.whole_number();
        if (!read) return false;
        value = static_cast<T>(std::is_signed_v<T> ? *read : std::max<std::int64_t>(*read, 0));
    } else if constexpr (Number<T>) {
        auto read = json.number();
        if (!read) return false;
        value = saturated<T>(*read);
    } else if constexpr (std::is_enum_v<T>) {
        auto word = json.text();
        auto read = word ? from_word<T>(*word) : std::nullopt;
        if (!read) return false;
        value = *read;
    } else if constexpr (std::same_as<T, std::string>) {
        auto read = json.text();
        if (!read) return false;
        value = *read;
    } else if constexpr (AsText<T>) {
        auto word = json.text();
        if (!word || !read_key(*word, value)) return false;
    } else if constexpr (is_ordered_map<T>) {
        if (json.kind() != Kind::object) return false;
        value.clear();
        for (auto [text, entry] : json) {
            typename T::value_type read{};
            if (read_key(text, read.first) && read_json(entry, read.second)) value.push_back(std::move(read));
        }
    } else if constexpr (is_map<T>) {
        if (json.kind() != Kind::object) return false;
        value.clear();
        for (auto [text, entry] : json) {
            typename T::key_type key{};
            typename T::mapped_type read{};
            if (read_key(text, key) && read_json(entry, read))
                // Files are mostly sorted, so most keys belong at the end.
                value.insert_or_assign(value.end(), std::move(key), std::move(read));
        }
    } else if constexpr (is_fixed_list<T>) {
        if (json.kind() != Kind::list) return false;
        std::size_t index = 0;
        for (auto [_, entry] : json)
            if (index < value.size()) read_json(entry, value[index++]);
    } else {
        if (json.kind() != Kind::list) return false;
        value.clear();
        for (auto [_, entry] : json) {
            typename T::value_type read{};
            if (read_json(entry, read)) value.insert(value.end(), std::move(read));
        }
    }
    (apply_limit(value, limits), ...);
    return true;
}

template <class T>
void write_json(JsonWriter& out, const T& value) {
    using namespace json_values;
    if constexpr (Record<T>) {
        out.begin_object();
        JsonFieldWriter field(out);
        bool nothing = false;
        if constexpr (requires { value.empty(); })
            nothing = value.empty();  // an empty record is written as {}
        if (!nothing) T::fields(field, value);
        out.end_object();
    } else if constexpr (is_copy_on_write<T>) {
        out.raw(*value.text(out.layout(), [&](const auto& shared) {
            JsonWriter inner = out.inner();
            write_json(inner, shared);
            return inner.take();
        }));
    } else if constexpr (is_optional<T>) {
        if (value)
            write_json(out, *value);
        else
            out.null();
    } else if constexpr (std::same_as<T, bool>) {
        out.boolean(value);
    } else if constexpr (std::integral<T>) {
        out.whole_number(static_cast<std::int64_t>(value));
    } else if constexpr (std::floating_point<T>) {
        out.number(value);
    } else if constexpr (std::is_enum_v<T>) {
        out.text(word_of(value));
    } else if constexpr (std::convertible_to<T, std::string_view>) {
        out.text(value);
    } else if constexpr (AsText<T>) {
        out.text(value.text());
    } else if constexpr (is_map<T> || is_ordered_map<T>) {
        out.begin_object();
        for (const auto& [key, entry] : value) {
            out.key(written_key(key));
            write_json(out, entry);
        }
        out.end_object();
    } else {
        out.begin_list();
        for (const auto& entry : value) write_json(out, entry);
        out.end_list();
    }
}

}

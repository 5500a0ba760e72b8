#pragma once

#include "engine/records/fields.hpp"

#include <cstdint>
#include <memory>
#include <utility>

// JSON: reading in file order, writing with sorted keys, and both for any record that lists its fields.
namespace qf {

// A value in a JsonDocument, valid as long as the document exists. A missing value behaves like an empty one.
class JsonValue {
public:
    enum class Kind { missing, null, boolean, number, text, list, object };
    using Place = std::array<std::uintptr_t, 2>;  // the parser's handle

    JsonValue() = default;
    explicit JsonValue(Place place);

    Kind kind() const { return kind_; }
    explicit operator bool() const { return kind_ != Kind::missing; }
    std::optional<bool> boolean() const;
    std::optional<double> number() const;
    std::optional<std::int64_t> whole_number() const;  // exact to 64 bits, unlike a double
    std::optional<std::string_view> text() const;
    std::size_t size() const;  // of a list or an object
    JsonValue operator[](std::string_view key) const;
    std::string raw() const;  // the value as JSON text

    class Iterator {
    public:
        Iterator(Place place, bool object) : place_(place), object_(object) {}
        std::pair<std::string_view, JsonValue> operator*() const;  // key and value
        Iterator& operator++();
        bool operator!=(const Iterator& other) const { return place_ != other.place_; }

    private:
        Place place_;
        bool object_;
    };
    Iterator begin() const;  // entries of a list have an empty key
    Iterator end() const;

private:
    Place place_{};
    Kind kind_ = Kind::missing;
};

class JsonDocument {
public:
    static JsonDocument parse(std::string_view text);
    JsonDocument(JsonDocument&&) noexcept;
    JsonDocument& operator=(JsonDocument&&) noexcept;
    ~JsonDocument();
    JsonValue root() const;                              // missing if the text isn't valid JSON
    const std::string& error() const { return error_; }  // why it isn't; otherwise empty

private:
    struct Parsed;
    explicit JsonDocument(std::unique_ptr<Parsed> parsed);
    std::unique_ptr<Parsed> parsed_;
    std::string error_;
};

// Writes JSON. Keys are sorted, in whatever order they are added.
class JsonWriter {
public:
    // "" writes everything on one line.
    explicit JsonWriter(std::string_view indent = "") : indent_(indent) {}

    void begin_object();
    void key(std::string_view key);
    void end_object();
    void begin_list();
    void end_list();
    void null();
    void boolean(bool value);
    void number(double value);
    void number(float value);  // with only the digits a float needs: 0.1, not 0.10000000149
    void whole_number(std::int64_t value);
    void text(std::string_view value);
    void raw(std::string_view json);
    std::string take();

    // Creates a writer for text that can be inserted here with raw(). For the same value and layout(), the
    // text is the same, so it can be cached.
    JsonWriter inner() const;
    std::size_t layout() const { return indent_.empty() ? 0 : depth() * 8 + indent_.size(); }

private:
    std::size_t depth() const { return outer_levels_ + levels_.size(); }

    struct Entry {
        std::string key;
        std::size_t start;
    };
    struct Level {
        std::size_t start;
        std::vector<Entry> entries;
    };
    void begin_entry();
    void end(char open, char close, const std::vector<std::size_t>& order,
             const std::vector<std::size_t>& ends);
    static void append_quoted(std::string& out, std::string_view text);
    std::string indent_, text_;
    std::vector<Level> levels_;
    std::size_t outer_levels_ = 0;
};

// --- any value or record ---

// Returns false and leaves `value` unchanged if the JSON is of the wrong type.
template <class T, class... Limits>
bool read_json(const JsonValue& json, T& value, const Limits&... limits);
template <class T>
void write_json(JsonWriter& out, const T& value);

template <class T>
std::string to_json(const T& value, std::string_view indent = "") {
    JsonWriter out(indent);
    write_json(out, value);
    return out.take();
}

template <class T>
T from_json(std::string_view text) {
    T value{};
    JsonDocument document = JsonDocument::parse(text);
    read_json(document.root(), value);
    return value;
}

// Reads a record from an object, field by field.
class JsonFieldReader {
public:
    explicit JsonFieldReader(const JsonValue& object) : object_(object) {}

    template <class T, class... Limits>
    void operator()(std::string_view key, T& value, const Limits&... limits) {
        if constexpr (Spread<T>) {
            T::fields_at(key, *this, value);
        } else {
            JsonValue json = object_[key];
            if (!json) return;
            known_.emplace_back(key);
            read_json(json, value, limits...);
        }
    }

    void rest(UnknownKeys& unknown) {
        unknown.clear();
        for (auto [key, value] : object_)
            if (std::find(known_.begin(), known_.end(), key) == known_.end())
                unknown.emplace(key, value.raw());
    }

private:
    JsonValue object_;
    std::vector<std::string> known_;
};

class JsonFieldWriter {
public:
    explicit JsonFieldWriter(JsonWriter& out) : out_(out) {}

    template <class T, class... Limits>
    void operator()(std::string_view key, const T& value, const Limits&...) {
        if constexpr (Spread<T>) {
            T::fields_at(key, *this, value);
        } else if constexpr (requires { value.has_value(); }) {
            if (value) (*this)(key, *value);
        } else {
            out_.key(key);
            write_json(out_, value);
        }
    }

    void rest(const UnknownKeys& unknown) {
        for (const auto& [key, json] : unknown) {
            out_.key(key);
            out_.raw(json);
        }
    }

private:
    JsonWriter& out_;
};

}

#include "engine/records/json_values.hpp"

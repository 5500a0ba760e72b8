/*
 * Reads JSON through simdjson and writes it by building text. A JsonDocument owns the parser and
 * its tree, and each JsonValue is a two-word handle into that tree, cast back to a simdjson type
 * whenever it is asked something. The writer appends bare values to one string, while a stack of
 * levels remembers where each entry starts. Closing a level rebuilds its part of the string with
 * keys, commas and indentation. Inside an object, each value needs a key() before it, and each
 * begin needs its end before take().
 */
#include "engine/records/json.hpp"

#include <fmt/format.h>
#include <simdjson.h>

#include <bit>

namespace qf {

using Element = simdjson::dom::element;
using Place = JsonValue::Place;

// The parser's handles are two words each. Storing them as such keeps its header out of ours.
static_assert(sizeof(Element) == sizeof(Place) && std::is_trivially_copyable_v<Element>);

// Handles point into the parser, so it must stay where it is. Held by a unique_ptr, it does so
// even when the JsonDocument is moved.
struct JsonDocument::Parsed {
    simdjson::dom::parser parser;
    Place root{};
    bool sound = false;
};

JsonDocument::JsonDocument(std::unique_ptr<Parsed> parsed) : parsed_(std::move(parsed)) {}
JsonDocument::JsonDocument(JsonDocument&&) noexcept = default;
JsonDocument& JsonDocument::operator=(JsonDocument&&) noexcept = default;
// Defaulted here, as the moves are, because unique_ptr needs the complete Parsed to delete it.
JsonDocument::~JsonDocument() = default;

JsonDocument JsonDocument::parse(std::string_view text) {
    JsonDocument document(std::make_unique<Parsed>());
    Element root;
    // The parser works on its own padded copy and keeps the strings itself, so the caller's text
    // may go away afterwards.
    auto error = document.parsed_->parser.parse(text.data(), text.size()).get(root);
    // `sound` stays false here, so root() returns a missing value instead of a handle to nothing.
    if (error) {
        document.error_ = simdjson::error_message(error);
        return document;
    }
    document.parsed_->root = std::bit_cast<Place>(root);
    document.parsed_->sound = true;
    return document;
}

JsonValue JsonDocument::root() const { return parsed_->sound ? JsonValue(parsed_->root) : JsonValue(); }

// Reads the type through the handle, so the place must come from a parsed element, never from a
// default JsonValue. Signed, unsigned and floating-point numbers all end up in the default case.
JsonValue::JsonValue(Place place) : place_(place) {
    switch (std::bit_cast<Element>(place).type()) {
        case simdjson::dom::element_type::ARRAY: kind_ = Kind::list; break;
        case simdjson::dom::element_type::OBJECT: kind_ = Kind::object; break;
        case simdjson::dom::element_type::STRING: kind_ = Kind::text; break;
        case simdjson::dom::element_type::BOOL: kind_ = Kind::boolean; break;
        case simdjson::dom::element_type::NULL_VALUE: kind_ = Kind::null; break;
        default: kind_ = Kind::number;
    }
}

std::optional<bool> JsonValue::boolean() const {
    if (kind_ != Kind::boolean) return std::nullopt;
    return std::bit_cast<Element>(place_).get_bool().value_unsafe();
}

std::optional<double> JsonValue::number() const {
    if (kind_ != Kind::number) return std::nullopt;
    return std::bit_cast<Element>(place_).get_double().value_unsafe();
}

std::optional<std::int64_t> JsonValue::whole_number() const {
    if (kind_ != Kind::number) return std::nullopt;
    std::int64_t whole;
    // Fails for fractions and for integers beyond 64 signed bits. Those go through a double
    // instead: 2.9 gives 2, and 1e30 gives the largest std::int64_t.
    if (std::bit_cast<Element>(place_).get_int64().get(whole) == simdjson::SUCCESS) return whole;
    return saturated<std::int64_t>(*number());
}

std::optional<std::string_view> JsonValue::text() const {
    if (kind_ != Kind::text) return std::nullopt;
    return std::bit_cast<Element>(place_).get_string().value_unsafe();
}

// Walks through all entries, so avoid calling it in a loop. Anything but a list or an object gives
// 0, as begin() then equals end().
std::size_t JsonValue::size() const {
    std::size_t count = 0;
    for (auto it = begin(); it != end(); ++it) ++count;
    return count;
}

JsonValue JsonValue::operator[](std::string_view key) const {
    // Returning a missing value lets lookups be chained: in json["a"]["b"], the second is harmless
    // if "a" doesn't exist.
    if (kind_ != Kind::object) return {};
    Element found;
    auto error = std::bit_cast<Element>(place_).get_object().value_unsafe().at_key(key).get(found);
    return error ? JsonValue() : JsonValue(std::bit_cast<Place>(found));
}

std::string JsonValue::raw() const {
    // A missing value has no element behind its handle, so it must not reach minify.
    return kind_ == Kind::missing ? std::string() : simdjson::minify(std::bit_cast<Element>(place_));
}

using ObjectIterator = simdjson::dom::object::iterator;
using ListIterator = simdjson::dom::array::iterator;
static_assert(sizeof(ObjectIterator) == sizeof(Place) && sizeof(ListIterator) == sizeof(Place));

// The kind must be checked before the element is used, as a missing value has only zeros in its
// handle. Kinds without entries get the same empty place from begin() and end(), so loops over
// them finish at once.
JsonValue::Iterator JsonValue::begin() const {
    auto element = std::bit_cast<Element>(place_);
    if (kind_ == Kind::object)
        return {std::bit_cast<Place>(element.get_object().value_unsafe().begin()), true};
    if (kind_ == Kind::list) return {std::bit_cast<Place>(element.get_array().value_unsafe().begin()), false};
    return {{}, false};
}

JsonValue::Iterator JsonValue::end() const {
    auto element = std::bit_cast<Element>(place_);
    if (kind_ == Kind::object) return {std::bit_cast<Place>(element.get_object().value_unsafe().end()), true};
    if (kind_ == Kind::list) return {std::bit_cast<Place>(element.get_array().value_unsafe().end()), false};
    return {{}, false};
}

std::pair<std::string_view, JsonValue> JsonValue::Iterator::operator*() const {
    if (!object_)
        return {std::string_view(), JsonValue(std::bit_cast<Place>(*std::bit_cast<ListIterator>(place_)))};
    auto it = std::bit_cast<ObjectIterator>(place_);
    return {it.key(), JsonValue(std::bit_cast<Place>(it.value()))};
}

JsonValue::Iterator& JsonValue::Iterator::operator++() {
    // The two iterators step differently, since an object's entry is a key and a value. The handle
    // must therefore be cast back to the type it came from.
    if (object_) {
        auto it = std::bit_cast<ObjectIterator>(place_);
        place_ = std::bit_cast<Place>(++it);
    } else {
        auto it = std::bit_cast<ListIterator>(place_);
        place_ = std::bit_cast<Place>(++it);
    }
    return *this;
}

// --- writing ---

void JsonWriter::begin_entry() {
    // The bracket where the level starts tells lists from objects. In an object, key() has already
    // noted the entry, and a second one here would split it.
    if (!levels_.empty() && text_[levels_.back().start] == '[')
        levels_.back().entries.push_back({{}, text_.size()});
}

void JsonWriter::begin_object() {
    // Comes before the push, because the new object is an entry of the level around it.
    begin_entry();
    levels_.push_back({text_.size(), {}});
    text_ += '{';
}

void JsonWriter::begin_list() {
    begin_entry();
    levels_.push_back({text_.size(), {}});
    text_ += '[';
}

void JsonWriter::key(std::string_view key) {
    // The key stays out of the text until end() writes it, so the value starts right here.
    levels_.back().entries.push_back({std::string(key), text_.size()});
}

void JsonWriter::end_object() {
    // Entries are in the text in their original order; each ends where the next one begins.
    auto& entries = levels_.back().entries;
    // For "b" = 10 and then "a" = true, the text is {10true with starts 1 and 3, so the ends are 3
    // and 7. Sorting gives the order 1, 0 and the result {"a":true,"b":10}.
    std::vector<std::size_t> ends;
    for (std::size_t i = 1; i <= entries.size(); ++i)
        ends.push_back(i < entries.size() ? entries[i].start : text_.size());
    std::vector<std::size_t> order(entries.size());
    for (std::size_t i = 0; i < order.size(); ++i) order[i] = i;
    // Sorts indexes rather than entries, because `ends` goes by the original positions. Equal keys
    // stay in the order they were added.
    std::stable_sort(order.begin(), order.end(),
                     [&](std::size_t a, std::size_t b) { return entries[a].key < entries[b].key; });
    end('{', '}', order, ends);
}

void JsonWriter::end_list() {
    auto& entries = levels_.back().entries;
    // Every end starts out as the end of the text, which is right for the last entry. The loop
    // corrects the others.
    std::vector<std::size_t> order(entries.size()), ends(entries.size(), text_.size());
    for (std::size_t i = 0; i < order.size(); ++i) {
        order[i] = i;
        if (i > 0) ends[i - 1] = entries[i].start;
    }
    end('[', ']', order, ends);
}

void JsonWriter::end(char open, char close, const std::vector<std::size_t>& order,
                     const std::vector<std::size_t>& ends) {
    // The level is popped first, so depth() now counts only the levels around it: the closing
    // bracket is indented by depth(), the entries by one more.
    Level level = std::move(levels_.back());
    levels_.pop_back();
    std::string whole;
    whole.reserve(text_.size() - level.start + level.entries.size() * 24);
    whole += open;
    auto new_line = [&](std::size_t depth) {
        if (indent_.empty()) return;
        whole += '\n';
        for (std::size_t i = 0; i < depth; ++i) whole += indent_;
    };
    bool first = true;
    for (std::size_t i : order) {
        const Entry& entry = level.entries[i];
        if (!first) whole += ',';
        first = false;
        new_line(depth() + 1);
        if (open == '{') {
            append_quoted(whole, entry.key);
            whole += indent_.empty() ? ":" : ": ";
        }
        whole.append(text_, entry.start, ends[i] - entry.start);
    }
    // Without entries there is no line break, which leaves {} or [].
    if (!first) new_line(depth());
    whole += close;
    // Only the text from this level's start onwards changes, so the starts noted in outer levels
    // remain right.
    if (level.start == 0)
        text_ = std::move(whole);
    else
        text_.replace(level.start, std::string::npos, whole);
}

// Invalid UTF-8 is repaired: a single broken byte would make the whole document unreadable.
void JsonWriter::append_quoted(std::string& out, std::string_view text) {
    // Relies on utf8::valid returning text that passes this check, or the call would repeat
    // without end.
    if (!simdjson::validate_utf8(text.data(), text.size())) return append_quoted(out, utf8::valid(text));
    out += '"';
    for (char c : text) {
        switch (c) {
            case '"': out += "\\\""; break;
            case '\\': out += "\\\\"; break;
            case '\n': out += "\\n"; break;
            case '\t': out += "\\t"; break;
            case '\r': out += "\\r"; break;
            default:
                if (static_cast<unsigned char>(c) < 32)
                    out += fmt::format("\\u{:04x}", c);
                else
                    out += c;
        }
    }
    out += '"';
}

// Inserted unchecked, so it must be exactly one complete JSON value.
void JsonWriter::raw(std::string_view json) {
    begin_entry();
    text_ += json;
}

void JsonWriter::null() { raw("null"); }
void JsonWriter::boolean(bool value) { raw(value ? "true" : "false"); }
void JsonWriter::whole_number(std::int64_t value) { raw(fmt::format_int(value).c_str()); }
// JSON has no NaN or infinity, so these become null.
void JsonWriter::number(double value) { raw(std::isfinite(value) ? fmt::format("{}", value) : "null"); }
void JsonWriter::number(float value) { raw(std::isfinite(value) ? fmt::format("{}", value) : "null"); }

void JsonWriter::text(std::string_view value) {
    begin_entry();
    append_quoted(text_, value);
}

JsonWriter JsonWriter::inner() const {
    JsonWriter inner(indent_);
    // Text from the inner writer is indented as if written here: with two levels open, the entries
    // of its outermost object get three indents.
    inner.outer_levels_ = depth();
    return inner;
}

// Call it once all levels are closed, as keys and commas are missing until then.
std::string JsonWriter::take() { return std::move(text_); }

}

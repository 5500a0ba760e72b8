#include "engine/records/binary.hpp"
#include "engine/records/fields.hpp"
#include "engine/records/json.hpp"

#include <gtest/gtest.h>

using namespace qf;

namespace qf {
WORDS(Metal, iron, (silver, "Ag"));
}

struct Charm {
    std::string name;
    int power = 3;
    static void fields(auto& field, auto& charm) {
        field("name", charm.name, at_most(4));
        field("power", charm.power, between(1, 9));
    }
    bool operator==(const Charm&) const = default;
};

struct Blade {
    Metal metal = Metal::iron;
    float length = 1.5f;
    bool sharp = false;
    std::uint32_t seed = 0;
    std::optional<int> owner;
    std::vector<Charm> charms;
    std::map<std::string, double> stats;
    std::vector<std::pair<std::string, int>> marks;
    std::array<int, 2> runes{7, 8};
    UnknownKeys unknown;
    static void fields(auto& field, auto& blade) {
        field("metal", blade.metal);
        field("length", blade.length, in_steps(0.25));
        field("sharp", blade.sharp);
        field("seed", blade.seed);
        field("owner", blade.owner);
        field("charms", blade.charms, at_most(2));
        field("stats", blade.stats);
        field("marks", blade.marks, each(between(0, 5)));
        field("runes", blade.runes);
        field.rest(blade.unknown);
    }
    bool operator==(const Blade&) const = default;
};

const Blade sample{Metal::silver,        2.25f,  true, 4294967295u, 5, {{"ash", 2}}, {{"crit", 0.1}},
                   {{"a", 2}, {"z", 1}}, {1, 2}, {}};

TEST(Records, survive_json_and_binary_unchanged) {
    EXPECT_EQ(from_json<Blade>(to_json(sample, "\t")), sample);
    EXPECT_EQ(from_binary<Blade>(to_binary(sample)), sample);
    EXPECT_LT(to_binary(sample).size(), to_json(sample).size() / 3);
}

TEST(Records, writing_sorts_keys_and_indents) {
    EXPECT_EQ(to_json(std::vector{Metal::iron, Metal::silver}), "[\"iron\",\"Ag\"]");
    EXPECT_EQ(to_json(Charm{"\"é\n", 4}, "\t"), "{\n\t\"name\": \"\\\"é\\n\",\n\t\"power\": 4\n}");
    EXPECT_EQ(to_json(std::vector<std::pair<std::string, float>>{{"b", 0.1f}, {"a", 2}}),
              R"({"a":2,"b":0.1})");
    EXPECT_EQ(to_json(std::vector<std::vector<int>>{{}, {1, 2}}), "[[],[1,2]]");
}

TEST(Records, an_invalid_byte_does_not_break_the_document) {
    EXPECT_EQ(from_json<Charm>(to_json(Charm{"Caf\xe9", 4})), (Charm{"Caf\uFFFD", 4}));
}

TEST(Records, reading_corrects_invalid_values) {
    Blade blade =
        from_json<Blade>(R"({"metal": "cheese", "length": 1e300, "sharp": 1, "seed": -5, "owner": "me",
        "charms": [{"name": "çédille", "power": 99}, 7, {}, {}], "stats": [], "marks": {"z": 9, "a": "x", "b": -1},
        "runes": [5], "later": {"b": [1, true], "a": "é"}})");
    EXPECT_EQ(blade.metal, Metal::iron);
    EXPECT_EQ(blade.length, std::numeric_limits<float>::max());
    EXPECT_FALSE(blade.sharp);
    EXPECT_EQ(blade.seed, 0u);
    EXPECT_FALSE(blade.owner);
    EXPECT_EQ(blade.charms, (std::vector<Charm>{{"çédi", 9}, {"", 3}}));
    EXPECT_EQ(blade.marks, (std::vector<std::pair<std::string, int>>{{"z", 5}, {"b", 0}})) << "in file order";
    EXPECT_EQ(blade.runes, (std::array<int, 2>{5, 8}));

    EXPECT_EQ(blade.unknown.at("later"), R"({"b":[1,true],"a":"é"})");
    EXPECT_NE(to_json(blade).find(R"("later":{"b":[1,true],"a":"é"})"), std::string::npos);
}

TEST(Records, numbers_are_limited_to_the_range_of_their_type) {
    EXPECT_EQ(from_json<std::vector<std::int64_t>>("[9007199254740993, 1e300, -2.9]"),
              (std::vector<std::int64_t>{9007199254740993, std::numeric_limits<std::int64_t>::max(), -2}));
    EXPECT_EQ(from_json<std::vector<std::uint8_t>>("[300, -1, 12.7]"),
              (std::vector<std::uint8_t>{255, 0, 12}));
}

TEST(Records, broken_json_has_an_error_message) {
    JsonDocument document = JsonDocument::parse("{\"a\": ");
    EXPECT_FALSE(document.root());
    EXPECT_FALSE(document.error().empty());
    EXPECT_FALSE(document.root()["a"]["b"]);
}

TEST(Records, every_broken_packet_is_refused) {
    std::string bytes = to_binary(sample);
    for (std::size_t size = 0; size < bytes.size(); ++size)
        EXPECT_FALSE(from_binary<Blade>(bytes.substr(0, size))) << size;
    EXPECT_FALSE(from_binary<Blade>(bytes + "x"));
    EXPECT_FALSE(from_binary<std::vector<int>>("\xff\xff\xff\xff\x7f"));
    float nan = std::numeric_limits<float>::quiet_NaN();
    EXPECT_FALSE(from_binary<float>(to_binary(nan)));
}

// One byte to send, but many in memory.
struct Crate {
    std::array<char, 600> room;
    bool full = false;
    static inline int made = 0;
    Crate() { ++made; }
    FIELDS(full)
};
struct Cart {
    std::vector<Crate> crates;
    static void fields(auto& field, auto& cart) { field("crates", cart.crates, at_most(3)); }
};

TEST(Records, too_large_records_are_refused_before_they_take_memory) {
    auto crates = [](std::size_t count) { return to_binary(std::vector<bool>(count)); };
    EXPECT_EQ(from_binary<std::vector<Crate>>(crates(1000))->size(), 1000u);
    EXPECT_EQ(from_binary<Cart>(crates(3))->crates.size(), 3u);

    Crate::made = 0;
    EXPECT_FALSE(from_binary<std::vector<Crate>>(crates(1'000'000)));
    EXPECT_FALSE(from_binary<std::vector<std::vector<Crate>>>("\x02" + crates(20'000) + crates(20'000)));
    EXPECT_FALSE(from_binary<Cart>(crates(4)));
    EXPECT_LE(Crate::made, 20'001);
    EXPECT_EQ(from_binary<Cart>(to_binary(Cart{std::vector<Crate>(5)}))->crates.size(), 3u)
        << "no more is sent than readers accept";
}

using Row = std::variant<int, Charm>;
TEST(Records, variants_keep_their_type) {
    std::vector<Row> rows{4, Charm{"ash", 2}};
    EXPECT_EQ(from_binary<std::vector<Row>>(to_binary(rows)), rows);
    EXPECT_FALSE(from_binary<Row>(std::string("\x07\x00", 2)));
}

TEST(Records, keys_that_do_not_fit_their_type_are_skipped) {
    auto read = from_json<std::map<std::uint32_t, int>>(
        R"({"7": 1, "042": 2, "-1": 3, "1x": 4, "": 5, "4294967296": 6, "99999999999999999999": 7})");
    EXPECT_EQ(read, (std::map<std::uint32_t, int>{{7, 1}, {42, 2}}));
}

TEST(Records, a_shared_value_is_copied_when_it_changes) {
    auto read = from_json<std::map<int, CopyOnWrite<std::vector<int>>>>(R"({"1": [5], "2": []})");
    auto copy = read;
    copy[1].edit().push_back(6);
    EXPECT_EQ(to_json(read), R"({"1":[5],"2":[]})");
    EXPECT_EQ(to_json(copy), R"({"1":[5,6],"2":[]})");
    EXPECT_EQ(&*copy[2], &*read[2]);
    copy[1].edit().clear();
    EXPECT_EQ(to_json(copy), R"({"1":[],"2":[]})") << "the text must match the value";
    EXPECT_EQ(to_json(read, " "), "{\n \"1\": [\n  5\n ],\n \"2\": []\n}") << "in each layout";
}

#include "engine/records/schema_hash.hpp"

#include <gtest/gtest.h>

#include <set>

namespace qf {

struct LeafA {
    int vein = 0;
    FIELDS(vein)
};
struct LeafB {
    int edge = 0;
    FIELDS(edge)
};

// A record whose fields are listed by a lambda.
template <class T, class Tell>
struct Told {
    T value{};
    static void fields(auto& field, auto& record) { Tell()(field, record.value); }
};
template <class T>
static std::uint32_t number_of(auto tell) {
    SchemaHash schema;
    schema.add<Told<T, decltype(tell)>>();
    return schema.number();
}

TEST(SchemaHash, differs_for_every_change_that_peers_could_misread) {
    auto plain = [](auto& field, auto& value) { field("size", value); };
    const std::vector<std::uint32_t> numbers{
        number_of<int>(plain), number_of<unsigned>(plain), number_of<float>(plain), number_of<double>(plain),
        number_of<bool>(plain), number_of<std::string>(plain), number_of<std::optional<int>>(plain),
        number_of<std::vector<int>>(plain), number_of<std::array<int, 2>>(plain),
        number_of<std::array<int, 3>>(plain), number_of<LeafA>(plain), number_of<LeafB>(plain),
        number_of<std::vector<LeafA>>(plain), number_of<std::variant<LeafA, LeafB>>(plain),
        number_of<std::variant<LeafB, LeafA>>(plain), number_of<std::map<std::string, int>>(plain),
        number_of<int>([](auto& field, auto& value) { field("length", value); }),
        number_of<int>([](auto& field, auto& value) { field("size", value), field("size", value); }),
        number_of<int>([](auto& field, auto& value) { field("size", value, between(0, 9)); }),
        number_of<int>([](auto& field, auto& value) { field("size", value, between(0, 8)); }),
        number_of<float>([](auto& field, auto& value) { field("size", value, in_steps(0.5)); }),
        number_of<std::string>([](auto& field, auto& value) { field("size", value, at_most(9)); }),
        number_of<std::vector<LeafA>>([](auto& field, auto& value) {
            field("size", value);
            for (LeafA& leaf : value) field("beside", leaf.vein);
        }),
        // A record that was described before is only referred to, but it matters which one.
        number_of<std::pair<LeafA, LeafB>>([](auto& field, auto& value) {
            field("", value.first), field("", value.second), field("", value.first);
        }),
        number_of<std::pair<LeafA, LeafB>>([](auto& field, auto& value) {
            field("", value.first), field("", value.second), field("", value.second);
        })};
    EXPECT_EQ(std::set(numbers.begin(), numbers.end()).size(), numbers.size());
    EXPECT_EQ(number_of<int>([](auto& field, auto& value) { field("size", value); }), numbers[0]);
}

}

/*
 * Paints pictures of the utility subject by name and compares their opacity at chosen pixels with
 * fixed numbers.
 */
#include "paint/toolbox/subject.hpp"

#include <gtest/gtest.h>

#include <algorithm>

using namespace qf;
using namespace qf::paint;

static float opacity(std::string_view name, int x, int y) {
    // Both searches are used without a check, so the subject and the picture name must exist.
    auto subject = std::ranges::find(subjects(), "utility", &Subject::name);
    // The plan needs a variable of its own, because the order that is found lives inside it.
    std::vector<Order> plan = (*subject)->plan();
    return std::ranges::find(plan, name, &Order::name)->paint().colors.get(x, y).a;
}

TEST(Utility, soft_pictures_have_the_expected_opacity) {
    struct {
        std::string_view picture;
        int x, y;
        float opacity;
    } cases[] = {
        {"shadow/14", 7, 2, 0.3f}, {"shadow/14", 2, 3, 0.16f},   {"shadow/14", 13, 0, 0},
        {"glow", 32, 32, 0.956f},  {"glow", 47, 31, 0.258f},     {"glow", 63, 0, 0},
        {"vignette", 80, 45, 0},   {"vignette", 159, 89, 0.38f}, {"vignette", 0, 0, 0.38f},
        {"ribbon", 5, 0, 0},       {"ribbon", 31, 15, 0},        {"ribbon", 16, 7, 0.985f},
    };
    // The tolerance of 0.01 leaves room for rounding to 8-bit steps of about 0.004.
    for (const auto& [picture, x, y, expected] : cases)
        EXPECT_NEAR(opacity(picture, x, y), expected, 0.01f) << picture << " at " << x << ", " << y;
}

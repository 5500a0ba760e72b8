/*
 * Tests the desk that runs pack actions as background jobs, and the viewer that plays the clips of
 * an atlas. An action such as build() only starts work, so a test calls settle() before it reads
 * the result; a refusal that needs no job can be read from note at once. The viewer is given a
 * small atlas written to disk and is stepped by chosen times. Both fixtures work in the temporary
 * repository of PacksTest.
 */
#include "game/packs/pack_desk.hpp"
#include "engine/records/json.hpp"
#include "tests/game/packs/packs_repository.hpp"

#include <thread>

using namespace qf;

static bool is_there(const files::Path& png) { return std::filesystem::exists(png); }

class PackDeskTest : public PacksTest {
protected:
    // The desk already has work after its construction; a test must begin with an idle one.
    PackDeskTest() { settle(); }

    void settle() {
        // Gives the desk 0.5 s per round but sleeps only 10 ms, so it waits at least 15 s of real
        // time before it gives up.
        for (int i = 0; i < 1500 && (desk.waits() || desk.busy()); ++i) {
            desk.step(0.5);
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        }
        EXPECT_FALSE(desk.waits() || desk.busy());
    }

    // Must be declared before the desk, which is built with it and has to be destroyed first.
    Jobs jobs{1};
    PackDesk desk{repository, jobs, is_there};
};

TEST_F(PackDeskTest, a_pack_is_checked_built_reviewed_and_approved) {
    EXPECT_EQ(desk.status(), "1 pack(s) — select one and CHECK.");
    desk.build();
    EXPECT_TRUE(desk.busy()) << desk.note;
    // The process id differs in each run, so only the beginning is compared.
    EXPECT_TRUE(desk.note.starts_with("build first_frost running · pid ")) << desk.note;
    settle();
    EXPECT_EQ(desk.note, "build first_frost finished");
    EXPECT_EQ(desk.art().note(), "no bundle yet — BUILD this pack, then REVIEW");
    desk.review();
    settle();
    EXPECT_EQ(desk.art().note(), "rime_boar · 6 clip(s) · 0 blocker(s) · anchor [52, 80]");
    EXPECT_EQ(desk.art().frame_note(), "idle  1/8  116x89");
    // Quotes, dashes and $( ) must arrive as typed, neither run by a shell nor read as an option.
    desk.remark = "it's -- 'cold' $(enough)";
    desk.approve();
    settle();
    EXPECT_EQ(desk.note, "approve: first_frost is approved");
    EXPECT_EQ(desk.level(), "ok") << desk.status();
    EXPECT_NE(desk.detail().find("— it's -- 'cold' $(enough)"), std::string::npos) << desk.detail();
}

TEST_F(PackDeskTest, a_refused_action_shows_the_reason) {
    desk.remark = "  ";
    desk.reject();
    EXPECT_EQ(desk.note, "a rejection needs a reason — type it above");
    desk.create(false);
    EXPECT_EQ(desk.note, "CREATE needs a template, a pack name and a title");
    // The same call gives another reason further down: after the failed approval an audit is
    // there, but still no bundle.
    desk.open_page();
    EXPECT_EQ(desk.note, "run CHECK first — the review page comes from the audit");
    desk.approve();
    settle();
    EXPECT_EQ(desk.note.find("approve failed: packsmith: it can't have been reviewed"), 0u) << desk.note;
    desk.open_page();
    EXPECT_EQ(desk.note, "no bundle yet: BUILD the pack first");
    desk.draft = {"first_frost", "first_frost", "Again"};
    desk.create(true);
    settle();
    EXPECT_EQ(desk.note, "create first_frost failed — log ml/data/logs/packsmith_console.log");

    // This desk fails while it is constructed, so its note is read without settle().
    PackDesk nowhere("", jobs, is_there);
    EXPECT_TRUE(nowhere.note.starts_with("packsmith produced no JSON: no Quillfane repository"))
        << nowhere.note;
    nowhere.approve();
    EXPECT_EQ(nowhere.note, "pick a pack");
}

TEST_F(PackDeskTest, a_new_pack_is_listed_but_not_selected) {
    // The blanks around the name must be trimmed. Nothing here calls build(), so the state "built"
    // below comes from create(true).
    desk.draft = {"first_frost", " ash_wake ", "The Ash Wake"};
    desk.create(true);
    settle();
    ASSERT_EQ(desk.listing().packs.size(), 2u) << desk.note;
    EXPECT_EQ(desk.listing().packs[0].state, "built");
    EXPECT_EQ(desk.chosen(), "first_frost");
}

// --- playing clips ---

class ArtReviewTest : public PacksTest {
protected:
    void open(const std::string& atlas) {
        std::filesystem::create_directories(repository / "art/boar");
        files::write(repository / "art/boar/albedo.png", "");
        files::write(repository / "art/boar/atlas.json", atlas);
        // The last part of the id names the folder: a.pack.boar is read from art/boar.
        review.open(repository, "a.pack.boar");
    }
    ArtReview review{is_there};
};

TEST_F(ArtReviewTest, frames_are_shown_as_long_as_their_clip_defines) {
    // At 10 fps the 3 ticks of the first frame last 0.3 s, so it is left with the third step of
    // 0.1 s. The -1 and the missing third entry count as one tick. "plain" has no fps and no loop,
    // yet it advances and starts again.
    open(R"({"clips": [
        {"name": "slow", "fps": 10, "frame_ticks": [3, -1], "loop": false, "rects": [[0,0,4,4],[4,0,4,4],[8,0,4,4]]},
        {"name": "plain", "rects": [[0,0,4,4],[4,0,4,4]]},
        {"name": "one", "rects": [[0,0,4,4]]}]})");
    const auto after = [&](std::initializer_list<double> steps) {
        for (double seconds : steps) review.step(seconds);
        return review.frame_note();
    };
    EXPECT_EQ(after({0.1, 0.1}), "slow  1/3  4x4");
    EXPECT_EQ(after({0.1}), "slow  2/3  4x4");
    EXPECT_EQ(after({0.1}), "slow  3/3  4x4");
    EXPECT_EQ(after({0.1, 5}), "slow  3/3  4x4");  // the last frame stays
    review.choose(1);
    EXPECT_EQ(after({0.1}), "plain  2/2  4x4");
    EXPECT_EQ(after({9}), "plain  1/2  4x4");
    review.choose(2);
    EXPECT_EQ(after({9}), "one  1/1  4x4");
    // The line prints what the atlas states, and "plain" states neither number although it has two
    // rects.
    EXPECT_EQ(review.clip_lines()[1], "plain — 0 frame(s) @ ? fps");
}

TEST_F(ArtReviewTest, pictures_outside_the_folder_of_an_atlas_are_refused) {
    // The file really exists at art/boar/../../secret.png, so only the check of the path can
    // refuse it.
    files::write(repository / "secret.png", "");
    for (const char* albedo : {"../../secret.png", "/etc/hostname", "..", ""}) {
        open(std::string(R"({"clips": [{"rects": [[0,0,4,4]]}], "albedo": ")") + albedo + "\"}");
        EXPECT_FALSE(review.has_sheet()) << albedo;
        EXPECT_EQ(review.frame_note(), "no frames");
    }
    // Without an albedo entry the viewer takes albedo.png beside the atlas.
    open("{}");
    EXPECT_TRUE(review.has_sheet());
    // An array is valid JSON, but an atlas has to be an object.
    open("[]");
    EXPECT_EQ(review.note(), "atlas.json is not readable JSON");
    review.open(repository, "a/../../boar");
    EXPECT_TRUE(review.note().starts_with("no atlas at ")) << review.note();
}

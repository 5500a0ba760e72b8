/*
 * Tests the life of a content pack: audit, bundle, approval or rejection, and a draft made from
 * another pack. The functions that change something return an empty string on success and
 * otherwise the reason. What a pack is worth is read from its files again at each call, so a test
 * edits the copy on disk and asks the same ContentPack once more.
 */
#include "engine/records/json.hpp"
#include "game/packs/pack_audit.hpp"
#include "game/packs/pack_bundle.hpp"
#include "game/packs/pack_changes.hpp"
#include "tests/game/packs/packs_repository.hpp"

using namespace qf;

// Joins the findings of level "bad", one to a line. Others, such as the open items of a draft,
// don't count as faults, so an empty result means that the audit found nothing bad.
static std::string faults_of(const PackAudit& audit) {
    std::string all;
    for (const PackFinding& finding : audit.findings)
        if (finding.level == "bad") all += finding.who + ": " + finding.message + "\n";
    return all;
}

TEST_F(PacksTest, a_pack_is_ready_until_it_changes_after_its_approval) {
    const ContentPack pack(repository, "first_frost");
    EXPECT_EQ(faults_of(audit(pack)), "");
    EXPECT_EQ(audit(pack).bundle, "(never built)");
    // The order matters: an approval refers to a built bundle, so it is refused until build() has
    // succeeded.
    EXPECT_EQ(approve(pack, ""), "it can't have been reviewed: build it first");
    EXPECT_EQ(PackBundle(pack).build(), "");
    EXPECT_EQ(list_packs(repository).packs.front().state, "built");
    EXPECT_EQ(approve(pack, "cold enough"), "");
    EXPECT_EQ(list_packs(repository).packs.front().state, "approved");
    EXPECT_TRUE(audit(pack).ready);
    const files::Path page = PackBundle(pack).folder() / "index.html";
    const std::string whole = files::read(page).value_or("");
    files::write(page, "nothing to see");
    // The pack itself is untouched here; a different page in the approved bundle is enough to lose
    // the approval.
    EXPECT_EQ(list_packs(repository).packs.front().state, "changed");
    // With the page restored, the next state can only come from the change to the pack's own
    // files.
    files::write(page, whole);

    change("creatures.json", "\"hp\": 74", "\"hp\": 75");
    EXPECT_EQ(list_packs(repository).packs.front().state, "draft");
    EXPECT_FALSE(audit(pack).ready);
    // Blanks and tabs alone are no reason.
    EXPECT_EQ(reject(pack, " \t"), "a rejection needs a reason");
    EXPECT_EQ(reject(pack, "too cold"), "");
    EXPECT_EQ(list_packs(repository).packs.front().state, "REJECTED");
}

TEST_F(PacksTest, every_fault_is_reported) {
    struct Case {
        std::string file, before, after, fault;
    };
    const std::string boar = "first_frost.creature.rime_boar";
    // Each case spoils one place in one file and names a part of the message it must cause. For
    // example, the idle clip has 8 frames in its row, so a ninth exceeds the sheet; a 0 put before
    // the checksum makes it differ from that of the picture.
    for (const Case& one : {
             Case{"pack.json", "\"title\"", "title", "pack.json: can't be read"},
             {"creatures.json", "\"archetype\"", "\"archtype\"", "rime_boar.archtype is not read"},
             {"creatures.json", "lunger", "lungfish", "no creature fights as lungfish"},
             {"creatures.json", "\"name_pt\"", "\"name_fr\"", "Rime Boar has no name in Portuguese"},
             {"creatures.json", boar, "core.creature.rime_boar", "doesn't begin with first_frost."},
             {"hordes.json", "core.creature.frost_wisp", "core.creature.warm_wisp",
              "core.creature.warm_wisp doesn't exist"},
             {"pack.json", "\"fallen\"]", "\"swim\"]", boar + ": lacks the clip swim"},
             {"pack.json", "\"frames\": 8", "\"frames\": 9", boar + ": the clip idle exceeds its sheet"},
             {"pack.json", "\"sha256\": \"", "\"sha256\": \"0",
              "doesn't match the picture made by its source"},
             {"pack.json", "rime_boar.png", "../first_frost/rime_boar.png",
              "is not a PNG picture in the pack's folder"},
             {"rime_boar.png", "PNG", "GIF", "is not a PNG picture in the pack's folder"},
             {"pack.json", boar, boar + "\\u001b[2J", "its id can't name a folder"},
         }) {
        // The file is put back after each case, so that faults don't add up.
        const std::string whole = files::read(folder / one.file).value_or("");
        change(one.file, one.before, one.after);
        const std::string faults = faults_of(audit({repository, "first_frost"}));
        // Looks only for the expected fault, because one edit may cause several.
        EXPECT_NE(faults.find(one.fault), faults.npos) << one.after << " gives\n" << faults;
        files::write(folder / one.file, whole);
    }
}

TEST_F(PacksTest, a_bundle_is_never_changed_and_contains_only_files_of_its_pack) {
    const ContentPack pack(repository, "first_frost");
    const PackBundle bundle(pack);
    EXPECT_EQ(bundle.build(), "");
    const auto atlas =
        from_json<PackArtAtlas>(files::read(bundle.folder() / "art/rime_boar/atlas.json").value_or(""));
    // The eighth frame of the second clip: x = 7 * 116 = 812, and y = 89 is the second row of a
    // sheet with frames of 116x89.
    EXPECT_EQ(atlas.clips.at(1).rects.at(7), (std::vector<double>{7 * 116, 89, 116, 89}));
    // Building again is no error as long as the files in the folder are still those of the first
    // build.
    EXPECT_EQ(bundle.build(), "");
    // An edited bundle is reported instead of being overwritten.
    files::write(bundle.folder() / "index.html", "nothing to see");
    EXPECT_NE(bundle.build().find("was changed since it was built"), std::string::npos);

    // The target is a real picture with the right content, so the link out of the pack's folder is
    // the only thing wrong with it.
    files::write(repository / "secret.png", files::read(folder / "rime_boar.png").value_or(""));
    std::filesystem::remove(folder / "rime_boar.png");
    std::filesystem::create_symlink(repository / "secret.png", folder / "rime_boar.png");
    // The changed pack gets another folder, since build() would fail on the edited one. It
    // succeeds without the picture and lists that as a blocker.
    const PackBundle other(pack);
    EXPECT_EQ(other.build(), "");
    EXPECT_EQ(other.blockers().size(), 1u);
    EXPECT_FALSE(std::filesystem::exists(other.folder() / "art"));
}

TEST_F(PacksTest, a_draft_has_its_own_ids_and_lists_its_open_items) {
    // A ContentPack may name a pack that doesn't exist yet; create() then writes its files.
    const ContentPack from(repository, "first_frost"), draft(repository, "ash_wake");
    EXPECT_EQ(create(from, draft, "The Ash 'Wake'"), "");
    EXPECT_EQ(draft.plan()->title, "The Ash 'Wake'");
    // The prefix of each id has to follow the new name, or the audit would complain that it
    // doesn't begin with ash_wake.
    EXPECT_EQ(draft.plan()->art.front().id, "ash_wake.creature.rime_boar");
    EXPECT_EQ(faults_of(audit(draft)), "");
    EXPECT_EQ(audit(draft).open_items, 6);  // season, two files of records, a picture, no bundle, no approval
    EXPECT_EQ(create(from, draft, "Again"), "ash_wake already exists");
    EXPECT_EQ(create({repository, "nobody"}, {repository, "new"}, "New"), "there is no pack called nobody");
    // "7" is refused too: digits are allowed in a name but aren't enough for one.
    for (const char* name : {"", "../out", "Ash", "a b", "7"})
        EXPECT_EQ(create(from, {repository, name}, "New"),
                  "the name of a pack consists of small letters, digits and _");
}

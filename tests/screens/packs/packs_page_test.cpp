#include "screens/packs/packs_page.hpp"
#include "engine/ui/layout_faults.hpp"
#include "game/packs/pack_bundle.hpp"
#include "screens/panels/console_window.hpp"
#include "tests/engine/ui/player.hpp"
#include "tests/game/packs/packs_repository.hpp"

#include <thread>

using namespace qf;

TEST_F(PacksTest, every_tab_fits_on_every_canvas) {
    PackBundle({repository, "first_frost"}).build();
    Jobs jobs{1};
    PackSheet sheet;
    PackDesk desk(repository, jobs, [&](const files::Path& png) { return sheet.load(png); });
    const auto settle = [&] {
        for (int i = 0; i < 1500 && desk.waits(); ++i) {
            desk.step(0);
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        }
    };
    settle();
    desk.check();
    settle();
    ASSERT_TRUE(desk.art().has_sheet()) << desk.art().note();
    desk.note =
        "approve failed: packsmith: a/bundle/that/lies/far/away/from/all/others/and/has/a/very/long/name";
    for (const Vec2i canvas : ConsoleWindow::every_canvas()) {
        ui::Interface controls{Vec2(canvas)};
        controls.root().add<PacksPage>(desk, sheet, [] {});
        ui::Player player{controls};
        for (const char* tab : {"ReviewTab", "AuditTab", "ArtTab", "CreateTab"}) {
            player.click(tab);
            controls.settle();
            for (const std::string& fault : layout_faults(controls))
                ADD_FAILURE() << canvas.x << "x" << canvas.y << " " << tab << ": " << fault;
        }
    }
}

TEST(PackSheet, refuses_damaged_pictures) {
    const files::Path png =
        std::filesystem::temp_directory_path() / ("quillfane-sheet-" + std::to_string(::getpid()) + ".png");
    const std::string whole =
        files::read(find_repository() / "packsmith/releases/first_frost/rime_boar.png").value_or("");
    PackSheet sheet;
    files::write(png, whole);
    EXPECT_TRUE(sheet.load(png));
    files::write(png, whole.substr(0, whole.size() / 2));
    EXPECT_FALSE(sheet.load(png));
    EXPECT_EQ(sheet.size(), Vec2i(0, 0));
    std::filesystem::remove(png);
    EXPECT_FALSE(sheet.load(png));
}

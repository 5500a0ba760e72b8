#include "screens/haven/haven_bench.hpp"

// The board of contracts and the codex, for scripts and for whoever checks that everything fits: with nothing
// done yet, with something begun, and with nearly all of it behind the hunter.
namespace qf {

namespace {

using bench::haven_page;

const bench::ScreenMaker board{"contracts", haven_page("ordinary", {"Contracts"})};
const bench::ScreenMaker new_board{"contracts-new", haven_page("new", {"Contracts"})};
const bench::ScreenMaker full_board{"contracts-full", haven_page("full", {"Contracts"})};
const bench::ScreenMaker first_mount{"first-mount", haven_page("new", {"Contracts", "FirstMountQuest"})};
const bench::ScreenMaker feather{"first-mount-begun",
                                 haven_page("ordinary", {"Contracts", "FirstMountQuest"})};
const bench::ScreenMaker eagle{"first-mount-owned", haven_page("full", {"Contracts", "FirstMountQuest"})};
const bench::ScreenMaker rivals{"rivals", haven_page("ordinary", {"Contracts", "RivalBounties"})};
const bench::ScreenMaker codex{"codex", haven_page("ordinary", {"Codex"})};
const bench::ScreenMaker notes{"field-notes", haven_page("ordinary", {"Codex", "FieldNotes"})};
const bench::ScreenMaker annals{"annals", haven_page("full", {"Codex", "OpenHuntAnnals"})};
const bench::ScreenMaker new_annals{"annals-new", haven_page("new", {"Codex", "OpenHuntAnnals"})};
const bench::ScreenMaker moment{"checkpoint", haven_page("ordinary", {"Codex", "OpenHuntCheckpoint"})};
const bench::ScreenMaker expeditions{"expeditions", haven_page("ordinary", {"Codex", "Expeditions"})};

}

}

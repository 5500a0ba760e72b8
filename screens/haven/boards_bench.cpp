/*
 * Registers the contract board, the codex and their subpages as screens that can be opened by
 * name, each with a list of controls that leads to it and a word for how far the hunter has come.
 * It also registers a check of the codex's field notes.
 */
#include "game/content/check_reading.hpp"
#include "screens/haven/field_notes.hpp"
#include "screens/haven/haven_bench.hpp"

// The contract board and the codex, for scripts and for `workbench screens`: with nothing done yet, with some
// things in progress, and with nearly everything done.
namespace qf {

namespace {

using bench::open_page;

const bench::ScreenMaker board{"contracts", open_page({"Contracts"}, "ordinary")};
const bench::ScreenMaker new_board{"contracts-new", open_page({"Contracts"}, "new")};
const bench::ScreenMaker full_board{"contracts-full", open_page({"Contracts"}, "full")};
// The same path with three hunters, since the quest's page depends on progress.
const bench::ScreenMaker first_mount{"first-mount", open_page({"Contracts", "FirstMountQuest"}, "new")};
const bench::ScreenMaker feather{"first-mount-begun",
                                 open_page({"Contracts", "FirstMountQuest"}, "ordinary")};
const bench::ScreenMaker eagle{"first-mount-owned", open_page({"Contracts", "FirstMountQuest"}, "full")};
const bench::ScreenMaker rivals{"rivals", open_page({"Contracts", "RivalBounties"}, "ordinary")};
const bench::ScreenMaker new_rivals{"rivals-new", open_page({"Contracts", "RivalBounties"}, "new")};
const bench::ScreenMaker codex{"codex", open_page({"Codex"}, "ordinary")};
// The second name is that of a button in Codex::links. If it changes there, it must change here
// too.
const bench::ScreenMaker notes{"field-notes", open_page({"Codex", "FieldNotes"}, "ordinary")};
const bench::ScreenMaker annals{"annals", open_page({"Codex", "OpenHuntAnnals"}, "full")};
const bench::ScreenMaker new_annals{"annals-new", open_page({"Codex", "OpenHuntAnnals"}, "new")};
const bench::ScreenMaker moment{"checkpoint", open_page({"Codex", "OpenHuntCheckpoint"}, "ordinary")};
const bench::ScreenMaker gate{"gate", open_page({"HuntExit"}, "full")};
const bench::ScreenMaker expeditions{"expeditions", open_page({"Codex", "Expeditions"}, "ordinary")};

// Reads the same content with the same type as the codex, which loads it only when the notes are
// first needed. The check finds an error without opening that page.
const bench::Check field_notes{"field notes", [](const bench::Report& report) {
                                   check_reading<FieldNotes>(report, "bestiary_collections");
                               }};

}

}

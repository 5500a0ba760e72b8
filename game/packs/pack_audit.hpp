#pragma once

#include "game/packs/content_pack.hpp"

namespace qf {

// The reports of packsmith, as it prints them and as the console reads them.

struct PackFinding {
    std::string level = "ok";  // "warn": something is missing; "bad": a fault
    std::string who, message;
    FIELDS(level, who, message)
};

struct PackArtRow {
    std::string id = "?", worst = "ok", source;
    std::vector<std::string> required_clips;
    FIELDS(id, worst, source, required_clips)
};

struct PackAudit {
    std::string pack = "?";
    bool ready = false;  // no faults, nothing missing, and approved by a person
    int failures = 0, open_items = 0;
    std::string bundle = "(never built)";  // its folder in the repository
    std::string review_page;
    std::optional<PackApproval> approval;
    std::vector<std::string> blockers;
    std::vector<PackArtRow> art;
    std::vector<PackFinding> findings;
    FIELDS(pack, ready, failures, open_items, bundle, review_page, approval, blockers, art, findings)
};

struct PackAudits {
    std::vector<PackAudit> packs;
    FIELDS(packs)
};

struct PackListing {
    struct Row {
        std::string pack = "?", state;
        FIELDS(pack, state)
    };
    std::vector<Row> packs;
    std::vector<std::string> templates;
    FIELDS(packs, templates)
};

PackListing list_packs(const files::Path& repository);
PackAudit audit(const ContentPack& pack);

// The faults of one picture; the bundle shows the same ones.
std::vector<PackFinding> look_at(const ContentPack& pack, const PackArt& art);

}

#pragma once

#include "game/packs/content_pack.hpp"

namespace qf {

// What packsmith says about packs, as it prints it and as the console reads it.

struct PackFinding {
    std::string level = "ok";  // or "warn": still open; or "bad": a fault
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
    bool ready = false;  // no fault, nothing open, and a person approved it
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

// What is wrong with one of its pictures; the bundle shows the same.
std::vector<PackFinding> look_at(const ContentPack& pack, const PackArt& art);

}

#include "screens/packs/packs_page.hpp"

#include "engine/text/lang.hpp"
#include "engine/ui/item_list.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/tabs.hpp"
#include "engine/ui/text_field.hpp"
#include "view/kit/theme.hpp"

#include <fmt/format.h>

namespace qf {

using namespace ui;

namespace {

constexpr Color fine(0x7ce7a2), faulty(0xff5a5a);

Color color_of(std::string_view level) {
    return level == "ok" ? fine : level == "warn" ? theme::gold : level == "bad" ? faulty : theme::pale;
}

void add_heading(Control& rows, std::string_view text) { rows.add<Label>(text).color(theme::gold).wrapped(); }

void add_caption(Control& rows, std::string_view text) { rows.add<Label>(text).color(theme::dim).wrapped(); }

Item row(const std::string& text, Color color, std::string_view tooltip = "") {
    Item item(text);
    item.color = color;
    item.tooltip = tooltip;
    return item;
}

}

PacksPage::PacksPage(PackDesk& desk, const PackSheet& sheet, std::function<void()> back)
    : desk_(desk), sheet_(sheet), back_(std::move(back)) {
    anchored(Anchor::all());
}

// No other work can start while something is being built.
Button& PacksPage::add_button(Control& row, std::string_view text, std::function<void()> work) {
    std::string name(text);
    std::erase(name, ' ');
    return row.add<Button>(text)
        .named(name)
        .on_press([this, work = std::move(work)] {
            work();
            refresh();
        })
        .disabled(desk_.busy());
}

void PacksPage::build() {
    auto& body = add<Panel>().variation("InsetPanel").anchored(Anchor::all()).add<Row>(8);
    auto& left = body.add<Column>(4).min_size(236);
    auto& head = left.add<Row>(8);
    const std::string back(lang::t("opt_back"));
    head.add<Button>(back)
        .named("BackToTitle")
        .tooltip(back + " (Esc)")
        .on_press(back_)
        .disabled(desk_.busy());
    head.add<Label>("PACKSMITH").variation("Title");
    add_packs(left.add<Scroll>().named("Packsmith").tall().add<Column>(4));
    auto& tabs = body.add<Tabs>().named("Tabs").wide();
    add_review(tabs.leaf("REVIEW", "ReviewTab"));
    add_audit(tabs.leaf("AUDIT", "AuditTab"));
    add_art(tabs.leaf("ART", "ArtTab"));
    add_create(tabs.leaf("CREATE", "CreateTab"));
}

void PacksPage::add_packs(Control& rows) {
    add_caption(rows, "content packs — packsmith/releases/ + the bundles they bake");
    std::vector<Item> items;
    std::vector<std::string> names;
    int chosen = -1;
    for (const PackListing::Row& pack : desk_.listing().packs) {
        if (pack.pack == desk_.chosen()) chosen = static_cast<int>(names.size());
        names.push_back(pack.pack);
        items.push_back(row(fmt::format("{}   {}", pack.pack, pack.state), pack.state == "approved" ? fine
                                                                           : pack.state == "REJECTED"
                                                                               ? faulty
                                                                               : theme::pale));
    }
    rows.add<ItemList>()
        .named("Packs")
        .items(items, chosen)
        .min_size(0, 120)
        .tall()
        .on_choose([this, names = std::move(names)](int index) {
            desk_.choose(names[static_cast<std::size_t>(index)]);
            refresh();
        });
    auto& buttons = rows.add<Flow>(4, 3);
    add_button(buttons, "CHECK", [this] {
        desk_.check();
    }).tooltip("Audit this pack: its records, its pictures and their clips, its bundle, its approval.");
    add_button(buttons, "BUILD", [this] { desk_.build(); })
        .variation("PrimaryButton")
        .tooltip(
            "Bake the reviewable bundle. Identical inputs re-verify the existing one instead of rewriting it "
            "— the bundle is immutable and hash-named.");
    add_button(buttons, "REVIEW", [this] {
        desk_.review();
    }).tooltip("Load this pack's bundle into the REVIEW tab: the sheet, the clips, the blockers.");
    add_button(buttons, "APPROVE", [this] { desk_.approve(); });
    add_button(buttons, "REJECT", [this] { desk_.reject(); });
    add_button(buttons, "REFRESH", [this] { desk_.refresh(); }).disabled(false);
    add_caption(rows, "note / reason — recorded with the decision");
    rows.add<TextField>(desk_.remark)
        .named("Remark")
        .placeholder("art reviewed, frame time captured")
        .on_change([this](const std::string& text) { desk_.remark = text; });
    // A minimum height keeps the buttons above in place, whatever the text is.
    rows.add<Label>(desk_.status()).named("Status").color(color_of(desk_.level())).wrapped().min_size(0, 78);
}

// --- the pictures of a bundle ---

void PacksPage::add_review(Control& rows) {
    ArtReview& art = desk_.art();
    std::vector<Option> entries, clips;
    if (const PackAudit* audit = desk_.audit())
        for (const PackArtRow& entry : audit->art) entries.emplace_back(short_id(entry.id));
    for (const PackArtAtlas::Clip& clip : art.atlas().clips) clips.emplace_back(clip.name);
    auto& choices = rows.add<Flow>(4, 3);
    auto pick = [&](std::string_view caption, std::string_view name, std::vector<Option> options,
                    std::size_t picked, auto choose) {
        auto& pair = choices.add<Row>(4);
        pair.add<Label>(caption).color(theme::dim).align(Placing::fill, Placing::center);
        pair.add<DropDown>()
            .named(name)
            .disabled(options.empty())
            .options(std::move(options), static_cast<int>(picked))
            .on_pick([this, choose](int index) {
                choose(static_cast<std::size_t>(index));
                refresh();
            });
    };
    pick("art", "Art", std::move(entries), desk_.chosen_art(),
         [this](std::size_t i) { desk_.choose_art(i); });
    pick("clip", "Clip", std::move(clips), art.chosen(), [this](std::size_t i) { desk_.art().choose(i); });
    add_button(choices, art.playing ? "PAUSE" : "PLAY", [&art] { art.playing = !art.playing; })
        .named("Play")
        .disabled(!art.has_sheet());
    add_button(choices, "OPEN PAGE", [this] {
        desk_.open_page();
    }).tooltip("The bundle's index.html in a browser — the same data, plus the stat tables.");
    rows.add<Label>(art.note())
        .named("ReviewNote")
        .color(art.atlas().blockers.empty() ? theme::pale : theme::gold)
        .wrapped()
        .min_size(0, 24);
    add_pictures(rows);
    add_heading(rows, "CLIPS — and the blockers the build refused to clear");
    std::vector<Item> lines;
    for (const std::string& line : art.clip_lines()) lines.push_back(row(line, fine));
    for (const std::string& blocker : art.atlas().blockers)
        lines.push_back(row("BLOCKER — " + blocker, faulty));
    rows.add<ItemList>().named("Clips").items(lines).min_size(0, 52);
}

void PacksPage::add_pictures(Control& rows) {
    constexpr float frame_width = 124;
    auto& stage = rows.add<Row>(8).tall();
    auto& frame = stage.add<Column>(3).min_size(frame_width);
    add_heading(frame, "FRAME");
    frame.add<SheetPart>(sheet_, [this] { return desk_.art().shown_part(); }).min_size(96, 96).tall();
    frame.add<Label>(desk_.art().frame_note()).named("FrameNote").color(theme::dim).shortened();
    auto& whole = stage.add<Column>(3).wide();
    add_heading(whole, "SHEET — every frame in the atlas");
    whole.add<Scroll>().named("Sheet").tall().add<WholeSheet>(sheet_);
}

void PacksPage::show_frame() {
    if (auto* note = find<Label>("FrameNote"); note && note->text() != desk_.art().frame_note())
        note->text(desk_.art().frame_note());
}

// --- findings ---

void PacksPage::add_audit(Control& rows) {
    add_heading(rows, "AUDIT — every finding, in order");
    add_caption(rows, "the GUI never re-implements a rule: this is what packsmith said, rendered.");
    std::vector<Item> findings;
    if (const PackAudit* audit = desk_.audit())
        for (const PackFinding& finding : audit->findings)
            findings.push_back(
                row(fmt::format("[{}] {}: {}", utf8::upper(finding.level), finding.who, finding.message),
                    color_of(finding.level), finding.message));
    rows.add<ItemList>().named("Findings").items(findings).min_size(0, 80).tall();
    rows.add<Label>(desk_.detail()).named("Detail").color(theme::pale).wrapped().min_size(0, 40);
}

void PacksPage::add_art(Control& rows) {
    add_heading(rows, "ART — one row per asset: is the image verifiable, are the clips complete?");
    add_caption(
        rows,
        "provenance = sha256 of the image against the prompt that made it. A mismatch means the file on "
        "disk is not what the prompt produced.");
    std::vector<Item> pictures;
    if (const PackAudit* audit = desk_.audit())
        for (const PackArtRow& art : audit->art)
            pictures.push_back(row(fmt::format("{}   {} required clip(s)", art.id, art.required_clips.size()),
                                   color_of(art.worst), art.source));
    rows.add<ItemList>()
        .named("Pictures")
        .items(pictures, pictures.empty() ? -1 : static_cast<int>(desk_.chosen_art()))
        .min_size(0, 80)
        .tall()
        .on_choose([this](int index) {
            desk_.choose_art(static_cast<std::size_t>(index));
            refresh();
        });
}

void PacksPage::add_create(Control& rows) {
    PackDesk::Draft& draft = desk_.draft;
    add_heading(rows, "CREATE — draft a new chapter from an existing one");
    add_caption(
        rows,
        "a template remap is NOT new content: replace the inherited stories, kits, art sources and season.");
    auto& form = rows.add<Grid>(2, 6, 4);
    auto caption = [&](std::string_view text) {
        form.add<Label>(text).color(theme::dim).align(Placing::fill, Placing::center);
    };
    const std::vector<std::string>& templates = desk_.listing().templates;
    caption("from");
    form.add<DropDown>()
        .named("From")
        .options({templates.begin(), templates.end()},
                 static_cast<int>(std::ranges::find(templates, draft.from) - templates.begin()))
        .on_pick([&](int index) { draft.from = desk_.listing().templates[static_cast<std::size_t>(index)]; })
        .disabled(templates.empty())
        .wide();
    auto field = [&](std::string_view name, std::string_view hint, std::string& text) {
        caption(name);
        form.add<TextField>(text).named(name).placeholder(hint).wide().on_change(
            [&text](const std::string& typed) { text = typed; });
    };
    field("pack", "ash_wake", draft.pack);
    field("title", "The Ash Wake", draft.title);
    auto& buttons = rows.add<Flow>(4, 3);
    add_button(buttons, "CREATE", [this] { desk_.create(false); });
    add_button(buttons, "CREATE + BUILD", [this] { desk_.create(true); });
}

}

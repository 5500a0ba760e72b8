/*
 * Turns the buttons of the console into calls of packsmith and their output into reports. Short
 * commands go through ask into a queue; step has hear run them one at a time and passes each
 * answer to its callback. Builds and creations go through start as a single background process,
 * which step polls until it ends and then refreshes the list. The owner has to keep calling step,
 * or no queued answer arrives.
 */
#include "game/packs/pack_desk.hpp"

#include "engine/records/json.hpp"
#include "game/league/repository.hpp"

#include <fmt/format.h>

#include <algorithm>

namespace qf {

constexpr std::string_view log_file = "ml/data/logs/packsmith_console.log";

PackDesk::PackDesk(files::Path repository, Jobs& jobs, ArtReview::ShowSheet show_sheet)
    : repository_(std::move(repository)), jobs_(jobs), review_(std::move(show_sheet)) {
    choose("");
    refresh();
}

// --- calling packsmith ---

Command PackDesk::packsmith(const Words& words) const {
    Command command{.arguments = {(files::program_folder() / "packsmith").string()}, .folder = repository_};
    command.arguments.insert(command.arguments.end(), words.begin(), words.end());
    return command;
}

// Waits until the command ends. If it can't be started, the answer carries 127, the exit code with
// which shells report a command that wasn't found.
bool PackDesk::Question::work() {
    said = run_to_end(command).value_or(Finished{127, "could not start packsmith"});
    return true;
}

void PackDesk::ask(const Words& words, Then then) {
    // Without a repository, the callback runs right here, before ask returns, and nothing is
    // queued.
    if (repository_.empty()) return then({127, missing_repository_note()});
    Question question;
    question.command = packsmith(words);
    questions_.emplace_back(std::move(question), std::move(then));
}

bool PackDesk::hear() {
    if (questions_.empty()) return false;
    if (!asked_) asked_ = jobs_.start(questions_.front().first);
    if (!asked_.done()) return false;
    const Finished said = asked_.result().said;
    // The answer and the callback are taken out before their owners are dropped. The callback runs
    // last, because it may queue further questions, as the one in decide does.
    const Then then = std::move(questions_.front().second);
    asked_ = {};
    questions_.pop_front();
    then(said);
    return true;
}

// Skips whatever packsmith prints before the first brace: from a line of warnings followed by
// {"packs": []}, just the object is parsed. On a failure, the reason goes into note and the caller
// still gets a T, which is empty if there was no brace.
template <class T>
T PackDesk::read(const Finished& said) {
    T result;
    const std::size_t begin = said.output.find('{');
    if (begin == std::string::npos) {
        note = fmt::format("packsmith produced no JSON: {}", utf8::first(said.output, 160));
        return result;
    }
    const JsonDocument document = JsonDocument::parse(std::string_view(said.output).substr(begin));
    if (document.root().kind() != JsonValue::Kind::object || !read_json(document.root(), result))
        note = "could not parse packsmith output";
    return result;
}

// --- buttons ---

void PackDesk::refresh() {
    ask({"list", "--json"}, [this](const Finished& said) {
        listing_ = read<PackListing>(said);
        const auto& packs = listing_.packs;
        // The selection survives if the pack is still listed; otherwise it moves to the first one.
        // The same goes for the template of the draft.
        if (std::ranges::find(packs, chosen_, &PackListing::Row::pack) == packs.end())
            chosen_ = packs.empty() ? "" : packs.front().pack;
        const auto& templates = listing_.templates;
        if (std::ranges::find(templates, draft.from) == templates.end())
            draft.from = templates.empty() ? "" : templates.front();
        // Also drops the audit, which may be out of date by now, so the pack has to be checked
        // again.
        choose(chosen_);
    });
}

// Reports and the selected picture belong to the previous pack, so both are reset before open_art
// looks at them.
void PackDesk::choose(const std::string& pack) {
    chosen_ = pack;
    audits_ = {};
    art_ = 0;
    open_art();
}

bool PackDesk::has_chosen() {
    if (chosen_.empty()) note = "pick a pack";
    return !chosen_.empty();
}

void PackDesk::check() {
    if (!has_chosen()) return;
    ask({"check", chosen_, "--json"}, [this, pack = chosen_](const Finished& said) {
        if (pack != chosen_) return;  // another pack was chosen since
        audits_ = read<PackAudits>(said);
        open_art();
    });
}

void PackDesk::build() {
    if (has_chosen()) start({"build", chosen_}, "build " + chosen_);
}

void PackDesk::approve() { decide("approve", "--note"); }

void PackDesk::reject() {
    // If no pack is chosen, has_chosen leaves its note and the other branch does nothing, because
    // decide asks again.
    if (has_chosen() && utf8::trimmed(remark).empty())
        note = "a rejection needs a reason — type it above";
    else
        decide("reject", "--reason");
}

// The callback keeps `what` as a view until packsmith answers, so callers have to pass text that
// lives that long, such as a literal.
void PackDesk::decide(std::string_view what, std::string_view option) {
    if (!has_chosen()) return;
    // Option and remark form one argument, so a remark that begins with a dash isn't taken for
    // another option.
    ask({std::string(what), chosen_, fmt::format("{}={}", option, remark)},
        [this, what](const Finished& said) {
            note = said.exit_code == 0 ? fmt::format("{}: {}", what, utf8::trimmed(said.output))
                                       : fmt::format("{} failed: {}", what, utf8::first(said.output, 160));
            // The order matters: the answer to refresh drops the audit, and the answer to check,
            // queued behind it, brings the new one.
            refresh();
            check();
        });
}

void PackDesk::create(bool and_build) {
    const std::string pack(utf8::trimmed(draft.pack)), title(utf8::trimmed(draft.title));
    if (pack.empty() || title.empty() || draft.from.empty()) {
        note = "CREATE needs a template, a pack name and a title";
        return;
    }
    Words words{"create", "--from=" + draft.from, "--pack=" + pack, "--title=" + title};
    if (and_build) words.emplace_back("--build");
    start(words, "create " + pack);
}

// --- building in the background ---

void PackDesk::start(const Words& words, const std::string& kind) {
    // One background command at a time: a second one is ignored, and the note of the first stays.
    if (busy()) return;
    if (repository_.empty()) {
        note = missing_repository_note();
        return;
    }
    Command command = packsmith(words);
    command.output = repository_ / log_file;
    job_ = ChildProcess::start(command);
    job_kind_ = kind;
    note = job_ ? fmt::format("{} running · pid {} · {}", kind, job_->id(), log_file)
                : "could not start packsmith";
}

bool PackDesk::step(double seconds) {
    constexpr double look_every_s = 0.5;
    review_.step(seconds);
    const bool heard = hear();
    // The countdown runs only while there is a job. With steps of 0.25 s, the process is looked at
    // on every second step.
    if (!job_ || (until_look_s_ -= seconds) > 0) return heard;
    until_look_s_ = look_every_s;
    const auto code = job_->exit_code();
    if (!code) return heard;
    note = *code == 0 ? job_kind_ + " finished" : fmt::format("{} failed — log {}", job_kind_, log_file);
    // Ends busy(), so that the next command can start.
    job_.reset();
    refresh();
    return true;
}

// --- reviewing pictures ---

void PackDesk::review() {
    if (!has_chosen()) return;
    // Without an audit, check is asked first, and its answer opens the picture.
    if (audit())
        open_art();
    else
        check();
}

void PackDesk::choose_art(std::size_t index) {
    art_ = index;
    open_art();
}

void PackDesk::open_art() {
    const PackAudit* audit = this->audit();
    // An audit gives a text in parentheses, such as "(never built)", in place of a folder if there
    // is no bundle.
    if (!audit || audit->bundle.empty() || audit->bundle.starts_with('('))
        return review_.close("no bundle yet — BUILD this pack, then REVIEW");
    // choose_art takes any index; it is checked here, against the audit of the moment.
    if (art_ >= audit->art.size()) return review_.close("no art entries in this pack's audit — run CHECK");
    review_.open(repository_ / audit->bundle, audit->art[art_].id);
}

// Encodes each byte that isn't a letter, a digit or one of the plain signs: a space becomes %20,
// and é in UTF-8 becomes %C3%A9. The casts are needed because char may be negative, which isalnum
// doesn't accept.
static std::string file_address(const files::Path& path) {
    constexpr std::string_view plain = "/-._~";
    std::string address = "file://";
    for (char sign : path.string())
        address += std::isalnum(static_cast<unsigned char>(sign)) || plain.find(sign) != plain.npos
                       ? std::string(1, sign)
                       : fmt::format("%{:02X}", static_cast<unsigned char>(sign));
    return address;
}

void PackDesk::open_page() {
    const files::Path page = audit() ? audit()->review_page : "";
    if (!audit())
        note = "run CHECK first — the review page comes from the audit";
    else if (!std::filesystem::is_regular_file(page))
        note = "no bundle yet: BUILD the pack first";
    else if (ChildProcess::start({.arguments = {"xdg-open", file_address(page)}}))
        note = "opened " + page.filename().string();
    else
        note = "no browser found; the page is " + page.string();
}

// --- status ---

std::string PackDesk::level() const {
    const PackAudit* audit = this->audit();
    if (!audit) return "";
    // "warn" means no failures, but not ready either: with 0 failures and 2 open items, for
    // instance.
    return audit->ready ? "ok" : audit->failures > 0 ? "bad" : "warn";
}

std::string PackDesk::status() const {
    const std::string last = note.empty() ? "" : "\n" + note;
    const PackAudit* audit = this->audit();
    if (!audit) return fmt::format("{} pack(s) — select one and CHECK.{}", listing_.packs.size(), last);
    const std::string verdict = audit->ready ? "READY — machine checks clean and a human approved it"
                                             : fmt::format("NOT READY — {} failure(s), {} open item(s)",
                                                           audit->failures, audit->open_items);
    return fmt::format("{}   {}\n{}{}", audit->pack, verdict, audit->bundle, last);
}

std::string PackDesk::detail() const {
    const PackAudit* audit = this->audit();
    if (!audit) return "";
    std::string text =
        "approval: none — APPROVE records the human half, pinned to this bundle's content hash";
    if (const auto& given = audit->approval)
        text = fmt::format("approval: {} by {} on {} — {}", given->decision, given->who, given->when,
                           given->note ? *given->note : given->reason.value_or(""));
    if (!audit->blockers.empty())
        text += fmt::format("\n{} blocker(s) the build refused to clear", audit->blockers.size());
    return text;
}

}

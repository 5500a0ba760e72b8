#include "screens/journal/hunt_checkpoint_panel.hpp"

#include "engine/base/utf8.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/text_field.hpp"
#include "game/session/checkpoints.hpp"
#include "view/kit/theme.hpp"

namespace qf {

using namespace ui;
using lang::t;

// Proposes a name, for players without a keyboard.
HuntCheckpointPanel::HuntCheckpointPanel(Session& session, std::function<void()> restored)
    : session_(session), restored_(std::move(restored)), name_(t("checkpoint_level", session.level())) {
    named("HuntCheckpoint");
}

void HuntCheckpointPanel::copy_state(const Control& before) {
    const auto& panel = static_cast<const HuntCheckpointPanel&>(before);
    name_ = panel.name_;
    is_confirming_ = panel.is_confirming_;
    failed_ = panel.failed_;
    refresh();
}

void HuntCheckpointPanel::build() {
    const std::string kept = session_.solo_checkpoint_name();
    auto& rows = add<Column>(5);
    rows.add<Label>(t("checkpoint_title")).variation("Title");
    is_confirming_ ? add_question(rows, kept) : add_form(rows, kept);
    if (failed_) rows.add<Label>(t("checkpoint_error")).wrapped().color(theme::gold);
}

void HuntCheckpointPanel::add_form(Control& rows, const std::string& kept) {
    rows.add<Label>(t("checkpoint_scope")).wrapped().color(theme::dim);
    rows.add<Label>(kept.empty() ? std::string(t("checkpoint_empty")) : t("checkpoint_saved", kept))
        .wrapped();
    rows.add<TextField>(name_)
        .placeholder(t("checkpoint_name"))
        .at_most(checkpoints::max_name_length)
        .on_change([this](const std::string& text) {
            name_ = text;
            refresh();
        })
        .on_submit([this](const std::string&) { save(); })
        .named("CheckpointName")
        .min_size(0, 24);
    rows.add<Button>(t(kept.empty() ? "checkpoint_save" : "checkpoint_replace"))
        .named("SaveCheckpoint")
        .min_size(0, 24)
        .disabled(utf8::trimmed(name_).empty())
        .on_press([this] { save(); });
    rows.add<Button>(t("checkpoint_restore"))
        .named("RestoreCheckpoint")
        .min_size(0, 24)
        .disabled(kept.empty())
        .on_press([this] {
            is_confirming_ = true;
            failed_ = false;
            refresh({"CancelCheckpointRestore"});
        });
}

void HuntCheckpointPanel::add_question(Control& rows, const std::string& kept) {
    rows.add<Label>(t("checkpoint_restore_warning", kept)).wrapped();
    auto& answers = rows.add<Row>(4);
    answers.add<Button>(t("checkpoint_restore"))
        .named("ConfirmCheckpointRestore")
        .wide()
        .min_size(0, 24)
        .on_press([this] { restore(); });
    answers.add<Button>(t("confirm_no"))
        .named("CancelCheckpointRestore")
        .wide()
        .min_size(0, 24)
        .on_press([this] { cancel(); });
}

bool HuntCheckpointPanel::cancel() {
    if (!std::exchange(is_confirming_, false)) return false;
    failed_ = false;
    refresh({"RestoreCheckpoint"});
    return true;
}

void HuntCheckpointPanel::save() {
    if (utf8::trimmed(name_).empty()) return refresh({"CheckpointName"});
    failed_ = !session_.save_solo_checkpoint(name_);
    if (!failed_) name_.clear();
    refresh({failed_ ? "SaveCheckpoint" : "RestoreCheckpoint"});
}

void HuntCheckpointPanel::restore() {
    failed_ = !session_.restore_solo_checkpoint();
    failed_ ? refresh() : restored_();
}

}

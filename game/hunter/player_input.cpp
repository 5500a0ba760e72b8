#include "game/hunter/player_input.hpp"

#include "game/settings/display.hpp"

namespace qf {

namespace {

constexpr float blind_reach = 128;  // pixels before the hunter, where no pointer shows the way

}

// --- events ---

bool PlayerInput::take_early(const InputEvent& event, ProtoPlayer& hunter) {
    cast_input.observe(event);
    const bool button =
        event.kind == InputEvent::Kind::mouse_button || event.kind == InputEvent::Kind::pad_button;
    if (button && cast_input_open(hunter) && cast_input.cancel_on(event)) return true;
    if (!cast_input.releases(event)) return false;
    if (event.canceled_touch)
        cast_input.cancel();
    else if (!cast_input.keep_touch_selection(event))
        confirm_cast_slot(hunter, point_without_pointer(hunter));
    return true;
}

bool PlayerInput::take_late(const InputEvent& event, ProtoPlayer& hunter, std::optional<Vec2> at) {
    if (event.pressed && !event.repeat && resumed_through_step_ && actions_.step() <= *resumed_through_step_)
        presses_since_resumed_.push_back(event);
    if (hunter.input_blocked || hunter.is_buried()) return false;
    if (const CastSlot slot = cast_input.slot_pressed(event); slot >= 0)
        return press_cast_slot(slot, event, hunter);
    if (cast_input.cancel_on(event)) return true;
    if (selected_cast_slot(hunter) < 0 || !cast_input.confirms(event)) return false;
    if (event.kind == InputEvent::Kind::mouse_button && (pointing_.owns_attack || pointing_.over_control))
        return false;
    cast_input.consume(event);
    if (!cast_input.is_held()) confirm_cast_slot(hunter, at ? at : point_without_pointer(hunter));
    return true;
}

void PlayerInput::point(const Pointing& pointing) {
    pointing_ = pointing;
    if (!pointing.over_control) last_on_playfield_ = pointing.at;
}

void PlayerInput::resume_gameplay_input() {
    resumed_through_step_ = actions_.step();
    presses_since_resumed_.clear();
}

// --- each step ---

void PlayerInput::step(ProtoPlayer& hunter) {
    for (float& left : denied_) left = std::max(left - Body::step_s, 0.0f);
    selected_cast_slot(hunter);  // lets go of what can't be cast any more

    Intent& intent = hunter.intent;
    intent.aim = aim_point(hunter);
    intent.move = {0, 0};
    intent.held = {};
    hunter.holds_cast = cast_input.is_held();
    if (hunter.input_blocked) return;

    const Vec2 keys(actions_.strength("move_right") - actions_.strength("move_left"),
                    actions_.strength("move_down") - actions_.strength("move_up"));
    intent.move = keys / std::max(glm::length(keys), 1.0f) + cast_input.movement();
    intent.move /= std::max(glm::length(intent.move), 1.0f);
    if (!cast_input.blocks_attack() && !pointing_.owns_attack) {
        intent.hold(Act::attack, actions_.held("attack"));
        if (pressed("attack")) intent.press(Act::attack);
    }
    if (!cast_input.blocks_dodge() && !pointing_.owns_dodge && pressed("dodge")) intent.press(Act::dodge);
    if (pressed("mount_attack")) intent.press(Act::mount_attack);
    if (pressed("mount")) intent.press(Act::mount);
    if (pressed("flask")) intent.press(Act::flask);
}

bool PlayerInput::pressed(std::string_view action) const {
    if (!actions_.just_pressed(action)) return false;
    if (!resumed_through_step_ || actions_.step() > *resumed_through_step_ || actions_.held(action))
        return true;
    return std::ranges::any_of(presses_since_resumed_,
                               [&](const InputEvent& press) { return actions_.means(press, action); });
}

// --- casts ---

Vec2 PlayerInput::aim_point(const ProtoPlayer& hunter, float reach) const {
    if (pointing_.touch_aim && cast_input.device() == CastInput::Device::touch)
        return hunter.place + *pointing_.touch_aim * (reach > 0 ? reach : blind_reach);
    return cast_input.aim_point(hunter.place, reach, pointing_.at);
}

// A pointer over the interface shows no place in the world: then the last one counts that it did.
std::optional<Vec2> PlayerInput::point_without_pointer(const ProtoPlayer& hunter) const {
    if (!pointing_.over_control || pointing_.touch_aim || cast_input.device() == CastInput::Device::pad)
        return std::nullopt;
    return last_on_playfield_.value_or(hunter.place +
                                       Vec2(hunter.faces_left() ? -blind_reach : blind_reach, 0));
}

// The same point and reach that the cast will be asked for, so it lands where it showed.
std::optional<CastPreview> PlayerInput::preview(const ProtoPlayer& hunter) {
    const CastSlot slot = selected_cast_slot(hunter);
    const SkillRef skill = slot >= 0 ? hunter.effective_cast_skill(slot) : nullptr;
    if (!skill) return std::nullopt;
    CastPreview preview{.slot = slot, .geometry = GroundAim::shape(*skill), .origin = hunter.place};
    preview.requested =
        point_without_pointer(hunter).value_or(aim_point(hunter, GroundAim::aim_range(*skill)));
    preview.endpoint =
        project_dash_endpoint(hunter.stage().world, hunter.place, preview.requested, preview.geometry);
    return preview;
}

CastSlot PlayerInput::pending_cast_slot(const ProtoPlayer& hunter) {
    if (std::exchange(aims_dropped_, hunter.aims_dropped()) != hunter.aims_dropped()) cast_input.cancel();
    const CastSlot slot = cast_input.pending_slot();
    if (slot < 0) return -1;
    const bool stands = cast_input_open(hunter) &&
                        cast_input.matches_cast_mode(ProtoDisplay::quickcast_enabled()) &&
                        hunter.cast_skill_id(slot) == cast_input.pending_skill();
    if (!stands) cast_input.cancel();
    return cast_input.pending_slot();
}

CastSlot PlayerInput::selected_cast_slot(const ProtoPlayer& hunter) {
    const CastSlot slot = pending_cast_slot(hunter);
    if (slot < 0 || cast_input.buffered_hold()) return -1;
    if (hunter.cast_slot_cd(slot) > 0) cast_input.cancel();
    return cast_input.pending_slot();
}

bool PlayerInput::press_cast_slot(CastSlot slot, const InputEvent& event, ProtoPlayer& hunter) {
    const SkillRef skill = cast_input_open(hunter) ? hunter.effective_cast_skill(slot) : nullptr;
    if (!skill) return false;
    const CastSlot selected = selected_cast_slot(hunter);
    const bool quick = ProtoDisplay::quickcast_enabled() || event.touch_cast;
    if (!quick && (!GroundAim::is_targeted(skill->kind) || selected == slot)) {
        cast_input.cancel();
        ask_for_cast(slot, hunter, point_without_pointer(hunter));
        return true;
    }
    const float cooldown = hunter.cast_slot_cd(slot);
    if (cooldown > 0) {
        if (quick && cooldown <= CastBuffer::window_s)
            cast_input.select(slot, skill->id, &event, true);
        else
            deny(slot);
        return true;
    }
    cast_input.select(slot, skill->id, quick ? &event : nullptr);
    hunter.forget_buffered_attack();
    return true;
}

void PlayerInput::confirm_cast_slot(ProtoPlayer& hunter, std::optional<Vec2> at) {
    const CastSlot slot = cast_input.buffered_hold() ? pending_cast_slot(hunter) : selected_cast_slot(hunter);
    if (slot < 0) return;
    cast_input.cancel();
    ask_for_cast(slot, hunter, at);
}

void PlayerInput::ask_for_cast(CastSlot slot, ProtoPlayer& hunter, std::optional<Vec2> at) {
    const SkillRef skill = hunter.effective_cast_skill(slot);
    if (!skill) return;
    if (hunter.cast_slot_cd(slot) > CastBuffer::window_s) return deny(slot);
    hunter.intent.cast(slot, at.value_or(aim_point(hunter, GroundAim::aim_range(*skill))));
}

void PlayerInput::deny(CastSlot slot) {
    if (slot < skill_slot_count) denied_[static_cast<std::size_t>(slot)] = deny_s;
}

}

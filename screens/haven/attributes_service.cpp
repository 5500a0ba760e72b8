/*
 * Fills a page that has two faces, the attribute editor and the endurance training, and trains_
 * says which one is shown. A press on a button changes trains_ or answer_ and then calls refresh,
 * which fills the rows anew from the hunter's present state. A purchase goes through train, which
 * keeps the text of its outcome in answer_ for the next fill.
 */
#include "screens/haven/attributes_service.hpp"

#include "engine/text/lang.hpp"
#include "engine/ui/button.hpp"
#include "engine/ui/label.hpp"
#include "game/items/derived_stats.hpp"
#include "game/session/deeds/belongings.hpp"
#include "screens/panels/savings.hpp"
#include "view/kit/theme.hpp"

namespace qf {

using namespace ui;
using namespace theme;
using lang::t;

AttributesService::AttributesService(HavenScreen& host)
    : Service(host, "AttributesPage", {normal.x, wide.y}),
      editor_(host.session, host.character.attribute_step, [this] { refresh(); }) {}

std::string AttributesService::title() const {
    return std::string(t(trains_ ? "hv_training_title" : "hv_attr_title"));
}

void AttributesService::fill(Control& rows) {
    if (trains_) return fill_training(rows);
    rows.add<Button>(t("hv_training_title"))
        .named("EnduranceTraining")
        .restyle(accent_button(gold))
        .min_size(0, 22)
        .on_press([this] { turn_to_training(true); });
    // A price of 0 means that no rank is left, so there is nothing to offer.
    if (const int price = training::endurance_training_price(hunter()))
        note(rows, t("hv_training_offer", price));
    editor_.build(rows);
}

// Forgets the answer to the last purchase, which would otherwise greet the player on the next
// visit. The focus goes to the button that leads back, so a second press undoes the first.
void AttributesService::turn_to_training(bool trains) {
    trains_ = trains;
    answer_ = {};
    refresh({trains ? "BackToAttributes" : "EnduranceTraining"});
}

// --- the training ---

void AttributesService::fill_training(Control& rows) {
    const int price = training::endurance_training_price(hunter());
    auto& head = rows.add<Row>();
    head.add<Label>(t("hv_training_rank", hunter().training.endurance_training_rank,
                      Training::endurance_training_prices.size()))
        .wide();
    head.add<Label>(t("gold_line", hunter().gold)).color(gold);
    add_ranks(rows);
    if (price > 0)
        add_next_rank(rows, price);
    else
        rows.add<Label>(t("hv_training_max")).wrapped().color(lumen);
    if (!answer_.empty()) rows.add<Label>(t(answer_)).named("TrainingFeedback").wrapped().color(lumen);
    rows.add<Button>(t("hv_training_back"))
        .named("BackToAttributes")
        .restyle(accent_button(lumen))
        .min_size(0, 22)
        .on_press([this] { turn_to_training(false); });
}

// The price of each rank: those already trained, the next one, and the rest.
void AttributesService::add_ranks(Control& rows) {
    // The rank is also the index of the next price. At rank 2, prices 0 and 1 are lumen, price 2
    // is gold, and the others have a steel edge and dim text. At the highest rank no price is
    // gold.
    const int rank = hunter().training.endurance_training_rank;
    auto& ladder = rows.add<Row>(3);
    for (int i = 0; const int price : Training::endurance_training_prices) {
        const Color color = i < rank ? lumen : i == rank ? gold : steel_edge;
        ladder.add<Panel>()
            .restyle(
                [&](Look& look) { look.box[State::normal] = rail(recess, color, 2, 0, i <= rank ? 2 : 1); })
            .wide()
            .add<Label>(t("gold_line", price))
            .align_text(Align::center)
            .color(i > rank ? dim : color);
        ++i;
    }
}

// Computes with the equipment worn now and the given attributes, so two results differ only by the
// attributes. Rounded to tenths: 123.456 becomes 123.5.
static std::string max_hp(const Session& session, const Attributes& attributes) {
    const double hp = stats::compute(session, session.equipment(), attributes).max_hp;
    return lang::decimal(std::round(hp * 10) / 10);
}

// Shows what the rank would bring by raising vitality in a copy of the attributes, so the session
// stays unchanged until the purchase. With a vitality of 12, the first label gets 12 and 13, and
// the second the health for each.
void AttributesService::add_next_rank(Control& rows, int price) {
    const Session& session = host.session;
    const Attributes& now = session.attributes();
    Attributes then = now;
    const int vitality = ++then[Attribute::vitality];
    rows.add<Label>(t("hv_training_vitality", vitality - 1, vitality));
    rows.add<Label>(t("hv_training_hp", max_hp(session, now), max_hp(session, then))).named("TrainingMaxHP");
    note(rows, t("hv_training_rules"));

    // The button keeps the rank that it was made for and hands it to the purchase, which can thus
    // tell an outdated offer from the present one.
    const int rank = hunter().training.endurance_training_rank;
    rows.add<Button>(t("hv_training_buy", price))
        .named("BuyEnduranceTraining")
        .restyle(accent_button(gold))
        .min_size(0, 24)
        .disabled(!deeds::can_buy_endurance_training(session))
        .pays_once()
        .on_press([this, rank] { train(rank); });
    // The button is disabled without a reason of its own, so the labels below it name the lack of
    // gold and the mode of play. Both can appear.
    if (hunter().gold < price) {
        rows.add<Label>(t("hv_no_gold")).color(gold);
        add_savings(rows, hunter().gold, price);
    }
    if (!may::train(session.play_mode())) rows.add<Label>(t("hv_training_alone")).wrapped().color(gold);
}

// answer_ must be set before refresh, since fill_training reads it. It is only a view, which is
// fine for these literals but not for a text built here.
void AttributesService::train(int offered_rank) {
    const bool trained = deeds::buy_endurance_training(host.session, offered_rank);
    answer_ = trained ? "hv_training_bought" : "hv_training_retry";
    // The second name is for the last rank: after it there is no button to buy another, so the
    // focus needs somewhere else to go.
    refresh({trained ? "BuyEnduranceTraining" : "BackToAttributes", "BackToAttributes"});
}

}

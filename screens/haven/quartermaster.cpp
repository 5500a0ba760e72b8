/*
 * Builds the page on which a hunter sells from the bag and gets mounts, and carries out its
 * trades. The list, the chips above it and the card beside it are built from the session's current
 * state, so an action changes the session, leaves its news in the host and then calls `refresh`,
 * mostly with the name of the control to go to next. Each sale carries the price or quote that was
 * on its button, and is refused with a notice if that no longer holds.
 */
#include "screens/haven/quartermaster.hpp"

#include "engine/ui/label.hpp"
#include "engine/ui/scroll.hpp"
#include "engine/ui/shapes.hpp"
#include "game/items/forge.hpp"
#include "game/items/rarity.hpp"
#include "game/session/deeds/belongings.hpp"
#include "game/session/deeds/companions.hpp"
#include "screens/panels/item_comparison.hpp"
#include "screens/panels/item_shelf.hpp"
#include "screens/panels/item_tile.hpp"
#include "screens/panels/savings.hpp"
#include "screens/panels/stable_offers.hpp"
#include "view/kit/icons.hpp"

#include <fmt/format.h>

namespace qf {

using namespace ui;
using namespace theme;
using items::is_gear, items::stack_price;
using lang::pick;
using lang::t;

namespace {

constexpr float card_width = 200;

std::string sale_name(std::int64_t uid) { return fmt::format("VendorSell_{}", uid); }
// The name of the control that stands for an item in the list: gear has a row to inspect, other
// items only their sell button. `sell` and `sell_all` use it to pick where to go after a sale, so
// it must match the names given in `add_gear` and `add_stack`.
std::string row_name(const ItemRecord& item) {
    return is_gear(item) ? fmt::format("VendorInspect_{}", item.uid) : sale_name(item.uid);
}

}

Quartermaster::Quartermaster(HavenScreen& haven) : Service(haven, "QuartermasterPage", wide) {}

std::string Quartermaster::title() const { return std::string(t("hv_vendor_title")); }

// --- above the list: gold, news, and sales by rarity ---

void Quartermaster::add_above(Control& column) {
    constexpr float height = 20;
    auto& status = column.add<Row>(12).min_size(0, height);
    auto add = [&](std::string_view text) -> Label& {
        return status.add<Label>(text).align(ui::Placing::fill, ui::Placing::center);
    };
    add(t("gold_line", hunter().gold)).color(gold);
    // The news is a function that is called anew on each build, so its text is looked up again
    // each time. Without news the label stays in the row, empty and wide.
    add(host.market_news ? host.market_news() : "").named("MarketNews").wrapped().wide();
    add_buy_back(status, host.session, [this] {
        tell_of_trade([] { return std::string(t("bought_back")); });
        refresh({"BuyBack", "CloseService"});
    });

    // One chip for each rarity that has a quote. The chip's handler keeps a copy of the quote it
    // shows, which `sell_all` later hands to the deed.
    const std::vector<RarityQuote> quotes = bulk_sale_quotes(host.session);
    if (quotes.empty()) return;
    auto& chips = column.add<Flow>(4, 2);
    for (const RarityQuote& all : quotes)
        chips
            .add<Button>(with_warning(
                t("hv_sell_all_chip", rarity_title(all.rarity), all.quote.count, all.quote.gold), all))
            .named(fmt::format("VendorBulk_{}", all.rarity))
            .restyle(navigation(5))
            .color(items::rarity_color(all.rarity))
            .on_press([this, all] { offer(all); });
}

// --- the list ---

void Quartermaster::fill(Control& rows) {
    // An empty bag only adds a note: the stables and the closing note follow in either case.
    const std::vector<ItemRecord>& bag = hunter().items.inventory;
    if (bag.empty()) note(rows, t("hv_bag_empty"));
    for (const ItemRecord& item : bag) is_gear(item) ? add_gear(rows, item) : add_stack(rows, item);
    add_stables(rows);
    note(rows, t("hv_market_note"));
}

void Quartermaster::add_gear(Control& rows, const ItemRecord& item) {
    // The chosen row gets an empty tooltip, because the card already shows the comparison, and its
    // right neighbour is the sell button in that card. Other rows have no such button to lead to.
    // The handler keeps the uid and not the item, since `item` refers into the bag, which changes
    // with sales.
    const bool chosen = item.uid == inspected_;  // then its details are shown beside the list
    rows.add<ItemRow>(item, item_caption(item))
        .tooltip(chosen ? item_comparison::Plate() : item_comparison::plate(host.session, item))
        .beats(item_comparison::beats_worn(host.session, item))
        .named(row_name(item))
        .restyle(navigation(6))
        .color(items::rarity_color(item.rarity))
        .min_size(0, 21)
        .neighbours({.right = chosen ? sale_name(item.uid) : ""})
        .choice("goods", chosen)
        .on_press([this, uid = item.uid] {
            inspected_ = uid;
            refresh();
        });
}

void Quartermaster::add_stack(Control& rows, const ItemRecord& item) {
    auto& row = rows.add<Margin>(Sides(6, 0)).add<Row>(5);
    row.add<TextureRect>(sprites::item_icon(item)).align(ui::Placing::fill, ui::Placing::center);
    row.add<Label>(item_caption(item))
        .shortened()
        .color(items::rarity_color(item.rarity))
        .wide()
        .align(ui::Placing::fill, ui::Placing::center);
    // The price is fixed when the button is built, so `sell` can tell whether it is still the one
    // that the player saw.
    row.add<Button>(t("cp_sell", stack_price(item)))
        .named(sale_name(item.uid))
        .min_size(0, 21)
        .on_press([this, uid = item.uid, price = stack_price(item)] { sell(uid, price); });
}

void Quartermaster::add_stables(Control& rows) {
    const StableOffers offers{host.session, deeds::buy_mount, deeds::bond_dragon,
                              [this](std::string_view mount) { welcome(mount); }};
    section(rows, t("hv_stable_master"));
    // These two cost gold and leave a note once they are owned. The drakeling below goes through
    // `add_dragon` instead, and its offer disappears without a note.
    for (std::string_view key : {mounts::eagle, mounts::strider}) {
        const MountProfile& mount = *mounts::profile(key);
        if (mounts::owns_mount(hunter().mounts, key))
            note(rows, t("hv_mount_owned", pick(mount.name)));
        else
            offers.add_mount(rows, key,
                             t("hv_buy_mount", pick(mount.name),
                               t(mount.kind == "fly" ? "cp_flying" : "cp_walking"), mount.gold));
    }
    if (!mounts::owns_mount(hunter().mounts, mounts::drakeling)) offers.add_dragon(rows);
}

// --- the card beside the list: compares a piece with the worn one, or shows the next mount ---

void Quartermaster::add_beside(Control& row) {
    // With an empty bag there is no card at all, so the next mount is shown there only while the
    // bag holds something.
    if (hunter().items.inventory.empty()) return;
    auto& card = row.add<Panel>().variation("InsetPanel").min_size(card_width).add<Column>(4);
    // `inspected_` may name no item: it starts at -1, and `welcome` sets it back to that. If the
    // lookup finds nothing, the card shows the hint and the next mount.
    if (const ItemRecord* item = belongings::find_item(hunter(), inspected_))
        return add_comparison(card, *item);
    card.add<Label>(t("hv_compare_hint")).wrapped().color(dim);
    add_next_mount(card);
}

void Quartermaster::add_comparison(Control& card, const ItemRecord& item) {
    const std::string row = row_name(item), sale = sale_name(item.uid);
    item_comparison::build(card, host.session, item);
    // The description and the sell button name each other as neighbours, down and up, and both
    // lead left to the item's row. A change to one of these names must be made at both ends.
    auto& text =
        item_comparison::description_pane(card).tall().neighbours({.down = sale, .left = row}).add<Column>(4);
    item_comparison::append_affixes(text, host.session, item);
    card.add<Button>(t("cp_sell", stack_price(item)), "PrimaryButton")
        .named(sale)
        .min_size(0, 24)
        .neighbours({.up = "ItemDescription", .left = row})
        .on_press([this, uid = item.uid, price = stack_price(item)] { sell(uid, price); });
}

// The first mount that the hunter doesn't have yet.
void Quartermaster::add_next_mount(Control& card) {
    // The order decides which mount is shown: a hunter with only the eagle sees the strider. With
    // all three owned, the card ends after the hint.
    const auto all = {mounts::eagle, mounts::strider, mounts::drakeling};
    const auto next = std::ranges::find_if_not(
        all, [&](std::string_view key) { return mounts::owns_mount(hunter().mounts, key); });
    if (next == all.end()) return;
    const MountProfile& offered = *mounts::profile(*next);
    const Mount mount = Mount::of({.key = std::string(*next)});
    card.add<TextureRect>(portrait_of(mount), TextureRect::Fit::whole).tint(mount.tint).tall();
    // A price of 0 marks a mount that isn't sold for gold. Its name then stands without a price,
    // and the drakeling's status is added below.
    const bool sold = offered.gold > 0;
    card.add<Label>(sold ? t("cp_mount_offer", pick(offered.name), offered.gold) : pick(offered.name))
        .align_text(Align::center)
        .color(gold);
    card.add<Label>(mount_facts(offered.kind, offered.speed_mult)).align_text(Align::center).color(lumen);
    if (!sold) card.add<Label>(drakeling_status(hunter())).wrapped().align_text(Align::center).color(dim);
    add_savings(card, hunter().gold, offered.gold);
    if (mounts::can_buy_mount(hunter(), *next))  // its offer is below a long bag
        card.add<Button>(t("hv_stable_master"))
            .named("ToStables")
            .min_size(0, 20)
            .on_press([this, key = *next] { refresh({std::string(key)}); });
}

// --- actions ---

void Quartermaster::sell(std::int64_t uid, std::int64_t offered) {
    // A reference, so after the sale it shows what is left in the bag.
    const std::vector<ItemRecord>& bag = hunter().items.inventory;
    const auto item = std::ranges::find(bag, uid, &ItemRecord::uid);
    // The item is already gone, so the page is only rebuilt, without any news.
    if (item == bag.end()) return refresh();
    // A button that offered 40 for a stack now worth 35 sells nothing, and the player sees the new
    // price first.
    if (stack_price(*item) != offered) return refuse();
    const auto place = static_cast<std::size_t>(item - bag.begin());
    // Copied before the sale, because the news needs the item's caption and price after it has
    // left the bag.
    const ItemRecord sold = *item;
    if (!deeds::sell_item(host.session, uid)) return;
    tell_of_trade([sold] { return t("hv_sold_one", item_caption(sold), stack_price(sold)); });
    // Goes to the item that moved into the gap, or to the last one if there is none. From a bag of
    // three, selling place 2 leaves two items, and min(2, 1) leads to place 1; selling place 0
    // stays at 0.
    refresh({bag.empty() ? "CloseService" : row_name(bag[std::min(place, bag.size() - 1)])});
}

// Rarities below legendary are sold at once. From legendary upwards, `offer_bulk_sale` comes
// first, and the sale happens only in its callback, with the quote it passes on.
void Quartermaster::offer(const RarityQuote& all) {
    if (items::rarity_rank(all.rarity) < items::legendary_rank) return sell_all(all);
    offer_bulk_sale(*this, {all}, [this](const RarityQuote& agreed) { sell_all(agreed); });
}

// The deed gets the quote along with the rarity, and a false result leads to `refuse`. Either way
// the page is then rebuilt and goes to the first item, or to the close button if the bag is empty.
void Quartermaster::sell_all(const RarityQuote& all) {
    if (deeds::sell_bag_rarity(host.session, all.rarity, all.quote))
        tell_of_trade([quote = all.quote] { return t("hv_sold_n", quote.count, quote.gold); });
    else
        refuse();
    const std::vector<ItemRecord>& bag = hunter().items.inventory;
    refresh({bag.empty() ? "CloseService" : row_name(bag.front())});
}

// The offer has changed since the player saw it.
void Quartermaster::refuse() {
    // Set before `refresh`, because the label for the news is filled while the page is built.
    host.market_news = [] { return std::string(t("bulk_sale_changed")); };
    refresh();
}

// The news keeps only the view and is called again on later builds, so `mount` must point to text
// that outlives this call, as a constant does.
void Quartermaster::welcome(std::string_view mount) {
    tell_of_trade([mount] {
        return mount == mounts::drakeling ? std::string(t("msg_mount_bonded"))
                                          : t("hv_mount_bought", pick(mounts::profile(mount)->name));
    });
    // Drops the chosen piece, so that the card can turn to the next mount. The list goes back to
    // the top, since the stables are at its end.
    inspected_ = -1;
    find<Scroll>("ServiceRows")->scroll_to(0);
    refresh({"CloseService"});
}

// Must come before `refresh`, or the rebuilt page would still show the previous news.
void Quartermaster::tell_of_trade(std::function<std::string()> news) {
    host.market_news = std::move(news);
    host.play_ui(Sfx::pickup, -12);
}

}

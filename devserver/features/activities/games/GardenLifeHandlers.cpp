// The garden. A page whose cells are all open begins anew. Some cells are always opened by other players first.
#include "devserver/features/activities/ActivityHandlers.h"
#include "engine/core/Random.h"

namespace {

// Keeps pages of cells for each player, opens cells for points, and sells offers in a shop with
// reminders. Requests reach a page through PageOfGarden, which plants a new box when no closed
// cell is left, and both ways of opening end in OpenCells, which takes the price, marks the cells
// and gives what they hold. TellGarden then builds the reply, and may itself replant the page that
// was just emptied. The count of opened cells, the pages, the purchases and the reminders lie in
// the activity's state, while the rules come from the kingdom. HasGardenOffer joins the two
// halves: opening cells can make a marked offer payable.
constexpr int32_t gardenId = 57236;

// The const reference keeps callers from changing the rules, which belong to the kingdom and not
// to one activity state.
const DevValue& RulesOfGarden(DevPlayer& player) { return std::as_const(player.Kingdom())["gardenLife"]; }

DevRewards PriceInGarden(const DevValue& offer) {
    DevRewards price;
    for (const DevValue& need : offer["need"]) price.push_back(DevReward::Goods(need["id"].Int(), need["num"].Int()));
    return price;
}

DevValue PlantGarden(DevPlayer& player) {
    constexpr int32_t colours = 3;
    DevValue rules = RulesOfGarden(player), box = DevValue::List();
    // The end of the range is excluded, so the main prize falls on an index from 0 to count - 1.
    const int32_t count = rules["cells"].Int(), mainPrize = Random::Range(0, count);
    for (int32_t i = 0; i < count; ++i) {
        const DevValue reward = i == mainPrize ? rules["big"] : OneOf(rules["pool"]);
        // Colours repeat by index: cell 4 gets 1 + 4 % 3 = 2. The main prize stays closed even if
        // "others" lists its index, so a new box with at least one cell has something to open, and
        // PageOfGarden doesn't replant it on the next call.
        box.Add({{"i", i},
                 {"c", 1 + i % colours},
                 {"open", i != mainPrize && rules["others"].Contains(i)},
                 {"self", false},
                 {"is_big", i == mainPrize},
                 {"ra", DevValue::List({reward})}});
    }
    return box;
}

bool IsClosed(const DevValue& cell) { return !cell["open"].Bool(); }

DevValue& PageOfGarden(DevPlayer& player, int32_t number) {
    const int32_t pages = RulesOfGarden(player)["pages"].Int();
    // A page number outside the range leads to the nearest page. The rules must give at least one
    // page, as std::clamp needs its lower bound not to exceed the upper one.
    DevValue& page = ActivityState(player, gardenId)["pages"].Ensure("page", std::clamp(number, 1, pages));
    // This also holds for an empty box, so a page without cells is planted here too. "round" grows
    // with each planting, which lets OpenCell recognise a request that was meant for the previous
    // box.
    if (std::ranges::none_of(page["box"], IsClosed)) {
        page["round"] += 1;
        page["box"] = PlantGarden(player);
    }
    return page;
}

// The contents of closed cells aren't sent.
DevValue TellGarden(DevPlayer& player, int32_t pageNumber) {
    const DevValue& rules = RulesOfGarden(player);
    // The page is no reference here, because the loop below strips closed cells and that must not
    // reach the stored page: OpenCells still needs their "ra". "is_big" is set to false for the
    // same reply, or it would give away where the main prize lies.
    DevValue page = PageOfGarden(player, pageNumber), rewards = rules["pool"];
    for (DevValue& cell : page["box"])
        if (IsClosed(cell)) cell.Merge({{"is_big", false}}).Remove("ra");
    rewards.Add(rules["big"]);
    return {{"open", ActivityState(player, gardenId)["opened"]},
            {"total", rules["total"]},
            {"o_r", rules["one"]},
            {"t_r", rules["ten"]},
            {"t_id", rules["pages"]},
            {"round", page["round"]},
            {"box", page["box"]},
            {"reward", rewards},
            {"e_i", "211347|211348"},  // the items that the shop takes
            {"ext_i", rules["big"]["value"]["id"]},
            {"point", static_cast<int32_t>(player.Count(EnumRewardType::R_PrerechargePoints))}};
}

// Whether he can pay for an offer of which he wants to be reminded.
bool HasGardenOffer(DevPlayer& player) {
    const DevValue& state = ActivityRecord(player, gardenId);
    // An offer counts if he marked it, hasn't used up its limit and has the whole price now.
    return std::ranges::any_of(RulesOfGarden(player)["offers"], [&](const DevValue& offer) {
        return state["tips"].Contains(offer["id"]) && TimesUsed(state["bought"], offer["id"]) < offer["limit"].Int() &&
               player.Has(PriceInGarden(offer));
    });
}

// The pointers lead into the stored box, so they must be used before TellGarden, which can replace
// that box. With a total of 100 and 95 opened, five more cells pass and six are refused.
DevValue OpenCells(DevPlayer& player, const SFSObject& body, const std::vector<DevValue*>& cells, int32_t price) {
    DevValue& opened = ActivityState(player, gardenId)["opened"];
    const auto count = static_cast<int32_t>(cells.size());
    if (cells.empty() || opened.Int() + count > RulesOfGarden(player)["total"].Int())
        throw DevError("garden_life_full");
    // He pays before a cell is marked, so an exception from the payment leaves the cells closed
    // and the count as it was.
    player.Take({{EnumRewardType::R_PrerechargePoints, price}});
    DevValue found = DevValue::List();
    for (DevValue* cell : cells) {
        cell->Merge({{"open", true}, {"self", true}});
        found.Add((*cell)["ra"].At(0));
    }
    opened += count;
    const DevValue rewards = player.Give(FromRecords(found));
    // Checked after the rewards are given, since they may be just what a marked offer needs.
    if (HasGardenOffer(player)) player.Push("push.garden.life.have.ra", DevValue::Object());
    return TellGarden(player, body.GetInt("page")).With({{"state", 1}, {"ra", rewards}});
}

DevValue OpenCell(DevPlayer& player, const SFSObject& body) {
    DevValue& page = PageOfGarden(player, body.GetInt("page"));
    // The index counts within the box of the page. Both the cell and the round must still match
    // what the client saw; otherwise he gets the current page with state 2 and pays nothing.
    DevValue& cell = page["box"].At(body.GetInt("index"));
    if (!IsClosed(cell) || page["round"].Int() != body.GetInt("round"))
        return TellGarden(player, body.GetInt("page")).With({{"state", 2}});  // somebody was first
    return OpenCells(player, body, {&cell}, RulesOfGarden(player)["one"].Int());
}

// Opens one cell or ten. If fewer than ten are left, he pays for them one by one, but never more than for ten.
DevValue OpenAtRandom(DevPlayer& player, const SFSObject& body) {
    const DevValue& rules = RulesOfGarden(player);
    const int32_t cellsLeft = rules["total"].Int() - ActivityState(player, gardenId)["opened"].Int();
    const size_t wanted = body.GetInt("times") == 1 ? 1 : 10;
    // The lower bound of 0 matters because a negative number would become a huge size_t. When no
    // cells are left, the list below shrinks to nothing and OpenCells refuses it.
    const size_t times = std::min<size_t>(std::max(cellsLeft, 0), wanted);
    std::vector<DevValue*> closed;
    for (DevValue& cell : PageOfGarden(player, body.GetInt("page"))["box"])
        if (IsClosed(cell)) closed.push_back(&cell);
    // Shuffling the closed cells and keeping the first ones picks at random without choosing a
    // cell twice.
    Random::Shuffle(closed);
    if (closed.size() > times) closed.resize(times);
    const auto count = static_cast<int32_t>(closed.size());
    // If one costs 100 and ten cost 900, eight cells cost 800, and nine or ten cost 900. The count
    // is what was really found, so a page with three closed cells costs 300.
    const int32_t price = std::min(count * rules["one"].Int(), rules["ten"].Int());
    return OpenCells(player, body, closed, price).With({{"times", count}, {"use_p", price}});
}

// ---- the shop ----

DevValue TellGardenShop(DevPlayer& player, const SFSObject& = {}) {
    const DevValue& state = ActivityState(player, gardenId);
    DevValue goods = RulesOfGarden(player)["offers"];
    for (DevValue& offer : goods)
        offer.Merge({{"tips", state["tips"].Contains(offer["id"])},
                     {"re", offer["limit"].Int() - TimesUsed(state["bought"], offer["id"])}});
    return {{"goods", goods}};
}

DevValue RemindOfGarden(DevPlayer& player, const SFSObject& body) {
    const DevValue id = body.EnsureGetUtfString("id");
    DevValue& tips = ActivityState(player, gardenId)["tips"];
    // Removing the id first keeps it from being listed twice when he asks for the same reminder
    // again.
    tips.RemoveItem(id);
    if (body.EnsureGetBool("tip")) tips.Add(id);
    return DevValue::Object();
}

DevValue BuyInGarden(DevPlayer& player, const SFSObject& body) {
    DevValue offers = RulesOfGarden(player)["offers"], itemsLeft = DevValue::List();
    const DevValue& offer = offers.Get("id", body.EnsureGetUtfString("id"));
    // The reference leads to the stored count, which the increment below changes. A limit of 0
    // means that the offer can't be bought, unlike on the dice board, where 0 sets no limit.
    DevValue& bought = ActivityState(player, gardenId)["bought"].Ensure("id", offer["id"])["count"];
    if (bought.Int() >= offer["limit"].Int()) throw DevError(soldOutForNow);
    const DevRewards price = PriceInGarden(offer);
    player.Take(price);
    bought += 1;
    for (const DevReward& cost : price)
        itemsLeft.Add({{"id", std::to_string(cost.Id)}, {"num", player.Item(cost.Id)["count"].Int()}});
    const DevValue rewards = player.Give(FromRecords(DevValue::List({offer["reward"]})));
    // Built after the purchase, so the remaining number of each offer and the red dot already take
    // it into account.
    return TellGardenShop(player).With({{"item", itemsLeft}, {"ra", rewards}, {"bulb", HasGardenOffer(player)}});
}

}  // namespace

void AddGardenLifeHandlers(DevServer& server) {
    server.Handle("garden.life.panel",
                  [](DevPlayer& player, const SFSObject& body) { return TellGarden(player, body.GetInt("page")); });
    server.Handle("garden.life.index.open", OpenCell);
    server.Handle("garden.life.random.open", OpenAtRandom);
    server.Handle("garden.life.shop.panel", TellGardenShop);
    server.Handle("garden.life.shop.tips", RemindOfGarden);
    server.Handle("garden.life.shop.buy", BuyInGarden);
    OnActivityLogin(server, gardenId,
                    [](DevPlayer& player, DevValue& element, DevValue&) { element["bulb"] = HasGardenOffer(player); });
}

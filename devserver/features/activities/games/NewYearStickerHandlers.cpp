// The stickers of the new year. A pattern takes one of each of its stickers, the book's reward one of all. Packs of
// stickers and coins come from monsters and from training.
#include "devserver/features/activities/games/NewYearStickerHandlers.h"

#include "config/general/EventTables.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevMarkets.h"
#include "devserver/features/activities/DevTasks.h"
#include "engine/core/Random.h"

namespace {

constexpr int32_t stickersId = 57231, stickerPack = 211384, stickerCoin = 211293;

const DevValue& RulesOfStickers(DevPlayer& player) { return std::as_const(player.Kingdom())["newYearStickers"]; }

// Returns how many he has then; with 0 it only counts them.
int32_t ChangeSticker(DevPlayer& player, int32_t sticker, int32_t change) {
    DevValue& count = ActivityState(player, stickersId)["stickers"].Ensure("item_id", sticker)["item_count"];
    if (count.Int() + change < 0) throw DevError("new_year_sticker_recipe_inactive");
    count += change;
    return count.Int();
}

std::vector<int32_t> AllStickers(DevPlayer&) {
    std::vector<int32_t> stickers;
    for (const StickerConfigLine& row : StickerConfig::DataList()) stickers.push_back(row.Id);
    return stickers;
}

DevValue GiveSticker(DevPlayer& player, const DevReward& reward) {
    ChangeSticker(player, reward.Id, static_cast<int32_t>(reward.Count));
    return {{"value", {{"itemId", reward.Id}, {"rewardAdd", reward.Count}}}};
}

// ---- the book ----

int32_t PatternsLeft(DevPlayer& player, const DevValue& pattern) {
    return pattern["times"].Int() - TimesUsed(ActivityState(player, stickersId)["redeemed"], pattern["id"]);
}

DevValue TellBook(DevPlayer& player, const SFSObject& body = {}) {
    const DevValue &rules = RulesOfStickers(player), &state = ActivityState(player, stickersId);
    DevValue counts = DevValue::List(), open = DevValue::List(), config = DevValue::List();
    for (const DevValue& pattern : rules["patterns"]) {
        counts.Add({{"id", pattern["id"]}, {"rc", PatternsLeft(player, pattern)}});
        if (state["found"].Contains(pattern["id"])) open.Add(pattern.Only({"id", "rewards"}));
    }
    DevValue book = {{"stickers", state["stickers"]},
                     {"recipe_num", counts},
                     {"open_recipe", open},
                     {"frc", rules["final"].Int() - state["final"].Int()},
                     {"final_rewards", rules["finalRewards"]},
                     {"erc", rules["packs"]},
                     {"msrc", rules["coins"]},
                     {"msp", rules["perHundred"]}};
    if (!body.EnsureGetBool("includeConfig")) return book;
    for (const RecipeConfigLine& row : RecipeConfig::DataList())
        config.Add({{"id", row.Id}, {"f", std::string(row.Formula)}, {"al", std::string(row.Active_Logo)}});
    return book.With({{"recipe_config", config}});
}

// Spends all of them, or refuses the command.
void SpendStickersAt(DevPlayer& player, const std::vector<int32_t>& places) {
    std::vector<int32_t> stickers;
    for (const int32_t place : places) {
        const auto row = std::ranges::find(StickerConfig::DataList(), place, &StickerConfigLine::Pos);
        if (row == StickerConfig::DataList().end()) throw DevError("new_year_sticker_recipe_inactive");
        const int32_t owned = ChangeSticker(player, row->Id, 0);
        if (owned < 1) throw DevError("new_year_sticker_recipe_inactive");
        stickers.push_back(row->Id);
    }
    for (const int32_t sticker : stickers) ChangeSticker(player, sticker, -1);
}

bool CanRedeemStickers(DevPlayer& player) {
    const DevValue& rules = RulesOfStickers(player);
    const auto isOwned = [&](int32_t sticker) { return ChangeSticker(player, sticker, 0) > 0; };
    if (ActivityState(player, stickersId)["final"].Int() < rules["final"].Int() &&
        std::ranges::all_of(AllStickers(player), isOwned))
        return true;
    const auto owns = [&](int32_t place) {
        const auto row = std::ranges::find(StickerConfig::DataList(), place, &StickerConfigLine::Pos);
        return row != StickerConfig::DataList().end() && isOwned(row->Id);
    };
    return std::ranges::any_of(rules["patterns"], [&](const DevValue& pattern) {
        const auto row = RecipeConfig::GetDataById(pattern["id"].Int());
        return row && PatternsLeft(player, pattern) > 0 && std::ranges::all_of(row->RecipeFormula(), owns);
    });
}

constexpr const char* isRedeemed = "166131";  // "You have redeemed this as often as you can."

// The whole page of stickers. Returns its rewards.
const DevValue& RedeemPage(DevPlayer& player) {
    const DevValue& rules = RulesOfStickers(player);
    DevValue& timesRedeemed = ActivityState(player, stickersId)["final"];
    if (timesRedeemed.Int() >= rules["final"].Int()) throw DevError(isRedeemed);
    std::vector<int32_t> places;
    for (const StickerConfigLine& row : StickerConfig::DataList()) places.push_back(row.Pos);
    SpendStickersAt(player, places);
    timesRedeemed += 1;
    return rules["finalRewards"];
}

const DevValue& RedeemPattern(DevPlayer& player, int32_t id) {
    const DevValue* pattern = RulesOfStickers(player)["patterns"].Find("id", id);
    const auto row = RecipeConfig::GetDataById(id);
    if (!pattern || !row || PatternsLeft(player, *pattern) < 1) throw DevError(isRedeemed);
    SpendStickersAt(player, row->RecipeFormula());
    DevValue& state = ActivityState(player, stickersId);
    state["redeemed"].Ensure("id", id)["count"] += 1;
    if (!state["found"].Contains(id)) state["found"].Add(id);
    return (*pattern)["rewards"];
}

DevValue RedeemStickers(DevPlayer& player, const SFSObject& body) {
    const DevValue& rewards =
        body.EnsureGetBool("final") ? RedeemPage(player) : RedeemPattern(player, body.EnsureGetUtfStringAsInt("id", 0));
    return {{"rewards", player.Give(FromRecords(rewards))}, {"refresh", TellBook(player)}};
}

// ---- the store: each of its goods costs "n_c" coins, and was bought "b_c" of "l_c" times ----

DevValue TellStickerStore(DevPlayer& player, const SFSObject&) {
    return {{"c_s", ActivityState(player, stickersId)["store"]}};
}

DevValue BuyInStickerStore(DevPlayer& player, const SFSObject& body) {
    DevValue& store = ActivityState(player, stickersId)["store"];
    DevValue& goods = store.Get("id", body.EnsureGetUtfString("id"));
    const int32_t count = body.EnsureGetInt("c"), limit = goods["l_c"].Int();
    if (count < 1 || (limit > 0 && count > limit - goods["b_c"].Int())) throw DevError(soldOutForNow);
    player.Take({DevReward::Goods(stickerCoin, int64_t{goods["n_c"].Int()} * count)});
    goods["b_c"] += count;
    const DevRewards bought = Multiplied(FromRecords(DevValue::List({goods["r"]})), count);
    return {{"item", player.ItemLeft(stickerCoin)}, {"rwd", player.Give(bought)}, {"s", store}};
}

// ---- sources of packs ----

void EarnFromDeed(DevPlayer& player, const DevValue& deed) {
    if (!IsActivityRunning(player, stickersId)) return;
    const DevValue& rules = RulesOfStickers(player);
    DevValue& today = DevTasks::Today(player, ActivityState(player, stickersId));
    const auto earn = [&](const char* counter, int32_t maxToday, int32_t item, int64_t count) {
        count = std::min<int64_t>(count, maxToday - today[counter].Int());
        if (count <= 0) return;
        today[counter] += count;
        player.Give({DevReward::Goods(item, count)});
        player.PushItem(item, /*flash=*/true);
    };
    if (deed["kind"].Text() == "monster") earn("packs", rules["packs"].Int(), stickerPack, deed["count"].Long());
    if (deed["kind"].Text() == "train") {
        constexpr int64_t hundred = 100;
        const int64_t before = today["trained"].Long(), after = before + deed["count"].Long();
        today["trained"] = after;
        earn("coins", rules["coins"].Int(), stickerCoin,
             (after / hundred - before / hundred) * rules["perHundred"].Int());
    }
}

DevMarket::Query StickerQuery(const SFSObject& body) {
    return {.Page = body.EnsureGetInt("page"),
            .Thing = body.EnsureGetUtfStringAsInt("item_id", 0),
            .ByPrice = body.EnsureGetBool("sort"),
            .OfAllies = body.EnsureGetBool("al")};
}

DevValue OpenStickerPacks(DevPlayer& player, int32_t count) {
    const std::vector<int32_t> stickers = AllStickers(player);
    DevRewards found;
    for (int32_t i = 0; i < count; ++i)
        found.push_back({EnumRewardType::R_NewYearSticker, 1,
                         stickers.at(Random::Range(0, static_cast<int32_t>(stickers.size())))});
    return {{"reward", player.Give(found)}};
}

}  // namespace

std::function<DevValue()> OpeningOfStickerPacks(DevPlayer& player, int32_t count) {
    RunningActivity(player, stickersId);
    return [&player, count] { return OpenStickerPacks(player, count); };
}

void AddNewYearStickerHandlers(DevServer& server) {
    server.Handle("new.year.stickers.book.info", TellBook);
    server.Handle("new.year.stickers.recipe.reward", RedeemStickers);
    server.Handle("new.year.stickers.store.panel.get", TellStickerStore);
    server.Handle("new.year.stickers.store.buy", BuyInStickerStore);
    server.OnGive(EnumRewardType::R_NewYearSticker, GiveSticker);
    server.On("counted", EarnFromDeed);
    DevMarket::Add(server, {.ActivityId = stickersId,
                            .Key = "stickerMarket",
                            .Info = "new.year.stickers.exchange.info",
                            .Buy = "new.year.stickers.buy.goods",
                            .ShelvesOn = "new.year.stickers.shelves.on",
                            .ShelvesOff = "new.year.stickers.shelves.off",
                            .Unlock = "new.year.stickers.shelves.unlock",
                            .SoldMail = "mail_sticker_desc_christmas2020",  // "{0} has bought your sticker for {1}..."
                            .ReadQuery = StickerQuery,
                            .Things = AllStickers,
                            .Change = ChangeSticker});
    OnActivityLogin(server, stickersId, [](DevPlayer& player, DevValue& element, DevValue&) {
        element["bulb"] = CanRedeemStickers(player);
    });
}

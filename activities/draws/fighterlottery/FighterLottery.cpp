/*
 * Keeps the models of the machines as the last panel reply gave them, and carries out draws on
 * them. A draw doesn't load the panel again: the client counts the draws itself, books the
 * rewards, updates the item that was paid with and then refreshes the notification. The callback
 * comes last, so the page finds all of this up to date.
 */
#include "activities/draws/fighterlottery/FighterLottery.h"

#include "activities/draws/fighterlottery/FighterLotteryView.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/text/Parse.h"
#include "foundation/utils/extensions/FirstPairs.h"

namespace FighterLottery {

ACTIVITY_MAKER(FighterLottery, FighterLotteryView)

// "1;1|10;9": the draws and their price in items, for each of the two kinds. A kind that isn't a pair of numbers means
// one draw for one item; without a second kind, neither is offered.
void FighterLotteryModel::ParseFrom(const SFSObject& data) {
    data.Read("id", LotteryId).Read("h_c", CurrentLotteryTimes).Read("m_c", TargetLotteryTimes);
    const int32_t itemId = data.EnsureGetInt("c_i");
    const std::string drawsAndPrices = data.EnsureGetUtfString("c_n");
    const std::vector<std::string_view> kinds = Split(drawsAndPrices, '|');
    // With fewer than two kinds the loop never runs, and both keep their defaults without an item,
    // by which the page hides their buttons. Kinds after the second are ignored.
    for (size_t i = 0; i < KindCount && kinds.size() >= KindCount; ++i) {
        const auto numbers = ParseFirstPairs(kinds[i]);
        // "1;1|10;9" gives one draw for 1 item and ten draws for 9; in "x|10;9" the first kind
        // falls back to one draw for one item.
        const auto [times, cost] = numbers.empty() ? std::pair(1, 1) : numbers.front();
        Kinds[i] = {.LotteryTimes = times,
                    .Price = {.ItemId = itemId,
                              .Count = cost,
                              .Packs = PackOffers::Those(EnumIAPItemType::ActivityItem, std::vector{itemId}),
                              .IsNeverWithheld = true}};
    }
    DisplayRwds = RewardItemFactory::Parse2RewardList(data.GetSFSArray("d_r"));
    RwdPool = RewardItemFactory::Parse2RewardList(data.GetSFSArray("p_r"));
    BigRwd = RewardItemFactory::Parse2RewardList(data.GetSFSArray("m_r"));
}

std::string FighterLotteryModel::GetConfirmTip(int32_t times) const {
    // KindOf answers with the second kind for any number that isn't the first kind's, so times
    // should come from one of the two.
    const ItemPrice& price = KindOf(times).Price;
    const Ptr<ItemInfo> item = price.Item();
    return Lang::GetString("toy_arcade_16", price.Count, item ? item->Name() : "");  // "Draw for {0} {1}{0:|s}?"
}

void FighterLotteryModel::CountDraws(int32_t times) {
    CurrentLotteryTimes += times;
    // What goes beyond the target counts towards the next big reward: 15 of 20 and ten more draws
    // give 25, which leaves 5. One subtraction is enough as long as a draw adds no more than the
    // target. With a target of 0 it takes away nothing.
    if (CurrentLotteryTimes >= TargetLotteryTimes) CurrentLotteryTimes -= TargetLotteryTimes;
}

// ---- requests ----

void FighterLottery::GetViewData(Callback<> callback) {
    const auto onData = [this, callback](const SFSObject& reply) {
        // The models are replaced as a whole, so a machine is found again by its id through
        // GetModelById, not by an earlier model.
        Models.clear();
        reply.Take("b", Models);
        RefreshRedPoint();
        callback();
    };
    Request("arcade.hegemony.panel").Loading().Send({this, onData});
}

void FighterLottery::Lottery(const std::string& id, int32_t times, Callback<ItemPresenterInfoList> callback) {
    const auto onDrawn = [=, this](const SFSObject& reply) {
        // The machine may be gone from the list by now; the rewards are booked all the same.
        if (const Ptr<FighterLotteryModel> model = GetModelById(id)) model->CountDraws(times);
        const ItemPresenterInfoList rewards = Systems().Item()->GetRewardController().HandleMyRewardSFSAry(
            reply.GetSFSArray("ra"), EnumRewardAlertType::None);
        // Has to come before RefreshRedPoint, which would otherwise judge by the number of items
        // held before the draw was paid.
        if (const SFSObject paid = reply.GetSFSObject("item_info")) Bag().UpdateItemInfo(paid);
        RefreshRedPoint();
        callback(rewards);
    };
    Request("arcade.hegemony.random").PutUtfString("id", id).PutInt("r", times).Waiting().Send({this, onDrawn});
}

Ptr<FighterLotteryModel> FighterLottery::GetModelById(const std::string& id) const {
    const auto found = std::ranges::find(Models, id, &FighterLotteryModel::LotteryId);
    return found == Models.end() ? nullptr : found->Raw();
}

void FighterLottery::RefreshRedPoint() {
    // The item is checked first, so a kind that isn't offered, whose price has no item, doesn't
    // count as affordable. One affordable kind on one machine is enough for the notification.
    const auto canDraw = [](const FighterLotteryModel::Kind& kind) { return kind.Price.Item() && kind.Price.IsHeld(); };
    BoolNotify().SetValue(std::ranges::any_of(
        Models, [&](const Ref<FighterLotteryModel>& model) { return std::ranges::any_of(model->Kinds, canDraw); }));
}

std::string FighterLottery::GetTipStr() { return Lang::GetString("toy_arcade_2"); }  // "Each machine has prizes of..."

}  // namespace FighterLottery

/*
 * Keeps the state of a draw event and talks to the server about it. A panel request fills
 * ViewModel with the reward pool, the achievements and the two draws; a draw spends its price,
 * hands out the rewards and then requests the panel again. Choosing and claiming a reward instead
 * patch the loaded achievement in place and announce it through a subject, so the list can redraw
 * without another panel request. The red dot is worked out from the same ViewModel and the
 * player's holdings.
 */
#include "activities/draws/luckytreasure/ActivityLuckyTreasure.h"

#include "activities/draws/luckytreasure/ActivityLuckyTreasureView.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/core/Sort.h"
#include "engine/text/Parse.h"

namespace LuckyTreasure {

ACTIVITY_MAKER(ActivityLuckyTreasure, ActivityLuckyTreasureView)

// ---- models ----

void LuckyTreasureAchivementSelectRwdModel::ParseFrom(const SFSObject& data) {
    data.Read("t_id", Id).Read("picked", IsSelect);
    Rwd = RewardItemFactory::CreateItemInfoByItemSFSObj(data.GetSFSObject("value"), /*isMyGotReward=*/false);
}

void LuckyTreasureAchivementModel::ParseFrom(const SFSObject& data) {
    data.Read("id", Id).Read("progress", Progress).Read("accomplish", Target).Read("reward_status", Status);
    data.Take("ra", SelectPool);
    Rwd = RewardItemFactory::Parse2RewardList(data.GetSFSArray("reward"));
}

Ref<ItemPresenterInfo> LuckyTreasureAchivementModel::GetSelectedRwd() const {
    const auto chosen = std::ranges::find_if(SelectPool, [](const auto& each) { return each->IsSelect; });
    return chosen == SelectPool.end() ? nullptr : (*chosen)->Rwd;
}

namespace {

// The cost is an item and its number: "211345;1".
void ReadDraw(const SFSObject& data, LuckyTreasureDraw& draw) {
    draw.Id = data.EnsureGetInt("id");
    const auto cost = ParsePairs(data.EnsureGetUtfString("cost"));
    // For "211345;1" the item is 211345 and the count 1. With no pair or several, the price keeps
    // what it had.
    if (cost.size() == 1) std::tie(draw.Price.ItemId, draw.Price.Count) = cost.front();
}

}  // namespace

void LuckyTreasureViewModel::ParseFrom(const SFSObject& data) {
    RwdPool = RewardItemFactory::Parse2RewardList(data.GetSFSArray("ra"));
    data.Take("achievements", Achivements);
    SortAchivement();
    const std::vector<SFSObject> draws = data.GetSFSArray("randoms").Objects();
    // With fewer than two draws, Once and Ten keep their former values, though the pool and the
    // achievements have already been read.
    if (draws.size() < 2) return;
    ReadDraw(draws[0], Once);
    ReadDraw(draws[1], Ten);
}

void LuckyTreasureViewModel::SortAchivement() {
    // Status compares first, then the target: (CanReceive, 50) comes before (Running, 10), and
    // that before (Received, 5).
    SortByKey(Achivements, [](const auto& each) { return std::pair(each->Status, each->Target); });
}

Ptr<LuckyTreasureAchivementModel> LuckyTreasureViewModel::Find(const std::string& achivementId) const {
    const auto found = std::ranges::find(Achivements, achivementId, &LuckyTreasureAchivementModel::Id);
    return found == Achivements.end() ? nullptr : found->Raw();
}

// ---- requests ----

void ActivityLuckyTreasure::GetViewData(Callback<> callback) {
    const auto onData = [this, callback](const SFSObject& reply) {
        // Parsed first, since the red dot and the page's callback both read ViewModel.
        ViewModel.ParseFrom(reply);
        RefreshRedPoint();
        callback();
    };
    Request("luck.treasure.panel").Loading().Send({this, onData});
}

void ActivityLuckyTreasure::Lottery(const LuckyTreasureDraw& draw, Callback<> callback) {
    // The price is copied, because draw is a reference that may be gone when the reply arrives.
    const auto onDrawn = [this, price = draw.Price, callback](const SFSObject& reply) {
        Bag().ConsumeManyItem(price.ItemId, price.Count);
        Systems().Item()->GetRewardController().HandleMyRewardSFSAry(reply.GetSFSArray("ra"),
                                                                     EnumRewardAlertType::ShowRewardList);
        RefreshRedPoint();
        GetViewData(callback);  // the achievements follow the draws
    };
    Request("luck.treasure.random").PutInt("id", draw.Id).Waiting().Send({this, onDrawn});
}

void ActivityLuckyTreasure::SelectRwd(const std::string& achivementId, int32_t rwdId, Callback<> callback) {
    // The captures copy the id string, which the caller only lends by reference.
    const auto onSelected = [=, this] {
        if (const Ptr<LuckyTreasureAchivementModel> achivement = ViewModel.Find(achivementId)) {
            // One pass sets the new choice and clears the former one, so the former one needs no
            // separate reset.
            for (const auto& each : achivement->SelectPool) each->IsSelect = each->Id == rwdId;
            RefreshLuckyTreasureAchivementList.OnNext();
        }
        callback();
    };
    Request("luck.treasure.select")
        .PutUtfString("id", achivementId)
        .PutInt("t_id", rwdId)
        .Waiting()
        .Send({this, onSelected});
}

void ActivityLuckyTreasure::GetAchivementRwd(const std::string& achivementId) {
    const auto onClaimed = [=, this] {
        if (const Ptr<LuckyTreasureAchivementModel> achivement = ViewModel.Find(achivementId))
            achivement->Status = LuckyTreasureAchivementModel::Received;
        // Sorted after the status is set, so the claimed achievement moves to the last group
        // before the list redraws.
        ViewModel.SortAchivement();
        RefreshRedPoint();
        RefreshLuckyTreasureAchivementList.OnNext();
    };
    Request("luck.treasure.take.achievement")
        .PutUtfString("id", achivementId)
        .Waiting()
        .Send(Rewarding("ra", {this, onClaimed}, EnumRewardAlertType::ShowRewardList));
}

// ---- the red dot ----

bool ActivityLuckyTreasure::CanLottery() const { return ViewModel.Once.Price.IsHeld() && ViewModel.Ten.Price.IsHeld(); }

bool ActivityLuckyTreasure::CanReceiveAchivement() const {
    return std::ranges::count(ViewModel.Achivements, LuckyTreasureAchivementModel::CanReceive,
                              &LuckyTreasureAchivementModel::Status) > 0;
}

// CanLottery asks for the price of both draws, so holding enough for the cheaper one doesn't light
// the dot by itself.
void ActivityLuckyTreasure::RefreshRedPoint() { BoolNotify().SetValue(CanLottery() || CanReceiveAchivement()); }

// The pack may contain maps. Before the first reply, it isn't known what a draw costs.
void ActivityLuckyTreasure::HandlePurchase(GoldExchangeItem&, const SFSObject&) {
    if (!ViewModel.RwdPool.empty()) RefreshRedPoint();
}

// "Each map leads to a treasure. The more often you search, the more..."
std::string ActivityLuckyTreasure::GetTipStr() { return Lang::GetString("luckytreasure02"); }

}  // namespace LuckyTreasure

/*
 * Turns the server's replies about the arena into the state that its pages read. The requests and
 * the login's reply all go through OnData, which fills the one Provider and books rewards and
 * coins. Callers' callbacks come after that, so they can read the Provider at once. What a reply
 * leaves out keeps its earlier value, so the replies for store, players and alliances complete
 * each other.
 */
#include "activities/battles/sandarena/SandArenaActivity.h"

#include "activities/battles/sandarena/SandArenaMainView.h"
#include "app/KelSystemManager.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/control/BaseLevelReactiveCtrl.h"
#include "city/items/ItemSystem.h"
#include "city/resources/ResourceModel.h"
#include "config/types/BuildingType.h"
#include "player/config/UnlockDataProvider.h"

namespace SandArena {

ACTIVITY_MAKER(SandArenaActivity, SandArenaMainView)

// ---- what the server tells ----

void SandArenaDataCom::ParseFrom(const SFSObject& data) {
    ScheduleType = EnumActivitySchedule::ServerWithoutSchedule;
    DefaultActivityInfo::ParseFrom(data);
    // Must stand before the season's "et" overwrites EndTime. With an event that ends at second
    // 2000 and a season that ends at 1000, CloseTime becomes 2000 and EndTime 1000. Without
    // "endTime" the former CloseTime stays.
    if (data.ContainsKey("endTime")) CloseTime = EndTime;
    // The season's times take the place of the event's.
    data.TakeSeconds("rt", StartTime).TakeSeconds("et", EndTime);
    data.Take("dc", DailyCoin).Take("p", Percent);
}

void SandArenaExchangeModel::ParseFrom(const SFSObject& data) {
    ItemPresenterWithPriceModel::ParseFrom(data);
    data.Take("lv", Lv).Take("coin", Cost);
    CostType = EnumWorldResourceType::SandCoin;
}

void SandArenaDataProvider::ParseFrom(const SFSObject& data) {
    const auto refill = [&data](const char* key, auto& ranks) {
        // Starts from a copy of the present rows, so that a reply without this key puts the same
        // rows back instead of emptying the list.
        auto rows = ranks.Items();
        data.Take(key, rows);
        ranks.Refill(std::move(rows));
    };
    refill("totalRankReward", PlayerRanks);
    refill("allianceRankReward", AlRanks);
    data.Take("building_store", BuildingLists).Take("store_info", ExchangeLists);
    if (data.ContainsKey("r")) {
        SelfRank = PlayerRankRewardModel::OfSelf(data.EnsureGetLong("p"));
        SelfRank->Rank = data.EnsureGetInt("r");
    }
    if (data.ContainsKey("ar")) {
        SelfAllianceRank = AllianceRankRewardModel::OfSelf(data.EnsureGetLong("ap"));
        SelfAllianceRank->Rank = data.EnsureGetInt("ar");
    }
}

int32_t SandArenaDataProvider::BuildingLevel() {
    // With several arenas, the highest level counts.
    const Ptr<BuildingModel> building = City().getMaxLvBuildByType(EnumBuildingType::SAND_ARENA);
    return building ? building->Level : 0;
}

// Offers for everybody always count, those of the building only if its level suffices and their
// limit isn't used up. With offers for everybody at 10 and 50, and one at 5 that needs level 9, a
// building of level 8 gives 10 and one of level 9 gives 5.
int64_t SandArenaDataProvider::GetMinPrice() const {
    if (ExchangeLists.empty()) return 0;
    int32_t minPrice = INT32_MAX;
    for (const auto& offer : ExchangeLists) minPrice = std::min(minPrice, offer->Cost);
    const int32_t level = BuildingLevel();
    for (const auto& offer : BuildingLists)
        if (offer->Limit.Value() != 0 && offer->Lv <= level) minPrice = std::min(minPrice, offer->Cost);
    return minPrice;
}

// ---- requests ----

void SandArenaActivity::OnData(const SFSObject& reply) {
    Provider.ParseFrom(reply);
    if (const SFSArray rewards = reply.GetSFSArray("rewards"))
        Systems().Item()->GetRewardController().HandleMyRewardSFSAry(rewards, EnumRewardAlertType::FlyAnimation);
    if (reply.ContainsKey("remain_sa"))
        Resources().SetResPropertyByType(EnumWorldResourceType::SandCoin, reply.EnsureGetLong("remain_sa"));
    // At this level its building opens in the city. Only the first call counts, at the reply to the login's request.
    Systems().Building()->BaseLevelReactiveCtrl().RegisterLevelUpHandle(
        BaseLevelUpHandlers::SandArenaUnlock, Unlocks().GetNewUnlockLevel(EnumUnlockType::SCZBMBS));
}

// Relies on an empty `then` being callable, as SendPlayerRankingCmd passes nullptr.
Callback<SFSObject> SandArenaActivity::ParseThen(Callback<> then) {
    return {this, [this, then](const SFSObject& reply) {
                OnData(reply);
                then();
            }};
}

void SandArenaActivity::SendGetStoreInfoCmd(Callback<> onDone) {
    Request("sand.arena.store.info").Loading().Send(ParseThen(std::move(onDone)));
}

void SandArenaActivity::SendPlayerRankingCmd(Callback<> onEnd) {
    // `onEnd` isn't handed to ParseThen, which would call it only after a successful reply.
    Request("sand.arena.player.ranking.new").Loading().Finally(std::move(onEnd)).Send(ParseThen(nullptr));
}

void SandArenaActivity::SendAllianceRankingCmd(Callback<> onDone) {
    Request("sand.arena.alliance.ranking.new").Send(ParseThen(std::move(onDone)));
}

void SandArenaActivity::SendStoreBuyCmd(const Ref<SandArenaExchangeModel>& model, int32_t num, Callback<> onDone) {
    // The lambda holds its own reference to the offer, which thus outlives a list that OnData
    // replaces. The reply's top level is also read as the offer's new row, into the same object
    // that the cell was given.
    const auto onBought = [this, model, onDone](const SFSObject& reply) {
        OnData(reply);
        model->ParseFrom(reply);
        onDone();
    };
    Request("sand.arena.store.buy")
        .PutUtfString("item_id", model->Id)
        .PutInt("num", num)
        .Waiting()
        .Send({this, onBought});
}

// The store stays open until `CloseTime`. One that isn't after the season's end doesn't count.
EnumActivityState SandArenaActivity::GetCustomizedState() {
    // With EndTime 1000 and CloseTime 2000, the event ends at second 2000 exactly. A CloseTime
    // that was never sent is 0, and the framework's own rule decides.
    const bool isOver = Info.CloseTime > Info.EndTime && mCurrentTimeSecondsOnTick >= Info.CloseTime;
    return isOver ? EnumActivityState::End : GameActivity::GetCustomizedState();
}

}  // namespace SandArena

#pragma once
// "Sand Arena". While a season runs, players and alliances are ranked; after it they spend the sand coins that they
// have earned, until the event ends.

#include "activities/framework/GameActivity.h"
#include "activities/framework/RankRewardModels.h"
#include "city/items/shop/ItemBuyAgent.h"
#include "engine/reactive/ReactiveCollection.h"

namespace SandArena {

class SandArenaDataCom : public DefaultActivityInfo {
public:
    void ParseFrom(const SFSObject& data) override;
    bool IsSeason(int64_t worldSeconds) const { return StartTime <= worldSeconds && worldSeconds < EndTime; }

    int64_t CloseTime = 0;               // the event's end in world seconds: StartTime and EndTime are the season's
    int32_t DailyCoin = 0, Percent = 0;  // quoted in the event's rules
};

struct SandArenaExchangeModel : ItemPresenterWithPriceModel {
    void ParseFrom(const SFSObject& data);

    int32_t Lv = 0;  // of the arena's building
};

struct SandArenaDataProvider {
    ReactiveCollection<Ref<PlayerRankRewardModel>> PlayerRanks;
    ReactiveCollection<Ref<AllianceRankRewardModel>> AlRanks;
    Ref<PlayerRankRewardModel> SelfRank = Make<PlayerRankRewardModel>();
    Ref<AllianceRankRewardModel> SelfAllianceRank = Make<AllianceRankRewardModel>();
    RefList<SandArenaExchangeModel> BuildingLists, ExchangeLists;  // the first need a level of the building

    void ParseFrom(const SFSObject& data);  // of any reply; missing fields keep their values
    int64_t GetMinPrice() const;            // with so many coins, its building calls him; 0: the offers aren't known
    static int32_t BuildingLevel();         // 0: he hasn't built it
};

class SandArenaActivity : public GameActivity<SandArenaDataCom> {
public:
    using GameActivity::GameActivity;

    SandArenaDataProvider Provider;

    void SendGetStoreInfoCmd(Callback<> onDone);
    // `onEnd` is called however the request ends.
    void SendPlayerRankingCmd(Callback<> onEnd);
    void SendAllianceRankingCmd(Callback<> onDone);
    void SendStoreBuyCmd(const Ref<SandArenaExchangeModel>& model, int32_t num, Callback<> onDone);

    void OnLoginRequestReply(const SFSObject& reply) { OnData(reply); }
    EnumPageAtEnd PageAtEnd() const override { return EnumPageAtEnd::TellsAndClosesAll; }

protected:
    EnumActivityState GetCustomizedState() override;

private:
    void OnData(const SFSObject& reply);  // the lists, rewards and coins that any reply may bring
    Callback<SFSObject> ParseThen(Callback<> then);
};

}  // namespace SandArena

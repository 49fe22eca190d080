#pragma once
// "Battlefield Treasure": he puts treasures of his choice into a chest. Recharges reach stages, and each stage gives
// him some of them.

#include "activities/framework/GameActivity.h"

namespace BattlefieldTreasure {

struct BattlefieldTreasureDataCom : ActivityInfo {
    void ParseFrom(const SFSObject& data) override;

    int32_t DescPara1 = 0;  // of the rules: how many treasures there are
};

struct BattlefieldTreasureStageModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    enum StageStatus : int32_t { Closed = 0, Reached = 1, Claimed = 2 };
    StageStatus Status = Closed;
    int32_t StGold = 0, StYuan = 0;  // needed to reach it
    int32_t Num = 0;                 // treasures that it gives
};

struct TreasureItemModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    bool Picked = false;  // he has got it
    int32_t TreasureId = 0;
    Ref<::ItemPresenterInfo> ItemPresenterInfo;
};

struct TreasurePoolModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    bool SelectTreasureItem(int32_t treasureId);      // or deselects it. False: he has chosen as many as he may
    void SelectAsIn(const TreasurePoolModel& other);  // those that it has, too
    bool IsSelected(int32_t treasureId) const { return std::ranges::count(ListSelectedTreasureItem, treasureId) > 0; }
    int32_t Chosen() const { return static_cast<int32_t>(ListSelectedTreasureItem.size()); }

    std::string LangKey;
    int32_t Id = 0;
    int32_t Num = 0;  // how many must be chosen
    RefList<TreasureItemModel> ListItems;
    std::vector<int32_t> ListSelectedTreasureItem;  // in the order of choosing
};

struct BattlefieldTreasureInfoModel {
    void ParseFrom(const SFSObject& data);
    int64_t GetCurProgress() const { return IsCn ? CurYuan : CurGold; }
    int64_t GetStageProgress(const BattlefieldTreasureStageModel& stage) const {
        return IsCn ? stage.StYuan : stage.StGold;
    }
    int32_t Claimable() const;  // stages

    bool IsCrossServer = false;  // he is on another server: the page only says so
    bool IsCn = false;           // it counts money, and not gold
    int64_t CurGold = 0, CurYuan = 0;
    RefList<BattlefieldTreasureStageModel> Stages;
    RefList<TreasureItemModel> ListMyItems;  // none until he has chosen
    RefList<TreasurePoolModel> ListTreasurePools;
};

class BattlefieldTreasureActivity : public GameActivity<BattlefieldTreasureDataCom> {
public:
    using GameActivity::GameActivity;

    BattlefieldTreasureInfoModel Model;
    Subject<> ModelChanged;

    void SendGetData();
    void SendSelection();  // what he has selected in the pools
    void SendGetReward();
    Command RankRequest() { return Request("battlefield.treasure.self.rank").Loading(); }

    std::string GetTipStr() override;
    void RefreshPage() override { SendGetData(); }
    void HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) override;

private:
    bool HearsBulbPush() const override { return false; }  // it has a push of its own
    void OnAddPushCommandHandler() override;
    void OnData(const SFSObject& reply);
    void OnPools(const SFSObject& reply);
};

}  // namespace BattlefieldTreasure

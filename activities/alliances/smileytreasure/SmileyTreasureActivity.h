#pragma once
// "Smiley Treasure". An alliance calls the smiley and strikes it for a while; then its treasures are sold for the
// event's coins, in the alliance and in the whole kingdom.

#include "activities/common/tasks/ActivityTask.h"
#include "activities/framework/GameActivity.h"
#include "city/troops/formations/SavedMarchFormationInfo.h"
#include "engine/reactive/Subject.h"

namespace Mail {
class MailMonsterReportInfoModel;
}

namespace SmileyTreasure {

// ReadyBattle: the alliance can call the smiley. StartBattle: it is there. OverBattle: it is gone.
enum class EnumSmileyStatus { None = 0, ReadyBattle, StartBattle, OverBattle, Auction };
enum class EnumSmileyAuctionType { None = 0, Alliance, Server };  // Server: the whole kingdom's
enum PageTab { BossTab, TaskTab, AuctionTab };

struct SmileyAuctionItemModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    int32_t BidStep(int32_t addRate) const;  // by how much a bid raises the price

    std::string Uuid;
    ItemPresenterInfoList Rewards;
    int32_t OrignalPirce = 0, Price = 0, OnePrice = 0;  // the first bid, the present one, and to buy it at once
    std::string PlayerUid, PlayerName;                  // the highest bidder; nothing shows the name
};

struct SmileyTreasureTaskItemData : GoalTaskModel {
    void Go() const override;
};

// World times in milliseconds.
struct SmileyModel {
    EnumSmileyStatus Status = EnumSmileyStatus::None;
    int64_t BossSt = 0, BossEt = 0;
    int64_t ColdTime = 0;                  // when he can strike again
    std::array<int32_t, 3> Hits{1, 1, 1};  // how many times a blow counts, in each third of the fight
    int32_t RankNum = 0;                   // ranks that win something
    int32_t AddRate = 0;                   // a bid raises the price by this percentage of the first one
    int32_t AttackTotal = 0;               // damage that he has done
    std::string CoinId;
    int64_t AuctionStartTime = 0, AuctionEndTime = 0;
    ReactiveProperty<bool> Bulb2;  // a task's reward can be claimed
    Ref<SavedMarchFormationInfo> FormationInfo = Make<SavedMarchFormationInfo>();
    RefList<SmileyTreasureTaskItemData> TaskItemDatas;
    RefList<SmileyAuctionItemModel> AllianceAuctionDatas, ServerAuctionDatas;

    void ParseFrom(const SFSObject& data);
    RefList<SmileyAuctionItemModel>& Auction(EnumSmileyAuctionType type);
    int32_t HitsAt(int64_t now) const;
    double BossTimeLeft(int64_t now) const;  // from 0 to 1
    bool IsPhaseOver(int64_t now) const;     // the server should be in the next one
    int32_t CoinItem() const;
    int64_t Coins() const;
};

class SmileyTreasureActivity : public GameActivity<SkinActivityInfoV2> {
public:
    using GameActivity::GameActivity;

    SmileyModel Model;
    Subject<> PanelChanged, TasksChanged, AuctionChanged;
    Subject<PageTab> TabWanted;

    void SendMainViewCommand();
    void SendTaskViewCommand();
    void SendTaskRewardCmd(const GoalTaskModel& task);
    void SendOpenBossCommand(const Callback<>& onDone);  // calls the smiley
    void SendStartBattleCommand();                       // strikes it once
    void SendGetReportCommand(const Callback<Ref<Mail::MailMonsterReportInfoModel>>& onDone);
    void RequestRanks(Callback<SFSObject> onRanks);  // of those who have struck the Smiley
    void SendAuctionViewCommand(EnumSmileyAuctionType type);
    void SendAddPriceCommand(const std::string& uuid, int32_t seenPrice);  // refused if it isn't the present one
    void SendOnePriceCommand(const SmileyAuctionItemModel& item);          // buys it at once

    void StartSetFormationInfo();  // opens the march screen, where he chooses his team
    void SendSaveTeamCommand(const Ref<SavedMarchFormationInfo>& team, const Callback<>& onDone);

    std::string GetTipStr() override;
    void AdjustOpenCountdown(std::string& format, int64_t& seconds) override;
    void RefreshPage() override { SendTaskViewCommand(); }

private:
    bool HearsBulbPush() const override { return false; }  // its tasks have a push of their own
    void OnAddPushCommandHandler() override;
    void OnBid(const SFSObject& reply);
    void HandleBiddingChange(const SFSObject& pushed);
    void HandleBiddingDelete(const SFSObject& pushed);

    std::string mBought;  // the treasure that he bought last: he wasn't outbid there
};

}  // namespace SmileyTreasure

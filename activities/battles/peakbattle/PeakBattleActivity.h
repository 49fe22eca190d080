#pragma once
// "Peak Battle". With one team for the whole event, he challenges opponents picked by the server, with a wait after
// each. Enough challenges open boxes, and scores decide the ranking.

#include "activities/common/ArenaReports.h"
#include "activities/framework/GameActivity.h"
#include "activities/framework/RankRewardModels.h"
#include "engine/reactive/ReactiveCollection.h"
#include "engine/reactive/Subject.h"

namespace PeakBattle {

struct PeakBattleBoxInfo {
    void ParseFrom(const SFSObject& data);

    bool HasReward = false;  // claimed
    int32_t Count = 0;       // challenges needed
    ItemPresenterInfoList Rewards;
};

struct PeakBattleRankModel {
    void ParseFrom(const SFSObject& data);

    Ref<PlayerRankRewardModel> SelfModel = Make<PlayerRankRewardModel>();
    ReactiveCollection<Ref<PlayerRankRewardModel>> FinalPlayerRewards;
};

class PeakBattleInfo : public DefaultActivityInfo {
public:
    int32_t score_1 = 0, score_2 = 0, score_3 = 0;  // quoted in the event's rules
    int32_t LastPicVer = 0;                         // of the last winner
    std::string LastUid, LastName, LastServer;
    int64_t AttackTime = 0;     // when he may challenge again: world seconds
    int32_t CurStageCount = 0;  // challenges today
    std::vector<PeakBattleBoxInfo> BoxInfos;
    int32_t CostGolds = 0, CostPoints = 0;  // the price of skipping the wait: in vouchers (ToyPoints) if CostGolds is 0
    int32_t FreeResetCDTimes = 0;           // free ones that are left
    PeakBattleRankModel RankModel;
    // He has saved a team. PeakBattleFormationInfo doesn't tell: it is only read again when he opens his team.
    bool mHasTroop = false;
    ReactiveProperty<bool> ReportRedPoint;

    void Parse(const SFSObject& panel);
    bool CanClaim(const PeakBattleBoxInfo& box) const { return !box.HasReward && CurStageCount >= box.Count; }
    void ShowBulb();  // switches the red dot on or off
};

class PeakBattleActivity : public GameActivity<PeakBattleInfo> {
public:
    using GameActivity::GameActivity;

    enum class ClearBy { Gold = 0, Points = 1, Free = 2 };  // how he ends the wait for the next challenge

    const Ref<ArenaReports> Reports = Make<ArenaReports>(ArenaReports::Wire{
        Mail::EnumMailType::MAIL_PEAK_BATTLE, "new.ladder.report.list", "new.ladder.report.read", "uuid", 20});
    Subject<> InfoChanged;

    void SendInitCmd();
    void SendGetRewardCmd(int32_t index);  // claims a box of BoxInfos
    void SendBattleCmd();
    void SendClearCdCmd(ClearBy by);  // ends the wait for the next challenge

    bool CanShow() override;
    std::string GetTipStr() override;

private:
    void OnData(const SFSObject& reply);
    void ShowFight(const SFSObject& reply);
    void OnSeen();
    void OnCleared(ClearBy by, const SFSObject& reply);
};

}  // namespace PeakBattle

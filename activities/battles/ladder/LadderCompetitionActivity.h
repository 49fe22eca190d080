#pragma once
// "Ladder". Five cities stand before him; whichever he defeats with his team burns, and he opens one of nine boxes. His
// score leads from grade to grade, and each has its rewards.

#include "activities/battles/ladder/LadderModels.h"
#include "activities/common/ArenaReports.h"
#include "activities/framework/GameActivity.h"
#include "config/types/ItemIds.h"
#include "engine/reactive/Subject.h"

namespace Ladder {

class LadderCompetitionStageRender;

class TenLevelBaseActDataCom : public DefaultActivityInfo {
public:
    void ParseFrom(const SFSObject& data) override;
    void TakeDots(const SFSObject& data);

    ReactiveProperty<bool> HasReward;  // of a grade, to be claimed
    int32_t LadderChallenge = 0;       // challenges left, at the login
};

class LadderCompetitionActivity : public GameActivity<TenLevelBaseActDataCom> {
public:
    enum class Pay { Nothing = 0, Gold = 1, Item = 2 };
    static constexpr int32_t ChallengeItem = ItemIds::Challenge, RefreshItem = ItemIds::Spyglass,
                             PickItem = ItemIds::BoxKey, LotteryItem = ItemIds::LuckyTicket;

    explicit LadderCompetitionActivity(const ActivityContext& context);

    const Ref<LadderCompetitionInfoModel> Model = Make<LadderCompetitionInfoModel>();
    const Ref<ArenaReports> Reports = Make<ArenaReports>(
        ArenaReports::Wire{Mail::EnumMailType::MAIL_LADDER, "ladder.check.report.list", "ladder.read.report", "uid"});
    const Ref<LadderCompetitionStageRender> StageRender;
    bool IsAttackingPlayer = false;  // his march is on its way
    Subject<> ModelChanged, CitiesChanged;
    Subject<int32_t> LadderCompetitionFightObserver;  // the city that was attacked

    RefList<LadderGradeRewardModel> GradeRewards;
    Subject<> GradeRewardsChanged;
    RefList<LadderBuffInfoModel> Buffs;
    Subject<> BuffsChanged;
    int64_t Bonus = 0;  // gold in the pool of the lucky draw
    RefList<TenLevelLotteryRankModel> LotteryRanks;
    Subject<> LotteryChanged;

    // ---- rivals ----
    void SendLadderViewOpenCommand();  // asks for his grade and score
    void AskForCities();
    // Buys other cities, or one more challenge; without a payment it only asks for the cities.
    void SendLadderCompetitionAttackOpenCommand(Pay forRefresh, Pay forLife);
    void SendLadderCompetitionFightCommand(int32_t cityIndex);
    // Opens one of the nine boxes.
    void SendLadderCompetitionNineGetRewardCommand(Pay by, Callback<ItemPresenterInfoList> onReward);
    // ---- grades, buffs, the lucky draw ----
    void SendLadderRankRewardCommand();                                // asks for the grades with their rewards
    void SendLadderRewardGetCommand(int32_t grade);                    // claims its reward
    void SendLadderCheckBuffCommand(const std::string& ladderBuffId);  // buys it; without an id it only asks
    void SendLadderBonusViewCommand(bool lottery);                     // draws, or only asks

    void ShowLadderCompetitionMainView();
    static int32_t CountOf(int32_t itemId);  // in his bag
    // He pays with one of the items, or with gold when he has none.
    static void AskToPay(const std::string& question, int32_t itemId, int32_t gold, const Callback<Pay>& pay,
                         std::string_view button = "TradingLine_Buy");

    std::string GetTipStr() override;
    bool CanShow() override;
    bool HearsBulbPush() const override { return false; }  // its attacks and boxes set the dot
    void OnParseActivityInfoData(const SFSObject& data) override;
    void OnRenewInfoData(const SFSObject& element, const SFSObject& data) override;
    // The reply with his other five cities may be lost: the stage asks when it opens.
    void OnRenewInitData(const SFSObject&) override { Model->LadderCityRefreshTime = 0; }

private:
    void OnAddPushCommandHandler() override;
    EnumActivityState GetCustomizedState() override;
    void TakeChallenges(const SFSObject& data);
    void OnCities(const SFSObject& reply);
    void OnFought(int32_t cityIndex, const SFSObject& reply);
    void EndMarch();
    void PlayMarch(int32_t cityIndex);
    void ShowBulb();
    static void Consume(int32_t itemId);

    bool mAsksAfterMarch = false;  // for the five cities
};

}  // namespace Ladder

/*
 * Sends the ladder's requests and keeps the answers in Model and the public lists, which the views
 * read when a subject fires; a reply handler fills the data first and fires last, so listeners
 * find it complete. A fight has three stages: the command sets IsAttackingPlayer and sends, the
 * answer starts the march, and OnFought applies the result when the march's timer ends. In
 * between, AskForCities only leaves a mark, which EndMarch turns into a request.
 */
#include "activities/battles/ladder/LadderCompetitionActivity.h"

#include "activities/battles/ladder/LadderCompetitionMainView.h"
#include "activities/battles/ladder/LadderCompetitionNineRewardView.h"
#include "activities/battles/ladder/LadderCompetitionStageRender.h"
#include "activities/battles/ladder/TenLevelActivityView.h"
#include "activities/battles/ladder/TenLevelLotteryView.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/troops/ArmyController.h"
#include "city/troops/TroopsSystem.h"
#include "city/troops/formations/TroopController.h"
#include "config/general/GoodsTables.h"
#include "engine/time/Timer.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/models/PlayerModel.h"
#include "ui/alerts/DownloadProgressAlert.h"
#include "ui/alerts/GoldCheck.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"

namespace Ladder {

ACTIVITY_MAKER(LadderCompetitionActivity, TenLevelActivityView)

void TenLevelBaseActDataCom::ParseFrom(const SFSObject& data) {
    DefaultActivityInfo::ParseFrom(data);
    TakeDots(data);
    // The season's times take the place of the event's.
    data.TakeSeconds("rt", StartTime).TakeSeconds("et", EndTime);
}

// Runs from ParseFrom and again at each renewal. HasReward is taken first because the dot depends
// on it: with 0 challenges left, a waiting reward still lights it. Data without a challenge count
// leaves the dot as it was.
void TenLevelBaseActDataCom::TakeDots(const SFSObject& data) {
    // A list under this key is the event's rewards, which the base has read.
    if (const SFSValue reward = data.GetData("reward"); reward.Is<bool>()) HasReward.SetValue(reward.ToBool());
    data.Take("ladder_challenge", LadderChallenge);
    if (data.ContainsKey("ladder_challenge")) Bulb.SetValue(LadderChallenge > 0 || HasReward.Value());
}

// The stage's renderer belongs to the activity, not to the page, as a fight's answer may call it
// after the page has closed.
LadderCompetitionActivity::LadderCompetitionActivity(const ActivityContext& context)
    : GameActivity(context), StageRender(Make<LadderCompetitionStageRender>()) {}

// ---- when it runs ----

void LadderCompetitionActivity::OnParseActivityInfoData(const SFSObject& data) {
    GameActivity::OnParseActivityInfoData(data);
    TakeChallenges(data);
}

void LadderCompetitionActivity::OnRenewInfoData(const SFSObject& element, const SFSObject&) {
    // Must come before TakeChallenges, which copies the count from Info and looks at the element
    // only to see whether there is one.
    Info.TakeDots(element);
    TakeChallenges(element);
}

// Without the key nothing is copied, as the model's count may be newer than the one in Info. If
// Info says 5 and a later reply has set the model to 6, a renewal without a count must not bring
// back the 5.
void LadderCompetitionActivity::TakeChallenges(const SFSObject& data) {
    if (data.ContainsKey("ladder_challenge")) Model->LeftChallengeCount.SetValue(Info.LadderChallenge);
}

void LadderCompetitionActivity::OnAddPushCommandHandler() {
    const auto onReport = [this](const SFSObject& pushed) {
        SFSObject report = pushed.GetSFSObject("fightContents");
        if (!report) return;
        // The id and the time stand beside the fight's contents in the push, so they are copied
        // into the report before Reports gets it.
        report.PutUtfString("uid", pushed.EnsureGetUtfString("uid"));
        report.PutLong("createTime", pushed.EnsureGetLong("createTime"));
        Reports->AddReport(report);
    };
    AddPushHandler("push.ladder.report", {this, onReport});
}

// The event is listed before its start, too: its page then announces it. After its end it isn't, whatever its schedule.
bool LadderCompetitionActivity::CanShow() {
    return Info.EndTime >= TimeHelper::GetWorldTimestampInSec() &&
           (State() == EnumActivityState::Open || State() == EnumActivityState::PendingStart);
}

// Before the season it isn't open, whatever its schedule.
EnumActivityState LadderCompetitionActivity::GetCustomizedState() {
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    // With a start at 1000, it is pending at 940 with 60 seconds left, and still at 1000 with 0
    // left; from 1001 on the base decides.
    if (Info.StartTime < now) return GameActivity::GetCustomizedState();
    LeftSecondsTillNextState.SetValue(Info.StartTime - now);
    return EnumActivityState::PendingStart;
}

std::string LadderCompetitionActivity::GetTipStr() { return Lang::GetString("ladder_activity_desc"); }

void LadderCompetitionActivity::ShowLadderCompetitionMainView() {
    const Callback<> open = &LadderCompetitionMainView::Open;
    const std::vector<AssetBundleGroupLocator> groups{
        {EnumLoaderType::Scene, LadderCompetitionMainView::ASSET_GROUP_NAME}};
    // The alert gets the callback too, so the page is opened here only if no alert was needed;
    // otherwise it could open twice.
    if (!DownloadProgressAlert::CreateAlertIfNeedDownload(open, groups)) open();
}

int32_t LadderCompetitionActivity::CountOf(int32_t itemId) { return static_cast<int32_t>(Bag().GetItemCount(itemId)); }
// Called only from reply handlers, so an item stays in the bag until the server has answered.
void LadderCompetitionActivity::Consume(int32_t itemId) { Bag().ConsumeOneItem(itemId); }

// Counts with the model's challenges, which replies keep up to date, while TakeDots uses the
// number in Info. Whichever handler changes the count or HasReward calls this afterwards.
void LadderCompetitionActivity::ShowBulb() {
    Info.Bulb.SetValue(Model->LeftChallengeCount.Value() > 0 || Info.HasReward.Value());
}

// ---- rivals ----

void LadderCompetitionActivity::SendLadderViewOpenCommand() {
    const auto onLadder = [this](const SFSObject& reply) {
        Model->ParseFrom(reply);
        ShowBulb();
        ModelChanged.OnNext();
    };
    Request("ladder.ready.open").Loading().Send({this, onLadder});
}

// An ask during a march is only remembered, and EndMarch sends it. As the mark is a single flag,
// three asks during one march become one request.
void LadderCompetitionActivity::AskForCities() {
    // The march's result, shown at its end, would bring back the cities and attacks of before.
    if (IsAttackingPlayer)
        mAsksAfterMarch = true;
    else
        Request("ladder.attack.open").Loading().Send({this, &LadderCompetitionActivity::OnCities});
}

void LadderCompetitionActivity::SendLadderCompetitionAttackOpenCommand(Pay forRefresh, Pay forLife) {
    // Only the free ask waits for a march to end. A purchase goes out at once, so the caller has
    // to rule out a march before, as the main view does.
    if (forRefresh == Pay::Nothing && forLife == Pay::Nothing) return AskForCities();
    const auto onBought = [=, this](const SFSObject& reply) {
        if (forRefresh == Pay::Item) Consume(RefreshItem);
        if (forLife == Pay::Item) Consume(ChallengeItem);
        if (forLife == Pay::Gold) ToastOf("ladder_life_bought");
        OnCities(reply);
    };
    Command request = Request("ladder.attack.open");
    // The server gets the enum's own numbers, 1 for gold and 2 for an item, so the values of Pay
    // can't be renumbered.
    if (forRefresh != Pay::Nothing) request.PutInt("buy_refresh", static_cast<int32_t>(forRefresh));
    if (forLife != Pay::Nothing) request.PutInt("buy_life", static_cast<int32_t>(forLife));
    request.Waiting().Send({this, onBought});
}

void LadderCompetitionActivity::OnCities(const SFSObject& reply) {
    Model->UpdateCitiesFromServer(reply);
    ShowBulb();
    CitiesChanged.OnNext();
}

// The result is shown once the march is back, even if the page was closed.
void LadderCompetitionActivity::SendLadderCompetitionFightCommand(int32_t cityIndex) {
    // The index may come from a list that has changed since. With five cities 0 to 4 pass; with an
    // empty list none does.
    if (IsAttackingPlayer || cityIndex < 0 || cityIndex >= std::ssize(Model->ListCityInfos)) return;
    // When the answer is in time, IsAttackingPlayer is still true. If it is false, OnNoReply has
    // already ended this march, so the flag is set again for the animation and other cities are
    // asked for at its end.
    const auto onFought = [=, this](const SFSObject& reply) {
        // After a time-out he may have bought other cities, which a late answer doesn't know.
        if (!std::exchange(IsAttackingPlayer, true)) mAsksAfterMarch = true;
        PlayMarch(cityIndex);
        // Waits for both legs of the march. The timer hangs on the activity's Disposables, so
        // closing the page doesn't cancel it.
        Timer::After(LadderCompetitionStageRender::GO_TO_DURATION + LadderCompetitionStageRender::COME_BACK_DURATION,
                     {this, [=, this] { OnFought(cityIndex, reply); }})
            .AddTo(Disposables);
    };
    // Set before sending, so that a second tap is turned away while the answer is still out. A
    // refusal or a missing answer has to clear it, or he could neither fight nor buy again.
    IsAttackingPlayer = true;
    Request("ladder.fight")
        .PutUtfString("uid", Model->ListCityInfos[cityIndex]->Uid)
        .Waiting()
        .OnRefused({this, &LadderCompetitionActivity::EndMarch})
        .OnNoReply({this, &LadderCompetitionActivity::EndMarch})
        .Send({this, onFought});
}

void LadderCompetitionActivity::EndMarch() {
    // Cleared before the ask: with the flag still set, AskForCities would only leave its mark
    // again and send nothing.
    IsAttackingPlayer = false;
    if (std::exchange(mAsksAfterMarch, false)) AskForCities();
}

void LadderCompetitionActivity::OnFought(int32_t cityIndex, const SFSObject& reply) {
    const bool hasWon = reply.EnsureGetBool("win");
    // Read before the update below, which may overwrite it.
    const int32_t formerGrade = Model->LadderRank;
    // Sends an ask that was held back. Its answer comes after this reply has been applied, so the
    // newer cities win.
    EndMarch();
    Model->UpdateCitiesFromServer(reply);
    ShowBulb();
    if (Model->LadderRank != formerGrade) SendLadderRankRewardCommand();  // a new grade may bring a box
    ToastOf(hasWon ? 105578 : 105582);                                    // "Attack won", "Attack failed"
    // The reply's list may still show it standing.
    if (hasWon && cityIndex < std::ssize(Model->ListCityInfos)) Model->ListCityInfos[cityIndex]->Destroyed = true;
    if (hasWon) LadderCompetitionNineRewardView::Open();
    if (const SFSArray reward = reply.GetSFSArray("reward"))
        Systems().Item()->GetRewardController().HandleMyRewardSFSAry(reward, EnumRewardAlertType::FlyAnimation);
    // Comes last, when the burnt city and the new grade are in the model. CitiesChanged isn't
    // fired for a fight, so the main view redraws on this one.
    LadderCompetitionFightObserver.OnNext(cityIndex);
}

void LadderCompetitionActivity::PlayMarch(int32_t cityIndex) {
    TroopsSystem& troops = *Systems().Troops();
    const Ref<SavedMarchFormationInfo>& team = troops.Troop().LadderFormationInfo;
    // Without a saved team the march still plays, with plane 0 and no soldiers, as the result
    // waits for its duration anyway.
    if (!team) return StageRender->PlayMarchAnimation(cityIndex, 0, {});
    // Adds up by type: two armies of one type with 300 and 200 soldiers march as 500. Ids that the
    // army controller doesn't know are left out.
    std::map<ArmyType, int32_t> soldiers;
    for (const auto& [id, count] : team->TroopCountMap)
        if (const Ptr<ArmyModel> army = troops.Army().GetArmyModelById(id)) soldiers[army->ArmyType] += count;
    StageRender->PlayMarchAnimation(cityIndex, static_cast<int32_t>(team->Plane), soldiers);
}

void LadderCompetitionActivity::SendLadderCompetitionNineGetRewardCommand(Pay by,
                                                                          Callback<ItemPresenterInfoList> onReward) {
    const auto onBoxOpened = [=, this](const SFSObject& reply) {
        // Counted down here, as the reply's own number isn't read: 1 becomes 0, and 0 stays 0.
        Model->NineRewardTimes = std::max(Model->NineRewardTimes - 1, 0);
        if (by == Pay::Item) Consume(PickItem);
        reply.Take("remain_gold", Me().Gold);
        onReward(Systems().Item()->GetRewardController().HandleMyRewardSFSAry(reply.GetSFSArray("reward"),
                                                                              EnumRewardAlertType::None));
    };
    // Here the payment is a flag of its own for each kind, not the number of Pay. With
    // Pay::Nothing neither is sent.
    Command request = Request("ladder.pick.box.reward");
    if (by == Pay::Item) request.PutBool("item", true);
    if (by == Pay::Gold) request.PutBool("gold", true);
    request.Waiting().Send({this, onBoxOpened});
}

// ---- grades, buffs, the lucky draw ----

void LadderCompetitionActivity::SendLadderRankRewardCommand() {
    const auto onGrades = [this](const SFSObject& reply) {
        reply.Take("grades", GradeRewards);
        // One claimable grade is enough. It has to be set before ShowBulb, which reads it.
        Info.HasReward.SetValue(
            std::ranges::count(GradeRewards, LadderGradeRewardModel::Claimable, &LadderGradeRewardModel::Status) > 0);
        ShowBulb();
        GradeRewardsChanged.OnNext();
    };
    Request("ladder.check.grade.reward").Loading().Send({this, onGrades});
}

void LadderCompetitionActivity::SendLadderRewardGetCommand(int32_t grade) {
    // The claimed grade isn't marked here; the whole list is asked for again, which also renews
    // HasReward and the dot.
    const auto onClaimed = [this] {
        ToastOf(Lang::BoxIsYours);
        SendLadderRankRewardCommand();
    };
    Request("ladder.get.grade.reward").PutInt("grade", grade).Waiting().Send(Rewarding("reward", {this, onClaimed}));
}

// One command both asks and buys; the "active" key makes the difference. Either way the reply may
// change the challenges left, hence the ShowBulb.
void LadderCompetitionActivity::SendLadderCheckBuffCommand(const std::string& ladderBuffId) {
    const auto onBuffs = [this](const SFSObject& reply) {
        reply.Take("remain_gold", Me().Gold).Take("life", Model->LeftChallengeCount);
        reply.Take("incentive", Buffs);
        ShowBulb();
        BuffsChanged.OnNext();
    };
    Command request = Request("ladder.check.incentive");
    if (!ladderBuffId.empty()) request.PutUtfString("active", ladderBuffId);
    (ladderBuffId.empty() ? request.Loading() : request.Waiting()).Send({this, onBuffs});
}

void LadderCompetitionActivity::SendLadderBonusViewCommand(bool lottery) {
    const auto onBonus = [=, this](const SFSObject& reply) {
        reply.Take("bonus", Bonus).Take("ranks", LotteryRanks);
        reply.Take("remain_gold", Me().Gold);
        if (lottery) Consume(LotteryItem);
        // A plain look at the pool never opens the reward, even if the reply names one.
        if (lottery && reply.ContainsKey("lucky"))
            TenLevelLotteryRewardView::Open(static_cast<int32_t>(reply.EnsureGetLong("lucky")));
        LotteryChanged.OnNext();
    };
    Command request = Request("ladder.check.bonus.pool");
    if (lottery) request.PutBool("lottery", true);
    (lottery ? request.Waiting() : request.Loading()).Send({this, onBonus});
}

// Only asks; the caller's callback sends the purchase and learns how he pays. One item in the bag
// is enough for the item's question, at a price of 1, and gold isn't offered then.
void LadderCompetitionActivity::AskToPay(const std::string& question, int32_t itemId, int32_t gold,
                                         const Callback<Pay>& pay, std::string_view button) {
    const std::string buttonText = Lang::GetString(button);
    if (CountOf(itemId) > 0) {
        const auto goods = GoodsConfig::GetDataById(itemId);
        return void(UIManager::CreateCurrencyConfirmAlert(
            question, buttonText, 1, [pay] { pay(Pay::Item); }, goods ? std::string(goods->GetIcon()) : ""));
    }
    // The gold is checked when he confirms, not when the question appears. The lambda copies its
    // values, as it runs after this call has returned.
    UIManager::CreateCurrencyConfirmAlert(question, buttonText, gold, [=] {
        if (HasGoldOrOffersShop(gold)) pay(Pay::Gold);
    });
}

}  // namespace Ladder

/*
 * Talks to the server for the peak battle and keeps what it says in Info. A panel reply is parsed
 * whole, then the red dot is worked out, then InfoChanged tells the page. Claiming a box and
 * ending the wait don't fetch a new panel; they correct Info by hand from what is known. A fight
 * does fetch one, but only after it has been shown and if the page is still open.
 */
#include "activities/battles/peakbattle/PeakBattleActivity.h"

#include "activities/battles/peakbattle/ActivityPeakBattleView.h"
#include "activities/common/ActivityPeakBattleAttackView.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"
#include "city/troops/TroopsSystem.h"
#include "city/troops/formations/TroopController.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/models/PlayerModel.h"

namespace PeakBattle {

ACTIVITY_MAKER(PeakBattleActivity, ActivityPeakBattleView)

// ---- what the server tells ----

void PeakBattleBoxInfo::ParseFrom(const SFSObject& data) {
    data.Take("get", HasReward).Take("count", Count);
    Rewards = RewardItemFactory::CreateRewardItems(data.GetSFSArray("ra"));
}

// The table is refilled from a fresh list, so rows of an earlier panel don't linger. His own row
// is different: without "user_info" the last one stays.
void PeakBattleRankModel::ParseFrom(const SFSObject& data) {
    RefList<PlayerRankRewardModel> rows;
    data.Take("totalRankReward", rows);
    FinalPlayerRewards.Refill(std::move(rows));
    const SFSObject ownRow = data.GetSFSObject("user_info");
    if (!ownRow) return;
    // A new model rather than the old one parsed again, because fields missing from the data would
    // otherwise keep their former values.
    SelfModel = Make<PlayerRankRewardModel>();
    SelfModel->ParseFrom(ownRow);
    if (SelfModel->RankRewardModel) SelfModel->RankRewardModel->UserInfo.InitSelf(SelfModel->Holder()->Score);
}

// Missing fields keep their values, except the boxes, the ranks and his team.
void PeakBattleInfo::Parse(const SFSObject& panel) {
    if (const SFSObject lastWinner = panel.GetSFSObject("history_user_info")) {
        lastWinner.Take("uid", LastUid).Take("name", LastName).Take("picVer", LastPicVer);
        // The id comes as a number but is shown as text. It is checked first so that a missing id
        // leaves the last server's name alone.
        if (lastWinner.ContainsKey("serverId")) LastServer = std::to_string(lastWinner.EnsureGetInt("serverId"));
    }
    panel.Take("s_1", score_1).Take("s_2", score_2).Take("s_3", score_3).Take("att", CurStageCount);
    panel.TakeSeconds("att_time", AttackTime);
    panel.Take("cost_gold", CostGolds).Take("cost_point", CostPoints).Take("vip_refresh_surplus", FreeResetCDTimes);
    panel.Take("bulbReport", ReportRedPoint).Read("reward_config", BoxInfos);
    RankModel.ParseFrom(panel);

    const SFSObject team = panel.GetSFSObject("troops");
    mHasTroop = bool(team);
    // A reference to the slot in the troops system, so the assignment below replaces the formation
    // there. Without a team the slot becomes null.
    Ref<SavedMarchFormationInfo>& formation = Systems().Troops()->Troop().PeakBattleFormationInfo;
    formation = team ? Make<SavedMarchFormationInfo>() : nullptr;
    if (team) formation->ParseFromPeakBattle(team);
}

// On if at least one box can be claimed, and off for an empty list. It has to be called again
// after each change to BoxInfos or to the count of challenges, as it doesn't follow them by
// itself.
void PeakBattleInfo::ShowBulb() {
    Bulb.SetValue(std::ranges::any_of(BoxInfos, [this](const PeakBattleBoxInfo& box) { return CanClaim(box); }));
}

// ---- what he does ----

void PeakBattleActivity::SendInitCmd() {
    Request("new.ladder.open.panel").Loading().Send({this, &PeakBattleActivity::OnData});
}

// After the claim the box is marked here, since no new panel is requested. The dot is worked out
// before InfoChanged, so listeners find both up to date.
void PeakBattleActivity::SendGetRewardCmd(int32_t index) {
    const auto onClaimed = [this, index] {
        // The list may have been refilled while the request was on its way, so the position is
        // checked again.
        if (index < std::ssize(Info.BoxInfos)) Info.BoxInfos[index].HasReward = true;
        Info.ShowBulb();
        InfoChanged.OnNext();
    };
    Request("new.ladder.att.reward").PutInt("i", index).Waiting().Send(Rewarding("reward", {this, onClaimed}));
}

// The reply sets the report dot, as the fight has left a new report. The count, rank and waiting
// time stay as they were until OnSeen asks for the panel.
void PeakBattleActivity::SendBattleCmd() {
    Request("new.ladder.fight")
        .Waiting()
        .LeadsTo({this, &PeakBattleActivity::ShowFight}, {this, &PeakBattleActivity::OnSeen})
        .Send({this, [this] { Info.ReportRedPoint.SetValue(true); }});
}

void PeakBattleActivity::SendClearCdCmd(ClearBy by) {
    Request("new.ladder.clear.att.cd")
        .PutInt("t", static_cast<int32_t>(by))
        .Waiting()
        .Send({this, [this, by](const SFSObject& reply) { OnCleared(by, reply); }});
}

// ---- replies ----

void PeakBattleActivity::OnData(const SFSObject& reply) {
    // The order matters: ShowBulb reads the boxes that Parse has just filled, and the page reads
    // Info as soon as InfoChanged fires.
    Info.Parse(reply);
    Info.ShowBulb();
    InfoChanged.OnNext();
}

// Opens the fight with both sides taken from the reply. A rank below 1 means unranked and is
// written as "none"; 12 would be written as the word for rank, a colon and 12.
void PeakBattleActivity::ShowFight(const SFSObject& reply) {
    const auto sideOf = [&reply](const char* key) {
        PeakBattleAttackModel side;
        reply.Take(key, side);
        return side;
    };
    const auto rankOf = [](const PeakBattleAttackModel& side) {
        return Lang::GetString(Lang::Rank) + ": " +
               (side.Rank < 1 ? Lang::GetString(Lang::NoneThere) : std::to_string(side.Rank));
    };
    const PeakBattleAttackModel attack = sideOf("attack"), defend = sideOf("defend");
    ActivityPeakBattleAttackView::Open({attack, rankOf(attack)}, {defend, rankOf(defend)},
                                       ActivityPeakBattleAttackView::Course::WithResult,
                                       {this, &PeakBattleActivity::OnSeen});
}

// His rank, waiting time and boxes have changed.
void PeakBattleActivity::OnSeen() {
    // With the page closed nothing is asked, because opening it sends the same request anyway.
    if (Page()) SendInitCmd();
}

void PeakBattleActivity::OnCleared(ClearBy by, const SFSObject& reply) {
    // He has paid, and the reply doesn't tell what he has left. If "s" is false, the wait had ended by itself.
    if (reply.EnsureGetBool("s") && by != ClearBy::Free) {
        CurrentPlayerModel& player = Me();
        ReactiveProperty<int64_t>& purse = by == ClearBy::Gold ? player.Gold : player.ToyPoints;
        // Uses the price from the last panel. With 120 gold and a price of 50, he is left with 70.
        purse.SetValue(purse.Value() - (by == ClearBy::Gold ? Info.CostGolds : Info.CostPoints));
    }
    reply.Take("vip_refresh_surplus", Info.FreeResetCDTimes);
    // Zero lies in the past, so challenges are allowed again. This holds for each way of ending
    // the wait, and also when it had already ended by itself.
    Info.AttackTime = 0;
    InfoChanged.OnNext();
}

// ---- its page ----

bool PeakBattleActivity::CanShow() { return TimeHelper::GetWorldTimestampInSec() < Info.EndTime; }

// The three scores come with the panel and are 0 until the first one has been parsed.
std::string PeakBattleActivity::GetTipStr() {
    // "Set up your team, then challenge the opponent whom you draw..."
    return Lang::GetString("Dianfengzhizhan_1", Info.score_1, Info.score_2, Info.score_3);
}

}  // namespace PeakBattle

/*
 * Asks the server for the alien defence's rewards, stages and ranking, and keeps the replies for
 * the page. Each reply first fills its public model and then raises the matching subject, so
 * listeners read finished data. Stages take one more step: the score, sent once for all, is
 * written into each stage, from which its button and the tab's notice are worked out. A claim
 * changes nothing here by itself but asks for the stages again.
 */
#include "activities/battles/aliendefend/AlienDefendActivity.h"

#include "activities/battles/aliendefend/ActivityAlienDefendView.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/text/Parse.h"
#include "ui/ViewParts.h"

namespace AlienDefend {

ACTIVITY_MAKER(AlienDefendActivity, ActivityAlienDefendView)

using Status = EnumActivityRewardItemStatusType;

// ---- what the server tells ----

void ActivityAlienDefendRwdInfoModel::ParseFrom(const SFSObject& data) {
    // HurtRate stays text, for GetTipStr only puts a percent sign behind it: "10" becomes "10%".
    data.Take("score", Score).Take("max_score", MaxScore).Take("hurt_rate", HurtRate).Take("item_id", ItemId);
    AttackRewardList.clear();
    // The item's id comes as text. If it is no number, or no item can be made of it, the list
    // stays empty; otherwise it holds that one item, once.
    if (const std::optional<int32_t> itemId = ParseNumber<int32_t>(ItemId))
        if (const auto item = RewardItemFactory::CreateRewardItem(*itemId, 1)) AttackRewardList = {item};
    KillRewardList = RewardItemFactory::Parse2RewardList(data.GetSFSArray("kill_reward"));
    AlienRewardList = RewardItemFactory::Parse2RewardList(data.GetSFSArray("alien_reward"));
}

void ActivityAlienDefendStageRewardData::ParseFrom(const SFSObject& data) {
    data.Take("is_rev", State).Take("id", Id);
    // The score needed comes as text too, and what can't be read as a number counts as 0.
    NeedScore = NumberOrZero(data.EnsureGetUtfString("point"));
    RewardList = RewardItemFactory::Parse2RewardList(data.GetSFSArray("reward"));
}

std::string ActivityAlienDefendStageRewardData::AdapterProgressDesc() const { return Lang::GetString(Lang::Held); }
std::string ActivityAlienDefendStageRewardData::AdapterProgressValue() const {
    return Format("{0}/{1}", CurrentScore, NeedScore);
}
std::string ActivityAlienDefendStageRewardData::AdapterButtonName() const {
    // A stage that is out of reach also says "Claim"; only its status tells it from one that can
    // be claimed.
    return Lang::GetString(AdapterStatusType() == Status::HasGetType ? "L00005" : "163189");  // "Claimed", "Claim"
}

// Claimed wins over any score. Unclaimed with 400 of 100 points can be claimed, with 400 of 1,000
// it can't, and an unknown State can't either.
Status ActivityAlienDefendStageRewardData::AdapterStatusType() const {
    if (State == Claimed) return Status::HasGetType;
    return State == Unclaimed && CurrentScore >= NeedScore ? Status::GetType : Status::DisableType;
}

// ---- requests ----

void AlienDefendActivity::SendAlienDefendGetRwdInfoCommand() {
    const auto onRewards = [this](const SFSObject& reply) {
        // Starts from an empty model, so nothing of an earlier reply survives where this one lacks
        // a key.
        Rewards = {};
        Rewards.ParseFrom(reply);
        RewardsChanged.OnNext();
    };
    Request("get.user.alien.defend").Loading().Send({this, onRewards});
}

void AlienDefendActivity::SendAlienDefendGetStageRwdInfoCommand() {
    Request("get.alien.defend.phase").Loading().Send({this, &AlienDefendActivity::OnStages});
}

void AlienDefendActivity::OnStages(const SFSObject& reply) {
    Stages.clear();
    reply.Take("phases", Stages).Read("name", StageName);
    // "{1}: reach {0:N0} {0:point|points}". Only the name is filled in here; the row replaces {0}.
    const std::string tips = Lang::GetString("alien_defend12", "{0}", Lang::GetString(StageName));
    for (const auto& stage : Stages) {
        // Has to be set before the check below, which compares it with NeedScore. At its default
        // of 0 a reached stage would look closed.
        stage->CurrentScore = reply.EnsureGetLong("score");
        stage->TipsFormatter = tips;
    }
    // With no stages this is false, which also takes away a notice left from before.
    BoolNotify().SetValue(
        std::ranges::any_of(Stages, [](const auto& stage) { return stage->AdapterStatusType() == Status::GetType; }));
    StagesChanged.OnNext();
}

void AlienDefendActivity::SendAlienDefendStageRwdGetRewardCommand(int32_t id) {
    // The stage isn't marked as claimed here. The stages are requested anew, so the row and the
    // notice both follow the server's answer.
    Request("get.user.alien.defend.reward")
        .PutInt("id", id)
        .Send(Rewarding("reward", {this, &AlienDefendActivity::SendAlienDefendGetStageRwdInfoCommand}));
}

void AlienDefendActivity::SendAlienDefendGetRankInfoCommand() {
    const auto onRanks = [this](const SFSObject& reply) {
        Ranks.ParseFrom(reply);
        // His alliance's own rank and points stand beside the list in the reply, so they are
        // filled in separately.
        Ranks.InitSelf(reply.EnsureGetInt("ar"), reply.EnsureGetLong("ap"));
        RanksChanged.OnNext();
    };
    Request("get.alien.defend.rank").Loading().Send({this, onRanks});
}

// ---- the framework's hooks ----

std::string AlienDefendActivity::GetTipStr() {
    // "Attack the walls of the alien bases on the map. Each attack costs..."
    return Lang::GetString("alien_defend2", Rewards.HurtRate + "%");
}

void AlienDefendActivity::OnAddPushCommandHandler() { AddNewsHandler("push.alien.defend.blub"); }

}  // namespace AlienDefend

/*
 * Turns the server's data for the three-boss event into models, and tells the shared ScoreActivity
 * base which commands, push and keys belong to it. The base hands the detail reply to InfoModel
 * and the phase reply to NpcComingRankModel. PrepareSelfData needs both, as the player's rank
 * comes with the one and his score with the other. The event's own settings in Info come
 * separately, also by push.
 */
#include "activities/hunts/npccoming/NpcComingActivity.h"

#include "activities/hunts/npccoming/ActivityNpcComingView.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/text/Parse.h"
#include "engine/time/DateTime.h"
#include "foundation/utils/time/TimeHelper.h"

namespace NpcComings {

ACTIVITY_MAKER(NpcComingActivity, ActivityNpcComingView)

// ---- models ----

// The event is listed even before its start, as the page counts down to it.
void NpcComingDataCom::ParseFrom(const SFSObject& data) {
    ScheduleType = EnumActivitySchedule::ServerWithoutSchedule;
    ActivityInfo::ParseFrom(data);
    data.Take("new_server", NewServer).Take("npc", SwitchNPC1).Take("npc2", SwitchNPC2).Take("npc3", SwitchNPC3);
    data.Take("npc3_level", NPC3CityLv).Take("npc2_left_times", NPC2RemainingAttacks);
    data.Take("act_startTime", ActStartTime).Take("act_endTime", ActEndTime);
}

void TopModel::ParseFrom(const SFSObject& data) {
    data.Take("uid", Uid).Take("name", Name).Take("abbr", Abbr).Take("pic", Pic).Take("picVer", PicVer);
    const ItemPresenterInfoList rewards = RewardItemFactory::Parse2RewardList(data.GetSFSArray("reward"));
    // Of several rewards only the first is kept; an empty list gives null.
    Reward = rewards.empty() ? nullptr : rewards.front();
}

void NpcComingRefreshInfo::ParseFrom(const SFSObject& data) {
    data.Take("min", Min).Take("max", Max);
    Nrt = data.EnsureGetNumericByCast<int64_t>("nrt", 0);
}

void NpcModel::ParseFrom(const SFSObject& data) {
    data.Take("top", Tops).Take("npc_value1", NpcValue1).Take("npc_value2", NpcValue2).Take("info", Infos);
    // The same object is parsed again and again, and an old list must not survive data without
    // this key: the page would go on counting down to a return that nobody announced.
    data.Read("refresh_info", RefreshInfos);
}

std::vector<int64_t> NpcModel::PlayerSuitPlaces(int32_t mainLevel) const {
    // Both ends of a range count: with ranges 11 to 20 and 21 to 30, level 20 gets only the places
    // of the first. The result is empty if no range fits.
    std::vector<int64_t> places;
    for (const Ref<InfoModel>& info : Infos)
        if (info->Suits(mainLevel)) places.push_back(NumberOrZero<int64_t>(info->P));
    return places;
}

Ptr<NpcComingRefreshInfo> NpcModel::GetPlayerSuitRefreshInfo(int32_t mainLevel) const {
    for (const Ref<NpcComingRefreshInfo>& info : RefreshInfos)
        if (info->Suits(mainLevel)) return info;
    return nullptr;
}

void Npc3Model::ParseFrom(const SFSObject& data) {
    Rewards = RewardItemFactory::Parse2RewardList(data.GetSFSArray("reward"));
    data.Take("rc", Rc).Take("rf", Rf).Take("dr", Dr).Take("p", P).Take("nrf", Nrf);
}

void NpcComingInfoModel::ParseFrom(const SFSObject& data) {
    IsNotEmpty = true;
    data.Take("npc", Npc).Take("npc2", Npc2).Take("npc3", Npc3).Take("target", PointsRewardModels);
    data.Take("score", Score).Take("event", Event).Take("allianceScore", AllianceScore);
    // The phase's fields lie in the reply itself, not under a key of their own.
    Phase.ParseFrom(data);
}

void NpcComingRankModel::ParseFrom(const SFSObject& data) {
    data.Take("rank", Rank).Take("alRank", AlRank);
    // A ranking that is missing from the reply is emptied, or the rewards of an earlier reply
    // would stay. The parameter is auto because the two rankings have different types.
    const auto read = [&data](auto& ranking) {
        if (data.ContainsKey(ranking.rankRewardKey))
            ranking.ParseFrom(data);
        else
            ranking.FinalRankRewards.Clear();
    };
    read(RankRewards);
    read(AlRankRewards);
}

// ---- the event ----

NpcComingActivity::NpcComingActivity(const ActivityContext& context)
    : ScoreActivity(context, &MakeActivityInfo<NpcComingDataCom>,
                    {.DetailCommand = "npc.coming.new.score",
                     .EventCommand = "npc.coming.new.ranking",
                     .PhaseKey = nullptr,
                     .CompletePush = "npc.coming.activity.complete",
                     .FinishTitle = "developers_coming_title",
                     .FinishScoreKey = "score"}) {}

// Its state stays open also after the end, when its page closes at once. Before the start, ActEndTime may be missing.
bool NpcComingActivity::CanShow() {
    const int64_t now = TimeHelper::GetWorldTimestampInMilliSec();
    // StartTime is in seconds and is scaled to match the milliseconds of now. If it is 0, both
    // limits are 0 and the event stays hidden.
    return ScoreActivity::CanShow() && (now < Info.Closes() || now < Info.StartTime * DateTime::Second);
}

void NpcComingActivity::PrepareSelfData() {
    NpcComingRankModel.RankRewards.InitSelf(NpcComingRankModel.Rank, InfoModel.Score);
    NpcComingRankModel.AlRankRewards.InitSelf(NpcComingRankModel.AlRank, InfoModel.AllianceScore);
}

void NpcComingActivity::OnAddPushCommandHandler() {
    // The override replaces the base's method, so the base's own handlers are added only through
    // this call.
    ScoreActivity::OnAddPushCommandHandler();
    const auto onPush = [this](const SFSObject& push) {
        // Despite its key, the object goes to Info and not to InfoModel, so the points shown stay
        // as they are. A push without it changes nothing.
        if (const SFSObject info = push.GetSFSObject("npcComingScore")) Info.ParseFrom(info);
    };
    AddPushHandler("push.npc.coming.update", {this, onPush});
}

}  // namespace NpcComings

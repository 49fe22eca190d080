/*
 * Keeps the state of the world boss event and exchanges it with the server. ScoreActivity is given
 * the names of the commands and keys, and the overrides here fill DetailModel from the replies.
 * The store has a request of its own, which fills StoreModel. A push can start a new round, which
 * resets the score and, if the page is open, fetches the details again.
 */
#include "activities/hunts/worldboss/WorldBossActivity.h"

#include "activities/framework/ActivityTypes.h"
#include "activities/hunts/worldboss/ActivityWorldBossView.h"
#include "worldmap/core/WorldMapSpec.h"

namespace WorldBosses {

ACTIVITY_MAKER(WorldBossActivity, ActivityWorldBossView)

// ---- models ----

void ActivityWorldBossInfoModel::ParseFrom(const SFSObject& data) {
    data.Take("level", Level).Take("bossHp", BossHp).Take("bossPosX", BossPos.x).Take("bossPosY", BossPos.y);
}

int64_t ActivityWorldBossInfoModel::LocationId() const { return WorldMapSpec::LogicPositionToLocationId(BossPos); }

// The list contains the boss, followed by the stages.
void ActivityWorldBossDataModel::ParseFrom(const SFSObject& data) {
    IsNotEmpty = true;
    data.Take("totalDamage", Score).Take("allianceTotalDamage", AllianceTotalDamage).Take("endTime", EndTime);
    data.Take("lordRewardRank", LordRewardRank).Take("allianceRank", AllianceRank);
    LordRanks.ParseFrom(data);
    AlRanks.ParseFrom(data);
    // A reply without the list keeps the boss and the stages of the previous one; scores and ranks
    // have been read by now.
    if (!data.ContainsKey("activityInfo")) return;
    // Emptied first, or a second reply would append its stages to the old ones.
    PointsRewardModels.clear();
    bool isBoss = true;
    for (const SFSValue& each : data.GetSFSArray("activityInfo")) {
        if (each.Is<SFSObject>() && isBoss) each.Fill(ActivityInfo);
        if (each.Is<SFSObject>() && !isBoss) each.Fill(PointsRewardModels.emplace_back());
        // The first element takes the boss's place even if it isn't an object. A list of four
        // objects gives the boss and three stages.
        isBoss = false;
    }
}

// ---- the event ----

WorldBossActivity::WorldBossActivity(const ActivityContext& context)
    : ScoreActivity(context, &MakeActivityInfo<DefaultActivityInfo>,
                    {.DetailCommand = "boss.activity.info",
                     .EventCommand = nullptr,
                     .PhaseKey = nullptr,
                     .CompletePush = "worldBoss.activity.complete",
                     .FinishTitle = "251071",  // "World Boss"
                     .FinishScoreKey = "totalDamage"}) {
    StoreModel->ActivityType = EnumActivityEventType::kEventTypeWorldBoss;  // sets the coin before the first reply
}

void WorldBossActivity::OnParseActivityInfoData(const SFSObject& data) {
    ScoreActivity::OnParseActivityInfoData(data);
    data.Take("world_boss_lv_limit", CommonModel.WorldBossLimitedLevel);
}

// Some servers send this limit beside the events instead of in them.
void WorldBossActivity::OnParseInitData(const SFSObject& data) {
    data.Take("world_boss_lv_limit", CommonModel.WorldBossLimitedLevel);
}

// Builds the rows for himself and his alliance from the ranks and totals that stand beside the
// lists in the reply. The alliance's row takes the alliance's total damage, not his own.
void WorldBossActivity::PrepareSelfData() {
    DetailModel.LordRanks.InitSelf(DetailModel.LordRewardRank, DetailModel.Score);
    DetailModel.AlRanks.InitSelf(DetailModel.AllianceRank, DetailModel.AllianceTotalDamage);
}

void WorldBossActivity::SendGetStoreInfoCommand() {
    const auto onStore = [this](const SFSObject& reply) { StoreModel->ParseFrom(reply, ActivityType()); };
    Request("co.store.info").Loading().Send({this, onStore});
}

void WorldBossActivity::OnAddPushCommandHandler() {
    ScoreActivity::OnAddPushCommandHandler();
    AddPushHandler("push.world.boss.update", {this, &WorldBossActivity::OnUpdatePush});
}

// Another round begins. Live servers may send this.
void WorldBossActivity::OnUpdatePush(const SFSObject& data) {
    const SFSObject round = data.GetSFSObject("worldBossScore");
    // A push without a round changes nothing.
    if (!round) return;
    GetInfo().ParseFrom(round);
    DetailModel.Score = 0;
    // With the page closed no request is needed, since the page asks for the details when it
    // opens.
    if (Page()) SendGetActivityDetailCommand();
}

}  // namespace WorldBosses

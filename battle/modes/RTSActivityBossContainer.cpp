/*
 * Keeps the client's picture of the event boss and sends the requests that change it. Replies that
 * carry the event go through ParseEventIn to ParseActivity, which turns the server's remaining
 * seconds into points in world time and rebuilds the stages. An attack reply is booked by
 * OnAttackAnswered instead, while GoToBattle takes the player into the fight. UpdateStage derives
 * the current stage from AttackCount and mNeededAttacks, so it has to run after either of them
 * changes.
 */
#include "battle/modes/RTSActivityBossContainer.h"

#include <algorithm>

#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/framework/RankRewardModels.h"
#include "battle/flow/BattleCommands.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/RTSCommandString.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/flow/map/ZoneData.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/reactive/MessageBroker.h"
#include "foundation/utils/time/TimeHelper.h"
#include "net/Command.h"
#include "player/models/PlayerModel.h"
#include "ui/alerts/ToastOf.h"

// The comparison is strict: in the very second of RefreshBossCDTime the wait is already over.
bool RTSActivityBossContainer::IsRefreshing() const { return TimeHelper::GetWorldTimestampInSec() < RefreshBossCDTime; }

// ---- what the server tells ----

void RTSActivityBossContainer::ParseActivity(const SFSObject& activity) {
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    ParseBossEvent(EnumActivityEventType::kEventTypeRTS_World_Boss, activity);
    const SFSValue boss = activity.GetData("boss");
    HasBossData = boss && boss.Is<SFSObject>();
    // Without a boss object the level, health and attack time of the previous answer stay.
    if (HasBossData) {
        const SFSObject data = boss.As<SFSObject>();
        data.Read("lv", Lv).Read("mhp", MaxHp).Read("hp", Hp).Read("tcd", AttackTotalTime);
        // "cd" is what remains of the wait, not a point in time: with now at 1000 and 40 seconds
        // left, AttackTime becomes 1040.
        AttackTime = now + data.EnsureGetLong("cd");
    }
    activity.Read("at", AttackCount).Read("sp", CostPointsSp).Read("sng", CostGoldSp).Read("ss", ReduceCDSs);
    activity.Read("cg", CostGoldCg).Read("trcd", RefreshBossCDTotalTime);
    constexpr int64_t late = 2;  // what the server and our clock round off: before, he would still be beaten
    const int64_t wait = activity.EnsureGetLong("rcd");
    // With now at 1000, a wait of 30 gives 1032, while a wait of 0 gives 1000, so IsRefreshing is
    // false at once instead of staying true for two more seconds.
    RefreshBossCDTime = now + wait + (wait > 0 ? late : 0);

    StageModels.clear();
    mNeededAttacks.clear();
    for (const SFSValue& each : activity.GetData("stage").Elements()) {
        // The reference points into the vector and holds only until the next emplace_back, so it
        // has to be filled within this pass. An entry that is no stage keeps its place here but
        // gets no row in StageModels; CurStage therefore counts the server's entries, not the
        // rows.
        int32_t& needed = mNeededAttacks.emplace_back(0);  // stays 0, as if reached, for what is no stage
        if (!each.Is<SFSObject>()) continue;
        const SFSObject stage = each.As<SFSObject>();
        needed = stage.EnsureGetInt("t");
        const Ref<RewardModel>& row = StageModels.emplace_back(Make<RewardModel>());
        row->Score = std::to_string(needed);
        row->Rewards = RewardItemFactory::Parse2RewardList(stage.GetData("ra").Elements());
    }
    UpdateStage();
}

// Takes the first threshold above AttackCount in list order, which is the next stage only if the
// thresholds ascend. With thresholds 3, 5, 10 and 4 attacks made, CurStage is 2 and CurStageReward
// is 1; from 10 attacks on both are 0.
void RTSActivityBossContainer::UpdateStage() {
    const auto next = std::ranges::find_if(mNeededAttacks, [this](int32_t needed) { return AttackCount < needed; });
    const bool isAny = next != mNeededAttacks.end();
    CurStage = isAny ? static_cast<int32_t>(next - mNeededAttacks.begin()) + 1 : 0;
    CurStageReward = isAny ? *next - AttackCount : 0;
}

void RTSActivityBossContainer::ParseLuckRewards(const SFSObject& data) {
    LuckRewards = RewardItemFactory::CreateRewardItems(data.GetData("ra").Elements());
}

// If there are no records, the previous ones stay: SendReportCmd removes those of another boss.
void RTSActivityBossContainer::AddBattleRecordListFromServer(const SFSObject& data, bool isPush,
                                                             EnumRTSGameType gameType) {
    const std::vector<SFSObject> records = data.GetData("list").Elements().Objects();
    if (records.empty()) return;
    // A push adds its records behind the known ones, while a requested list replaces them.
    if (!isPush) ListRecords.clear();
    for (const SFSObject& record : records)
        ListRecords.emplace_back(Make<RobotBoss::BattleRecordModel>())->Parse(record, gameType);
}

// A reply without the event object changes nothing, so any reply can be passed in.
void RTSActivityBossContainer::ParseEventIn(const SFSObject& reply) {
    if (const SFSValue event = reply.GetData("rts_robot_boss"); event && event.Is<SFSObject>())
        ParseActivity(event.As<SFSObject>());
}

// ---- requests ----

void RTSActivityBossContainer::SendGetInfoCmd(Callback<> onDone) {
    const auto onReply = [this, onDone](const SFSObject& reply) {
        ParseEventIn(reply);
        onDone();
    };
    RTSBossGetInfoCmd().Loading().Send({this, onReply});
}

void RTSActivityBossContainer::SendGetRankCmd(Callback<SFSObject> onDone) {
    // The ranking isn't kept here; the caller gets the raw reply.
    Command("rts.robot.boss.rank.list").Loading().Send(std::move(onDone));
}

void RTSActivityBossContainer::SendLuckyListCmd(Callback<> onDone) {
    const auto onReply = [this, onDone](const SFSObject& reply) {
        reply.Read("list", ListLucks);
        onDone();
    };
    Command("rts.robot.boss.lucky.list").Loading().Send({this, onReply});
}

void RTSActivityBossContainer::SendBossSpeedCmd(bool isGold) {
    const auto onReply = [this](const SFSObject& reply) {
        CurrentPlayerModel& player = Me();
        reply.Take("points", player.ToyPoints).Take("lg", player.Gold);
        ParseEventIn(reply);
        ToastOf("newcity_factory_speedup_success");  // "He comes sooner now."
        // Published last, so that listeners already find the new balance and RefreshBossCDTime.
        MessageBroker::Publish(RTSActivityBossRefresh());
    };
    Command("rts.robot.boss.speed").PutBool("isGold", isGold).Waiting().Send({this, onReply});
}

void RTSActivityBossContainer::SendBossClearAttackCd(Callback<> onCleared) {
    const auto onReply = [this, onCleared](const SFSObject& reply) {
        Me().UpdateGold(reply);
        ParseEventIn(reply);
        // Reads the rewards from the reply itself, not from the event inside it, and before
        // onCleared, which can then show them.
        ParseLuckRewards(reply);
        onCleared();
    };
    Command("rts.robot.boss.clear.cd").Waiting().Send({this, onReply});
}

// Clears the list first, as it may contain another boss's records.
void RTSActivityBossContainer::SendReportCmd(Callback<> onDone, EnumRTSGameType gameType,
                                             const std::string& newYearBoss) {
    const bool isNewYear = gameType == EnumRTSGameType::RTS_ACTIVITY_NEWYEAR;
    Command command(isNewYear ? "rts.alliance.boss.report.list" : RTSCommandString::RTS_BOSS_REPORT_LIST);
    // Only the new year request names its boss; for the other types newYearBoss is ignored.
    if (isNewYear) command.PutUtfString("boss_id", newYearBoss);
    const auto onReply = [this, onDone, gameType](const SFSObject& reply) {
        ListRecords.clear();
        AddBattleRecordListFromServer(reply, /*isPush=*/false, gameType);
        onDone();
    };
    command.Loading().Send({this, onReply});
}

void RTSActivityBossContainer::SendBossAttackCmd(const std::string& bossId, EnumRTSClimbAttack_Type type,
                                                 Callback<SFSObject> onDone) {
    Ptr<RTSBattleLayer> battle = RTSBattleLayer::Find();
    // Without a battle layer nothing is sent, and onDone isn't called either.
    if (!battle) return;
    // The counts check is taken when the attack is sent but asked only when goThere runs. That is
    // how a request begun in between is noticed, and GoToBattle then gets an empty id.
    const auto goThere = [this, bossId, type, onDone,
                          counts = battle->BattleMapArrangement->CountsUntilNextRequest()](const SFSObject& reply) {
        GoToBattle(reply, type, counts() ? bossId : "");
        onDone(reply);
    };
    Command(RTSCommandString::RTS_BOSS_ATTACK)
        .PutUtfString("boss_id", bossId)
        .PutInt("type", static_cast<int32_t>(type))
        .Waiting()
        .LeadsTo({this, goThere})
        .Send({this, [this, type](const SFSObject& reply) { OnAttackAnswered(reply, type); }});
}

// Only a real attack that isn't refused starts the waiting time.
void RTSActivityBossContainer::OnAttackAnswered(const SFSObject& reply, EnumRTSClimbAttack_Type type) {
    // Done before the check below, so the reply to a scouting or a refused attack also replaces
    // LuckRewards.
    ParseLuckRewards(reply);
    if (type != EnumRTSClimbAttack_Type::Attack || reply.EnsureGetInt("status") != 0) return;
    // Has to precede UpdateStage, which compares this count with the thresholds.
    reply.Take("at", AttackCount);
    UpdateStage();  // the battle shows how many more are needed
    // The wait is reckoned from the reply with the length last told by ParseActivity: at 1000 with
    // a length of 300, the next attack is possible at 1300.
    AttackTime = TimeHelper::GetWorldTimestampInSec() + AttackTotalTime;
}

// `bossId` is empty if he has started something else meanwhile.
void RTSActivityBossContainer::GoToBattle(const SFSObject& reply, EnumRTSClimbAttack_Type type,
                                          const std::string& bossId) {
    Ptr<RTSBattleLayer> battle = RTSBattleLayer::Find();
    // The status is handled before the id is checked, so a refusal is dealt with even if the
    // player has moved on.
    if (!battle || !battle->BattleMapArrangement->HandleClimbAttackRecieveStatus(reply, nullptr)) return;
    if (bossId.empty()) return;
    battle->PreparationData().ClimbAttackType = type;  // not before: if he is refused, he goes on scouting
    battle->BattleMapArrangement->OnResponseActivityBossAttack(reply, bossId);
}

/*
 * Builds the requests of battles and the campaign's map as a command name and a body of keyed
 * values. The three classes fill their body in OnConstructBody from their fields, so heroes,
 * buildings, Type and Uuid have to be set before the command is sent. The free functions return a
 * Command that is already filled, to which the sender adds what he waits for. Level ids leave in
 * two forms: the request for defenders sends the whole id, while the start of a fight and a sweep
 * send it without BattleGames::LevelOffset.
 */
#include "battle/flow/BattleCommands.h"

#include "app/KelSystemManager.h"
#include "battle/combat/BattleContainers.h"
#include "battle/flow/BattleGames.h"
#include "battle/units/config/RTSUnitClusterConfig.h"
#include "heroes/core/HeroSystem.h"
#include "heroes/core/skills/HeroSkill.h"

using namespace RTSCommandString;

// ---- the climb attack ----

RTSClimbAttackCmd::RTSClimbAttackCmd(int32_t level, int32_t pos, EnumRTSGameType gameType, FinalAction finalAction,
                                     std::vector<Handler> handlers)
    : SFSCommand(RTS_CLIMB_ATTACK),
      Level(level),
      Pos(pos),
      GameType(gameType),
      mHandlers(std::move(handlers)),
      mFinalAction(std::move(finalAction)) {}

// Both callbacks are taken by the command itself. A sender who wants to react to the reply passes
// handlers or a final action to the constructor; assigning OnResponse later would replace the
// chain.
void RTSClimbAttackCmd::OnMade() {
    OnResponse = {this, &RTSClimbAttackCmd::OnReply};
    OnErrorResponse = {this, &RTSClimbAttackCmd::OnError};
}

void RTSClimbAttackCmd::OnConstructBody(SFSObject& body) {
    body.PutInt("id", Level);
    body.PutInt("pos", Pos);
    // The type is looked up by game type. An entry with None leaves the key out of the body
    // instead of sending a zero.
    const EnumRTSGameLevelValue type = BattleGames::Of(GameType).serverType;
    // For joint attacks only the start of the fight and its result contain the type.
    if (type != EnumRTSGameLevelValue::None && GameType != EnumRTSGameType::RTS_JOINT_ATTACK)
        body.PutInt("type", static_cast<int32_t>(type));
    if (GameType == EnumRTSGameType::RTS_ACTIVITY_NEWYEAR && !Uuid.empty()) body.PutUtfString("uuid", Uuid);
}

void RTSClimbAttackCmd::OnReply(const SFSObject& reply) {
    // Handlers run in the order they were given, and an empty one is skipped without ending the
    // chain. With {A, empty, B}, B runs if A returned true; if A returned false, the loop ends and
    // the final action follows at once.
    for (const Handler& handler : mHandlers)
        if (handler && !handler(reply, this)) break;
    mFinalAction(this);
}

void RTSClimbAttackCmd::OnError(const std::string& code) { HanlePopDuplicateMsg(code); }

// ---- the start of a fight ----

// An id up to the offset is sent as it is. Results subtract the offset from every id.
RTSClimbTowerStartFightCmd::RTSClimbTowerStartFightCmd(int32_t id, int32_t pos)
    : SFSCommand(RTS_START_FIGHT_CLIMBTOWER),
      mId(id > BattleGames::LevelOffset ? id - BattleGames::LevelOffset : id),
      mPos(pos) {}

// Adds to the lists and doesn't clear them, so a second call on the same command would name the
// heroes twice. It has to run before the command is sent.
void RTSClimbTowerStartFightCmd::PrepareHeroAndSoldier(const BattleUnitConfigContainer& configs) {
    Ptr<HeroSystem> system = Systems().Hero();
    for (const Ref<RTSUnitClusterConfig>& config : configs.AttackerConfigs) {
        if (!config) continue;
        // The hero is named before he is looked up: one who isn't in the player's list, or who has
        // no skill, is still sent, but adds no troops.
        mHeroes.push_back(config->CfgHeroUid);
        Ptr<HeroCardInfo> hero = system ? system->HeroListManager.GetHeroByUUID(config->CfgHeroUid) : nullptr;
        if (!hero || !hero->Skill) continue;
        // The server knows one number for each kind of troops: if heroes have the same ones, the last one's counts.
        mSoldiers.PutInt(std::to_string(hero->Skill->GetHeroRTSTroopId()), hero->Skill->GetHeroRTSTroopLeadership());
    }
}

void RTSClimbTowerStartFightCmd::OnConstructBody(SFSObject& body) {
    body.PutInt("id", mId);
    body.PutInt("pos", mPos);
    body.PutSFSArray("heroes", mHeroes);
    body.PutSFSObject("soldiers", mSoldiers);
    // Without a type or a target the keys are missing from the body, which is how a plain campaign
    // level is told from the others.
    if (Type != EnumRTSGameLevelValue::None) body.PutInt("type", static_cast<int32_t>(Type));
    if (!Uuid.empty()) body.PutUtfString("uuid", Uuid);
}

// ---- his own buildings ----

RTSResBuildingPlaceCmd::RTSResBuildingPlaceCmd(int32_t pos)
    : SFSCommand(RTS_RES_PLACE_BUILDING, EnumTimeoutBehavior::ReSend), mPos(pos) {}

// The axes are exchanged here, and z comes before x in the parameters. A building at x 34 and z 30
// is called with (id, 30, 34) and sent as X 30, Y 34. Both are plain integers, so the compiler
// won't notice a mix-up.
void RTSResBuildingPlaceCmd::AddBuilding(int32_t id, int32_t z, int32_t x) {
    SFSObject building;
    building.PutInt("ID", id);
    building.PutInt("X", z);
    building.PutInt("Y", x);
    Buildings.AddSFSObject(building);
}

void RTSResBuildingPlaceCmd::OnConstructBody(SFSObject& body) {
    body.PutSFSArray("map_info", Buildings);
    body.PutInt("pos", mPos);
}

// ---- the campaign's map ----

Command ClimbTowerGetInfoCMD(int32_t viewTypes) { return Command(CLIMBTOWER_GET_INFO).PutInt("rf_key", viewTypes); }

Command ClimbTowerUnlock(int32_t areaId, int32_t gold) {
    // With 0 gold the body has "gold" 0 and no "show_gold"; with 50 it has 50 under both keys.
    Command command = Command(CLIMBTOWER_UNLOCK).PutInt("id", areaId).PutInt("gold", gold);
    // The price that he was shown, as in other purchases. Our game server reads only "gold".
    if (gold > 0) command.PutInt("show_gold", gold);
    return command;
}

// The server counts the box's rewards from 1.
Command RTSClimbGetBoxRewardCmd(int32_t index) { return Command(RTS_BOX_REWARD).PutInt("index", index + 1); }
Command RTSClimbClearBoxCDCmd() { return Command(RTS_BOX_CD_CLEAR); }
Command RTSUnlockChestGetCmd(int32_t id) { return Command(RTS_UNLOCK_CHEST_GET).PutInt("id", id); }
// The index is sent unchanged, unlike that of the box above, so the caller has to count from 1
// himself.
Command RTSStageRewardCmd(int32_t room, int32_t index) {
    return Command(RTS_STAGE_REWARD).PutInt("room", room).PutInt("index", index);
}
Command RTSAllianceGVEOpenCmd(int32_t level) {
    return Command(RTS_ALLIANCE_GVE_OPEN).PutInt("level", level).TimeoutIn(BattleGames::ResultPatience);
}
Command RTSItemRefreshCmd(const std::string& uuid, int32_t num, const std::string& view) {
    return Command(RTS_ITEM_REFRESH).PutUtfString("uuid", uuid).PutInt("num", num).PutUtfString("ref", view);
}
Command RTSResLevelRefreshCmd(int32_t pos, int32_t resType) {
    return Command(RTS_RES_LEVEL_REFRESH).PutInt("pos", pos).PutInt("res_type", resType);
}
Command RTSResRewardGetCmd(int32_t resType) { return Command(RTS_RES_REWARD_GET).PutInt("res_type", resType); }
Command RTSResBattleRecordCmd() { return Command(RTS_RES_BATTLE_RECORD); }
Command RTSBossGetInfoCmd() { return Command("rts.robot.boss.info"); }

// A sweep is sent as the result of a won fight, with the tool's id under "sweep" in addition. The
// offset is subtracted without a check, so levelId must be the whole id: one that was already
// reduced would be reduced again.
Command RTSSweepCmd(int32_t levelId, int32_t pos, const std::string& toolId, EnumRTSGameLevelValue type) {
    Command command = Command(RTS_FIGHT_RESULT_CLIMBTOWER)
                          .PutInt("id", levelId - BattleGames::LevelOffset)
                          .PutInt("pos", pos)
                          .PutBool("win", true)
                          .PutUtfString("sweep", toolId)
                          .TimeoutIn(BattleGames::ResultPatience);
    if (type != EnumRTSGameLevelValue::None) command.PutInt("type", static_cast<int32_t>(type));
    return command;
}

// ---- known to the server, but no view sends them ----

Command RTSStartFightCmd(int32_t id) { return Command(RTS_START_FIGHT).PutInt("id", id); }
Command RTSFieldAttackCmd() { return Command(RTS_FIELD_ATTACK); }
Command RTSFieldReleaseAttackCmd() { return Command(RTS_FIELDRELEASE_ATTACK); }
Command RTSAllianceTacticsCmd() { return Command(RTS_ALLIANCE_TACTICS); }
Command RTSChallengeOpenCmd() { return Command(RTS_CHALLENGE_OPEN); }
Command RTSBossReportListCmd() { return Command(RTS_BOSS_REPORT_LIST); }
// The reward is key and value at once.
Command GetGuideCommand(const std::string& reward) { return Command(GET_GUIDE_CMD).PutUtfString(reward, reward); }

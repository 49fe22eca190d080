/*
 * Builds the message that reports a finished battle to the server. Callers fill the public fields
 * and the lists first; OnConstructBody then copies them into the body: the keys of every battle,
 * the statistics, and last the keys that the game type's table row asks for. The derived classes
 * here pass no game type, so they skip that last step and add their own keys after the base's.
 */
#include "battle/flow/result/RTSFightResultCmd.h"

#include "app/KelSystemManager.h"
#include "battle/flow/BattleGames.h"
#include "battle/flow/RTSCommandString.h"
#include "net/NetSystem.h"

using namespace BattleGames;

RTSFightResultCmd::RTSFightResultCmd(std::string commandName, EnumRTSGameType gameType)
    : SFSCommand(std::move(commandName), ResultPatience, EnumTimeoutBehavior::None), mGameType(gameType) {
    // A result is worth minutes of fighting: one that never left the client goes out with the next login. Any other may
    // have been booked, and isn't sent again.
    OnTimeout = [this] {
        // An empty CommandID marks a result that hasn't gone out. Both conditions must hold:
        // without a connection nothing is sent from here.
        if (CommandID.empty() && Systems().Net()->SFS().IsConnected()) Send();
    };
}

// Only for types that IsReported accepts: the others have no command name in their row, and a
// string can't be made from a null pointer.
RTSFightResultCmd::RTSFightResultCmd(EnumRTSGameType gameType)
    : RTSFightResultCmd(Of(gameType).resultCommand, gameType) {}

// The row's command name serves as the flag, as a null pointer converts to false.
bool RTSFightResultCmd::IsReported(EnumRTSGameType gameType) { return Of(gameType).resultCommand; }

void RTSFightResultCmd::AddSoldier(const std::string& armyId, int32_t num) {
    SFSObject soldier;
    soldier.PutUtfString("army_id", armyId);
    soldier.PutInt("num", num);
    Soldiers.AddSFSObject(soldier);
}

void RTSFightResultCmd::AddHero(const std::string& uuid, int32_t specId, int32_t level, int32_t star,
                                int32_t rankLevel) {
    SFSObject hero;
    hero.PutUtfString("uuid", uuid);
    hero.PutInt("sid", specId);
    hero.PutInt("l", level);
    hero.PutInt("s", star);
    hero.PutInt("r", rankLevel);
    Heroes.AddSFSObject(hero);
}

// Sets a flag of its own, so that a morale of 0 is sent as well. Without this call the statistics
// have neither of the two keys.
void RTSFightResultCmd::InitStatuses(int32_t initMorale, const std::string& robotId) {
    mHasStatuses = true;
    mInitMorale = initMorale;
    mRobotId = robotId;
}

// The unit of both numbers is the caller's choice: shares of the whole life for GVE, points for a
// boss. Entries are kept in any case, but AddKeysOfKind sends them only if the row has DamagedKey.
void RTSFightResultCmd::AddDamaged(int32_t id, int32_t unitType, float healthLeft, float healthChange) {
    SFSObject defender;
    defender.PutInt("id", id);
    defender.PutInt("cid", unitType);
    defender.PutFloat("cur", healthLeft);
    defender.PutFloat("delta", healthChange);
    mDamagedDefenders.AddSFSObject(defender);
}

// A diedCount of 0 is valid, as CalculateResLevelResult also adds heroes without losses.
void RTSFightResultCmd::AddDiedHero(const std::string& uuid, int32_t soldierCount, int32_t diedCount) {
    SFSObject hero;
    hero.PutUtfString("uuid", uuid);
    hero.PutInt("ta", soldierCount);
    hero.PutInt("da", diedCount);
    mDiedHeroes.AddSFSObject(hero);
}

// Overrides call this first and then add their keys. Without a game type the body gets no "id",
// "pos" or "type".
void RTSFightResultCmd::OnConstructBody(SFSObject& body) {
    body.PutBool("win", Win);
    body.PutSFSArray("soldiers", Soldiers);
    body.PutSFSObject("stat", Statistics());
    if (mGameType != EnumRTSGameType::None) AddKeysOfKind(body);
}

SFSObject RTSFightResultCmd::Statistics() const {
    SFSObject stat;
    stat.PutSFSArray("hero", Heroes);
    stat.PutInt("skill", Skill);
    stat.PutInt("skill_flag", SkillFlag);
    stat.PutInt("retreat", Win ? 0 : 1);  // to the server, 1 says that he didn't win
    if (mHasStatuses) {
        stat.PutInt("init_morale", mInitMorale);
        if (!mRobotId.empty()) stat.PutUtfString("robot_id", mRobotId);
    }
    return stat;
}

void RTSFightResultCmd::AddKeysOfKind(SFSObject& body) const {
    const BattleGame& game = Of(mGameType);
    // The row's keys are bits of one number, and each group below is sent only if its bit is set.
    const auto has = [&game](BattleResultKey key) { return game.resultKeys & key; };
    // The client's ids include the offset, the server's don't: LevelOffset + 7 is sent as 7.
    body.PutInt("id", Id - LevelOffset);
    body.PutInt("pos", Pos);
    if (game.serverType != EnumRTSGameLevelValue::None) body.PutInt("type", static_cast<int32_t>(game.serverType));
    if (has(RobotKey) && !CrazyRobotId.empty()) body.PutUtfString("robot", CrazyRobotId);
    if (has(DamagedKey)) body.PutSFSArray("damaged", mDamagedDefenders);
    if (has(HeroesKey)) body.PutSFSArray("heroes", mDiedHeroes);
    if (has(NewYearKeys)) {
        if (!Uuid.empty()) body.PutUtfString("uuid", Uuid);
        body.PutInt("goods_count", GoodsBoxNum);
    }
    if (has(StarKeys)) {
        // Whoever builds a result of this kind has to set both, or the defaults 1 and 300 are
        // sent.
        body.PutInt("star", Star);
        body.PutInt("time", Time);
    }
    if (has(BattleKey)) body.PutSFSObject("battle", BattleData);
}

// ---- for a point on the world's map ----

RTSFieldResultCmd::RTSFieldResultCmd(int32_t pointId) : RTSFightResultCmd(RTSCommandString::RTS_FIELD_RESULT) {
    Id = pointId;
}

void RTSFieldResultCmd::OnConstructBody(SFSObject& body) {
    RTSFightResultCmd::OnConstructBody(body);
    // The point's id goes out as it is, without the offset that AddKeysOfKind subtracts.
    body.PutInt("point_id", Id);
}

RTSFieldReleaseResultCmd::RTSFieldReleaseResultCmd(int32_t pointId)
    : RTSFightResultCmd(RTSCommandString::RTS_FIELDRELEASE_RESULT) {
    Id = pointId;
}

void RTSFieldReleaseResultCmd::AddDefender(int32_t life, int32_t configId) {
    SFSObject defender;
    defender.PutInt("p2", life);
    defender.PutInt("id", configId);
    Defenders.AddSFSObject(defender);
}

void RTSFieldReleaseResultCmd::OnConstructBody(SFSObject& body) {
    RTSFightResultCmd::OnConstructBody(body);
    body.PutInt("point_id", Id);
    body.PutSFSArray("rts_data", Defenders);
}

// ---- against a boss ----

RTSBossResultCmd::RTSBossResultCmd() : RTSFightResultCmd(RTSCommandString::RTS_BOSS_RESULT) {}

// Fills a list of its own. What the inherited AddDamaged with four arguments collects isn't sent
// by this class, as it has no game type.
void RTSBossResultCmd::AddDamaged(int32_t id, int32_t damageHp) {
    SFSObject part;
    part.PutInt("id", id);
    part.PutInt("d", damageHp);
    Damageds.AddSFSObject(part);
}

void RTSBossResultCmd::OnConstructBody(SFSObject& body) {
    RTSFightResultCmd::OnConstructBody(body);
    // The base leaves out its own "damaged" list here, so the key is written once.
    body.PutSFSArray("damaged", Damageds);
}

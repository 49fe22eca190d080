/*
 * Fills a player's model from server data and answers questions about his alliance, looks and
 * gold. PlayerModel::ParseFrom serves both kinds of player and reaches the differences through the
 * virtual IsSelf and SaCoin. CurrentPlayerModel runs it first and then adds what is told only of
 * the signed-in player. His sand coins and agent type live in other systems, so the overrides look
 * there.
 */
#include "player/models/PlayerModel.h"

#include <algorithm>

#include "alliance/core/AllianceModel.h"
#include "app/audio/AudioSystem.h"
#include "app/specs/SmallSpecs.h"
#include "city/resources/ResourceSystem.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/profession/PlayerAgentEffectProvider.h"
#include "worldmap/core/WorldMapSpec.h"

namespace {

// Only a whole number names a server.
void TakeServerId(const SFSObject& data, const char* key, int32_t& id) {
    // A missing key leaves the id as it was, while a value of another type, such as a text, resets
    // it to 0.
    if (SFSValue value = data.GetData(key))
        id = value.Is<int32_t>() || value.Is<int64_t>() ? static_cast<int32_t>(value.ToLong()) : 0;
}

std::string PictureOr(const std::string& chosen, const char* plain) {
    // An empty text and "0" both mean that nothing was chosen.
    return chosen.empty() || chosen == "0" ? plain : chosen;
}

}  // namespace

void PlayerModel::ParseFrom(const SFSObject& data) {
    data.Take("uid", Uid).Take("name", Name).Take("nickName", NickName).Take("level", Level);
    data.Take("pic", HeadPic).Take("pic", Pic);  // one for views to watch, and a plain copy
    data.Take("gmFlag", GMFlag).Take("power", Power).Take("pointId", PointId).Take("officer", BattleOfficerId);
    const SFSValue type = data.GetData("agentType");
    // A number that the enum doesn't name is ignored, and the earlier type stays.
    if (type && IsNamed(EnumPlayerAgentType{type.ToInt()})) type.Fill(mAgentType);
    data.Take("battleWin", BattleWin).Take("battleLose", BattleLose).Take("defenseWin", DefenseWin);
    data.Take("attackWin", AttackWin).Take("attackLose", AttackLose).Take("detectNum", DetectNum);
    data.Take("armyKill", ArmyKill).Take("armyDead", ArmyDead).Take("armyCure", ArmyCure).Take("cityDes", CityDes);
    data.Take("serverName", ServerName).Take("crossKingScoreSrcServerId", CrossKingScoreSrcServerId);
    TakeServerId(data, "serverId", ServerId);
    TakeServerId(data, "merge_server_id", MergeServerId);
    data.Take("titleId", TitleId).Take("achieveNum", AchieveNum).Take("score", Score).Take("medal", Medal);
    data.Take("maxExp", MaxExp).Take("exp", Exp).Take("vip", Vip).Take("market", Market);
    if (SFSValue end = data.GetData("vipEndTime")) VipEndTime = static_cast<int32_t>(end.ToLong());
    data.Take("picVer", PicVer).Take("recordPicVer", RecordPicVer).Take("showEquip", ShowEquip);
    // SaCoin is virtual: this is mSaCoin for others, and for the signed-in player the SandCoin
    // property of ResourceSystem once that exists.
    ReactiveProperty<int64_t> coins = SaCoin();  // the player's own are in his stock
    data.Take("sa_coin", coins).Take("lastUpdateTime", LastUpdateTime);
    if (const SFSObject alliance = data.GetSFSObject("alliance")) {
        // The key is looked up one level deeper if the alliance object itself holds an "alliance";
        // otherwise it is taken from data as usual.
        const bool isWrappedTwice = alliance.ContainsKey("alliance");  // as live servers may do
        (isWrappedTwice ? alliance : data).Take("alliance", Alliance);
    }
    data.Take("lightScience", LightScience).Take("military_rank", MilitaryRank);
    // The signed-in player's type is set to Self by his constructor and must not be overwritten.
    if (!IsSelf()) data.Take("friend_type", FriendType);
    data.Take("commander_border_id", InfoSkin).Take("migrate_state", IsForeverMigrationStateInWorld);
    data.Take("roleImage", RoleImage);
}

// An alliance object without an id counts as none.
bool PlayerModel::IsInAlliance() const { return Alliance && !Alliance->UId.empty(); }

// For the player himself, IsInAlliance goes by AllianceId: Alliance may still be missing.
bool PlayerModel::IsInForeverMigrationAlliance() const {
    // An OServerId below 1 names no server. A player on server 3 whose alliance has 5 passes this
    // test, one whose alliance has 3 doesn't.
    return Tuning().Switch.ItemSwitch.CrossAllianceSwitch && !User().IsInAnyCrossServerState() && IsInAlliance() &&
           Alliance && Alliance->OServerId >= 1 && Alliance->OServerId != ServerId;
}

std::string PlayerModel::GetHeadPic() const { return PictureOr(HeadPic.Value(), PlayerHeadSpec::CommonHead); }
std::string PlayerModel::GetInfoSkin() const { return PictureOr(InfoSkin.Value(), "7000"); }

std::string PlayerModel::GetFormatedName() const {
    // Alliance is tested as well, because IsInAlliance can be true for the signed-in player while
    // the pointer is still null.
    return WorldMapSpec::GetFormattedPlayerNameFlat(IsInAlliance() && Alliance ? Alliance->Abbr : "", Name.Value());
}

void CurrentPlayerModel::ParseFrom(const SFSObject& data) {
    PlayerModel::ParseFrom(data);
    // Gold must be read before mPreGold copies it, or the next total would be compared with an
    // outdated one.
    UpdateGold(data);
    mPreGold = Gold.Value();  // a watch that begins only after the login has nothing to sound
    data.Take("payTotal", PayTotalGoldNumber).Take("max_gold", JapanMaxGoldNumber).Take("payLevel", PayLevel);
    data.Take("allianceId", AllianceId).Take("relinquishEndTime", RelinquishEndTime);
    data.TakeFlag("isfirstJoin", IsFirstJoin);
    data.Take("pic_banTime", PicBanTime).Take("banCount", PicBanCount).Take("nextUpdateTime", PicNextUpdateTime);
    data.Take("modify_name", IsModifyNickName).Take("reg_country", RegisterCountry);
    UpdateToyPoint(data);
}

void CurrentPlayerModel::ParseFromAllianceBoss(const SFSObject& data) {
    data.Take("lat", AllianceBossFightLeftCount).Take("sw", AllianceBossSwitch_Colossus);
}

EnumPlayerAgentType CurrentPlayerModel::AgentType() const {
    // What the base class parsed into mAgentType is not consulted for the signed-in player.
    return Systems().Player()->AgentEffectProvider.CurAgentType;
}

ReactiveProperty<int64_t> CurrentPlayerModel::SaCoin() const {
    Ptr<ResourceSystem> resources = Systems().Resource();
    // Until ResourceSystem exists, the base class's own property stands in.
    return resources ? resources->Model.GetResPropertyByType(EnumWorldResourceType::SandCoin) : PlayerModel::SaCoin();
}

void CurrentPlayerModel::UpdateToyPoint(const SFSObject& data) {
    data.Take(data.ContainsKey("p") ? "p" : "points", ToyPoints);  // live servers may send either
}

// A negative amount takes gold away: 50 and -80 end at 0.
void CurrentPlayerModel::AddGold(int64_t gold) { Gold.SetValue(std::max<int64_t>(Gold.Value() + gold, 0)); }

int64_t CurrentPlayerModel::GetOutLimitGold(int64_t addGold) const {
    // With 900 in hand and a limit of 1000, adding 300 gives 200 too many, and adding 50 gives 0.
    return std::max<int64_t>(Gold.Value() + addGold - JapanMaxGoldNumber, 0);
}

void CurrentPlayerModel::TryPlayUseGoldAudio(int64_t gold) {
    if (Ptr<AudioSystem> audio = Systems().Audio(); audio && gold < mPreGold) audio->PlayUIAudio("use_gold");
    // The total is remembered even when nothing sounds, so each call compares with the one before:
    // 100, 80, 80 sounds once.
    mPreGold = gold;
}

CurrentPlayerModel& Me() { return Systems().Player()->PlayerInfo; }

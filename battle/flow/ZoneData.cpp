/*
 * Takes in the state of the campaign's map, whether pushed by the server or requested, and passes
 * it to RTSZone and the provider. Both ways end in HandleData, which picks the parts to read by a
 * bit mask and runs each one's parser from a table. If the zone's scene is showing, a coroutine
 * for each part then waits for the map and announces the change. A short log of what was read is
 * kept, and battle records are parsed separately at the end.
 */
#include "battle/flow/ZoneData.h"

#include "activities/framework/ActivitySystem.h"
#include "app/KelSystemManager.h"
#include "battle/campaign/RTSZoneContainers.h"
#include "battle/campaign/RTSZoneLayer.h"
#include "battle/flow/BattleCommands.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/text/Format.h"
#include "heroes/core/HeroCardInfo.h"
#include "net/NetSystem.h"
#include "scene/core/SceneSystem.h"

namespace {

using Provider = RTSZoneProvider&;

// A missing key and a value of another type both give a null object, so callers need a single
// test.
SFSObject ObjectIn(const SFSObject& data, const char* key) {
    const SFSValue value = data.GetData(key);
    return value && value.Is<SFSObject>() ? value.As<SFSObject>() : SFSObject(nullptr);
}

SFSArray ArrayIn(const SFSObject& data, const char* key) {
    const SFSValue value = data.GetData(key);
    return value && value.Is<SFSArray>() ? value.As<SFSArray>() : SFSArray(nullptr);
}

void ParseLevelNormal(const SFSObject& data, Provider provider) {
    std::vector<int32_t> passed;
    data.Read("pata_pass_lv", passed);
    RTSZone::SetPassGameLevels(passed);
    // Called even if the arrays are missing, in which case it gets null arrays. The level lists
    // below are handed over only when they were sent.
    RTSZone::ParseCloudDatas(ArrayIn(data, "unlock_cloud"), ArrayIn(data, "lock_cloud_info"));
    data.Take("free_lv", provider.FreeSweepInfo).Take("free_num", provider.FreeSweepNum);
    if (const SFSArray levels = ArrayIn(data, "levels"))
        RTSZone::SetGameLevels(RTSZone::EnumRtsGameLevelType::Mainline, levels);
    if (data.ContainsKey("fr")) provider.IsRefreshLevel.SetValue(data.EnsureGetInt("fr") > 0);
    if (const SFSArray levels = ArrayIn(data, "game_levels"))
        RTSZone::SetGameLevels(RTSZone::EnumRtsGameLevelType::Dynamic, levels);
    // Unlike "fr" above, this is set on every pass, whether or not the reply has the key.
    provider.FirstWinFlag.SetValue(data.EnsureGetBool("firstwinRd"));
    if (data.ContainsKey("pre")) RTSZone::TryParsePreTime(data);
}

void ParseLevelEx(const SFSObject& data, Provider provider) {
    if (const SFSArray levels = ArrayIn(data, "res_levels")) RTSZone::ParseResLevels(levels);
    data.Take("rb", provider.BattleRecordRed);
    if (data.ContainsKey("hra")) RTSZone::SetAttackedFlag();
    // Gets a null object when "boss" is missing, whereas the other lists here are skipped if they
    // weren't sent.
    RTSZone::SetBossLevels(ObjectIn(data, "boss"));
    if (const SFSObject levels = ObjectIn(data, "gve_levels")) RTSZone::ParseGVELevels(levels);
}

void ParseActivity(const SFSObject& data, Provider) {
    constexpr int32_t order = 10;
    if (const SFSObject war = ObjectIn(data, "rts_war_game")) RTSZone::ParseStrikeBack(war);
    const SFSObject robotBoss = ObjectIn(data, "rts_robot_boss");
    if (robotBoss) RTSZone::ParseActivityBoss(robotBoss, data);
    // Runs on every pass, so a reply without "rts_robot_boss" marks this boss as not open.
    RTSZone::SetActivityBossOpen(bool(robotBoss));
    const SFSObject personalBoss = ObjectIn(data, "rpb_info");
    Ptr<ActivityInfo> event = GetActivityInfoByType(EnumActivityEventType::KEventTypeRTS_Personal_boss);
    // Needs both the server's data and a registered event of this type; with either missing, the
    // event stays as it was.
    if (!personalBoss || !event) return;
    event->DisplayGroup = EnumActivityDisplayGroup::RTS;
    event->ParseFrom(personalBoss);
    // Set after ParseFrom, so this order stands whatever ParseFrom writes.
    event->OrderId = order;
}

void ParseReward(const SFSObject& data, Provider provider) {
    if (const SFSArray chests = ArrayIn(data, "kaiyun_chest")) RTSZone::ParseChests(chests);
    const SFSObject box = ObjectIn(data, "box");
    if (box) {
        // Asked before ParseBox stores the box, so the answer can't depend on what that call
        // changes.
        const bool opens = provider.IsAutoOpenBoxView(box);
        RTSZone::ParseBox(box);
        // Forced, so that listeners hear of a new box even if the flag was already true. Without a
        // box, AutoOpenBoxFlag keeps its last value.
        provider.BoxViewFlag.SetValueAndForceNotify(true);
        provider.AutoOpenBoxFlag.SetValue(opens);
    } else {
        provider.BoxViewFlag.SetValueAndForceNotify(false);
    }
    const SFSArray stages = ArrayIn(data, "stages");
    if (stages) RTSZone::ParseStageDataFromServer(stages);
    provider.StageViewFlag.SetValue(bool(stages));
}

void ParseOther(const SFSObject& data, Provider) { RTSZone::ParseRefresh(data); }

// Each type is one bit of the mask that HandleData tests, and the order of the rows is the order
// of parsing. The names appear only in the history.
constexpr struct {
    EnumRTSZoneViewType type;
    const char* name;
    void (*parse)(const SFSObject& data, Provider provider);
} parts[] = {
    {LEVEL_NORMAL, "LEVEL_NORMAL", ParseLevelNormal},
    {LEVEL_EX, "LEVEL_EX", ParseLevelEx},
    {ACTIVITY, "ACTIVITY", ParseActivity},
    {REWARD, "REWARD", ParseReward},
    {OTHER, "OTHER", ParseOther},
};

// Once its map stands.
Routine NotifyView(EnumRTSZoneViewType type) {
    while (!RTSZone::InitMapView()) co_await Wait::Frame();
    MessageBroker::Publish(RTSRefreshMapMessage{type});
    if (type == LEVEL_NORMAL) RTSZone::LocateOnce();
    if (type == REWARD) MessageBroker::Publish(RTSStageRefreshMessage());
    // Just LEVEL_EX goes on from here, as its lock check also has to wait for the view.
    if (type != LEVEL_EX) co_return;
    while (!RTSZone::HasView()) co_await Wait::Frame();
    RTSZone::CheckGveLock();
}

}  // namespace

void ClimbTowerGetInfoParser::OnMade() {
    mPush = Systems().Net()->SFS().AddPushCommandHandler("push.init.rts.zone",
                                                         {this, &ClimbTowerGetInfoParser::HandleData});
}

void ClimbTowerGetInfoParser::SendGetInfoCMD(int32_t viewTypes) {
    ClimbTowerGetInfoCMD(viewTypes).Send({this, [this](const SFSObject& reply) {
                                              // A reply without "pata_pass_lv" is dropped here,
                                              // while a push goes to HandleData unconditionally.
                                              if (reply.ContainsKey("pata_pass_lv")) HandleData(reply);
                                          }});
}

void ClimbTowerGetInfoParser::HandleData(const SFSObject& data) {
    constexpr size_t remembered = 50;
    Ptr<RTSZoneProvider> provider = RTSZone::Provider();
    if (!provider) return;
    // Without "rf_key" the data counts as complete, and all parts are read from it.
    const int32_t types = data.ContainsKey("rf_key") ? data.EnsureGetInt("rf_key") : static_cast<int32_t>(ALL);
    const bool isShown = Systems().Scene()->SceneContext().CurrentSceneType() == SceneType::RTSZone;
    std::string keys;
    for (const std::string& key : data.GetKeys()) keys += "【" + key + "】";
    for (const auto& part : parts) {
        if (!(types & part.type)) continue;
        Guard("a part of the campaign's map", [&] { part.parse(data, *provider); });
        // Elsewhere the data is still parsed, but no routine starts, as it would go on polling for
        // a map that isn't there.
        if (isShown) NotifyView(part.type).Start(this);
        mHistory.push_back(Format("{0}:{1}\n", part.name, keys));
        // The limit counts parts, not replies: a reply with all five takes five entries, so 50 may
        // cover just ten replies.
        if (mHistory.size() > remembered) mHistory.pop_front();
    }
}

std::string ClimbTowerGetInfoParser::GetHistoryLog() const {
    std::string log;
    for (const std::string& reading : mHistory) log += reading;
    return log;
}

void RTSBattleRecordModel::ParseFrom(const SFSObject& data) {
    data.Take("pos", Pos).Take("res_type", ResType).Take("att_n", AttackName).Take("att_t", AttackTime);
    data.Take("att_w", AttackWin).Take("battle_type", BattleType);
    // Emptied first, so that parsing into the same record again doesn't append to the old heroes.
    Heroes.clear();
    for (const SFSObject& record : data.GetData("heroes").Elements().Objects()) {
        // Added before the card is known, so each record keeps its entry and its troop counts even
        // if Info turns out not to be a hero card.
        Hero& hero = Heroes.emplace_back();
        hero.Info = RewardItemFactory::CreateRewardHeroBox(record, false);
        if (Ptr<HeroCardInfo> card = Cast<HeroCardInfo>(hero.Info)) {
            if (record.ContainsKey("star")) card->SetStar(record.EnsureGetInt("star"));
            if (record.ContainsKey("level")) card->SetLevel(record.EnsureGetInt("level"));
            if (record.ContainsKey("rank")) card->SetRankLevel(record.EnsureGetInt("rank"));
        }
        record.Take("ta", hero.AllTroops).Take("da", hero.DeathTroops);
    }
    if (!data.ContainsKey("abbr")) return;
    data.Take("abbr", AllianceName);
    // Comes last because it needs the plain name read above: "Leo" with the abbreviation "ABC"
    // becomes "(ABC)Leo".
    AttackName = Format("({0}){1}", AllianceName, AttackName);
}

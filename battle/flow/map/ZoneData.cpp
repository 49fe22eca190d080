/*
 * Reads the server's campaign data into the zone layer's containers and flags, then tells the
 * map's views. Pushes and replies both reach HandleData, where the bits of `rf_key` choose parsers
 * from a table; if the map is the current scene, a coroutine per part waits for the map and
 * notifies. For some keys absence means "unchanged", for others "gone", so check which applies
 * before altering a parser. ParseEventsOfZone reuses two of the parsers for another reply, and the
 * record of an attack is read on its own.
 */
#include "battle/flow/map/ZoneData.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "app/KelSystemManager.h"
#include "battle/campaign/ClimbTowerRooms.h"
#include "battle/campaign/GameLevelContainers.h"
#include "battle/campaign/RTSBoxContainers.h"
#include "battle/campaign/RTSResGameLevelsContainer.h"
#include "battle/campaign/RTSZoneLayer.h"
#include "battle/campaign/ZoneMessages.h"
#include "battle/campaign/views/RTSZoneView.h"
#include "battle/flow/BattleCommands.h"
#include "battle/modes/ZoneModes.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/text/Format.h"
#include "heroes/core/HeroCardInfo.h"
#include "net/NetSystem.h"
#include "scene/core/SceneContext.h"
#include "scene/layers/UIViewLayer.h"
#include "worldmap/core/WorldMapSpec.h"

namespace {

SFSObject ObjectIn(const SFSObject& data, const char* key) {
    // A value of another type counts as missing. The null object tests as false, which the callers
    // use to skip a part.
    const SFSValue value = data.GetData(key);
    return value && value.Is<SFSObject>() ? value.As<SFSObject>() : SFSObject(nullptr);
}

// An array of any type; an empty one when there is none.
SFSArray ArrayIn(const SFSObject& data, const char* key) {
    const SFSValue value = data.GetData(key);
    return value ? value.Elements() : SFSArray(nullptr);
}

void ParseLevelNormal(const SFSObject& data, RTSZoneLayer& zone) {
    RTSZoneProvider& provider = *zone.Provider;
    GameLevelDataContainer& levels = *zone.GameLevelsContainer;
    data.Read("pata_pass_lv", levels.PassGameLevels);
    zone.RoomContainer->ParseCloudDatas(ArrayIn(data, "unlock_cloud"), ArrayIn(data, "lock_cloud_info"));
    data.Take("free_lv", provider.FreeSweepInfo).Take("free_num", provider.FreeSweepNum);
    // A missing list leaves the levels already known as they are, so a message may carry just one
    // of the two kinds.
    if (const SFSArray mainline = ArrayIn(data, "levels")) levels.Parse(EnumRtsGameLevelType::Mainline, mainline);
    if (const SFSArray dynamic = ArrayIn(data, "game_levels")) levels.Parse(EnumRtsGameLevelType::Dynamic, dynamic);
    // A count above zero means new levels can be had; without the key the last answer stands.
    if (data.ContainsKey("fr")) provider.IsRefreshLevel.SetValue(data.EnsureGetInt("fr") > 0);
    // Written at every reading, so it replaces the true that ParseBattleOverData sets after a
    // first win.
    provider.FirstWinFlag.SetValue(data.EnsureGetBool("firstwinRd"));
    zone.RefreshGameLevelsContainer->RTSUser.TryParsePreTime(data);
}

void ParseLevelEx(const SFSObject& data, RTSZoneLayer& zone) {
    if (const SFSArray levels = ArrayIn(data, "res_levels")) zone.ResGameLevelsContainer->Parse(levels);
    data.Take("rb", zone.Provider->BattleRecordRed);
    // The key's presence is enough, whatever its value, and nothing here takes the flag back.
    if (data.ContainsKey("hra")) zone.ResGameLevelsContainer->AttackedFlag = true;
    zone.BossGameLevelsContainer->Parse(ObjectIn(data, "boss"));  // without one, the last boss has left
    if (const SFSObject levels = ObjectIn(data, "gve_levels")) zone.GVEGameLevelsContainer->Parse(levels);
}

void ParseActivity(const SFSObject& data, RTSZoneLayer& zone) {
    if (const SFSObject war = ObjectIn(data, "rts_war_game")) zone.StrikeBackContainer->ParseActivity(war);
    const SFSObject robotBoss = ObjectIn(data, "rts_robot_boss");
    if (robotBoss) {
        zone.ActivityBossContainer->ParseActivity(robotBoss);
        // Gets the whole message, not just the boss's object as the line above does.
        zone.ActivityBossContainer->ParseLuckRewards(data);
    }
    // Set outside the condition, so that a message without the robot boss closes the event.
    zone.ActivityBossContainer->Open = bool(robotBoss);
    if (const SFSObject personalBoss = ObjectIn(data, "rpb_info"))
        ParseBossEvent(EnumActivityEventType::KEventTypeRTS_Personal_boss, personalBoss);
}

void ParseReward(const SFSObject& data, RTSZoneLayer& zone) {
    RTSZoneProvider& provider = *zone.Provider;
    if (const SFSArray chests = ArrayIn(data, "kaiyun_chest")) zone.ChestContainer->Parse(chests);
    const SFSObject box = ObjectIn(data, "box");
    if (box) {
        // Asked before the parse below, which overwrites the stage it compares with: known First
        // and new Second give true.
        const bool opens = provider.IsAutoOpenBoxView(box);
        zone.BoxContainer->BoxData.Parse(box);
        provider.BoxViewFlag.SetValueAndForceNotify(true);  // its view also shows the box's new data
        // Comes after the box's data and its view flag, so whoever reacts to the opening finds the
        // new box in place.
        provider.AutoOpenBoxFlag.SetValue(opens);
    } else {
        provider.BoxViewFlag.SetValueAndForceNotify(false);
    }
    const SFSArray stages = ArrayIn(data, "stages");
    if (stages) zone.RoomContainer->ParseStageDataFromServer(stages);
    // Unlike the stored progress, which survives a message without stages, the flag drops to false
    // then.
    provider.StageViewFlag.SetValue(bool(stages));
}

void ParseOther(const SFSObject& data, RTSZoneLayer& zone) { zone.RefreshGameLevelsContainer->Parse(data); }

// One row per bit: the name goes into the history, the function reads the data. Parts are read in
// this order, whatever the order of keys in the message. A new view type needs a row here and its
// bit in ALL, or it is skipped.
constexpr struct {
    EnumRTSZoneViewType type;
    const char* name;
    void (*parse)(const SFSObject& data, RTSZoneLayer& zone);
} parts[] = {
    {LEVEL_NORMAL, "LEVEL_NORMAL", ParseLevelNormal},
    {LEVEL_EX, "LEVEL_EX", ParseLevelEx},
    {ACTIVITY, "ACTIVITY", ParseActivity},
    {REWARD, "REWARD", ParseReward},
    {OTHER, "OTHER", ParseOther},
};

// Notifies the campaign's views once the map has been built. It ends with the layer, which a reference would keep alive
// after a relogin.
Routine NotifyView(EnumRTSZoneViewType type) {
    Ptr<RTSZoneLayer> zone = RTSZoneLayer::Find();
    while (zone && !zone->InitMapView) co_await Wait::Frame();
    MessageBroker::Publish(RTSRefreshMapMessage{type});
    // Needs the built map, hence after the wait above.
    if (type == LEVEL_NORMAL) zone->Locate();
    if (type == REWARD) MessageBroker::Publish(RTSStageRefreshMessage());
    // What follows concerns only the lock of the alliance's bases, which is part of LEVEL_EX.
    if (type != LEVEL_EX) co_return;
    // The zone's view can appear later than the map, so there is a second wait. It also ends when
    // InitMapView turns false again, and without a view the check is skipped.
    Ptr<UIViewLayer> views = zone->SceneContext.Layer<UIViewLayer>();
    while (zone->InitMapView && !views->ZoneView()) co_await Wait::Frame();
    if (Ptr<RTSZoneView> view = Cast<RTSZoneView>(views->ZoneView())) view->CheckGveLock();
}

}  // namespace

void ClimbTowerGetInfoParser::OnMade() {
    mPush = Systems().Net()->SFS().AddPushCommandHandler("push.init.rts.zone",
                                                         {this, &ClimbTowerGetInfoParser::HandleData});
}

void ClimbTowerGetInfoParser::SendGetInfoCMD(int32_t viewTypes) {
    const auto onReply = [this](const SFSObject& reply) {
        if (reply.ContainsKey("pata_pass_lv")) HandleData(reply);  // an empty one would clear the map
    };
    // The types are a sum of bits: 9 asks for LEVEL_NORMAL (1) and REWARD (8).
    ClimbTowerGetInfoCMD(viewTypes).Send({this, onReply});
}

void ClimbTowerGetInfoParser::HandleData(const SFSObject& data) {
    constexpr size_t remembered = 50;
    Ptr<RTSZoneLayer> zone = RTSZoneLayer::Find();
    // Without a campaign layer there is nothing to fill, so the data are dropped, and no history
    // is written.
    if (!zone) return;
    // A message that doesn't name its parts is read as containing all of them. That matters, as a
    // parser that runs without its keys may clear something, such as the boss.
    const int32_t types = data.ContainsKey("rf_key") ? data.EnsureGetInt("rf_key") : static_cast<int32_t>(ALL);
    // In another scene the containers are still filled, but no view is notified.
    const bool isShown = Scenes().CurrentSceneType() == SceneType::RTSZone;
    std::string keys;
    for (const std::string& key : data.GetKeys()) keys += "【" + key + "】";
    for (const auto& part : parts) {
        if (!(types & part.type)) continue;
        // Each part has a guard of its own, to keep trouble in one from the parts after it.
        Guard("a part of the campaign's map", [&] { part.parse(data, *zone); });
        if (isShown) NotifyView(part.type).Start(this);
        // One entry per part, not per message: a full message takes five of the fifty. Only the
        // keys are kept, without their values.
        mHistory.push_back(Format("{0}:{1}\n", part.name, keys));
        if (mHistory.size() > remembered) mHistory.pop_front();
    }
}

void ParseBossEvent(EnumActivityEventType type, const SFSObject& data) {
    constexpr int32_t order = 10;  // as in our table; it only matters if a server moves the event to another group
    Ptr<ActivityInfo> event = GetActivityInfoByType(type);
    // An event the activity system doesn't know is ignored.
    if (!event) return;
    event->DisplayGroup = EnumActivityDisplayGroup::RTS;
    event->ParseFrom(data);
    // Set after ParseFrom so that it wins over an order from the server, whereas the group above
    // is only a default that the data may replace.
    event->OrderId = order;
}

// Takes the same path as HandleData for these two parts, but without notifying views or writing
// history. Absence has the same meaning here: without "boss" the last boss leaves, and without
// "rts_robot_boss" that event closes.
void ParseEventsOfZone(const SFSObject& data) {
    Ptr<RTSZoneLayer> zone = RTSZoneLayer::Find();
    if (!zone) return;
    Guard("the campaign's events", [&] { ParseActivity(data, *zone); });
    Guard("the campaign's further places", [&] { ParseLevelEx(data, *zone); });
}

// Oldest entry first; each brings its own line break.
std::string ClimbTowerGetInfoParser::GetHistoryLog() const {
    std::string log;
    for (const std::string& reading : mHistory) log += reading;
    return log;
}

namespace {

RTSBattleRecordModel::Hero HeroOf(const SFSObject& record) {
    RTSBattleRecordModel::Hero hero;
    hero.Info = RewardItemFactory::CreateRewardHeroBox(record, /*isMyGotReward=*/false);
    if (Ptr<HeroCardInfo> card = Cast<HeroCardInfo>(hero.Info)) {
        // A missing key leaves the value that the factory gave the card.
        if (record.ContainsKey("star")) card->SetStar(record.EnsureGetInt("star"));
        if (record.ContainsKey("level")) card->SetLevel(record.EnsureGetInt("level"));
        if (record.ContainsKey("rank")) card->SetRankLevel(record.EnsureGetInt("rank"));
    }
    // Read outside the condition, so the losses are known even for a hero without a card.
    record.Take("ta", hero.AllTroops).Take("da", hero.DeathTroops);
    return hero;
}

}  // namespace

void RTSBattleRecordModel::ParseFrom(const SFSObject& data) {
    data.Take("pos", Pos).Take("res_type", ResType).Take("att_n", AttackName).Take("att_t", AttackTime);
    data.Take("att_w", AttackWin).Take("battle_type", BattleType);
    // The model may be filled more than once, and the heroes would otherwise add up.
    Heroes.clear();
    for (const SFSObject& record : data.GetData("heroes").Elements().Objects()) Heroes.push_back(HeroOf(record));
    data.Take("abbr", AllianceName);
    // Has to come last, as it joins both names into one and replaces the plain name.
    AttackName = WorldMapSpec::GetFormattedPlayerNameFlat(AllianceName, AttackName);
}

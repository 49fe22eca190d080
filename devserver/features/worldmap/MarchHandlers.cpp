// A player's commands for his marches. DevMarches.h has what follows from them.

#include "airforce/core/planes/OfferedPlanes.h"
#include "config/combat/ArmsTables.h"
#include "config/combat/MonsterTables.h"
#include "config/general/GoodsTables.h"
#include "config/types/ItemIds.h"
#include "devserver/DevHandlers.h"
#include "devserver/features/activities/alliances/ToySoldierHandlers.h"
#include "devserver/features/alliance/TerritoryHandlers.h"
#include "devserver/features/city/ItemHandlers.h"
#include "devserver/features/city/TroopHandlers.h"
#include "devserver/features/player/LordEffects.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "devserver/features/social/MailHandlers.h"
#include "devserver/features/worldmap/DevMarches.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "worldmap/marches/MarchCommands.h"
#include "worldmap/popups/BigMapMonsterView.h"

namespace {
namespace MarchOrders {

using namespace DevMarches;
using enum EnumMarchMethodType;

constexpr int32_t stealthScoutsADay = 3;

DevMarchOrder OrderOf(const SFSObject& body) {
    constexpr int32_t planeOnTrial = 2;
    DevMarchOrder order{.Point = body.EnsureGetLong("point"),
                        .Method = EnumMarchMethodType{body.EnsureGetInt("type")},
                        .Team = body.EnsureGetUtfString("team"),
                        .WaitIndex = body.EnsureGetInt("wtIndex"),
                        .IsAtOnce = body.EnsureGetBool("extendFlag")};  // a boost that spares him the way to a field
    body.Take("heroes", order.Heroes);
    for (const SFSValue& kind : body.GetSFSObject("soldiers")) {
        const int32_t id = NumberOrZero(kind.Key());
        // "7" and "07" are one kind: each by itself would pass for what he has of it.
        if (std::ranges::count(order.Soldiers, id, [](const auto& each) { return each.first; }))
            throw DevError("E000005");
        order.Soldiers.emplace_back(id, kind.ToInt());
    }
    for (const SFSObject& part : body.GetSFSArray("res").Objects())
        if (order.Method == MethodDeal && part.EnsureGetInt("v") > 0)
            order.Load.emplace_back(static_cast<EnumWorldResourceType>(part.EnsureGetInt("t")), part.EnsureGetInt("v"));
    if (body.ContainsKey("plane_id"))
        order.Plane =
            body.EnsureGetInt("plane_id") +
            (body.EnsureGetInt("e_flag") & planeOnTrial ? AfLimitTimeExperienceCtrl::ExperienceAirplaneFlag : 0);
    if (body.EnsureGetBool("assemble")) order.CaptainBonuses = body.GetSFSObject("property");
    return order;
}

DevValue March(DevPlayer& player, const SFSObject& body) {
    DevMarchOrder order = OrderOf(body);
    if (player["assemble_num"].Int() < 1) order.CaptainBonuses = {};  // his strong rallies of the day are used up
    MarchKey key(order.Point, order.Method);
    for (const auto& [id, count] : order.Soldiers) {
        const int32_t load = TroopRecord(player, id)["load"].Int();
        key.AddTroop(std::to_string(id), ArmsConfig::GetDataById(id)->Speed, load, count);
    }
    if (key.Text() != body.EnsureGetUtfString("marchKey")) throw DevError("E000005");  // another order than was signed
    const int32_t maxGiantLevel = player["lord"]["pveLargeLevel"].Int() + 1;
    if (GiantLevelOf(DevWorld(player).TileAt(order.Point)) > maxGiantLevel)
        return {{"errorCode", "server_march_level"}, {"lv", maxGiantLevel}};

    Send(player, order);
    return player.Resources().With(TakeStamina(player, 0));  // takes none: only tells what is left
}

// What he really has of the troops that he wanted to send. A plane on trial is left out: the client would take it for
// his.
DevValue TellWhatIsThere(DevPlayer& player, const SFSObject& body) {
    const DevMarchOrder order = OrderOf(body);
    DevValue truth{{"s", DevValue::List()}, {"h", DevValue::List()}};
    for (const auto& [id, count] : order.Soldiers)
        truth["s"].Add(TroopRecord(player, id).Only({"id", "free", "march"}));
    for (const std::string& uuid : order.Heroes)
        if (const DevValue* hero = player["herolist"].Find("uuid", uuid)) truth["h"].Add(*hero);
    if (const DevValue* plane = order.Plane ? player["airPlanes"].Find("id", *order.Plane) : nullptr)
        truth["p"] = *plane;
    return truth;
}

// On some battlefields a march goes from place to place without coming home.
DevValue GoOnFromThere(DevPlayer& player, const SFSObject& body) {
    DevValue& march = MarchById(player, body.EnsureGetUtfString("uuid"));
    const int64_t point = body.EnsureGetLong("point");
    if (march["ouid"].Text() != player.GameUid || march["dp"].Long() != body.EnsureGetLong("src_point"))
        throw DevError("server_march_gone");
    if (StateOf(march) == EnumMarchState::StateMarch || StateOf(march) == EnumMarchState::StateReturn)
        throw DevError("115351");  // "The troops are still on their way."
    // All others go home first.
    if (MethodOf(march) == MethodToySoldierHq)
        DevToyWar::CheckWay(player, march, point);
    else if (MethodOf(march) != MethodSinglePVP)
        throw DevError("server_march_target");
    GoOn(player, march, point);
    return player.Resources();
}

// Tells whether there will be a fight that he doesn't expect. If he saw that somebody holds the place, he was asked
// about his shield before he chose his troops.
DevValue TellWhetherContested(DevPlayer& player, const SFSObject& body) {
    constexpr int32_t nobodySeen = 0, holderSeen = 2;  // 1: only marches on their way there
    const int32_t seenByClient = body.EnsureGetInt("wantToFight");
    const int64_t point = body.EnsureGetLong("point");
    DevPlayer* holder = Defender(player, point);
    bool isContested = holder && !AreOnOneSide(player, *holder);
    const bool endsShield = isContested && seenByClient != holderSeen && HasShield(player);
    for (const DevValue& march : GroundOf(player)["marches"])
        isContested |= march["dp"].Long() == point && !AreOnOneSide(player, LordOf(player.Server, march));
    return {{"needBreakShield", endsShield}, {"mbs", isContested && seenByClient == nobodySeen}};
}

// Takes the item from his bag, or sells it to him and uses it at once.
void UseUp(DevPlayer& player, const SFSObject& body, int32_t item) {
    if (body.ContainsKey("bu_id"))
        PayForGoods(player, GoodsRow(item), 1);
    else
        player.Take({DevReward::Goods(item, 1)});
}

DevValue Retreat(DevPlayer& player, const SFSObject& body) {
    DevValue& march = MarchById(player, body.EnsureGetUtfString("uuid"));
    const bool isOnItsWay = StateOf(march) == EnumMarchState::StateMarch, isInRally = MethodOf(march) == MethodRally;
    if (march["ouid"].Text() != player.GameUid || (isOnItsWay && isInRally && march["team"] != march["uuid"]))
        throw DevError("server_march_gone");
    const int32_t item = isInRally ? ItemIds::RallyRecall : ItemIds::MarchRecall;
    // Turning back on the way to an ally is free, unless he buys an item for it.
    const bool isFree = !isOnItsWay || (IsForAnAlly(march) && !body.ContainsKey("bu_id"));
    if (!isFree) UseUp(player, body, item);
    Recall(player, march);
    // If he pressed "Use", his client has taken one from the bag already. After a refusal it puts that back by itself.
    if (isFree && player.Count(EnumRewardType::R_GOODS, item) > 0) player.PushItem(item);
    return {{"remainGold", player.Gold()}};
}

DevValue SpeedUp(DevPlayer& player, const SFSObject& body) {
    DevValue& march = MarchById(player, body.EnsureGetUtfString("uuid"));
    DevPlayer& lord = LordOf(player.Server, march);
    if (StateOf(march) == EnumMarchState::StateOccupy || !AreOnOneSide(player, lord))
        throw DevError("server_march_gone");
    const int32_t item = body.ContainsKey("bu_id")
                             ? body.EnsureGetInt("bu_id")
                             : player.ItemByUuid(body.EnsureGetUtfString("itemUUid"))["itemId"].Int();
    constexpr int32_t forMarches = 2;
    const auto row = GoodsConfig::GetDataById(item);
    const std::vector<int32_t> para = row ? row->Para2IntAry() : std::vector<int32_t>();  // for what, how, and percent
    if (para.size() != 3 || para[0] != forMarches) throw DevError("server_march_target");
    const int32_t percent = para[2];
    UseUp(player, body, item);

    DevWorld world(player);
    const int64_t end = march["et"].Long() - (march["et"].Long() - player.Now()) * percent / 100;
    const bool isTogether = MethodOf(march) == MethodRally && StateOf(march) == EnumMarchState::StateMarch;
    const std::vector<DevValue*> marches = isTogether ? TeamOf(world, march) : std::vector{&march};
    for (DevValue* each : marches) {
        (*each)["et"] = end;
        world.PushMarch("push.world.march.spd", *each);
    }
    DevPlayer& leader = LordOf(player.Server, *marches[0]);
    DueAt(leader, *marches[0], end);
    TellOfWar(leader, *marches[0]);
    return {{"remainGold", player.Gold()}};
}

DevValue TellArmy(DevPlayer& player, const SFSObject& body) {
    DevWorld world(player);
    const DevValue& march = MarchById(player, body.EnsureGetUtfString("uuid"));
    DevValue detail = TroopOf(player.Server, march)
                          .With({{"hero", march["hero"]},
                                 {"marchState", march["sType"]},
                                 {"marchType", march["mType"]},
                                 {"targetType", march["tType"]},
                                 {"targetPointIndex", march["dp"]},
                                 {"startStamp", march["st"]},
                                 {"endStamp", march["et"]}});
    if (MethodOf(march) == MethodRally && StateOf(march) != EnumMarchState::StateReturn)
        for (const DevValue* member : TeamOf(world, march))
            if ((*member)["uuid"] != march["uuid"])  // his own troop is told already
                detail["members"].Add(
                    TroopOf(player.Server, *member).With({{"leader", (*member)["uuid"] == march["team"]}}));
    return detail;
}

DevValue TellScouting(DevPlayer& player, const SFSObject& body) {
    const int64_t point = body.EnsureGetLong("point");
    const EnumTileType target{DevWorld(player).TileAt(point)["t"].Int()};
    const double pace =
        PaceOf(player, ScoutSpeed, target, MethodScout) + ScoutSpeed * DevTerritory::MarchSpeedTo(player, point) / 100;
    const int64_t travelMs = TravelMs(player, PointOfCity(player), point, pace);
    return {{"scoutTime", static_cast<int32_t>(travelMs)}, {"scoutCost", ScoutFood}};
}

DevValue& StealthScoutsOf(DevPlayer& player) {
    DevValue& today = player.Kept["stealthScouts"];
    if (today["until"].Long() <= player.Now()) today = {{"until", player.NextMidnight()}, {"left", stealthScoutsADay}};
    return today;
}

DevValue TellStealthScouts(DevPlayer& player) {
    return {{"last_num", StealthScoutsOf(player)["left"]}, {"all_time", stealthScoutsADay}};
}

// What he finds out comes by mail.
DevValue ScoutShield(DevPlayer& player, const SFSObject& body) {
    DevPlayer* target = player.Server.FindPlayer(body.EnsureGetUtfString("euid"));
    DevValue& today = StealthScoutsOf(player);
    const int64_t shieldMs = target ? DevWorld::CityOf(*target)["pt"].Long() * 1000 - player.Now() : 0;
    if (shieldMs <= 0 || today["left"].Int() == 0) throw DevError("server_march_target");
    player.Take({DevReward::Goods(ItemIds::StealthScout, 1)});
    today["left"] -= 1;
    DevMails::Deliver(player, Mail::EnumMailType::MAIL_SYSTEM,
                      {{"title", "new_goods_201810"},  // "Stealth scout"

                       // "The shield of {0} lasts another {1}."
                       {"contents", Format("new_goods_201815|{0}|{1}", (*target)["user"]["name"].Text(), shieldMs)}});
    player.Raise("march.scouted", {{"point", (*target)["world"]["point"]}});
    return TellStealthScouts(player).With({{"item", player.Item(ItemIds::StealthScout)}});
}

// With an item, which is returned, or without one by a privilege. Both take stamina.
DevValue PayForAirStrike(DevPlayer& player, const SFSObject& body, const Field_Monster_FancyConfigLine& monster) {
    const std::string uuid = body.EnsureGetUtfString("itemUUid");
    if (uuid.empty()) {
        const auto has = [&](AttributeType privilege) { return PercentOn(player, privilege) >= 1; };
        // "You don't have enough of this item."
        if (!std::ranges::any_of(BigMapMonsterView::FreeStrikePrivileges(monster), has)) throw DevError("102198");
        TakeStamina(player, monster.Usepower);
        return {};
    }
    DevValue& item = player.ItemByUuid(uuid);
    if (!std::ranges::count(BigMapMonsterView::AirStrikeItems(monster), item["itemId"].Int()))
        throw DevError("server_march_target");
    if (item["count"].Long() > 0) TakeStamina(player, monster.Usepower);  // else Take refuses, and he keeps it
    player.Take({DevReward::Goods(item["itemId"].Int(), 1)});
    return item;
}

// An air strike takes half of a monster's health.
DevValue AirAttack(DevPlayer& player, const SFSObject& body) {
    DevWorld world(player);
    const DevValue monster = world.TileAt(body.EnsureGetLong("point"));
    const auto row = Field_Monster_FancyConfig::GetDataById(monster["t1"].Int());
    if (!row) throw DevError("E17013");  // "The target is no longer there."
    const DevValue reply = PayForAirStrike(player, body, *row);
    const DevValue result = Strike(player, monster, (monster["mmhp"].Long() + 1) / 2);
    world.Push("push.world.march.win", result.With({{"warPoint", monster["i"]}}));
    if (result["mchp"].Long() == 0)  // it counts for the box of the day's hunts
        player.Push("push.world.march.win", {{"curMonTimes", player["monster_box_info"]["curt"]}});
    return reply.With(TakeStamina(player, 0));
}

// A boost also counts for those who gather already: as if they had always gathered so fast, but had begun later.
void GatherFaster(DevPlayer& player, const DevValue&) {
    DevWorld world(player);
    for (DevValue& march : world.Marches()) {
        DevValue* mine = DevTerritory::At(player, march["dp"].Long());
        const bool isInField = EnumTileType{march["tType"].Int()} == EnumTileType::Resource;
        if (march["ouid"].Text() != player.GameUid || !march.Has("sdt") || !(isInField || mine)) continue;
        DevValue field = world.TileAt(march["dp"].Long());
        const double basic = march["spdBasic"].Double(),
                     speed = mine ? DevTerritory::SpeedIn(player, march, *mine, basic)
                                  : GatheringSpeed(player, march, YieldOf(field), basic);
        const auto timeFor = [&](int64_t amount) {
            return static_cast<int64_t>(static_cast<double>(amount) / speed * 1000);
        };
        const int64_t start = player.Now() - timeFor(Gathered(march, player.Now()));
        const DevValue work{{"sdt", start}, {"spd", speed}};
        march.Merge(work)["et"] = start + timeFor(march["q"].Long());
        if (mine) {
            DevTerritory::Refresh(player, *mine);
        } else {
            field["detail"].Merge(work);
            world.Put(field);
        }
        DueAt(player, march, march["et"].Long());
        world.PushMarch("push.world.res.spd", march);
    }
}

}  // namespace MarchOrders
}  // namespace

void AddMarchHandlers(DevServer& server) {
    using namespace MarchOrders;
    server.Handle("world.march", March);
    server.Handle("p2p.world.march", GoOnFromThere);
    server.Handle("world.march.sync", TellWhatIsThere);
    server.Handle("world.march.check", TellWhetherContested);
    server.Handle("world.march.retreat", Retreat);
    server.Handle("world.march.spd", SpeedUp);
    server.Handle("world.get.march", TellArmy);
    server.Handle("world.scout.detail", TellScouting);
    server.Handle("scout.protect.end.time", ScoutShield);
    server.Handle("item.sk.fm", AirAttack);
    server.On("march.due", OnDue);
    server.On("status.began", GatherFaster);
    server.On("login",
              [](DevPlayer& player, const DevValue&) { player["scout_protect_time"] = TellStealthScouts(player); });
}

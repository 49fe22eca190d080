// What the members of an alliance do for each other: they shorten queues, research, finish tasks, open gifts and spend
// their honor. Neighbours ask and help by themselves.
//
// Of a task, "cn" of "tn" are done, and "rs" is 1 once its reward is claimed.

#include <bit>
#include <ranges>

#include "alliance/core/AllianceAuthorityMgr.h"
#include "alliance/core/AllianceEventDataProvider.h"
#include "city/queues/QueueModel.h"
#include "config/general/AllianceTables.h"
#include "config/general/GoodsTables.h"
#include "config/types/BuildingType.h"
#include "devserver/DevHandlers.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/alliance/TerritoryHandlers.h"
#include "devserver/features/city/BuildingHandlers.h"
#include "devserver/features/city/ItemHandlers.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "devserver/features/social/MailHandlers.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "engine/time/DateTime.h"

namespace DevAlliances {
namespace {

using Right = EnumAllianceAuthority;
using enum EnumRewardType;

DevValue Rules(DevPlayer& player, std::string_view name) { return player.Server.Read({"allianceWork"})[name]; }

std::string NameOf(DevServer& server, const DevValue& member) {
    DevPlayer* player = server.FindPlayer(member["uid"].Text());
    return player ? (*player)["user"]["name"].Text() : member["name"].Text();
}

// The next request for help, or the next gift. It replaces one that still waits from before he left and came back, or
// they would come twice as often.
void AwaitNext(DevPlayer& player, const char* event, double seconds, const DevValue& data) {
    DevValue& waiting = player.Kept["allianceWaits"][event];
    player.CancelLater(waiting.Text());
    waiting = player.Later(seconds, event, data);
}

// Its data count the "turn". The first come soon.
void AwaitNextTurn(DevPlayer& player, const char* event, double usualSeconds, const DevValue& data) {
    const int32_t turn = data["turn"].Int();
    AwaitNext(player, event, turn < 2 ? 5 : usualSeconds, data.With({{"turn", turn + 1}}));
}

// ---- honor, and what belongs to all ----

void PushHonor(DevPlayer& player) { player.Push("push.update.honor", {{"point", Membership(player)["accPoint"]}}); }

DevServer::Giver GivesToAlliance(const char* key, bool isOwn, int64_t max = INT64_MAX) {
    return [=](DevPlayer& player, const DevReward& reward) -> DevValue {
        if (!Of(player)) return {{"value", reward.Count}};
        DevValue& stock = (isOwn ? Membership(player) : Own(player))[key];
        stock = std::min(stock.Long() + reward.Count, max);  // the rest is lost
        return {{"value", reward.Count}, {"total", stock}};
    };
}

// What brings him honour counts in his alliance's ranking, too.
DevValue GiveHonor(DevPlayer& player, const DevReward& reward) {
    player.Raise("deed", {{"kind", "honor"}, {"count", reward.Count}});
    return GivesToAlliance("accPoint", /*isOwn=*/true)(player, reward);
}

// For inviting a player who then joins the alliance.
constexpr int32_t honorForGuest = 200;

DevValue& Guests(DevPlayer& player) {
    DevValue& guests = player.Kept["allianceGuests"];
    if (guests["day"].Long() != player.NextMidnight()) guests.Merge({{"day", player.NextMidnight()}, {"today", 0}});
    return guests;
}

void ThankForGuest(DevPlayer& player, const DevValue&) {
    DevValue& guests = Guests(player);
    for (const char* count : {"today", "all"}) guests[count] += honorForGuest;
    player.Give({{R_HONOR, honorForGuest}});
    player.Raise("deed", {{"kind", "guest"}, {"count", 1}});
    PushHonor(player);
}

DevValue TellGuests(DevPlayer& player, const SFSObject&) {
    const DevValue& guests = Guests(player);
    return {{"invite_ap", honorForGuest}, {"ap", guests["today"].Int()}, {"total_ap", guests["all"].Int()}};
}

// ---- helping with queues. His Embassy says how many can help with each of his, and how many seconds a help saves ----

int64_t EmbassyValue(DevPlayer& player, const char* para, int64_t withoutOne, GameEffect bonus) {
    const DevValue* embassy = StandingBuilding(player, EnumBuildingType::STABLE);
    return (embassy ? (*embassy)[para].Long() : withoutOne) + static_cast<int64_t>(EffectOn(player, bonus));
}

bool IsFull(const DevValue& help) { return help["nowcount"].Int() >= help["maxcount"].Int(); }

bool CanHelp(DevPlayer& player, const DevValue& help) {
    return help["senderId"].Text() != player.GameUid && !IsFull(help) && !help["by"].Contains(player.GameUid);
}

DevValue ListHelps(DevPlayer& player, const SFSObject&) {
    DevValue helps = DevValue::List();
    for (DevValue help : Own(player)["helps"]) {
        if (help["senderId"].Text() != player.GameUid && !CanHelp(player, help)) continue;
        help.Remove("by");
        helps.Add(help);
    }
    return {{"helps", helps}};
}

DevValue& AddHelp(DevPlayer& player, const DevValue& help) {
    DevValue& alliance = Own(player);
    const int64_t otherMembers = std::max(alliance["members"].Size() - 1, 1);
    const int64_t maxHelpers =
        help["senderId"].Text() == player.GameUid
            ? std::min(otherMembers, EmbassyValue(player, "para2", 5, GameEffect::ALLIANCE_HELP_ADD))
            : otherMembers;
    const DevValue added = help.With({{"helpId", player.NewUuid()},
                                      {"startTime", player.Now()},
                                      {"nowcount", 0},
                                      {"maxcount", static_cast<int32_t>(maxHelpers)}});
    for (DevPlayer* member : Players(player.Server, alliance)) member->Push("push.al.help.new", added);
    return alliance["helps"].Add(added);
}

// He is notified each time, so helpers come in groups: first one, then two together, then four, and so on.
void SendHelpers(DevPlayer& player, const DevValue& helpId) {
    constexpr double secondsPerHelper = 8;
    DevValue helpers = DevValue::List();
    int32_t count = 0;
    const int32_t otherMembers = Own(player)["members"].Size() - 1;
    for (const DevValue& member : Own(player)["members"]) {
        if (member["uid"].Text() == player.GameUid) continue;
        helpers.Add(member["uid"]);
        count += 1;
        const bool isGroupWhole = count == otherMembers || std::has_single_bit(static_cast<uint32_t>(count + 1));
        if (isGroupWhole)
            player.Later(secondsPerHelper * count, "alliance.helps",
                         {{"helpId", helpId}, {"by", std::exchange(helpers, DevValue::List())}});
    }
}

DevValue CallHelp(DevPlayer& player, const SFSObject& body) {
    DevValue& queue = player.QueueByUuid(body.EnsureGetUtfString("queueId"));
    if (!DevPlayer::IsBusy(queue) || queue["isHelped"].Bool()) return {};
    const DevValue& help = AddHelp(player, {{"senderId", player.GameUid},
                                            {"name", player["user"]["name"]},
                                            {"picVer", player["user"]["picVer"]},
                                            {"queueId", queue["uuid"]},
                                            {"queueStart", queue["startTime"]},
                                            {"qType", queue["type"]},
                                            {"itemId", body.EnsureGetUtfString("itemId")},
                                            {"level", queue["itemObj"]["level"]}});
    queue["isHelped"] = 1;
    SendHelpers(player, help["helpId"]);
    return {};
}

std::string JoinNames(const std::vector<std::string>& names) {
    constexpr size_t named = 3;
    std::string text;
    for (const std::string& name : names | std::views::take(named)) text += (text.empty() ? "" : ", ") + name;
    return names.size() > named ? Format("{0} +{1}", text, names.size() - named) : text;
}

void HelpPlayer(DevPlayer& player, const DevValue& data) {
    DevValue* alliance = Of(player);
    DevValue* help = alliance ? (*alliance)["helps"].Find("helpId", data["helpId"]) : nullptr;
    if (!help) return;
    DevValue* queue = player["queue"].Find("uuid", (*help)["queueId"]);
    if (!queue || (*queue)["startTime"] != (*help)["queueStart"] || player.IsDue(*queue))
        return (*alliance)["helps"].RemoveWhere("helpId", data["helpId"]);
    const int64_t saved = 1000 * EmbassyValue(player, "para3", 60, GameEffect::ALLIANCE_HELP_TIME);
    std::vector<std::string> names;
    for (const DevValue& uid : data["by"]) {
        DevValue* helper = (*alliance)["members"].Find("uid", uid);
        if (!helper || IsFull(*help)) continue;
        (*queue)["updateTime"] = std::max((*queue)["updateTime"].Long() - saved, player.Now());
        (*help)["nowcount"] += 1;
        names.push_back(NameOf(player.Server, *helper));
        NoteDeed(player.Server, *helper);
    }
    const DevValue push = help->Only({"helpId", "senderId", "queueId", "itemId", "level"})
                              .With({{"helpName", JoinNames(names)},
                                     {"type", (*help)["qType"]},
                                     {"nowCount", (*help)["nowcount"]},
                                     {"maxCount", (*help)["maxcount"]},
                                     {"updateTime", (*queue)["updateTime"]}});
    if (IsFull(*help)) (*alliance)["helps"].RemoveWhere("helpId", data["helpId"]);
    player.Push("push.al.help.update", push);
}

// For tasks: to help three members at once counts as three.
void RaiseDeed(DevPlayer& player, const char* kind, int32_t count) {
    if (count > 0) player.Raise("deed", {{"kind", kind}, {"count", count}});
}

bool GiveHelp(DevPlayer& player, DevValue& help) {
    constexpr int32_t honor = 10;
    if (!CanHelp(player, help)) return false;
    help["by"].Add(player.GameUid);
    help["nowcount"] += 1;
    player.Give({{R_HONOR, honor}});
    return true;
}

DevValue HelpOne(DevPlayer& player, const SFSObject& body) {
    DevValue* help = Own(player)["helps"].Find("helpId", body.EnsureGetUtfString("helpId"));
    RaiseDeed(player, "memberHelped", help && GiveHelp(player, *help));
    PushHonor(player);
    return {};
}

DevValue HelpAll(DevPlayer& player, const SFSObject&) {
    int32_t helped = 0;
    for (DevValue& help : Own(player)["helps"]) helped += GiveHelp(player, help);
    RaiseDeed(player, "memberHelped", helped);
    PushHonor(player);
    return {};
}

// The other members take turns. Null: he is alone.
DevValue* MemberInTurn(DevPlayer& player, DevValue& members, int32_t turn) {
    std::vector<DevValue*> others;
    for (DevValue& member : members)
        if (member["uid"].Text() != player.GameUid) others.push_back(&member);
    return others.empty() ? nullptr : others[turn % others.size()];
}

// One more than the member's building has. Who is only listed has no buildings: for him it is his city's level.
int32_t LevelToBuild(DevServer& server, const DevValue& member, const DevValue& itemId) {
    DevPlayer* lord = server.FindPlayer(member["uid"].Text());
    if (!lord) return PublicInfo(server, member["uid"].Text())["mainCityLv"].Int();
    const DevValue* building = (*lord)["building"].Find("itemId", itemId);
    return building ? (*building)["level"].Int() + 1 : 1;
}

// A member asks for this kind of help, unless he waits for the same already.
void LetAskForHelp(DevPlayer& player, DevValue& member, const DevValue& kind) {
    DevPlayer* lord = player.Server.FindPlayer(member["uid"].Text());
    DevValue help = kind.With({{"senderId", member["uid"]},
                               {"name", NameOf(player.Server, member)},
                               {"picVer", lord ? lord->Data["user"]["picVer"].Int() : 0}});
    if (help["qType"] == EnumQueueType::BUILDING) help["level"] = LevelToBuild(player.Server, member, help["itemId"]);
    const bool asksAlready = std::ranges::any_of(Own(player)["helps"], [&help](const DevValue& open) {
        return open["senderId"] == help["senderId"] && open["qType"] == help["qType"] &&
               open["itemId"] == help["itemId"];
    });
    if (asksAlready) return;
    NoteDeed(player.Server, member);
    AddHelp(player, help);
}

// Another member needs help now and then, as long as the player is in his alliance.
void AskPlayer(DevPlayer& player, const DevValue& data) {
    constexpr double secondsBetween = 300;
    DevValue* alliance = Of(player);
    if (!alliance || (*alliance)["uid"] != data["uid"]) return;
    const int32_t openBefore = OpenHelps(player);
    (*alliance)["helps"].RemoveIf([&player](const DevValue& help) {
        return IsFull(help) || help["startTime"].Long() < player.Now() - DateTime::Hour;
    });
    // The badge counts the open helps.
    if (OpenHelps(player) != openBefore) player.Push("push.al.update", {{"alliance", RecordOf(player)}});
    DevValue kinds = Rules(player, "helps");
    if (kinds.Size() == 0) return;
    const int32_t turn = data["turn"].Int();
    if (DevValue* member = MemberInTurn(player, (*alliance)["members"], turn))
        LetAskForHelp(player, *member, kinds.At(turn % kinds.Size()));
    AwaitNextTurn(player, "alliance.asks", secondsBetween, data);
}

// ---- research ----

int32_t CountOnMap(DevPlayer& player, const std::string& weapon) {
    int32_t count = 0;
    for (const DevValue& building : player.Kingdom()["buildings"])
        count += building["alliance"] == Own(player)["uid"] && building["itemId"].Text() == weapon;
    return count;
}

DevValue ScienceRecord(const std::string& id, const DevValue& rule, int32_t level, int32_t onMap) {
    // The client shows the effect and its values as texts.
    const auto worth = [&rule](int32_t at) { return std::to_string(rule["step"].Int() * at); };
    DevValue record{{"itemId", id},
                    {"level", level},
                    {"max_lv", rule["max"]},
                    {"para1", std::to_string(rule["effect"].Int())},
                    {"para2", worth(level)},
                    {"nextPara2", worth(level + 1)},
                    {"up_supplies", rule["supplies"].Int() * (level + 1)},
                    {"up_parts", rule["parts"].Int() * (level + 1)}};
    const DevValue& weapon = rule["weapon"];
    if (weapon.IsNone()) return record;
    // A level allows one more on the map, and changes neither its range nor its time.
    const int32_t range = 2 * weapon["radius"].Int() + 1, time = weapon["life_cycle"].Int();
    return record.With(weapon).With({{"sw_max_num", level},
                                     {"sw_now_num", onMap},
                                     {"max", level},
                                     {"nextMax", level + 1},
                                     {"range", range},
                                     {"nextRange", range},
                                     {"time", time},
                                     {"nextTime", time}});
}

DevValue Research(DevPlayer& player, const SFSObject& body) {
    const std::string id = body.EnsureGetUtfString("item_id");
    const DevValue rule = Rules(player, "research")[id];
    DevValue& alliance =
        OwnWithRight(player, rule.Has("weapon") ? Right::ResearchSuperWeapon : Right::ResearchTerritoryBuff);
    const auto row = Alliance_ScienceConfig::GetDataById(NumberOrZero(id));
    const int32_t nextLevel = alliance["levels"][id].Int() + 1;
    if (!row || rule.IsNone() || nextLevel > rule["max"].Int()) throw DevError("alliance_error_requirements");
    for (std::string_view need : Split(row->Need, '|')) {
        const auto idAndLevel = Split(need, ':');
        if (idAndLevel.size() == 2 && alliance["levels"][idAndLevel[0]].Int() < NumberOrZero(idAndLevel[1]))
            throw DevError("alliance_error_requirements");
    }
    const int64_t supplies = int64_t{rule["supplies"].Int()} * nextLevel,
                  parts = int64_t{rule["parts"].Int()} * nextLevel;
    if (alliance["supplies"].Long() < supplies || alliance["science_parts"].Long() < parts)
        throw DevError("alliance_error_requirements");
    alliance["supplies"] -= supplies;
    alliance["science_parts"] -= parts;
    alliance["levels"][id] = nextLevel;
    PushUpdate(player.Server, alliance);
    Log(player, EnumAllianceEvent::Science, {player.GameUid, player["user"]["name"], id});
    return ScienceOf(player)
        .With(alliance.Only({"supplies"}))
        .With({{"parts", alliance["science_parts"]}, {"itemId", id}});
}

// The page shows research as bonuses of the alliance's ground, though some of it counts anywhere.
DevValue TellBuffs(DevPlayer& player, const SFSObject&) {
    bool hasGround = false;
    DevValue researched = DevValue::List();
    if (const DevValue* alliance = Of(player)) {
        for (const DevValue& building : player.Kingdom()["buildings"])
            hasGround |= building["alliance"] == (*alliance)["uid"];
        for (const std::string& id : (*alliance)["levels"].Keys())
            if ((*alliance)["levels"][id].Int() > 0 && !Rules(player, "research")[id].Has("weapon"))
                researched.Add({{"item_id", id}});
    }
    const bool works = std::as_const(player.Data)["territory_positive_effect"].Bool();
    return {{"have_territory", hasGround},
            {"have_tbuff", researched.Size() > 0},
            {"territory_buffs", works ? researched : DevValue::List()}};
}

// ---- tasks: each member has his own progress, except in those for all; the points go to the alliance ----

DevValue& TasksOf(DevPlayer& player) {
    DevValue& tasks = player.Kept["allianceTasks"];
    if (tasks["until"].Long() <= player.Now()) tasks = DevValue{{"until", player.NextMidnight()}};
    return tasks;
}

// What all members have done today: the points' "count", and the progress of each task for all.
DevValue& TodayOf(DevPlayer& player) {
    DevValue& today = Own(player)["taskPoints"];
    if (today["until"].Long() <= player.Now()) today = DevValue{{"until", player.NextMidnight()}, {"count", 0}};
    return today;
}

DevValue ProgressForAll(DevPlayer& player, const DevValue& rule) {
    const std::string id = rule["id"].Text();
    const int32_t done = TodayOf(player)[id].Int(), target = rule["target"].Int();
    DevValue progress{{"tid", id},
                      {"cn", std::min(done, target)},
                      {"rs", TasksOf(player)[id]["rs"].Int()},
                      {"ts", done >= target ? 1 : 0}};
    if (done >= target) progress["tuuid"] = id;  // of the reward; the boss's page counts a task with it as done
    return progress;
}

int32_t LevelOfAlliance(DevPlayer& player) { return std::max(Own(player)["present_level"].Int(), 1); }

// His alliance's level is too low for it. What he does meanwhile counts once it opens.
bool IsLocked(DevPlayer& player, const DevValue& rule) {
    const auto row = Alliance_TaskConfig::GetDataById(rule["id"].Int());
    return row && LevelOfAlliance(player) < row->Unlock_Lv;
}

DevValue ProgressOf(DevPlayer& player, const DevValue& rule) {
    const DevValue& progress = TasksOf(player)[rule["id"].Text()];
    DevValue rewards = AsRecords({{R_HONOR, rule["honor"].Int()}});
    return {{"tid", rule["id"].Text()},
            {"tn", rule["target"]},
            {"cn", IsLocked(player, rule) ? 0 : std::min(progress["cn"].Int(), rule["target"].Int())},
            {"rs", progress["rs"].Int()},
            {"ra", rewards}};
}

DevValue ListTasks(DevPlayer& player, const SFSObject&) {
    DevValue boxes = Rules(player, "taskBoxes");
    if (!Of(player)) return {{"r", DevValue::List()}};
    DevValue tasks = DevValue::List(), groups = DevValue::Object(), progress = DevValue::List();
    for (const DevValue& rule : Rules(player, "tasks")) tasks.Add(ProgressOf(player, rule));
    for (const DevValue& rule : Rules(player, "tasksForAll")) {
        const DevValue record = rule.Only({"id", "target", "unlock_lv", "point", "supplies", "science_parts"});
        // Each is a group of its own. The boss's page looks for its task in group "0".
        groups[std::to_string(groups.Keys().size())] =
            DevValue::List({record.With({{"reward", AsRecords({{R_HONOR, rule["honor"].Int()}})}})});
        progress.Add(ProgressForAll(player, rule));
    }
    return {{"fresh_time", TasksOf(player)["until"]},
            {"ar",
             {{"tn", boxes.At(boxes.Size() - 1)["tn"]},
              {"cn", TodayOf(player)["count"]},
              {"l", LevelOfAlliance(player)},
              {"ar", boxes}}},
            {"r", tasks},
            {"task4acfg", groups},
            {"task4ainfo", progress}};
}

// What he did today before he joined counts for his own tasks, too.
void CountForTasks(DevPlayer& player, const std::string& deed, int32_t count) {
    for (const DevValue& rule : Rules(player, "tasks")) {
        DevValue& done = TasksOf(player)[rule["id"].Text()]["cn"];
        if (!rule["deeds"].Contains(deed) || done.Int() >= rule["target"].Int()) continue;
        done += count;
        if (Of(player) && !IsLocked(player, rule)) player.Push("user.task.complete.cmd.new", ProgressOf(player, rule));
    }
    if (!Of(player)) return;
    for (const DevValue& rule : Rules(player, "tasksForAll"))
        if (rule["deeds"].Contains(deed)) TodayOf(player)[rule["id"].Text()] += count;
}

void AddPoints(DevPlayer& player, int32_t points) {
    DevValue& sum = TodayOf(player)["count"];
    const int32_t before = sum.Int();
    sum += points;
    for (const DevValue& box : Rules(player, "taskBoxes")) {
        if (box["tn"].Int() <= before || box["tn"].Int() > sum.Int()) continue;
        player.Give({{R_AllianceSuppily, box["su"].Int()}, {R_AllianceScienceParts, box["sp"].Int()}});
    }
}

DevValue ClaimTask(DevPlayer& player, const SFSObject& body) {
    const std::string id = body.EnsureGetUtfString("task_id");
    DevValue ownTasks = Rules(player, "tasks"), tasksForAll = Rules(player, "tasksForAll");
    DevValue* shared = tasksForAll.Find("id", id);
    DevValue rule = shared ? *shared : ownTasks.Get("id", id);
    if (const auto row = Alliance_TaskConfig::GetDataById(rule["id"].Int()))
        rule.Merge({{"point", row->Point}, {"supplies", row->Supplies}, {"science_parts", row->Science_Parts}});
    DevValue& progress = TasksOf(player)[id];
    const DevValue& done = Of(player) && shared ? TodayOf(player)[id] : progress["cn"];
    if (!Of(player) || done.Int() < rule["target"].Int() || progress["rs"].Bool() || IsLocked(player, rule))
        throw DevError("alliance_error_requirements");
    progress["rs"] = 1;
    AddPoints(player, rule["point"].Int());
    const DevValue rewards = player.Give({{R_AllianceSuppily, rule["supplies"].Int()},
                                          {R_AllianceScienceParts, rule["science_parts"].Int()},
                                          {R_HONOR, rule["honor"].Int()}});
    PushUpdate(player.Server, Own(player));
    return {{"ra", rewards}};
}

// ---- gifts ----

DevValue& GiftsOf(DevPlayer& player) { return player.Kept["allianceGifts"]; }

DevValue GiftLevel(DevPlayer& player) {
    DevValue& alliance = Own(player);
    if (!alliance.Has("present_maxexp")) alliance["present_maxexp"] = 100;
    if (!alliance.Has("present_exp")) alliance["present_exp"] = 0;
    return alliance.Only({"present_level", "present_exp", "present_maxexp"});
}

void SendGift(DevPlayer& player, const DevValue& data) {
    constexpr double secondsBetween = 900;
    const DevValue* alliance = Of(player);
    if (!alliance || (*alliance)["uid"] != data["uid"]) return;
    // Nobody else has joined yet who could send a gift.
    if ((*alliance)["members"].Size() < 2) return AwaitNext(player, "alliance.gift", secondsBetween / 10, data);
    DevValue items = Rules(player, "gifts");
    const int32_t turn = data["turn"].Int(), item = items.At(turn % items.Size()).Int();
    GiftsOf(player).Add({{"uuid", player.NewUuid()},
                         {"itemId", std::to_string(item)},
                         {"status", 0},
                         {"count", 1},
                         {"vanishTime", player.Now() + DateTime::Day}});
    player.Push("al.item.send", {{"item", Format("{0};1", item)}});
    AwaitNextTurn(player, "alliance.gift", secondsBetween, data);
}

DevValue ListGifts(DevPlayer& player, const SFSObject&) {
    return GiftLevel(player).With({{"allMemItemArr", GiftsOf(player)}});
}

bool CanOpen(DevPlayer& player, const DevValue& gift) {
    return !gift["status"].Bool() && gift["vanishTime"].Long() > player.Now();
}

// Each opened gift raises the level of the alliance's gifts.
void GainGiftExperience(DevPlayer& player) {
    constexpr int32_t exp = 30;
    GiftLevel(player);  // fills in what a new alliance lacks
    DevValue& alliance = Own(player);
    alliance["present_exp"] += exp;
    if (alliance["present_exp"].Int() < alliance["present_maxexp"].Int()) return;
    alliance["present_exp"] -= alliance["present_maxexp"].Long();
    alliance["present_maxexp"] += 50;
    alliance["present_level"] = std::max(alliance["present_level"].Int(), 1) + 1;
}

// Returns what is in it: nothing if it was opened before, or has vanished.
DevRewards OpenGift(DevPlayer& player, DevValue& gift) {
    if (!CanOpen(player, gift)) return {};
    const DevRewards rewards{DevReward::Goods(gift["itemId"].Int(), 1)};
    gift.Merge({{"status", 1}, {"reward", AsRecords(rewards)}});
    GainGiftExperience(player);
    return rewards;
}

DevValue PickGift(DevPlayer& player, const SFSObject& body) {
    DevValue& gift = GiftsOf(player).Get("uuid", body.EnsureGetUtfString("uuid"));
    const DevRewards rewards = OpenGift(player, gift);
    if (rewards.empty()) throw DevError("alliance_error_gift");
    RaiseDeed(player, "giftOpened", 1);
    return GiftLevel(player)
        .With(gift.Only({"uuid", "itemId", "count", "vanishTime"}))
        .With({{"itemEffectObj", {{"reward", player.Give(rewards)}}}});
}

DevValue PickAllGifts(DevPlayer& player, const SFSObject&) {
    DevRewards rewards;
    for (DevValue& gift : GiftsOf(player)) Append(rewards, OpenGift(player, gift));
    GiftsOf(player) = DevValue::List();
    RaiseDeed(player, "giftOpened", static_cast<int32_t>(rewards.size()));
    return GiftLevel(player).With({{"itemEffectObj", {{"reward", player.Give(rewards)}}}});
}

DevValue RemoveGifts(DevPlayer& player, const SFSObject& body) {
    DevValue removed = DevValue::List();
    for (const std::string& uuid : body.EnsureGetUtfStringArray("uuid")) {
        GiftsOf(player).RemoveWhere("uuid", uuid);
        removed.Add({{"uuid", uuid}});
    }
    return {{"uuid", removed}};
}

// ---- the honor shop ----

DevValue BuyForHonor(DevPlayer& player, const SFSObject& body) {
    const int32_t id = body.EnsureGetInt("goodsId"), count = body.EnsureGetInt("num");
    const auto row = GoodsConfig::GetDataById(id);
    DevValue& honor = Membership(player)["accPoint"];
    DevValue* limit = DailyLimits(player, "alliance_store_limit").Find("item_id", id);
    const bool isSold = row && row->Price_All > 0, isWithinLimit = !limit || count <= (*limit)["limit"].Int();
    if (!isSold || count < 1 || !isWithinLimit || honor.Long() < int64_t{row->Price_All} * count)
        throw DevError("115826");  // "You don't have enough honour. Alliance tasks..."
    honor = honor.Int() - row->Price_All * count;
    if (limit) (*limit)["limit"] -= count;
    player.Give({DevReward::Goods(id, count)});
    DevValue reply{{"point", honor}, {"goods", player.Item(id)}};
    if (limit) reply["limit"] = (*limit)["limit"];
    return reply;
}

// Only the player needs this, though neighbours join alliances, too.
void BeginWork(DevPlayer& player) {
    if (!Of(player) || &player != &player.Server.Player()) return;
    const DevValue data{{"uid", Own(player)["uid"]}, {"turn", 0}};
    AwaitNext(player, "alliance.asks", 20, data);
    AwaitNext(player, "alliance.gift", 30, data);
}

}  // namespace

int32_t OpenHelps(DevPlayer& player) {
    int32_t count = 0;
    for (const DevValue& help : Own(player)["helps"]) count += CanHelp(player, help);
    return count;
}

int32_t ResearchedEffect(DevServer& server, const DevValue& alliance, GameEffect effect) {
    const DevValue rules = server.Read({"allianceWork"})["research"];
    int32_t sum = 0;
    for (const std::string& id : rules.Keys())
        if (rules[id]["effect"] == effect && !rules[id].Has("weapon"))
            sum += rules[id]["step"].Int() * alliance["levels"][id].Int();
    return sum;
}

DevValue ScienceOf(DevPlayer& player) {
    const DevValue* alliance = Of(player);
    if (!alliance) return DevValue::Object();
    const DevValue rules = Rules(player, "research");
    DevValue all = DevValue::List();
    int32_t weapons = 0, deployed = 0;
    for (const std::string& id : rules.Keys()) {
        const int32_t level = (*alliance)["levels"][id].Int();
        const int32_t onMap = CountOnMap(player, id);
        all.Add(ScienceRecord(id, rules[id], level, onMap));
        if (!rules[id].Has("weapon")) continue;
        weapons += level;
        deployed += onMap;
    }
    return {{"alliance_science", all},
            {"asw_now_num", deployed},
            {"asw_max_num", weapons},
            {"recharge_limit", DevTerritory::ChargeHours}};
}

}  // namespace DevAlliances

void AddAllianceWorkHandlers(DevServer& server) {
    using namespace DevAlliances;
    server.OnGive(R_HONOR, GiveHonor);
    server.OnGive(R_AllianceSuppily, GivesToAlliance("supplies", /*isOwn=*/false));
    server.OnGive(R_AllianceScienceParts, GivesToAlliance("science_parts", /*isOwn=*/false, PartsStore));

    server.On("login", [](DevPlayer& player, const DevValue&) {
        int32_t gifts = 0;
        for (const DevValue& gift : GiftsOf(player)) gifts += CanOpen(player, gift);
        player["alliance_vaild_item_count"] = gifts;
    });
    server.On("alliance.joined", [](DevPlayer& player, const DevValue&) { BeginWork(player); });
    server.On("alliance.left", [](DevPlayer& player, const DevValue&) { player.Kept.Remove("allianceGifts"); });

    server.On("alliance.guest", ThankForGuest);
    server.Handle("invite.open.virus", TellGuests);

    server.Handle("al.callhelp", CallHelp);
    server.On("alliance.helps", HelpPlayer);
    server.On("alliance.asks", AskPlayer);
    server.Handle("al.showhelp", ListHelps);
    server.Handle("al.renderhelp", HelpOne);
    server.Handle("al.helpall", HelpAll);

    server.Handle("research.new.alliance.science", Research);
    server.Handle("get.new.alliance.science.buff", TellBuffs);

    server.Handle("get.al.task.info.new", ListTasks);
    server.Handle("get.al.user.task.reward.new", ClaimTask);
    server.On("done",
              [](DevPlayer& player, const DevValue& done) { CountForTasks(player, done["command"].Text(), 1); });
    server.On("deed", [](DevPlayer& player, const DevValue& deed) {
        CountForTasks(player, deed["kind"].Text(), deed["count"].Int());
    });

    server.On("alliance.gift", SendGift);
    server.Handle("al.member.item.ls", ListGifts);
    server.Handle("al.member.item.pick", PickGift);
    server.Handle("al.member.item.pick.del", PickAllGifts);
    server.Handle("al.member.item.del", RemoveGifts);
    server.Handle("al.shop.buy.usr", BuyForHonor);
}

/*
 * Keeps a player's own record on the server: stamina, power, effects, deeds, level and birthday
 * rewards, and what others may see of him. AddPlayerHandlers ties the client's requests to the
 * functions here, and other features call the public ones. Power is stored in parts in
 * "playerInfo"; TotalPower recounts the buildings' part and takes the others as they are. EffectOn
 * is where all sources of an effect meet: stored ones from AddEffect, and those worked out at the
 * moment. Failed requests throw a DevError.
 */
#include "devserver/features/player/PlayerHandlers.h"

#include <algorithm>
#include <cmath>

#include "config/general/BuildingTables.h"
#include "config/general/PlayerTables.h"
#include "config/types/BuildingType.h"
#include "devserver/DevHandlers.h"
#include "devserver/features/activities/DevTasks.h"
#include "devserver/features/activities/battles/FourKingHandlers.h"
#include "devserver/features/activities/draws/KingBlessingHandlers.h"
#include "devserver/features/activities/payments/MemberHandlers.h"
#include "devserver/features/activities/stores/ChristmasStoreHandlers.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/alliance/WeaponHandlers.h"
#include "devserver/features/city/BuildingHandlers.h"
#include "devserver/features/city/DecorationHandlers.h"
#include "devserver/features/city/StatusHandlers.h"
#include "devserver/features/heroes/AirforceHandlers.h"
#include "devserver/features/heroes/CrazyRobotHandlers.h"
#include "devserver/features/player/LordEffects.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "devserver/features/worldmap/KingdomHandlers.h"
#include "engine/text/Parse.h"
#include "engine/text/Utf.h"
#include "engine/time/DateTime.h"
#include "player/models/GoldConvertions.h"
#include "player/models/PlayerModel.h"
#include "player/power/PowerModel.h"

namespace {

// Replaces the stored part instead of adding to it, so it can run as often as needed. Powers are
// listed from level 1 on, so level 3 reads entry 2; a level beyond the list gives nothing.
void CountBuildingPower(DevPlayer& player) {
    int64_t power = 0;
    for (const DevValue& building : player["building"]) {
        const auto row = BuildingConfig::GetDataById(building["itemId"].Int());
        const int32_t level = building["level"].Int();
        if (row && GivesPower(player, building) && level >= 1 && level <= std::ssize(row->Power))
            power += row->Power[level - 1];
    }
    player["playerInfo"]["buildingPower"] = power;
}

// The client also counts effects on the limit and on the speed. Nothing in our tables gives any.
void RecoverStamina(DevPlayer& player) {
    const DevValue& config = player["dataConfig"];
    const auto rate = ParseNumbers(config["monster_interval"].Text(), ';');  // points, and in how many seconds
    if (rate.size() != 2 || rate[0] <= 0 || rate[1] <= 0) return;
    DevValue& world = player["world"];
    // With "1;360" a point takes 360'000 ms. The lower bound of 1 keeps the next line from
    // dividing by zero when the rate is very fast.
    const int64_t msPerPoint = std::max(rate[1] * 1000 / rate[0], 1);
    // Whole points only. A last time that lies ahead of the clock gives 0 rather than taking
    // points away.
    const int64_t points = std::max<int64_t>(player.Now() - world["lastStaminaTime"].Long(), 0) / msPerPoint;
    // Fills up to the limit at most. Stamina that is already above it, say from an item, stays as
    // it is.
    world["stamina"] +=
        std::min(points, std::max<int64_t>(config["monster_count"].Long() - world["stamina"].Long(), 0));
    // Moves on by the time of the whole points, not to now, so the rest isn't lost: after 1'000 s
    // at 360 s a point he gets 2, and 280 s count towards the third. Time spent at the limit is
    // used up as well, so it can't be saved.
    world["lastStaminaTime"] += points * msPerPoint;
}

// A player's record with his alliance, which also tells his rank there. None: nobody has this uid.
DevValue ProfileOf(DevServer& server, const std::string& uid) {
    const DevValue info = PublicInfo(server, uid);
    if (info.IsNone()) return {};
    if (DevPlayer* player = server.FindPlayer(uid)) return info.With({{"alliance", DevAlliances::RecordOf(*player)}});
    // Known only through his alliance: its record is found by the id in his entry, and his rank is
    // taken over from there.
    const DevValue alliance = DevAlliances::PublicRecordOf(server, info["allianceId"].Text());
    return info.With({{"alliance", alliance.With(info.Only({"rank"}))}});
}

// Also finds those who are known only to their alliances.
DevValue SearchPlayers(DevPlayer& player, const SFSObject& body) {
    constexpr int32_t pageSize = 20;
    const std::string key = LowerAscii(body.EnsureGetUtfString("key"));
    const int32_t page = body.EnsureGetInt("page"), kingdom = DevCrossings::KingdomOf(player);
    DevValue hits = DevValue::List();
    int32_t total = 0;
    // Counts every hit, but builds profiles just for the page asked for. Pages start at 1: hits 0
    // to 19 are on page 1, hit 20 opens page 2. The count must go up after that check, and it goes
    // on past the page because the reply tells the total. An empty key matches everybody.
    const auto compare = [&](const std::string& uid, const DevValue& name) {
        if (LowerAscii(name.Text()).find(key) == std::string::npos) return;
        if (total / pageSize + 1 == page) hits.Add(ProfileOf(player.Server, uid));
        ++total;
    };
    for (DevPlayer* other : player.Server.Players(kingdom))
        if (other != &player) compare(other->GameUid, (*other)["user"]["name"]);
    const DevValue members = DevAlliances::OtherMembers(player.Server, kingdom);
    for (const DevValue& member : members) compare(member["uid"].Text(), member["name"]);
    return {{"list", hits}, {"total", total}, {"max", total}};
}

EnumPlayerFriendType FriendTypeOf(DevPlayer& player, DevPlayer& other) {
    const DevValue& friends = std::as_const(player.Kept)["friends"];
    // The blacklist goes first: someone on both lists counts as blocked, not as a friend.
    if (friends["black"].Contains(other.GameUid)) return EnumPlayerFriendType::BlackList;
    return friends["list"].Find("uid", other.GameUid) ? EnumPlayerFriendType::Friend : EnumPlayerFriendType::Stranger;
}

// Named by his uid, or by the place of his city on the map that the player looks at.
DevPlayer* PlayerAsked(DevPlayer& player, const SFSObject& body) {
    if (!body.ContainsKey("pid")) return player.Server.FindPlayer(body.EnsureGetUtfString("uid"));
    // 0 means that he looks at no other kingdom, so the place is sought in his own.
    const int32_t watched = std::as_const(player.Kept)["watches"].Int();
    return DevWorld(player.Server, watched > 0 ? watched : player.KingdomId()).LordAt(body.EnsureGetLong("pid"));
}

DevValue TellOfPlayer(DevPlayer& player, const SFSObject& body) {
    if (DevPlayer* other = PlayerAsked(player, body))
        return ProfileOf(player.Server, other->GameUid).With({{"friend_type", FriendTypeOf(player, *other)}});
    const DevValue member = ProfileOf(player.Server, body.GetUtfString("uid"));
    // A place without a lord is an error at once. Only a uid may fall back on the members whom
    // alliances know.
    if (body.ContainsKey("pid") || member.IsNone()) throw DevError("player_not_found");
    // A player whom only his alliance knows never answers, so he can't become a friend.
    return member.With({{"friend_type", EnumPlayerFriendType::Forbiden}});
}

// The items that the lord's new level brings.
DevRewards RewardsOfLevel(int32_t level) {
    // Level 5 thus reads row 100104. Past the table's end there is nothing to give.
    const auto row = RoleConfig::GetDataById(100100 + level - 1);  // a level's row has the next one's rewards
    if (!row) return {};
    const auto ids = ParseNumbers(row->Level_Item, ';'), counts = ParseNumbers(row->Level_Num, ';');
    DevRewards rewards;
    // Items and counts pair up by position; one without a partner is left out.
    for (size_t i = 0; i < std::min(ids.size(), counts.size()); ++i)
        rewards.push_back(DevReward::Goods(ids[i], counts[i]));
    return rewards;
}

DevValue ClaimLevel(DevPlayer& player, const SFSObject& body) {
    DevValue& claimed = player["lord"]["levelUp"];
    const int32_t level = body.EnsureGetInt("level");
    // Levels are claimed one after another: after 4 only 5 will do, and not before the lord has
    // reached it. So none can be skipped or claimed twice.
    if (level != claimed.Int() + 1 || level > player["user"]["level"].Int()) throw DevError("player_nothing_to_claim");
    claimed = level;
    DevRewards rewards = RewardsOfLevel(level);
    const DevValue points = player["lord"].Only({"talent_res"});  // the same for each level
    constexpr int32_t building = 1;
    // Kind 1 gives points for the building talents, any other kind those for the crusade.
    for (const auto& [kind, count] : ParsePairs(points["talent_res"].Text()))
        rewards.emplace_back(
            kind == building ? EnumRewardType::R_LordTalentBuildPoint : EnumRewardType::R_LordTalentCrusadePoint,
            count);
    // The reply tells what the next level brings. Without "level_item" the client takes that from its table.
    return points.With({{"reward", player.Give(rewards)}, {"level", level + 1}});
}

DevValue ClaimBirthday(DevPlayer& player, const SFSObject&) {
    DevValue& birthday = player["birthday_info"];
    // Both ends belong to the time in which he may claim, and "get" lets it happen once.
    if (birthday["get"].Bool() || player.Now() < birthday["st"].Long() || player.Now() > birthday["et"].Long())
        throw DevError("player_nothing_to_claim");
    birthday["get"] = true;
    return {{"ra", player.Give(FromRecords(birthday["ra"]))}};
}

// Reads the year from an identity card's number, whose older form leaves out the century. 0: it is no such number.
int32_t YearOfBirth(const std::string& id) {
    // The year starts at the seventh character. A short number with "90" there gives 1990. Text
    // that is no number gives 0, which CheckRealName turns down like any year before 1900.
    if (id.size() == 18) return NumberOrZero(id.substr(6, 4));
    return id.size() == 15 ? NumberOrZero("19" + id.substr(6, 2)) : 0;
}

// The client limits how long the younger ones may play.
int32_t StatusAtAge(int32_t age) {
    constexpr int32_t minor = 1, adult = 2, child = 4;
    // 13 is still a child, 14 to 17 are minors, and from 18 on he is an adult. None of the results
    // is 0, which CheckRealName relies on.
    if (age < 14) return child;
    return age < 18 ? minor : adult;
}

DevValue CheckRealName(DevPlayer& player, const SFSObject& request) {
    constexpr int32_t triesADay = 5;
    DevValue& identity = player["id_identify"];
    const int32_t year = YearOfBirth(request.GetUtfString("id"));
    DevValue& tries = DevTasks::Today(player, player.Kept["realName"])["tries"];
    // After five failures even correct data is turned down. The reply tells how many tries are
    // left: 4 after the first failure, and never less than 0.
    if (tries.Int() >= triesADay || request.GetUtfString("name").empty() || year < 1900) {
        tries = tries.Int() + 1;
        return {{"status", 1}, {"lt", std::max(triesADay - tries.Int(), 0)}};
    }
    // Only the years are compared, so the month of birth plays no part: whoever was born in 2010
    // counts as 14 throughout 2024.
    const int32_t age = DateTime::FromSeconds(player.Now() / 1000).GetYear() - year;
    const int32_t status = StatusAtAge(age);
    DevValue reply{{"status", 0}, {"vs", status}};
    // 0 means that he hasn't been checked yet. This has to come before the new status is stored,
    // which is never 0, so that the rewards are given once.
    if (identity["s"].Int() == 0) reply["rewards"] = player.Give(FromRecords(identity["ra"]));
    identity["s"] = status;
    return reply;
}

}  // namespace

// Recounts the buildings first, as their stored part may be out of date, and lets the client's
// PowerModel do the sum, so both sides add the same parts. The other parts must have been stored
// by then, which SetPower takes care of.
int64_t TotalPower(DevPlayer& player) {
    CountBuildingPower(player);
    PowerModel power;
    power.ParseFrom(player["playerInfo"].ToObject());
    return power.TotalPower.Value();
}

void SetPower(DevPlayer& player, const std::string& part, int64_t power) {
    player["playerInfo"][part] = power;
    // "armyPower" is thus pushed as "armyPower3d", while other parts keep the name under which
    // they are stored.
    const std::string key = part == "armyPower" || part == "fortPower" ? part + "3d" : part;  // the push's names
    player.Push("player.info", {{key, power}, {"power", TotalPower(player)}});
}

// Adds to the stored record, but pushes the new totals, not the increase: one more victory after 7
// is told as 8.
void AddToRecord(DevPlayer& player, const DevValue& deeds) {
    DevValue totals = DevValue::Object();
    for (const std::string& deed : deeds.Keys()) {
        player["playerInfo"][deed] += deeds[deed].Long();
        totals[deed] = player["playerInfo"][deed];
    }
    player.Push("player.info", totals);
}

// Adds what is stored under "effect" to what the features work out now from their own data. A
// source belongs to one side only: if its feature answers here, storing it with AddEffect too
// would count it twice. EffectOfLord may call this again for the effect that strengthens
// profession skills.
double EffectOn(DevPlayer& player, GameEffect effect) {
    return player["effect"][std::to_string(static_cast<int32_t>(effect))].Double() +
           EffectOfEconomicGuard(player, effect) + DevFourKings::EffectOn(player, effect) +
           EffectOfChristmasPass(player, effect) + EffectOfKingBlessing(player, effect) +
           EffectOfMembership(player, effect) + EffectOfStatuses(player, effect) + EffectOfSkins(player, effect) +
           EffectOfWeapons(player, effect) + EffectOfLord(player, effect) + DevKingdom::EffectOfKing(player, effect) +
           EffectOfAlliedRobots(player, effect);
}

// Keeps two books that must agree: the total per effect, and in "e_a" what came from which source.
// Writing to "effect" alone would leave the second without an origin for the increase.
void AddEffect(DevPlayer& player, int32_t effect, int32_t value, GESourceType source) {
    const std::string id = std::to_string(effect);
    player["effect"][id] = player["effect"][id].Int() + value;
    DevValue bySource;
    bySource[id].Add({{"ca", source}, {"v", static_cast<double>(value)}});
    player["e_a"].Add(bySource);
}

// Pushes the value just added, not the new total, unlike AddToRecord.
void TellEffect(DevPlayer& player, int32_t effect, int32_t value, GESourceType source) {
    AddEffect(player, effect, value, source);
    DevValue effects;
    effects[std::to_string(effect)] = value;
    player.Push("push.effect.update", {{"effect", effects}});
}

namespace {

// Every second neighbour is online. The others left some minutes ago, and come back for a moment each hour.
int64_t LastSeen(DevPlayer& player) {
    // The last digit of the uid decides, so a neighbour keeps his habit. One who ends in 3 was
    // last seen 6 minutes ago; once that is more than an hour past, it is set to 6 minutes ago
    // again. Players who aren't neighbours always count as online.
    const int32_t lastDigit = player.GameUid.back() - '0';
    if (!player.IsNeighbour() || lastDigit % 2 == 0) return player.Now();
    DevValue& lastSeen = player.Kept["seen"];
    if (player.Now() - lastSeen.Long() > DateTime::Hour) lastSeen = player.Now() - lastDigit * 2 * DateTime::Minute;
    return lastSeen.Long();
}

}  // namespace

// Takes the later of the two times, so noting an old visit never makes him appear to have been
// away for longer.
void NoteVisit(DevPlayer& player, int64_t at) { player.Kept["seen"] = std::max(LastSeen(player), at); }

DevValue PublicInfo(DevPlayer& player) {
    DevValue info = player["user"].With(player["playerInfo"]);
    // What is nobody else's business is taken out before the reply is put together. Whatever new
    // private key gets into "user" or "playerInfo" has to be added here, or others will see it.
    for (const char* privateKey : {"gold", "points", "payTotal", "uuid"}) info.Remove(privateKey);
    const bool canTrade = StandingBuilding(player, EnumBuildingType::STABLE);  // the Embassy
    // `now` must be read first: for someone online LastSeen reads the clock again, so its time is
    // equal or later. The other way round he could appear offline by a millisecond.
    const int64_t now = player.Now(), lastSeen = LastSeen(player);             // the clock runs on between two readings
    return info.With({{"power", TotalPower(player)},
                      {"profession", std::as_const(player.Data)["profession"]["up"].Int()},
                      {"pointId", player["world"]["point"]},
                      {"market", int32_t{canTrade}},
                      {"online", lastSeen >= now},
                      {"offLineTime", lastSeen}});
}

// A member's alliance tells only his power and his kills. His battles are what players with such kills have had.
DevValue PublicInfo(DevServer& server, const std::string& uid) {
    if (DevPlayer* player = server.FindPlayer(uid)) return PublicInfo(*player);
    const DevValue otherMembers = DevAlliances::OtherMembers(server);
    const DevValue* member = otherMembers.Find("uid", uid);
    if (!member) return {};
    const int64_t kills = (*member)["armyKill"].Long();
    // 10'000 kills make 50 victories, of which 8 in defence and 42 in attack, and 8 defeats.
    // Victories in attack and defence add up to the total, as they do in a real player's record.
    const auto battlesWon = static_cast<int32_t>(std::sqrt(static_cast<double>(kills)) / 2);
    const int32_t battlesLost = battlesWon / 6, defended = battlesWon / 6;
    return member->With({{"level", (*member)["mainCityLv"]},
                         {"battleWin", battlesWon},
                         {"battleLose", battlesLost},
                         {"attackWin", battlesWon - defended},
                         {"attackLose", battlesLost / 2},
                         {"defenseWin", defended},
                         {"detectNum", battlesWon / 2},
                         {"armyDead", kills / 8},
                         {"armyCure", kills / 4}});
}

DevValue TakeStamina(DevPlayer& player, int32_t amount) {
    // Points gained since the last look must be counted first, or he could be refused although he
    // has enough by now. The check comes before the subtraction, so a refusal costs nothing.
    RecoverStamina(player);
    if (player["world"]["stamina"].Int() < amount) throw DevError("player_no_stamina");
    player["world"]["stamina"] -= amount;
    return player["world"].Only({"stamina", "lastStaminaTime"});
}

int32_t GoldForTime(DevPlayer& player, int32_t seconds) {
    TimeToGoldConvertion prices;
    prices.ParseData(player["dataConfig"].ToObject());
    return prices.getGoldByTime(seconds, /*isInstant=*/false);
}

// Time that he may skip for free isn't paid for: with 300 free seconds, 900 cost as much as 600.
int32_t LeastGoldForTime(DevPlayer& player, int32_t seconds) {
    return GoldForTime(player, seconds - player.Kept["longest_free_time"].Int());
}

int32_t GoldForResource(DevPlayer& player, EnumWorldResourceType type, int64_t amount) {
    ResToGoldConvertion prices;
    prices.ParseData(player["dataConfig"].ToObject());
    return prices.getResGlodByType(type, amount);
}

void AddPlayerHandlers(DevServer& server) {
    server.On("login", [](DevPlayer& player, const DevValue&) {
        DevValue& came = player.Kept["came"];  // the files' times would count from today
        // The first login keeps the time of registration, and each later one writes it back over
        // what the data says, so his age as a player doesn't start anew.
        if (came.IsNone()) came = player["user"]["registerTime"];
        player["user"]["registerTime"] = came;
        RecoverStamina(player);
        // Stores the total for those who read it from the record; the call also refreshes
        // "buildingPower".
        player["playerInfo"]["power"] = TotalPower(player);
    });
    server.Handle("search.player", SearchPlayers);
    server.Handle("get.user.info", TellOfPlayer);
    server.Handle("levelUp.reward", ClaimLevel);
    server.Handle("birthday.reward.get", ClaimBirthday);
    server.Handle("user.real.name", CheckRealName);
}

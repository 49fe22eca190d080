// The campaign's map: which areas are open, what their levels and chests hold, and the box of flags. Wins come from the
// battles' rules.

#include "battle/campaign/ClimbTowerRooms.h"
#include "battle/flow/RTSCommandString.h"
#include "battle/flow/map/RTSZoneProvider.h"
#include "battle/flow/map/ZoneData.h"
#include "config/combat/BattleTables.h"
#include "config/general/GoodsTables.h"
#include "config/types/BuildingType.h"
#include "config/types/ItemIds.h"
#include "devserver/DevServer.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/battle/CampaignModes.h"
#include "devserver/features/heroes/DevHeroes.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "engine/core/Random.h"
#include "engine/text/Parse.h"
#include "heroes/core/rules/HeroSpec.h"

namespace {

using namespace ClimbRoomDefines;
using Rooms = ClimbTowerRoomDataContainer;

// A fight's "level" reaches this code as an id that DevBattles::LevelOf has already raised by 100,
// so `firstId` must stay equal to `levelOffset` in BattleHandlers.cpp, or won levels would no
// longer be found as passed.
constexpr int32_t firstId = 100, firstDynamic = 2000, bossId = 10001;  // 101 is level 1, 2001 a new level at place 1
// Wins stop adding flags at this number, and the box opens only when it is reached.
constexpr int32_t maxFlags = 5;
constexpr int32_t chanceOfALevel = 50, chanceOfLuck = 20;  // percent

DevValue& CampaignOf(DevPlayer& player) { return player.Kept["campaign"]; }
const DevValue& CampaignRules(DevPlayer& player) { return player.Kingdom()["campaign"]; }

// Takes the level's number, counted from 1, while the battles keep ids: level 7 is looked up as
// 107.
bool IsPassed(DevPlayer& player, int32_t level) { return player.Kept["battles"]["passed"].Contains(level + firstId); }

int32_t PassedOf(DevPlayer& player, EnumClimbRoom room) {
    const ClimbRoomModel& model = Rooms::GetRoomModelByRoomId(room);
    int32_t passed = 0;
    for (int32_t level = model.MinLevelId; level <= model.MaxLevelId; ++level) passed += IsPassed(player, level);
    return passed;
}

// A room is won when each level from its first to its last is passed. Both ends count, hence the +
// 1: levels 21 to 40 are 20 wins.
bool IsWon(DevPlayer& player, EnumClimbRoom room) {
    const ClimbRoomModel& model = Rooms::GetRoomModelByRoomId(room);
    return PassedOf(player, room) == model.MaxLevelId - model.MinLevelId + 1;
}

// The price grows evenly with the area's number: at 1000 food for area 1, area 3 costs 3000.
int32_t CostOf(DevPlayer& player, int32_t area) { return CampaignRules(player)["foodOfArea"].Int() * area; }

// ---- new levels ----

// As the page tells, each free place has the same chance, and a beacon's number is the most. One always comes.
void BringLevels(DevPlayer& player) {
    DevValue& levels = CampaignOf(player)["dynamic"];
    // Places are counted from 1, so the first room's highest level number also serves as the
    // number of places.
    const int32_t places = Rooms::GetRoomModelByRoomId(EnumClimbRoom::ClimbRoom_1).MaxLevelId;
    std::vector<int32_t> chosen, others;
    for (int32_t pos = 1; pos <= places; ++pos) {
        // A place keeps its level until that is beaten. Skipping it here leaves at most one level
        // to a place, which also keeps the ids, made from the place, unique.
        if (levels.Find("pos", pos)) continue;
        std::vector<int32_t>& list = Random::Range(0, 100) < chanceOfALevel ? chosen : others;
        list.push_back(pos);
    }
    // When the draw chose nothing, the lowest free place gets a level. With no free place both
    // lists are empty, and nothing is added.
    if (chosen.empty() && !others.empty()) chosen.push_back(others.front());
    const auto beacon = GoodsConfig::GetDataById(ItemIds::SignalBeacon);
    Random::Shuffle(chosen);  // or the last places would hardly ever have one
    // The smaller number is taken because resize would otherwise lengthen the list with zeros, and
    // 0 is no place. With six chosen and a beacon's number of 4, four remain; with a number of 10,
    // all six do.
    chosen.resize(std::min(chosen.size(), static_cast<size_t>(beacon ? beacon->Para2Num() : 1)));
    // Place 3 gets id 2003 and level number 23. "l" is more than a label: PaySweepOfCampaign
    // compares it with what a ticket can sweep.
    for (const int32_t pos : chosen) levels.Add({{"id", firstDynamic + pos}, {"pos", pos}, {"l", 20 + pos}});
    // Set after a beacon too, so the wait for the next levels starts again from there.
    CampaignOf(player)["refreshed"] = player.Now();
}

// Reading the levels may also bring some, since there is no timer for them. However many gaps have
// gone by since the last time, one call brings one batch. The gap is in seconds and the clock in
// milliseconds.
DevValue NewLevels(DevPlayer& player) {
    const int64_t gap = player["rts_time"]["gap"].Long() * 1000;
    if (player.Now() - CampaignOf(player)["refreshed"].Long() >= gap) BringLevels(player);
    DevValue levels = DevValue::List();
    // The rewards are added only to what is sent. The kept levels hold just id, place and number,
    // so a change of the rules also reaches levels that are already there.
    for (const DevValue& level : CampaignOf(player)["dynamic"])
        levels.Add(level.With({{"ra", CampaignRules(player)["rewards"]}, {"pra", CampaignRules(player)["luck"]}}));
    return levels;
}

DevValue RefreshLevels(DevPlayer& player, const SFSObject&) {
    // Others may have come since his page was opened.
    if (!IsWon(player, EnumClimbRoom::ClimbRoom_1) || CampaignOf(player)["dynamic"].Size() >= SPRITE_COUNT_1)
        throw DevError("rts_climb_refresh_desc2");  // "There is no room for new levels now."
    // The beacon is taken after the checks, so a refused request costs none, and before the levels
    // come, so a failed payment brings none.
    player.Take({DevReward::Goods(ItemIds::SignalBeacon, 1)});
    BringLevels(player);
    return DevValue::Object();
}

// ---- what a room earns ----

constexpr int32_t tierParts[] = {3, 8, 16};  // levels of the room that he must win for each reward
constexpr int32_t tierCount = std::size(tierParts);

// "state" says only whether a reward was claimed. Whether it can be claimed follows from "cur_p"
// and "p": with 8 levels won, the first two tiers are within reach and the third, at 16, is not.
DevValue StageRecords(DevPlayer& player) {
    DevValue stages = DevValue::List();
    for (int32_t room = 1; room <= ROOM_COUNT; ++room) {
        DevValue tiers = DevValue::List();
        const DevValue& claimed = CampaignOf(player)["stages"][std::to_string(room)];
        for (int32_t tier = 1; tier <= tierCount; ++tier)
            tiers.Add(
                {{"index", tier},
                 {"p", tierParts[tier - 1]},
                 {"state", claimed.Contains(tier) ? 1 : 0},
                 {"ra", AsShortRecords({{EnumRewardType::R_GOLD, CampaignRules(player)["stageGold"].Int() * tier}})}});
        stages.Add({{"room", room},
                    {"cur_p", PassedOf(player, static_cast<EnumClimbRoom>(room))},
                    {"max_p", tierParts[tierCount - 1]},
                    {"rewards", tiers}});
    }
    return stages;
}

DevValue ClaimStage(DevPlayer& player, const SFSObject& body) {
    const int32_t room = body.GetInt("room"), tier = body.GetInt("index");
    DevValue& claimed = CampaignOf(player)["stages"][std::to_string(room)];
    // The order matters: room and tier must be known to be in range before the room's model is
    // asked for and `tierParts` is read. Tiers needn't be claimed in order.
    if (room < 1 || room > ROOM_COUNT || tier < 1 || tier > tierCount || claimed.Contains(tier) ||
        PassedOf(player, static_cast<EnumClimbRoom>(room)) < tierParts[tier - 1])
        throw DevError("rts_stage_closed");
    // The tier itself is noted, so a second request for it fails the check above. Its gold is the
    // base amount times the tier: three times as much for the third.
    claimed.Add(tier);
    return {{"index", tier},
            {"ra", player.Give({{EnumRewardType::R_GOLD, CampaignRules(player)["stageGold"].Int() * tier}})}};
}

// ---- chests and the box ----

int32_t ChestOf(int32_t area) {
    // 0 stands for an area without a row in the table.
    Ptr<const Rts_Climb_Unlock_V2ConfigLine> row = Rts_Climb_Unlock_V2Config::GetDataById(area);
    return row ? row->Chest_Id : 0;
}

DevValue ChestRecords(DevPlayer& player) {
    DevValue chests = DevValue::List();
    for (int32_t area = 1; area <= UNLOCK_TOTAL; ++area)
        chests.Add({{"id", std::to_string(ChestOf(area))},
                    {"rs", CampaignOf(player)["chests"].Contains(ChestOf(area)) ? 1 : 0}});
    return chests;
}

DevValue OpenChest(DevPlayer& player, const SFSObject& body) {
    const int32_t id = body.GetInt("id");
    // The client names the chest and not its area, so the area is searched for. Ending at
    // UNLOCK_TOTAL + 1 means that no area has this chest.
    int32_t area = 1;
    while (area <= UNLOCK_TOTAL && ChestOf(area) != id) ++area;
    // The failed search is tested first, so that no area beyond the last is looked up.
    if (area > UNLOCK_TOTAL || !IsCampaignAreaOpen(player, area) || CampaignOf(player)["chests"].Contains(id))
        throw DevError("rts_chest_closed");
    CampaignOf(player)["chests"].Add(id);
    return {{"reward", player.Give(FromRecords(CampaignRules(player)["chest"]))}};
}

// "nt" is the time before which wins add no flags. "rewards" is the same list from which
// TakeFromBox picks, so its order must be the same in both.
DevValue BoxRecord(DevPlayer& player) {
    const DevValue& box = CampaignOf(player)["box"];
    return {{"stage", box["stage"]},
            {"cp", box["flags"]},
            {"nc", 1},
            {"nt", box["next"].Long()},
            {"rewards", CampaignRules(player)["pieces"]}};
}

DevValue TakeFromBox(DevPlayer& player, const SFSObject& body) {
    DevValue& box = CampaignOf(player)["box"];
    DevValue rules = CampaignRules(player)["pieces"];
    if (box["flags"].Int() < maxFlags) throw DevError("rtsbox_tip");
    // The client counts the pieces from 1, the list from 0.
    const DevValue& piece = rules.At(body.GetInt("index") - 1);
    // Pieces are kept by hero, so the piece's id is first turned into its hero's. `stack` refers
    // to the kept record: adding to it is what gives the pieces, and the reply then shows the new
    // count.
    DevValue& stack = DevHeroes::Pieces(player, HeroSpec::GetHeroSpecIdByPieceId(piece["partId"].Int()));
    stack["count"] += piece["count"].Long();
    box["flags"] = 0;
    box["stage"] = box["stage"].Int() == 1 ? 2 : 1;  // two boxes take turns
    // The wait is given in seconds: 600 becomes 600000 milliseconds. Until it ends, OnWin adds no
    // flags to the emptied box.
    box["next"] = player.Now() + CampaignRules(player)["boxWait"].Long() * 1000;
    return {{"part", stack}};
}

// Free: a privilege of month cards. Those of this server lack it, so the client doesn't ask here.
DevValue ClearBoxWait(DevPlayer& player, const SFSObject&) {
    // OnWin compares with <=, so a win from this very moment on counts again.
    CampaignOf(player)["box"]["next"] = player.Now();
    return {{"rt", player.Now()}};
}

// ---- areas ----

DevValue OpenArea(DevPlayer& player, const SFSObject& body) {
    const int32_t area = body.GetInt("id"), gold = body.GetInt("gold");
    const DevValue* warRoom = player["building"].Find("itemId", static_cast<int32_t>(EnumBuildingType::RTS_CLIMB));
    // `warRoom` is null if he hasn't built it, so that is tested before its level is read.
    if (area < 1 || area > UNLOCK_TOTAL || IsCampaignAreaOpen(player, area) || !warRoom ||
        (*warRoom)["level"].Int() < Rooms::GetRcPlaneLvByUnLockMap(area))
        throw DevError("rts_area_closed");
    const int64_t has = player.Count(EnumRewardType::R_FOOD), cost = CostOf(player, area);
    // He may have got food since he was asked.
    const int32_t price = has < cost ? GoldForResource(player, EnumWorldResourceType::Food, cost - has) : 0;
    // `gold` is what the client has agreed to and serves as a limit; what he pays is the price
    // worked out here. If that has risen above the limit, he is asked again and nothing is taken.
    if (gold < price) throw DevError("climbtower_unlock_lack");
    // With 3000 food for a cost of 5000, all 3000 are taken, and gold for the missing 2000. With
    // enough food the price is 0 and just the cost is taken.
    player.Take({{EnumRewardType::R_GOLD, price}, {EnumRewardType::R_FOOD, std::min(has, cost)}});
    CampaignOf(player)["open"].Add(area);
    return player.Resources().With({{"gold", player.Gold()}});
}

// ---- the whole map ----

// Each of the levels that his main building has reached brings one a day.
int32_t FreeSweepsLeft(DevPlayer& player) {
    const std::vector<int32_t> levels = ParseNumbers(CampaignRules(player)["freeLevels"].Text());
    const auto reached = std::ranges::count_if(levels, [&](int32_t level) { return level <= player.MainLevel(); });
    // With free levels 5, 10 and 20 and a main building of level 12, two are reached; after one
    // sweep today, one is left.
    return std::max(static_cast<int32_t>(reached) - CampaignOf(player)["swept"].Int(), 0);
}

bool IsBossThere(DevPlayer& player) {
    // "bossBeaten" holds the midnight until which he stays away, so he returns without being
    // reset.
    return IsCampaignAreaOpen(player, RTS_BOSS_AREA) && CampaignOf(player)["bossBeaten"].Long() <= player.Now();
}

DevValue ModesOfCampaign(DevPlayer& player) {
    DevValue modes = {{"gve_levels", GveOfCampaign(player)},
                      {"rts_robot_boss", RobotBossOf(player)},
                      {"rts_war_game", StrikeBackOf(player)},
                      {"rpb_info", PersonalBossOf(player)}};
    // "ra" is what an attack on the robot may bring.
    if (modes.Has("rts_robot_boss")) modes["ra"] = player.Kingdom()["robotBoss"]["luck"];
    return modes;
}

// `parts`: EnumRTSZoneViewType, what the client reads of it.
DevValue WholeMap(DevPlayer& player, int32_t parts) {
    // The whole map is built whatever `parts` says; it is only passed on as "rf_key" for the
    // client to choose by.
    const DevValue& rules = CampaignRules(player);
    std::vector<DevValue> passed, open;
    DevValue closed = DevValue::List(), levels = DevValue::List();
    for (int32_t area = 1; area <= UNLOCK_TOTAL; ++area) {
        if (IsCampaignAreaOpen(player, area))
            open.push_back(area);
        else
            closed.Add({{"id", area}, {"power", CostOf(player, area)}});
    }
    for (int32_t level = 1; level <= SPRITE_TOTAL; ++level) {
        if (IsPassed(player, level)) passed.push_back(level);
        // Numbers and ids differ here: level 7, when passed, stands as 7 in "pata_pass_lv" but has
        // the id 107 in "levels".
        levels.Add({{"id", level + firstId}, {"l", level}, {"rewards", rules["rewards"]}});
    }
    const bool hasNewLevels = IsWon(player, EnumClimbRoom::ClimbRoom_1);
    // The entries are worked out from top to bottom. "game_levels" may bring new levels and set
    // "refreshed", so it must stay above "pre", or the client would get the old time.
    DevValue info = {{"rf_key", parts},
                     {"pata_pass_lv", DevValue::List(passed, SFSType::IntArray)},
                     {"unlock_cloud", DevValue::List(open, SFSType::IntArray)},
                     {"lock_cloud_info", closed},
                     {"levels", levels},
                     {"free_lv", rules["freeLevels"]},
                     {"free_num", FreeSweepsLeft(player)},
                     {"fr", hasNewLevels},
                     {"game_levels", hasNewLevels ? NewLevels(player) : DevValue::List()},
                     {"firstwinRd", CampaignOf(player)["wonUntil"].Long() <= player.Now()},
                     {"pre", CampaignOf(player)["refreshed"].Long()},
                     {"rp", chanceOfALevel / 100.0f},
                     {"maxlevels", SPRITE_COUNT_1},
                     {"kaiyun_chest", ChestRecords(player)},
                     {"box", BoxRecord(player)},
                     {"stages", StageRecords(player)}};
    // "pos" is his id, as he has no place among the levels: with 0, beating him wouldn't be shown as the day's first
    // win. "l", his level, is only shown.
    if (IsBossThere(player))
        info.Merge({{"boss", {{"id", bossId}, {"pos", bossId}, {"l", 18}, {"ra", rules["rewards"]}}}});
    // Both put their keys beside those above, so new ones there must not reuse a name from here.
    return info.Merge(MinesOfCampaign(player)).Merge(ModesOfCampaign(player));
}

DevValue EnterCampaign(DevPlayer& player, const SFSObject& body) {
    return WholeMap(player, body.EnsureGetInt("rf_key"));
}

// The free sweeps, the first win's reward, the boss, other foes in the mines, and the strike-backs' floors.
void BeginCampaignDay(DevPlayer& player) {
    // Must come before the push, which sends the number of free sweeps left.
    CampaignOf(player)["swept"] = 0;
    PushCampaign(player, ALL);
}

// FightResult raises "rts.won" after BookWin has paid. The reward of a new level and that of the
// day's first win depend on what is changed here, so running this earlier would lose both.
void OnWin(DevPlayer& player, const DevValue& battle) {
    const int32_t level = battle["level"].Int();
    DevValue& campaign = CampaignOf(player);
    campaign["wonUntil"] = player.NextMidnight();
    if (level == bossId) campaign["bossBeaten"] = player.NextMidnight();
    // Returning only here means that a win in a mine still uses up the day's first win.
    if (level > mineLevelBase && level <= mineLevelBase + RES_LEVELS_MAX) return;  // no flags for mines
    // Frees the place for a later level. For a level of the fixed map nothing matches.
    campaign["dynamic"].RemoveWhere("id", level);
    if (campaign["box"]["next"].Long() <= player.Now() && campaign["box"]["flags"].Int() < maxFlags)
        campaign["box"]["flags"] += 1;
}

}  // namespace

// An empty value means that this is no new level, and RewardFor goes on to the next mode.
DevValue NewLevelReward(DevPlayer& player, int32_t level) {
    if (!CampaignOf(player)["dynamic"].Find("id", level)) return {};
    DevValue reward = CampaignRules(player)["rewards"];
    // One draw decides for the whole list: either each lucky reward is added or none is.
    if (Random::Range(0, 100) < chanceOfLuck)
        for (const DevValue& each : CampaignRules(player)["luck"]) reward.Add(each);
    return reward;
}

bool IsCampaignAreaOpen(DevPlayer& player, int32_t area) {
    // Areas that need no war room level are open from the start and aren't in "open", which lists
    // those he has paid for.
    return Rooms::GetRcPlaneLvByUnLockMap(area) == 0 || CampaignOf(player)["open"].Contains(area);
}

// FightResult calls this before it books the win, so a throw here leaves the sweep without a
// reward.
void PaySweepOfCampaign(DevPlayer& player, int32_t level, int32_t ticket) {
    // Free sweeps go first. They use up no ticket and aren't bound by a ticket's highest level.
    if (FreeSweepsLeft(player) > 0) {
        CampaignOf(player)["swept"] += 1;
        return;
    }
    const DevValue* dynamicLevel = CampaignOf(player)["dynamic"].Find("id", level);
    // A ticket's limit is a level number, not an id: 107 counts as 7, while the new level 2003
    // counts as its "l", 23. A ticket up to 20 would do for the first but not for the second.
    const int32_t levelNumber = dynamicLevel ? (*dynamicLevel)["l"].Int() : level - firstId;
    const int32_t maxSwept = RTSZoneProvider::SweptUpTo(ticket);
    if (maxSwept == 0 || levelNumber > maxSwept) throw DevError("rts_sweep_lacknums");  // "You have no sweeps left."
    player.Take({DevReward::Goods(ticket, 1)});
}

void PushCampaign(DevPlayer& player, int32_t parts) { player.Push("push.init.rts.zone", WholeMap(player, parts)); }

void AddCampaignHandlers(DevServer& server) {
    using namespace RTSCommandString;
    server.Handle(CLIMBTOWER_GET_INFO, EnterCampaign);
    server.Handle(CLIMBTOWER_UNLOCK, OpenArea);
    server.Handle(RTS_STAGE_REWARD, ClaimStage);
    server.Handle(RTS_UNLOCK_CHEST_GET, OpenChest);
    server.Handle(RTS_BOX_REWARD, TakeFromBox);
    server.Handle(RTS_BOX_CD_CLEAR, ClearBoxWait);
    server.Handle(RTS_ITEM_REFRESH, RefreshLevels);
    // StartFight raises this after checking the heroes and before it answers, so an absent boss is
    // noticed at the start of the fight.
    server.On("rts.begins", [](DevPlayer& player, const DevValue& battle) {
        if (battle["level"].Int() == bossId && !IsBossThere(player))
            throw DevError("artsmonster_unopen_desc5");  // "There is no enemy here."
    });
    server.On("rts.won", OnWin);
    AtEachMidnight(server, "campaign", BeginCampaignDay);
}

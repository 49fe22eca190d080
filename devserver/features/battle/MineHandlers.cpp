// The campaign's mines. One pays the player who has won it, until somebody takes it from him.

#include "battle/campaign/ClimbTowerRooms.h"
#include "battle/flow/RTSCommandString.h"
#include "battle/flow/map/ZoneData.h"
#include "devserver/DevServer.h"
#include "devserver/features/battle/CampaignModes.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "devserver/features/progression/DevNeighbours.h"
#include "devserver/features/social/ReportHandlers.h"
#include "devserver/features/worldmap/DevMarches.h"

namespace {

constexpr int32_t minesInAll = ClimbRoomDefines::RES_LEVELS_MAX;
// The area of each mine. They are numbered from room 2 on, and end with the one of room 1.
constexpr int32_t mineAreas[minesInAll] = {15, 20, 24, 21, 31, 36, 40, 44, 5};
// The stored times and Now() count in milliseconds, while the rules give "gap" and "raidLasts" in
// seconds.
constexpr int64_t aSecond = 1000;

const DevValue& MineRules(DevPlayer& player) { return player.Kingdom()["campaign"]["mines"]; }
DevValue& MineReports(DevPlayer& player) { return player.Kept["campaign"]["records"]; }

// "since" he has it, or the "holder" who took it from him; how often it was attacked and its enemy replaced.
DevValue& MineState(DevPlayer& player, int32_t pos) { return player.Kept["campaign"]["mines"][std::to_string(pos)]; }

bool IsMine(int32_t pos) { return pos >= 1 && pos <= minesInAll; }

// A list with one record, since the client's "ra" and "cra" are lists. Places count from 1 and the
// rules' list from 0.
DevValue PayOf(DevPlayer& player, int32_t pos) {
    DevValue pays = MineRules(player)["pays"];
    return DevValue::List({pays.At(pos - 1)});
}

// The cases are tried in order: he himself, the player who took it from him, and else a name from
// the rules. A "holder" whom the server no longer finds also ends up as such a name.
DevValue HolderOf(DevPlayer& player, const DevValue& mine) {
    if (mine.Has("since")) return {{"uid", player.GameUid}, {"name", player["user"]["name"]}};
    if (DevPlayer* holder = mine.Has("holder") ? player.Server.FindPlayer(mine["holder"].Text()) : nullptr)
        return PublicInfo(*holder).Only({"uid", "name", "abbr", "allianceId"}).With({{"uid", holder->GameUid}});
    DevValue names = MineRules(player)["holders"];
    // Each replacement moves on to the next name and starts over after the last: with 5 names, the
    // 7th replacement shows the one at index 2.
    return {{"uid", "0"}, {"name", names.At(mine["replaced"].Int() % names.Size())}};
}

// What the client gets to know of a mine. ReplaceHolder and MineReward also take their decisions
// from this record ("rf" and "cra"), so a change here changes what they allow and pay.
DevValue MineAt(DevPlayer& player, int32_t pos) {
    const DevValue& mine = MineState(player, pos);
    const DevValue pays = PayOf(player, pos);
    const bool isOwn = mine.Has("since");
    return HolderOf(player, mine)
        .With({{"id", mineLevelBase + pos},
               {"pos", pos},
               {"l", pos * 2},
               {"res_type", pos},
               {"rgg", MineRules(player)["gap"].Int()},
               {"rlgt", mine["since"].Long()},
               {"rf", !isOwn && mine["replacedUntil"].Long() <= player.Now()},
               {"ra", pays},
               {"cra", isOwn ? DevValue::List() : pays},
               {"att_uid", mine["raider"].Text()},
               {"att_ts", mine["raidEnds"].Long()}});
}

// Pays one fixed amount, however long he has waited beyond the gap. With a gap of 3600, a mine
// left for two and a half hours pays once, and the wait starts again from now. A mine that isn't
// his has no "since" and is refused by the same code.
DevValue CollectMine(DevPlayer& player, const SFSObject& body) {
    const int32_t pos = body.GetInt("res_type");  // each pays something else
    DevValue& mine = MineState(player, pos);
    const int64_t gap = MineRules(player)["gap"].Long() * aSecond;
    if (!mine.Has("since") || player.Now() - mine["since"].Long() < gap) throw DevError("rts_mine_empty");
    mine["since"] = player.Now();
    const DevValue rewards = player.Give(FromRecords(PayOf(player, pos)));
    return {{"ra", rewards}, {"res_obj", MineAt(player, pos)}};
}

// Once a day another enemy takes a mine's place.
DevValue ReplaceHolder(DevPlayer& player, const SFSObject& body) {
    const int32_t pos = body.GetInt("pos");
    // "rf" is false for his own mine and until the midnight after the last replacement.
    if (!MineAt(player, pos)["rf"].Bool()) throw DevError("rts_mine_kept");
    DevValue& mine = MineState(player, pos);
    // Without this, HolderOf would go on showing the player who took the mine, and the new count
    // would choose no name.
    mine.Remove("holder");
    mine.Merge({{"replaced", mine["replaced"].Int() + 1}, {"replacedUntil", player.NextMidnight()}});
    return {{"res_obj", MineAt(player, pos)}};
}

// ---- raids by others ----

void AwaitRaid(DevPlayer& player, int32_t pos) {
    // A mine has one "timer", be it for the next raid or for the end of a running one. The old one
    // is cancelled first, so that two chains of raids never run for one place.
    DevValue& mine = MineState(player, pos);
    player.CancelLater(mine["timer"].Text());
    mine["timer"] = player.Later(MineRules(player)["raidAfter"].Double(), "mine.raid", {{"pos", pos}});
}

// The first half of a raid: it chooses who comes and tells when he is done. The result is decided
// in EndMineRaid, when the timer set here runs out.
void BeginMineRaid(DevPlayer& player, const DevValue& data) {
    const int32_t pos = data["pos"].Int();
    DevValue& mine = MineState(player, pos);
    std::vector<DevPlayer*> raiders = DevNeighbours::Around(player);
    // Neighbours with whom he is at peace don't raid him.
    std::erase_if(raiders, [&](DevPlayer* each) { return DevMarches::AreAtPeace(player, *each); });
    if (!mine.Has("since") || raiders.empty()) return;
    const int64_t lasts = MineRules(player)["raidLasts"].Long();
    // The raiders take turns by the count of past raids: after 4 raids, with 3 raiders around, it
    // is the one at index 1. EndMineRaid raises the count.
    mine["raider"] = raiders[mine["raids"].Int() % raiders.size()]->GameUid;
    mine["raidEnds"] = player.Now() + lasts * aSecond;
    player.Push("push.rts.pvp.status",
                {{"pos", pos}, {"status", 0}, {"att_uid", mine["raider"]}, {"att_ts", mine["raidEnds"]}});
    // Later takes seconds, so `lasts` goes in as it is, unlike in "raidEnds". The data still has
    // the "pos" that EndMineRaid needs.
    mine["timer"] = player.Later(static_cast<double>(lasts), "mine.raided", data);
}

// Shows up to three of the raider's heroes with 24 troops each. If the mine was taken, they have
// lost 0, 3 and 6 of them, by their place in the list. "att_t" is what ReadReports sorts by.
DevValue ReportOf(DevPlayer& player, DevPlayer& raider, int32_t pos, bool isTaken) {
    constexpr int32_t heroesInAll = 3, troops = 24;
    // "ta" are the raiders' troops, "da" those who have died: all of them, if the raid was repelled.
    DevValue heroes = DevValue::List();
    for (const DevValue& hero : raider["herolist"])
        if (heroes.Size() < heroesInAll)
            heroes.Add({{"value", hero}, {"ta", troops}, {"da", isTaken ? heroes.Size() * 3 : troops}});
    const DevValue info = PublicInfo(raider);
    return {{"pos", pos},           {"res_type", pos},       {"att_n", info["name"]},
            {"abbr", info["abbr"]}, {"att_t", player.Now()}, {"att_w", isTaken},
            {"heroes", heroes}};
}

// Every second raid is repelled.
void EndMineRaid(DevPlayer& player, const DevValue& data) {
    const int32_t pos = data["pos"].Int();
    DevValue& mine = MineState(player, pos);
    // Kept in a string of its own, because the loop below removes "raider" while the uid is still
    // needed for the holder, the report and the push.
    const std::string uid = mine["raider"].Text();
    // The first raid makes this 1 and is repelled, the second makes it 2 and takes the mine.
    const int32_t raids = mine["raids"].Int() + 1;
    const bool isTaken = raids % 2 == 0;
    mine["raids"] = raids;
    for (const char* past : {"raider", "raidEnds", "timer"}) mine.Remove(past);
    if (isTaken) {
        // "since" and "holder" exclude each other: here the one gives way to the other, and
        // TakeMine does the reverse.
        mine.Remove("since");
        mine["holder"] = uid;
        player.Kept["campaign"]["lostMine"] = true;
    }
    // If the raider can't be found, the raid still counts, but no report is added.
    if (DevPlayer* raider = player.Server.FindPlayer(uid))
        DevReports::AddNewest(MineReports(player), ReportOf(player, *raider, pos, isTaken));
    player.Kept["campaign"]["unread"] = true;
    // BeginMineRaid also sends status 0, but with a raider's uid and an end time. Here a repelled
    // raid sends an empty uid and 0.
    player.Push("push.rts.pvp.status",
                {{"pos", pos}, {"status", isTaken ? 1 : 0}, {"att_uid", isTaken ? uid : ""}, {"att_ts", int64_t{0}}});
    player.Push("rts.res.level.push", {{"res_obj", MineAt(player, pos)}});
    PushCampaign(player, LEVEL_EX);  // for the records' red dot
    // Only a mine that is still his waits for another raid. For a lost one, TakeMine starts the
    // waiting again.
    if (!isTaken) AwaitRaid(player, pos);
}

DevValue ReadReports(DevPlayer& player, const SFSObject&) {
    DevValue reports = MineReports(player);  // older versions kept the latest last
    reports.Sort([](const DevValue& a, const DevValue& b) { return a["att_t"].Long() > b["att_t"].Long(); });
    // Reading the reports puts out the red dot and also keeps the next login from telling of the
    // loss.
    player.Kept["campaign"].Merge({{"unread", false}, {"lostMine", false}});
    return {{"records", reports}};
}

// Hears of wins in every mode of the campaign, so the place is checked before any state is
// touched: 3007 gives place 7, while 8013 gives 5013 and is ignored. A win at his own mine changes
// neither its "since" nor its timer.
void TakeMine(DevPlayer& player, const DevValue& battle) {
    const int32_t pos = battle["level"].Int() - mineLevelBase;
    if (!IsMine(pos) || MineState(player, pos).Has("since")) return;
    MineState(player, pos)["since"] = player.Now();
    MineState(player, pos).Remove("holder");
    AwaitRaid(player, pos);
}

}  // namespace

DevValue MinesOfCampaign(DevPlayer& player) {
    DevValue mines = DevValue::List();
    // Mines in areas that he hasn't opened yet are left out.
    for (int32_t pos = 1; pos <= minesInAll; ++pos)
        if (IsCampaignAreaOpen(player, mineAreas[pos - 1])) mines.Add(MineAt(player, pos));
    DevValue& campaign = player.Kept["campaign"];
    DevValue info = {{"res_levels", mines}, {"rb", campaign["unread"].Bool()}};
    if (campaign["tellsLoss"].Bool()) info["hra"] = 1;  // once: he may have seen it by the next time
    campaign["tellsLoss"] = false;
    return info;
}

bool IsOwnMine(DevPlayer& player, int32_t pos) { return MineState(player, pos).Has("since"); }

// Who takes a mine gets what is in its store ("cra"): nothing if it was his already.
DevValue MineReward(DevPlayer& player, int32_t level) {
    // This has to be asked before TakeMine sets "since"; afterwards MineAt takes the mine for his
    // own and "cra" is empty.
    return IsMine(level - mineLevelBase) ? MineAt(player, level - mineLevelBase)["cra"] : DevValue();
}

void AddMineHandlers(DevServer& server) {
    using namespace RTSCommandString;
    server.Handle(RTS_RES_REWARD_GET, CollectMine);
    server.Handle(RTS_RES_LEVEL_REFRESH, ReplaceHolder);
    server.Handle(RTS_RES_BATTLE_RECORD, ReadReports);
    server.On("mine.raid", BeginMineRaid);
    server.On("mine.raided", EndMineRaid);
    server.On("rts.won", TakeMine);
    // "lostMine" stays until he reads the reports, so each login before that tells of the loss
    // again. "tellsLoss" is its copy for one session, which MinesOfCampaign uses up.
    server.On("login", [](DevPlayer& player, const DevValue&) {
        DevValue& campaign = player.Kept["campaign"];
        campaign["tellsLoss"] = campaign["lostMine"].Bool();
    });
}

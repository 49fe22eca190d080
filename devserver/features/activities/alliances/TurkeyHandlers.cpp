// Turkeys. Once he or another officer has chosen a difficulty, a wave leaves the hen house every two minutes and fights
// the troops at home. Any troops beat it without losses, and each wave brings him and his alliance more points than the
// one before. If all of his troops are out, it brings nothing.

#include "alliance/core/AllianceEventDataProvider.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevRankings.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "devserver/features/worldmap/DevHunts.h"
#include "engine/text/Parse.h"
#include "worldmap/core/WorldMapSpec.h"

namespace {
namespace Turkeys {

// Plays the turkeys' run as a chain of timed events on the player's activity state. Start, or
// AllyStarts on an officer's behalf, calls LetOut, which puts the house on the map and sets the
// timer for the first wave. SendWave then adds a march and a warning, and sets the timers for the
// fight and for the next wave. FightWave earns the points, pays the stages reached and turns the
// march round, and a last timer removes it. The pages and the rankings read the same state.
constexpr int32_t turkeyId = 57100, waves = 5, pointsOfAWave = 100;
constexpr int32_t firstFlock = 1001, flocks = 3;  // the client has a picture of each
// Keep the way shorter than the time between two waves. EarnByWave takes the wave's number from
// "attt", which is still right at the fight only because the next wave hasn't left yet.
constexpr int64_t waveMs = 120'000, wayMs = 30'000;

const DevValue& RulesOfTurkeys(DevPlayer& player) { return std::as_const(player.Kingdom())["turkeys"]; }

// "op": they were let out, which happens once in a run. Of "tmw" waves "attt" have come; the next one leaves the house,
// "pi", at "nt". "dl": the difficulty.
DevValue TellChoice(DevPlayer& player) {
    const DevValue& state = ActivityState(player, turkeyId);
    return {{"op", state["op"].Bool()},    {"dl", state["dl"].Int()},  {"tmw", waves},
            {"attt", state["attt"].Int()}, {"nt", state["nt"].Long()}, {"pi", state["pi"].Long()}};
}

// Above zero, his city stands in another kingdom than its own.
bool IsAway(DevPlayer& player) { return DevCrossings::HomeOf(player) > 0; }

// Callers must have made sure that he is at home and that "op" isn't set. The house goes into the
// world where he is now, while later steps look for it in his home world.
void LetOut(DevPlayer& player, int32_t difficulty) {
    DevValue& state = ActivityState(player, turkeyId);
    const int64_t house = DevHunt::FreePlaceNear(player, WorldMapSpec::GetTileLength(EnumTileType::TurkeyHenhouse), 8);
    // With five waves the house lasts 6 * 2 = 12 minutes. The last wave leaves after 10 minutes
    // and needs half a minute for its way, so the house outlasts it.
    const int64_t until = player.Now() + waveMs * (waves + 1);
    state.Merge({{"op", true}, {"dl", difficulty}, {"attt", 0}, {"nt", player.Now() + waveMs}, {"pi", house}});
    const DevValue tile{{"t", EnumTileType::TurkeyHenhouse}, {"i", house}, {"taid", player["user"]["allianceId"]}};
    DevWorld(player).Put(tile.With(DevHunt::LastingUntil(until)));
    // Only the first wave gets its timer here; SendWave sets the one for each wave that follows.
    player.LaterAt(player.Now() + waveMs, "turkeys.come");
    // This comes after the state is merged, as TellChoice reads what the client is told from
    // there.
    player.Push("push.turkey.coming.start", TellChoice(player));
}

// The checks run before anything is changed, so a refusal leaves no house and no timer behind.
DevValue Start(DevPlayer& player, const SFSObject& body) {
    const int32_t difficulty = body.EnsureGetInt("dl");
    if (!IsAllianceOfficer(player)) throw DevError("165097");  // "You don't have the right to do this. Ask..."
    if (IsAway(player)) throw DevError("E17003");              // "This works only in your own kingdom."
    if (ActivityState(player, turkeyId)["op"].Bool()) throw DevError("server_turkeys_run");
    // In a text such as "1:5|2:10", a lord of level 7 may choose difficulty 1 but not 2. A
    // difficulty that isn't listed is refused in the same way.
    const auto isOpen = [&](const std::pair<int32_t, int32_t>& mode) {  // with the level that opens it
        return mode.first == difficulty && player.MainLevel() >= mode.second;
    };
    if (std::ranges::none_of(ParsePairs(RunningActivity(player, turkeyId)["dlul"].Text(), '|', ':'), isOpen))
        throw DevError("server_turkeys_level");
    LetOut(player, difficulty);
    return TellChoice(player);
}

// If he isn't allowed to start them, an officer does so after a while.
DevValue TellState(DevPlayer& player, const SFSObject&) {
    DevValue& state = ActivityState(player, turkeyId);
    // "awaited" keeps a page that is opened repeatedly from setting a second timer.
    if (DevAlliances::Of(player) && !IsAllianceOfficer(player) && !state["op"].Bool() && !state["awaited"].Bool()) {
        state["awaited"] = true;
        player.Later(SecondsToOfficer, "turkeys.let.out");
    }
    return TellChoice(player);
}

// The run may have begun, or the event ended, while the timer was waiting, so both are checked
// again. Without an alliance "awaited" is cleared, and the page can set a new timer later. If he
// is away it stays set, and this same event tries again after two minutes.
void AllyStarts(DevPlayer& player, const DevValue&) {
    constexpr int32_t easiest = 1;
    if (!IsActivityRunning(player, turkeyId) || ActivityState(player, turkeyId)["op"].Bool()) return;
    // If he has left the alliance meanwhile, an officer of his next one may do it.
    if (!DevAlliances::Of(player))
        ActivityState(player, turkeyId)["awaited"] = false;
    else if (IsAway(player))
        player.LaterAt(player.Now() + waveMs, "turkeys.let.out");
    else
        LetOut(player, easiest);
}

// They wait for his city, in their house.
void WaitForHisCity(DevPlayer& player) {
    // "attt" stays as it is, so the wave is put off and not lost. This repeats every two minutes
    // until he is home or the event ends.
    DevValue& state = ActivityState(player, turkeyId);
    // The house gets the same two minutes on top that the run is delayed by, or it would vanish
    // before the last waves. It may be gone already, and then only the timer moves.
    if (DevValue* house = DevCrossings::HomeWorld(player).Kingdom()["tiles"].Find("i", state["pi"]))
        house->Merge(DevHunt::LastingUntil((*house)["until"].Long() + waveMs));
    state["nt"] = player.Now() + waveMs;
    player.LaterAt(state["nt"].Long(), "turkeys.come");
}

// It belongs to nobody, so that no command about lords' marches finds it.
DevValue MarchOfWave(DevPlayer& player, int32_t wave) {
    // Read once, so that "et" is exactly "st" plus "mt".
    const int64_t now = player.Now();
    // The flocks take turns: waves 1 to 5 get the pictures 1002, 1003, 1001, 1002 and 1003.
    return {{"uuid", "turkeys-" + player.NewUuid()},
            {"ouid", std::to_string(firstFlock + wave % flocks)},
            {"o", ""},
            {"mType", EnumMarchMethodType::MethodTurkeyComing},
            {"sType", EnumMarchState::StateMarch},
            {"sp", ActivityState(player, turkeyId)["pi"]},
            {"dp", player["world"]["point"]},
            {"tType", EnumTileType::City},
            {"st", now},
            {"et", now + wayMs},
            {"mt", wayMs}};
}

// The warning has the march's "uuid", by which FightWave finds and ends it.
void WarnOf(DevPlayer& player, const DevValue& march, int32_t wave) {
    const DevValue& warning = player["world"]["enemy"].Add({{"uuid", march["uuid"]},
                                                            {"uid", march["ouid"]},
                                                            {"type", march["mType"]},
                                                            {"turkeyTurn", wave},
                                                            {"xy", march["sp"]},
                                                            {"defXy", march["dp"]},
                                                            {"defType", march["tType"]},
                                                            {"createTime", march["st"]},
                                                            {"arrivalTime", march["et"]},
                                                            {"marchTime", march["mt"].Int()}});
    player.Push("push.enemy.report", warning);
}

// Once the event is over, the chain stops here, as no further timer is set.
void SendWave(DevPlayer& player, const DevValue&) {
    if (!IsActivityRunning(player, turkeyId)) return;
    // This has to come before the wave is counted, or a wave that didn't leave would use up one of
    // the five.
    if (IsAway(player)) return WaitForHisCity(player);
    DevValue& state = ActivityState(player, turkeyId);
    const int32_t wave = state["attt"].Int() + 1;
    const DevValue march = MarchOfWave(player, wave);
    DevWorld world(player);
    world.Marches().Add(march);
    world.PushMarch("push.world.march", march);
    WarnOf(player, march, wave);
    // Only the "uuid" goes along, so FightWave looks up the march as it is by then.
    player.LaterAt(march["et"].Long(), "turkeys.fight", march.Only({"uuid"}));
    state.Merge({{"attt", wave}, {"nt", player.Now() + waveMs}});
    // The fifth wave sets no timer for another, which ends the run.
    if (wave < waves) player.LaterAt(state["nt"].Long(), "turkeys.come");
}

// The same waves have come to his allies.
ScoreOfPlayer TurkeyScores(DevPlayer& asking) {
    // The function holds a reference to the lord who asks, so it mustn't be kept longer than he
    // is. Real players are sorted out first: they count with their own points, even if they are
    // his allies.
    return [&asking](DevPlayer& player) {
        if (!player.IsNeighbour()) return ActivityRecord(player, turkeyId)["ms"].Long();
        if (DevMarches::AreAllies(player, asking)) return ActivityRecord(asking, turkeyId)["ms"].Long();
        return NeighbourScore(player, turkeyId, 7'000, pointsOfAWave);
    };
}

// His alliance's row is picked out of the whole ranking, so this costs as much as building the
// ranking.
int64_t AllianceScore(DevPlayer& player) {
    return DevRankings::PlaceIn(AllianceRankingOf(player, TurkeyScores(player)),
                                player["user"]["allianceId"].Text())["score"]
        .Long();
}

// Pays each stage for which both he and his alliance have the points.
void PayStages(DevPlayer& player) {
    // "paid" is both the number of stages paid and the index of the next one. The stages are
    // therefore paid in the order of the list, and one that isn't reached holds back those behind
    // it. One wave can pay several.
    DevValue& state = ActivityState(player, turkeyId);
    const int64_t allianceScore = AllianceScore(player);
    const DevValue& stages = RulesOfTurkeys(player)["stages"];
    while (state["paid"].Int() < stages.Size()) {
        const DevValue stage = stages.At(state["paid"].Int());
        if (state["ms"].Long() < stage["sst"].Long() || allianceScore < stage["ast"].Long()) return;
        // Counted before the mail goes out, so that the loop moves on and no stage is paid twice.
        state["paid"] += 1;
        MailRewards(player, "activity_name_100",  // "Turkeys"
                    "turkey_stage_mail", stage["rd"]);
    }
}

void EarnByWave(DevPlayer& player) {
    DevValue& state = ActivityState(player, turkeyId);
    // At difficulty 2 the third wave brings 100 * 2 * 3 = 600 points, and all five bring 100 * 2 *
    // 15 = 3,000. A missing difficulty counts as 1.
    state["ms"] += int64_t{pointsOfAWave} * std::max(state["dl"].Int(), 1) * state["attt"].Int();
    PayStages(player);
}

// "free" counts the soldiers of a kind who aren't out; a single one is enough.
bool HasTroopsAtHome(DevPlayer& player) {
    return std::ranges::any_of(player["army"], [](const DevValue& kind) { return kind["free"].Long() > 0; });
}

// The march turns back and the warning ends even if nobody was at home or the event is over. Only
// the points and the alliance's log depend on the outcome.
void FightWave(DevPlayer& player, const DevValue& data) {
    const bool isBeaten = HasTroopsAtHome(player);
    if (isBeaten && IsActivityRunning(player, turkeyId)) EarnByWave(player);
    DevWorld world = DevCrossings::HomeWorld(player);  // he may have crossed before they came
    if (DevValue* march = world.Marches().Find("uuid", data["uuid"])) {
        // Read before the merge below, which makes the house the new "dp".
        const RapidVector2Int place = WorldMapSpec::LocationIdToLogicPosition((*march)["dp"].Long());
        if (isBeaten)
            DevAlliances::Log(player, EnumAllianceEvent::TurkeyComingCrash, {player["user"]["name"], place.x, place.y});
        march->Merge({{"sType", EnumMarchState::StateReturn},
                      {"sp", (*march)["dp"]},
                      {"dp", (*march)["sp"]},
                      {"st", player.Now()},
                      {"et", player.Now() + wayMs}});
        world.PushMarch("push.world.march.fail", march->With({{"fight", 1}}));
        player.LaterAt(player.Now() + wayMs, "turkeys.gone", data);
    }
    // Outside the condition above, so the warning ends even if the march can't be found.
    player["world"]["enemy"].RemoveWhere("uuid", data["uuid"]);
    player.Push("push.enemy.report", {{"uuid", data["uuid"]}, {"arrivalTime", int64_t{0}}});  // ends the warning
}

DevValue TellScores(DevPlayer& player, const SFSObject&) {
    return {{"ms", ActivityState(player, turkeyId)["ms"].Long()},
            {"as", AllianceScore(player)},
            {"sr", RulesOfTurkeys(player)["stages"]}};
}

// Players and alliances are ranked by the same scores and get their rewards from the same list.
DevValue RankPlayers(DevPlayer& player) {
    return DevRankings::WithRewards(RankingOf(player, TurkeyScores(player)), RulesOfTurkeys(player)["rankRewards"]);
}

DevValue RankAlliances(DevPlayer& player) {
    return DevRankings::WithRewards(AllianceRankingOf(player, TurkeyScores(player)),
                                    RulesOfTurkeys(player)["rankRewards"]);
}

// The reply has the whole ranking under the key, and beside it the fields of the asker's own row.
// For alliances the "uid" is the alliance's id.
DevValue TellRanks(const char* key, const DevValue& ranking, const std::string& ownUid) {
    return DevValue{{key, ranking}}.Merge(DevRankings::PlaceIn(ranking, ownUid));
}

}  // namespace Turkeys
}  // namespace

void AddTurkeyHandlers(DevServer& server) {
    using namespace Turkeys;
    server.Handle("turkey.coming.open", Start);
    server.Handle("turkey.coming.info", TellState);
    server.Handle("turkey.coming.self.score", TellScores);
    server.Handle("turkey.coming.self.rank", [](DevPlayer& player, const SFSObject&) {
        return TellRanks("rankReward", RankPlayers(player), player.GameUid);
    });
    server.Handle("turkey.coming.al.rank", [](DevPlayer& player, const SFSObject&) {
        return TellRanks("alRankReward", RankAlliances(player), player["user"]["allianceId"].Text());
    });
    DevRankings::PayRanks(server, turkeyId, RankPlayers);
    DevRankings::PayRanks(server, turkeyId, RankAlliances);
    // These names must match those given to the timers above, or the chain breaks at that step.
    server.On("turkeys.let.out", AllyStarts);
    server.On("turkeys.come", SendWave);
    server.On("turkeys.fight", FightWave);
    // Half a minute after the fight the flock is back in its house. The march is removed in his
    // home world, as he may have crossed since.
    server.On("turkeys.gone", [](DevPlayer& player, const DevValue& data) {
        DevCrossings::HomeWorld(player).Marches().RemoveWhere("uuid", data["uuid"]);
    });
    OnActivityLogin(server, turkeyId,
                    [](DevPlayer& player, DevValue& element, DevValue&) { element.Merge(TellChoice(player)); });
}

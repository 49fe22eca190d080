// The boat race. For a day members give to their alliance's boat and sail with boats of their own, which bring what
// they give; on the second day the alliance's sails as long as its battery lasts, and finds something every ten
// minutes.

#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevRankings.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/progression/DevNeighbours.h"
#include "engine/text/Format.h"
#include "social/chat/ChatTypes.h"

namespace {
namespace Boats {

constexpr int32_t raceId = 57128, battery = 110001, engine = 110002, luck = 110003, helpersNeeded = 3;
enum Stage { Preparing = 1, Sailing, Over };

const DevValue& Rules(DevPlayer& player) { return std::as_const(player.Kingdom())["boatRace"]; }
DevValue& RaceState(DevPlayer& player) { return ActivityState(player, raceId); }

// ---- its stages ----

int64_t EndOf(DevPlayer& player, Stage stage) {
    const DevValue& race = RunningActivity(player, raceId);
    return stage == Over ? race["endTime"].Long()
                         : race["startTime"].Long() + stage * Rules(player)["stage"].Long() * 1000;
}

Stage StageOf(DevPlayer& player) {
    if (player.Now() < EndOf(player, Preparing)) return Preparing;
    return player.Now() < EndOf(player, Sailing) ? Sailing : Over;
}

void CheckStage(DevPlayer& player, Stage stage) {
    if (StageOf(player) != stage) throw DevError("boat_race_too_late");
}

// ---- the alliance's boat ----

DevValue AsHelper(DevPlayer& player) {
    return {{"uid", player.GameUid}, {"name", player["user"]["name"]}, {"pic_ver", player["user"]["picVer"]}};
}

DevValue AsRequest(DevPlayer& member) {
    return {{"uid", member.GameUid}, {"name", member["user"]["name"]}, {"helps", DevValue::List()}};
}

// From the start, two members have asked for help.
DevValue& AllianceBoat(DevPlayer& player) {
    DevValue& boat = AllianceActivityState(player, raceId);
    if (boat.Has("requests")) return boat;
    boat.Merge(Rules(player)["boat"])["requests"] = DevValue::List();
    for (DevPlayer* member : DevAlliances::Players(player.Server, DevAlliances::Own(player)))
        if (member->IsNeighbour() && boat["requests"].Size() < 2) boat["requests"].Add(AsRequest(*member));
    return boat;
}

// While it sails, the client subtracts what the boat uses up: one for each second. After that it is done here.
DevValue TellAllianceBoat(DevPlayer& player) {
    if (!DevAlliances::Of(player)) return {{"hp", 0}, {"speed", "0"}, {"lucky", 0}};
    const DevValue& boat = AllianceBoat(player);
    const int64_t used = StageOf(player) == Over ? (EndOf(player, Sailing) - EndOf(player, Preparing)) / 1000 : 0;
    return {{"hp", static_cast<int32_t>(std::max<int64_t>(boat["hp"].Long() - used, 0))},
            {"speed", Format("{0} kn", boat["speed"].Int())},
            {"lucky", boat["lucky"]}};
}

const char* ValueRaisedBy(int32_t item) {
    if (item == battery) return "hp";
    return item == engine ? "speed" : "lucky";
}

void Improve(DevPlayer& player, int32_t item) {
    const char* value = ValueRaisedBy(item);
    AllianceBoat(player)[value] += Rules(player)["gains"][value].Long();
}

// One find for every "find" seconds of its voyage, which lasts as long as the battery: "hp" seconds.
int32_t FindsOf(DevPlayer& player) {
    const int64_t since = (std::min(player.Now(), EndOf(player, Sailing)) - EndOf(player, Preparing)) / 1000;
    return static_cast<int32_t>(std::min(since, AllianceBoat(player)["hp"].Long()) / Rules(player)["find"].Long());
}

// They come in turn. Each point of luck brings one find in ten once more: ten double all of them, twenty treble them.
DevValue FindNumber(DevPlayer& player, int32_t number) {
    const DevValue& finds = Rules(player)["finds"];
    const int32_t luck = AllianceBoat(player)["lucky"].Int();
    DevValue find = finds.At(number % finds.Size());
    DevValue& count = find["value"]["num"];
    count += count.Long() * ((number + 1) * luck / 10 - number * luck / 10);
    return find;
}

DevValue TellLog(DevPlayer& player, const SFSObject&) {
    constexpr int32_t maxLines = 30;
    const int32_t finds = FindsOf(player);
    DevValue lines = DevValue::List();
    for (int32_t number = finds; number > std::max(finds - maxLines, 0); --number)
        lines.Add(
            {{"165193", DevValue::List({std::to_string(number * Rules(player)["find"].Int()),  // "After {0}..."
                                        DevValue::List({{{"value", FindNumber(player, number - 1)["value"]}}})})}});
    if (lines.Size() == 0) lines.Add({{"165194", DevValue::List()}});  // "Our boat has found nothing yet."
    return TellAllianceBoat(player).With({{"m_list", lines}});
}

void PayFinds(DevPlayer& player) {
    DevValue finds;
    for (int32_t number = 0; number < FindsOf(player); ++number) finds.Add(FindNumber(player, number));
    const DevRewards rewards = SummedUp(FromRecords(finds));
    if (!rewards.empty()) MailRewards(player, "boat_race_mail", "boat_race_mail_text", AsRecords(rewards));
}

// Ranked by how far their boats get. The other alliances' are as good as their members are strong. No boat improves
// once it has set out, so that the places paid after the race stay as they are.
DevValue RankBoats(DevPlayer& player) {
    constexpr int64_t scale = 100;  // brings the distance of his alliance near the others' numbers
    const DevValue* alliance = DevAlliances::Of(player);  // who has none sees the others
    const ActivityRun preparing{RunningActivity(player, raceId)["startTime"].Long(), EndOf(player, Preparing)};
    DevValue ranking = AllianceRankingOf(player, [&](DevPlayer& member) -> int64_t {
        // His own needs some score to be listed; its true one follows.
        return alliance && (*alliance)["members"].Find("uid", member.GameUid)
                   ? 1
                   : EarnedSoFar(member, preparing, NeighbourRating(member, 150'000));
    });
    if (alliance) {
        const DevValue uid = (*alliance)["uid"];
        const DevValue& boat = AllianceBoat(player);
        for (DevValue& row : ranking)
            if (row["ainfo"]["uid"] == uid) row["ainfo"]["score"] = boat["hp"].Long() * boat["speed"].Long() / scale;
    }
    return DevRankings::WithRewards(BestFirst(ranking, "ainfo"), Rules(player)["ranks"]);
}

DevValue TellRanking(DevPlayer& player, const SFSObject&) {
    const DevValue ranking = RankBoats(player),
                   place = DevRankings::PlaceIn(ranking, player["user"]["allianceId"].Text());
    return {{"allianceRankReward", ranking}, {"ar", place["rank"]}, {"ap", place["score"]}};
}

void EndRace(DevPlayer& player, const DevValue&) {
    if (!DevAlliances::Of(player)) return;
    AsIfRunning(player, raceId, [&] {  // he may only come back after its end
        PayFinds(player);
        DevRankings::PayPlace(player, raceId, RankBoats(player));
    });
}

// ---- his own boat ----

DevValue TellItems(DevPlayer& player) {
    DevValue items = DevValue::List();
    for (const int32_t item : {battery, engine, luck})
        items.Add({{"item_id", item}, {"count", RaceState(player)["items"][std::to_string(item)].Int()}});
    return items;
}

DevValue TellRace(DevPlayer& player, const SFSObject&) {
    const DevValue &state = RaceState(player), &rules = Rules(player);
    DevValue boats = DevValue::List(), heroes = DevValue::List();
    for (const DevValue& boat : rules["boats"]) boats.Add(boat.Only({"specId", "t"}));
    for (const DevValue& uuid : state["heroes"])
        if (const DevValue* hero = player["herolist"].Find("uuid", uuid)) heroes.Add(*hero);
    const Stage stage = StageOf(player);
    return TellAllianceBoat(player).With({{"round", stage},
                                          {"round_et", EndOf(player, stage)},
                                          {"specId", state["boat"].Text()},
                                          {"heros", heroes},
                                          {"boats", boats},
                                          {"items", TellItems(player)},
                                          {"helps", state["helps"].IsNone() ? DevValue::List() : state["helps"]},
                                          {"reward_time", state["arrival"].Long()},
                                          {"last_t", EndOf(player, Preparing)},
                                          {"consume", 1},  // of its "hp" a second
                                          {"evel_t", rules["find"]}});
}

DevValue AskForHelp(DevPlayer& player, const SFSObject&) {
    CheckStage(player, Preparing);
    DevAlliances::Own(player);
    if (RaceState(player)["arrival"].Long() > 0) throw DevError("boat_race_left");
    RaceState(player)["asks"] = true;
    return {};
}

DevValue Depart(DevPlayer& player, const SFSObject& body) {
    CheckStage(player, Preparing);
    DevValue& state = RaceState(player);
    const DevValue boat = Rules(player)["boats"].At(body.EnsureGetUtfStringAsInt("spec_id", 0) - 1);
    const DevValue heroes = body.GetSFSArray("heros");
    for (const DevValue& uuid : heroes) player["herolist"].Get("uuid", uuid);
    if (state["arrival"].Long() > 0 || state["helps"].Size() < helpersNeeded || heroes.Size() == 0)
        throw DevError("boat_race_not_ready");
    state.Merge({{"boat", body.GetUtfString("spec_id")}, {"arrival", player.Now() + boat["t"].Long() * 1000}});
    state["heroes"] = heroes;
    player.Later(boat["t"].Double(), "boat.arrived");
    return TellRace(player, body);
}

// Empty unless his boat is back.
DevRewards TakeCargo(DevPlayer& player) {
    DevValue& state = RaceState(player);
    if (state["arrival"].Long() == 0 || state["arrival"].Long() > player.Now()) return {};
    const DevValue boat = Rules(player)["boats"].At(state["boat"].Int() - 1);
    // His client remembers the boat and the heroes, and what he chooses for the next voyage.
    for (const char* key : {"arrival", "helps", "asks", "boat", "heroes"}) state.Remove(key);
    return FromRecords(boat["reward"]);
}

DevValue Unload(DevPlayer& player, const SFSObject&) {
    const DevRewards cargo = TakeCargo(player);
    if (cargo.empty()) throw DevError("boat_race_left");
    player.Push("push.user.boat.blub", {{"blub", false}});
    return {{"rewards", player.Give(cargo)}};
}

// After the race nobody needs what drives a boat.
DevRewards TakeLeftCargo(DevPlayer& player) {
    DevRewards cargo = TakeCargo(player);
    std::erase_if(cargo, [](const DevReward& each) { return each.Type == EnumRewardType::R_BoatRaceRes; });
    return cargo;
}

DevValue GiveToBoat(DevPlayer& player, const DevReward& reward) {
    RaceState(player)["items"][std::to_string(reward.Id)] += reward.Count;
    return {{"value", {{"itemId", reward.Id}, {"rewardAdd", reward.Count}}}};
}

DevValue Donate(DevPlayer& player, const SFSObject& body) {
    CheckStage(player, Preparing);
    const int32_t item = body.EnsureGetUtfStringAsInt("item_id", 0);
    DevValue& count = RaceState(player)["items"][std::to_string(item)];
    if (count.Int() < 1) throw DevError("boat_race_nothing_to_give");
    Improve(player, item);
    count -= 1;
    return TellAllianceBoat(player).With({{"items", TellItems(player)}});
}

// ---- help ----

DevValue TellRequests(DevPlayer& player, const SFSObject&) {
    return {{"all_help", DevAlliances::Of(player) ? AllianceBoat(player)["requests"] : DevValue::List()}};
}

// Some time later another member needs help.
DevValue Help(DevPlayer& player, const SFSObject& body) {
    DevValue& request = AllianceBoat(player)["requests"].Get("uid", body.GetUtfString("uid"));
    if (request["helps"].Size() >= helpersNeeded || request["helps"].Find("uid", player.GameUid))
        throw DevError("boat_race_helped");
    request["helps"].Add(AsHelper(player));
    DevNeighbours::Act(player, raceId, "boat.asked", {.after = 20, .areAllies = true});
    return TellRequests(player, body).With({{"rewards", player.Give(FromRecords(Rules(player)["thanks"]))}});
}

void AskHim(DevPlayer& player, const DevValue& data) {
    if (!DevAlliances::Of(player)) return;
    DevValue& requests = AllianceBoat(player)["requests"];
    DevPlayer& member = player.Server.Player(data["by"].Text());
    requests.RemoveWhere("uid", member.GameUid);
    requests.Add(AsRequest(member));
    player.Push("push.boat.help.list", TellRequests(player, {}));
}

// The ally who is called helps with his boat, or gives something to the alliance's boat. A call names what that lacks
// only in the player's language, so the allies give one kind after the other.
void AnswerCall(DevPlayer& player, const DevValue& data) {
    constexpr int32_t kinds[] = {battery, engine, luck};
    DevValue &state = RaceState(player), &helps = state["helps"];
    if (StageOf(player) != Preparing || !DevAlliances::Of(player)) return;
    const std::string uid = data["by"].Text();
    if (state["asks"].Bool() && helps.Size() < helpersNeeded && !helps.Find("uid", uid)) {
        helps.Add(AsHelper(player.Server.Player(uid)));
        return player.Push("push.boat.help.list", {{"helps", helps}});
    }
    Improve(player, kinds[state["gifts"].Int() % std::size(kinds)]);
    state["gifts"] += 1;
    player.Push("push.boat.help.list", TellAllianceBoat(player));
}

void OnLogin(DevPlayer& player, DevValue& element, DevValue& state) {
    element["bulb"] = state["arrival"].Long() > 0 && state["arrival"].Long() <= player.Now();
    if (state["payDay"].Bool()) return;
    state["payDay"] = true;
    player.LaterAt(EndOf(player, Sailing), "boat.race.over");
}

}  // namespace Boats
}  // namespace

void AddBoatRaceHandlers(DevServer& server) {
    using namespace Boats;
    server.Handle("get.user.boat.race", TellRace);
    server.Handle("alliance.boat.list", TellLog);
    server.Handle("boat.race.rank", TellRanking);
    server.Handle("user.boat.race.help.list", TellRequests);
    server.Handle("get.help.user.boat.race", AskForHelp);
    server.Handle("help.user.boat.race", Help);
    server.Handle("user.boat.race.donate", Donate);
    server.Handle("go.user.boat.race", Depart);
    server.Handle("get.reward.boat.race", Unload);
    server.OnGive(EnumRewardType::R_BoatRaceRes, GiveToBoat);
    MailWhatIsLeft(server, raceId, TakeLeftCargo);

    OnActivityLogin(server, raceId, OnLogin);
    server.On("boat.asked", AskHim);
    server.On("boat.helped", AnswerCall);
    server.On("boat.race.over", EndRace);
    server.On("boat.arrived",
              [](DevPlayer& player, const DevValue&) { player.Push("push.user.boat.blub", {{"blub", true}}); });
    DevNeighbours::AnswerCalls(server, raceId, Chat::POST_TYPE_BOATRACE, "boat.helped", {.count = 3});
}

// Teams for the toy adventure. Allies join his by themselves, or he joins theirs.
#include "devserver/features/activities/games/ToyAdventures.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/progression/DevNeighbours.h"
#include "social/chat/ChatTypes.h"

namespace {
namespace ToyTeams {

using namespace DevToyAdventure;

constexpr const char* hasTeamAlready = "toyadventure97";  // "You have a team already."

DevValue AsMember(DevPlayer& lord) {
    return {{"uid", lord.GameUid},
            {"name", lord["user"]["name"]},
            {"pic_ver", lord["user"]["picVer"]},
            {"mv", lord.MainLevel()}};
}

DevValue TellTeam(DevPlayer& player, const DevValue& team) {
    DevValue members = DevValue::List();
    for (const DevValue& uid : team["members"]) members.Add(AsMember(player.Server.Player(uid.Text())));
    return {{"uid", team["uid"].Text()}, {"l", members}};
}

std::vector<DevPlayer*> Allies(DevPlayer& player) {
    std::vector<DevPlayer*> allies = DevAlliances::Players(player.Server, DevAlliances::Own(player));
    std::erase_if(allies, [](DevPlayer* each) { return !each->IsNeighbour(); });
    return allies;
}

// The team of two allies who look for a third member.
DevValue TeamsWithRoom(DevPlayer& player) {
    // Nothing of this team is stored: each call builds it from the first two allies, under the uid
    // of the first. So JoinTeam finds what "alliance.adventure.team" listed as long as the same
    // ally comes first. With fewer than two allies the list is empty.
    const std::vector<DevPlayer*> allies = Allies(player);
    DevValue teams = DevValue::List();
    if (allies.size() >= 2)
        teams.Add({{"uid", allies[0]->GameUid}, {"members", DevValue::List({allies[0]->GameUid, allies[1]->GameUid})}});
    return teams;
}

void SetTeam(DevPlayer& player, Status status, const DevValue& team) {
    AdventureState(player)["status"] = status;
    AdventureState(player)["team"] = team;
}

// A team consists of allies. One that has set out stays together.
void OnAllianceLeft(DevPlayer& player, const DevValue&) {
    // He may leave an alliance at any time, also when the activity, and with it his team, is over.
    if (!IsActivityRunning(player, adventureId)) return;
    const int32_t status = AdventureState(player)["status"].Int();
    if (status != Leader && status != Member) return;
    LeaveTeam(player);
    player.Push("team.status.change", {{"status", NoTeam}});
}

// In a small alliance players from outside join his team, too.
void CallMembers(DevPlayer& player, int32_t count) {
    // teamSize - 1 is the number of places beside his own. With fewer allies than that, they
    // couldn't fill the team by themselves.
    const bool areAllies = Allies(player).size() >= teamSize - 1;
    DevNeighbours::Act(player, adventureId, "adventure.joins",
                       {.count = count, .after = 5, .pause = 5, .areAllies = areAllies});
}

DevValue CreateTeam(DevPlayer& player, const SFSObject&) {
    if (AdventureState(player)["status"].Int() != NoTeam) throw DevError(hasTeamAlready);
    // He is the first member himself. The others come one by one through OnJoins, once CallMembers
    // has asked for them.
    SetTeam(player, Leader, {{"uid", player.GameUid}, {"members", DevValue::List({player.GameUid})}});
    CallMembers(player, teamSize - 1);
    return TellTeam(player, AdventureState(player)["team"]);
}

void OnJoins(DevPlayer& player, const DevValue& data) {
    DevValue& state = AdventureState(player);
    DevValue& members = state["team"]["members"];
    // The event arrives some time after the call. Meanwhile he may have dismissed the team, it may
    // have been filled, or the same player may have joined already: then nothing changes.
    if (state["status"].Int() != Leader || members.Size() >= teamSize || members.Contains(data["by"])) return;
    members.Add(data["by"]);
    player.Push("team.member.status.change", DevValue::Object());
}

// An ally whose team has room looks for him in the chat, once.
void CallHim(DevPlayer& player, const DevValue&) {
    DevValue& state = AdventureState(player);
    // Each login without "called" plans another of these events, so the flag is checked again
    // here. It is set only when a team was found; without one, a later login tries again.
    if (!DevAlliances::Of(player) || state["status"].Int() != NoTeam || state["called"].Bool()) return;
    for (const DevValue& team : TeamsWithRoom(player)) {
        state["called"] = true;
        player.Raise("chat.answer", {{"type", Chat::EnumChannelType::Alliance},
                                     {"uid", team["uid"]},
                                     {"msg", Rules(player)["call"]},
                                     {"post", Chat::POST_TYPE_TOY_ADVENTURE},
                                     {"msgarr", DevValue::List({{{"TeamUid", team["uid"]}}})}});
    }
}

DevValue KickOut(DevPlayer& player, const SFSObject& body) {
    DevValue& state = AdventureState(player);
    const DevValue uid = body.GetUtfString("uid");
    // "Only the leader of your team can do that."
    if (state["status"].Int() != Leader || uid == DevValue(player.GameUid)) throw DevError("pve_event_23");
    // If the uid isn't in the team, nothing is removed, and OnJoins turns away whoever comes while
    // the team is full.
    state["team"]["members"].RemoveItem(uid);
    CallMembers(player, 1);
    return TellTeam(player, state["team"]);
}

DevValue JoinTeam(DevPlayer& player, const SFSObject& body) {
    constexpr double secondsToBegin = 8;
    if (AdventureState(player)["status"].Int() != NoTeam) throw DevError(hasTeamAlready);
    // The client sends just the uid. The list is built again and searched for it, so a team that
    // isn't on offer any more is refused.
    DevValue teams = TeamsWithRoom(player);
    DevValue* team = teams.Find("uid", body.GetUtfString("uid"));
    if (!team) throw DevError("toyadventure101");  // "No team of your alliance has a free place now..."
    (*team)["members"].Add(player.GameUid);
    SetTeam(player, Member, *team);
    // Unlike a leader, he doesn't start by opening the map. He can still quit during these 8
    // seconds, as the event checks his status again.
    player.Later(secondsToBegin, "adventure.begins");
    return DevValue::Object();
}

}  // namespace ToyTeams
}  // namespace

void AddToyAdventureTeamHandlers(DevServer& server) {
    using namespace ToyTeams;
    server.Handle("create.adventure.team", CreateTeam);
    server.Handle("kick.out.adventure.team", KickOut);
    server.Handle("get.adventure.team.info",
                  [](DevPlayer& player, const SFSObject&) { return TellTeam(player, AdventureState(player)["team"]); });
    server.Handle("alliance.adventure.team", [](DevPlayer& player, const SFSObject&) -> DevValue {
        DevValue teams = DevValue::List();
        for (const DevValue& team : TeamsWithRoom(player)) teams.Add(TellTeam(player, team));
        return {{"list", teams}};
    });
    for (const char* leave : {"dismiss.adventure.team", "quit.adventure.team"})
        server.Handle(leave, [](DevPlayer& player, const SFSObject&) {
            // A running adventure ends through OnOver, which hands out the rewards. LeaveTeam
            // alone would remove the run and what he hasn't claimed in it.
            if (AdventureState(player)["status"].Int() == Away) throw DevError(hasTeamAlready);
            LeaveTeam(player);
            return DevValue::Object();
        });
    server.Handle("join.adventure.team", JoinTeam);
    server.On("alliance.left", OnAllianceLeft);
    server.On("adventure.joins", OnJoins);
    server.On("adventure.calls", CallHim);
    server.On("adventure.begins", [](DevPlayer& player, const DevValue&) {
        // Since JoinTeam planned this, he may have quit, or the activity may have ended: then
        // there is nothing to begin.
        if (!IsActivityRunning(player, adventureId) || AdventureState(player)["status"].Int() != Member) return;
        BeginAdventure(player);
        player.Push("team.status.change", {{"status", Away}});
    });
    // Calls in the chat bring the same event as CallMembers, so the checks in OnJoins hold for
    // them, too.
    DevNeighbours::AnswerCalls(server, adventureId, Chat::POST_TYPE_TOY_ADVENTURE, "adventure.joins", {.after = 3});
}

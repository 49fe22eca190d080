// Members shorten each other's queues. A lord's Embassy says how many can help with each of his, and how many seconds a
// help saves. Neighbours ask and help by themselves.

#include <bit>
#include <ranges>

#include "city/queues/QueueModel.h"
#include "config/types/BuildingType.h"
#include "devserver/DevHandlers.h"
#include "devserver/features/alliance/AllianceParts.h"
#include "devserver/features/city/BuildingHandlers.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "engine/text/Format.h"
#include "engine/time/DateTime.h"

namespace DevAlliances {

using enum EnumRewardType;

namespace {

int64_t EmbassyValue(DevPlayer& player, const char* para, int64_t withoutOne, GameEffect bonus) {
    const DevValue* embassy = StandingBuilding(player, EnumBuildingType::STABLE);
    return (embassy ? (*embassy)[para].Long() : withoutOne) + static_cast<int64_t>(EffectOn(player, bonus));
}

// Compared with >=, so a help whose count has passed its limit is full as well.
bool IsFull(const DevValue& help) { return help["nowcount"].Int() >= help["maxcount"].Int(); }

// "by" lists the lords who helped through GiveHelp, so each lord counts once for a help. The
// helpers that HelpPlayer counts raise "nowcount" without being listed there.
bool CanHelp(DevPlayer& player, const DevValue& help) {
    return help["senderId"].Text() != player.GameUid && !IsFull(help) && !help["by"].Contains(player.GameUid);
}

// His own helps stay in the list whatever their count, so that he can follow them. Those of others
// are left out once he has helped or they are full.
DevValue ListHelps(DevPlayer& player, const SFSObject&) {
    DevValue helps = DevValue::List();
    // Taken by value, because "by" is removed for the answer while CanHelp needs it in the
    // alliance's record.
    for (DevValue help : Own(player)["helps"]) {
        if (help["senderId"].Text() != player.GameUid && !CanHelp(player, help)) continue;
        help.Remove("by");
        helps.Add(help);
    }
    return {{"helps", helps}};
}

// Completes a request with its id, start and limit, tells the members, and returns the entry in
// the alliance's own list. The reference holds only as long as that list isn't changed.
DevValue& AddHelp(DevPlayer& player, const DevValue& help) {
    DevValue& alliance = Own(player);
    // At least 1 even for a lord who is alone: with a limit of 0 the help would count as full from
    // the start.
    const int64_t otherMembers = std::max(alliance["members"].Size() - 1, 1);
    // The Embassy limits only the player's own requests. With 8 other members and an Embassy value
    // of 5 the limit is 5; with 3 others it is 3. A request by another member may be helped by all
    // the others.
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
    // A group's delay grows with all the helpers up to its last one: the first comes after 8
    // seconds, the next two after 24, the next four after 56.
    constexpr double secondsPerHelper = 8;
    DevValue helpers = DevValue::List();
    int32_t count = 0;
    // Needed to know the last helper, whose group is sent even when it isn't complete. With 5
    // others the groups are 1, 2 and 2, the last after 40 seconds.
    const int32_t otherMembers = Own(player)["members"].Size() - 1;
    for (const DevValue& member : Own(player)["members"]) {
        if (member["uid"].Text() == player.GameUid) continue;
        helpers.Add(member["uid"]);
        count += 1;
        // A group ends when count + 1 is a power of two, so at 1, 3, 7 and so on.
        const bool isGroupWhole = count == otherMembers || std::has_single_bit(static_cast<uint32_t>(count + 1));
        // The exchange hands the collected ids to the event and leaves an empty list for the next
        // group. Groups are planned for all members, even beyond the help's limit; HelpPlayer
        // ignores those that come too late.
        if (isGroupWhole)
            player.Later(secondsPerHelper * count, "alliance.helps",
                         {{"helpId", helpId}, {"by", std::exchange(helpers, DevValue::List())}});
    }
}

// Help can be asked once for a queue, and only while it is busy; otherwise the answer is empty and
// nothing changes. "isHelped" keeps a second call from adding another request and another round of
// helpers.
DevValue CallHelp(DevPlayer& player, const SFSObject& body) {
    DevValue& queue = player.QueueByUuid(body.EnsureGetUtfString("queueId"));
    if (!DevPlayer::IsBusy(queue) || queue["isHelped"].Bool()) return {};
    // "queueStart" is kept beside the queue's id because a queue is used again for later work.
    // HelpPlayer compares it, so that late helpers don't shorten something else.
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

// Names at most three and counts the rest: five names give "A, B, C +2", two give "A, B".
std::string JoinNames(const std::vector<std::string>& names) {
    constexpr size_t named = 3;
    std::string text;
    for (const std::string& name : names | std::views::take(named)) text += (text.empty() ? "" : ", ") + name;
    return names.size() > named ? Format("{0} +{1}", text, names.size() - named) : text;
}

// Receives one group from SendHelpers. In the meantime the player may have left his alliance or
// the help may be gone, and then the group does nothing.
void HelpPlayer(DevPlayer& player, const DevValue& data) {
    DevValue* alliance = Of(player);
    DevValue* help = alliance ? (*alliance)["helps"].Find("helpId", data["helpId"]) : nullptr;
    if (!help) return;
    DevValue* queue = player["queue"].Find("uuid", (*help)["queueId"]);
    // The queue is gone, does other work by now, or is due: nothing is left to shorten, so the
    // request is dropped without a push.
    if (!queue || (*queue)["startTime"] != (*help)["queueStart"] || player.IsDue(*queue))
        return (*alliance)["helps"].RemoveWhere("helpId", data["helpId"]);
    // In milliseconds, like the queue's times: 60 seconds without an Embassy and without a bonus
    // are 60,000. Each helper saves this much, but the end never moves before the present.
    const int64_t saved = 1000 * EmbassyValue(player, "para3", 60, GameEffect::ALLIANCE_HELP_TIME);
    std::vector<std::string> names;
    for (const DevValue& uid : data["by"]) {
        DevValue* helper = (*alliance)["members"].Find("uid", uid);
        // A helper who has left the alliance since the group was planned doesn't count, nor does
        // one for whom there is no room.
        if (!helper || IsFull(*help)) continue;
        (*queue)["updateTime"] = std::max((*queue)["updateTime"].Long() - saved, player.Now());
        (*help)["nowcount"] += 1;
        names.push_back(NameOf(player.Server, *helper));
        NoteDeed(player.Server, *helper);
    }
    // Put together before the removal below, since `help` points into the list from which the
    // entry may be removed.
    const DevValue push = help->Only({"helpId", "senderId", "queueId", "itemId", "level"})
                              .With({{"helpName", JoinNames(names)},
                                     {"type", (*help)["qType"]},
                                     {"nowCount", (*help)["nowcount"]},
                                     {"maxCount", (*help)["maxcount"]},
                                     {"updateTime", (*queue)["updateTime"]}});
    if (IsFull(*help)) (*alliance)["helps"].RemoveWhere("helpId", data["helpId"]);
    player.Push("push.al.help.update", push);
}

// Changes the request and the helper's honor; no queue is touched here. A request that becomes
// full stays in the list until AskPlayer clears it.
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
    // A help that is gone or can't be given counts as 0, and the command still gets its normal
    // answer. The honor is pushed after GiveHelp has added to it.
    RaiseDeed(player, "memberHelped", help && GiveHelp(player, *help));
    PushHonor(player);
    return {};
}

DevValue HelpAll(DevPlayer& player, const SFSObject&) {
    int32_t helped = 0;
    // By reference, as GiveHelp writes into the alliance's entries. Three helps given bring 30
    // honor, but one deed with a count of 3.
    for (DevValue& help : Own(player)["helps"]) helped += GiveHelp(player, help);
    RaiseDeed(player, "memberHelped", helped);
    PushHonor(player);
    return {};
}

// The other members take turns. Null: he is alone.
DevValue* MemberInTurn(DevPlayer& player, DevValue& members, int32_t turn) {
    // The order is that of the members' list, and turns wrap around: with three others, turn 7
    // picks the second (7 % 3 = 1). The pointers lead into `members`, which must not change while
    // the result is used.
    std::vector<DevValue*> others;
    for (DevValue& member : members)
        if (member["uid"].Text() != player.GameUid) others.push_back(&member);
    return others.empty() ? nullptr : others[turn % others.size()];
}

// One more than the member's building has. Who is only listed has no buildings: for him it is his city's level.
int32_t LevelToBuild(DevServer& server, const DevValue& member, const DevValue& itemId) {
    // A building at level 4 gives 5, and one he hasn't built yet gives 1.
    DevPlayer* lord = server.FindPlayer(member["uid"].Text());
    if (!lord) return PublicInfo(server, member["uid"].Text())["mainCityLv"].Int();
    const DevValue* building = (*lord)["building"].Find("itemId", itemId);
    return building ? (*building)["level"].Int() + 1 : 1;
}

// A member asks for this kind of help, unless he waits for the same already.
void LetAskForHelp(DevPlayer& player, DevValue& member, const DevValue& kind) {
    DevValue help = kind.With({{"senderId", member["uid"]},
                               {"name", NameOf(player.Server, member)},
                               {"picVer", PublicInfo(player.Server, member["uid"].Text())["picVer"].Int()}});
    // Only buildings get their level from the member; for other queues the level stays as the kind
    // has it.
    if (help["qType"] == EnumQueueType::BUILDING) help["level"] = LevelToBuild(player.Server, member, help["itemId"]);
    // The level isn't compared: a member who waits for help with a building doesn't ask again for
    // the same one at another level.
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
    // The event carries the alliance's id from when it was planned. If he has left or changed
    // alliances, this returns before the next turn is planned, and so ends the series.
    if (!alliance || (*alliance)["uid"] != data["uid"]) return;
    // Counted before the clearing, to see whether it changes the badge. Full helps aren't in this
    // count, so removing only those causes no push.
    const int32_t openBefore = OpenHelps(player);
    (*alliance)["helps"].RemoveIf([&player](const DevValue& help) {
        // Full requests and those older than an hour go, the player's own included. This comes
        // before the next request, so that a member whose old one has expired can ask for the same
        // again.
        return IsFull(help) || help["startTime"].Long() < player.Now() - DateTime::Hour;
    });
    // The badge counts the open helps.
    if (OpenHelps(player) != openBefore) player.Push("push.al.update", {{"alliance", RecordOf(player)}});
    DevValue kinds = Rules(player, "helps");
    // Without kinds to ask for, the series ends here too.
    if (kinds.Size() == 0) return;
    const int32_t turn = data["turn"].Int();
    // Members and kinds both follow the turn: with 3 others and 2 kinds, turn 5 takes the third
    // member and the second kind. When he is alone nobody asks, but the next turn is still
    // awaited.
    if (DevValue* member = MemberInTurn(player, (*alliance)["members"], turn))
        LetAskForHelp(player, *member, kinds.At(turn % kinds.Size()));
    AwaitNextTurn(player, "alliance.asks", secondsBetween, data);
}

}  // namespace

// Counts what he can still help with: not his own requests, not full ones, and not those he has
// already helped.
int32_t OpenHelps(DevPlayer& player) {
    int32_t count = 0;
    for (const DevValue& help : Own(player)["helps"]) count += CanHelp(player, help);
    return count;
}

}  // namespace DevAlliances

void AddAllianceHelpHandlers(DevServer& server) {
    using namespace DevAlliances;
    server.Handle("al.callhelp", CallHelp);
    // These two are events that the server plans for itself, not commands of the client:
    // SendHelpers plans the first, and AskPlayer renews the second.
    server.On("alliance.helps", HelpPlayer);
    server.On("alliance.asks", AskPlayer);
    server.Handle("al.showhelp", ListHelps);
    server.Handle("al.renderhelp", HelpOne);
    server.Handle("al.helpall", HelpAll);
}

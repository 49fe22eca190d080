// The celebration. A question opens each quarter of an hour. The kingdom keeps the red packets that are handed out;
// allies take their shares of his, and one of them hands out his own now and then.

#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevRankings.h"
#include "devserver/features/activities/DevTasks.h"
#include "devserver/features/activities/FestivalHandlers.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/progression/DevNeighbours.h"
#include "devserver/features/worldmap/DevMarches.h"
#include "engine/core/Random.h"
#include "social/chat/ChatTypes.h"

namespace {
namespace Celebration {

// Serves the question panel, the answers, the red packets and the alliance ranking of one event.
// The present time alone decides which question is on; the player's state keeps the number of the
// last question he answered, and today's record counts his right answers against the daily limit.
// Packets lie in the kingdom's list, and both the player and his allies take from them through
// TakeShare, which also counts who opened how many. Those counts are what the ranking reads.
// Handing out a packet sets allies to act, and their events find the packet again by its uuid.
constexpr int32_t celebrationId = 59178;

// The const view lets callers read the rules but not change them through this reference.
const DevValue& Rules(DevPlayer& player) { return std::as_const(player.Kingdom())["celebration"]; }

// ---- questions ----

DevValue AchievementsOf(DevPlayer& player) {
    DevValue achievements = DevValue::List();
    for (const DevValue& task : DevTasks::Of(player, celebrationId))
        achievements.Add({{"id", task["id"].Text()},
                          {"t", task["t"]},
                          {"a", task["goal"]},
                          {"c", task["num"]},
                          {"s", task["state"] == DevTasks::Taken},
                          {"rwd", task["reward"]}});
    return achievements;
}

// The minutes in which a question can be answered. Their number counts from the first day of all, so that everybody has
// the same question.
struct Window {
    // Times are in milliseconds. The number also serves as the id of the question and as the mark
    // that it was answered.
    int64_t number, start, end;
};
Window PresentWindow(DevPlayer& player) {
    // The whole division finds the period that the present lies in. With a period of 15 minutes
    // (900,000 ms) and a time of 1,000,000, the number is 1 and the start 900,000; with 5 minutes
    // to answer, the end is 1,200,000. "everyMinutes" must be above 0.
    const int64_t every = Rules(player)["everyMinutes"].Long() * MinuteMs, number = player.Now() / every;
    return {number, number * every, number * every + Rules(player)["minutes"].Long() * MinuteMs};
}

const DevValue& QuestionOf(DevPlayer& player, const Window& window) {
    const DevValue& questions = Rules(player)["questions"];
    // The questions come round in turn: of 20 questions, window 45 shows the one at index 5. The
    // list must not be empty, as its size is the divisor.
    return *std::next(questions.begin(), window.number % questions.Size());
}

DevValue TellQuestion(DevPlayer& player, const Window& window) {
    const DevValue& question = QuestionOf(player, window);
    const std::string key = question["n"].Text();
    DevValue record{{"id", std::to_string(window.number)}, {"n", key}, {"rwd", Rules(player)["won"]}};
    // Only keys of texts are sent. A question "q7" with 3 answers gives a: "q7_a", b: "q7_b" and
    // c: "q7_c".
    for (int32_t i = 0; i < question["answers"].Int(); ++i) {
        const std::string letter(1, static_cast<char>('a' + i));
        record[letter] = key + "_" + letter;
    }
    return record;
}

// The start needs no test, because PresentWindow gives a window that has already begun. A window
// counts as answered after a wrong answer too, so there is one try for each.
bool IsOpen(DevPlayer& player, const DevValue& state, const Window& window) {
    return player.Now() < window.end && state["answered"].Long() != window.number;
}

DevValue TellCelebration(DevPlayer& player) {
    const DevValue& rules = Rules(player);
    DevValue& state = ActivityState(player, celebrationId);
    const DevValue& today = DevTasks::Today(player, state);
    const Window window = PresentWindow(player);
    const bool isOpen = IsOpen(player, state, window);
    // Once the window is over or answered, the panel tells the times of the next one. If the
    // question of 12:00 is answered at 12:02 and the period is 15 minutes, the panel says 12:15.
    const int64_t later = isOpen ? 0 : rules["everyMinutes"].Long() * MinuteMs;
    // "o_m": the most red packets of a day. Each question brings one. "r_n": the number shown with the question.
    DevValue panel{{"s", window.start + later},     {"e", window.end + later},       {"at", rules["minutes"]},
                   {"a", rules["questionsADay"]},   {"c", today["won"].Int()},       {"u_a", state["won"]},
                   {"o_m", rules["questionsADay"]}, {"r_n", today["won"].Int() + 1}, {"t", AchievementsOf(player)}};
    // After the day's last win the panel still tells the times of the window, but no question.
    if (isOpen && today["won"].Int() < rules["questionsADay"].Int()) panel["q"] = TellQuestion(player, window);
    return panel;
}

DevValue AnswerQuestion(DevPlayer& player, const SFSObject& body) {
    DevValue& state = ActivityState(player, celebrationId);
    const Window window = PresentWindow(player);
    // The id must be that of the present window, so an answer that arrives after the next question
    // has begun is refused instead of being judged against the wrong question.
    if (!IsOpen(player, state, window) || body.GetUtfString("id") != std::to_string(window.number) ||
        DevTasks::Today(player, state)["won"].Int() >= Rules(player)["questionsADay"].Int())
        throw DevError("celebration_too_late");
    // Set before the answer is judged, so that a wrong one uses up the window as well. It also
    // makes the panel in the reply tell the next window.
    state["answered"] = window.number;
    const DevValue& question = QuestionOf(player, window);
    // The client shows and sends the letters of answers as capitals; the keys of texts have small ones.
    const std::string right = question["right"].Text(),
                      letter(1, static_cast<char>(std::toupper(static_cast<unsigned char>(right[0]))));
    // A wrong answer gets the right letter and the key of its text, such as "B" and "q7_b", and no
    // reward.
    if (body.GetUtfString("a") != letter)
        return TellCelebration(player).With({{"o", letter}, {"n", question["n"].Text() + "_" + right}});
    // Two counts are kept: this one for the whole event, which the panel shows, and today's, which
    // is held against the daily limit. Both must rise before the panel is told.
    state["won"] += 1;
    DevTasks::Today(player, state)["won"] += 1;
    const DevValue rewards = player.Give(FromRecords(Rules(player)["won"]));
    return TellCelebration(player).With({{"rwd", rewards}});
}

// ---- red packets ----

DevValue& Packages(DevPlayer& player) { return player.Kingdom()["redPackages"]; }

// The shares add up, and each is at least 1.
DevValue Shares(int32_t count, int32_t shares) {
    // The cuts are places on a line from 0 to count, and a share is the distance between two
    // neighbouring cuts. For 10 items in 3 shares, cuts at 4 and 7 give 0, 4, 7, 10 and so the
    // shares 4, 3 and 3.
    std::vector<int32_t> cuts{0, count};
    // A cut that is already there is drawn again, since two equal cuts would make a share of 0.
    // The loop needs shares + 1 different cuts, so count must be no smaller than shares.
    while (std::ssize(cuts) <= shares)
        if (const int32_t cut = Random::Range(1, count); std::ranges::count(cuts, cut) == 0) cuts.push_back(cut);
    std::ranges::sort(cuts);
    DevValue list = DevValue::List();
    for (int32_t i = 0; i < shares; ++i) list.Add(cuts[i + 1] - cuts[i]);
    return list;
}

DevValue HandOut(DevPlayer& owner) {
    const DevValue& package = Rules(owner)["package"];
    const std::string uuid = owner.NewUuid();
    // Old packets are cleared only when a new one is handed out. Until then they stay in the list,
    // which is why OpenPackage looks at "until" itself.
    Packages(owner).RemoveIf([&](const DevValue& each) { return each["until"].Long() < owner.Now(); });
    // The alliance is written down now, so the packet stays with it even if the owner changes his
    // alliance later. The shares are drawn now too, and are then taken in their order.
    Packages(owner).Add({{"uuid", uuid},
                         {"alliance", owner["user"]["allianceId"]},
                         {"at", owner.Now()},
                         {"until", owner.Now() + package["hours"].Long() * HourMs},
                         {"shares", Shares(package["count"].Int(), package["shares"].Int())},
                         {"taken", DevValue::List()}});
    return {{"uuid", uuid}};
}

DevValue ShareRecords(DevPlayer& player, int32_t count) {
    return DevValue::List({{{"type", EnumRewardType::R_GOODS},
                            {"value", {{"id", Rules(player)["package"]["item"].Text()}, {"num", count}}}}});
}

// Each taker adds one entry to "taken", so its size is both the number of shares gone and the
// index of the next one.
bool IsGone(const DevValue& package) { return package["taken"].Size() >= package["shares"].Size(); }

// Returns how many he got; 0: nothing is left for him. The player, who may take it himself, sees it in the chat.
int32_t TakeShare(DevPlayer& player, DevPlayer& taker, DevValue& package) {
    // Nobody gets a second share of the same packet. Both reasons give 0, so a caller who must
    // tell them apart has to look beforehand.
    if (IsGone(package) || package["taken"].Find("uid", taker.GameUid)) return 0;
    // With the shares 4, 3 and 3 and one taker so far, the next gets the share at index 1, which
    // is 3. It must be read before the taker is added.
    const int32_t count = package["shares"].At(package["taken"].Size()).Int();
    package["taken"].Add({{"uid", taker.GameUid}, {"count", count}, {"at", taker.Now()}});
    // The count goes into the player's state under the taker's uid, so it covers allies as well as
    // himself. A packet can outlive the event, and what is opened then is not counted.
    if (IsActivityRunning(player, celebrationId)) ActivityState(player, celebrationId)["openedBy"][taker.GameUid] += 1;
    return count;
}

// Looks at the shares still lying there too, so the result is the same from the first taker to the
// last.
int32_t LargestShare(const DevValue& package) {
    int32_t largest = 0;
    for (const DevValue& share : package["shares"]) largest = std::max(largest, share.Int());
    return largest;
}

DevValue TellPackage(DevPlayer& player, const DevValue& package) {
    DevValue takers = DevValue::List();
    int32_t itemsTaken = 0;
    int64_t lastTaken = 0;
    for (const DevValue& share : package["taken"]) {
        itemsTaken += share["count"].Int();
        // The takers are listed in the order they came, so the last pass leaves the latest time.
        lastTaken = share["at"].Long();
        // The largest share is marked only when all are gone. If two shares are equally large,
        // both takers are marked.
        takers.Add(player.Server.Player(share["uid"].Text())["user"]
                       .Only({"name", "pic", "picVer", "abbr"})
                       .With({{"uid", share["uid"]},
                              {"t", share["at"].Long() / 1000},
                              {"b", IsGone(package) && share["count"].Int() == LargestShare(package)},
                              {"rwd", ShareRecords(player, share["count"].Int())}}));
    }
    const DevValue& rules = Rules(player)["package"];
    // "time" is the seconds from handing out to the last share, and 0 while some are left. A
    // packet emptied in 400 ms counts as 1 second, so that it differs from one that is not empty.
    return {
        {"u", takers},
        {"r_m", package["shares"].Size()},
        {"g_n", itemsTaken},
        {"a_n", rules["count"]},
        {"r_e_c_i", rules["item"]},
        {"time",
         IsGone(package) ? static_cast<int32_t>(std::max<int64_t>((lastTaken - package["at"].Long()) / 1000, 1)) : 0}};
}

// Those of the last day can still be opened after the event.
DevValue OpenPackage(DevPlayer& player, const SFSObject& body) {
    enum { Expired, Empty, Received, Seen };
    DevValue* package = Packages(player).Find("uuid", body.GetUtfString("uuid"));
    const bool isAllies = package && (*package)["alliance"] == player["user"]["allianceId"];
    // An unknown packet and one of another alliance get the same short reply, without the list of
    // takers.
    if (!isAllies) return {{"s", Expired}};
    if ((*package)["until"].Long() < player.Now()) return TellPackage(player, *package).With({{"s", Expired}});
    // Must be read before TakeShare, which adds him to the takers. Afterwards it could not be told
    // whether he had come before.
    const bool hadShare = (*package)["taken"].Find("uid", player.GameUid) != nullptr;
    const int32_t count = TakeShare(player, player, *package);
    // Told after the share is taken, so that he finds himself among the takers.
    const DevValue reply = TellPackage(player, *package);
    if (count == 0) return reply.With({{"s", hadShare ? Seen : Empty}});

    for (const char* deed : {"packageOpened", "packageOfAllies"}) player.Raise("deed", {{"kind", deed}, {"count", 1}});
    // Being one of several with the largest share is enough: of 4, 4 and 2, both fours count as
    // luck.
    if (count == LargestShare(*package)) player.Raise("deed", {{"kind", "packageLuck"}, {"count", 1}});
    return reply.With({{"s", Received}, {"rwd", player.Give(FromRecords(ShareRecords(player, count)))}});
}

// ---- his allies ----

void AllyTakes(DevPlayer& player, const DevValue& data) {
    DevValue* package = Packages(player).Find("uuid", data["uuid"]);
    // The packet may have been cleared away before the ally comes. The ally is the taker, but the
    // deed is the player's, and only a share really taken raises it.
    if (package && TakeShare(player, player.Server.Player(data["by"].Text()), *package) > 0)
        player.Raise("deed", {{"kind", "packageOfAllies"}, {"count", 1}});
}

void AllyHandsOut(DevPlayer& player, const DevValue& data) {
    DevPlayer& ally = player.Server.Player(data["by"].Text());
    // The packet is made first, because the chat post and the allies' later visits both carry its
    // uuid.
    const DevValue package = HandOut(ally);
    player.Raise("chat.answer", {{"type", Chat::EnumChannelType::Alliance},
                                 {"uid", ally.GameUid},
                                 {"msg", "I sent a red packet. Be quick!"},
                                 {"post", Chat::POST_TYPE_RED_PACKAGE},
                                 {"msgarr", DevValue::List({{{"red_envelope_uuid", package["uuid"]}}})}});
    DevNeighbours::Act(player, celebrationId, "celebration.takes", {.count = 3, .after = 60, .areAllies = true},
                       package);
}

int64_t OpenedBy(DevPlayer& member, DevPlayer& asking) {
    // A neighbour's openings are written in the state of the player who saw them, while a player's
    // own are in his own state under his own uid.
    DevPlayer& witness = member.IsNeighbour() ? asking : member;
    if (DevMarches::AreOnOneSide(member, witness))  // he has seen his allies' packets in the chat
        return ActivityRecord(witness, celebrationId)["openedBy"][member.GameUid].Long();
    // For neighbours of other alliances nothing is recorded, so their score is worked out instead.
    return NeighbourScore(member, celebrationId, 2'000'000);
}

}  // namespace Celebration
}  // namespace

std::function<DevValue()> DevFestivals::HandingOutOfRedPackage(DevPlayer& player) {
    using namespace Celebration;
    RunningActivity(player, celebrationId);
    if (!DevAlliances::Of(player)) throw DevError("E100057");  // "Join an alliance first."
    // The tests above run at once, but the packet is made only when this function is called. It
    // holds the player by reference and must not outlive him.
    return [&player] {
        const DevValue package = HandOut(player);
        player.Raise("deed", {{"kind", "packageSent"}, {"count", 1}});
        DevNeighbours::Act(player, celebrationId, "celebration.takes", {.count = 3, .after = 8, .areAllies = true},
                           package);
        return package;
    };
}

void AddUniversalCelebrationHandlers(DevServer& server) {
    using namespace Celebration;
    server.Handle("universal.celebration.question.panel.get",
                  [](DevPlayer& player, const SFSObject&) { return TellCelebration(player); });
    server.Handle("universal.celebration.answer", AnswerQuestion);
    server.Handle("universal.celebration.open.red.envelope", OpenPackage);
    DevTasks::HandleClaims(server, celebrationId, "universal.celebration.task.rwd.get", "rwd");
    // Raised for the player's own packets and for those of his allies; the uuid in the data says
    // which is meant.
    server.On("celebration.takes", AllyTakes);
    server.On("celebration.hands", AllyHandsOut);
    DevTasks::PushWhenDone(server, celebrationId, "push.universal.celebration.bulb");
    DevRankings::RankAlliances(server, celebrationId, "universal.celebration.al.rank", [](DevPlayer& player) {
        const auto openedBy = [&](DevPlayer& member) { return OpenedBy(member, player); };
        return DevRankings::WithRewards(AllianceRankingOf(player, openedBy), Rules(player)["rankRewards"]);
    });
    OnActivityLogin(server, celebrationId, [](DevPlayer& player, DevValue& element, DevValue& state) {
        const DevValue& today = DevTasks::Today(player, state);
        // The same two conditions under which the panel shows a question. Otherwise "bulb" is left
        // as it was.
        if (today["won"].Int() < Rules(player)["questionsADay"].Int() && IsOpen(player, state, PresentWindow(player)))
            element["bulb"] = true;
    });
    DevNeighbours::ActEachDay(server, celebrationId, "celebration.hands",
                              {.count = 2, .after = 20, .pause = 900, .areAllies = true});
}

/*
 * Checks when the client is told that something waits for the player in an event. Some tests write
 * a state into the event's record, raise the login and read the flag in the player's list of
 * activities. The others stay online, let time pass and listen to what the server pushes.
 */
#include <map>

#include "devserver/ServerTest.h"

namespace {

using RedDotsTest = ServerTest;

TEST_F(RedDotsTest, SayAtTheLoginWhetherThereIsSomethingToHave) {
    constexpr int32_t blessing = 57105, pass = 57136, storyBook = 57179, jigsaw = 57200, garden = 57236, wheel = 59172,
                      arena = 57241, aliens = 57129, stickers = 57231, points = 57146;
    // The cases of an event stand in pairs or groups around the point where its light changes: 99
    // points are too few and 100 are enough, 10 games are the limit and 9 leave one.
    const struct {
        int32_t Event;
        DevValue Kept;
        bool IsLit;
        const char* Why;
    } cases[] = {
        {blessing, {{"made", 1}, {"draws", 0}}, true, "the next draw is free"},
        {blessing, {{"made", 3}, {"draws", 1}}, false, "there is no further one"},
        {pass, {{"level", 4}, {"c_rwd_lv", 3}}, false, "this level brings nothing"},
        {pass, {{"level", 5}, {"c_rwd_lv", 3}}, true, "this one does"},
        {storyBook, {{"cells", DevValue::List()}, {"deeds", {{"built", 2}}}}, false, "its chapter isn't open"},
        {storyBook,
         {{"cells", DevValue::List()}, {"deeds", {{"research", 1}}}},
         true,
         "a picture of the first chapter"},
        {jigsaw, {{"plays", 10}}, false, "he has played often enough"},
        {jigsaw, {{"plays", 9}}, true, "one game is left"},
        {garden, {{"tips", DevValue::List({"g2"})}}, false, "he lacks the plants"},
        {garden, {{"tips", DevValue::List({"g1"})}}, true, "he has what this offer takes"},
        {wheel, {{"draws", 0}}, false, "nothing is left"},
        {wheel, {{"draws", 1}}, true, "a draw is left"},
        {arena, {{"reports", DevValue::List()}}, true, "the first rank's reward waits"},
        {arena, {{"claimed", DevValue::List({1})}}, false, "nothing has happened"},
        {arena, {{"reports", DevValue::List({{{"r", false}}})}}, true, "a report is unread"},
        {aliens, {{"score", 99}}, false, "no stage is reached"},
        {aliens, {{"score", 100}}, true, "the first stage's reward waits"},
        {stickers, {{"final", 0}}, true, "he begins with the four corners"},
        {stickers, {{"stickers", DevValue::List()}}, false, "he has none"},
        {points, {{"cp", 0}}, false, "he hasn't recharged"},
        {points, {{"cp", 100'000}}, true, "boxes wait"},
    };
    for (const auto& each : cases) Server->Activities.insert(each.Event);
    Player().Raise("login");
    Player().Give({DevReward::Goods(211347, 2)});
    for (const auto& [event, kept, isLit, why] : cases) {
        // Cases of one event share its record, and Merge replaces only the keys it is given, so
        // their order counts. The arena's last case still has the claimed reward of the one
        // before, so only the unread report can light it.
        Player().Kept["activities"][std::to_string(event)].Merge(kept);
        // The flag is worked out at the login, so each case needs another one after its record has
        // changed.
        Player().Raise("login");
        EXPECT_EQ(Player()["activity"].Get("id", event)["bulb"].Bool(), isLit) << event << ": " << why;
    }
}

TEST_F(RedDotsTest, AClaimedGradeOfTheLadderLightsNone) {
    constexpr int32_t ladder = 57051, grade = 2;
    Server->Activities = {ladder};
    const auto waits = [this] {
        Player().Raise("login");
        return Player()["activity"].Get("id", ladder)["reward"].Bool();
    };
    EXPECT_FALSE(waits());
    Player().Kept["activities"][std::to_string(ladder)]["score"] = 130;
    EXPECT_TRUE(waits());
    // The score stays at 130. Since the light goes out, that score reaches no other grade that is
    // still to be claimed.
    Player().Kept["activities"][std::to_string(ladder)]["claimed"].Add(grade);
    EXPECT_FALSE(waits());
}

TEST_F(RedDotsTest, DailyTasksThatHeLeftLightNoneAfterMidnight) {
    constexpr int32_t maze = 57249, loneWolvesTasks = 57183;
    Server->Activities = {maze, loneWolvesTasks};
    LogIn();
    std::map<int32_t, bool> lit;
    const auto onBulbs = [&](const SFSObject& bulbs) {
        // A push may name only some of the events; for the others the last value stays. So the
        // final check passes only if the server itself pushes false for both.
        for (const int32_t event : {maze, loneWolvesTasks})
            if (bulbs.ContainsKey(std::to_string(event))) lit[event] = bulbs.EnsureGetBool(std::to_string(event));
    };
    // The handler has to live until the end of the test, so the result is kept in a variable.
    const Disposable hears = SFS().AddPushCommandHandler("push.bulb", {Server.Raw(), onBulbs});
    for (const char* kind : {"monster", "royale"}) Player().Raise("deed", {{"kind", kind}, {"count", 3}});
    Frames(3);
    EXPECT_TRUE(lit[maze] && lit[loneWolvesTasks]);
    // A day and one second, so midnight passes whatever the time at the start.
    Spend(86'401);
    Frames(3);
    EXPECT_FALSE(lit[maze] || lit[loneWolvesTasks]);
}

TEST_F(RedDotsTest, TheStoryBooksIsLitOnceTheChapterOfAFinishedTaskOpens) {
    constexpr int32_t storyBook = 57179;
    Server->Activities = {storyBook};
    LogIn();
    Player().Kept["activities"][std::to_string(storyBook)].Merge(
        {{"cells", DevValue::List()}, {"deeds", {{"built", 2}}}});
    bool isLit = false;
    const Disposable hears = SFS().AddPushCommandHandler("push.comic.book.have.reward",
                                                         {Server.Raw(), [&](const SFSObject&) { isLit = true; }});
    // The first step ends after half a day, when the chapter must still be closed; the second ends
    // at 86,402 seconds, more than a day. isLit is never set back, so a push that comes too early
    // fails the first check.
    for (const bool isOpen : {false, true}) {
        Spend(43'201);
        Frames(3);
        EXPECT_EQ(isLit, isOpen);
    }
}

}  // namespace

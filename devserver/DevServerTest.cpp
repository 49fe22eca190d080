/*
 * Tests the value tree, the merging of data files, and a running server with its players, queues,
 * pushes, memory and web requests. Tests that need known amounts call StartAgain(), which builds a
 * server over a small data set with its memory open; calling it again acts as a restart, since it
 * saves and drops the previous server first. References to players end with their server, so what
 * is compared across starts is copied before.
 */
#include <gmock/gmock.h>

#include "devserver/ServerTest.h"
#include "engine/io/Files.h"
#include "engine/time/Clock.h"

namespace {

DevValue TreeOf(std::string_view json) { return SFSObject::FromJson(json); }

// The text of the refusal, or "" if there was none. Other exceptions pass through and fail the
// test.
std::string RefusalOf(const std::function<void()>& act) {
    try {
        act();
    } catch (const DevError& error) {
        return error.what();
    }
    return "";
}

TEST(DevValueTest, KeepsWireTypesAndSendsNothingThatWasOnlyLookedAt) {
    const SFSObject sent = SFSObject::FromJson(
        R"({"a:long": 1, "b:short": 2, "c:float": 0.5, "d:int[]": [1, 2], "e:text": "x", "f": [{"g": [true]}], "h": {}})");
    DevValue value = sent;
    EXPECT_EQ(value["alliance"]["id"].Text(), "");
    EXPECT_EQ(value.ToObject().Wire(), sent.Wire());
    value["a"] += 1;
    // The new value lies inside the one that it replaces, so the assignment must not lose its
    // source on the way.
    value["f"] = value["f"].At(0);
    EXPECT_EQ(value.ToObject().GetLong("a"), 2);
    EXPECT_EQ(value["f"].ToJson(), R"({"g":[true]})");
}

TEST(DevDataTest, FilesAddToEachOtherAndKindsReplaceWithinTheirFile) {
    const DevData data({
        JsonValue::Parse(R"({"init": {"user": {"level": 1, "name": "A"}, "items": [1]},
                             "settled": {"init": {"user": {"level": 16}, "items": [2]}},
                             "veteran": {"init": {"user": {"vip:s": 5}}}})"),
        JsonValue::Parse(R"({"init": {"user": {"gold": 5}, "items": [3]}, "new": {"init": {"user": {"name": "B"}}}})"),
    });
    // The second read at 2 seconds would show the 0 written below if reads shared their result.
    // The time follows the given moment: 5 + 2 = 7, then 5 + 4 = 9.
    for (const int64_t seconds : {2, 2, 4}) {
        DevValue read = data.Read({"init"}, "veteran", seconds * 1000);
        EXPECT_EQ(read["user"]["vip"].Long(), 5 + seconds);
        read["user"]["vip"] = 0;  // nobody else's
        // A veteran also has the settled sections. Within the first file their [2] replaces [1],
        // and then the second file's [3] is joined to it.
        EXPECT_EQ(read.ToJson(), R"({"user":{"level":16,"name":"A","vip":0,"gold":5},"items":[2,3]})");
    }
    EXPECT_EQ(data.Read({"init"}, "new", 0).ToJson(), R"({"user":{"level":1,"name":"B","gold":5},"items":[1,3]})");
    // Two files set this name for a new player, "A" and "B". The level isn't listed, as only one
    // file has it.
    EXPECT_THAT(data.Clashes({"init"}, "new"), testing::ElementsAre("init/user/name"));
}

TEST(DevDataTest, NoFileOfTheGameContradictsAnother) {
    for (const char* kind : {"new", "settled", "veteran"})
        for (const char* section :
             {"init", "init.ext", "kept", "commands", "kingdom", "kingdoms", "neighbours", "web", "activities"})
            EXPECT_THAT(DevData::In(DevServer::DataFolder()).Clashes({section}, kind), testing::IsEmpty());
    EXPECT_FALSE(DevData::In(DevServer::DataFolder()).Read({"init"}, "veteran", 0).Has("activity"))
        << "events are listed in \"activities\"";
}

class DevServerTest : public ServerTest {
protected:
    using enum EnumRewardType;

    // As at another start of the program.
    DevPlayer& StartAgain(const char* more = "{}") {
        if (Server) Server->Save();
        // The old server refers to *mData, so it has to go before the data is replaced.
        Server = nullptr;
        mData.emplace(std::vector{JsonValue::Parse(R"({
            "init": {"user": {"gold": 50, "serverId": 1, "guest": true}, "resource": {"wood": 100}, "tomorrow:s": 60,
                     "items": [{"itemId": "200001", "count": 2}, {"itemId": "200001", "count": 1}]},
            "kingdom": {"king": ""}, "kingdoms": {"1": {}, "2": {"king": "7"}},
            "neighbours": {"7": {"init": {"user": {"serverId": 2}}}}})"),
                                  JsonValue::Parse(more)});
        Server = Make<DevServer>("settled", *mData);
        Server->Remember();
        return Server->Player();
    }

    std::optional<DevData> mData;
};

TEST_F(DevServerTest, TakesAllOrNothingAndGivesRecordsWithTotals) {
    DevPlayer& player = StartAgain();
    // Each 30 is covered by the 50 gold, but not both together. The 10 wood must stay as well, or
    // the totals below would be 10 less.
    EXPECT_EQ(RefusalOf([&] { player.Take({{R_WOOD, 10}, {R_GOLD, 30}, {R_GOLD, 30}}); }), "E100001");
    EXPECT_EQ(RefusalOf([&] { player.Take({DevReward::Goods(200001, -1)}); }), "server_lacks_items");
    // Leaves 60 of 100 wood, and 2 items of the 2 + 1 that the data lists as two stacks. The prize
    // then makes 65 and 6.
    player.Take({{EnumWorldResourceType::Wood, 40}, DevReward::ById(200001, 1)});

    const DevRewards prize = {{R_WOOD, 5}, DevReward::Goods(200001, 4)};
    EXPECT_EQ(DevValue({{"reward", player.Give(FromRecords(AsShortRecords(prize)))}}), TreeOf(R"({"reward": [
        {"type": 0, "value": 5, "total": 65},
        {"type": 7, "value": {"itemId": "200001", "uuid": "item-200001", "count": 6, "rewardAdd": 4}}]})"));
    EXPECT_EQ(player.Gold(), 50);
    EXPECT_EQ(player.Resources()["wood"].Int(), 65);
}

TEST_F(DevServerTest, AQueueIsBusyUntilItIsFinishedOrItsTroopsAreFetched) {
    DevPlayer& player = Server->Player();
    player["queue"] = {};
    std::string built;
    Server->OnQueue(0, {.Finish = [&](DevPlayer&, DevValue& queue) { return built += queue["itemId"].Text(); }});
    DevValue& first = player.StartQueue(player.FreeQueue(0), 10, {{"itemId", "a"}});
    player.Queue(0, 2);
    EXPECT_EQ(RefusalOf([&] { player.FreeQueue(0); }), "server_queue_busy") << "the second isn't rented";
    // A rent of one second is enough to start a job in the second queue. The job outlasts it.
    player.Queue(0, 2)["endTime"] = player.Now() + 1000;
    player.StartQueue(player.FreeQueue(0), 100, {{"itemId", "b"}});
    DevValue& troops = player.StartQueue(player.FreeQueue(1), 10);

    // Past the two jobs of 10 seconds but not the one of 100, so "b" must not be in `built`. The
    // queue of type 1 has no rule here and stays due.
    Spend(11);
    LogIn();
    EXPECT_EQ(built, "a");
    EXPECT_FALSE(DevPlayer::IsBusy(first) || first.Has("itemId"));
    EXPECT_TRUE(player.IsDue(troops));
}

TEST_F(DevServerTest, APushReachesOnlyWhomItIsFor) {
    LogIn();
    int32_t heard = 0;
    const Disposable hears = SFS().AddPushCommandHandler(
        "push.test", {Server.Raw(), [&](const SFSObject& push) { heard += push.GetInt("n"); }});
    // This uid is unknown, so a neighbour is made who isn't online. Had his push arrived too, the
    // sum would be 3.
    Server->Player("another").Push("push.test", {{"n", 1}});
    Server->Player().Push("push.test", {{"n", 2}});
    Frames(3);
    EXPECT_EQ(heard, 2);
}

TEST_F(DevServerTest, WhatWasDoneIsThereAtTheNextStartBesideWhatIsNew) {
    DevPlayer& before = StartAgain();
    const int64_t tomorrow = before["tomorrow"].Long();
    before.Give({{R_GOLD, 5}});
    // A removal must be remembered too, or the files' "guest" would be back at the next start.
    before["user"].Remove("guest");
    before.Kingdom()["king"] = before.GameUid;
    before.Kept["device"]["games"].Add("100002");
    before.Later(100, "gift", {{"gold", 1}});
    before.CancelLater(before.Later(50, "gift", {{"gold", 100}}));
    Spend(99);

    DevPlayer& after = StartAgain(R"({"init": {"user": {"level": 3}}})");
    EXPECT_EQ(after["user"], TreeOf(R"({"gold": 55, "serverId": 1, "level": 3, "uid": "100001"})"));
    EXPECT_EQ(after["tomorrow"].Long(), tomorrow) << "on the same day, the files' times go on";
    EXPECT_EQ(after.Kingdom()["king"].Text(), "100001");
    EXPECT_EQ(Server->Players(2).at(0)->Kingdom()["king"].Text(), "7");
    EXPECT_TRUE(Server->FindPlayer("100002")) << "another game on his device, which nobody has played since";
    // Listeners belong to one server, while the gift put off before the restart is in the player's
    // state.
    Server->On("gift", [](DevPlayer& player, const DevValue& gift) { player.Give({{R_GOLD, gift["gold"].Long()}}); });
    // At about 99 seconds the gift of 100 seconds isn't due. At 100.5 it adds 1, and at 102 it
    // must not come again.
    for (const int64_t gold : {55, 56, 56}) {
        Server->Update();
        EXPECT_EQ(after.Gold(), gold);
        Spend(1.5);
    }
    Spend(86'400);
    EXPECT_GT(StartAgain()["tomorrow"].Long(), tomorrow + 86'400);
    // `tomorrow` is in seconds, the clock in milliseconds. Five days earlier is another day as
    // well, so the times must count anew from there.
    Clock::SetUtcMs(tomorrow * 1000 - 5 * 86'400'000);
    EXPECT_LT(StartAgain()["tomorrow"].Long(), tomorrow) << "the device's clock was set back";
}

TEST_F(DevServerTest, ADamagedMemoryIsSetAside) {
    StartAgain().Give({{R_GOLD, 5}});
    Server->Save();
    const std::string file = Server->MemoryFile();
    std::string bytes = Files::Read(file).value();
    bytes.back() ^= 1;
    Files::Write(file, bytes);
    // StartAgain() saves first. As nothing has changed since the last save, that must leave the
    // damaged bytes alone. With 55 gold they would have been accepted.
    EXPECT_EQ(StartAgain().Gold(), 50);
    EXPECT_EQ(Files::Read(file + ".damaged"), bytes);
}

TEST_F(DevServerTest, OneNoticeSaysThatNothingIsKept) {
    int notices = 0;
    DevPlayer& player = StartAgain();
    Server->OnNotSaved = [&] { ++notices; };
    // Puts a folder where the memory's file should be, so that each save fails.
    Files::Write(Server->MemoryFile() + "/in/the/way", "");  // as a full disk is
    // Gold is given in each round so that there is something new to save.
    for (int i = 0; i < 3; ++i) {
        player.Give({{R_GOLD, 5}});
        Server->Save();
    }
    EXPECT_EQ(notices, 1);
}

TEST_F(DevServerTest, AWebHandlerGetsTheBodyAlsoOverARealLine) {
    Server->HandleWeb("echo.php", [](const WebRequest& request) { return std::to_string(request.body.size()); });
    Server->Listen(0, 0);
    // The first round is answered within the process. Then SetWebServer({}) takes that way off,
    // and the same request goes through the port. The handler is found by "echo.php", without the
    // folder and the query.
    for (int way = 0; way < 2; ++way) {
        const WebExchange exchange({.url = "http://127.0.0.1:" + std::to_string(Server->WebPort()) + "/a/echo.php?b=c",
                                    .post = true,
                                    .body = std::string(200'000, 'x')});
        RunUntil([&] { return exchange.IsDone(); });
        EXPECT_EQ(exchange.Reply().body, "200000");
        SetWebServer({});
    }
}

}  // namespace

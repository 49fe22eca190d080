#include "devserver/PlayTest.h"
#include "player/PlayerSystem.h"
#include "player/friends/FriendController.h"
#include "player/friends/MasterApprenticeCtrl.h"

namespace {

class FriendsTest : public PlayTest {
protected:
    static FriendDataProvider& Data() { return Systems().Player()->FriendCtrl.mProvider; }
    static MasterApprenticeModel& Mentors() { return Systems().Player()->MasterApprenticeCtrl.MasterApprenticeModel; }
};

TEST_F(FriendsTest, FriendsGivePointsThatBuyGoods) {
    EXPECT_EQ(Data().mFriendRequestCount.Value(), 2);
    Tap("mBtnFriendEntrance");
    Look("friends");
    Press("Manage");
    Look("friend-requests");
    Press("Accept", "Farid");
    EXPECT_EQ(Sent("friend.agree").GetUtfString("uid"), "200007");
    EXPECT_EQ(Data().mFriendRequestCount.Value(), 1);
    Press("Refuse", "Greta");
    EXPECT_TRUE(Sees("Nobody has asked to be your friend."));
    Tap("Title/btn_Close");

    EXPECT_TRUE(Sees("Farid"));
    Press("Take and give all");
    EXPECT_EQ(Data().mFriendPointCount.Value(), 43);
    EXPECT_EQ(Data().mFriendPointTodayGive, 5);
    Look("friends-done");

    Press("Market");
    Look("friend-market");
    const int64_t held = Player().Count(EnumRewardType::R_GOODS, 200301);
    Tap("ExchangeBtn", "10K Wood");
    Look("friend-market-buy");
    Press("Buy");
    EXPECT_EQ(Player().Count(EnumRewardType::R_GOODS, 200301), held + 2);
    EXPECT_EQ(Data().mFriendPointCount.Value(), 35);

    Relogin();
    EXPECT_EQ(Data().mFriendRequestCount.Value(), 0);
    Tap("mBtnFriendEntrance");
    EXPECT_EQ(Data().mFriendPointCount.Value(), 35);
    EXPECT_EQ(Data().mFriendList.size(), 5u);
}

TEST_F(FriendsTest, StrangersAreFoundAskedAndBlackListed) {
    Tap("mBtnFriendEntrance");
    Press("Manage");
    Press("Find friends");
    Look("friend-search");
    Type("9", "ServerInputField");
    Press("Search");
    EXPECT_TRUE(AllSent("friend.search").empty());
    Type("2", "ServerInputField");
    Type("kir", "InputField");
    Press("Search");
    EXPECT_EQ(Sent("friend.search").GetInt("s"), 2);
    Press("Ask", "Kira");
    EXPECT_EQ(Sent("friend.apply").GetUtfString("uid"), "200012");
    EXPECT_TRUE(Sees("Nobody was found."));
    Tap("Title/btn_Close");

    Run(5);
    Tap("mPlayerHead", "Ada");
    Look("friend-detail");
    Press("Black list");
    Press("OK");
    EXPECT_FALSE(Sees("Ada"));
    Press("Manage");
    Press("Black list");
    Look("friend-blacklist");
    EXPECT_TRUE(Sees("1/20"));
    Press("Free", "Ada");
    Press("OK");
    EXPECT_TRUE(Sees("Nobody is on your black list."));
    EXPECT_EQ(Data().mBlackListCount, 0);
}

// An apprentice's way: a master, tasks, the box; then he slides him away.
TEST_F(FriendsTest, AMasterBringsTasksAndLeavesForGold) {
    Tap("mBtnFriendEntrance");
    Press("Masters");
    Look("mentors");
    Press("My tasks");
    EXPECT_TRUE(Sees("Find a master first. Then there are tasks for you."));
    Press("OK");

    Press("Requests");
    Look("mentor-requests");
    Press("Accept", "Carla");
    EXPECT_EQ(Sent("master.apprentice.apply.opt").GetInt("page_type"), 1);
    Tap("Title/btn_Close");
    WaitUntil([] { return Mentors().HasMaster(); });
    Look("mentor-relations");

    Press("My tasks");
    Look("mentor-tasks");
    Server->Answer("master.apprentice.task.reward", {.errorCode = "E100001"});
    Press("Get", "Train");
    Press("OK");  // refused, and the row is free again
    Press("Get", "Train");
    Run(3);
    Press("Get", "Headquarters of level 5");
    Run(3);
    Tap("mSprBox");
    Look("mentor-box");
    const int64_t gold = Player().Gold();
    Press("Claim");
    Run(3);
    EXPECT_EQ(Player().Gold(), gold + 200);

    Press("Relations");
    Drag(Part(0.5f, 0.667f), {-160, 0});  // the master's row
    Run(1);
    Look("mentor-slid");
    Press("Part");
    Press("OK");
    WaitUntil([] { return !Mentors().HasMaster(); });
    EXPECT_EQ(Systems().Player()->MasterApprenticeCtrl.RedPoint.Value(), true);
    Relogin();
    EXPECT_EQ(Player().Gold(), gold + 100);
}

}  // namespace

/*
 * Plays the friends' and mentors' pages against the development server, by pressing what a player
 * would press. Each test checks up to three sides: what the screen shows, what the client holds or
 * has sent, and what the server keeps for the player. Server->Answer delays or refuses a command,
 * while Run and Skip let time pass. A Relogin shows what outlasts the session, and is also needed
 * before the client notices data that a test has altered behind its back. Steps build on each
 * other, so numbers carry over from one to the next.
 */
#include "devserver/PlayTest.h"
#include "player/PlayerSystem.h"
#include "player/friends/FriendController.h"
#include "player/friends/mentors/MasterApprenticeCtrl.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "settings/blocklist/ChatShieldDataController.h"

namespace {

class FriendsTest : public PlayTest {
protected:
    static FriendDataProvider& Data() { return Systems().Player()->FriendCtrl.mProvider; }
    static MasterApprenticeModel& Mentorship() { return Mentors().MasterApprenticeModel; }
};

TEST_F(FriendsTest, FriendsGivePointsThatBuyGoods) {
    EXPECT_EQ(Data().mFriendRequestCount.Value(), 3) << "two requests, and points to take";
    Tap("mBtnFriendEntrance");
    Look("friends");
    Press("Manage");
    Look("friend-requests");
    // The fresh list is held back, so the next check proves that the row goes without waiting for
    // it.
    Server->Answer("friend.apply.list.get", {.delay = 2});
    Press("Accept", "Farid");
    EXPECT_FALSE(Sees("Farid"));
    Run(2);
    EXPECT_EQ(Sent("friend.agree").GetUtfString("uid"), "200007");
    // Only Greta is left. The 1 that the login added for waiting points is gone too, since
    // ParseViewData takes the number of requests alone.
    EXPECT_EQ(Data().mFriendRequestCount.Value(), 1);
    Press("Refuse", "Greta");
    EXPECT_TRUE(Sees("Nobody has asked to be your friend."));
    Tap("Title/btn_Close");

    EXPECT_TRUE(Sees("Farid"));
    Press("Claim and give all");
    EXPECT_EQ(Data().mFriendPointCount.Value(), 43);
    // One for each of the five friends, with the newly accepted Farid among them.
    EXPECT_EQ(Data().mFriendPointTodayGive, 5);
    Look("friends-done");

    Press("Market");
    Look("friend-market");
    const int64_t held = Player().Count(EnumRewardType::R_GOODS, 200301);
    Tap("ExchangeBtn", "10,000 Wood");
    Look("friend-market-buy");
    Press("Buy");
    // One purchase brings two pieces and costs 8 points: 43 - 8 = 35.
    EXPECT_EQ(Player().Count(EnumRewardType::R_GOODS, 200301), held + 2);
    EXPECT_EQ(Data().mFriendPointCount.Value(), 35);

    Relogin();
    // Neither requests nor a waiting point are left, so both parts of the login's sum are 0.
    EXPECT_EQ(Data().mFriendRequestCount.Value(), 0);
    Tap("mBtnFriendEntrance");
    EXPECT_EQ(Data().mFriendPointCount.Value(), 35);
    EXPECT_EQ(Data().mFriendList.size(), 5u);
}

TEST_F(FriendsTest, ARequestThatWasWithdrawnLeavesTheList) {
    Tap("mBtnFriendEntrance");
    Press("Manage");
    const std::tuple<const char*, const char*, const char*> answers[] = {{"Farid", "Accept", "friend.agree"},
                                                                         {"Greta", "Refuse", "friend.reject"}};
    for (const auto& [name, button, command] : answers) {
        // Takes away the oldest request on the server's side, so the answers must stay in the
        // order of the requests: Farid, then Greta.
        Player().Kept["friends"]["requests"].TakeFirst();
        Server->Answer(command, {.errorCode = "E100002"});
        Press(button, name);
        Press("OK");  // the server's reason
        // The row must go although the command failed, or he could press it again and again for
        // nothing.
        EXPECT_FALSE(Sees(name));
    }
}

TEST_F(FriendsTest, TheMarketTellsThatHeHasNoPoints) {
    // 0 is also what the client holds before any reply, so the number itself doesn't change when
    // the answer comes. The text has to appear nevertheless.
    Player().Kept["friends"]["points"] = 0;
    Systems().Player()->FriendCtrl.OpenFriendMarketView();
    WaitUntil([] { return bool(Sees("Friend points: 0")); });
}

TEST_F(FriendsTest, HeMayLeaveWhileThePageLoadsAndNothingGoesOnWaiting) {
    for (const bool byKey : {false, true}) {
        // The reply takes longer than the visit, so the page is left while it is still loading:
        // first by the button on the bar, then by the back key.
        Server->Answer("friend.panel.info.get", {.delay = 8});
        Tap("mBtnFriendEntrance");
        EXPECT_TRUE(SeesNode("BusyIndicator"));
        Look("friends-loading");
        byKey ? PressBack() : Tap("LeftItemAnchor/GO_BACK");
        EXPECT_FALSE(SeesNode("BusyIndicator"));
        // Another button of the main screen must react, which shows that nothing still blocks the
        // input.
        Tap("mBtnGold");
        PressBack();
    }
}

TEST_F(FriendsTest, ANeighbourAsksOnEachDay) {
    Tap("mBtnFriendEntrance");
    Press("Manage");
    Skip(310);
    // The number and the list are awaited separately: the dot may be right before the open dialog
    // has its new row.
    WaitUntil([] { return Data().mFriendRequestCount.Value() == 3; });
    WaitUntil([] { return Data().mFriendRequestList.size() == 3u; });
    Relogin();
    Skip(310);
    Run(1);
    // Still Farid, Greta and one neighbour: a new login on the same day brings no second request
    // from him.
    EXPECT_EQ(Player().Kept["friends"]["requests"].Size(), 3);
}

TEST_F(FriendsTest, AnOpenPageShowsThePointsOfTheNewDay) {
    Tap("mBtnFriendEntrance");
    Press("Claim and give all");
    EXPECT_FALSE(Data().HadUnReceivedPoint());
    const size_t asked = AllSent("friend.panel.info.get").size();
    // Three friends give at nearly the same time, which may cost only one new request for the
    // page's data.
    for (int32_t friends = 0; friends < 3; ++friends) Player().Push("push.friend.point.count", DevValue::Object());
    Run(3);
    EXPECT_EQ(AllSent("friend.panel.info.get").size(), asked + 1) << "once for all";
    // A day later, without a touch, the open page must have fetched the new day's state by itself.
    Skip(86400);
    WaitUntil([] { return Data().HadUnReceivedPoint() && Data().HadUnGivePoint(); });
}

TEST_F(FriendsTest, StrangersAreFoundAskedAndBlackListed) {
    Tap("mBtnFriendEntrance");
    Press("Manage");
    Press("Find friends");
    Look("friend-search");
    // Server 9 isn't among those that may be searched, so the press sends nothing. Server 2 is,
    // and goes out as the number "s".
    Type("9", "ServerInputField");
    Press("Search");
    EXPECT_TRUE(AllSent("friend.search").empty());
    Type("2", "ServerInputField");
    Type("kir", "InputField");
    Press("Search");
    EXPECT_EQ(Sent("friend.search").GetInt("s"), 2);
    Press("Ask", "Kira");
    EXPECT_EQ(Sent("friend.apply").GetUtfString("uid"), "200012");
    EXPECT_TRUE(Sees("Others"));  // nobody else was found, so others are recommended again
    Tap("Title/btn_Close");

    Run(25);
    // Farid and Greta, who are still unanswered in this test. The request sent to Kira doesn't
    // count, as the dot is for incoming ones.
    EXPECT_EQ(Data().mFriendRequestCount.Value(), 2);
    Tap("mPlayerHead", "Ada");
    Look("friend-detail");
    Press("Blacklist");
    Press("OK");
    EXPECT_FALSE(Sees("Ada"));
    Press("Manage");
    Press("Blacklist");
    Look("friend-blacklist");
    EXPECT_TRUE(Sees("1/20"));
    Press("Free", "Ada");
    Press("OK");
    EXPECT_TRUE(Sees("Nobody is on your blacklist."));
    EXPECT_EQ(Data().mBlackListCount, 0);

    Systems().Player()->FriendCtrl.AddFriendToBlackList("200012", nullptr);  // as when its page has closed meanwhile
    // The chat's block list must learn of it too, even with no callback given.
    WaitUntil([] { return BlockList().IsShield("200012"); });
}

TEST_F(FriendsTest, WhoIsBlackListedAfterARequestStaysThere) {
    const std::string kira = "200012";
    Systems().Player()->FriendCtrl.SendAddFriendRequest(kira);
    Systems().Player()->FriendCtrl.AddFriendToBlackList(kira, nullptr);
    // Long enough for Kira to answer the request. Her answer must not make a friend of someone who
    // was blacklisted in between.
    Run(25);
    EXPECT_TRUE(Player().Kept["friends"]["black"].Contains(kira));
    EXPECT_FALSE(Player().Kept["friends"]["list"].Find("uid", kira));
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
    // "page_type" says in which role the other is asked for, here as a master; "type" is already
    // used for the answer.
    EXPECT_EQ(Sent("master.apprentice.apply.opt").GetInt("page_type"), 1);
    Tap("Title/btn_Close");
    WaitUntil([] { return Mentorship().HasMaster(); });
    Look("mentor-relations");

    Press("My tasks");
    Look("mentor-tasks");
    // Only the first claim is refused; the second press on the same row reaches the server
    // normally.
    Server->Answer("master.apprentice.task.reward", {.errorCode = "E100002"});
    Press("Claim", "Train");
    Press("OK");  // refused, and the row is free again
    Press("Claim", "Train");
    Run(3);
    Press("Claim", "Command Centre of level 5");
    Run(3);
    Tap("mSprBox");
    Look("mentor-box");
    // Read after both tasks are claimed, so that the difference is the box's 200 alone.
    const int64_t gold = Player().Gold();
    Press("Claim");
    Run(3);
    EXPECT_EQ(Player().Gold(), gold + 200);
    Press("Go", "Command Centre of level 25");
    WaitUntil([] { return SeesNode("hudbuildingmenu"); });

    Tap("mBtnFriendEntrance");
    Press("Masters");
    Press("Relations");
    // Pulls the row to the left, which uncovers the button for parting.
    Drag(Part(0.5f, 0.667f), {-160, 0});  // the master's row
    Run(1);
    Look("mentor-slid");
    Press("Part");
    Press("OK");
    WaitUntil([] { return !Mentorship().HasMaster(); });
    // Losing the master doesn't put the dot out: it is on as long as tasks in either role or a
    // request call for attention.
    EXPECT_EQ(Mentors().RedPoint.Value(), true);
    Relogin();
    // Parting cost 100 of the 200 from the box, and the server has kept that.
    EXPECT_EQ(Player().Gold(), gold + 100);
}

TEST_F(FriendsTest, WhoHasNobodyIsInvitedToLook) {
    Player().Kept["mentors"]["apprentices"] = DevValue::List();
    Relogin();
    Tap("mBtnFriendEntrance");
    Press("Masters");
    Look("mentor-invitations");
    Press("Guide new commanders");
    Look("mentor-search-apprentices");
    // The type is the role that is searched for: 2 finds apprentices, and 1, below, finds masters.
    EXPECT_EQ(Sent("master.apprentice.search").GetInt("type"), 2);
    Tap("Title/btn_Close");

    Press("An experienced commander");
    EXPECT_EQ(Sent("master.apprentice.search").GetInt("type"), 1);
    Type("gr", "InputField");
    Press("Search");  // too short
    // Still the two searches that the dialogs sent when they opened; two letters send no third.
    EXPECT_EQ(AllSent("master.apprentice.search").size(), 2u);
    Type("gre", "InputField");
    Press("Search");
    EXPECT_FALSE(Sees("Carla"));
    Server->Answer("master.apprentice.apply.send", {.errorCode = "E100002"});
    Press("Ask", "Greta");
    Press("OK");  // refused, and she can be asked again
    Server->Answer("master.apprentice.apply.send", {.delay = 2, .times = 2});
    Press("Ask", "Greta");
    Run(3);
    Look("mentor-asked");
    // The refused request and the repeated one.
    EXPECT_EQ(AllSent("master.apprentice.apply.send").size(), 2u);
    Tap("Title/btn_Close");
    PressBack();

    Run(25);
    EXPECT_TRUE(Mentors().RedPoint.Value());
    Tap("mBtnFriendEntrance");
    Press("Masters");
    // Greta now stands where the invitation was, so the page no longer offers to look for a
    // master.
    EXPECT_TRUE(Sees("Greta"));
    EXPECT_FALSE(Sees("Find a master"));
}

TEST_F(FriendsTest, WhoWouldGuideHimMeanwhileIsAnnouncedOnThePage) {
    for (const char* list : {"asMaster", "asApprentice"}) Player().Kept["mentors"][list] = DevValue::List();
    Relogin();
    // Nobody asks, but his apprentice has completed a task.
    WaitUntil([] { return Mentors().RedPoint.Value(); });
    // Added directly to the server's data, so the client can't know of it yet. The push carries no
    // details, and the main dot is already on because of the task; the page has to fetch the
    // requests itself to show the dot on their button.
    Player().Kept["mentors"]["asMaster"].Add("200012");
    Player().Push("master.apprentice.push.bulb", DevValue::Object());
    Run(1);
    Tap("mBtnFriendEntrance");
    Press("Masters");
    EXPECT_TRUE(SeesNode("mBtnHistory/mRedPoint"));
}

TEST_F(FriendsTest, AMasterRisesByWhatHisApprenticesDo) {
    Tap("mBtnFriendEntrance");
    Press("Masters");
    Press("As a master");
    Look("master-tasks");
    EXPECT_TRUE(Sees("Experience: 60/100"));
    Press("Claim", "Your apprentices upgrade buildings");
    EXPECT_EQ(Sent("master.apprentice.task.reward").GetInt("type"), 3);
    Run(3);
    // The reward's 40 fill the bar, 60 + 40 = 100, but the level only rises when the player takes
    // the reward for it.
    EXPECT_TRUE(Sees("Experience: 100/100"));
    const int64_t gold = Player().Gold();
    Tap("mBtnMasterRwd");
    Run(3);
    Look("master-risen");
    EXPECT_EQ(Player().Gold(), gold + 100);

    Relogin();
    Tap("mBtnFriendEntrance");
    Press("Masters");
    Press("As a master");
    EXPECT_TRUE(Sees("Lv.2"));
    // The rise used up the full 100, and the next level starts from nothing.
    EXPECT_TRUE(Sees("Experience: 0/100"));
    EXPECT_EQ(Player().Kept["mentors"]["apprenticesDid"]["12"].Long(), 4);
    Skip(12 * 3600);
    Relogin();
    // Twelve hours hold six calls, so 4 + 6 = 10. They are added although the player was away.
    EXPECT_EQ(Player().Kept["mentors"]["apprenticesDid"]["12"].Long(), 10) << "he answers a call every two hours";
}

TEST_F(FriendsTest, AHandPointsAtWhatATaskAsksFor) {
    FriendJumper(QuestJumperPlayerEvent::GiveFriendPoint).Goto();
    // The hand comes only with the reply, when it is known that there are points to take.
    WaitUntil([] { return SeesNode("mBtn1KeyReceive/guidehand"); });
    Look("friends-hand", {"guidehand"});
    Press("Claim and give all");
    EXPECT_FALSE(SeesNode("guidehand"));
    PressBack();
    FriendJumper(QuestJumperPlayerEvent::AddFriend).Goto();
    Press("Manage");
    // The recommended players belong to the search tab, so the quest has led past the requests,
    // where the dialog otherwise opens.
    EXPECT_TRUE(Sees("Others"));
}

}  // namespace

/*
 * Plays the alliance's features through the client's own windows, against a development server
 * whose data the tests can read and change. Many tests join an alliance with BeMember, press and
 * type as a player would, and then check the screen, the client's models or the server's records.
 * Server->Answer prepares how a request will be answered, so it has to stand before the press that
 * sends it. Run and WaitUntil let time pass, in which answers and news arrive. Relogin then shows
 * whether the client's state agrees with what the server tells afresh. The last test opens no
 * window and checks a table of member buttons.
 */
#include "alliance/core/AllianceCommon.h"
#include "alliance/views/AllianceFunCell.h"
#include "alliance/views/members/MemberButtons.h"
#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/control/BuildController.h"
#include "city/items/ItemSystem.h"
#include "city/queues/QueueSystem.h"
#include "devserver/PlayTest.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/worldmap/DevMarches.h"
#include "social/chat/ChatSystem.h"
#include "social/chat/line/ChatNetManager.h"
#include "ui/core/UIManager.h"
#include "worldmap/core/WorldMapSystem.h"

namespace {

using Alliances::May, Alliances::Mine, Alliances::System;

class AllianceWalksTest : public PlayTest {
protected:
    // Uids under which the development server keeps these players; Server->Player finds them by
    // it.
    static constexpr const char *ada = "200002", *bruno = "200003", *farid = "200007";
    // Dereferences the result of the search at once, so the uid has to be that of an alliance
    // which exists.
    DevValue& Alliance(const char* uid) { return *DevAlliances::Find(*Server, uid); }
    static int32_t Badge() { return System().AllianceMgr.RedDotInfo->MainEntryTipNumber.Value(); }

    // Of the Oak Wardens; as their leader he has Carla for an officer.
    void BeMember(int32_t rank) {
        // The old leader steps down before the player joins. Afterwards two members would hold the
        // leader's rank, and this search by rank could find the player himself.
        if (rank == AllianceLeaderRank) Alliance("a1")["members"].Get("rank", rank)["rank"] = 4;
        DevAlliances::Join(Player(), Alliance("a1"), rank);
        Run(1);
        // The membership was made on the server's side; a new login has the client load it as a
        // whole. Windows that are open then would get in the way of the first tap.
        Relogin();
        CloseWindows();
    }
    static void OpenSetting(const char* title) {
        // The list is longer than the screen, so the heading is brought into view before it is
        // pressed.
        ScrollTo(title);
        Press(title);
    }
};

TEST_F(AllianceWalksTest, WhoLeavesAsTheLineIsLostIsNoMemberAfterwards) {
    BeMember(1);
    // The line breaks over this request, so leaving has to take effect in the client without the
    // usual answer.
    Server->Answer("al.leave.v2", {.drop = "unknown"});
    System().AllianceMgr.LeaveAlliance();
    WaitUntil([] { return Mine().UId.empty(); });  // or the alliance's button leads to its home
    EXPECT_FALSE(Me().IsInAlliance());
}

TEST_F(AllianceWalksTest, WhoHasLeftLateStaysOnThePageThatHeHasOpenedSince) {
    BeMember(1);
    Server->Answer("al.leave.v2", {.delay = 20});
    System().AllianceMgr.LeaveAlliance();
    // Stops 2 short of the answer's delay of 20, so the item window opens while the request is
    // still under way. The late answer then takes him out of the alliance but must not close that
    // window.
    Run(18);
    Systems().Item()->ShowItemView();
    WaitUntil([] { return !Me().IsInAlliance(); });
    EXPECT_TRUE(UIManager::IsShowingPopupView());
}

TEST_F(AllianceWalksTest, PagesThroughAlliancesJoinsOneAndLeavesIt) {
    Tap("uiallianceitem");
    WaitUntil([] { return Sees("(OAK)Oak Wardens"); });
    Look("alliance-search");
    ScrollTo("Grail Seekers");
    // Scrolling down to this alliance must have asked for the second page of the list.
    EXPECT_EQ(Sent("al.search").GetInt("page"), 2);

    // The search for "iron" is answered after 3, the one for "oak" before that. Run(4) outlasts
    // the delay, so the old result does arrive and has to be dropped instead of replacing the
    // newer one.
    Server->Answer("al.search", {.delay = 3});  // overtaken by the next
    Type("iron");
    Press("Search");
    Type("oak");
    Press("Search");
    Run(4);
    EXPECT_FALSE(Sees("Iron Legion"));
    Press("Oak Wardens");
    Look("alliance-details");
    // The delay leaves time to go back before the answer comes. Joining must still succeed and
    // lead to the alliance's home.
    Server->Answer("al.apply", {.delay = 2});
    Tap("BtnJoinAlliance");
    PressBack();  // the answer finds its window gone
    WaitUntil([] { return Sees("Oak Wardens (OAK)"); });
    EXPECT_TRUE(Sees("7/50"));
    EXPECT_TRUE(Sees("Alliance Gifts"));
    Look("alliance-home");
    Tap("Teaser");
    EXPECT_TRUE(Sees("Commander has joined the alliance."));
    Look("alliance-log");
    PressBack();
    EXPECT_TRUE(Sees("Alliance Gifts")) << "the key leads out of the log, not out of the page";

    // Name and rights now come from the server's login data, not from what the client noted when
    // he joined.
    Relogin();
    EXPECT_EQ(Me().GetFormatedName(), "(OAK)Commander");
    EXPECT_FALSE(May(EnumAllianceAuthority::KickMember));
    Tap("uiallianceitem");
    ScrollTo("Alliance Research");
    Press("Alliance Research");
    EXPECT_FALSE(Sees("Alliance Gifts"));
    PressBack();
    // Without rights the menu hides the settings, but leaving is open to him.
    Press("Manage");
    EXPECT_FALSE(Sees("Alliance Settings"));
    Press("Leave alliance");
    Press("Confirm");
    // Waits for both the model and the main screen, since the button for players without an
    // alliance has to be back as well.
    WaitUntil([] { return !Me().IsInAlliance() && SeesNode("uiallianceitem"); });
    // The log belongs to the alliance he has left, so nothing of it may remain for the next one.
    EXPECT_TRUE(System().Events.EventList.IsEmpty());
    Relogin();
    EXPECT_FALSE(Me().IsInAlliance());
}

TEST_F(AllianceWalksTest, AppliesRevokesAndFoundsHisOwn) {
    Tap("uiallianceitem");
    Press("Iron Legion");
    // This alliance takes applications, whereas the Oak Wardens could be joined directly in the
    // test before.
    Tap("BtnApply");
    Type("Let me in");
    Look("alliance-application");
    Press("Send");
    EXPECT_EQ(Alliance("a2")["applications"].At(0)["message"].Text(), "Let me in");

    // The application has to outlast a login, so that the list still marks the alliance and lets
    // him take it back.
    Relogin();
    Tap("uiallianceitem");
    Press("Applied");
    Press("Revoke");
    EXPECT_EQ(Alliance("a2")["applications"].Size(), 0);
    PressBack();
    EXPECT_FALSE(Sees("Applied"));

    Press("Create an Alliance");
    // "Oak" is judged after "Oak Wardens" because of the delay. When Run(4) has let that late
    // approval in, the refusal of the name in the field must still stand.
    Server->Answer("al.name", {.delay = 3});  // a free name, whose verdict comes when another stands there
    Type("Oak", "NameInput");
    Type("Oak Wardens", "NameInput");
    Run(4);
    EXPECT_TRUE(SeesNode("NoSpr"));
    EXPECT_TRUE(Sees("Another alliance has that already."));
    // A name of blanks alone is refused too.
    Type("    ", "NameInput");
    Run(1);
    EXPECT_TRUE(SeesNode("NoSpr"));
    // The hyphen and the exclamation mark are dropped: the alliance is founded as SteelFist, and
    // with no tag typed it gets STE.
    Type("Steel-Fist!", "NameInput");
    Type("We build.", "UnionNode");
    Look("alliance-create");
    // Founding costs 200 below base level 8 and nothing from level 8 on. The expected rest is
    // worked out before the purchase, while the gold is still untouched.
    const int64_t gold = Me().Gold.Value() - (BaseLevel() < 8 ? 200 : 0);
    Tap("btnCreate");
    WaitUntil([] { return Sees("Welcome to SteelFist!"); });
    Press("OK");
    EXPECT_TRUE(Sees("SteelFist (STE)"));
    EXPECT_EQ(Me().Gold.Value(), gold);
    WaitUntil([] { return Mine().ApplyCount.Value() == 1; });  // a neighbour
    Tap("memberBtn");
    Run(1);
    Press("Applicants");
    EXPECT_TRUE(Sees("Bruno"));
    PressBack();

    Press("Manage");
    ScrollTo("Disband alliance");
    Press("Disband alliance");
    Press("Confirm");
    WaitUntil([] { return !Me().IsInAlliance() && SeesNode("uiallianceitem"); });
    // The waiting applicant had counted towards the badge; with the alliance gone, nothing may be
    // left of it.
    EXPECT_EQ(Badge(), 0);
}

TEST_F(AllianceWalksTest, TheLeaderAcceptsPromotesKicksAndHandsOver) {
    BeMember(5);
    // The tags in the message are there to show that a player's text appears as typed and isn't
    // taken for markup.
    DevAlliances::Apply(Server->Player(bruno), Alliance("a1"), "<b>Hi</b>");
    WaitUntil([] { return Mine().ApplyCount.Value() == 1; });
    Tap("uiallianceitem");
    Tap("memberBtn");
    Press("Applicants");
    // Farid applies only after the list has been opened, so the open window has to add him by
    // itself.
    EXPECT_FALSE(Sees("Farid"));
    DevAlliances::Apply(Server->Player(farid), Alliance("a1"));
    WaitUntil([] { return Sees("Farid"); });
    System().MemberCtrl.RefreshAllianceMemberInfo("a2");  // another's list leaves this one alone
    Run(1);
    EXPECT_FALSE(Sees("Greta"));
    // Unfolds the officers for the picture; the second press folds them again.
    Press("Officer");
    Look("alliance-members");
    Press("Officer");
    Press("Farid");
    Press("Refuse");
    Press("Bruno");
    Press("Message");
    EXPECT_TRUE(Sees("<b>Hi</b>"));
    Press("OK");
    Press("Accept");
    // Two had applied: refusing Farid leaves 1, accepting Bruno leaves 0.
    EXPECT_EQ(Mine().ApplyCount.Value(), 0);

    Press("Recruit");
    Press("Bruno");
    // Bruno starts at rank 1. The first promotion meets this error and leaves him there, and the
    // second succeeds and makes him 2, which is why the loop expects 1 and then 2.
    Server->Answer("al.setrank", {.errorCode = "138131"});
    for (int32_t rank : {1, 2}) {
        Press("Promote");
        Press("OK");
        EXPECT_EQ(DevAlliances::Membership(Server->Player(bruno))["rank"].Int(), rank);
    }
    Look("alliance-member");
    // The answer comes twice, but the member may be taken off only once: with Bruno there are 8,
    // and afterwards 7, not 6.
    Server->Answer("al.kick", {.times = 2});
    Press("Remove member");
    Press("OK");
    EXPECT_FALSE(DevAlliances::Of(Server->Player(bruno)));
    EXPECT_EQ(Mine().CurMember, 7);

    Press("Officer");
    Press("Ada");
    Press("Hand over");
    Press("OK");
    // The open panel follows the new ranks: he is now an officer looking at the leader, so its
    // first button changes from handing over to replacing.
    EXPECT_TRUE(Sees("Replace leader"));
    EXPECT_EQ(Me().AllianceRank, AllianceRankType::Rank_4);
    EXPECT_EQ(Mine().LearderUid, ada);
    EXPECT_FALSE(May(EnumAllianceAuthority::ChangeName));
}

// Its rows open the panels of the saved list.
TEST_F(AllianceWalksTest, TheRankingKnowsTheRanksThatHeHasChanged) {
    BeMember(5);
    AllianceMemberCtrl& members = System().MemberCtrl;
    // With save set, the list is kept as the player's own, where GetAllianceMemberInfoByUid looks
    // members up.
    members.RequestAllMemberList("a1", nullptr, /*save=*/true);
    WaitUntil([&] { return members.GetAllianceMemberInfoByUid(ada) != nullptr; });
    // Changed on the server without telling the client, so that only the refresh below can bring
    // the new rank.
    DevAlliances::Membership(Server->Player(ada))["rank"] = 1;
    members.RefreshAllianceMemberInfo("a1");
    WaitUntil([&] { return members.GetAllianceMemberInfoByUid(ada)->Rank == 1; });
    // Opening and closing the list of another alliance must leave the saved one alone.
    System().ShowAllianceMemberListView("a2", "");
    Run(1);
    PressBack();
    EXPECT_TRUE(members.GetAllianceMemberInfoByUid(ada)) << "another alliance's list has been closed, not his own";
}

TEST_F(AllianceWalksTest, ApplicantsWhoMoveUpAPageAreNotMissed) {
    BeMember(5);
    for (int32_t i = 1; i <= 12; ++i)
        Alliance("a1")["applications"].Add({{"uid", Format("x{0}", i)}, {"name", Format("Guest {0}", i)}});
    Tap("uiallianceitem");
    // Fails the request for the member list once. The window has to stop showing that it is
    // waiting, and opening it again has to work.
    Server->Answer("al.rank", {.errorCode = "alliance_error_gone"});
    Tap("memberBtn");
    Press("OK");
    EXPECT_FALSE(Sees("One moment"));
    PressBack();
    Tap("memberBtn");
    Press("Leader");
    Press("Applicants");
    Press("Guest 1");
    // Refusing the first of 12 moves the others up by one on the server. The first guest of the
    // next page slips onto the page already loaded, and asking for the next page alone would skip
    // him; the count of 11 shows that nobody is missing.
    Press("Refuse");
    ScrollTo("Guest 12");
    EXPECT_EQ(System().MemberCtrl.ApplyDataList.size(), 11u);
    // Accepting now fails, since the application is gone from the server. Its row has to go all
    // the same, which brings the list from 11 to 10.
    Alliance("a1")["applications"].RemoveWhere("uid", "x12");  // another alliance has been faster
    Press("Guest 12");
    Press("Accept");
    Run(2);
    EXPECT_EQ(System().MemberCtrl.ApplyDataList.size(), 10u);
}

TEST_F(AllianceWalksTest, TheLogTellsWhatMembersDoAndLose) {
    BeMember(5);
    // From here on, each step causes one of the lines that are looked for in the log below: the
    // research, the upgraded fortress, the plundered city and the exhausted mine.
    System().DataHandler.SendResearchNewAllianceScience(810100);
    System().TerritoryDataProvider.RequestAreaUpgradeTerritory(DevWorld::PointOf({628, 643}), "b1", nullptr);
    Player()["effectState"] = DevValue::Object();  // no shield, and nobody who defends him
    // With no free soldiers in the city the attack is sure to succeed.
    for (DevValue& kind : Player()["army"]) kind["free"] = 0;
    DevMarches::Send(Server->Player("200008"),
                     {.Point = Player()["world"]["point"].Long(), .Soldiers = {{107009, 5000}}, .IsAtOnce = true});
    // The mine is put straight among the kingdom's buildings. Another player's march empties it,
    // and the wait below ends when the server has removed it.
    const int64_t mine = DevWorld::PointOf({645, 643});
    Player().Kingdom()["buildings"].Add({{"uid", "m1"},
                                         {"type", EnumTileType::SuperMine},
                                         {"point", mine},
                                         {"alliance", "a1"},
                                         {"level", 1},
                                         {"resType", EnumWorldResourceType::Iron},
                                         {"tq", 5},
                                         {"built", true}});
    DevMarches::Send(Server->Player("200004"), {.Point = mine, .Soldiers = {{107000, 50}}, .IsAtOnce = true});
    WaitUntil([&] { return !Player().Kingdom()["buildings"].Find("uid", "m1"); });
    Tap("uiallianceitem");
    Tap("Teaser");
    EXPECT_TRUE(Sees("The Alliance Iron Mine is used up"));
    EXPECT_TRUE(Sees("Commander has researched Skilled Gathering."));
    EXPECT_TRUE(Sees("Commander has upgraded the Fortress 1."));
    EXPECT_TRUE(Sees("(IRN)Greta has plundered the city of Commander at"));
    Run(4);
    Look("alliance-events");
}

TEST_F(AllianceWalksTest, TheLeaderChangesItsSettings) {
    BeMember(5);
    const int64_t gold = Me().Gold.Value();
    Tap("uiallianceitem");
    Tap("Teaser");
    Tap("mFirstCell");
    Type("Rally at <b>noon</b>");
    Look("alliance-announcement");
    // Saving fails once. The window must keep the typed text, so that the second press can save it
    // without typing again.
    Server->Answer("al.attr", {.errorCode = "E100002"});
    Press("Save");
    Press("OK");
    Press("Save");
    EXPECT_TRUE(Sees("Rally at <b>noon</b>"));
    Tap("mBtnHideEventList");

    Press("Manage");
    Look("alliance-manage");
    Press("Alliance Flag");
    Tap("FlagSpr");
    Look("alliance-flags");
    Tap("BtnConfirm");
    EXPECT_NE(Mine().Icon, "Tree");

    Press("Alliance Settings");
    OpenSetting("Change declaration");
    Press("Edit");
    Type("Peace");
    Look("alliance-declaration");
    Press("Save");
    OpenSetting("Recruitment");
    Tap("BtnToggle");
    // More than is allowed: after the login at the end, the restriction reads 30.
    Type("99", "Level/Input");
    Look("alliance-recruitment");
    Press("Save");
    OpenSetting("Change name");
    Type("Elm Wardens");
    Tap("BtnConfirm");
    OpenSetting("Change tag");
    Type("ELM");
    Run(8);  // the toasts go
    Look("alliance-tag");
    Tap("BtnConfirm");
    OpenSetting("Change language");
    Press("Chinese");
    Run(8);
    Look("alliance-language");
    OpenSetting("Rank titles");
    ScrollTo("A title has");
    Type("Rookie");
    Look("alliance-titles");
    ScrollTo("Set rights");
    Tap("m_rankBtn");
    OpenSetting("Set rights");
    Tap("Rank2/Box", "Change name");
    Run(4);
    Look("alliance-rights");
    Press("Save");
    // Only the row that was touched is sent, as a list of five flags under its number.
    EXPECT_EQ(Sent("alliance.permission.save").GetSFSObject("a").ToJson(), R"({"1004":[0,0,0,1,1]})");

    // Everything below is read after a new login, so it shows what the server has stored and not
    // what the windows have put into the model.
    Relogin();
    EXPECT_EQ(Mine().GetFormatedName(), "(ELM)Elm Wardens");
    EXPECT_EQ(std::tie(Mine().Intro, Mine().Recruit, Mine().CastleRestriction), std::tuple("Peace", 0, 30));
    EXPECT_EQ(Mine().CountryIcon, "flag_zh_CN");
    // Exactly one title has changed; the others keep theirs.
    EXPECT_EQ(std::ranges::count(Mine().RankNames, "Rookie"), 1);
    EXPECT_EQ(Me().Gold.Value(), gold - 400);  // flag and name; the first tag is free
}

TEST_F(AllianceWalksTest, ANewcomerIsSuggestedOneOnceALogin) {
    Player()["user"]["isfirstJoin"] = 1;
    Player()["td_info"] = {{"c_l", 21}, {"m_l", 20}};
    Relogin();
    Run(6);
    // The suggestion has to wait until he enters the city, so no search may have been sent yet.
    EXPECT_FALSE(Sent("al.search")) << "not in the city";
    Tap("uitdenteritem/Btn");
    WaitUntil([] { return Sees("An Alliance Invites You"); });
    EXPECT_TRUE(Sees("(OAK)Oak Wardens"));
    Run(1);
    Look("alliance-guide");
    PressBack();
    Run(11);
    // Closing the suggestion and waiting on must not bring a second one: there is still the one
    // request.
    EXPECT_EQ(AllSent("al.search").size(), 1u);
}

TEST_F(AllianceWalksTest, AlliesHelpWithABuilding) {
    BeMember(1);
    const BuildingModel& farm = *Systems().Building()->LogicCtrl().GetBuildingLogicByPos(50)->BModel();
    Systems().Building()->BuildController().TryUpgrade(farm.UUID, BuildCommandType::NORMAL, 0);
    Run(1);
    const Ptr<QueueInfo> queue = Queues().TryGetQueueByBuildingUuid(farm.UUID);
    // The end and each help are in milliseconds; para3 is in seconds. If it were 60, one help
    // would move the end forward by 60000 and six helps by 360000.
    const int64_t end = queue->FinishTimeMillSeconds,
                  saved = 1000 * Player()["building"].Get("itemId", EnumBuildingType::STABLE)["para3"].Long();
    System().AllianceMgr.CallHelp(queue);
    WaitUntil([&] { return Sees(Format("Carla helped you build your level {0}", farm.Level + 1)); });
    EXPECT_EQ(queue->FinishTimeMillSeconds, end - saved);
    // Helps go on arriving without further requests; 60 is the longest that this wait may take.
    WaitUntil([&] { return queue->FinishTimeMillSeconds == end - 6 * saved; }, 60);
    Run(1);
    Look("alliance-helpers");
    EXPECT_TRUE(Sees(", ")) << "several are told of together";
}

TEST_F(AllianceWalksTest, WhoeverIsAcceptedHasNothingToRevoke) {
    Tap("uiallianceitem");
    Press("Iron Legion");
    Tap("BtnApply");
    Press("Send");
    WaitUntil([] { return bool(Sees("Revoke")); });
    // Accepts him on the server while the application window is open, so the window has to react
    // to the news and not to a press.
    DevAlliances::Join(Player(), Alliance("a2"), 4);
    WaitUntil([] { return Me().IsInAlliance(); });
    Run(1);
    EXPECT_FALSE(Sees("Revoke"));
}

TEST_F(AllianceWalksTest, InvitedPlayersJoinAndACallForMembersBringsOne) {
    BeMember(3);
    Tap("uiallianceitem");
    Tap("inviteBtn");
    Look("alliance-invite");
    Press("Bruno");
    Press("OK");
    // Whoever has been invited leaves the list at once, before he has joined.
    EXPECT_FALSE(Sees("Bruno"));
    // The alliance has 7 members with the player; Bruno makes 8, and the one who answers the call
    // below makes 9.
    WaitUntil([] { return Mine().CurMember == 8; });

    const int64_t gold = Me().Gold.Value();
    Tap("BtnInvite");
    Press("Post");
    // The call costs 100 gold.
    WaitUntil([gold] { return Me().Gold.Value() == gold - 100; });
    WaitUntil([] { return Mine().CurMember == 9; });  // a neighbour has read it
}

TEST_F(AllianceWalksTest, AfterBeingRemovedHeStartsAfreshInTheNext) {
    BeMember(1);
    Tap("uiallianceitem");
    // Removes him while the alliance's window is open. After the notice is confirmed, that window
    // must be closed, as it would show an alliance that isn't his.
    DevAlliances::Expel(Player());
    Press("OK");
    EXPECT_FALSE(AllianceSystem::IsAllianceInfoViewOpen());

    // The failed founding must leave no trace that would keep the welcome of the next alliance
    // from appearing.
    System().AllianceMgr.CreateAlliance("Oak Wardens", "");  // that name is taken; he still needs his welcome
    Run(1);
    Press("OK");
    DevAlliances::Join(Player(), Alliance("a2"), 4);
    WaitUntil([] { return Sees("Iron Legion has accepted you."); });
    Press("OK");
    EXPECT_TRUE(Sees("Join each rally that you can"));
    // One entry only: the log of the alliance that removed him has not been carried over.
    EXPECT_EQ(System().Events.EventList.Count(), 1);
    DevAlliances::Apply(Server->Player(bruno), Alliance("a2"));
    // The badge starts again from zero as well, so one applicant makes exactly 1.
    WaitUntil([] { return Badge() == 1; });
}

TEST_F(AllianceWalksTest, EachChangeLeavesWhatAFreshLoginTells) {
    // Puts the client's counters into one text, so that a single comparison covers them and a
    // failure prints both sides. A new value that has to survive a change of alliance can be added
    // here.
    const auto state = [] {
        const AllianceSystem& all = System();
        return Format(
            "{0} R{1}: badge {2}, quits {3}, helps {4}, gifts {5}, tasks {6}, sciences {7}, bosses {8}, chests {9}",
            Mine().UId, Mine().Rank, Badge(), May(EnumAllianceAuthority::Quit), all.HelpCtrl.HelpsModelList.Count(),
            all.AllianceGiftController.PresentCount.Value(), all.AllianceTaskController.AllTasks.Count(),
            all.ScienceDataProvider.AllianceSciences.size(), all.BossCtrl.RewardCfgs.size(),
            all.TreasureChestCtrl.TodayLeftCount.Value());
    };
    // The order matters, since each change starts from the state that the one before has left:
    // into a1, out again, into a2, out again.
    const std::pair<const char*, std::function<void()>> changes[] = {
        {"joins", [] { System().AllianceMgr.ApplyJoinAlliance("a1", false); }},
        {"leaves", [] { System().AllianceMgr.LeaveAlliance(); }},
        {"is accepted elsewhere", [this] { DevAlliances::Join(Player(), Alliance("a2"), 4); }},
        {"is removed", [this] { DevAlliances::Expel(Player()); }},
    };
    for (const auto& [what, change] : changes) {
        change();
        // Gives the server's news time to arrive before the state is noted.
        Run(4);
        CloseWindows();
        // This state was patched together by the client as the change happened; the login after it
        // loads everything anew. A difference means that something was left over or not fetched.
        const std::string before = state();
        Relogin();
        CloseWindows();
        Run(4);
        EXPECT_EQ(before, state()) << "he " << what;
    }
}

TEST_F(AllianceWalksTest, TwoAlliancesBecomeFriends) {
    BeMember(5);
    AllianceFunCell::Open(FunCellType::Type_AllianceFriend);
    Run(1);
    Look("alliance-friendship");
    Press("Find an alliance");
    Type("2", "ServerInputField");
    Type("Redwater Pact", "InputField");
    Look("alliance-friend-search");
    Press("Search");
    Look("alliance-friend-details");
    // Refuses the first request, to see the conditions named in the message. The second press gets
    // the server's ordinary answer.
    Server->Answer("alliance.friend.apply", {.errorCode = "target_alliance_not_condition"});
    Press("Make friends");
    EXPECT_TRUE(Sees("needs 1 member and 0 power"));
    PressBack();
    Press("Make friends");
    EXPECT_TRUE(Sees("Waiting"));
    PressBack();
    Press("Applications");
    EXPECT_TRUE(Sees("#2 Redwater Pact (RWP)"));
    Run(4);
    Look("alliance-friend-records");

    // Skips the time that the other alliance takes to answer.
    Skip(31);
    CloseWindows();
    // There has been no login since the request, so the client can learn of the friendship only by
    // entering the world.
    Systems().WorldMap()->EnterWorldWithCheck(560, 640);
    Arrive(SceneType::BigMap);
    WaitUntil([] { return System().Friend.IsFriend("a21"); });  // the map tells who are friends now
    Relogin();
    EXPECT_TRUE(System().Friend.IsFriend("a21"));
    EXPECT_TRUE(DevMarches::AreAtPeace(Player(), Server->Player("200012"))) << "no neighbour attacks a friend";
    AllianceFunCell::Open(FunCellType::Type_AllianceFriend);
    Press("End friendship");
    Press("OK");
    EXPECT_FALSE(System().Friend.IsFriend("a21"));
}

TEST_F(AllianceWalksTest, AnAllianceAsksForHisFriendship) {
    BeMember(5);
    // After this time the other alliance asks of its own accord; the player has sent nothing.
    Skip(201);
    AllianceFunCell::Open(FunCellType::Type_AllianceFriend);
    Run(1);
    EXPECT_TRUE(SeesNode("RedPoint"));
    Press("Applications");
    EXPECT_TRUE(Sees("They ask your alliance to be friends."));
    Look("alliance-friend-asked");
    Press("Accept");
    WaitUntil([] { return Sees("End friendship"); });
    Relogin();
    EXPECT_TRUE(System().Friend.IsFriend("a21"));
}

TEST_F(AllianceWalksTest, Gallery) {
    Me().IsFirstJoin.SetValue(true);
    Gallery({{"alliance-first", [] { System().ShowAlertAddAllianceView(); }, "Stronger Together"}});
    // Has to be entered before BeMember, whose login loads the alliance's data into the client.
    Alliance("a1")["shields"].Add({{"uuid", "s1"}, {"type", 1}, {"uid", farid}, {"name", "Farid"}});
    BeMember(4);
    Gallery({
        {"alliance-ranking", [] { System().ShowAllianceInternalRankingView(); }, "This week"},
        {"alliance-blocked", [] { System().ShowAllianceUnlockView(); }, "Farid"},
    });
    System().ShowAllianceUnlockView();
    Press("Unblock");
    // Farid was the only one, so the list must now say that it is empty.
    EXPECT_TRUE(Sees("No player is blocked."));
    CloseWindows();
    // Blocks a whole alliance, which is listed on a page apart from the players.
    Systems().Chat()->NetManager.NetRequestBlockUserAllianceComment("", "a21");
    System().ShowAllianceUnlockView();
    Press("Alliances");
    Look("alliance-blocked-alliance");
    EXPECT_TRUE(Sees("(RWP)Redwater Pact"));
}

TEST(AllianceMemberButtonsTest, FollowWhoLooksAtWhom) {
    struct Row {
        // Starts with the player's own rank and that of the member he looks at: {4, 5} is an
        // officer looking at the leader, and the 0 in {4, 0} stands for an applicant.
        MemberButtonCase the;
        // One character for each button in the order returned, 1 for enabled and a dot for
        // disabled. "..111...11." enables the third, fourth, fifth, ninth and tenth of eleven.
        std::string enabled;
        // The first button changes its meaning: handing over by default, replacing when an officer
        // looks at the leader, accepting for an applicant.
        MemberAction first = MemberAction::Transfer;
    };
    const Row rows[] = {
        {{5, 2, false, true, false, true, true}, "1111111111."},
        {{5, 2, false, true, true, true, true, false, true}, "11111...1.."},  // the alliance is from another server
        {{5, 5, true, true, false, true, true, false, true}, "..........1"},  // himself, and he may choose a king
        {{4, 3, false, true}, "..111...11."},
        {{4, 1, false, true}, ".1.11...11."},
        {{4, 4, false, true}, "....1...11."},
        {{4, 5, false, true}, "1...1...11.", MemberAction::Replace},
        {{4, 0}, "1..111..1..", MemberAction::Accept},
        {{5, 2, false, false, false, true}, "....1...1.."},  // of another alliance
    };
    for (Row row : rows) {
        // Grants every right, so that the outcome depends on the ranks and circumstances in the
        // row alone. The loop copies each row because the table is constant.
        row.the.Has = [] { return true; };
        const auto buttons = MemberButtonsFor(row.the);
        std::string enabled;
        for (const MemberButton& button : buttons) enabled += button.IsEnabled ? '1' : '.';
        // Comparing the whole text also catches a button too many or too few.
        EXPECT_EQ(enabled, row.enabled);
        EXPECT_EQ(buttons[0].Action, row.first) << row.enabled;
    }
}

}  // namespace

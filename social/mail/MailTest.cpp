/*
 * Plays the mailbox from end to end: mails are put into the player's record on the development
 * server, the client is driven by taps or by direct calls to its controller, and its counters,
 * loaded mails, texts and sent commands are compared with what should follow. A delivery changes
 * the server first, and the client learns of it from a push or a login, so checks come after Run,
 * WaitUntil or Relogin. Where a change must last, the test logs in again or looks into the
 * server's own record. The last tests need hardly any screen: they build models from raw data and
 * check the texts and links made of them.
 */
#include "city/items/bag/BagItemMgr.h"
#include "devserver/PlayTest.h"
#include "devserver/features/social/MailHandlers.h"
#include "engine/device/Device.h"
#include "engine/device/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/world/Camera.h"
#include "player/models/PlayerModel.h"
#include "scene/core/SceneTypes.h"
#include "social/chat/views/PlayerChooseListView.h"
#include "social/mail/MailDataController.h"
#include "social/mail/MailSystem.h"
#include "social/mail/views/MailLinks.h"
#include "social/mail/views/MailWriteView.h"
#include "social/reports/ReportModels.h"
#include "ui/tools/Sight.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/kingdom/WorldMapServerListController.h"

namespace {

using namespace Mail;
using enum EnumMailChannelID;
using enum EnumMailType;

// The helpers ask Systems() anew on each call, so none holds on to a mail system that a restart
// has replaced. Total is the counter, which also covers mails still on the server, while Held
// counts those the client has loaded. After a login with 46 mails they are 46 and 20.
class MailTest : public PlayTest {
protected:
    static MailSystem& Mails() { return *Systems().Mail(); }
    static int32_t Unread() { return Mails().DataProvider.MailCount.UnReadCountAll.Value(); }
    static int32_t Unread(EnumMailChannelID channel) { return Mails().DataProvider.MailCount.GetUnReadCount(channel); }
    static int32_t Total(EnumMailChannelID channel) { return Mails().DataProvider.MailCount.GetTotalCount(channel); }
    static size_t Held(EnumMailChannelID channel) { return Mails().DataProvider.GetMailsByChannelID(channel).size(); }

    // Fields in more replace the defaults, so a test can give its own contents. The type has no
    // row among the mail kinds and thus falls to the system channel. The result refers to the
    // stored record: writing to it afterwards changes what the server will send.
    DevValue& Deliver(const std::string& title, const DevValue& more = {}) {
        return DevMails::Deliver(Player(), MAIL_SYSTEM,
                                 DevValue{{"title", title}, {"contents", title + "!"}}.With(more));
    }
    // Of the mail that is read. Each has a line under it, in their order.
    static void TapLink(size_t index) {
        // The underlines are child nodes of the text, and hidden ones don't count. The offset
        // moves from the line onto the words of the link. TapAt wants a point on the screen, so
        // the local point goes through the world and the camera of the canvas.
        const Ptr<Node> text = NodeNamed("mLblMailContent");
        std::vector<Vector2> links;
        for (const Ref<Node>& line : text->Children())
            if (line->IsActive()) links.push_back(line->LocalPosition().XY() + Vector2{8, 12});
        // Stops before an index past the end is used. ASSERT leaves only this function, so the
        // calling test goes on and fails at its next check as well.
        ASSERT_LT(index, links.size());
        TapAt(Canvas::Of(text)->Root()->GetCamera()->WorldToScreen(text->WorldPoint(links[index])).XY());
    }
    static constexpr int32_t gift = 200201;
    // The gift is found by the amount written on it, so this works as long as no other item in the
    // chooser shows the same number. The amount is read at the moment of the tap, because earlier
    // steps may have changed it.
    static void ChooseGift(const std::string& picture) {
        Tap("mNodeItem");
        Look(picture);
        Tap("itempresenter", std::to_string(Bag().GetItemCount(gift)));
    }
    // Each mail is 1000 newer than the one before: of 45, the first is dated 45000 before now and
    // the last 1000 before now. The list therefore has a known order, with "Notice 45" the newest.
    // The time is set after the delivery, on the stored record, so a client that already had the
    // mail would keep the other time.
    void DeliverMany(int32_t count) {  // before the login, or without telling him
        for (int32_t i = 1; i <= count; ++i)
            Deliver((i < 10 ? "Notice 0" : "Notice ") + std::to_string(i))["createTime"] =
                Player().Now() - (count - i + 1) * 1000;
    }
};

// Claims a reward whose answer comes twice, and checks that it is added once and stays claimed
// after a new login.
TEST_F(MailTest, RewardsAreCollectedOnce) {
    const int32_t unread = Unread(), ofSystem = Unread(CHANNELID_SYSTEM);
    const int64_t wood = Wood();
    Press("More");
    EXPECT_EQ(TextOf("mNodeMailNum"), std::to_string(unread));
    Press("Mail");
    Look("mailbox");
    Press("System");
    Look("mail-list");
    Press("Welcome, Commander");
    Run(1);
    Look("mail-read");
    // Opening the mail reports it as read, together with its type, which decides its channel.
    EXPECT_EQ(Sent("mail.read.status").GetInt("type"), static_cast<int32_t>(MAIL_FRESHER));

    // The same answer arrives two times, the first after a delay of 1, and Run(4) leaves time for
    // both. Adding the reward per answer would give 4000 wood instead of 2000, and lower the
    // unread count by two.
    Server->Answer("mail.reward", {.delay = 1, .times = 2});
    Press("Claim");
    Run(4);
    EXPECT_EQ(Wood(), wood + 2000);
    EXPECT_TRUE(Sees("Claimed"));
    EXPECT_EQ(Unread(), unread - 1);
    PressBack();
    PressBack();
    EXPECT_EQ(Unread(CHANNELID_SYSTEM), ofSystem - 1);

    // The login fills the counters from the server again, so the same numbers now show that the
    // server has recorded the claim, too.
    Relogin();
    EXPECT_EQ(Unread(), unread - 1);
    EXPECT_EQ(Wood(), wood + 2000);
}

// Follows one long list through its life: loading by pages, a refused page, sliding a row,
// deleting it, keeping another, then claiming and deleting the rest.
TEST_F(MailTest, PagesAreFetchedAndMailsKeptCollectedAndDeleted) {
    // The player starts with mails of his own. Without them the counts below are exact: 45 notices
    // and one gift make 46.
    Player().Kept["mails"] = DevValue::List();
    DeliverMany(45);
    Deliver("With a gift", {{"ra", AsRecords({{EnumRewardType::R_WOOD, 500}})}});
    Relogin();
    EXPECT_EQ(Held(CHANNELID_SYSTEM), 20u);
    EXPECT_EQ(Total(CHANNELID_SYSTEM), 46);

    Mails().ShowMailListView(CHANNELID_SYSTEM);
    // The first request for a further page is refused. The list must survive that and ask again
    // when he pulls, or the older notices would stay out of reach.
    Server->Answer("mail.get.batch", {.errorCode = "mail_error_collected"});
    WaitUntil([] { return Sees("Notice 45"); });
    ScrollTo("Pull for more");
    Drag(Part(0.5f, 0.3f), {0, 300});
    Press("OK");  // of the refusal
    ScrollTo("Notice 03");
    EXPECT_EQ(Held(CHANNELID_SYSTEM), 46u);
    // The last page starts at 40, behind the 20 mails of the login and the 20 of the page before,
    // and brings the remaining 6.
    EXPECT_EQ(Sent("mail.get.batch").GetInt("begin"), 40);
    Look("mail-list-end");

    // One slides away, one is kept.
    const Sight row;
    const Vector2 at = row.Labels("Notice 03").front()->shown.Center();
    // The way is measured from the first touch and not from the last position, so moveTo(-60)
    // after moveTo(-30) ends at 60, not 90. The frames around the move let the list handle it by
    // itself and lay out the row before its place is read.
    const auto moveTo = [at](float way) {
        Frame();
        Input::FingerMove(at + Vector2{way, 0});
        Frame();
    };
    const auto place = [] { return Sight().Labels("Notice 03").front()->whole.Center().x; };
    Input::FingerDown(at);
    moveTo(-30);
    moveTo(-60);
    Input::FingerUp(at - Vector2{60, 0});
    Run(0.1);
    // The row was let go at -60 and is caught again after 0.1, in the middle of its movement. From
    // here its place must be where it was caught plus the way of the finger, -20 and then +20. A
    // jump to either end position would miss that by more than the allowed 2.
    Input::FingerDown(at);  // while it still moves
    Frame();
    const float caught = place();
    for (const float way : {-20.0f, 20.0f}) {
        moveTo(way);
        EXPECT_NEAR(place(), caught + way, 2) << "it follows the finger";
    }
    moveTo(-200);
    Input::FingerUp(at - Vector2{200, 0});
    Run(0.6);
    Look("mail-list-slid");
    // Choosing the button by the text of its row matters, as other rows can have a delete button
    // as well. One mail less is held and counted: 46 becomes 45.
    Tap("mNodeDelete", "Notice 03");
    Run(1);
    EXPECT_EQ(Held(CHANNELID_SYSTEM), 45u);
    EXPECT_EQ(Total(CHANNELID_SYSTEM), 45);
    Press("Notice 02");
    // A kept mail is spared when all are deleted. That is why the question below speaks of 44
    // mails although 45 are held, and why one is left at the end.
    Press("Keep");
    EXPECT_TRUE(Sees("This mail is kept."));
    PressBack();

    Tap("MORE");
    Press("Select all");
    Look("mail-list-edited");
    Drag(Part(0.5f, 0.7f), {0, -300});
    EXPECT_TRUE(Sees("Claim")) << "scrolling opens no mail";
    Press("Claim");
    Run(1);
    // Just one of these mails carried a reward. The count still falls to 0, so claiming also marks
    // as read the chosen mails that have nothing to give.
    EXPECT_EQ(Unread(CHANNELID_SYSTEM), 0);
    Press("Delete");
    EXPECT_TRUE(Sees("Delete 44 mails?"));
    Press("OK");
    Run(1);
    EXPECT_EQ(Held(CHANNELID_SYSTEM), 1u);

    // Both numbers now come from the server, which must have deleted the same 44 mails and spared
    // the kept one.
    Relogin();
    EXPECT_EQ(Held(CHANNELID_SYSTEM), 1u);
    EXPECT_EQ(Total(CHANNELID_SYSTEM), 1);
}

// A chest's mail has a channel of its own, apart from the reports of the war. It must be there and
// unread after a login, not only when a push brings it.
TEST_F(MailTest, ChestsOfTheNationalWarWaitForHim) {
    DevMails::Deliver(Player(), MAIL_NATION_WAR_BOX, {{"ra", AsRecords({{EnumRewardType::R_WOOD, 500}})}});
    Relogin();
    EXPECT_EQ(Held(CHANNELID_NATION_WAR_BOX), 1u);
    EXPECT_EQ(Unread(CHANNELID_NATION_WAR_BOX), 1);
}

// Its mails can't be read, and it counts more of them than it sends.
TEST_F(MailTest, AServerThatMiscountsIsntAskedForEver) {
    // One real mail, so that the list has something to show while its further pages turn out
    // empty.
    Deliver("News");
    Server->Handle("mail.read", [](DevPlayer&, const SFSObject&) { return DevValue{{"result", DevValue::List()}}; });
    Server->Handle("mail.get.batch", [](DevPlayer&, const SFSObject&) {
        return DevValue{{"mails", DevValue::List()}, {"mailCount", {{"sysT", 30}}}};
    });
    Run(0.5);
    // With 30 counted and fewer held, the list has reason to ask for more, and the empty page
    // changes neither number. An empty page must therefore end the asking by itself. Otherwise
    // requests would go on for the 3 that the test waits, and more than one would be found.
    Mails().DataProvider.MailCount.SetTotalCount(CHANNELID_SYSTEM, 30);
    Mails().ShowMailListView(CHANNELID_SYSTEM);
    Run(3);
    EXPECT_EQ(AllSent("mail.get.batch").size(), 1u);
    EXPECT_TRUE(Sees("News"));
}

// Two kinds of refusal: first the client's own, for a mail that needs a newer game, then the
// server's, for a batch to claim and a batch to delete.
TEST_F(MailTest, ARefusalLosesNothing) {
    Deliver("Without a gift", {{"version", "99.0.0"}});  // which stops nothing
    const std::string later =
        Deliver("For later", {{"version", "99.0.0"}, {"ra", AsRecords({DevReward::Goods(gift, 1)})}})["uid"].Text();
    Run(0.5);
    // The mail has a reward and asks for version 99.0.0, so the client refuses by itself. No
    // command may leave, which the empty list of sent ones shows.
    Mails().DataController.SendMailBatchRewardCommand({later});
    EXPECT_TRUE(Sees("Update the game to claim this reward."));
    EXPECT_TRUE(AllSent("mail.reward.batch").empty());
    // Taken out of the client's mailbox only, so that "Select all" doesn't include it and the
    // claim below gets as far as the server's refusal.
    Mails().DataProvider.RemoveMail(Mails().DataProvider.GetMailByUid(later));

    Press("More");
    Press("Mail");
    Press("System");
    const size_t held = Held(CHANNELID_SYSTEM);
    Tap("MORE");
    Press("Select all");
    const int32_t unread = Unread();
    for (const char* command : {"mail.reward.batch", "mail.delete.batch"})
        Server->Answer(command, {.errorCode = "mail_error_collected"});
    Press("Claim");
    Press("OK");  // of the refusal
    // Two presses of "OK" follow: the first confirms the deletion, the second closes the message
    // about the refusal.
    Press("Delete");
    Press("OK");
    Press("OK");
    // Whatever the client changed ahead of the answers must be back: the mails are still there,
    // and none has become read.
    EXPECT_EQ(Unread(), unread);
    EXPECT_EQ(Held(CHANNELID_SYSTEM), held);
}

// A mail delivered while the line is down has no push that could reach the client. It has to come
// with the data read after the reconnection, which MailSystem::RenewMails takes in. The check in
// between makes sure that the mail wasn't there already.
TEST_F(MailTest, WhatComesWithoutALineIsThereOnceItIsBack) {
    Server->Drop("unknown");
    Run(1);
    const std::string uid = Deliver("Notice")["uid"].Text();
    EXPECT_FALSE(Mails().DataProvider.GetMailByUid(uid));
    Run(5);
    EXPECT_TRUE(Mails().DataProvider.GetMailByUid(uid));
}

// The same deletion fails in two ways. In the first round the server carries it out, but the line
// breaks instead of an answer. In the second the line is already down when the command is sent.
// The server's list after the reconnection decides: gone in the first case, back in the second.
TEST_F(MailTest, WhatHeDeletedAsTheLineBrokeIsGoneIfTheServerHeardOfIt) {
    for (const bool isHeard : {true, false}) {
        SCOPED_TRACE(isHeard);
        const std::string uid = Deliver("Notice")["uid"].Text();
        WaitUntil([&] { return bool(Mails().DataProvider.GetMailByUid(uid)); });
        const int32_t unread = Unread(), total = Total(CHANNELID_SYSTEM);
        if (isHeard)
            Server->Answer("mail.delete", {.drop = "unknown"});
        else
            Server->Drop("unknown");
        Run(0.1);
        Mails().DataController.SendMailDeleteCommand(uid);
        Run(6);
        EXPECT_EQ(!Mails().DataProvider.GetMailByUid(uid), isHeard);
        // The bool counts as 1 or 0, so one line covers both rounds: one less if the server heard
        // of it, no change if not.
        EXPECT_EQ(Unread(), unread - isHeard);
        EXPECT_EQ(Total(CHANNELID_SYSTEM), total - isHeard);
    }
}

// The first deletion is answered late, the others never.
TEST_F(MailTest, AllThatHeDeletedOnABadLineIsGoneOnceItIsBack) {
    std::vector<std::string> uids;
    // The answers are used in turn, one for each deletion. With times at 0 the server still
    // deletes the mail but says nothing. The answer to the first must not make the client forget
    // the two that are pending, or they would stay in its list after the line is back.
    for (const DevAnswer& answer : {DevAnswer{.delay = 1}, DevAnswer{.times = 0}, DevAnswer{.times = 0}}) {
        uids.push_back(Deliver("Notice")["uid"].Text());
        Server->Answer("mail.delete", answer);
    }
    Run(0.5);
    for (const std::string& uid : uids) Mails().DataController.SendMailDeleteCommand(uid);
    Run(2);
    Server->Drop("unknown");
    Run(6);
    for (const std::string& uid : uids) EXPECT_FALSE(Mails().DataProvider.GetMailByUid(uid)) << uid;
}

// Mails of a login arrive between a deletion and its answer. The two types are here because they
// are deleted by different commands, one taking the uid and the other the mail itself.
TEST_F(MailTest, AMailThatALoginReadsAnewWhileHeDeletesItIsGoneAllTheSame) {
    for (const EnumMailType type : {MAIL_SYSTEM, MAIL_RESOURCE}) {
        SCOPED_TRACE(static_cast<int32_t>(type));
        const DevValue data = DevMails::Deliver(Player(), type, {});
        WaitUntil([&] { return bool(Mails().DataProvider.GetMailByUid(data["uid"].Text())); });
        // The reference keeps the mail alive after it has left the mailbox, so its channel can
        // still be asked for in the last check.
        const Ref<MailInfoModel> mail = Mails().DataProvider.GetMailByUid(data["uid"].Text());
        const size_t held = Held(mail->ChannelId);
        if (type == MAIL_RESOURCE)
            Mails().DataController.SendMailDialogDeleteCommand(mail);
        else
            Mails().DataController.SendMailDeleteCommand(mail->Uid);
        // These data still contain the mail, like a list made before the server handled the
        // deletion. It is therefore held right after this call, and the answer must remove the
        // mail that was read anew, not just the object that the deletion began with.
        Mails().RenewMails(DevValue{{"mails", DevValue::List({data})}}.ToObject());
        EXPECT_EQ(Held(mail->ChannelId), held);
        Run(1);
        EXPECT_EQ(Held(mail->ChannelId), held - 1);
    }
}

TEST_F(MailTest, NoticesHavePicturesLinksAndTranslations) {
    Mails().ShowMailListView(CHANNELID_STUDIO);
    Press("News from the market");
    Run(1);
    Look("mail-notice");
    std::string opened;
    // Stands in for the device's browser, so that the address can be compared. Returning true
    // reports that it was opened.
    Device::Facts().openAddress = [&](const std::string& address) {
        opened = address;
        return true;
    };
    TapLink(1);
    EXPECT_EQ(opened, "https://example.com/rules");
    // The translation is written into the server's record of this mail, since pressing "Translate"
    // gets it from there.
    Player().Kept["mails"].Get("title", "mail_news_title")["translation"] = "Liebe Kommandanten";
    Press("Translate");
    EXPECT_TRUE(Sees("Liebe Kommandanten"));
    Look("mail-translated");
}

TEST_F(MailTest, AMailCanAskToRestart) {
    Deliver("A new season", {{"reply", EnumReplyType::RestartGame}});
    Run(0.5);
    Mails().ShowMailReadView(Mails().DataProvider.GetSpecMailByChannelID(CHANNELID_SYSTEM));
    // A weak reference, as a strong one would itself keep the old system alive and spoil the check
    // after the restart.
    const Weak<MailSystem> before = &Mails();
    Press("Restart");
    ComeHome();
    EXPECT_FALSE(before.Lock()) << "all systems are made anew";
}

TEST_F(MailTest, APlaceInAMailLeadsToTheMap) {
    Mails().ShowMailListView(CHANNELID_ALLIANCE);
    Press("Meeting tonight");
    Run(1);
    TapLink(0);
    Arrive(SceneType::BigMap);
    Look("mail-place");
    EXPECT_TRUE(Sees("X:600 Y:590"));
}

// A place in a text has only two coordinates, and the kingdom comes from the mail's serverId. The
// test first waits until the list of servers knows number 3, so that the result doesn't depend on
// how fast that list loads.
TEST_F(MailTest, APlaceIsInTheKingdomThatTheMailComesFrom) {
    WaitUntil([] { return Systems().WorldMap()->ServerListController().CheckServerIdValid(3); });
    Deliver("Found", {{"contents", "They are at [600:590] now."}, {"serverId", 3}});
    Run(0.5);
    Mails().ShowMailReadView(Mails().DataProvider.GetSpecMailByChannelID(CHANNELID_SYSTEM));
    Run(1);
    TapLink(0);
    Arrive(SceneType::BigMap);
    EXPECT_EQ(Systems().WorldMap()->NavigateController().CurrentLookAtBattleFieldId, 3);
}

TEST_F(MailTest, AnInvitationLeadsIntoTheAlliance) {
    Mails().ShowMailListView(CHANNELID_ALLIANCE);
    Press("OAK invites you");
    Run(1);
    Look("mail-invitation");
    Press("Join");
    Run(2);
    EXPECT_TRUE(Me().IsInAlliance());
    EXPECT_FALSE(SeesNode("mBottomMenu"));
    // One press, one command: accepting must not be sent again while the first answer is on its
    // way.
    EXPECT_EQ(AllSent("al.acceptinvite").size(), 1u);
}

// He joins without touching the mail, so the mail itself has recorded no answer. It must still
// offer no button to join, since he is in an alliance now.
TEST_F(MailTest, WhoeverJoinsByAnotherWayHasAnsweredTheInvitation) {
    JoinAlliance();
    Press("OK");
    Mails().ShowMailListView(CHANNELID_ALLIANCE);
    Press("OAK invites you");
    Run(1);
    Look("mail-invitation-answered");
    EXPECT_FALSE(SeesNode("mBtnJoin"));
}

TEST_F(MailTest, AGiftGoesToAnotherPlayer) {
    constexpr int32_t letter = 200010;
    // The goods are given on the server, and the login brings them into the client's bag. The 77
    // letters are then found in the bag by their number.
    Player().Give({DevReward::Goods(letter, 77), DevReward::Goods(gift, 5)});
    Relogin();
    const int32_t letters = Bag().GetItemCount(letter), gifts = Bag().GetItemCount(gift);
    Press("More");
    Press("Bag");
    ScrollTo(std::to_string(letters));
    Tap("itempresenter", std::to_string(letters));
    Press("Use");
    Press("OK");
    Press("Choose");
    Press("Search");
    Type("bru");
    Tap("mBtnSearch");
    Press("Bruno");
    Look("mail-choose-player");
    Press("OK");
    ChooseGift("mail-choose-gift");
    ChooseGift("mail-choose-another-gift");  // he may change his mind
    Look("mail-write");
    Press("Send");
    Press("OK");
    Run(1);
    EXPECT_TRUE(Sees("Your gift was sent."));
    // One letter pays for sending and one gift leaves the bag. Choosing a gift twice replaces the
    // first choice, so it doesn't cost a second one.
    EXPECT_EQ(Bag().GetItemCount(letter), letters - 1);
    EXPECT_EQ(Bag().GetItemCount(gift), gifts - 1);
    EXPECT_EQ((*std::prev(Server->Player("200003").Kept["mails"].end()))["title"].Text(), "mail_gift_title");
}

// One alliance letter pays for all recipients, while each of them gets a gift: with three members
// chosen, the letters go from 1 to 0 and the gifts fall by 3.
TEST_F(MailTest, MembersGetGiftsAndMoveCloser) {
    constexpr int32_t letter = 200014;
    Player().Give({DevReward::Goods(letter, 1), DevReward::Goods(gift, 5)});
    JoinAlliance();
    Relogin();
    const int32_t gifts = Bag().GetItemCount(gift);
    Mails().ShowMailWriteView(letter, "", "");
    Press("Choose");
    for (const char* name : {"Carla", "Mira", "Ada"}) Press(name);
    Press("OK");
    ChooseGift("mail-choose-gifts");
    Look("mail-write-to-many");
    EXPECT_TRUE(Sees("Alliance gift letters left: 1"));
    Press("Send");
    Press("OK");
    Run(1);
    EXPECT_EQ(Bag().GetItemCount(letter), 0);
    EXPECT_EQ(Bag().GetItemCount(gift), gifts - 3);

    Mails().ShowMailListView(CHANNELID_ALLIANCE);
    Press("An invitation to move closer");
    Press("Move there");
    Arrive(SceneType::BigMap);
}

// The item that pays and the item that is given may be the same. Each then takes one from the same
// pile, so 2 letters are gone. In the second call a speed-up is named as payment, and the letters
// in the server's record must stay as they were.
TEST_F(MailTest, LettersCanBeGifts) {
    constexpr int32_t letter = 200014;
    Player().Give({DevReward::Goods(letter, 5)});
    Relogin();
    const int32_t letters = Bag().GetItemCount(letter);
    Mails().DataController.SendMailGiftSendCommand("Carla", letter, letter, "For you", "200004", 0, nullptr);
    Run(1);
    EXPECT_EQ(Bag().GetItemCount(letter), letters - 2);
    constexpr int32_t speedUp = 200201;
    Player().Give({DevReward::Goods(speedUp, 1)});
    Mails().DataController.SendMailGiftSendCommand("Carla", speedUp, letter, "For you", "200004", 0, nullptr);
    Run(1);
    EXPECT_EQ(Player().Count(EnumRewardType::R_GOODS, letter), letters - 2) << "only a letter pays for a gift";
}

// A single name is shown whole, even with 26 characters. Several get their number in front and are
// joined by semicolons. "Alpha;Bravo;Charlie" has 19 characters and fits, while the 26 of the last
// case are cut to 17 and three dots.
TEST_F(MailTest, NamesOfManyAreCut) {
    const auto namesOf = [](std::initializer_list<const char*> names) {
        RefList<Chat::PlayerChooseListViewCellModel> players;
        for (const char* name : names) players.emplace_back(Make<Chat::PlayerChooseListViewCellModel>())->Name = name;
        return MailWriteView::NamesOf(players);
    };
    EXPECT_EQ(namesOf({"Maximilian the Magnificent"}), "Maximilian the Magnificent");
    EXPECT_EQ(namesOf({"Alpha", "Bravo", "Charlie"}), "(3)Alpha;Bravo;Charlie");
    EXPECT_EQ(namesOf({"Maximilian", "Bartholomew", "Zoe"}), "(3)Maximilian;Bartho...");
}

TEST_F(MailTest, PushesFindTheirChannel) {
    const int32_t total = Total(CHANNELID_SYSTEM);
    Deliver("News");
    Run(0.5);
    EXPECT_EQ(Total(CHANNELID_SYSTEM), total + 1);
    const std::string uid = Mails().DataProvider.GetSpecMailByChannelID(CHANNELID_SYSTEM)->Uid;
    // The box holds 200 mails, and these 200 are all newer than "News", so that one has to go. A
    // mail with an unclaimed reward is spared and comes on top, which makes 201.
    for (int32_t i = 0; i < 200; ++i) Deliver("More news");  // a full box loses its oldest
    Run(0.5);
    EXPECT_FALSE(Mails().DataProvider.GetMailByUid(uid));
    EXPECT_EQ(Total(CHANNELID_SYSTEM), 201) << "with the one whose rewards wait";
}

// The contents are a key and its values, separated by bars. The values are shown as their text
// needs them: 86400000 as the time one day after the start of 1970, but 1 as a plain number, and
// level 3 as "Lv.III" where 9 stays "9". Values that the text has no place for are left out. In
// names of players an invisible character follows each "<", so that "<i>" is shown and doesn't
// become a tag.
TEST_F(MailTest, ContentsFollowTheirKeys) {
    const auto contents = [](const DevValue& mail) {
        return MailDataProvider::GenMailInfoModel(mail.With({{"itemIdFlag", 1}}).ToObject(), true)->Contents;
    };
    struct Case {
        const char *contents, *shown;
    };
    for (const Case& each : std::initializer_list<Case>{
             {"105719|86400000", "Your shield ends on 1970-01-02 00:00."},
             {"164468|3", "Your fortress is now Lv.III."},
             {"164468|9", "Your fortress is now 9."},
             {"161880|2457604|1", "Your alliance has taken"},
             {"115336||Bob|2457604|mail_attacked_title|7", "Fortress 7 is under attack by Bob"},
             {"115336||Ada<i>|2457604|mail_attacked_title|7", "Fortress 7 is under attack by Ada<\u2060i>"},
             {"138086|Ada<i>|Bob|5|3", "[color=ffA22200]Ada<\u2060i>[/color] has challenged "},
             {"mail_sold_desc|0|0|2|Ada<i>|5", "You have sold 2 x  to Ada<\u2060i> for "},
             {"165596|86400000|200201|Bob|20|5", "On 1970-01-02 00:00 Bob bought your "},
             {"165414|105719|Bob|x", ""},
             {"105719|1|2|3|4|5|6|7", "Your shield ends on 1."},
         })
        EXPECT_TRUE(contents({{"type", MAIL_ACTIVITY}, {"contents", each.contents}}).starts_with(each.shown))
            << each.contents << ": " << contents({{"type", MAIL_ACTIVITY}, {"contents", each.contents}});

    // Contents of this type needn't be a key. Plain text stays as it is, and an object whose
    // "contents" is a number instead of a text gives nothing.
    const auto plain = [](const char* text) {
        return MailDataProvider::GenMailInfoModel(DevValue{{"type", MAIL_SERVICE}, {"contents", text}}.ToObject(), true)
            ->Contents;
    };
    EXPECT_EQ(plain("its contents are lost"), "its contents are lost");
    EXPECT_EQ(plain(R"({"contents": 1})"), "");
}

// The two types named in the title take the sender from fromName. A mail to the whole alliance
// takes oldName, so the same data give "Ada" twice and then "Bea".
TEST_F(MailTest, SuppliesAndApplicationsNameTheirSenderAsHeIsCalledNow) {
    for (const auto& [type, sender] :
         {std::pair{MAIL_RESOURCE_HELP, "Ada"}, {MAIL_ALLIANCE_APPLY, "Ada"}, {MAIL_Alliance_ALL, "Bea"}}) {
        const DevValue mail{{"type", type}, {"fromName", "Ada"}, {"oldName", "Bea"}};
        EXPECT_EQ(MailDataProvider::GenMailInfoModel(mail.ToObject(), true)->FromName, sender) << EnumText(type);
    }
}

// Addresses keep the order of the text, because a tapped link is found by its index. Brackets make
// a place only around two numbers, so "[Note: hi]" is passed over and "[12:34]" is found behind
// it. Mails written by players get no web links at all.
TEST_F(MailTest, LinksLeadWhereTheyWereTapped) {
    const auto mail = Make<MailInfoModel>();
    const auto links = [&](EnumMailType type, const char* contents) {
        mail->Type = type;
        mail->Contents = contents;
        return LinkContents(*mail);
    };
    EXPECT_EQ(links(MAIL_SERVICE, R"(<a href="http://a">x</a> <a href="http://b">y</a>)").Urls,
              (std::vector<std::string>{"http://a", "http://b"}));
    EXPECT_EQ(links(MAIL_SERVICE, "[Note: hi] go to [12:34]").Place, (RapidVector2Int{12, 34}));
    EXPECT_FALSE(links(MAIL_SERVICE, "[Note: hi]").Place);
    for (EnumMailType type : {MAIL_Alliance_ALL, MAIL_ALLIANCE_APPLY})
        EXPECT_TRUE(links(type, R"(<a href="http://a">x</a>)").Urls.empty()) << "a player wrote it";
}

TEST_F(MailTest, Gallery) {
    DevMails::Deliver(Player(), MAIL_SYSUPDATE, {{"title", "mail_update_title"}, {"version", "9.0.0"}});
    Run(0.5);
    // Gives back a function that looks for the mail only when the gallery opens that picture. It
    // shows the first mail of the type in these three channels. If there is none it opens nothing,
    // and the text expected for the picture will be missing.
    const auto read = [](EnumMailType type) {
        return [type] {
            for (const auto channel : {CHANNELID_ALLIANCE, CHANNELID_SYSTEM, CHANNELID_STUDIO})
                for (const Ref<MailInfoModel>& mail : Mails().DataProvider.GetMailsByChannelID(channel))
                    if (mail->Type == type) return Mails().ShowMailReadView(mail);
        };
    };
    Gallery({
        {"mail-gathering", read(MAIL_ALLIANCE_APPLY), "Guests are welcome"},
        {"mail-teleport", read(MAIL_ALLIANCE_INVITE_TELEPORT), "(OAK)Oak Wardens"},
        {"mail-kicked", read(MAIL_ALLIANCE_KICKOUT), "Iron Legion"},
        {"mail-update", read(MAIL_SYSUPDATE), "Version 9.0.0"},
        {"mail-empty", [] { Mails().ShowMailListView(CHANNELID_BIG_SMASH); }, "Nothing has come in yet."},
    });
}

}  // namespace

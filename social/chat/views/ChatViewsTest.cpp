// The chat as a player uses it.

#include "alliance/core/AllianceSystem.h"
#include "devserver/DevLine.h"
#include "devserver/PlayTest.h"
#include "devserver/features/social/ReportHandlers.h"
#include "engine/device/Device.h"
#include "login/session/SessionSystem.h"
#include "scene/core/SceneTypes.h"
#include "social/chat/ChatShareCacheController.h"
#include "social/chat/ChatStickyController.h"
#include "social/chat/ChatSystem.h"
#include "social/chat/ChatTestController.h"
#include "social/chat/line/ChatNetManager.h"
#include "social/chat/messages/ChatDbProxy.h"
#include "social/chat/messages/ChatMsgHelper.h"
#include "social/chat/views/ChatPageFragment.h"
#include "social/chat/views/PlayerChooseListView.h"
#include "ui/core/UIManager.h"
#include "ui/richtext/AsTyped.h"

namespace {

using namespace Chat;

// Drives the chat by taps, typed text and drags, and lets the development server push messages or
// answer. The checks look at what can be seen, at what was sent to the server and at the chat's
// own lists. Run lets time pass, so a step that waits for an answer needs one before its check.
// The helpers below hide how a message is found, opened and sent.
class ChatViewsTest : public PlayTest {
protected:
    static ChatSystem& System() { return *Systems().Chat(); }
    static Ref<ChatContext> World() { return System().Channel.GetWorldChannelContext(); }
    // Hides the method of the same name in PlayTest, so the tests here get this version. Alert
    // windows that come up after joining would lie over the chat and catch the next taps, so they
    // are closed first.
    void JoinAlliance() {
        PlayTest::JoinAlliance();
        Run(1);
        UIManager::AlertViewManager().CloseAllView();  // he is welcome
    }
    // Messages have a list of their own kind.
    static void DragTo(const std::string& text) {
        // Stops as soon as the text is in view, and doesn't drag when it already is. After twelve
        // drags it gives up without failing; the tap or check that follows then reports the
        // missing text.
        for (int page = 0; page < 12 && !Sees(text); ++page) Drag(Part(0.5f, 0.5f), {0, -400});
    }
    // The window builds its content one frame after a tab is chosen, so a little time must pass
    // before a test can look at the page.
    static void Open(EnumChatTab tab) {
        System().ShowChatView(tab);
        Run(0.2);
    }
    // The line break at the end sends the text. A test that needs an unsent draft calls Type
    // without it.
    static void Write(const std::string& text) { Type(text + "\n", "mInputField"); }
    // A part of the message is enough, such as "Meet at" for "Meet at K:1,594:600". The tap goes
    // to the touch node that belongs to the text, as that opens the menu.
    static void TapMessage(const std::string& text) {
        DragTo(text);
        Tap("mMsgTouchNode", text);
    }
};

// The back key throws the draft away and ends the input. The second text must come out as "Hello"
// and not "HiHello", which shows that the field was empty and took input again.
TEST_F(ChatViewsTest, TheFieldTakesLettersAgainAfterTheBackKey) {
    Tap("mChatNode/mClickArea");
    Type("Hi", "mInputField");
    PressBack();
    EXPECT_FALSE(Sees("Hi"));
    Type("Hello", "mInputField");
    EXPECT_EQ(TextOf("mInputField"), "Hello");
}

TEST_F(ChatViewsTest, MessagesAreWrittenAndAnswered) {
    Tap("mChatNode/mClickArea");
    EXPECT_TRUE(Sees("Me too."));
    Look("chat-world");
    Write("Crates near K:1,594:594 😀");
    EXPECT_TRUE(Sees("Crates near"));
    Look("chat-sent");
    Run(4);
    EXPECT_TRUE(Sees("Hello!"));

    DevLine::Current().Lateness = 0;  // else two seconds have passed
    Write("one more");
    // Refused for its pace, so it stays in the field. The later Write replaces it: the message
    // that is finally sent reads "refused" and has nothing of "too fast" in it.
    Write("too fast");
    EXPECT_TRUE(Sees("You are writing too fast"));
    EXPECT_EQ(TextOf("mInputField"), "too fast") << "what is refused stays";
    Run(4);
    // The ban ends 90000 after the server's present time, far beyond the few seconds this test
    // runs, so it is lifted by hand before sending again. The waits around it keep the limit on
    // fast writing from being the reason for the refusal.
    Player().Kept["banTime"] = Server->Now() + 90000;
    Run(3);
    Write("refused");
    Run(1);
    Player().Kept["banTime"] = 0;
    Look("chat-refused");
    Tap("mReSendBtn");
    Run(1);
    // Sending again must turn the failed message itself into a sent one. It is still the last in
    // the list, with its text unchanged.
    EXPECT_EQ(World()->MsgList().back()->SendState, IM_SEND_SUCCESS);
    EXPECT_EQ(World()->MsgList().back()->Msg, "refused");
}

TEST_F(ChatViewsTest, TextsOfAllKindsFitTheirBubbles) {
    Open(EnumChatTab::World);
    // Each text strains the bubble in another way: a word of 500 letters with no place to break, a
    // single letter, emoji alone, a script that runs from right to left, and markup typed by a
    // player.
    const std::string texts[] = {std::string(500, 'w'), "a", "😀😂👍", "مرحبا بالجميع في المملكة",
                                 "[color=ff0000]<b>no tags"};
    // Pushed messages must continue the kingdom's numbering to count as new. If the last one is
    // 40, the two senders' five texts each get 41 to 50.
    int32_t number = Server->Kingdom(1)["chats"]["k1"]["last"].Int();
    for (const char* sender : {"200004", "100001"})
        for (const std::string& text : texts) {
            Server->Push("push.chat", {{"type", 0},
                                       {"senderUid", sender},
                                       {"senderName", sender},
                                       {"asn", "OAK"},
                                       {"msg", text},
                                       {"seqId", ++number},
                                       {"sendLocalTime", std::to_string(number)},
                                       {"time", Server->Now()}});
            Run(0.5);
            // The last two digits name the picture, so message 141 gives "chat-text-41". Ten
            // numbers in a row can't collide.
            Look(Format("chat-text-{0}", number % 100));
            if (text.starts_with("[color")) EXPECT_TRUE(Sees("<")) << "what players type is no markup";
        }
}

TEST_F(ChatViewsTest, PullingShowsOlderMessagesAndHisPlaceStays) {
    Relogin();
    Open(EnumChatTab::World);
    Run(1);
    // Holds the item itself and not just its text, so that the comparison below shows whether
    // something older has been put before it.
    const Ref<IMMsgItem> oldest = World()->MsgList().front();
    DragTo(oldest->Msg);
    // At the top of the list the same drag that scrolled there asks for older messages. The loop
    // ends once the front of the list has changed, or after four pulls.
    for (int pull = 0; pull < 4 && World()->MsgList().front() == oldest; ++pull) Drag(Part(0.5f, 0.5f), {0, -400});
    Run(1);
    EXPECT_NE(World()->MsgList().front(), oldest);
    // Older messages are inserted above the one he was reading. It must still be in view, so the
    // list may not jump to its new beginning.
    EXPECT_TRUE(Sees(oldest->Msg));
    Look("chat-pulled");
}

TEST_F(ChatViewsTest, AMessagesMenuTranslatesCopiesReportsAndBlocks) {
    Open(EnumChatTab::World);
    TapMessage("Keep going!");  // by Ada
    Press("Block");
    Look("chat-block");
    Press("Cancel");
    // The message shows its translation at first, so it is found by the English text. After "Show
    // the original" only the German text finds it, and after "Translate" the English one again.
    TapMessage("Who else plays");  // it came translated
    Press("Show the original");
    Run(0.5);
    TapMessage("Wer spielt hier noch aus Deutschland?");
    Look("chat-menu");
    Press("Translate");
    Run(1);
    EXPECT_TRUE(Sees("Who else plays from Germany here?"));
    TapMessage("Who else plays");
    Press("Copy");
    // Copying takes the text as it is shown at that moment, here the translation and not the
    // German original.
    EXPECT_EQ(Device::Clipboard(), "Who else plays from Germany here?");
    TapMessage("Who else plays");
    Press("Report message");
    Press("OK");
    // The report names the author of the message, the same uid that is blocked further down.
    EXPECT_EQ(Sent("report.chat.news").GetUtfString("be_uid"), "200007");
    TapMessage("Who else plays");
    Press("Block");
    Press("OK");
    Run(1);
    EXPECT_TRUE(System().UserManager.IsInRestrictList("200007"));
}

TEST_F(ChatViewsTest, APlaceInAMessageIsVisited) {
    // Sent straight through the channel, before any window is open. The menu offers "Go" because
    // the text contains a place, and pressing it must lead to the map.
    World()->SendMessage("Meet at K:1,594:600");
    Run(1);
    Open(EnumChatTab::World);
    TapMessage("Meet at");
    Press("Go");
    Arrive(SceneType::BigMap);
}

TEST_F(ChatViewsTest, HornsAnnounce) {
    Open(EnumChatTab::World);
    Tap("mTogCheckHorn");
    // Read before the first attempt. A difference of exactly 100 at the end shows that the
    // cancelled question cost nothing and the confirmed one was paid once.
    const int64_t gold = Player().Gold();
    Write("To all!");
    Look("chat-horn");
    PressBack();
    EXPECT_FALSE(Sees("whole kingdom"));
    EXPECT_EQ(TextOf("mInputField"), "To all!") << "the back key answers the question";
    Tap("mBtnSend");
    Press("OK");
    Run(1);
    EXPECT_EQ(Player().Gold(), gold - 100);
    EXPECT_TRUE(Sees("To all!"));
    // The horn's switch isn't touched again. That no question comes up shows that it went off by
    // itself after one announcement.
    Write("Just a line");
    EXPECT_FALSE(Sees("whole kingdom")) << "the next one is no announcement";
}

TEST_F(ChatViewsTest, TheAlliancesTabFollowsTheAlliance) {
    Open(EnumChatTab::Alliance);
    EXPECT_TRUE(Sees("Find an alliance"));
    Look("chat-no-alliance");
    JoinAlliance();
    // The tab was open all the time, so it has to notice the new membership without being opened
    // again.
    EXPECT_FALSE(Sees("Find an alliance"));
    Press("Greet");
    Look("chat-sign");
    Tap("mBtnEdit", "Ready to fight with you!");
    Type("Ready when you are!");
    // The same button begins and ends the editing, but now it has to be found by the new text. The
    // tap on the cell after it sends the greeting.
    Tap("mBtnEdit", "Ready when you are!");
    Tap("chatsigncell", "Ready when you are!");
    Run(1);
    EXPECT_TRUE(Sees("Ready when you are!"));
    EXPECT_FALSE(Sees("Greet")) << "once a day";

    // The least a pinned request needs: a sender, a text and a reaction to the click. It dismisses
    // itself by passing its own pointer, so pressing its text must make it disappear.
    class Asks : public IStickyMessage {
        std::string Uid() const override { return "200004"; }
        std::string Name() const override { return "Carla"; }
        std::string Message() const override { return "Help me at the relic"; }
        int64_t RequestTimestamp() const override { return 1; }
        std::string Pic() const override { return ""; }
        int32_t PicVer() const override { return 0; }
        void OnClick() override { Systems().Chat()->Sticky.DismissAllianceStickyMessage(this); }
    };
    System().Sticky.PostAllianceStickyMessage(Make<Asks>());
    Look("chat-alliance");
    Press("Help me at the relic");
    EXPECT_FALSE(Sees("Help me at the relic"));

    // Type 2 goes to the alliance's chat, where type 0 goes to the kingdom's. The push has no text
    // of its own: the sentence looked for below is made from reportLang with Bruno's name put in,
    // and reportUid is what opening the report asks the server for.
    Server->Push("push.chat", {{"type", 2},
                               {"post", static_cast<int32_t>(POST_TYPE_BATTLE_SHARE)},
                               {"senderUid", "200004"},
                               {"senderName", "Carla"},
                               {"reportLang", "115277"},
                               {"reportDef", "Bruno"},
                               {"reportUid", "r1"},
                               {"seqId", 999},
                               {"time", Server->Now()}});
    Run(0.5);
    TapMessage("I attacked Bruno and won!");
    Press("Open the report");
    EXPECT_EQ(Sent("mail.read").GetUtfString("uid"), "r1");

    // The answer is held back for 5. After 1 the page may not yet claim that nobody has written;
    // the further 4 let the answer arrive before anything is written there.
    Server->Answer("al.commentview", {.delay = 5});
    System().ShowChatPage(System().Channel.GetAllianceCommentContext("a1"));
    Run(1);
    EXPECT_FALSE(Sees("Nobody has written here yet")) << "it isn't known yet";
    Look("chat-board-loads");
    Run(4);
    Write("Good to be here");
    Run(1);
    // The board is a page like the others, but what is written on it is sent as a comment on the
    // alliance and not as a chat message.
    EXPECT_EQ(Sent("al.comment").GetUtfString("comment"), "Good to be here");
    Look("chat-board");
}

TEST_F(ChatViewsTest, WhoHasLeftHisAllianceSeesTheKingdomsMessagesOnTheMainScreen) {
    JoinAlliance();
    Open(EnumChatTab::Alliance);
    PressBack();
    // "Me too." stands in the kingdom's chat. It must be absent here, while the main screen
    // follows the alliance, or the last check would prove nothing.
    EXPECT_FALSE(Sees("Me too."));
    Systems().Alliance()->AllianceMgr.LeaveAlliance();
    Run(1.5);
    CloseWindows();
    Open(EnumChatTab::GroupChat);
    PressBack();
    EXPECT_TRUE(Sees("Me too."));
}

TEST_F(ChatViewsTest, ABattleReportIsSharedAndOpened) {
    JoinAlliance();
    DevPlayer &own = Player(), &bruno = Server->Player("200003");
    DevReports::Battle battle;
    battle.March = {{"uuid", "m1"}, {"dp", bruno["world"]["point"]}, {"tType", EnumTileType::City}};
    battle.Attackers = {&own, {{&own, 107000, 1000, 40, 60'000}}, {}};
    // The 100 in Bruno's line is the number that the mail shows as "Beaten: 100", the text by
    // which the report is found below.
    battle.Defenders = {&bruno, {{&bruno, 107000, 700, 100, 40'000}}, {}};
    battle.HasWon = true;
    DevReports::Tell(battle);
    Run(0.5);
    Press("More");
    Press("Mail");
    Press("Battle Reports");
    Press("Beaten: 100");
    Run(1);
    Tap("mSprMenuIcon", "Share");
    Press("My alliance");
    Run(1);
    // Sharing must produce the same sentence that the other members see when such a report is
    // pushed to them.
    EXPECT_TRUE(Sees("I attacked Bruno and won!"));
    Look("chat-report");
    TapMessage("I attacked Bruno");
    Press("Open the report");
    Run(1.5);
    EXPECT_TRUE(Sees("Attack won"));
    Look("chat-report-opened");
}

TEST_F(ChatViewsTest, AMembersCallIsNotAnsweredFromAnotherServer) {
    JoinAlliance();
    Open(EnumChatTab::Alliance);
    Server->Push("push.chat", {{"type", 2},
                               {"post", static_cast<int32_t>(POST_TYPE_ALLIANCE_INTERACT)},
                               {"senderUid", "200004"},
                               {"senderName", "Carla"},
                               {"msg", "Who will help me?"},
                               {"seqId", 999},
                               {"time", Server->Now()}});
    Run(0.5);
    // The message is already there when he changes servers, so the refusal must come from the tap.
    // The state is set directly on the session and put back at the end; a failed EXPECT doesn't
    // end the test, so that line is reached either way.
    User().CrossServerState = UserSession::EnumCrossServerState::CrossFight;
    TapMessage("Who will help me?");
    EXPECT_TRUE(Sees("Return to your own kingdom first."));
    User().CrossServerState = UserSession::EnumCrossServerState::None;
}

TEST_F(ChatViewsTest, AnotherBubbleIsChosen) {
    Open(EnumChatTab::World);
    Tap("SETTING");
    Press("Chat bubble");
    Press("Night Sky");
    Run(0.5);
    EXPECT_EQ(Sent("border.active").GetInt("id"), 1001);
    PressBack();
    Write("Do you like it?");
    Run(1);
    // The same bubble has two numbers: choosing it sends the id 1001, while a message carries
    // 100100. Mixing them up would show others a different bubble or none.
    EXPECT_EQ(World()->MsgList().back()->TitleId, 100100) << "others see it, too";  // bubble 1001
    Look("chat-bubble-worn");
}

TEST_F(ChatViewsTest, TheChatIsLoadedAnew) {
    const std::string kept = "Only the history has this";
    // Changes the oldest message in memory and in the local history but not on the server. If this
    // text came back after the reload, the old history would still be in use.
    World()->MsgList().front()->Msg = kept;
    System().DbProxy.UpdateMsgToDb(*World()->MsgList().front());
    Open(EnumChatTab::World);
    Tap("SETTING");
    Look("chat-menu-settings");
    Press("Reload");
    Press("OK");
    ComeHome();
    Run(1);
    // A file must exist again after the reload. Together with the checks below this shows that a
    // new history was begun and filled from the server.
    EXPECT_TRUE(System().DbProxy.HasFile());
    const MsgItems& messages = World()->MsgList();
    EXPECT_GT(messages.size(), 20u) << "the server told all";
    EXPECT_NE(messages.front()->Msg, kept);
}

TEST_F(ChatViewsTest, GroupsAreMadeNamedAndLeft) {
    JoinAlliance();
    Open(EnumChatTab::GroupChat);
    EXPECT_TRUE(Sees("Nobody has written to you alone yet."));
    Press("New group");
    Run(1);
    Press("Ada");
    Press("Carla");
    Press("Dmitri");
    Look("chat-choose");
    Press("OK");
    Run(1);
    EXPECT_TRUE(Sees("You invited"));
    Write("Hello, friends");
    Run(1);
    Look("chat-group");

    Tap("SETTING");
    Look("chat-group-settings");
    Tap("EDIT");
    Type("Hunters");
    Press("OK");
    Run(1);
    EXPECT_TRUE(Sees("You renamed the group to Hunters."));
    Tap("SETTING");
    // Leads to the picker with the group's members. Their power must be known there although the
    // picker was given nothing but their uids.
    Tap("mSprReduce");
    EXPECT_TRUE(Sees("Power: 199,190"));
    Look("chat-remove");
    Press("Ada");
    Press("Delete");
    Run(1);
    // The player's name really is "Ada<i>". It must appear as typed, even inside a line that the
    // system writes.
    EXPECT_TRUE(Sees("You removed Ada<i>."));
    Write("There are crates near K:1,594:594 😀 and more of them behind the hills");
    Run(0.5);
    Tap("GO_BACK");
    // The list of chats previews the last message with its writer's name before it, here the
    // player's own.
    EXPECT_TRUE(Sees("Commander: There are crates"));
    Look("chat-groups");
    Press("Edit");
    Press("Hunters");
    Look("chat-groups-edited");
    Press("Leave");
    Press("OK");
    Run(1);
    EXPECT_TRUE(Sees("Nobody has written to you alone yet."));
}

// The server has no player with this uid, as the last check confirms. The room must open all the
// same and show what he writes, without needing an answer.
TEST_F(ChatViewsTest, ALeaderWhomOnlyHisAllianceKnowsCanBeWrittenTo) {
    System().ShowPrivateChatRoom("300012");
    Run(1);
    Write("May I join?");
    EXPECT_TRUE(Sees("May I join?"));
    Run(5);
    EXPECT_FALSE(Server->FindPlayer("300012")) << "he never answers";
}

TEST_F(ChatViewsTest, APrivateChatTellsWhatIsNew) {
    System().ShowPrivateChatRoom("200002");
    Run(1);
    Write("Are you there?");
    PressBack();  // from the field
    PressBack();
    Run(5);
    EXPECT_EQ(TextOf("mChatNode/mBtnBlogEntrance"), "1");
    Relogin();
    // The number of unread messages must outlast a new login. Opening the entrance alone isn't
    // reading, so Ada's chat is opened from there.
    EXPECT_EQ(TextOf("mChatNode/mBtnBlogEntrance"), "1");
    Tap("mChatNode/mBtnBlogEntrance");
    Press("Ada");
    EXPECT_TRUE(Sees("Are you there?"));

    // Nobody can come to a private chat: a group with both is made.
    Tap("SETTING");
    Tap("mSprAdd");
    Press("Search");
    Type("Carla", "mEditBox");
    Tap("mBtnSearch");
    Run(1);
    Tap("playerchooselistviewcell", "Carla");
    Look("chat-search");
    Press("OK");
    Run(1);
    EXPECT_TRUE(Sees("System: You invited"));
    PressBack();
    // Adding Carla must not turn the private chat into a group. The list has two entries
    // afterwards: the chat with Ada and the new group of three.
    EXPECT_TRUE(Sees("Ada")) << "that chat stays";
    EXPECT_TRUE(Sees("Group chat"));
}

TEST_F(ChatViewsTest, AGroupsWindowsGoWithIt) {
    const auto open = [](const Ref<ChatContext>& room) { System().ShowChatPage(room); };
    Open(EnumChatTab::GroupChat);
    // The first round leaves the group by the button, the second is thrown out by a pushed
    // message. Both must close the group's settings and its page and end on the list.
    for (const bool isRemoved : {false, true}) {
        System().Channel.CreateChatChannelRoom({"200002", "200004"}, open);
        Run(1);
        Tap("SETTING");
        EXPECT_TRUE(Sees("Members: 3"));
        if (isRemoved) {
            const DevValue content{{"type", RoomChatType::KICK},
                                   {"msg", DevValue::List({{{"uid", Player().GameUid}}})}};
            // The group of the first round is gone by now, so the front of the list is the one
            // just made.
            const std::string id = System().Channel.GetChannelList({EnumChannelType::ChatRoom}).front()->ChannelID;
            Server->Push("push.chat.room.msg",
                         {{"roomId", id}, {"senderUid", "200002"}, {"seqId", "2"}, {"body", content}});
        } else {
            Press("Leave");
            Press("OK");
        }
        Run(1);
        EXPECT_TRUE(Sees("You are no longer a member of this group."));
        EXPECT_TRUE(Sees("Nobody has written to you alone yet.")) << "the list is in front again";
    }
}

TEST_F(ChatViewsTest, AnotherMemberNamesTheOpenGroup) {
    System().Channel.CreateChatChannelRoom({"200002", "200004"},
                                           [](const Ref<ChatContext>& room) { System().ShowChatPage(room); });
    Run(1);
    const std::string id = System().Channel.GetChannelList({EnumChannelType::ChatRoom}).front()->ChannelID;
    Server->Push("push.chat.room.msg", {{"roomId", id},
                                        {"senderUid", "200004"},
                                        {"senderName", "Carla"},
                                        {"seqId", "2"},
                                        {"body", {{"type", RoomChatType::NAME}, {"msg", "Dinner 12:30"}}}});
    Run(0.5);
    EXPECT_EQ(TextOf("Title/Text"), "Dinner 12:30");
    // "12:30" has the form of a place, two numbers with a colon, and would be made a link in a
    // player's message. In a line of the system it has to stay plain text.
    EXPECT_TRUE(Sees("Carla renamed the group to Dinner 12:30.")) << "this line has no links";
    const DevValue left{{"type", RoomChatType::QUIT}, {"msg", DevValue::List({{{"uid", "200002"}}})}};
    Server->Push("push.chat.room.msg", {{"roomId", id}, {"senderUid", "200002"}, {"seqId", "3"}, {"body", left}});
    Run(0.5);
    // With two members left, the title is the other one's name. That holds even though the group
    // was given a name just before.
    EXPECT_EQ(TextOf("Title/Text"), "Carla") << "they are alone now";
}

// Each leads to an event, which tells when it isn't running.
TEST_F(ChatViewsTest, WhatEventsPostIsShown) {
    Open(EnumChatTab::World);
    int32_t number = Server->Kingdom(1)["chats"]["k1"]["last"].Int();
    // The number of the kind is written into the text, so each post can be found on its own: kind
    // 19 reads "Posted 19". sw_item is filled for one kind and empty for the others.
    for (const EnumPostType post : {POST_TYPE_RED_PACKAGE, POST_TYPE_ANNIVERSARY_REPORT, POST_TYPE_VOTE,
                                    POST_TYPE_DETECT_SHARE, POST_TYPE_TOY_ADVENTURE, POST_TYPE_BIGSMASH}) {
        Server->Push("push.chat", {{"type", 0},
                                   {"post", static_cast<int32_t>(post)},
                                   {"senderUid", "200004"},
                                   {"senderName", "Carla"},
                                   {"msg", Format("Posted {0}", static_cast<int32_t>(post))},
                                   {"sw_item", post == POST_TYPE_DETECT_SHARE ? "1" : ""},
                                   {"seqId", ++number},
                                   {"time", Server->Now()}});
        Run(0.5);
    }
    Look("chat-posts");
    TapMessage("Posted 19");  // POST_TYPE_TOY_ADVENTURE
    EXPECT_TRUE(Sees("No event for this is open now."));
    Press("OK");
    TapMessage("Posted 14");  // POST_TYPE_BIGSMASH
    EXPECT_TRUE(Sees("No event for this is open now."));
}

TEST_F(ChatViewsTest, APlaceIsSharedIntoTheNextPagesInput) {
    System().ShowShareCoordinateView("K:1,594:594");
    Look("chat-share");
    Press("My alliance");
    // The refusal leaves the window open, so another target can be chosen right away.
    EXPECT_TRUE(Sees("You aren't in an alliance."));
    Press("The kingdom");
    Run(0.5);
    // The place is put into the field and not sent, so he can still add words to it.
    EXPECT_EQ(TextOf("mInputField"), "K:1,594:594");
    Open(EnumChatTab::Server);
    Run(1);
    EXPECT_TRUE(Sees("So is ours"));
    Look("chat-beyond");
}

TEST_F(ChatViewsTest, ATextThatWasSentOnAnotherPageIsNoDraftAnyMore) {
    Open(EnumChatTab::World);
    Type("For you alone", "mInputField");
    System().ShowPrivateChatRoom("200002");
    Run(1);
    EXPECT_EQ(TextOf("mInputField"), "For you alone") << "it follows him";
    Tap("mBtnSend");
    Run(1);
    Tap("GO_BACK");
    EXPECT_TRUE(Sees("Me too."));
    // The draft is shared by the pages, so sending it on one must clear it for the others. "Me
    // too." shows that the kingdom's page is really in front when this is checked.
    EXPECT_FALSE(Sees("For you alone")) << "the kingdom doesn't get it by mistake";
}

TEST_F(ChatViewsTest, Gallery) {
    const auto shares = [] { System().ShowShareAnniversaryReportView(); };
    Gallery({{"chat-bubbles", [] { System().ShowChatFrameSelectView(); }},
             {"chat-share-report", shares, "A group"},
             {"chat-moderator", [] { System().ShowCreateChannelView("Chat"); }, "You aren't in an alliance."}});
}

// ---- choosing players ----

TEST_F(ChatViewsTest, EachModeSelectsInItsOwnWay) {
    using enum EnumSelectMode;
    // Every mode but Unlimited has room for one here. In Normal a second player is ignored until
    // the first is clicked away; OverlaySelect replaces the first; IrreversibleSelect ignores the
    // second click on the same player.
    const struct {
        EnumSelectMode Mode;
        std::vector<std::string> Clicks, Selected;
    } cases[] = {{Normal, {"Ada<i>", "Carla"}, {"Ada<i>"}},
                 {Normal, {"Ada<i>", "Ada<i>", "Carla"}, {"Carla"}},
                 {OverlaySelect, {"Ada<i>", "Carla"}, {"Carla"}},
                 {IrreversibleSelect, {"Ada<i>", "Ada<i>"}, {"Ada<i>"}},
                 {Unlimited, {"Ada<i>", "Carla", "Dmitri"}, {"Ada<i>", "Carla", "Dmitri"}}};
    for (const auto& [mode, clicks, selected] : cases) {
        const Ref<PlayerChooseListView> picker = PlayerChooseListView::Open();
        std::vector<std::string> names;
        picker->SelectMode = mode;
        // The names are captured by reference, which is sound because the callback runs during the
        // press on "OK", within this round. A new window for each case keeps selections from
        // carrying over.
        picker->OnChooseConfirm = [&](const auto&, const PlayerChooseListView::Players& players) {
            for (const auto& player : players) names.push_back(player->Name);
        };
        picker->InitCustomChooseView("Choose", PlayerChooseListView::EnumTabType::FriendList,
                                     {"200002", "200004", "200005"}, {});
        for (const std::string& name : clicks) Press(name);
        Press("OK");
        EXPECT_EQ(names, selected);
        picker->Close();
    }
}

// ---- texts ----

TEST_F(ChatViewsTest, PlacesAreFoundInTexts) {
    // Coordinates up to 1200 count, so 1201 is no place. The colon may be full-width and have a
    // space after it but not before it. A time with two colons and a number too large for 32 bits
    // are rejected, and a missing kingdom gives 0.
    const struct {
        const char* Text;
        int32_t X, Y, Kingdom;
    } cases[] = {{"meet at 345:678", 345, 678, 0}, {"K:12,345:678", 345, 678, 12}, {"K:,345:678", 345, 678, 0},
                 {"345： 678", 345, 678, 0},       {"1200:1200", 1200, 1200, 0},   {"1201:5", -1, -1, 0},
                 {"at 12:30:45", -1, -1, 0},       {"345 :678", -1, -1, 0},        {"99999999999:1", -1, -1, 0},
                 {"no colon", -1, -1, 0}};
    for (const auto& [text, x, y, kingdom] : cases) {
        // Turns "nothing found" into -1, -1, 0, so that such texts fit into the same table as the
        // others.
        const auto place = ChatMsgHelper::FindLinkCoord(text).value_or(ChatMsgHelper::LinkCoord{-1, -1, 0});
        EXPECT_EQ(std::tuple(place.X, place.Y, place.ServerId), std::tuple(x, y, kingdom)) << text;
    }
    // Known tags go in angle or square brackets and in capitals or small letters, while their
    // contents stay. "[b]" and a lone "<" are left as they are.
    EXPECT_EQ(ChatMsgHelper::ReplaceRichTextTag("<color=#fff>one</color> [u]two[/u] <LINK=a>three</link> [b] < 4"),
              "one two three [b] < 4");
}

TEST_F(ChatViewsTest, ABubbleShowsTheBeginningOfAMessageThatIsFarTooLong) {
    const auto message = Make<IMMsgItem>("k1");
    // One letter over the limit: the first 2000 are kept and three dots follow, 2003 characters in
    // all.
    message->Msg = std::string(2001, 'x');
    EXPECT_EQ(ChatMsgHelper::MakeShowMsg(*message), AsTyped(std::string(2000, 'x') + "..."));
}

TEST_F(ChatViewsTest, LoadTestsMakeRoomsOfOneToThreeAndALongHistory) {
    ChatTestController& test = System().Test;
    test.mTestUids = {"A", "B", "C", "D"};
    test.CreateRoomMemberList();
    // C and D each head three rooms, alone, with A, and with A and B. That makes six rooms of one
    // to three members, and their order counts as well.
    EXPECT_EQ(test.RoomMembersList(), (std::vector<std::vector<std::string>>{
                                          {"C"}, {"C", "A"}, {"C", "A", "B"}, {"D"}, {"D", "A"}, {"D", "A", "B"}}));
}

}  // namespace

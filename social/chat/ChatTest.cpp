// Messages between players, as the game server has them and the main screen shows them.

#include <numeric>

#include "alliance/core/AllianceMemberCtrl.h"
#include "alliance/core/AllianceSystem.h"
#include "devserver/PlayTest.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "engine/data/SqlFile.h"
#include "engine/io/Files.h"
#include "engine/time/Zone.h"
#include "foundation/utils/time/TimeHelper.h"
#include "login/LoginSystem.h"
#include "player/PlayerSystem.h"
#include "player/controllers/SearchDataProvider.h"
#include "settings/SettingController.h"
#include "settings/SettingSystem.h"
#include "social/chat/ChatRestriction.h"
#include "social/chat/ChatShareCacheController.h"
#include "social/chat/ChatSpec.h"
#include "social/chat/ChatSystem.h"
#include "social/chat/line/ChatNetManager.h"
#include "social/chat/messages/ChatDbProxy.h"
#include "social/chat/messages/ChatParsers.h"
#include "worldmap/core/WorldMapDataController.h"
#include "worldmap/core/WorldMapSystem.h"

namespace {

using namespace Chat;

// The helpers ask for the chat system and the kingdom's context at each call and keep neither, so
// a test can use them on both sides of a Relogin.
class ChatTest : public PlayTest {
protected:
    static ChatSystem& System() { return *Systems().Chat(); }
    static Ref<ChatContext> World() { return System().Channel.GetWorldChannelContext(); }
    // Index 0 of the marks belongs to state -1, so a state must lie between -1 and 2. State 0
    // gives "...", as for a message under way, 1 gives "!", as after a refusal, and 2 adds
    // nothing: texts a and b with the states 0 and 2 come out as "a... | b".
    static std::string Shown(const ChatContext& context, size_t count) {  // the newest ones, with their states
        static constexpr const char* marks[] = {"?", "...", "!", ""};
        std::string all;
        const MsgItems& list = context.MsgList();
        // The smaller number is subtracted because both are unsigned: asking for 3 of 2 messages
        // starts at 0, where 2 - 3 would wrap round to a huge index.
        for (size_t i = list.size() - std::min(count, list.size()); i < list.size(); ++i)
            all += (all.empty() ? "" : " | ") + list[i]->Msg + marks[list[i]->SendState + 1];
        return all;
    }
    // Kept in list order, so that one comparison with From finds gaps, repeats and misplaced
    // messages alike.
    static std::vector<int32_t> Numbers(const ChatContext& context) {
        std::vector<int32_t> numbers;
        for (const Ref<IMMsgItem>& message : context.MsgList()) numbers.push_back(message->SequenceId);
        return numbers;
    }
    // A message of another player in the kingdom's channel.
    DevValue Line(const std::string& text, int32_t number, const std::string& sender = "200004") {
        // The sender's time is text in seconds, while "time" is a number in milliseconds.
        return {{"type", 0},
                {"senderUid", sender},
                {"senderName", "Carla"},
                {"msg", text},
                {"seqId", number},
                {"post", 0},
                {"sendLocalTime", std::to_string(Server->Now() / 1000)},
                {"time", Server->Now()}};
    }
    // Read from the server's data and not from the client's list, so a test can number the next
    // message whatever the client has received.
    int32_t Newest() { return Server->Kingdom(1)["chats"]["k1"]["last"].Int(); }
};

// Both ends are included: From(1, 3) gives 1, 2, 3. The last may be no lower than first - 1, which
// gives an empty list; below that the size would be negative and turn into a huge one.
std::vector<int32_t> From(int32_t first, int32_t last) {
    std::vector<int32_t> numbers(last - first + 1);
    std::iota(numbers.begin(), numbers.end(), first);
    return numbers;
}

TEST_F(ChatTest, TheMainScreenShowsTheNewestMessagesAndOthersAnswer) {
    EXPECT_TRUE(Sees("Me too."));
    Look("chat-strip");
    ASSERT_TRUE(World()->SendMessage("Hello, kingdom [b]"));
    // No time has run since the sending, so this can only be the local copy, still without the
    // server's word.
    EXPECT_EQ(Shown(*World(), 2), "Me too. | Hello, kingdom [b]...") << "it stands there at once";
    Run(0.5);
    EXPECT_EQ(Shown(*World(), 2), "Me too. | Hello, kingdom [b]");
    EXPECT_TRUE(Sees("Commander: Hello, kingdom"));
    // Long enough for another player's answer, and also for the next message not to count as too
    // fast.
    Run(4);
    EXPECT_EQ(Shown(*World(), 1), "Hello! 👋");
    EXPECT_FALSE(World()->SendMessage("")) << "nothing is no message";
    EXPECT_TRUE(World()->SendMessage("one"));
    // Nothing runs between these two, so the second falls into the pause that the first one
    // started.
    EXPECT_FALSE(World()->SendMessage("two")) << "too fast";
    EXPECT_TRUE(Sees("You are writing too fast"));
}

// A pushed message replaces a local copy only if sender, local time and text agree. The two copies
// here share sender and time, so the text alone decides which one is confirmed.
TEST_F(ChatTest, TheServersCopyTakesThePlaceOfOneLocalCopy) {
    const Ref<ChannelModel> channel = World()->Channel;
    // They go straight into the channel, since SendMessage would refuse the second as too fast.
    for (const char* text : {"a", "b"})  // in the same second
        channel->AddLocalCopy(channel->CreateMsgItemWithSendMsg(text, POST_TYPE_COUNTRY));
    const int32_t number = Newest() + 1;
    // Taken from the copy itself, so that the server's version carries exactly the second by which
    // it is matched.
    const std::string time = std::to_string(World()->MsgList().back()->SendLocalTime);
    // The short run lets each push be handled before the next one or before a check.
    const auto push = [&](const DevValue& line) {
        Server->Push("push.chat", line);
        Run(0.05);
    };
    // Laid over the fields of Line, these turn a message of the other player into the player's
    // own.
    const DevValue mine = DevValue{{"senderUid", "100001"}, {"sendLocalTime", time}};
    push(Line("other", number));
    EXPECT_EQ(Shown(*World(), 3), "a... | b... | other");
    push(Line("b", number + 1).With(mine));
    push(Line("b", number + 1).With(mine));  // it comes twice
    // The confirmed b leaves its place before "other" and stands after it, as its number is
    // higher. Its second arrival has the same number and adds nothing, nor does it use up the
    // waiting a.
    EXPECT_EQ(Shown(*World(), 3), "a... | other | b") << "and confirms only what it says";
    push(Line("a", number + 2).With(mine));
    EXPECT_EQ(Shown(*World(), 3), "other | b | a");
}

TEST_F(ChatTest, ARefusedMessageCanBeSentAgainWithAllThatItCarries) {
    // Milliseconds: 90 seconds from now. The notice is checked only up to the minute, because the
    // seconds have moved on by the time it shows.
    Player().Kept["banTime"] = Server->Now() + 90000;
    // This place travels with the next message as "point_id". It is set once, before the first
    // attempt, so finding it later shows what the resent message remembers.
    Systems().WorldMap()->DataController().RallyTargetLocationId = 77;
    World()->SendSystemMessage("My vote", "115261", POST_TYPE_VOTE, std::vector<std::string>{"v7"});
    Run(0.5);
    EXPECT_EQ(Shown(*World(), 1), "My vote!");
    EXPECT_TRUE(Sees("You can't write for another 00:01:"));
    const Ref<IMMsgItem> refused = World()->MsgList().back();
    Player().Kept["banTime"] = 0;
    EXPECT_TRUE(World()->Resend(refused));
    // No time has passed since the first Resend, so the message is pending again, and a second
    // request would post it twice.
    EXPECT_FALSE(World()->Resend(refused)) << "it is under way";
    Run(0.5);
    EXPECT_EQ(Shown(*World(), 1), "My vote");
    EXPECT_EQ(World()->MsgList().back()->AttachmentId, "v7");
    // The latest request is the resent one, so the place has outlived the refusal along with the
    // attachment.
    EXPECT_EQ(Sent("chat.country").GetLong("point_id"), 77);
    World()->SendSystemMessage("No place", "", POST_TYPE_COUNTRY);
    Run(0.5);
    EXPECT_FALSE(Sent("chat.country").ContainsKey("point_id")) << "it goes with one message";
}

// With 30 messages at first, the client stores 1 to 30 and later starts with 11 to 30. The server
// goes on to 100 and answers with 51 to 100. Numbers 31 to 50 are missing between the two, so the
// old part is dropped, and pulling must bring back 1 to 50.
TEST_F(ChatTest, PullingShowsEachMessageOnceAndInOrder) {
    const int32_t before = Newest();
    // The ranges below need more than twenty messages, so that something older than the stored
    // part shown first remains to be pulled.
    ASSERT_GE(before, 30);
    EXPECT_EQ(Numbers(*World()), From(1, before)) << "nothing was stored: the server tells all";
    for (int32_t i = 0; i < 70; ++i)  // while he is away
        Server->Kingdom(1)["chats"]["k1"].Merge({{"last", before + i + 1}})["msg"].Add(Line("later", before + i + 1));
    // The delay leaves five seconds in which the list can hold only what the client had stored
    // itself.
    Server->Answer("chat.get.new.mails", {.delay = 5});
    Relogin();
    EXPECT_EQ(Numbers(*World()), From(before - 19, before)) << "the last twenty stand before any reply";
    Run(5);
    const int32_t newest = before + 70;
    EXPECT_EQ(Numbers(*World()), From(newest - 49, newest)) << "what doesn't go on without a gap begins anew";
    // The limit on pulls ends the loop even if the list stops growing, so a failure shows in the
    // check below instead of hanging the test.
    for (int32_t pulls = 0; World()->MsgList().front()->SequenceId > 1 && pulls < 10; ++pulls) {
        EXPECT_TRUE(World()->PullHistoryMsg());
        Run(0.5);
    }
    EXPECT_EQ(Numbers(*World()), From(1, newest));
    EXPECT_FALSE(World()->PullHistoryMsg()) << "there is nothing older";

    // Number newest + 1 is never sent. The client can't tell a skipped number from a missing
    // message, so it may start anew and pull again, but it must end with the whole list and not
    // ask for the missing one forever.
    Server->Push("push.chat", Line("after a number that was skipped", newest + 2));
    Run(0.5);
    while (World()->MsgList().front()->SequenceId > 1 && World()->PullHistoryMsg()) Run(0.5);
    std::vector<int32_t> all = From(1, newest);
    all.push_back(newest + 2);
    EXPECT_EQ(Numbers(*World()), all);
}

// After a lost connection the systems are initialized again on the same objects. Whoever holds a
// context or the user, as the main screen does, must go on seeing live data, so the references
// have to stay equal.
TEST_F(ChatTest, ALineThatComesBackKeepsChannelsAndCountsOnce) {
    const Ref<ChatContext> strip = World();
    const Ref<CurrentChatUser> user = System().UserManager.CurrentUser;
    System().SetLastOpenChatTab(EnumChatTab::Language);
    System().OnInitialize(nullptr);
    System().OnAllSystemsInitialized();
    Run(1);
    EXPECT_EQ(strip, World());
    EXPECT_EQ(user, System().UserManager.CurrentUser);
    EXPECT_EQ(System().LastSelectedTab, EnumChatTab::Language) << "the main screen goes on with what he reads";
    Server->Push("push.chat", Line("once", Newest() + 1));
    Run(0.1);
    // Two messages are asked for, because a push handled twice would show here as "once | once".
    EXPECT_EQ(Shown(*strip, 2), "Me too. | once");
}

TEST_F(ChatTest, APrivateChatIsOneRoomAndTellsWhatIsNew) {
    Ref<ChatContext> chat;
    System().Channel.EnsureGetPrivateChatContext("200002", [&](const Ref<ChatContext>& context) { chat = context; });
    Run(0.5);
    ASSERT_TRUE(chat);
    EXPECT_EQ(chat->Channel->ChannelName, "Ada<i>");
    EXPECT_EQ(Shown(*chat, 1), "System: You invited Ada<i>.");
    // Emptying the variable makes the next check meaningful: it passes only if the second callback
    // really delivers a context. Nothing runs in between, so a room that exists must be handed
    // over at once.
    const Ref<ChatContext> first = std::exchange(chat, nullptr);
    System().Channel.CreateChatChannelRoom({"200002"}, [&](const Ref<ChatContext>& context) { chat = context; });
    EXPECT_EQ(chat, first) << "there is no second one";

    chat->EnterContext();
    chat->SendMessage("Are you there?");
    Run(5);
    EXPECT_EQ(Shown(*chat, 2), "Are you there? | Hello! 👋");
    EXPECT_EQ(System().Channel.TotalUnreadCount.Value(), 2);
    Relogin();
    // The count is the same as before the login, so a room's history that loads again isn't taken
    // for new messages.
    EXPECT_EQ(System().Channel.TotalUnreadCount.Value(), 2);
    chat = System().Channel.GetChannelContext(first->Channel->ChannelID);
    EXPECT_EQ(Shown(*chat, 3), "System: You invited Ada<i>. | Are you there? | Hello! 👋");
    EXPECT_FALSE(chat->MsgList().front()->IsUserSendMessage()) << "the history knows what it is";

    chat->ChangeRoomName("Hunters");  // as an older client can
    Run(0.5);
    // The room of two keeps the name of the other player, whatever name the server accepts for it.
    EXPECT_EQ(chat->Channel->ChannelName, "Ada<i>");

    // The answer is held back for two seconds, while the room is left within the first half
    // second. It thus arrives during the later Run(2) for a room that is gone, and must not bring
    // it back.
    Server->Answer("chat.get.by.seq", {.delay = 2});
    System().NetManager.NetRequestGetHistoryChatMsg(chat->Channel, 0, 9);
    chat->QuitChatRoom(nullptr);
    Run(0.5);
    EXPECT_FALSE(System().Channel.GetChannelContext(first->Channel->ChannelID));
    EXPECT_EQ(System().Channel.TotalUnreadCount.Value(), 0);
    Run(2);
    // Entering through a reference from before must not register or store the room again. The
    // login afterwards would show it if it did.
    chat->EnterContext();  // a page still shows it
    Relogin();
    EXPECT_FALSE(System().Channel.GetChannelContext(first->Channel->ChannelID)) << "it is gone for good";
}

TEST_F(ChatTest, ARoomsListTellsTheTimeOfThePlayersClock) {
    // In this notation -7 means seven hours ahead of UTC. Daylight saving runs from the first
    // Sunday of October to the first Sunday of April, across the turn of the year. The zone is set
    // before the room is opened, so that the room's time is made with it.
    Zone::Set("WST-7WDT,M10.1.0,M4.1.0");  // in November eight hours ahead, one by daylight saving
    Ref<ChatContext> chat;
    System().Channel.EnsureGetPrivateChatContext("200002", [&](const Ref<ChatContext>& context) { chat = context; });
    Run(0.5);
    const double sent = static_cast<double>(chat->MsgList().back()->CreateTime);
    // The offset is added by hand, 8 * 3600 = 28800 seconds, so the expected text doesn't depend
    // on the conversion under test.
    EXPECT_EQ(chat->Channel->TimeString, TimeHelper::GetGameSampleTimeHHMMSSString(sent + 8 * 3600));
    // The zone is set through a static call and not on an object of this test, so it is given back
    // here.
    Zone::Set(nullptr);
}

TEST_F(ChatTest, ABlockedPlayerIsNotHeardAnywhere) {
    const std::string bruno = "200003";
    const size_t held = World()->MsgList().size();
    Server->Push("push.chat", Line("I am blocked", Newest() + 1, bruno));
    Server->Push("push.chat", Line("I am not", Newest() + 2));
    Run(0.1);
    EXPECT_EQ(Shown(*World(), 2), "Me too. | I am not");
    // The next message has a number two higher than the last one shown. Had the list begun anew
    // because of the missing number, its size would not be held + 1.
    EXPECT_EQ(World()->MsgList().size(), held + 1) << "his message leaves no gap behind";

    Ref<ChatContext> group;
    System().Channel.CreateChatChannelRoom({bruno, "200004"}, [&](const Ref<ChatContext>& made) { group = made; });
    Run(0.5);
    ASSERT_TRUE(group);
    // It is raised before use, so the three pushes carry 2, 3 and 4. In a room's push the number
    // is text, unlike the one in Line.
    int32_t number = 1;
    for (const std::string& sender : {bruno, bruno, std::string("200004")})
        Server->Push("push.chat.room.msg", {{"roomId", group->Channel->ChannelID},
                                            {"senderUid", sender},
                                            {"seqId", std::to_string(++number)},
                                            {"body", {{"type", RoomChatType::CHAT}, {"msg", "Hi"}}}});
    Run(0.1);
    EXPECT_EQ(System().Channel.TotalUnreadCount.Value(), 1) << "only what he can read is new";
}

// Three channels hang on the alliance here: its chat, its comments and its notices. They must
// appear on joining and be gone after leaving, even while the chat still has the alliance's tab as
// the last one open.
TEST_F(ChatTest, TheAlliancesChannelsComeAndGoWithIt) {
    EXPECT_FALSE(System().Channel.GetAllianceChannelContext());
    JoinAlliance();
    Run(1);
    const Ref<ChatContext> alliance = System().Channel.GetAllianceChannelContext();
    ASSERT_TRUE(alliance);
    alliance->SendMessage("Hello, friends", SendType::SignIn);
    // The flag is up before any reply can have come, so it is set on sending. The refusal of the
    // second sign-in takes it down again.
    EXPECT_TRUE(System().UserManager.CurrentUser->AllianceSignInToday.Value());
    Run(0.5);
    EXPECT_EQ(Shown(*alliance, 1), "Hello, friends");
    // The pause keeps the second attempt from being too fast, so that its refusal is about the day
    // and not about the pace.
    Run(3);
    alliance->SendMessage("Hello again", SendType::SignIn);
    Run(0.5);
    EXPECT_EQ(Shown(*alliance, 1), "Hello again!") << "once a day";
    EXPECT_FALSE(System().UserManager.CurrentUser->AllianceSignInToday.Value());
    const Ref<ChatContext> board = System().Channel.GetAllianceCommentContext("a1");
    board->EnterContext();
    Run(0.5);
    EXPECT_EQ(Shown(*board, 2), "A helpful alliance. Thank you! | You fought well last week.");
    // Both comments get this one time and no number, so neither may be dropped as a repeat of the
    // other.
    const int64_t aMinuteAgo = Server->Now() - 60000;
    for (const auto& [uid, text] : {std::pair{"200002", "Well defended!"}, {"200004", "Indeed!"}})
        Server->Kingdom(1)["chats"]["a1?"]["msg"].Add({{"senderUid", uid}, {"message", text}, {"time", aMinuteAgo}});
    // Entering again asks for what is new. The comments loaded on the first visit must stay and
    // must not appear a second time.
    board->EnterContext();
    Run(0.5);
    EXPECT_EQ(Shown(*board, 3), "You fought well last week. | Well defended! | Indeed!")
        << "written since the last visit, two in the same second";
    board->SendMessage("Join us!");
    Run(0.5);
    EXPECT_EQ(Shown(*board, 1), "Join us!");
    // The remembered tab is one that is about to vanish, which forces the chat to fall back to
    // another.
    System().SetLastOpenChatTab(EnumChatTab::Alliance);
    Systems().Alliance()->AllianceMgr.LeaveAlliance();
    Run(1.5);
    // The channel ids contain the alliance's id, so a search for it finds a leftover of any kind.
    for (const auto& [id, context] : System().Channel.Contexts().Items()) EXPECT_EQ(id.find("a1"), id.npos) << id;
    EXPECT_FALSE(System().Channel.GetAllianceChannelContext());
    Tap("mChatNode/mClickArea");
    EXPECT_EQ(System().LastSelectedTab, EnumChatTab::World) << "which the main screen shows now";
}

// The request goes out before he joins and its answer comes after five seconds, when the
// alliance's channel already exists. The news knows nothing of that channel, which must not be
// removed or replaced for it.
TEST_F(ChatTest, NewsFromBeforeHeJoinedLeaveHisAlliancesChatAlone) {
    Server->Answer("chat.get.new.mails", {.delay = 5});
    System().NetManager.NetRequestLatestChannelMessages();
    JoinAlliance();
    Run(1);
    const Ref<ChatContext> alliance = System().Channel.GetAllianceChannelContext();
    ASSERT_TRUE(alliance);
    Run(5);
    EXPECT_EQ(System().Channel.GetAllianceChannelContext(), alliance) << "which an open page shows";
}

TEST_F(ChatTest, TheMainScreenFollowsTheChatOfTheServerToWhichHeMoves) {
    LoginSystem::Relogin(ShowLoadingView | QuickCrossingServer, EnumLoginJumpTarget::Home, "moved");
    // Home is still there right after the call. Without waiting for it to go, ComeHome could be
    // content with the old screen.
    WaitUntil([] { return !IsHome(); });
    ComeHome();
    Run(1);
    ASSERT_TRUE(World()->SendMessage("Hello, all of you"));
    Run(0.5);
    EXPECT_TRUE(Sees("Hello, all of you"));
}

TEST_F(ChatTest, AnnouncementsCostAnItemOrGold) {
    const int64_t gold = Player().Gold();
    World()->SendRadio("To all!", false);
    Run(1);
    // The first announcement costs 100 gold. The second asks for the item instead, and without one
    // it is refused like any other message and stays in the list to be resent.
    EXPECT_EQ(Player().Gold(), gold - 100);
    EXPECT_EQ(World()->MsgList().back()->Post, POST_TYPE_NOTICE);
    EXPECT_TRUE(Sees("Commander: To all!"));
    World()->SendRadio("With a horn", true);
    Run(1);
    EXPECT_EQ(Shown(*World(), 1), "With a horn!") << "he has none";
    EXPECT_TRUE(World()->Resend(World()->MsgList().back()));
    Run(1);
    EXPECT_EQ(Shown(*World(), 1), "With a horn");
    // The resent message changes its kind from an announcement to an ordinary line, which is why
    // it passes although he still has no item.
    EXPECT_EQ(World()->MsgList().back()->Post, POST_TYPE_COUNTRY) << "what is sent again costs nothing";
}

TEST_F(ChatTest, AGroupTellsWhoCameAndWentAndItsName) {
    Ref<ChatContext> group;
    System().Channel.CreateChatChannelRoom({"200002", "200004"}, [&](const Ref<ChatContext>& made) { group = made; });
    Run(0.5);
    ASSERT_TRUE(group);
    EXPECT_EQ(group->Channel->ChannelName, "Group chat");
    const std::string id = group->Channel->ChannelID;
    ChatNetManager& net = System().NetManager;
    // The three requests follow each other without a pause, so the system messages below also show
    // that their order is kept.
    group->ChangeRoomName("Hunters");
    net.NetRequestRoomInviteUsers(group->Channel, {"200005"}, nullptr);
    net.NetRequestRoomKickUsers(id, {"200002"}, nullptr);
    Run(0.5);
    EXPECT_EQ(Shown(*group, 3),
              "System: You renamed the group to Hunters. | System: You invited Dmitri. | System: You removed Ada<i>.");
    EXPECT_EQ(group->Channel->ChannelName, "Hunters");
    // The player himself counts as a member. 200005 has been added and 200002 is gone, so both
    // changes reached the set as well as the messages.
    EXPECT_EQ(group->Channel->MemberUidSet, (std::set<std::string>{"100001", "200004", "200005"}));
    Player().Kept["banTime"] = Server->Now() + 90000;
    group->SendMessage("Who is there?");
    Run(0.5);
    EXPECT_TRUE(Sees("You can't write for another 00:01:"));
    // A kick that names the player's own uid removes the whole room from his client. The number 99
    // lies far beyond the few messages the room has, and the kick must work despite that gap.
    Server->Push("push.chat.room.msg",
                 {{"roomId", id},
                  {"senderUid", "200004"},
                  {"senderName", "Carla"},
                  {"founder", "200004"},
                  {"seqId", "99"},
                  {"body", {{"type", RoomChatType::KICK}, {"msg", DevValue::List({{{"uid", "100001"}}})}}}});
    Run(0.1);
    EXPECT_FALSE(System().Channel.GetChannelContext(id)) << "who is removed loses it";
}

TEST_F(ChatTest, RoomsComeBackWithMembersWhoHaveLeftTheGame) {
    System().Channel.CreateChatChannelRoom({"300002"}, nullptr);  // only his alliance knows him
    Run(0.5);
    (*DevAlliances::Find(*Server, "a1"))["members"].RemoveWhere("uid", "300002");
    // Without the local file, and with the player gone from the alliance's members, his name can
    // no longer come from either of them. It has to arrive with the room.
    System().DbProxy.RemoveDatabase();
    Relogin();
    Run(0.5);
    const Ptr<ChannelModel> room = System().Channel.GetPrivateChatRoomChannel("300002");
    ASSERT_TRUE(room);
    EXPECT_EQ(room->ChannelName, "Oskar");
}

TEST_F(ChatTest, AGroupMayComeWithTheChannelsNews) {
    // This handler takes the place of the server's usual answer and puts a whole room into the
    // news. The client has neither created "g1" nor received a push about it, so it must build the
    // channel, name and members from this alone.
    Server->Handle("chat.get.new.mails", [this](DevPlayer&, const SFSObject&) {
        const DevValue members = DevValue::List({{{"uid", "100001"}}, {{"uid", "200002"}}, {{"uid", "200004"}}});
        return DevValue{{"rooms", DevValue::List({{{"type", static_cast<int32_t>(EnumChannelType::ChatRoom)},
                                                   {"id", "g1"},
                                                   {"roomName", "Hunters"},
                                                   {"members", members},
                                                   {"msg", DevValue::List({Line("Hi", 1)})}}})}};
    });
    Relogin();
    const Ref<ChatContext> group = System().Channel.GetChannelContext("g1");
    ASSERT_TRUE(group);
    EXPECT_EQ(group->Channel->ChannelName, "Hunters");
    EXPECT_EQ(group->Channel->MemberUidSet.size(), 3);
}

// The cases build on each other: each wait counts from the case before, and the rules of a channel
// remember the last message let through. CanSend itself starts the pause, as nothing is really
// sent here.
TEST_F(ChatTest, EachKindOfChannelHasItsOwnRules) {
    using enum EnumChannelType;
    const std::string most(500, 'a');
    // Rooms take 500 letters without a pause, but not 501. Cross_Servers passes at 0 seconds,
    // refuses at 7 and 10 and passes at 21, whatever the text. Cross_Language passes right after
    // that, so it counts on its own. AllianceComments refuses after 50 seconds and passes after
    // 61.
    const struct {
        double Wait;
        EnumChannelType Type;
        std::string Text;
        bool Passes;
    } cases[] = {
        {0, ChatRoom, most, true},        {0, ChatRoom, most, true},          {0, ChatRoom, most + "a", false},
        {0, Cross_Servers, "a", true},    {7, Cross_Servers, "b", false},     {3, Cross_Servers, "a", false},
        {11, Cross_Servers, "b", true},   {0, Cross_Language, "b", true},     {0, AllianceNotify, "a", false},
        {0, AllianceComments, "a", true}, {50, AllianceComments, "a", false}, {11, AllianceComments, "a", true}};
    for (const auto& [wait, type, text, passes] : cases) {
        Skip(wait);
        const auto rules = System().Restriction.EnsureGetRestrictionByChannelType(type);
        EXPECT_EQ(rules->CanSend(text), passes) << EnumText(type) << " " << text.substr(0, 3) << " after " << wait;
    }
}

TEST_F(ChatTest, AShareForAGroupWaitsForTheOneThatIsOpenedNext) {
    Ref<ChatContext> group;
    System().Channel.CreateChatChannelRoom({"200002", "200004"}, [&](const Ref<ChatContext>& made) { group = made; });
    WaitUntil([&] { return group != nullptr; });
    // The kind of channel is known but not which room, so the share is only kept. The kingdom's
    // channel is of another kind and must neither send it nor use it up.
    System().ShareCache.SendShareVote(EnumChannelType::ChatRoom, "Who leads us?", "v9");
    EXPECT_FALSE(System().ShareCache.TrySendCachedShare(World()));
    EXPECT_EQ(Shown(*World(), 1), "Me too.");
    EXPECT_TRUE(System().ShareCache.TrySendCachedShare(group));
    EXPECT_FALSE(System().ShareCache.TrySendCachedShare(group)) << "it goes out once";
    Run(0.5);
    EXPECT_EQ(Shown(*group, 1), "Who leads us?");
    EXPECT_EQ(group->MsgList().back()->AttachmentId, "v9");
}

TEST_F(ChatTest, ChannelsBeyondTheServerShowWhereOthersAreFrom) {
    const Ref<ChatContext> beyond = System().Channel.GetCrossServerCommentContext();
    beyond->EnterContext();
    Run(0.5);
    EXPECT_EQ(Shown(*beyond, 1), "So is ours 😎");
    const IMMsgItem& first = *beyond->MsgList().front();
    // The number in brackets is the author's server and the letters are his alliance. The player's
    // own messages need no such origin.
    EXPECT_EQ(ChatSpec::GetChatServer(first) + ChatSpec::GetChatAlliance(first), "[2](RWP)");
    EXPECT_FALSE(beyond->PullHistoryMsg());

    DevValue& chat = Server->Kingdom(1)["chats"]["Cross_Servers"];
    // The loop fills the server's history up to number 51, one more than a visit brings, so that
    // exactly one message remains to be pulled.
    for (int32_t number = chat["last"].Int() + 1; number <= 51; ++number)
        chat.Merge({{"last", number}})["msg"].Add(Line("later", number).With({{"type", 5}}));
    beyond->EnterContext();
    Run(0.5);
    // 51 - 2 + 1 = 50 messages. Number 1 was shown on the first visit, yet it is gone now: the
    // list holds what the latest visit brought.
    EXPECT_EQ(Numbers(*beyond), From(2, 51)) << "a visit brings the newest";
    EXPECT_TRUE(beyond->PullHistoryMsg());
    EXPECT_EQ(Numbers(*beyond), From(1, 51)) << "and the history goes on below them";
}

TEST_F(ChatTest, ANoticeOfTheAllianceTellsItsAuthorsRank) {
    JoinAlliance();
    Run(1);
    Systems().Alliance()->MemberCtrl.RequestAllMemberList("a1", nullptr, true);
    const Ref<ChatContext> notices = System().Channel.GetAllianceNotifyChannelContext();
    notices->EnterContext();
    Run(0.5);
    EXPECT_EQ(ChatSpec::GetChatAlliance(*notices->MsgList().at(0)), "(L)");
    const std::vector<int32_t> numbers = Numbers(*notices);
    Relogin();
    // The notices come back with the same numbers in the same order, so storing them neither loses
    // nor doubles any.
    EXPECT_EQ(Numbers(*System().Channel.GetAllianceNotifyChannelContext()), numbers);
}

TEST_F(ChatTest, WhoWritesBeforeHisProfileComesIsKnownWithHisAllianceAndRank) {
    Server->Push("push.chat", Line("Hello", Newest() + 1, "300001"));
    // The message arrives with a sender the client has no profile of. The long run leaves time for
    // the profile to be asked for and answered.
    Run(20);
    const Ref<IMUserInfo> mira = System().UserManager.EnsureGetUser("300001");
    EXPECT_EQ(mira->AllianceId, "a1");
    EXPECT_EQ(mira->GetAllianceRank(), 3);

    // Earlier versions stored when he had written last, and so took his profile for older.
    mira->LastUpdateTime = Server->Now() / 1000;
    // The stored user now lacks his alliance but bears a fresh time. After the login that time
    // must not keep the client from asking for his profile.
    mira->AllianceId.clear();
    mira->SaveToDb();
    Relogin();
    Run(20);
    const Ref<IMUserInfo> known = System().UserManager.EnsureGetUser("300001");
    EXPECT_EQ(known->AllianceId, "a1");
    EXPECT_EQ(known->HeadPicVer, 1002063);
    // A change made during the session does count as newer. The profile that the request brings is
    // older than the time set here, so "a1" must not overwrite "a2".
    known->AllianceId = "a2";
    known->LastUpdateTime = Server->Now() / 1000;
    System().NetManager.NetRequestGetMultiUserInfo({"300001"});
    Run(1);
    EXPECT_EQ(known->AllianceId, "a2") << "an answer that a newer one has overtaken";
}

TEST_F(ChatTest, ASearchTellsHeadsAndForgetsNoBubble) {
    RefList<IMUserInfo> found;
    const auto onFound = [&](const SearchResultProperty<Ref<IMUserInfo>>& result) { found = result.ResultList; };
    Systems().Player()->SearchDataProvider.SearchPlayerAsChatUser("Ada", onFound, /*page=*/1);
    Run(0.5);
    ASSERT_EQ(found.size(), 1u);
    EXPECT_EQ(found.front()->HeadPicVer, 1002002);
    // A search result brings no bubble. Storing it must therefore update the known user field by
    // field, since replacing the whole record would lose the 1001.
    EXPECT_EQ(System().DbProxy.QueryUserById("200002")->ChatBubbleBg, 1001) << "known from what she wrote";
}

TEST_F(ChatTest, TextsTellEmoji) {
    EXPECT_TRUE(ChatSpec::IsEmoji("So is ours 😎"));
    EXPECT_FALSE(ChatSpec::IsEmoji("So is ours"));
    // The two signs come from different ranges of Unicode: the scissors take three bytes in UTF-8
    // and the face four. Both go, while the spaces and letters around them stay.
    EXPECT_EQ(ChatSpec::ClearEmoji("So ✂is 😎ours"), "So is ours");
}

TEST_F(ChatTest, AMessageLeadsToWhatItsParametersName) {
    const DevValue team{{"TeamUid", "t1"}}, vote{{"vote_id", "v1"}};
    const struct {
        EnumPostType Post;
        DevValue Params;
        const char* Attachment;
    } cases[] = {{POST_TYPE_TOY_ADVENTURE, DevValue::List({"Carla", team}), "t1"},
                 {POST_TYPE_VOTE, DevValue::List({vote}), "v1"},
                 {POST_TYPE_VOTE, DevValue::List({"v2", vote}), "v2"},
                 {POST_TYPE_RED_PACKAGE, DevValue::List({"Carla"}), ""},
                 {POST_TYPE_RED_PACKAGE, "none", ""}};
    for (const auto& [post, params, attachment] : cases) {
        const Ref<IMMsgItem> item = Make<IMMsgItem>();
        // The parser runs alone here, without a channel. A plain text at the head of the list wins
        // over the object after it, as "v2" does over "v1". Without a fitting entry, or with a
        // text in place of the list, the attachment stays empty and nothing fails.
        ReadChannelMessage(*item, DevValue{{"post", post}, {"msgarr", params}}.ToObject());
        EXPECT_EQ(item->AttachmentId, attachment);
    }
}

TEST_F(ChatTest, ATranslationStaysWithItsMessage) {
    // It searches by the original text at each call, because a Relogin builds new message objects.
    // The message must be in the list, as the result is dereferenced unchecked.
    const auto german = [] {
        return *std::ranges::find(World()->MsgList(), "Wer spielt hier noch aus Deutschland?", &IMMsgItem::Msg);
    };
    const auto ask = [&] {
        german()->IsTransLating = true;
        System().NetManager.NetRequestTranslateMsg(World()->Channel->ChannelID, german()->SequenceId, german()->Msg);
        Run(0.5);
    };
    EXPECT_EQ(german()->RealUsePureMsg(), "Who else plays from Germany here?") << "it comes translated";
    EXPECT_EQ(german()->OriginalLang, "de");
    // The translation is removed in memory and in the database, so a later one can only come from
    // the requests below.
    german()->TranslateMsg.clear();
    System().DbProxy.UpdateMsgToDb(*german());
    // The error meets the first request only. It must clear the mark of a running translation, and
    // the second request then succeeds.
    Server->Answer("chat.translate", {.errorCode = "chat_error_closed"});
    ask();
    EXPECT_FALSE(german()->IsTransLating) << "he can ask again";
    ask();
    EXPECT_EQ(german()->RealUsePureMsg(), "Who else plays from Germany here?");
    SettingController& settings = Systems().Setting()->Controller;
    settings.SetIsEnable(settings.GetPrefer(EnumUserPreference::AutoTranslate), false);
    Relogin();
    Run(0.5);
    // After a login the list starts with the newest messages, so one pull goes back to where the
    // German one may stand.
    World()->PullHistoryMsg();
    EXPECT_EQ(german()->TranslateMsg, "Who else plays from Germany here?");
    EXPECT_FALSE(german()->IsUseTranslate()) << "he wants none now";
}

// Three states of the file are tried: removed during play, filled with bytes that are no database,
// and damaged inside. In each of them the chat must go on with what the server tells.
TEST_F(ChatTest, AFileThatIsNoneCostsOnlyTheHistory) {
    const std::string path = Files::DataFolder() + "/database/chat/s1_100001/ChatDatabase.db";
    ASSERT_TRUE(Files::Exists(path));
    System().DbProxy.RemoveDatabase();
    EXPECT_FALSE(Files::Exists(path));
    EXPECT_TRUE(World()->SendMessage("without a file"));
    Run(0.5);
    EXPECT_EQ(Shown(*World(), 1), "without a file");
    ASSERT_TRUE(Files::Write(path, std::string(4096, 'x')));
    Relogin();
    Run(1);
    EXPECT_TRUE(System().DbProxy.HasFile()) << "it begins anew";
    EXPECT_FALSE(World()->MsgList().empty());

    // This file opens without an error: the damage is found when the first message is stored.
    System().DbProxy.RemoveDatabase();
    {
        SqlFile file(path);
        file.Run("CREATE TABLE Chat (ChannelId VARCHAR, SequenceId INTEGER)");
        file.Run("CREATE UNIQUE INDEX channelid_seqid_index ON Chat (ChannelId, SequenceId)");
    }
    constexpr size_t page = 4096;  // the first has the list of tables, the second the table
    std::string bytes = Files::Read(path).value_or("");
    ASSERT_GE(bytes.size(), 2 * page);
    // Bytes 4096 to 8191 are overwritten and the length stays the same. The list of tables in the
    // first page is intact, so opening succeeds and only access to the table fails.
    ASSERT_TRUE(Files::Write(path, bytes.replace(page, page, page, 'x')));
    // The first login runs into the damage and goes on without a file. The second finds none in
    // its way and creates a new one.
    for (bool hasFile : {false, true}) {
        Relogin();
        Run(1);
        EXPECT_EQ(System().DbProxy.HasFile(), hasFile);
        EXPECT_FALSE(World()->MsgList().empty());
    }
}

}  // namespace

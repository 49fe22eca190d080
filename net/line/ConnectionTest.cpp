/*
 * Plays the client's connection against a development server in the same process. ConnectionTest
 * logs in, tells the server how to treat the coming requests, lets simulated time pass with Run or
 * Frames and then looks at what the commands recorded. ServerLineTest goes one level lower and
 * feeds raw bytes into a single SFSLine through a pipe. The order within a test matters: an Answer
 * has to be prepared before the request it is for, and replies show up only after time has passed.
 */
#include "devserver/ServerTest.h"
#include "foundation/basic/logging/CriticalEvent.h"
#include "login/session/SessionSystem.h"
#include "net/Command.h"
#include "net/CommandPrompts.h"
#include "net/NetConfig.h"
#include "net/data/SFSDataDigest.h"

namespace {

// Records what becomes of a request: the "n" of each reply and the number of timeouts. The echo
// handler returns the "n" it was sent, so a reply shows which request it belongs to.
struct TestCommand : SFSCommand {
    explicit TestCommand(const std::string& name, EnumTimeoutBehavior behavior = EnumTimeoutBehavior::None)
        : SFSCommand(name, behavior) {
        OnResponse = [this](const SFSObject& reply) { replies.push_back(reply.EnsureGetInt("n")); };
        OnTimeout = [this](float) { ++timeouts; };
    }
    void OnConstructBody(SFSObject& body) override { body.PutInt("n", number); }

    int32_t number = 7;
    std::vector<int32_t> replies;
    int timeouts = 0;
};

class ConnectionTest : public ServerTest {
protected:
    void SetUp() override {
        ServerTest::SetUp();
        // Counts the requests that are really carried out, so a repeated or rejected one can be
        // told from one that was done.
        Server->Handle("echo", [this](DevPlayer&, const SFSObject& body) {
            ++mHandled;
            SFSObject reply;
            reply.PutInt("n", body.EnsureGetInt("n"));
            return reply;
        });
        auto& prompts = CommandPrompts::Instance();
        prompts.ShowWaitInterface.AddListener([this] { mIsWaiting = true; });
        prompts.HideWaitInterface.AddListener([this] { mIsWaiting = false; });
        // Keeps the callback of the latest alert, so that a test can play the player who closes
        // it.
        prompts.CreateConfirmAlert.AddListener([this](const std::string& text, const Callback<>& closed) {
            mAlerts.push_back(text);
            mAlertClosed = closed;
        });
    }
    // The caller gets a reference and can look at the command after the network has let go of it.
    static Ref<TestCommand> Send(const std::string& name, EnumTimeoutBehavior behavior = EnumTimeoutBehavior::None) {
        auto command = Make<TestCommand>(name, behavior);
        command->Send();
        return command;
    }
    using Numbers = std::vector<int32_t>;

    int mHandled = 0;
    bool mIsWaiting = false;
    std::vector<std::string> mAlerts;
    Callback<> mAlertClosed;
};

TEST_F(ConnectionTest, RepliesComeToTheirCommandsInAnyOrder) {
    LogIn();
    int pushes = 0;
    SFS().AddPushCommandHandler("echo", [&] { ++pushes; }).AddTo(Systems().Net()->Disposables());
    // Prepared answers are used up in the order of the requests: the first echo is answered after
    // a second, the next one at once and twice.
    Server->Answer("echo", {.delay = 1});
    Server->Answer("echo", {.times = 2});
    auto first = Make<TestCommand>("echo"), second = Make<TestCommand>("echo");
    second->number = 8;
    first->Send();
    second->Send();
    Frames(2);
    EXPECT_EQ(second->replies, Numbers{8});
    EXPECT_EQ(pushes, 1);  // the second reply answers nobody
    EXPECT_TRUE(first->replies.empty());
    Run(1);
    EXPECT_EQ(first->replies, Numbers{7});
    EXPECT_EQ(second->replies, Numbers{8});
}

TEST_F(ConnectionTest, BodiesCarryTheReservedKeys) {
    LogIn();
    Send("echo");
    Frames(2);
    const SFSObject body = Server->Received.back().Data;
    EXPECT_EQ(body.GetKeys(), (std::vector<std::string>{"COMMAND_ID", "clientTime", "n", "_sib", "crc", "cmd_delay"}));
    EXPECT_EQ(body.GetSFSArray("cmd_delay").GetSFSObject(0).GetUtfString("c"), "Connect");
    // The number in "_sib" is also part of the command's id, between two underscores.
    EXPECT_NE(body.GetUtfString("COMMAND_ID").find(Format("_{0}_", body.GetInt("_sib"))), std::string::npos);
    EXPECT_EQ(mHandled, 1);  // so the digest was right

    Systems().Session()->LoginSessioner().CheckCommandStringValue = true;  // but the server leaves texts out
    Send("echo");
    Frames(2);
    // Still 1: a command whose digest differs from the server's never reaches the handler.
    EXPECT_EQ(mHandled, 1);
}

TEST_F(ConnectionTest, ErrorsReachTheirCallbackOrThePlayer) {
    LogIn();
    // Has the server refuse one echo and checks what holds for every refusal: no reply is
    // recorded, yet the command counts as answered.
    auto fail = [&](const std::string& code, auto&& prepare) {
        Server->Answer("echo", {.errorCode = code});
        auto command = Make<TestCommand>("echo");
        prepare(*command);
        command->Send();
        Frames(2);
        EXPECT_TRUE(command->replies.empty());
        EXPECT_EQ(command->CommandState, EnumCommandState::Response);
    };
    std::string detail, code;
    fail("E1", [&](SFSCommand& command) {
        command.OnErrorResponse = [&](const std::string& error) { code = error; };
        command.OnErrorResponseDetail = [&](const SFSObject& reply) { detail = reply.GetUtfString("errorCode"); };
    });
    // Joining the two texts shows that just one of the callbacks ran, as both together would give
    // "E1E1".
    EXPECT_EQ(detail + code, "E1");
    fail("E2", [&](SFSCommand& command) { command.OnErrorResponse = [&](const std::string& error) { code = error; }; });
    EXPECT_EQ(code, "E2");
    fail("E2", [&](SFSCommand& command) { command.AliveChecker = [] { return false; }; });
    fail("E2", [](SFSCommand&) {});
    fail("E000002", [](SFSCommand&) {});
    EXPECT_EQ(mAlerts, (std::vector<std::string>{"E2"}));  // one alert for a code at a time
    // Closing the alert makes room for the same code again, so the next E2 brings the second one.
    mAlertClosed();
    fail("E2", [](SFSCommand&) {});
    EXPECT_EQ(mAlerts.size(), 2u);
}

TEST_F(ConnectionTest, PushesReachAllTheirHandlers) {
    LogIn();
    std::vector<std::string> heard;
    DisposableGroup& group = Systems().Net()->Disposables();
    auto hear = [&](const std::string& name, const std::string& as) {
        return SFS().AddPushCommandHandler(name, [&heard, as](const SFSObject& data) {
            heard.push_back(as + std::to_string(data.EnsureGetInt("n")));
            // Thrown after the message is noted. The fault must neither keep the message from the
            // second handler nor cost this one its registration, hence "second1" and "faulty2"
            // below.
            if (as == "faulty") throw std::runtime_error("a fault");
        });
    };
    hear("mail", "faulty").AddTo(group);
    // Held apart from the group so that it can be removed alone, between the two messages.
    Disposable second = hear("mail", "second");
    hear("chat", "chat").AddTo(group);
    Server->Push("mail", SFSObject::FromJson(R"({"n": 1})"));
    Frame();
    second.Dispose();
    Server->Push("mail", SFSObject::FromJson(R"({"n": 2})"));
    Frame();
    EXPECT_EQ(std::exchange(heard, {}), (std::vector<std::string>{"faulty1", "second1", "faulty2"}));

    SFS().AddPushCommandHandler("push.merge.cmd", {Systems().Net(), &NetSystem::HandleMeragePushCommand}).AddTo(group);
    // The parts are delivered by their "t", and equal ones in the order they came: 3 and 4 share
    // 10, then 5 follows with 20. The part without "i", the one nobody listens to and the bare 7
    // leave no trace.
    Server->Push("push.merge.cmd",
                 SFSObject::FromJson(R"({"a": [{"c": "chat", "i": {"n": 5}, "t": 20}, {"c": "nobody", "i": {}},
        {"c": "chat", "t": 1}, {"c": "chat", "i": {"n": 3}, "t": 10}, 7, {"c": "chat", "i": {"n": 4}, "t": 10}]})"));
    Frame();
    EXPECT_EQ(heard, (std::vector<std::string>{"chat3", "chat4", "chat5"}));
}

TEST_F(ConnectionTest, ACommandIsSentOnceMoreAndDoneOnce) {
    LogIn();
    // The first sending gets no answer at all, so only the repeat can bring the reply.
    Server->Answer("echo", {.times = 0});
    auto command = Send("echo", EnumTimeoutBehavior::ReSend);
    Run(14);
    EXPECT_EQ(command->timeouts, 0);
    Run(4);
    EXPECT_EQ(command->timeouts, 1);
    EXPECT_EQ(command->RetryCount, 1);
    EXPECT_EQ(command->replies, Numbers{7});
    // Two sendings, but the work was done once.
    EXPECT_EQ(mHandled, 1);
    Run(20);  // the report about it goes out in place of a heartbeat
    bool isReported = false;
    for (const SFSFrame& each : Server->Received) isReported |= each.Data.EnsureGetUtfString("CmdTimeOut") == "echo";
    EXPECT_TRUE(isReported);

    // Both carry the same "_sib" but differ in "n". The server must not take the second for a
    // repeat of the first, so the count rises from 1 to 3.
    for (int32_t asked : {1, 2}) Command("echo").PutInt("_sib", 9).PutInt("n", asked).Send();
    Frames(2);
    EXPECT_EQ(mHandled, 3) << "chance gave both the same number";

    Server->Handle("refuse", [](DevPlayer&, const SFSObject&) -> SFSObject { throw DevError("E1"); });
    // Here the refusal is what gets lost. The repeat has to bring it again, or the player would
    // never see the alert.
    Server->Answer("refuse", {.times = 0});
    Send("refuse", EnumTimeoutBehavior::ReSend);
    Run(18);
    EXPECT_EQ(mAlerts.size(), 1) << "refused the second time, too";
}

TEST_F(ConnectionTest, TimeAwayDoesNotCount) {
    LogIn();
    // Longer than the 27 seconds this test takes, so the answer can't interfere.
    Server->Answer("echo", {.delay = 30});
    auto command = Send("echo");
    Run(10);
    // Coming back after 10 seconds lengthens the wait: after 20 seconds in all nothing has timed
    // out, and the timeout comes by 27.
    Systems().Net()->OnResume();
    Run(10);
    EXPECT_EQ(command->timeouts, 0);
    Run(7);
    EXPECT_EQ(command->timeouts, 1);
}

TEST_F(ConnectionTest, ALateAnswerCountsUnlessItOnlyLeadsOn) {
    LogIn();
    std::string told;
    const auto tell = [&](const char* what) { return [&told, what] { told += what; }; };
    // Builds a new request for each case, with every callback adding its mark to one text. The
    // text therefore shows which of them ran and in what order.
    const auto request = [&] {
        Command command("echo");
        command.Finally(tell(".")).AtFirstEnd(tell("!")).LeadsTo(tell(" leads on"), tell(" shows"));
        return command;
    };
    const auto booked = tell(" booked");
    request().Send(booked);
    Run(1);
    // In time: the response comes first, then the first LeadsTo callback, Finally and AtFirstEnd.
    EXPECT_EQ(std::exchange(told, ""), " booked leads on.!");

    Server->Answer("echo", {.delay = 20});
    request().Send(booked);
    Run(18);
    // The timeout ends the request without a response, so only Finally and AtFirstEnd are heard.
    EXPECT_EQ(std::exchange(told, ""), ".!");
    Run(5);
    // The answer after 20 seconds still books, but now the second LeadsTo callback runs in place
    // of the first. Finally comes again, AtFirstEnd doesn't.
    EXPECT_EQ(std::exchange(told, ""), " booked shows.");

    Server->Answer("echo", {.delay = 20});
    // With LeadsOn the late answer is dropped altogether, so nothing is added to the marks of the
    // timeout.
    request().LeadsOn().Send(booked);
    Run(25);
    EXPECT_EQ(told, ".!");
}

TEST_F(ConnectionTest, AnAlertTimeOutCutsTheLine) {
    LogIn();
    int disconnected = 0;
    SFS().OnDisconnected.AddListener([&] { ++disconnected; });
    // The line itself stays up, so it is the missing answer alone that makes the client cut it.
    Server->Answer("echo", {.times = 0});
    auto alert = Send("echo", EnumTimeoutBehavior::Alert);
    Run(13);
    EXPECT_EQ(alert->timeouts, 1);
    EXPECT_EQ(alert->CommandState, EnumCommandState::Clear);
    EXPECT_EQ(disconnected, 1);
    EXPECT_FALSE(SFS().IsConnected());
    const KELLoginError& error = Systems().Session()->LoginSessioner().LoginError;
    EXPECT_EQ(error.SFSErrorCode, EnumSFSErrorCode::NET_WORK_ERROR);
    // The reason is kept with the login error, where it can be told from a loss that the server
    // caused.
    EXPECT_EQ(error.KELErrorCode, "CmdSendTimeOut");
}

TEST_F(ConnectionTest, ACommandWithoutALineTimesOutAndIsForgotten) {
    // There has been no login, so this command has no line to leave on. Its timeout must still
    // come, although Alert has nothing to cut.
    auto command = Make<TestCommand>("echo", EnumTimeoutBehavior::Alert);
    command->ShowWaitingInterfaceWhenLag = true;
    command->Send();
    Run(5);
    EXPECT_TRUE(mIsWaiting);
    Run(8);
    EXPECT_EQ(command->timeouts, 1);
    Run(5);
    EXPECT_FALSE(mIsWaiting);
    // Only the test's own reference is left, so the network no longer holds the command.
    EXPECT_EQ(command->GetCounter()->Owners(), 1u);
    LogIn();  // nothing was cut for it
}

TEST_F(ConnectionTest, TheWaitingScreenOfARequestGoesHoweverItEnds) {
    LogIn();
    std::string told;
    // Sends a request that notes each way it can end: an error adds its code, a timeout "late" and
    // Finally a dot. The waiting screen must be up as soon as it is sent.
    auto send = [&](Callback<SFSObject> onResponse = nullptr) {
        told.clear();
        Command("echo")
            .PutInt("n", 3)
            .Waiting()
            .OnError([&](const std::string& code) { told += code; })
            .OnTimeout([&] { told += "late"; })
            .Finally([&] { told += "."; })
            .Send(onResponse);
        EXPECT_TRUE(mIsWaiting);
    };
    auto expectEnd = [&](double seconds, const std::string& wanted) {
        Run(seconds);
        EXPECT_EQ(told, wanted);
        EXPECT_FALSE(mIsWaiting) << wanted;
    };
    send([&](const SFSObject& reply) { told += reply.EnsureGetUtfString("n"); });
    expectEnd(0.1, "3.");

    // The receiver is a temporary that dies with this statement, before the reply comes. The
    // callback is then skipped, but Finally must still take the screen away.
    send({Make<TestCommand>("a receiver that is gone"), [&] { told += "ghost"; }});
    expectEnd(0.1, ".");

    Server->Answer("echo", {.errorCode = "E1"});
    send();
    expectEnd(0.1, "E1.");

    Server->Answer("echo", {.delay = 20});
    send();
    Command("echo").Send();
    // Neither refusal has a callback. The first shows an alert, while the code to be ignored shows
    // none.
    for (const char* code : {"E2", SFSCommand::IgnoreErrorCode}) {
        Server->Answer("echo", {.errorCode = code});
        Command("echo").Send();
    }
    Run(1);
    EXPECT_TRUE(mIsWaiting);  // neither another one's reply nor its refusal ends it
    EXPECT_EQ(mAlerts, std::vector<std::string>{"E2"});
    expectEnd(25, "late..");  // the second one after the answer

    send();
    SFS().disconnect("test");
    // A disconnect is neither an error nor a timeout for the request, so only the dot is heard,
    // and at once.
    expectEnd(0, ".");

    LogIn();
    Server->Answer("echo", {.delay = 20});
    // The same without any callbacks, since the screen must not depend on them to go away.
    Command("echo").Waiting().Send();
    Run(4);
    EXPECT_TRUE(mIsWaiting);
    Command("echo").Send();
    Run(0.1);
    EXPECT_TRUE(mIsWaiting) << "another one's reply doesn't end it";
    SFS().disconnect("test");
    EXPECT_FALSE(mIsWaiting);
}

TEST_F(ConnectionTest, TheLineIsKeptAwake) {
    LogIn();
    Run(15);
    ASSERT_EQ(Server->Received.back().Name, "client.heartbeat");
    const size_t count = Server->Received.size();
    // The next 20 seconds bring exactly one more message, so heartbeats are neither missing nor
    // crowded.
    Run(20);
    EXPECT_EQ(Server->Received.size(), count + 1);
    // The reply to the heartbeat has set the clock, within 100 milliseconds of the server's.
    EXPECT_NEAR(TimeHelper::GetWorldTimestampInMilliSec(), Server->Now(), 100);
}

// A reason the server gives for dropping the line, whether the client then reconnects by itself,
// and the error that is kept right after the drop.
struct DropCase {
    const char* reason;
    bool comesBack;
    EnumSFSErrorCode error;
};

TEST_F(ConnectionTest, ALostLineComesBackUnlessThePlayerWasSentAway) {
    LogIn();
    // All cases share one login, so the kick has to be last: no line comes back after it for
    // another case to lose.
    for (const DropCase& each : std::vector<DropCase>{{"idle", true, EnumSFSErrorCode::NET_WORK_ERROR},
                                                      {"mystery", true, EnumSFSErrorCode::NET_WORK_ERROR},
                                                      {"kick", false, EnumSFSErrorCode::USER_IS_ALREADY_KICKED}}) {
        SCOPED_TRACE(each.reason);
        int errors = 0;
        const Callback<> count([&] { ++errors; });
        SFS().OnLoginError.AddListener(count);
        Server->Drop(each.reason);
        Frames(2);
        EXPECT_FALSE(SFS().IsConnected());
        EXPECT_EQ(Systems().Session()->LoginSessioner().LoginError.SFSErrorCode, each.error);
        Run(3);
        EXPECT_EQ(SFS().IsConnected(), each.comesBack);
        // A line that comes back is no login error for the listeners; only the final loss is told,
        // once.
        EXPECT_EQ(errors, each.comesBack ? 0 : 1);
        // The listener refers to this round's counter, so it has to go before the round ends. That
        // is why the callback was kept in a variable.
        SFS().OnLoginError.RemoveListener(count);
    }
}

TEST_F(ConnectionTest, WhatALostLineLeavesUnansweredEndsBeforeTheNewData) {
    LogIn();
    bool hasData = false;
    SFS().AddPushCommandHandler("init", [&] { hasData = true; }).AddTo(Systems().Net()->Disposables());
    Server->Answer("echo", {.drop = "unknown"});
    auto march = Make<TestCommand>("echo", EnumTimeoutBehavior::Alert), offline = Make<TestCommand>("echo");
    // Adds 100 instead of 1 if the new data is already there, so the count of 1 below also proves
    // the order.
    march->OnTimeout = [&] { march->timeouts += hasData ? 100 : 1; };
    march->Send();
    Frames(3);
    ASSERT_FALSE(SFS().IsConnected());
    offline->ShowWaitingInterface = true;
    offline->Send();
    // Holds the login back for a second, which opens a gap where the new line exists but isn't
    // logged in.
    Server->Answer("login", {.delay = 1});
    RunUntil([] { return SFS().NetworkClient().LoginState() == UserLoginState::LoginPending; });
    Server->Answer("echo", {.delay = 2});
    // Sent within that gap, it belongs to the new line. It must get its reply while the two older
    // requests are given up.
    auto onTheNewLine = Send("echo");
    EXPECT_EQ(offline->timeouts, 0);
    EXPECT_TRUE(mIsWaiting);
    // Just longer than the second the login takes, so the new data has arrived and the old
    // requests have ended.
    Run(1.2);
    EXPECT_TRUE(hasData);
    EXPECT_EQ(march->timeouts, 1);
    EXPECT_EQ(offline->timeouts, 1);
    EXPECT_FALSE(mIsWaiting);
    Run(30);
    EXPECT_TRUE(SFS().IsConnected()) << "nobody cuts the new line for the old one's requests";
    EXPECT_EQ(march->timeouts + offline->timeouts, 2);
    EXPECT_EQ(onTheNewLine->replies, Numbers{7});
}

TEST_F(ConnectionTest, APurchaseIsSentOverTheNewLineBeforeAllElse) {
    LogIn();
    // Each case tells how long the server stays silent, how many sendings of the purchase lose the
    // line, and which replies the purchase should get. One short loss is made good by the repeat;
    // a second loss or 20 seconds of silence ends in a timeout.
    const struct {
        const char* name;
        double outage;
        int losses;
        Numbers replies;
    } cases[] = {{"a short loss", 0, 1, {7}}, {"another one", 0, 2, {}}, {"a long one", 20, 1, {}}};
    for (const auto& [name, outage, losses, replies] : cases) {
        SCOPED_TRACE(name);
        mHandled = 0;
        for (int i = 0; i < losses; ++i) Server->Answer("echo", {.drop = "unknown"});  // done, but he isn't told
        auto purchase = Send("echo", EnumTimeoutBehavior::ReSend);
        Frames(3);
        Server->Reach = outage > 0 ? DevReach::Silent : DevReach::Open;
        Run(outage);
        Server->Reach = DevReach::Open;
        auto late = Send("echo", EnumTimeoutBehavior::ReSend);  // never left before
        // When the later request is answered, the purchase must already have all the replies it
        // will ever get, so it went first.
        late->OnResponse = [&] { EXPECT_EQ(purchase->replies, replies); };
        RunUntil([&] { return late->CommandState == EnumCommandState::Response; });
        Run(20);
        EXPECT_EQ(purchase->replies, replies);
        EXPECT_EQ(purchase->timeouts, replies.empty() ? 1 : 0);
        // One for the purchase and one for the later request, even where the purchase was sent
        // twice.
        EXPECT_EQ(mHandled, 2);
    }
}

TEST_F(ConnectionTest, ThreeNewAttemptsFollowALostLine) {
    LogIn();
    int errors = 0;
    SFS().OnLoginError.AddListener([&] { ++errors; });
    Server->Reach = DevReach::Refused;
    Server->Drop("idle");
    Run(5);
    // The attempts are spread out: still going after 5 seconds, over after 8, with a single error
    // at the end and not one for each.
    EXPECT_TRUE(SFS().NetworkClient().IsConnecting());
    Run(3);
    EXPECT_FALSE(SFS().NetworkClient().IsConnecting());
    EXPECT_EQ(errors, 1);
}

TEST_F(ConnectionTest, AHalfFrameEndsTheLine) {
    LogIn();
    // The line breaks off within the answer. What arrived of it must not count as a reply, and the
    // client connects anew.
    Server->Answer("echo", {.cut = true});
    auto command = Send("echo");
    Frames(3);
    EXPECT_FALSE(SFS().IsConnected());
    Run(3);
    EXPECT_TRUE(SFS().IsConnected());
    EXPECT_TRUE(command->replies.empty());
}

TEST_F(ConnectionTest, AttemptsMoveThroughTheEndpointsAndEnd) {
    // Nothing answers, so an attempt ends only when its time is up and the next endpoint gets its
    // turn.
    Server->Reach = DevReach::Silent;
    GameServerInfo& info = *Systems().Login()->Session.ServerInfo;
    info.Zone = "ZQV1";
    info.Ip = "127.0.0.1";
    info.Port = 80;
    Make<LoginCommand>("100001")->Send();
    Run(11);
    // The server was given with port 80, so 9933 in the log shows that the client moved on to
    // another endpoint.
    EXPECT_NE(LoadingEvent::DumpLoadingLog().find("UsingStrategy.127.0.0.1:9933"), std::string::npos);
    Server->Reach = DevReach::Open;
    Run(2);
    EXPECT_TRUE(SFS().IsConnected());

    // A disconnect while the next attempt is waited for ends it.
    Server->Drop("idle");
    // One frame is enough to notice the loss but not to be connected again, so the disconnect
    // falls into the wait between.
    Frame();
    SFS().disconnect("test");
    Run(5);
    EXPECT_FALSE(SFS().NetworkClient().IsConnecting());
    EXPECT_FALSE(SFS().IsConnected());
}

TEST_F(ConnectionTest, LoginErrorsAreKeptForTheLogin) {
    Server->Answer("login", {.errorCode = "E005|17"});
    int errors = 0;
    SFS().OnLoginError.AddListener([&] { ++errors; });
    GameServerInfo& info = *Systems().Login()->Session.ServerInfo;
    // Without an address the login fails before it reaches the server. The prepared refusal is
    // therefore still there for the second login.
    info.Ip = info.Pub_ip = "";
    Make<LoginCommand>("100001")->Send();
    Frames(3);
    EXPECT_EQ(errors, 1);
    info.Ip = "127.0.0.1";
    info.Port = 9933;
    Make<LoginCommand>("100001")->Send();
    Frames(3);
    EXPECT_EQ(errors, 2);
    // Only the part before the bar is kept as the code.
    EXPECT_EQ(Systems().Session()->LoginSessioner().LoginError.KELErrorCode, "E005");
}

// A server's end of a line, played by hand.
class ServerLineTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        // Each line that is opened gets a new pipe, and the test keeps the server's end. Opening
        // another line replaces the end that was held before.
        ByteLines::SetOpener([this](const std::string&, int) {
            auto [client, server] = ByteLines::Pipe();
            mEnd = std::move(server);
            return std::move(client);
        });
        mLine = Make<SFSLine>("game", 80);
        // An event becomes one text from its type's number, its name and its error message, such
        // as "5news".
        mLine->SetListener([this](const SFSEvent& event) {
            mEvents.push_back(std::to_string(static_cast<int>(event.type)) + event.Name +
                              event.Data.EnsureGetUtfString("errorMessage"));
        });
    }
    void TearDown() override {
        mLine = nullptr;
        EngineTest::TearDown();
    }
    // Sends the bytes, updates the line once and hands over the events since the last call,
    // leaving the list empty.
    std::vector<std::string> Hear(const std::string& bytes) {
        mEnd->Send(bytes);
        mLine->Update();
        return std::exchange(mEvents, {});
    }
    using Events = std::vector<std::string>;

    std::unique_ptr<ByteLine> mEnd;
    Ref<SFSLine> mLine;
    Events mEvents;
};

TEST_F(ServerLineTest, OnlyTheServersOwnWordsArePushes) {
    // The first update reports the connection, even without any bytes.
    EXPECT_EQ(Hear(""), Events{"0"});
    SFSObject own, players;
    own.PutSFSObject("params", {});
    players.PutUtfString("sender", "a player");
    players.PutSFSObject("params", {});
    // Three frames give two events. The message with a sender comes from a player and is dropped,
    // although its name looks like a push.
    EXPECT_EQ(Hear(SFSWire::Encode(SFSKind::PublicMessage, "push.user.off", players) +
                   SFSWire::Encode(SFSKind::PublicMessage, "news", own) + SFSWire::Encode(SFSKind::RoomJoin, "", {})),
              (Events{"5news", "6"}));
}

TEST_F(ServerLineTest, RubbishAndSilenceEndIt) {
    const std::string frame = SFSWire::Encode(SFSKind::Message, "a", {});
    // Nine bytes are less than a frame, so the line waits for the rest: quietly for 29 seconds,
    // but no longer than 31.
    Hear(frame.substr(0, 9));
    Run(29);
    EXPECT_TRUE(Hear("").empty());
    Run(2);
    EXPECT_EQ(Hear(""), Events{"1unknownit stopped in the middle of a frame"});

    mLine = Make<SFSLine>("game", 80);
    mLine->SetListener([this](const SFSEvent& event) { mEvents.push_back(event.Name); });
    // The whole frame ahead of the rubbish is still delivered, then the line ends.
    EXPECT_EQ(Hear(frame + "HTTP/1.1 400 Bad Request"), (Events{"", "a", "unknown"}));
    EXPECT_FALSE(mLine->IsConnected());
    EXPECT_TRUE(Hear(frame).empty());
}

// Kicked in a reply's own handler, the player logs in again: each message comes once, none to the client that is gone.
TEST_F(ConnectionTest, ARepliesHandlerMayLogInAgain) {
    LogIn();
    int pushes = 0;
    auto listen = [&] { SFS().AddPushCommandHandler("news", [&] { ++pushes; }).AddTo(Systems().Net()->Disposables()); };
    listen();
    auto command = Make<TestCommand>("echo"), other = Make<TestCommand>("echo");
    command->OnResponse = [&] {
        // Sent on the old line just before it is cut, so neither the old client nor the new one
        // may hear it.
        Server->Push("news", {});
        SFS().disconnect("again");
        Make<LoginCommand>("100001")->Send();
    };
    command->Send();
    other->Send();
    Frames(5);
    EXPECT_TRUE(SFS().IsConnected());
    EXPECT_TRUE(other->replies.empty());
    // Its answer was under way on the old line, too, and is dropped with it.
    EXPECT_EQ(other->CommandState, EnumCommandState::Clear);
    EXPECT_EQ(pushes, 0);
    Server->Push("news", {});
    Frame();
    EXPECT_EQ(pushes, 1);

    // The handlers in the network system's group go with it. The next push is therefore unheard
    // until listen() is called again.
    Systems().DismissNonPermanentSystems(true, nullptr);  // the network system as well
    LogIn();
    Server->Push("news", {});
    Frame();
    EXPECT_EQ(pushes, 1);
    listen();
    Server->Push("news", {});
    Frame();
    EXPECT_EQ(pushes, 2);
}

TEST_F(ConnectionTest, AHundredLoginsLeaveNothingBehind) {
    struct Feature : Counted {
        int replies = 0;
        void OnReply(const SFSObject& reply) { replies += reply.GetInt("n"); }
    };
    const auto feature = Make<Feature>();
    std::map<std::string, int64_t> before;
    for (int i = 0; i < 100; ++i) {
        // Ten rounds of at least 11 seconds pass first, more than that minute, so the number of
        // remembered replies no longer grows.
        if (i == 10) before = LiveObjects::Count();  // the server remembers replies for a minute
        LogIn();
        auto command = Make<TestCommand>("echo");
        command->number = 1;
        command->SFSCommand::Send({feature, &Feature::OnReply});
        Run(11);  // and the report on the last line's end goes out
        Systems().DismissNonPermanentSystems(true, nullptr);
        // The list of received messages would otherwise grow with each round and spoil the
        // comparison.
        Server->Received.clear();
    }
    EXPECT_EQ(feature->replies, 100);
    EXPECT_EQ(LiveObjects::Count(), before);
}

TEST_F(ConnectionTest, DigestsAreWhatTheServerWorksOut) {
    auto& secrets = NetConfig::Instance().Secrets;
    secrets.SIG_KEY = "0123456789abcdef0123456789abcdef";
    secrets.Root_key = std::string(32, '0');
    EXPECT_EQ(SFSDataDigest::GetCommandDigest("x", SFSObject::FromJson(R"({"a": 1})"), false),
              "OTBkNjRjYzUxOjJjZzJtYzJiMDIzZDI2OG9hMzVgbG8=");
    auto sum = [](const char* json, bool withTexts = false) {
        return SFSDataDigest::GetObjectDigest(SFSObject::FromJson(json), withTexts);
    };
    // The sum takes the character codes of the keys, 97 for "a". Fractions, shorts and bytes add
    // nothing of their own, and the type after the colon isn't part of the key.
    EXPECT_EQ(sum(R"({"a": 2.5, "b:short": 7, "c:byte[]": [1]})"), 97 + 98 + 99);
    // Whole numbers in a list are added up: 1 + 2 + 3 = 6.
    EXPECT_EQ(sum(R"({"n:int[]": [1, 2, 3]})"), 110 + 6);
    // A text counts only by its key here, while true adds 1.
    EXPECT_EQ(sum(R"({"a": "ab", "b": true})"), 97 + 98 + 1);
    // With texts the characters count as well: 97 + 98 = 195.
    EXPECT_EQ(sum(R"({"a": "ab"})", true), 97 + 195);
    // "cmd_delay" is left out with its value, at the top and inside nested objects.
    EXPECT_EQ(sum(R"({"a": {"cmd_delay": 5, "b": 1}, "cmd_delay": [1]})"), 97 + 98 + 1);
}

}  // namespace

/*
 * Takes the game root through absences, outside links, a help conversation and usage reports, and
 * checks the result by what other parts show afterwards. Where a test expects that nobody logs in
 * again, it clears LoginSystem::LoginReason() after its own LogIn(), since an empty reason is the
 * sign for that. What the phone and the web would answer comes from lambdas inside the tests,
 * which also record what the game sends.
 */
#include <gmock/gmock.h>

#include "app/SystemDump.h"
#include "app/platform/GMTracker.h"
#include "app/platform/PublishHelper.h"
#include "app/specs/GameHelpSpec.h"
#include "devserver/ServerTest.h"
#include "engine/device/PhoneBridge.h"
#include "engine/net/Web.h"
#include "net/NetConfig.h"
#include "ui/core/UIManager.h"

namespace {

using KelGameTest = ServerTest;

// One case. The length of logins is also the number of returns that are played, each after the
// same number of seconds.
struct Absence {
    const char* name;
    double seconds;
    const char *ignores, *ignoresAgain;
    std::vector<std::string> logins;  // why he logs in after each return
};
class AbsenceTest : public ServerTest, public testing::WithParamInterface<Absence> {};

// Both reasons are handed over once, before the first return, so the loop shows that each covers a
// single return. In "payingTwice", "Pay" covers the first 61 seconds and "Paid" the second; the
// third return logs in again.
TEST_P(AbsenceTest, WhoWasAwayForAMinuteLogsInAgain) {
    LogIn();
    KelGame::IgnoreNextResumeWithReload(GetParam().ignores);
    KelGame::IgnoreNextResumeWithReloadSecondTime(GetParam().ignoresAgain);
    for (const std::string& reason : GetParam().logins) {
        // Without this, the reason of an earlier login would still stand there after a return that
        // is ignored.
        LoginSystem::LoginReason().clear();
        Suspend(GetParam().seconds);
        EXPECT_EQ(LoginSystem::LoginReason(), reason);
    }
}

// 59 and 61 seconds lie on either side of the limit of 60. "short" returns twice, after 118
// seconds in all, and still expects no login: absences aren't added up.
INSTANTIATE_TEST_SUITE_P(, AbsenceTest,
                         testing::Values(Absence{"short", 59, "", "", {"", ""}},
                                         Absence{"long", 61, "", "", {"KelGame.OnResume.60s"}},
                                         Absence{"paying", 61, "Pay", "", {"", "KelGame.OnResume.60s"}},
                                         Absence{"payingTwice", 61, "Pay", "Paid", {"", "", "KelGame.OnResume.60s"}}),
                         [](const auto& each) { return std::string(each.param.name); });

// No pause is announced here. The jump of the clock between two frames has to count as an absence
// by itself, with the same limit.
TEST_F(KelGameTest, AMachineThatSleptWasAway) {
    LogIn();
    LoginSystem::LoginReason().clear();
    Clock::Sleep(59);
    Frame();
    EXPECT_EQ(LoginSystem::LoginReason(), "");
    Clock::Sleep(61);
    Frame();
    EXPECT_EQ(LoginSystem::LoginReason(), "KelGame.OnResume.60s");
}

// The reason is read right after the pause ends, without another frame, so the return itself has
// to notice the lost connection. It is told apart from a long absence by its ending.
TEST_F(KelGameTest, ALineThatWasLostMeanwhileIsSeenAtTheReturn) {
    LogIn();
    Engine::Pause(true);
    Server->Drop("idle");
    Frames(2);
    Engine::Pause(false);
    EXPECT_EQ(LoginSystem::LoginReason(), "KelGame.OnResume.disconnect");
}

TEST_F(KelGameTest, TheDumpTellsOfDeviceBuildUserAndSystems) {
    LogIn();
    // The line breaks and tabs within the patterns make sure that each entry begins its own line.
    // Apart from the start, the order isn't checked.
    EXPECT_THAT(SystemDumper::DumpAsString(EnumSystemDebugReportStyle::Brief),
                testing::AllOf(testing::StartsWith("system:\n\tplatform:Desktop\n"), testing::HasSubstr("\n\tmainrev:"),
                               testing::HasSubstr("\n\tip:127.0.0.1:9933\n"), testing::HasSubstr("\nSystems:\n")));
}

TEST_F(KelGameTest, WhoAsksForHelpComesBackToHisGame) {
    LogIn();
    JsonValue context;
    // Takes the place of the phone's side: it keeps the second argument, parsed, and returns an
    // empty value. The context is filled only once the conversation is opened below.
    PhoneBridge::Answer("Helpshift", "showConversation", [&](const BridgeArguments& arguments) {
        context = JsonValue::Parse(arguments.at(1).ToText());
        return JsonValue();
    });
    GameHelpSpec::ShowConversationWithLogin("Ban");
    EXPECT_THAT(context["hs-custom-metadata"]["hs-tags"].Text(), testing::StartsWith(R"(["ban","kel3d","s)"));
    EXPECT_EQ(context["hs-custom-issue-field"]["system_dump"].Items().at(0).ToText(), "ml");
    LoginSystem::LoginReason().clear();
    // 90 seconds would be enough for a new login, so the empty reason shows that asking for help
    // has announced the absence.
    Suspend(90);
    EXPECT_EQ(LoginSystem::LoginReason(), "");
}

// An announced absence has to lapse if it doesn't come: after 600 seconds in the game, the next 90
// seconds away count in full.
TEST_F(KelGameTest, WhoStayedInTheGameIsAwayForAnotherReasonLater) {
    LogIn();
    KelGame::IgnoreNextResumeWithReload("Help");  // a desktop shows the article in the game
    LoginSystem::LoginReason().clear();
    Spend(600);
    Suspend(90);
    EXPECT_EQ(LoginSystem::LoginReason(), "KelGame.OnResume.60s");
}

TEST_F(KelGameTest, ALinkWaitsUntilThePlayerCanGoThere) {
    // The two frames give the game the chance to open a link at once, before the test looks.
    auto follow = [](const char* link) {
        PhoneBridge::Tell("OnWakeUpAppFromOutside", link);
        Frames(2);
    };
    // Two copies of one pack, under the ids 7 and 9, give each of the two gift links an offer to
    // open. Both show the same title.
    for (const char* id : {"7", "9"})
        Player()["exchange"].Add(Player()["exchange"].Get("id", "pack_war").With({{"id", id}}));
    // The link comes before the player has entered the game, so it has to stay pending until he is
    // at home. Its escaped slashes are valid JSON and must be read as plain ones.
    follow(R"({"scheme": "kel", "fullURL": "kel:\/\/Gift_7"})");
    EXPECT_NE(PublishHelper::DeepLinkUrlStr(), "");
    KelGame::Instance()->EnterGame();
    ComeHome();
    Frames(2);
    EXPECT_EQ(PublishHelper::DeepLinkUrlStr(), "");
    EXPECT_TRUE(Sees("War Chest"));
    PressBack();

    // A link of another scheme is dropped at once instead of waiting for its tries.
    follow(R"({"scheme": "http", "fullURL": "http://Gift_8"})");
    EXPECT_EQ(PublishHelper::DeepLinkUrlStr(), "");
    follow(R"({"scheme": "kel", "fullURL": "kel://Unknown"})");
    // The link is still pending before each of the five calls, and gone after the last, though
    // none of them opened anything.
    for (int tries = 1; tries <= 5; ++tries) {
        EXPECT_NE(PublishHelper::DeepLinkUrlStr(), "") << tries;
        EXPECT_FALSE(KelGame::Instance()->DeepLinkOpenUI());
    }
    EXPECT_EQ(PublishHelper::DeepLinkUrlStr(), "");

    // An open alert must not hold the link back: the offer takes its place.
    UIManager::CreateConfirmAlert("Something else");
    follow(R"({"scheme": "kel", "fullURL": "kel://Gift_9"})");
    EXPECT_EQ(PublishHelper::DeepLinkUrlStr(), "");
    EXPECT_TRUE(Sees("War Chest"));
    EXPECT_FALSE(Sees("Something else"));
}

// The first session report is held back and the crash carries no number, and neither uses one up:
// the session that is sent gets 1, and the event after the crash gets 2.
TEST_F(KelGameTest, ReportsToTheMakersAreNumberedExceptCrashes) {
    std::vector<std::string> urls;
    SetWebServer([&](const std::shared_ptr<WebTransfer>& report) {
        urls.push_back(report->request.url);
        report->done = true;
    });
    GMTrackerUtils::TrackSession(true);
    EXPECT_THAT(urls, testing::IsEmpty()) << "a developer's";
    NetConfig::Instance().SetTargetServer(EnumTargetServer::Product);
    GMTrackerUtils::TrackSession(true);
    GMTrackerUtils::TrackCrash("fault");
    // The ampersands in the value must arrive as %26, or the receiver would take them for the
    // start of another parameter.
    GMTrackerUtils::TrackEvent("CmdTimeOut", "a&b&");
    EXPECT_THAT(urls, testing::ElementsAre(testing::HasSubstr("&seq=1&c=session&sucess=True&v="),
                                           testing::ContainsRegex("php\\?c=qv_ivo_gp&d=.*&crash=fault$"),
                                           testing::ContainsRegex("&seq=2&c=event&.*&CmdTimeOut=a%26b%26$")));
}

}  // namespace

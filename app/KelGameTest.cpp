#include <gmock/gmock.h>

#include "app/SystemDump.h"
#include "devserver/ServerTest.h"
#include "engine/device/PhoneBridge.h"

namespace {

using KelGameTest = ServerTest;

struct Absence {
    const char* name;
    double seconds;
    const char *ignores, *ignoresAgain;
    std::vector<std::string> logins;  // why he logs in after each return
};
class AbsenceTest : public ServerTest, public testing::WithParamInterface<Absence> {};

TEST_P(AbsenceTest, WhoWasAwayForAMinuteLogsInAgain) {
    LogIn();
    KelGame::IgnoreNextResumeWithReload(GetParam().ignores);
    KelGame::IgnoreNextResumeWithReloadSecondTime(GetParam().ignoresAgain);
    for (const std::string& reason : GetParam().logins) {
        LoginSystem::LoginReason().clear();
        Suspend(GetParam().seconds);
        EXPECT_EQ(LoginSystem::LoginReason(), reason);
    }
}

INSTANTIATE_TEST_SUITE_P(, AbsenceTest,
                         testing::Values(Absence{"short", 59, "", "", {"", ""}},
                                         Absence{"long", 61, "", "", {"KelGame.OnResume.60s"}},
                                         Absence{"paying", 61, "Pay", "", {"", "KelGame.OnResume.60s"}},
                                         Absence{"payingTwice", 61, "Pay", "Paid", {"", "", "KelGame.OnResume.60s"}}),
                         [](const auto& each) { return std::string(each.param.name); });

TEST_F(KelGameTest, TheDumpTellsOfDeviceBuildUserAndSystems) {
    LogIn();
    EXPECT_THAT(SystemDumper::DumpAsString(EnumSystemDebugReportStyle::Brief),
                testing::AllOf(testing::StartsWith("system:\n\tplatform:Desktop\n"), testing::HasSubstr("\n\tmainrev:"),
                               testing::HasSubstr("\n\tip:127.0.0.1:9933\n"), testing::HasSubstr("\nSystems:\n")));
}

}  // namespace

/*
 * Fails a feature's test for what its client logs. SetUp listens to the log, starts the program
 * through GameTest::SetUp and hands over to Begin, which sets the screen, the content and the line
 * before it enters the game; PlayAs restarts the program and goes through Begin again. The
 * listener fills two lists that the whole process shares, under one lock, and TearDown turns the
 * errors left in them into failures. Variables of the environment change these conditions without
 * a change to a test.
 */
#include "devserver/PlayTest.h"

#include <cstdio>
#include <cstdlib>
#include <mutex>
#include <optional>
#include <stdexcept>

#include "activities/framework/ActivitySystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/resources/ResourceModel.h"
#include "config/general/EventTables.h"
#include "config/types/ResourceType.h"
#include "devserver/DevLine.h"
#include "engine/core/LogListener.h"
#include "engine/device/Screen.h"
#include "engine/time/Timer.h"
#include "net/NetSystem.h"
#include "player/models/PlayerModel.h"
#include "ui/core/UIManager.h"
#include "ui/tools/Sight.h"

namespace {

// Seconds until a reply: as on a phone's line, or what KEL_LATENESS says.
double Lateness() {
    const char* wanted = std::getenv("KEL_LATENESS");
    return wanted ? std::atof(wanted) : 0.35;
}

// KEL_PATIENCE=0.05 gives each request up after that many seconds, so that nearly every answer comes late.
void GiveUpSoon() {
    const char* wanted = std::getenv("KEL_PATIENCE");
    if (!wanted) return;
    // Posted before the returns below, so that the check goes on even while there is no net
    // system.
    Timer::Post(&GiveUpSoon);
    if (!HasSystems() || !Systems().Net()) return;
    SFSClientAgent& line = Systems().Net()->SFS();
    for (const Ref<SFSCommand>& each : line.Awaited()) {
        const bool cutsTheLine = each->TimeoutBehavior == EnumTimeoutBehavior::Alert;
        // With a patience of 0.05, a request sent 0.03 seconds ago is left for a later pass. Those
        // that end in an alert are spared however old they are.
        if (cutsTheLine || each->IsTimeOut() || each->SecondsSinceSend() < std::atof(wanted)) continue;
        each->TimeoutInSec = 0;  // its time is up
        each->CheckTimeoutAndNotify();
        if (each->TimeoutBehavior == EnumTimeoutBehavior::ReSend) each->MarkAsResend();
        line.StopWaitingFor(each);
    }
}

// Live servers send some lists in the one form, some in the other. Where a test fails only with these, the client reads
// a list in a single form.
bool IsSentOtherLists() {
    if (const char* wanted = std::getenv("KEL_OTHER_LISTS")) return std::atoi(wanted) != 0;
    const testing::TestInfo& test = *testing::UnitTest::GetInstance()->current_test_info();
    // The form hangs on the test's name alone, so a failure comes back when the test is run by
    // itself. Renaming a test can switch its form.
    return std::hash<std::string>()(Format("{0}.{1}", test.test_suite_name(), test.name())) % 2 == 1;
}

std::mutex loggedErrorsLock;  // workers log, too
std::vector<std::string> loggedErrors, loggedWarnings;
std::optional<Log::Listener> hears;

// Any kind other than Log and Warning counts as an error and can fail the test. The text is
// copied, as the view needn't outlive the call.
void KeepErrors(LogKind kind, std::string_view text) {
    if (kind == LogKind::Log) return;
    const std::lock_guard lock(loggedErrorsLock);
    (kind == LogKind::Warning ? loggedWarnings : loggedErrors).emplace_back(text);
}

}  // namespace

void PlayTest::SetUp() {
    TakeErrors();
    loggedWarnings.clear();
    // Listens before the program starts, so that errors of the start count too.
    hears.emplace(KeepErrors);
    GameTest::SetUp();
    Begin();
}

void PlayTest::Begin() {
    // KEL_SCREEN=720x1600 shows every test on another phone.
    const char* other = std::getenv("KEL_SCREEN");
    // Both numbers must be read: "720" alone leaves the fixture's own size.
    if (int width = 0, height = 0; other && std::sscanf(other, "%dx%d", &width, &height) == 2)
        ScreenSize = {static_cast<float>(width), static_cast<float>(height)};
    Screen::SetSize(static_cast<int>(ScreenSize.x), static_cast<int>(ScreenSize.y));
    if (Downloads)
        Server->ServeContent();
    else
        Server->WithholdContent();
    DevLine::Current().Lateness = Lateness();
    DevLine::Current().SendsOtherLists = IsSentOtherLists();
    // Comes after the settings above and before the login, so an override can still change either.
    BeforeLogin();
    EnterGame();
    GiveUpSoon();
    if (!BeginsAtHome) return;
    ComeHome();
    Run(0.5);
}

void PlayTest::PlayAs(const std::string& kind) {
    // Must be set before the restart, which is to begin with the new kind of player.
    PlayerKind = kind;
    StartAgain();
    Begin();
}

void PlayTest::TearDown() {
    // Logged while the listener still hears, so an unknown command is an error like others and
    // ExpectError can allow it.
    if (Server)
        for (const std::string& command : Server->Unknown) Log::Error("the game server doesn't know {0}", command);
    GameTest::TearDown();
    hears.reset();

    std::vector<std::string> errors = TakeErrors();
    // Each expected part removes every error that contains it. If "late" and "a late reply" are
    // both expected and only "a late reply" was logged, the first takes it and the second is
    // reported as missing.
    for (const std::string& part : mExpectedErrors)
        if (std::erase_if(errors, [&](const std::string& each) { return each.find(part) != each.npos; }) == 0)
            ADD_FAILURE() << "No error was logged that says: " << part;
    std::ranges::sort(errors);
    // Drops only equal neighbours, hence the sorting: an error logged in each frame is reported
    // once.
    errors.erase(std::unique(errors.begin(), errors.end()), errors.end());
    for (const std::string& error : errors) ADD_FAILURE() << "An error was logged: " << error;
}

std::vector<std::string> PlayTest::TakeErrors() {
    const std::lock_guard lock(loggedErrorsLock);
    // Taking and emptying are one step under the lock, so no worker's error falls between them.
    return std::exchange(loggedErrors, {});
}

std::vector<std::string> PlayTest::Warnings() {
    const std::lock_guard lock(loggedErrorsLock);
    return loggedWarnings;
}

void PlayTest::Gallery(const std::vector<Exhibit>& exhibits, Here here) {
    for (const Exhibit& each : exhibits) {
        const testing::ScopedTrace trace(here.file_name(), static_cast<int>(here.line()), each.name);
        const std::string before = Sight().Describe();
        each.open();
        Run(1);
        // Compares what is on the screen before and after, so an opener that silently does nothing
        // is noticed even where the exhibit names no words.
        EXPECT_NE(Sight().Describe(), before) << "nothing has opened";
        EXPECT_FALSE(UIManager::IsWaitingInterfaceVisible());
        if (!each.says.empty()) EXPECT_TRUE(Sees(each.says)) << each.says;
        Look(each.name, {}, here);
        CloseWindows();
    }
}

void PlayTest::CloseWindows() {
    UIManager::BackToUIMain();
    Run(0.5);
}

EnumActivityEventType PlayTest::OnlyEvent() const {
    // Throws because there is no type to return.
    if (Server->Activities.size() != 1)
        throw std::logic_error("Of several events, or none, a test must name the one it means");
    return Activity_PanelConfig::GetActivityTypeById(*Server->Activities.begin());
}

void PlayTest::OpenEvent() { OpenEvent(OnlyEvent()); }

void PlayTest::OpenEvent(EnumActivityEventType type) {
    Systems().Activity()->ShowActivityView(type);
    Run(1);
}

bool PlayTest::HasDot() const { return HasDot(OnlyEvent()); }

bool PlayTest::HasDot(EnumActivityEventType type) { return GetActivityInfoByType(type)->Bulb.Value(); }

int64_t PlayTest::Gold() { return Me().Gold.Value(); }

int64_t PlayTest::Wood() { return Resources().GetCurResourceByType(EnumWorldResourceType::Wood); }

int64_t PlayTest::Food() { return Resources().GetCurResourceByType(EnumWorldResourceType::Food); }

int32_t PlayTest::Owned(int32_t item) { return Bag().GetItemCount(item); }

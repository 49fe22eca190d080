#include <optional>

#include "engine/core/LogListener.h"
#include "engine/device/PhoneBridge.h"
#include "engine/io/Files.h"
#include "engine/test/EngineTest.h"
#include "engine/text/Parse.h"
#include "engine/time/Zone.h"
#include "foundation/basic/logging/CriticalEvent.h"
#include "foundation/basic/logging/FileStreamLogger.h"
#include "foundation/basic/logging/Profiling.h"
#include "foundation/basic/logging/QNLogger.h"
#include "foundation/utils/device/GameExceptionHandler.h"

namespace {

// Each line has the number of its LogKind in front, "0" for an error and "3" for a plain line. It
// outlives a single test, so SetUp empties it.
std::vector<std::string> console;

class LoggingTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        Clock::SetUtcMs(DateTime::Of(2024, 3, 5, 14, 7, 9).ms + 42);
        Zone::Set("UTC0");
        console.clear();
        mHears.emplace([](LogKind kind, std::string_view line) {
            console.push_back(std::to_string(static_cast<int>(kind)) + std::string(line));
        });
    }
    void TearDown() override {
        mHears.reset();
        Zone::Set(nullptr);
        EngineTest::TearDown();
    }
    std::optional<Log::Listener> mHears;
    // The answer keeps a reference to lines, so the vector must live as long as the bridge may be
    // called.
    static void HearCrashReporter(std::vector<std::string>& lines) {
        PhoneBridge::Answer("CrashReporter", "log", [&lines](const BridgeArguments& arguments) {
            lines.push_back(arguments[0].ToText());
            return JsonValue();
        });
    }
};

TEST_F(LoggingTest, LinesCarryTheTimeAndReleasesShowErrorsOnly) {
    const std::string time = "[2024-03-05 14:07:09:042]=>";
    QNLogger::Log("a");
    QNLogger::GetState().infoLevelLog = false;
    QNLogger::Log("b");
    QNLogger::LogWarning("b");
    QNLogger::LogError("a{0}b", 1);
    // The arguments after the exception fill the format, and the exception's own text follows a
    // colon: "load x:boom".
    QNLogger::LogException("load {0}", std::runtime_error("boom"), "x");
    // Both "b" lines are missing, since the switch silences plain lines and warnings but neither
    // errors nor exceptions.
    EXPECT_EQ(console, (std::vector<std::string>{"3" + time + "a", "0" + time + "a1b", "0" + time + "load x:boom"}));
    EXPECT_NE(QNLogger::GetState().threadStack, "");
}

TEST_F(LoggingTest, FilesOfThisRunByCategory) {
    FileStreamLogger& logger = FileStreamLogger::Instance();
    const std::string root = Files::DataFolder() + "/QNLogger/20240305_14_07_09/";
    logger.LogLine(LoggerCategory::WorldMapTileData, "a");
    logger.LogFormat(LoggerCategory::WorldMapTileData, "{0}", 2);
    // Each dot and slash becomes an underscore, six in all, so the name can't lead out of the
    // category's folder.
    logger.LogLine(LoggerCategory::SystemsDump, "../../x", "line");
    EXPECT_EQ(Files::Read(root + "WorldMapTileData"), "a\n2\n");
    EXPECT_EQ(Files::Read(root + "SystemsDump/______x"), "line\n");

    // The sub-file above made SystemsDump a folder, so it can't be opened as a file. The second
    // line meets the remembered failure and logs nothing more.
    logger.LogLine(LoggerCategory::SystemsDump, "a folder stands there");
    logger.LogLine(LoggerCategory::SystemsDump, "a folder stands there");
    EXPECT_EQ(console.size(), 1u);  // told once

    // The folder's name counts whole seconds, so one must pass before Reset leads to a different
    // folder.
    Spend(1);
    logger.Reset();
    logger.Log(LoggerCategory::WorldMapTileData, "b");
    EXPECT_EQ(Files::Read(Files::DataFolder() + "/QNLogger/20240305_14_07_10/WorldMapTileData"), "b");
}

TEST_F(LoggingTest, CriticalStepsReachTheCrashReporter) {
    std::vector<std::string> lines;
    HearCrashReporter(lines);
    Spend(12.5);
    CriticalEvent::Begin(CriticalEventType::Module, "open city");
    CriticalEvent::Trace(CriticalEventType::AssetBundle, "not written");
    // 6 is UserSession and HttpNetwork together. The first is switched on, which is enough, and as
    // the sum has no name it is written as a number.
    CriticalEvent::Trace(CriticalEventType{6}, "x");
    CriticalEvent::End(CriticalEventType::SFSClient, "y");
    EXPECT_EQ(lines,
              (std::vector<std::string>{"CE(12.5) [Module B open city", "CE(12.5) [6 T x", "CE(12.5) [SFSClient E y"}));
    // SFSClient steps go to the loading log as well, without the letter of their operation.
    EXPECT_NE(LoadingEvent::DumpLoadingLog().find(":SFSClient->y;"), std::string::npos);
}

TEST_F(LoggingTest, AReportGoesOnWhenAStepFailsAndNeverReportsItself) {
    int tracked = 0;
    // Every line to the crash reporter fails here, yet the report has to get as far as the
    // tracker.
    PhoneBridge::Answer("CrashReporter", "log", [](const BridgeArguments&) -> JsonValue { throw BridgeError("gone"); });
    // The tracker raises a report of its own while one is running. It must not be called again for
    // that, so the count stays at 1.
    GameExceptionHandler::SetCrashTracker([&] {
        ++tracked;
        CriticalEvent::TraceException("inner", std::runtime_error("x"));
    });
    CriticalEvent::TraceException("outer", std::runtime_error("boom"));
    EXPECT_EQ(tracked, 1);
    EXPECT_EQ(std::count(console.begin(), console.end(), "0Exception:outer"), 1);
}

TEST_F(LoggingTest, ABadFormatIsReportedOnce) {
    std::vector<std::string> lines;
    HearCrashReporter(lines);
    QNLogger::InitDebug();
    // One argument is missing, so the format comes back unchanged and the listener hears of it.
    EXPECT_EQ(Format("{0} of {1}", 1), "{0} of {1}");
    EXPECT_EQ(std::count(lines.begin(), lines.end(), "message:Lang.Format:{0} of {1}"), 1);
    // Takes the listener away again, so that bad formats in later tests don't reach it.
    SetBadFormatListener(nullptr);
}

TEST_F(LoggingTest, TheLastLoadingStepsAreKept) {
    for (int i = 0; i < 250; ++i) LoadingEvent::Trace(std::to_string(i));
    const std::string dump = LoadingEvent::DumpLoadingLog();
    // 201 entries and the line with the time of the dump make 202. Of the steps 0 to 249 the first
    // 49 are gone, so the oldest one left is 49.
    EXPECT_EQ(Lines(dump).size(), 202u);
    EXPECT_EQ(Lines(dump)[1], "14:07:09:042:49;");
}

TEST_F(LoggingTest, TheNextRunSendsTheMarkOfACrash) {
    std::string sent;
    GameExceptionHandler::SetCrashTracker([&](const std::string& crash) { sent += crash; });
    // A warning leaves no mark, so the first report sends nothing. The exception leaves one, which
    // the next report sends and uses up; the last finds nothing.
    GameExceptionHandler::HandleException("", "", LogKind::Warning);
    GameExceptionHandler::ReportException();
    GameExceptionHandler::HandleException("", "", LogKind::Exception);
    GameExceptionHandler::ReportException();
    GameExceptionHandler::ReportException();
    EXPECT_EQ(sent, "Exception");
}

TEST_F(LoggingTest, SamplesMustPairUp) {
    using Category = SmartProfiler::Category;
    SmartProfiler& profiler = SmartProfiler::Instance();
    // Paint is switched off, so this isn't remembered; otherwise the next begin would complain
    // about an open sample.
    profiler.BeginSample(Category::Paint, "off");
    profiler.BeginSample(Category::None, "a");
    // The wrong name is logged and leaves "a" open, so the next line can still close it. That "c"
    // then begins without an error shows that it did.
    profiler.EndSample(Category::None, "b");
    profiler.EndSample(Category::None, "a");
    profiler.BeginSample(Category::None, "c");
    EXPECT_EQ(console, std::vector<std::string>{"0EndSample with wrong last sample name:a, name:b "});
}

}  // namespace

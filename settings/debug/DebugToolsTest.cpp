/*
 * Checks the developers' windows by working them as a finger would, and the classes behind them by
 * calling them directly. The fixture turns the debug switch on for each test and off again
 * afterwards, because the switch is static and would otherwise carry over. Window tests open a
 * window with Open, tap it with TapIn and then read the game's own state, with Frames in between
 * so that the game can draw and react. The places tapped are plain numbers measured in each
 * window's layout, so moving a control there means changing the numbers here.
 */
#include "settings/debug/DebugTools.h"

#include <gmock/gmock.h>

#include <fstream>
#include <sstream>
#include <thread>

#include "app/DebugToggles.h"
#include "app/KelGame.h"
#include "app/PerformenceAdaptor.h"
#include "app/SystemDump.h"
#include "devserver/PlayTest.h"
#include "engine/core/LogListener.h"
#include "engine/device/Device.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/io/Files.h"
#include "engine/ui/ToolGui.h"
#include "login/GameServerInfo.h"
#include "net/NetConfig.h"
#include "net/NetSystem.h"
#include "settings/debug/DebugWindow.h"
#include "settings/debug/DownloadWindow.h"
#include "settings/debug/GraphicsWindows.h"
#include "settings/debug/LogWindows.h"
#include "settings/debug/StateWindows.h"
#include "settings/debug/TestSystem.h"
#include "settings/debug/TestWindows.h"

namespace {

class DebugToolsTest : public PlayTest {
protected:
    void SetUp() override {
        // The base is set up first, since Frames needs a running game; the two frames then let the
        // tools notice the switch.
        PlayTest::SetUp();
        DebugToggles::IsEnableDebugWindow = true;
        Frames(2);
    }
    void TearDown() override {
        // Turned off while the game still exists, before the base takes it down.
        DebugToggles::IsEnableDebugWindow = false;
        PlayTest::TearDown();
    }

    static RenderWindowMgr& Windows() { return RenderWindowMgr::Instance(); }
    // A place of a window, in its own units from its upper left.
    static void TapIn(const RenderWindow& window, Vector2 place) {
        // Pixels of the screen for one unit of the tools. Windows are laid out from the top
        // downwards, while a finger's position counts from the lower edge, so y is turned round
        // below. The difference between the actual height and the design height is added because
        // windows are placed by the design height.
        const float unit = static_cast<float>(Screen::Width()) / ToolGui::Width;
        const Vector2 at = window.Place().Min() + place + Vector2{0, ToolGui::Height() - RenderWindow::DESIGN_SIZE.y};
        const Vector2 point{at.x * unit, static_cast<float>(Screen::Height()) - at.y * unit};
        // Moving, pressing and lifting are separate steps with frames between them, since the
        // windows look at the input once a frame and would miss a press that starts and ends
        // within one.
        Input::FingerMove(point);
        Frames(2);
        Input::FingerDown(point);
        Frames(2);
        Input::FingerUp(point);
        Frames(3);
    }
    template <class Window>
    static Ref<Window> Open(const char* name, int height = 600) {
        // Each call takes a fresh number, so one test may open several windows without two of them
        // sharing an id.
        const Ref<Window> window = Windows().RegisterWindow<Window>(++lastId, name, 470, height);
        window->Show();
        Frames(3);
        return window;
    }
    template <class Window>
    static void LookAt(const char* name) {
        const Ref<Window> window = Open<Window>(name);
        Picture(std::string("tools-") + name);
        // Hidden again so that it does not cover the next window's picture.
        window->Hide();
        Frames(2);
    }
    // Starts well above the ids that the menu's windows use, such as 11, and is shared by the
    // tests of this class.
    static inline int lastId = 100;
    // A file that cannot be read gives "none", so the expectation on its text fails with a
    // readable message.
    static std::string FileText(const std::string& path) { return Files::Read(path).value_or("none"); }
};

TEST_F(DebugToolsTest, TheMenuLeadsToItsWindowsAndIsGoneWithItsSwitch) {
    Ref<RenderWindow> menu = Windows().FindWindow(RenderWindowMgr::MainId);
    ASSERT_TRUE(menu);
    // Near the lower edge in the middle, where the menu's button lies; y counts upwards here,
    // unlike in TapIn.
    TapAt({static_cast<float>(Screen::Width()) / 2, 20});
    EXPECT_TRUE(menu->Visible());
    Picture("tools-menu");
    constexpr float firstEntry = 70, entry = 36;
    // The second entry: 70 + 36 = 106 units below the menu's upper edge. It must open window 11
    // and hide the menu.
    TapIn(*menu, {200, firstEntry + entry});
    const Ref<RenderWindow> orders = Windows().FindWindow(11);
    ASSERT_TRUE(orders);
    EXPECT_TRUE(orders->Visible());
    EXPECT_FALSE(menu->Visible());
    // A tap near the upper left of the opened window leads back to the menu.
    TapIn(*orders, {30, 40});
    EXPECT_TRUE(menu->Visible());

    // After the switch goes off, the tools' node must be gone from the game, not just hidden.
    DebugToggles::IsEnableDebugWindow = false;
    Frames(2);
    EXPECT_TRUE(KelGame::Instance()->GetNode()->Find("DebugTools") == nullptr);
}

// Has no expectations of its own: it opens the windows one after another and hands each picture a
// name such as "tools-towers".
TEST_F(DebugToolsTest, Gallery) {
    LookAt<TDWindow>("towers");
    LookAt<CommandDebugWindow>("orders");
    LookAt<DebugDumpWindow>("dumps");
    LookAt<UITestingWindow>("interface");
    LookAt<UIAlertViewExampleWindow>("alerts");
    LookAt<DebugWindow>("functions");
    LookAt<FontDebugWindow>("screen");
    LookAt<WorldMapDebugWindow>("map");
    LookAt<DebugConsoleWindow>("console");
    LookAt<DebugABTrackerConsoleWindow>("bundles");
    LookAt<DownloadServiceWindow>("downloads");
    LookAt<DebugOtherWindow>("other");
    LookAt<DebugStaticDataAdjustWindow>("adjust");
    LookAt<SceneViewerWindow>("nodes");
    LookAt<CameraDebugWindow>("camera");
    LookAt<TestBuildingLoadInfoWindow>("buildings");
    LookAt<QualitySettingWindow>("resolution");
    LookAt<DevicesInfoWindow>("device");
}

// ---- test commands ----

std::vector<std::vector<std::string>> calls;
// Keeps the words after the command, so a test can see both how often it ran and with what. The
// list outlives a test, so each user clears it first.
void Note(const TestCmdArgs& args) { calls.push_back(args.Raw()); }

TEST_F(DebugToolsTest, ALineRunsTheCommandThatIsMarkedWithItsFirstWord) {
    // One function under several words. The entry with an empty word is reported as an error, and
    // the other two still work.
    const TestUnit note("Note", &Note, {{1, "note", "keeps words"}, {"write", "the same"}, {"", "no word"}});
    ExpectError("Note needs the name of a command");
    const Ref<TestSystem> console = Make<TestSystem>(Systems());
    console->Load();
    calls.clear();
    // Four cases: a blank line does nothing and prints nothing; spaces around and between words
    // are dropped, leaving "7" and "x"; a command without arguments gets an empty list; "Note" is
    // unknown, because upper and lower case differ. A success is printed with the line as typed, a
    // failure with its first word alone.
    for (const char* line : {"   ", "  note  7 x ", "write", "Note 1"}) console->ExcuteInput(line);
    EXPECT_THAT(calls, testing::ElementsAre(testing::ElementsAre("7", "x"), testing::IsEmpty()));
    EXPECT_EQ(console->Output(), "'  note  7 x ' 执行成功！\n'write' 执行成功！\n'Note' 命令不存在！\n");
}

TEST_F(DebugToolsTest, TheLastCommandOfAWordCounts) {
    const Ref<TestAssembly> commands = Make<TestAssembly>();
    int sum = 0;
    commands->AddUnit("add", [&](const TestCmdArgs& args) { sum -= args.GetInt(0, 1); });
    // The order -1 puts this ahead of "add" in the list, although it was added later.
    commands->AddUnit({-1, "first", "has the first button"});
    ExpectError("'add' is defined twice");
    commands->AddUnit("add", [&](const TestCmdArgs& args) { sum += args.GetInt(0, 1) + args.GetInt(1, 10); });
    // "100" is read as 100 and "x" falls back to 10, so the sum is 110. Had the replaced
    // definition run as well, it would be 10.
    EXPECT_TRUE(commands->Excute("add", {"100", "x"}));
    EXPECT_EQ(sum, 110);
    EXPECT_EQ(commands->ToTestList().front().Cmd, "first");
    EXPECT_EQ(commands->GetAllNotes(), "add\t|\t\nfirst\t|\thas the first button\n");
    // Removing the word leaves nothing behind: the earlier definition does not come back.
    EXPECT_TRUE(commands->RemoveUnit({"add", ""}));
    EXPECT_FALSE(commands->Excute("add", {}));
}

TEST_F(DebugToolsTest, AWordThatIsNoNumberIsTheDefault) {
    const TestCmdArgs args({"2.5", "x", "3"});
    // "2.5" is no whole number, so as an integer it becomes the default 9, while as a float it is
    // kept. An index past the end or below zero gives the default too.
    EXPECT_THAT(args.GetToIntArray(9), testing::ElementsAre(9, 9, 3));
    EXPECT_THAT(args.GetToFloatArray(9), testing::ElementsAre(2.5f, 9, 3));
    EXPECT_EQ(args.GetFloat(3, 9), 9);
    EXPECT_EQ(args.GetString(-1, "none"), "none");
}

TEST_F(DebugToolsTest, TheConsoleTakesCommandsAndTheNextServer) {
    const TestUnit note("Note", &Note, {{"note", "keeps words"}});
    const Ref<TestConsoleWindow> console = Open<TestConsoleWindow>("commands");
    calls.clear();
    // The tap and the Return key together must run the command exactly once.
    TapIn(*console, {45, 90});
    Input::Press({Key::Return});
    Frames(2);
    Picture("tools-commands");
    EXPECT_EQ(calls.size(), 1u);

    constexpr Vector2 ownServer{20, 65};
    const Ptr<GameServerInfo> server = NetSystem::GameServer();
    const std::string configured = NetConfig::Instance().Server.SERVER_IP;
    // The first tap turns the own server on, which sets port 8090. The address is changed
    // afterwards, and two frames must pass without the window overwriting it; the second tap
    // brings back the configured address and port.
    TapIn(*console, ownServer);
    server->Ip = "10.0.0.1";
    Frames(2);
    EXPECT_EQ(server->Ip, "10.0.0.1");
    EXPECT_EQ(server->Port, 8090);
    Picture("tools-commands-server");
    TapIn(*console, ownServer);
    EXPECT_EQ(server->Ip, configured);
    EXPECT_EQ(server->Port, NetConfig::Instance().Server.SERVER_PORT);
}

TEST_F(DebugToolsTest, ThePerformanceFollowsTheChosenMode) {
    const Ref<PerformenceWindow> window = Open<PerformenceWindow>("performance", 360);
    Picture("tools-performance");
    constexpr Vector2 automatic{25, 200}, low{25, 175}, apply{230, 297};
    PerformenceAdaptor& adaptor = PerformenceAdaptor::Instance();
    std::vector<PerformenceType> heard;
    // The callback refers to the local list, so it must not be called after this test returns. It
    // is not called on registration either, so the list holds real changes alone.
    adaptor.SetPerformenceTypeChange([&](PerformenceType type) { heard.push_back(type); }, /*bActionAtFirst=*/false);
    TapIn(*window, low);
    EXPECT_THAT(heard, testing::IsEmpty());
    TapIn(*window, apply);
    EXPECT_EQ(adaptor.OperationType, PerformenceOperationType::Manual);
    // Tapping the chosen mode again clears the choice. Applying then keeps the mode that was set,
    // and the listener must not hear Low a second time.
    TapIn(*window, low);  // none is chosen now
    TapIn(*window, apply);
    EXPECT_THAT(heard, testing::ElementsAre(PerformenceType::Low));
    TapIn(*window, automatic);
    TapIn(*window, apply);
    // Automatic sets High as its type, so a change from Low is heard.
    EXPECT_THAT(heard, testing::ElementsAre(PerformenceType::Low, PerformenceType::High));
    EXPECT_EQ(adaptor.OperationType, PerformenceOperationType::Auto);
    adaptor.Clear();
}

TEST_F(DebugToolsTest, TheLogKeepsWhatAnyThreadWrites) {
    ExpectError("two");
    // Joined at once, so the error is complete before the warning is written, and both come before
    // the window exists: it must show what was logged earlier.
    std::thread([] { Log::Error("one of\ntwo lines"); }).join();
    Log::Warning("a warning");
    const Ref<LogWindow> log = Open<LogWindow>("log");
    Picture("tools-log");
    constexpr float bottom = 585;
    TapIn(*log, {70, bottom});
    Picture("tools-log-saved");
    const std::vector<Files::Found> saved = Files::FilesIn(LogWindow::logFolder());
    // Exactly one file is expected, so the folder must be empty when the test begins.
    ASSERT_EQ(saved.size(), 1u);
    const std::string text = FileText(saved[0].path);
    // An error is followed by an indented line, a warning by just the end of its own line.
    EXPECT_THAT(text, testing::HasSubstr("one of\ntwo lines\n\t"));
    EXPECT_THAT(text, testing::HasSubstr("\na warning\n"));
}

TEST_F(DebugToolsTest, ADumpIsAFileOfItsOwn) {
    std::string path;
    // The path is filled in by the call, and the result is the number of bytes written, or nothing
    // on failure.
    const auto size = SystemDumper::DumpAsStreamLog(EnumSystemDebugReportStyle::Brief, path);
    ASSERT_TRUE(size);
    const std::string text = FileText(path);
    EXPECT_EQ(static_cast<int64_t>(text.size()), *size);
    EXPECT_THAT(text, testing::StartsWith("system:\n\tplatform:"));
    EXPECT_THAT(text, testing::HasSubstr("\nSystems:\n\t"));

    ExpectError("DumpAsFile");
    // A folder is given where a file is needed, so the dump must report an error and return false.
    EXPECT_FALSE(SystemDumper::DumpAsFile(EnumSystemDebugReportStyle::Brief, Files::DataFolder()));
}

}  // namespace

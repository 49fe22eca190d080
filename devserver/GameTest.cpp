/*
 * Plays the whole game in one process: StartGame makes a DevServer, lets it serve this program and
 * starts the client. The methods that look wait in LetRepliesCome for requests on their way, then
 * read the screen through a new Sight. Those that tap a label or node aim through TakeAim, which
 * runs frames until the target can be hit, then touch through Input and let the game settle in
 * Rest. These waits share the count of requests in DevLine::Current. When a target or an awaited
 * state doesn't come in time, GiveUp reports what is on the screen and ends the test.
 */
#include "devserver/GameTest.h"

#include <cmath>

#include "app/KelGame.h"
#include "city/buildings/BuildingSystem.h"
#include "devserver/DevLine.h"
#include "devserver/DevMood.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/PressMemory.h"
#include "engine/ui/controls/ScrollArea.h"
#include "engine/ui/text/InputField.h"
#include "engine/world/Camera.h"
#include "login/LoginSystem.h"
#include "scene/camera/CameraLayer.h"
#include "scene/core/SceneContext.h"
#include "scene/home/HomeLayer.h"
#include "ui/core/UIManager.h"
#include "ui/tools/Sight.h"

namespace {

// All in seconds of Clock::RealTime. The limit for replies keeps a test going when one is planned
// to come later than that.
constexpr double secondsToAim = 3, secondsAfterTap = 0.5, maxSecondsForReplies = 2;

bool AreRequestsOnTheWay() { return DevLine::Current().OnTheWay > 0; }

// He looks when what is on its way has been answered, and is shown. Who wants to see what is there before a reply plans
// a longer delay: Server->Answer.
void LetRepliesCome() {
    // With nothing on its way no frame runs, so several looks in a row see the same moment.
    if (!AreRequestsOnTheWay()) return;
    for (const double end = Clock::RealTime() + maxSecondsForReplies; AreRequestsOnTheWay() && Clock::RealTime() < end;)
        Engine::RunFrame();
    for (int frame = 0; frame < 3; ++frame) Engine::RunFrame();
}

// As long after what he did as after the last reply to it.
void Rest() {
    const double end = Clock::RealTime() + maxSecondsForReplies;
    // With steps of 25 ms this is 20 frames.
    const auto frames = std::lround(secondsAfterTap / Clock::StepFrame);
    for (auto left = frames; left > 0 && Clock::RealTime() < end; --left) {
        Engine::RunFrame();
        // A request on its way starts the count anew, so the full half second passes after the
        // last reply, unless the limit of two seconds ends it sooner.
        if (AreRequestsOnTheWay()) left = frames;
    }
}

bool HasArrived(SceneType scene) {
    return Scenes().CurrentSceneType() == scene && !Scenes().LayerManager.InSwitching();
}

// What follows could only fail as well, or crash.
[[noreturn]] void GiveUp(const std::string& problem, GameTest::Here here) {
    const testing::TestPartResult failure(testing::TestPartResult::kFatalFailure, here.file_name(), here.line(), "");
    // GTEST_FAIL_AT contains a return, which this function may not have, so a lambda holds it. It
    // records the failure; the exception then only ends the test, as googletest takes an
    // AssertionException for one that is already reported.
    [&] { GTEST_FAIL_AT(here.file_name(), here.line()) << problem << ". " << GameTest::WhatHeSees(); }();
    throw testing::AssertionException(failure);
}

// Until it can be reached, has come to rest, and was there long enough to be read.
Vector2 TakeAim(const std::function<Sight::Aim(const Sight&)>& aimAt, GameTest::Here here) {
    const double end = Clock::RealTime() + secondsToAim;
    for (Sight::Aim last;; Engine::RunFrame()) {
        const Sight::Aim aim = aimAt(Sight());
        const bool isLate = Clock::RealTime() > end;
        // Compares two looks that are one frame apart, so a window that still slides in isn't
        // tapped where it was a moment ago.
        const bool rests = aim.point && last.point && Distance(*last.point, *aim.point) < 2;
        const bool isMeant = rests && PressMemory::Counts(*aim.point);
        // Once time is up, a point that can be reached is good enough, even if it still moves.
        // Only a target without one makes the test give up.
        if (aim.point && (isLate || isMeant)) return *aim.point;
        if (isLate) GiveUp(aim.problem, here);
        last = aim;
    }
}

// Where the front controls of a kind are, if a finger reaches them.
template <class Control>
std::vector<Sight::Thing> Reachable(const Sight& sight) {
    // Returns copies, because callers pass a temporary Sight that is gone before they use the
    // result.
    std::vector<Sight::Thing> found;
    for (const Sight::Thing* each : sight.With<Control>())
        if (sight.AimAt(each->node).point) found.push_back(*each);
    return found;
}

void MoveFinger(Vector2 from, Vector2 way, int framesHeld) {
    Input::FingerDown(from);
    // A frame runs before each move, so the press and the ten moves are seen one by one. A way of
    // 200 goes in steps of 20.
    for (int step = 1; step <= 10; ++step) {
        Engine::RunFrame();
        Input::FingerMove(from + way * (static_cast<float>(step) / 10));
    }
    for (int frame = 0; frame < framesHeld; ++frame) Engine::RunFrame();
    Input::FingerUp(from + way);
}

// Drags a list by that part of what it shows. False: it was at its end, or is gone.
bool ScrollOn(const Sight::Thing& list, float part) {
    const Ref<ScrollArea> area = list.node ? list.node->Get<ScrollArea>() : nullptr;
    if (!area) return false;
    const Vector2 before = area->Content()->AnchoredPosition();
    const float length = area->Content()->LocalRect().height;
    // A positive part drags up or to the left, which brings what comes later in the list. In a
    // list 400 high, 0.45 drags by 180.
    const Vector2 way = area->Vertical ? Vector2{0, list.shown.height} : Vector2{-list.shown.width, 0};
    MoveFinger(list.shown.Center(), way * part, 10);
    Rest();
    // The frames that Rest ran may have removed the list.
    if (!area) return false;
    const bool hasGrown = area->Content()->LocalRect().height > length + 1;  // its next page has come
    // A list that stood still but grew isn't at its end. A move of less than 5 counts as none.
    return hasGrown || Distance(before, area->Content()->AnchoredPosition()) >= 5;
}

}  // namespace

void GameTest::SetUp() {
    EngineTest::SetUp();
    StartGame();
}

void GameTest::TearDown() {
    Server = nullptr;
    EngineTest::TearDown();
}

void GameTest::StartGame() {
    Server = Make<DevServer>(PlayerKind);
    // Set before the game starts, so that it is in place when the player is made.
    Server->On("made", [](DevPlayer& player, const DevValue&) {
        DevValue& user = player.Data["user"];
        if (user["name"].Text() == "Ada") user["name"] = user["nickName"] = "Ada<i>";  // Look finds who obeys it
    });
    Server->ServeThisProgram();
    KelGame::Start();
}

void GameTest::StartAgain() {
    // The server goes while the engine still runs, and StartGame makes another with the same
    // PlayerKind.
    Server = nullptr;
    Engine::Stop();
    Engine::Start();
    StartGame();
}

// ---- where he is ----

void GameTest::EnterGame() { KelGame::Instance()->EnterGame(); }

bool GameTest::IsHome() { return HasArrived(SceneType::Home); }

void GameTest::ComeHome(Here here) { WaitUntil(IsHome, 50, here); }

void GameTest::Relogin(Here here) {
    LoginSystem::Relogin(ShowLoadingView | WithoutTestUi, EnumLoginJumpTarget::Home, "test");
    // He is still home right after the call, so without waiting for him to leave, ComeHome would
    // return at once, before the new login.
    WaitUntil([] { return !IsHome(); }, 5, here);
    ComeHome(here);
    Rest();
}

void GameTest::Arrive(SceneType scene, Here here) {
    Frame();
    LetRepliesCome();  // he may be on his way from one such scene to the next
    WaitUntil([scene] { return HasArrived(scene) && !UIManager::IsInTransaction(); }, 30, here);
}

void GameTest::WaitUntil(const std::function<bool()>& isSo, double seconds, Here here) {
    // The condition is checked before the clock, so one that holds already costs no frame, and one
    // that comes true in the last frame still counts.
    for (const double end = Clock::RealTime() + seconds; !isSo(); Frame())
        if (Clock::RealTime() > end) GiveUp("what he waits for doesn't come", here);
}

// In steps, so that the client doesn't take it for a sleep. All sides do their work of a second in each: so the hours
// before the last minutes pass in longer ones.
void GameTest::Skip(double seconds) {
    LetRepliesCome();
    const double lateness = std::exchange(DevLine::Current().Lateness, 0);  // one of them would take a whole step
    constexpr double step = 4, lastMinutes = 600, longStep = 30;
    const double end = Clock::RealTime() + seconds;
    // What is left is read from the clock each time, as the frames in between take time too.
    // Skipping 700 seconds takes three steps of 30, then steps of 4 from about 610 on.
    for (double left = seconds; left > 0; left = end - Clock::RealTime()) {
        Spend(left > lastMinutes + longStep ? longStep : std::min(step, left));
        Frame();
    }
    DevLine::Current().Lateness = lateness;
    Run(2.2);  // a second's tick may follow from what another one did
}

// ---- what he sees ----

std::string GameTest::WhatHeSees() {
    // Doesn't wait for replies, unlike Sees, so GiveUp describes the very moment of the failure.
    std::string seen = "He is in the scene " + EnumText(Scenes().CurrentSceneType());
    if (Scenes().LayerManager.InSwitching()) seen += ", on his way";
    if (UIManager::IsWaitingInterfaceVisible()) seen += ", waiting for a reply";
    return seen + ", and sees, from the front:" + Sight().Describe();
}

testing::AssertionResult GameTest::Sees(std::string_view words) {
    LetRepliesCome();
    // The description goes into the result, so a failed expectation prints the whole screen.
    return testing::AssertionResult(!Sight().Labels(words).empty()) << WhatHeSees();
}

testing::AssertionResult GameTest::SeesNode(std::string_view path) {
    LetRepliesCome();
    return testing::AssertionResult(!Sight().Named(path).empty()) << WhatHeSees();
}

Ptr<Node> GameTest::NodeNamed(std::string_view path, Here here) {
    LetRepliesCome();
    const Sight sight;
    const auto named = sight.Named(path);
    if (named.empty()) GiveUp("no node " + std::string(path) + " is shown", here);
    return named[0]->node;
}

std::string GameTest::TextOf(std::string_view path, Here here) {
    const Ptr<Node> node = NodeNamed(path, here);
    const Sight sight;
    std::string words;
    // Each label goes in front of those found before it: finding "B" and then "A" gives "A B".
    for (const Sight::Thing* label : sight.Labels())
        if (label->node->IsUnder(node)) words = label->words + (words.empty() ? "" : " ") + words;
    return words;
}

void GameTest::Look(const std::string& name, const std::vector<std::string>& meant, Here here) {
    LetRepliesCome();
    Picture(name);
    // A fault is accepted if it contains one of the meant texts. The others don't end the test, so
    // a single run lists them all.
    for (const std::string& fault : Sight().Faults())
        if (std::ranges::none_of(meant, [&](const std::string& each) { return fault.find(each) != fault.npos; }))
            ADD_FAILURE_AT(here.file_name(), here.line()) << name << ": " << fault;
}

// ---- what he does ----

void GameTest::Press(std::string_view words, std::string_view beside, Here here) {
    TapAt(TakeAim([&](const Sight& sight) { return sight.AimAtWords(words, beside); }, here));
    Rest();
}

void GameTest::Tap(std::string_view path, std::string_view beside, Here here) {
    TapAt(TakeAim([&](const Sight& sight) { return sight.AimAtNode(path, beside); }, here));
    Rest();
}

void GameTest::Tap(Ptr<Node> node, Here here) {
    // TakeAim runs frames between its looks, in which the node may go, so the lambda keeps a Ref.
    const Ref<Node> held = node;
    TapAt(TakeAim([&](const Sight& sight) { return sight.AimAt(held); }, here));
    Rest();
}

// As soon as it counts there.
void GameTest::TapAt(Vector2 point) {
    // Returns at once after a TakeAim that found the point ready. For other callers it waits up to
    // three seconds, then taps all the same.
    for (const double end = Clock::RealTime() + secondsToAim; !PressMemory::Counts(point) && Clock::RealTime() < end;)
        Frame();
    Input::FingerDown(point);
    Frames(2);
    Input::FingerUp(point);
    Frames(2);
}

void GameTest::TapBuilding(EnumBuildingType type, Here here) {
    const Ref<BuildingLogic> building = Systems().Building()->LogicCtrl().GetBuildingLogicByBuildingType(type);
    if (!IsHome() || !building || !building->BuildingRenderer()) GiveUp("no " + EnumText(type) + " stands here", here);
    Scenes().Layer<HomeLayer>()->FocusBuilding(*building, false);
    Run(1);
    // The place on the screen is worked out after the second that follows the focusing, since the
    // camera's move changes it.
    TapAt(OnScreen(building->BuildingRenderer()->Center->Position()));
    Run(1);
}

void GameTest::PressBack() {
    Input::Press({Key::Back, ""});
    Rest();
}

void GameTest::Type(std::string_view text, std::string_view path, Here here) {
    const std::vector<Sight::Thing> fields = Reachable<InputField>(Sight());
    Ptr<Node> node = fields.empty() ? nullptr : Ptr<Node>(fields[0].node);
    if (!path.empty()) node = NodeNamed(path, here);
    const Ref<InputField> field = node ? node->GetBelow<InputField>() : nullptr;
    if (!field) GiveUp("there is no field to type into", here);
    // The tap comes first, so that the keys go to this field. Control-A and Backspace then empty
    // it, and an empty text leaves it so.
    Tap(field->GetNode(), here);
    Input::Press({.key = Key::A, .control = true});
    Input::Press({Key::Backspace, ""});
    const bool ends = text.ends_with('\n');
    // ends counts as 1 here: "Ada\n" types "Ada" and then presses Return, while "Ada" is typed
    // whole without it.
    Input::Type(std::string(text.substr(0, text.size() - ends)));
    if (ends) Input::Press({Key::Return, "\n"});
    Rest();
}

void GameTest::Slide(float part, Here here) {
    const std::vector<Sight::Thing> sliders = Reachable<Slider>(Sight());
    if (sliders.empty()) GiveUp("there is no slider", here);
    const Rect rail = sliders[0].shown;
    // The finger starts in the middle, so the way is measured from there. On a rail 200 wide, 0.75
    // moves it 50 to the right and 0 moves it 100 to the left.
    MoveFinger(rail.Center(), {rail.width * (part - 0.5f), 0}, 1);
    Rest();
}

void GameTest::ScrollTo(std::string_view words, Here here) {
    const auto isThere = [&] {
        const Sight sight;
        // A label that the edge of its list cuts off doesn't count: the part shown must be as
        // large as the whole, to within 1.
        return std::ranges::any_of(sight.Labels(words), [](const Sight::Thing* label) {
            return Distance(label->shown.Size(), label->whole.Size()) < 1;
        });
    };
    constexpr int maxPages = 200;
    // The lists are gathered once, before any drag. Each is dragged to its end and then back to
    // its start. Less than half a page at a time makes the views overlap, so no label is passed
    // over between two of them.
    for (const Sight::Thing& list : Reachable<ScrollArea>(Sight()))
        for (const float onwards : {0.45f, -0.45f})
            for (int page = 0; page < maxPages; ++page) {
                if (isThere()) return;
                if (!ScrollOn(list, onwards)) break;
            }
    // The last drag may have brought it, and a screen without lists hasn't been checked yet.
    if (!isThere()) GiveUp("no list says \"" + std::string(words) + "\"", here);
}

void GameTest::Drag(Vector2 from, Vector2 way) {
    MoveFinger(from, way, 1);
    Run(1);
}

void GameTest::Pinch(float from, float to) {
    // The fingers lie on both sides of the middle: 0.2 apart puts them at 0.4 and 0.6 of the
    // width.
    const auto place = [](float apart, int finger) { return Part(0.5f + (finger ? apart : -apart) / 2, 0.5f); };
    for (int finger : {0, 1}) Input::FingerDown(place(from, finger), finger);
    for (int step = 1; step <= 10; ++step) {
        Frame();
        const float apart = from + (to - from) * static_cast<float>(step) / 10;
        for (int finger : {0, 1}) Input::FingerMove(place(apart, finger), finger);
    }
    Frame();
    for (int finger : {0, 1}) Input::FingerUp(place(to, finger), finger);
    Run(1);
}

Vector2 GameTest::Part(float x, float y) { return {Screen::Size().x * x, Screen::Size().y * y}; }

Vector2 GameTest::OnScreen(const Vector3& inScene) {
    LetRepliesCome();
    return Scenes().Layer<CameraLayer>()->CurrentCamera()->GetCamera()->Target()->WorldToScreen(inScene).XY();
}

// ---- the server's side ----

SFSObject GameTest::Sent(std::string_view command) const {
    // Searches all that Received holds, so a command sent before the latest tap is found as well.
    const std::vector<SFSObject> all = AllSent(command);
    return all.empty() ? SFSObject(nullptr) : all.back();
}

std::vector<SFSObject> GameTest::AllSent(std::string_view command) const {
    std::vector<SFSObject> bodies;
    for (const SFSFrame& frame : Server->Received)
        if (frame.Name == command) bodies.push_back(frame.Data);
    return bodies;
}

void GameTest::JoinAlliance(const std::string& uid, int32_t rank) {
    // The uid must be that of an alliance the server has, as the result of Find is used directly.
    DevAlliances::Join(Player(), *DevAlliances::Find(*Server, uid), rank);
}

double GameTest::UntilMidnight() { return static_cast<double>(Player().NextMidnight() - Player().Now()) / 1000; }

// The server begins it a moment later than it has told. An open page shows the new one all the same.
void GameTest::BeginNextDay() {
    constexpr int64_t late = 2000;
    constexpr double evening = 5, morning = 13;  // pages ask up to ten seconds late
    // Skip runs 2.2 seconds more at its end, so about 2.8 are left before midnight.
    Skip(UntilMidnight() - evening);
    DevMood::Current().LateMs = late;
    // Measured anew after Skip, so it ends 13 seconds past midnight. That covers the 2 seconds by
    // which the server is late and the ten in which pages ask, with one to spare.
    Run(UntilMidnight() + morning);
    DevMood::Current().LateMs = 0;
}

/*
 * Runs scene switches over layers that merely write down what is asked of them, then compares the
 * lines with the order expected. Hooks, and after ListenToAll the system actions too, report
 * through Note into one shared list, steps. Hooks take no frames by default, so a switch has ended
 * by the time its request returns, and StepsTo can hand back the whole record. Tests of waiting
 * set waits on a layer and move on with Frames; tests of faults name the hook that throws in
 * failing.
 */
#include "app/KelSystemManager.h"
#include "engine/test/EngineTest.h"
#include "scene/core/SceneSystem.h"

namespace {

using State = SceneStateType;
using Steps = std::vector<std::string>;

// A line for each step of a switch, with the layers that took it, and the actions of systems as !scene(argument).
Steps steps;
std::string failing;  // "home.PreEnter": that hook throws

// Joins calls of the same step into one line, and starts a new one when the step changes. The
// match is by prefix: a bare "PreSwitch" from an action still joins "PreSwitch(None Login):
// ground", while "under still" after "under: home" opens its own line.
void Note(const std::string& step, const std::string& who) {
    if (steps.empty() || !steps.back().starts_with(step)) steps.push_back(step + ":");
    steps.back() += " " + who;
}

template <SceneType scene, LayerType kind>
struct RecordingLayer : ILayerInterface {
    std::string name;
    int waits = 0;  // frames that each step takes
    bool entersAgain = false;
    RecordingLayer(SceneObjectContext& context, const char* name) : ILayerInterface(context, scene, kind), name(name) {}

    // Runs as a plain function, not as a coroutine, so the note, the state check and the throw
    // happen during the hook call itself. The note comes first, so a failing hook is recorded too.
    // Without waits it returns an empty routine, which RunHook does not wait for.
    Routine Do(State step, std::vector<SceneType> scenes = {}) {
        std::string text;
        for (SceneType each : scenes) text += (text.empty() ? "" : " ") + EnumText(each);
        Note(EnumText(step) + "(" + text + ")", name);
        EXPECT_EQ(StateType(), step);
        if (failing == name + "." + EnumText(step)) throw std::runtime_error("fault");
        return waits ? Take(waits) : Routine();
    }
    Routine Take(int frames) {
        for (int i = 0; i < frames; ++i) co_await Wait::Frame();
    }
    Routine OnPreSwitch(SceneType from, SceneType to) override { return Do(State::PreSwitch, {from, to}); }
    Routine OnSwitching(SceneType from, SceneType to) override { return Do(State::Switching, {from, to}); }
    Routine OnPostSwitch(SceneType from, SceneType to) override { return Do(State::PostSwitch, {from, to}); }
    Routine OnPreEnter(SceneType from, SceneType to) override { return Do(State::PreEnter, {from, to}); }
    Routine OnEntering(SceneType from, SceneType to) override { return Do(State::Entering, {from, to}); }
    Routine OnPostEnter(SceneType from, SceneType to) override { return Do(State::PostEnter, {from, to}); }
    Routine OnPreExit(SceneType to) override { return Do(State::PreExit, {to}); }
    Routine OnExiting(SceneType to) override { return Do(State::Exiting, {to}); }
    Routine OnPostExit(SceneType to) override { return Do(State::PostExit, {to}); }
    Routine OnPreReturn(SceneType to) override { return Do(State::PreReturn, {to}); }
    Routine OnReturning(SceneType to) override { return Do(State::Returning, {to}); }
    Routine OnPostReturn(SceneType to) override { return Do(State::PostReturn, {to}); }
    // A cleared layer is given its own scene rather than the next one, hence "Clear(Login): login"
    // on the way from Login to Home.
    Routine OnClear(SceneType own) override { return Do(State::Clear, {own}); }
    // These hooks are called on the layer below without a change of its state, so they go through
    // Over, which checks none. OnOpenFloating is not overridden and leaves no line between the
    // two.
    Routine OnPreOpenFloating() override { return Over("under"); }
    Routine OnPostOpenFloating() override { return Over("under still"); }
    Routine Over(const char* step) {
        Note(step, name);
        return {};
    }
    bool IsEnteredAgain() const override { return entersAgain; }
    void OnPreLeave() override { Note("PreLeave", name); }
    void OnDestroy() override { Note("Destroy", name); }
};

// Gives each layer a class of its own, so that a test can fetch it by type, as in
// TryGetLayer<Views>().
#define RECORDING_LAYER(Class, name, scene, kind)                                      \
    struct Class : RecordingLayer<SceneType::scene, LayerType::kind> {                 \
        explicit Class(SceneObjectContext& context) : RecordingLayer(context, name) {} \
    };
// Ground, Effects and Views have no scene and act as services. Effects is not Common, so it shows
// up in plain switches but is absent when a scene is returned to or a floating one opens.
RECORDING_LAYER(Login, "login", Login, Scene)
RECORDING_LAYER(Home, "home", Home, Scene)
RECORDING_LAYER(Ground, "ground", None, Common)
RECORDING_LAYER(Effects, "effects", None, None)
RECORDING_LAYER(Views, "views", None, Common)
RECORDING_LAYER(Map, "map", BigMap, Scene)
RECORDING_LAYER(Zone, "zone", RTSZone, Floating)
RECORDING_LAYER(Battle, "battle", RTSBattle, Floating)

class SceneSwitchTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        manager = Make<KelSystemManager>(std::vector<SystemRegistration>());
        system = Make<SceneSystem>(*manager);
        // The order here is the order in which services appear within a recorded line: ground,
        // effects, views.
        Layers().OnInit({RegisterLayer<Login>(), RegisterLayer<Home>(), RegisterLayer<Ground>(),
                         RegisterLayer<Effects>(), RegisterLayer<Views>(), RegisterLayer<Map>(true),
                         RegisterLayer<Zone>(), RegisterLayer<Battle>()});
        // Both are globals and would otherwise carry over from the test before.
        steps.clear();
        failing.clear();
    }
    // The system refers to the manager, so it is let go first.
    void TearDown() override {
        system = nullptr;
        manager = nullptr;
        EngineTest::TearDown();
    }
    LayerManager& Layers() { return system->SceneContext().LayerManager; }
    SceneType Scene() { return system->SceneContext().CurrentSceneType(); }
    // A request that is dropped or finds no layer never calls its callback, so "done" marks only a
    // switch that ran through its plan.
    void Switch(SceneType type) {
        system->TrySwitchScene(type, [] { steps.push_back("done"); });
    }
    // Returns only what was recorded before the request came back; it is the full switch only if
    // no layer involved has waits.
    Steps StepsTo(SceneType type) {
        steps.clear();
        Switch(type);
        return std::exchange(steps, {});
    }
    void ListenToAll() {
        for (SceneType scene : EnumValues<SceneType>())
            for (State state : EnumValues<State>())
                system->AddSceneStateAction(scene, state, [=](SceneType argument) {
                    // The bare state name, without scenes, lets the action join the line of the
                    // layer hook just before it.
                    Note(EnumText(state), "!" + EnumText(scene) + "(" + EnumText(argument) + ")");
                });
        Layers().AfterSwitch.AddListener([] { steps.push_back("after"); });
    }
    Ref<KelSystemManager> manager;
    Ref<SceneSystem> system;
};

TEST_F(SceneSwitchTest, DrivesLayersAndActionsInTheirOrder) {
    ListenToAll();
    Frames(2);  // the map's layer comes a frame later
    // Actions hear the scene entered, except in PreEnter and Entering, where they hear the one
    // left: None here, Login in the next switch.
    EXPECT_EQ(StepsTo(SceneType::Login),
              (Steps{"PreSwitch(None Login): ground effects views login !Login(Login)",
                     "Switching(None Login): ground effects views login !Login(Login)",
                     "PostSwitch(None Login): ground effects views login !Login(Login)",
                     "PreEnter(None Login): ground effects views login !Login(None)",
                     "Entering(None Login): ground effects views login !Login(None)",
                     "PostEnter(None Login): ground effects views login !Login(Login)", "done", "after"}));
    // Only the old layer takes part in leaving, without the services. Clear calls no actions, so
    // its line has no "!" entry.
    EXPECT_EQ(StepsTo(SceneType::Home), (Steps{"PreExit(Home): login !Login(Home)", "Exiting(Home): login !Login(Home)",
                                               "PostExit(Home): login !Login(Home)",
                                               "PreSwitch(Login Home): ground effects views home !Home(Home)",
                                               "Switching(Login Home): ground effects views home !Home(Home)",
                                               "PostSwitch(Login Home): ground effects views home !Home(Home)",
                                               "PreEnter(Login Home): ground effects views home !Home(Login)",
                                               "Entering(Login Home): ground effects views home !Home(Login)",
                                               "PostEnter(Login Home): ground effects views home !Home(Home)",
                                               "Clear(Login): login", "done", "after"}));
    EXPECT_EQ(StepsTo(SceneType::BigMap).front(), "PreExit(BigMap): home !Home(BigMap)");
    EXPECT_EQ(StepsTo(SceneType::Home)[9], "Clear(BigMap): map");
    // PreReturn appears twice because the services' Entering runs between the layer's hook and its
    // actions.
    EXPECT_EQ(
        StepsTo(SceneType::Home),
        (Steps{"PreSwitch(Home Home): ground views", "Switching(Home Home): ground views",
               "PostSwitch(Home Home): ground views", "PreEnter(Home Home): ground views", "PreReturn(Home): home",
               "Entering(Home Home): ground views", "PreReturn: !Home(Home)", "Returning(Home): home !Home(Home)",
               "PostEnter(Home Home): ground views", "PostReturn(Home): home !Home(Home)", "done", "after"}));
    // No step follows Clear for a layer that was left, so it keeps that state. Effects sat out the
    // return but is in Update since the full switch before it.
    EXPECT_EQ(Layers().TryGetLayer<Map>()->StateType(), State::Clear);
    for (const Ref<ILayerInterface>& layer :
         {Ref<ILayerInterface>(Layers().TryGetLayer<Home>()), Ref<ILayerInterface>(Layers().TryGetLayer<Effects>())})
        EXPECT_EQ(layer->StateType(), State::Update);
}

TEST_F(SceneSwitchTest, AFloatingSceneOpensOverAnotherAndClosesAgain) {
    Frames(2);
    Switch(SceneType::Login);
    Switch(SceneType::Home);
    // Opening a floating scene leaves LastSceneType at Login, and that is what the services hear.
    // The zone's own switch steps get the scene below, Home; from PreEnter on both hear Login and
    // share a line.
    EXPECT_EQ(
        StepsTo(SceneType::RTSZone),
        (Steps{"under: home", "under still: home", "PreSwitch(Login RTSZone): ground views",
               "PreSwitch(Home RTSZone): zone", "Switching(Login RTSZone): ground views",
               "Switching(Home RTSZone): zone", "PostSwitch(Login RTSZone): ground views",
               "PostSwitch(Home RTSZone): zone", "PreEnter(Login RTSZone): ground views zone",
               "Entering(Login RTSZone): ground views zone", "PostEnter(Login RTSZone): ground views zone", "done"}));
    const SceneBasic& info = system->SceneContext().BasicInfo;
    EXPECT_EQ(std::tuple(info.SceneType, info.FloatingSceneType, info.PreFloatingSceneType),
              std::tuple(SceneType::Home, SceneType::RTSZone, SceneType::Home));
    EXPECT_EQ(Layers().TryGetLayer<Home>()->StateType(), State::Update);

    // Home is both the scene below and the target, so the plan is the zone's exit, a switch of the
    // common layers and one return, with no clearing.
    const Steps back = StepsTo(SceneType::Home);
    EXPECT_EQ(Steps(back.begin(), back.begin() + 3),
              (Steps{"PreExit(Home): zone", "Exiting(Home): zone", "PostExit(Home): zone"}));
    EXPECT_EQ(back[back.size() - 2], "PostReturn(Home): home");
    EXPECT_EQ(info.FloatingSceneType, SceneType::None);

    Switch(SceneType::RTSZone);
    EXPECT_EQ(StepsTo(SceneType::RTSBattle).front(), "PreExit(RTSBattle): zone") << "one floating scene after another";
    const Steps onward = StepsTo(SceneType::BigMap);
    EXPECT_EQ(onward[0], "PreExit(BigMap): battle");
    EXPECT_EQ(onward[3], "PreExit(BigMap): home");
    EXPECT_EQ(onward[onward.size() - 2], "Clear(Home): home");
    EXPECT_EQ(Scene(), SceneType::BigMap);
}

TEST_F(SceneSwitchTest, WaitsForRoutinesAndDropsRequestsMeanwhile) {
    Switch(SceneType::BigMap);
    EXPECT_TRUE(steps.empty()) << "the map's layer comes a frame later";
    EXPECT_FALSE(Layers().InSwitching());
    Frames(2);
    Layers().TryGetLayer<Views>()->waits = 3;
    Switch(SceneType::BigMap);
    Switch(SceneType::Login);
    EXPECT_TRUE(Layers().InSwitching());
    EXPECT_EQ(steps, Steps{"PreSwitch(None BigMap): ground effects views"});
    // Views takes 3 frames in each of six steps, 18 in all. After 17 its PostEnter is still
    // waiting, so the map's own hook has not been called yet.
    Frames(17);
    EXPECT_EQ(steps.back(), "PostEnter(None BigMap): ground effects views");
    Frames(1);
    EXPECT_FALSE(Layers().InSwitching());
    EXPECT_EQ(steps.back(), "done");
    EXPECT_EQ(Scene(), SceneType::BigMap);
}

TEST_F(SceneSwitchTest, ARequestFromTheClosingStepsComesAfterThem) {
    ListenToAll();
    Switch(SceneType::Login);
    Layers().TryGetLayer<Login>()->waits = 2;
    // The callback runs while its own switch is still in its closing steps. The new request must
    // be accepted there, yet start only once those are over.
    system->TrySwitchScene(SceneType::Home, [this] { steps.push_back("home"), Switch(SceneType::Login); });
    // Login's three exit steps take 2 frames each. Home then enters without waiting, which ends
    // the switching before Login's Clear has taken its own 2 frames.
    Frames(6);
    EXPECT_FALSE(Layers().InSwitching()) << "the old scene is still being cleared";
    EXPECT_EQ(steps.back(), "Clear(Login): login");
    Frames(2);
    const auto after = std::find(steps.begin(), steps.end(), "home");
    ASSERT_LT(after + 2, steps.end());
    EXPECT_EQ(after[1], "after");
    EXPECT_EQ(after[2], "PreExit(Login): home !Home(Login)");
    // The old switch must not reset the flag when it ends, since by then it is no longer the
    // latest one.
    EXPECT_TRUE(Layers().InSwitching());
    // Login is entered again in six steps of 2 frames.
    Frames(12);
    EXPECT_EQ(Scene(), SceneType::Login);
    EXPECT_EQ(steps.back(), "after");
    EXPECT_FALSE(Layers().InSwitching());
}

TEST_F(SceneSwitchTest, AFaultNeverEndsTheGame) {
    Switch(SceneType::Login);
    // This action stays registered for the whole loop, so every trip to Home meets a failing
    // action besides the failing hook.
    system->AddSceneStateAction(SceneType::Home, State::PostEnter, [](SceneType) { throw std::runtime_error("x"); });
    for (const char* hook : {"home.PreEnter", "views.Switching", "login.PreExit", "login.Clear"}) {
        failing = hook;
        EXPECT_EQ(StepsTo(SceneType::Home).back(), "done") << hook;
        EXPECT_EQ(StepsTo(SceneType::Login).back(), "done") << hook;
    }
}

TEST_F(SceneSwitchTest, ALayerMayWantToBeEnteredAgain) {
    Switch(SceneType::Home);
    Layers().TryGetLayer<Home>()->entersAgain = true;
    const Steps again = StepsTo(SceneType::Home);
    EXPECT_EQ(again.front(), "PreSwitch(Home Home): ground effects views home");
    EXPECT_EQ(again[5], "PostEnter(Home Home): ground effects views home");
    // Six steps and "done": the layer is entered anew without being exited or cleared first.
    EXPECT_EQ(again.size(), 7u);
}

TEST_F(SceneSwitchTest, TheSystemMayGoInTheMiddle) {
    Layers().TryGetLayer<Home>()->waits = 3;
    Switch(SceneType::Home);
    Frames(4);
    system->OnAboutToDismissNonPermanentSystems();
    steps.clear();
    system->OnUnloaded();
    // Had the stopped switch gone on, Home's remaining steps would show up in these frames.
    Frames(5);
    EXPECT_EQ(steps, (Steps{"PreLeave: login home ground effects views zone battle map",
                            "Destroy: login home ground effects views zone battle map"}));
}

TEST_F(SceneSwitchTest, AHundredTripsLeaveNothingBehind) {
    // The count starts after a first switch and ends in the same scene, so the one switch that
    // latestSwitch keeps alive is there both times.
    Switch(SceneType::Login);
    Frame();
    auto before = LiveObjects::Count();
    for (int i = 0; i < 100; ++i) {
        Switch(SceneType::Home);
        Switch(SceneType::Login);
        Frame();
    }
    EXPECT_EQ(LiveObjects::Count(), before);
}

}  // namespace

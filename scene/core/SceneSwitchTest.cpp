#include "app/KelSystemManager.h"
#include "engine/test/EngineTest.h"
#include "scene/core/SceneSystem.h"

namespace {

std::vector<std::string> calls;
std::string failing;  // the call that throws

struct RecordingLayer : ILayerInterface {
    std::string name;
    int waits = 0;  // frames that each step takes
    RecordingLayer(SceneObjectContext& context, const char* name, SceneType type, LayerType layerType)
        : ILayerInterface(context, type, layerType), name(name) {}

    Routine Note(std::string step, SceneType scene) {
        std::string call = name + "." + step + "(" + EnumText(scene) + ")";
        calls.push_back(call);
        if (call == failing) throw std::runtime_error("fault");
        return waits ? Take(waits) : Routine();
    }
    Routine Take(int frames) {
        for (int i = 0; i < frames; ++i) co_await Wait::Frame();
    }
    Routine OnPreSwitch(SceneType, SceneType to) override { return Note("PreSwitch", to); }
    Routine OnPreEnter(SceneType from, SceneType) override { return Note("PreEnter", from); }
    Routine OnPostEnter(SceneType, SceneType to) override { return Note("PostEnter", to); }
    Routine OnPreExit(SceneType to) override { return Note("PreExit", to); }
    Routine OnPostExit(SceneType to) override { return Note("PostExit", to); }
    Routine OnClear(SceneType own) override { return Note("Clear", own); }
    Routine OnReturning(SceneType to) override { return Note("Returning", to); }
};

struct LoginLayer : RecordingLayer {
    explicit LoginLayer(SceneObjectContext& c) : RecordingLayer(c, "login", SceneType::Login, LayerType::Scene) {}
};
struct HomeLayer : RecordingLayer {
    explicit HomeLayer(SceneObjectContext& c) : RecordingLayer(c, "home", SceneType::Home, LayerType::Scene) {}
};
struct CommonLayer : RecordingLayer {
    explicit CommonLayer(SceneObjectContext& c) : RecordingLayer(c, "common", SceneType::None, LayerType::Common) {}
};
struct EffectLayer : RecordingLayer {
    explicit EffectLayer(SceneObjectContext& c) : RecordingLayer(c, "effect", SceneType::None, LayerType::None) {}
};
struct MapLayer : RecordingLayer {
    explicit MapLayer(SceneObjectContext& c) : RecordingLayer(c, "map", SceneType::BigMap, LayerType::Scene) {}
};

class SceneSwitchTest : public EngineTest {
protected:
    using Calls = std::vector<std::string>;
    void SetUp() override {
        EngineTest::SetUp();
        manager = Make<KelSystemManager>(std::vector<SystemRegistration>());
        system = Make<SceneSystem>(*manager);
        system->Context().Layers.OnInit({RegisterLayer<LoginLayer>(), RegisterLayer<HomeLayer>(),
                                         RegisterLayer<CommonLayer>(), RegisterLayer<EffectLayer>(),
                                         RegisterLayer<MapLayer>(true)});
        calls.clear();
        failing.clear();
    }
    void TearDown() override {
        system = nullptr;
        manager = nullptr;
        EngineTest::TearDown();
    }
    void Switch(SceneType type) {
        system->TrySwitchScene(type, [] { calls.push_back("done"); });
    }
    Ref<KelSystemManager> manager;
    Ref<SceneSystem> system;
};

TEST_F(SceneSwitchTest, DrivesLayersAndActionsInTheirOrder) {
    Switch(SceneType::Login);
    EXPECT_EQ(std::exchange(calls, {}),
              (Calls{"common.PreSwitch(Login)", "effect.PreSwitch(Login)", "login.PreSwitch(Login)",
                     "common.PreEnter(None)", "effect.PreEnter(None)", "login.PreEnter(None)",
                     "common.PostEnter(Login)", "effect.PostEnter(Login)", "login.PostEnter(Login)", "done"}));
    system->AddSceneStateAction(SceneType::Home, SceneStateType::PreEnter,
                                [](SceneType type) { calls.push_back("action.PreEnter(" + EnumText(type) + ")"); });
    system->AddSceneStateAction(SceneType::Login, SceneStateType::PostExit,
                                [](SceneType type) { calls.push_back("action.PostExit(" + EnumText(type) + ")"); });
    Switch(SceneType::Home);
    EXPECT_EQ(
        std::exchange(calls, {}),
        (Calls{"login.PreExit(Home)", "login.PostExit(Home)", "action.PostExit(Home)", "common.PreSwitch(Home)",
               "effect.PreSwitch(Home)", "home.PreSwitch(Home)", "common.PreEnter(Login)", "effect.PreEnter(Login)",
               "home.PreEnter(Login)", "action.PreEnter(Login)", "common.PostEnter(Home)", "effect.PostEnter(Home)",
               "home.PostEnter(Home)", "login.Clear(Login)", "done"}));
    Switch(SceneType::Home);
    EXPECT_EQ(calls, (Calls{"common.PreSwitch(Home)", "common.PreEnter(Home)", "home.Returning(Home)",
                            "common.PostEnter(Home)", "done"}));
}

TEST_F(SceneSwitchTest, WaitsForRoutinesAndDropsRequestsMeanwhile) {
    Switch(SceneType::BigMap);
    EXPECT_TRUE(calls.empty()) << "the map's layer comes a frame later";
    Frame();
    Frame();
    system->Context().Layer<CommonLayer>()->waits = 3;
    Switch(SceneType::BigMap);
    Switch(SceneType::Login);
    EXPECT_TRUE(system->Context().Layers.InSwitching());
    EXPECT_EQ(std::exchange(calls, {}), (Calls{"common.PreSwitch(BigMap)"}));
    Frames(9);
    EXPECT_FALSE(system->Context().Layers.InSwitching());
    EXPECT_EQ(calls.back(), "done");
    EXPECT_EQ(system->Context().CurrentSceneType(), SceneType::BigMap);
}

TEST_F(SceneSwitchTest, AFaultOrANewRequestFromTheCallbackStillEndsTheSwitch) {
    Switch(SceneType::Login);
    failing = "home.PreEnter(Login)";
    system->AddSceneStateAction(SceneType::Home, SceneStateType::PostEnter,
                                [](SceneType) { throw std::runtime_error("x"); });
    system->TrySwitchScene(SceneType::Home, [this] { Switch(SceneType::Login); });
    EXPECT_FALSE(system->Context().Layers.InSwitching());
    EXPECT_EQ(system->Context().CurrentSceneType(), SceneType::Login);
    EXPECT_EQ(calls.back(), "done");
}

TEST_F(SceneSwitchTest, AHundredTripsLeaveNothingBehind) {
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

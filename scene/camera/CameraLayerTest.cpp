/*
 * Drives the camera layer through scene switches and checks which camera is current, where it
 * stands and what hangs on it. SetUp builds a scene system by hand and gives its layer manager
 * three bare scenes, the ground and the cameras. Go carries a switch through to its end. Cameras
 * and Current look the layer and its camera up anew at each call, so a check after a switch sees
 * the new state. The weather test counts the children of the camera's node, because that is where
 * the effects appear.
 */
#include "scene/camera/CameraLayer.h"

#include "app/KelGame.h"
#include "engine/test/EngineTest.h"
#include "player/weather/WeatherDataProvider.h"
#include "scene/core/SceneSystem.h"
#include "scene/ground/GroundLayer.h"
#include "ui/main/HudSpec.h"
#include "worldmap/weather/WorldMapWeatherFactory.h"

namespace {

// Scenes with a camera and nothing else.
template <SceneType type>
struct PlainLayer : ILayerInterface {
    explicit PlainLayer(SceneObjectContext& context) : ILayerInterface(context, type, LayerType::Scene) {}
};

class CameraLayerTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        KelGame::Start();
        manager = Make<KelSystemManager>(std::vector<SystemRegistration>());
        system = Make<SceneSystem>(*manager);
        system->SceneContext().LayerManager.OnInit({RegisterLayer<PlainLayer<SceneType::Home>>(),
                                                    RegisterLayer<PlainLayer<SceneType::BigMap>>(),
                                                    RegisterLayer<PlainLayer<SceneType::TDBattle>>(),
                                                    RegisterLayer<GroundLayer>(), RegisterLayer<CameraLayer>()});
    }
    void TearDown() override {
        // The system was made from a reference to the manager, so it is let go first, and both go
        // before the engine's own teardown.
        system = nullptr, manager = nullptr;
        EngineTest::TearDown();
    }
    // Starts a switch and then alternates the layers' routine with a frame until the switch ends.
    // Ten rounds are the limit, so a stuck switch fails instead of hanging. A failed ASSERT leaves
    // just this helper; the calling test runs on.
    void Go(SceneType type, std::optional<Vector3> lookat = {}) {
        LayerManager& layers = system->SceneContext().LayerManager;
        layers.SwitchScene(type, lookat, nullptr);
        for (int i = 0; i < 10 && layers.InSwitching(); ++i) {
            layers.OnRoutine();
            Frame();
        }
        ASSERT_FALSE(layers.InSwitching());
    }
    CameraLayer& Cameras() { return *system->SceneContext().Layer<CameraLayer>(); }
    Ref<CameraProperty> Current() { return Cameras().CurrentCamera()->GetCamera(); }

    Ref<KelSystemManager> manager;
    Ref<SceneSystem> system;
};

TEST_F(CameraLayerTest, EachSceneHasItsCamera) {
    Go(SceneType::BigMap);
    Ref<CameraProperty> map = Current();
    Ref<Camera> seen = map->Target();
    EXPECT_TRUE(seen->Orthographic && seen->IsEnabled());
    EXPECT_EQ(map->Position(), Vector3(68, 56, -20));
    EXPECT_EQ(map->Probe()->CameraProbeVertexList(),
              (CameraProbeProperty::Polygon{{-14, -12}, {1213, -12}, {1213, 1215}, {-14, 1215}}));
    EXPECT_EQ(HudSpec::DistanceThreshold.Max, 178);
    // A round trip: a part of the screen goes to the ground and back and must come out the same,
    // near the lower left corner and near the upper right one.
    for (const Vector2 part : {Vector2(0.1f, 0.05f), Vector2(0.9f, 0.95f)}) {
        const std::optional<Vector3> ground = Cameras().CurrentCamera()->GetCurrentPostion(part);
        ASSERT_TRUE(ground);
        EXPECT_LT(Distance(map->WorldToScreenPoint(*ground), part), 0.001f);
    }
    // Disturbs zoom and place, so that entering the same scene again has something to restore.
    map->ChangeFov(1, false);
    map->MoveCamera(Vector2{300, 300});
    Go(SceneType::BigMap);  // set up anew
    EXPECT_EQ(Current(), map);
    EXPECT_EQ(map->Position(), Vector3(68, 56, -20));
    EXPECT_EQ(map->FOV(), 5.5f);

    Go(SceneType::Home);
    EXPECT_FALSE(seen);  // the map's is gone
    Ref<CameraProperty> home = Current();
    EXPECT_EQ(home->Name(), "HomeCamera");
    EXPECT_EQ(home->FOV(), 8);
    EXPECT_TRUE(home->Probe() == nullptr);  // nobody made a ground

    const Vector3 place{400, 0, 900};
    Go(SceneType::BigMap, place);
    EXPECT_LT(Distance(Current()->GetLookatPosition(), place), 0.1f);
    // The home camera outlives the switch and is merely off, unlike the map's. So the property
    // taken earlier can be compared again at the end.
    EXPECT_FALSE(home->Target()->IsEnabled());
    Go(SceneType::TDBattle);
    EXPECT_TRUE(Cameras().CurrentCamera() == nullptr);
    Go(SceneType::Home);
    EXPECT_EQ(Current(), home);
}

TEST_F(CameraLayerTest, WeatherFallsBeforeTheMapAlone) {
    Go(SceneType::BigMap);
    const std::pair<EnumWeatherType, const char*> kinds[] = {{EnumWeatherType::Weather_Rain, "rain"},
                                                             {EnumWeatherType::Weather_Snow, "snow"},
                                                             {EnumWeatherType::Weather_Wind, "wind"}};
    Ptr<Node> eye = Current()->Target()->GetNode();
    // One child after each round means that a new kind replaces the one before instead of joining
    // it.
    for (const auto& [kind, name] : kinds) {
        Cameras().ShowWeatherEffectInCamera(kind);
        Run(6);
        Picture(name);
        ASSERT_EQ(eye->ChildCount(), 1u);
        EXPECT_EQ(eye->Child(0)->Name(), std::string("e_bigmap_") + name);
    }
    Cameras().ShowWeatherEffectInCamera(EnumWeatherType::Weather_None);
    EXPECT_EQ(eye->ChildCount(), 0u);
    Go(SceneType::Home);
    Cameras().ShowWeatherEffectInCamera(EnumWeatherType::Weather_Rain);
    EXPECT_EQ(Current()->Target()->GetNode()->ChildCount(), 0u);
}

}  // namespace

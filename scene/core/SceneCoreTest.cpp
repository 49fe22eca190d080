/*
 * Tests the layers' frames, the entity manager and the state controller on a scene system with a
 * single layer. Hooks append short marks to `told`, and Told() returns and empties it, so an
 * expectation checks the order and number of the calls since the last one.
 */
#include "app/KelSystemManager.h"
#include "engine/test/EngineTest.h"
#include "scene/core/SceneEntity.h"
#include "scene/core/SceneStateController.h"
#include "scene/core/SceneSystem.h"
#include "scene/core/StandaloneSceneLayer.h"

namespace {

std::string told;

struct Unit : BindingPropertyEntity {
    void Tick() override { told += std::to_string(EntityID()); }
    void Clear() override { told += "c" + std::to_string(EntityID()); }
};
struct Hero : Unit {};

// OnUpdate isn't overridden, so the base's ticking of entities is what the tests see.
struct UnitLayer : StandaloneSceneLayer<Unit> {
    explicit UnitLayer(SceneObjectContext& context) : StandaloneSceneLayer(context, SceneType::RTSZone) {}
    void OnPending() override { told += "p"; }
    void OnLateUpdate() override { told += "l"; }
    void AfterLogin(SceneType type) override { told += "a" + EnumText(type); }
};

class SceneCoreTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        told.clear();
        manager = Make<KelSystemManager>(std::vector<SystemRegistration>());
        system = Make<SceneSystem>(*manager);
        // Registered without nextFrame, the layer is there as soon as OnInit returns, and the next
        // line finds it without a frame in between.
        system->SceneContext().LayerManager.OnInit({RegisterLayer<UnitLayer>()});
        layer = system->SceneContext().Layer<UnitLayer>();
    }
    // In reverse order of making: the system was built on a reference to the manager, so it is let
    // go first.
    void TearDown() override {
        layer = nullptr;
        system = nullptr;
        manager = nullptr;
        EngineTest::TearDown();
    }
    static std::string Told() { return std::exchange(told, ""); }

    Ref<KelSystemManager> manager;
    Ref<SceneSystem> system;
    Ref<UnitLayer> layer;
};

TEST_F(SceneCoreTest, ALayersStateDecidesWhatItGetsEachFrame) {
    using State = SceneStateType;
    for (State state : EnumValues<State>()) {
        layer->SetStateType(state);
        system->OnUpdate(0);
        system->OnLateUpdate(0);
        // The states behind Pending are the three of leaving. Update tells just "l", because the
        // layer has no entities to tick yet.
        const bool isSilent = state == State::AfterLogin || state == State::Clear || state > State::Pending;
        EXPECT_EQ(Told(), state == State::Update ? "l" : isSilent ? "" : "p") << EnumText(state);
    }
    const SceneObjectContext& context = system->SceneContext();
    EXPECT_EQ(context.LogicFrame, 20);  // one in each state
    // 20 frames of 0.05 make 1, although OnUpdate was told that no time had passed.
    EXPECT_NEAR(context.LogicTime, 1, 0.0001);

    system->SceneContext().LayerManager.AfterLogin();
    EXPECT_EQ(Told(), "aRTSZone");
    EXPECT_EQ(layer->StateType(), State::Pending);
}

TEST_F(SceneCoreTest, EntitiesTickInTheirPeriod) {
    for (int i = 0; i < 3; ++i) layer->EntityMgr().CreateEntity();
    // The ids are 1, 2 and 3. Without 2, a tick of the layer tells "13".
    layer->EntityMgr().RemoveEntity(layer->EntityMgr().TryGetEntity(2));
    const double start = Clock::RealTime();
    for (double time : {0.4, 0.9, 1.0, 1.7, 2.05}) {
        // Spends just what is missing up to the next point after `start`, so the steps don't add
        // up their errors. Ticks are due at 1.0 and 2.05; the other three calls leave only their
        // comma.
        Clock::Spend(start + time - Clock::RealTime());
        layer->OnUpdate();
        told += ",";
    }
    EXPECT_EQ(Told(), ",,13,,13,");
}

TEST_F(SceneCoreTest, EntitiesAreSortedOutByClass) {
    EntityManager<Unit>& manager = layer->EntityMgr();
    auto heroes = Make<EntitySubsetsProperty<Unit, Hero>>();
    heroes->AddToEntityManager(manager);
    // If this one replaced the first, `heroes` would stay empty and the checks below would fail.
    Make<EntitySubsetsProperty<Unit, Hero>>()->AddToEntityManager(manager);  // the first one stays

    manager.CreateEntity();
    Ref<Hero> hero = manager.CreateEntity<Hero>();
    manager.ForeachInSubset<Hero>([](Hero& each) { each.Tick(); });
    manager.Foreach([](Unit& each) { each.Tick(); });
    // The unit has id 1 and the hero 2: the subset's walk tells "2", then the walk over all tells
    // "12".
    EXPECT_EQ(Told(), "212");
    manager.RemoveEntity(hero);
    EXPECT_TRUE(heroes->Container.Count() == 0);

    // The hero keeps id 2. AddEntity puts it back among the entities and, as it is passed as a
    // Ref<Hero>, into the subset of Hero, but not into the manager's Container, which then holds
    // unit 1 alone.
    manager.AddEntity(hero);  // as one that its owner ticks
    EXPECT_EQ(manager.Count(), 2u);
    EXPECT_EQ(manager.Container.Count(), 1u);
    EXPECT_TRUE(heroes->TryGetEntity([](Hero& each) { return each.EntityID() == 2; }) != nullptr);

    manager.ClearOnExiting();
    EXPECT_TRUE(manager.Count() == 0 && heroes->Container.Count() == 0);
    // Clearing doesn't reset the counter, so the next id is 3.
    EXPECT_EQ(manager.CreateEntity<Hero>()->EntityID(), 3);
    EXPECT_EQ(heroes->Container.Count(), 1u) << "the next scene has the same subsets";
    // ClearOnExiting lets the entities go without calling their Clear. OnDestroy does call it, for
    // the one that is left.
    EXPECT_EQ(Told(), "");
    layer->OnDestroy();
    EXPECT_EQ(Told(), "c3");
}

TEST_F(SceneCoreTest, AStatesWorkKeepsItsPauses) {
    using Logic = SceneStateController::StateLogic;
    SceneStateController states(system->SceneContext());
    const Logic always = [](SceneStateController*) { told += "a"; };
    const Logic adds = [=](SceneStateController* controller) {
        told += "b";
        controller->AddState(SceneStateType::Update, always, 0);
    };
    states.AddState(SceneStateType::Update, [](SceneStateController*) { told += "s"; }, 2);
    states.AddState(SceneStateType::Update, adds, 0);
    auto runAfter = [&](double seconds) {
        Clock::Spend(seconds);
        states.ExecuteStateLogic(SceneStateType::Update);
        return Told();
    };
    // After 2.5 seconds both pauses, 2 and 0, are over. `adds` puts in `always` during this run,
    // so its "a" has to wait.
    EXPECT_EQ(runAfter(2.5), "sb") << "what is added meanwhile comes the next time";
    states.RemoveState(SceneStateType::Update, adds);
    // Exactly 2 seconds after its last run "s" isn't due yet; 0.1 later it is.
    EXPECT_EQ(runAfter(2), "a");
    EXPECT_EQ(runAfter(0.1), "sa");
    states.ClearState(SceneStateType::Update);
    // 5 seconds exceed both pauses, so silence means that the state's work is gone.
    EXPECT_EQ(runAfter(5), "");
}

}  // namespace

/*
 * Checks the permanent objects after a start like the game's, and the killing of tweens that share
 * an owner. Each test gets a new root, on which StartAgent builds the whole tree, so none depends
 * on what another has cleared. References to destroyed nodes are expected to read as false, and
 * the tests use that to see what a clearing took with it.
 */
#include "foundation/basic/Agent.h"

#include "app/StartAgent.h"
#include "engine/test/EngineTest.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Events.h"
#include "engine/world/Camera.h"
#include "engine/world/Light.h"
#include "foundation/basic/TweenerKiller.h"

namespace {

class AgentTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        mRoot = Node::Create("root");
        StartAgent(mRoot);
    }
    void TearDown() override {
        // Lets go of the root before the engine is torn down, the reverse of SetUp.
        mRoot = nullptr;
        EngineTest::TearDown();
    }
    Ref<Node> mRoot;
};

TEST_F(AgentTest, TheWindowStandsWithItsCamera) {
    ASSERT_TRUE(Agent::windows());
    EXPECT_EQ(Agent::windows()->Name(), "窗体");
    EXPECT_TRUE(Agent::GetUICamera());
    EXPECT_TRUE(EventSystem::Current());
    EXPECT_EQ(Camera::Main(), Agent::DefaultCamera());
    Frame();
    Vector2 point;
    Ref<Node> view = Node::CreateRect("view", Agent::windows(), {100, 100});
    // Sends the view's own position through the UI camera to the screen and back onto the view, so
    // it should land on the local origin, give or take rounding.
    ASSERT_TRUE(Agent::WorldToRectTransformLocalPosition(view, Agent::GetUICamera(), view->Position(), point));
    EXPECT_LT(point.Length(), 0.01f);
}

TEST_F(AgentTest, ClearingTakesParkedRenderersAndKeepsTheNewOnesHidden) {
    Ref<Node> parked = Node::Create("parked", Agent::rendercaches());
    Agent::ClearSceneResource();
    EXPECT_FALSE(parked);
    EXPECT_FALSE(Agent::rendercaches()->IsActive());
    EXPECT_EQ(Agent::rendercaches()->Parent(), mRoot);
    // The first clearing had no resources node to destroy and just made one; the second must
    // destroy that one and leave another.
    Ref<Node> old = Agent::sceneResources();
    Agent::ClearSceneResource();
    EXPECT_FALSE(old);
    EXPECT_TRUE(Agent::sceneResources());
}

TEST_F(AgentTest, ALightThatIsGoneCountsAsNone) {
    EXPECT_EQ(Agent::GetLightIntensity(), 1);
    Ref<Node> node = Node::Create("light");
    Agent::SetLightCom(node->Add<Light>());
    Agent::SetLightIntensity(3);
    EXPECT_EQ(Agent::GetLightIntensity(), 3);
    // The light is destroyed without telling Agent, whose reference must then count as empty.
    Destroy(node);
    EXPECT_EQ(Agent::GetLightIntensity(), 1);
}

TEST_F(AgentTest, TweensAreKilledTogetherAlsoWhenTheyComeBack) {
    struct View : Counted, ITweenerKillerProvider {
        TweenerKiller& GetTweenerKiller() override { return killer; }
        TweenerKiller killer;
    };
    Ref<View> view = Make<View>();
    Ref<Tween> moving = BindTweenerLifeCycleTo(Tween::MoveLocal(mRoot, {1, 0, 0}, 1), Ptr<View>(view));
    Ref<Tween> next = Tween::MoveLocal(mRoot, {2, 0, 0}, 1);
    // Runs in the middle of Kill and adds a tween to the list being killed; next must survive that
    // pass.
    moving->OnKill([&] { view->killer.Add(next); });
    view->killer.Add(moving);
    // The binding added moving once and the line above added it again.
    EXPECT_EQ(view->killer.Count(), 2u);
    view->killer.Kill();
    EXPECT_FALSE(moving->IsActive());
    EXPECT_TRUE(next->IsActive());
    EXPECT_TRUE(view->killer.Remove(next));
    // Finding nothing now shows that next was added just once, although moving stood in the list
    // twice.
    EXPECT_FALSE(view->killer.Remove(next));
    EXPECT_THROW(view->killer.Add(nullptr), std::invalid_argument);
}

}  // namespace

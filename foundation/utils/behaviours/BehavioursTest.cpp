/*
 * Runs behaviours, movers, a state machine and a binary search through short scenes and checks
 * what can be seen from outside. Components live on nodes and advance with the engine's frames
 * through Run, Frame or Frames, while the movers are no components and are advanced by hand
 * through Tick. Several tests are about order: callbacks that restart or dispose the very object
 * that is calling them, and units that are hidden or destroyed halfway.
 */
#include "app/ContentTypes.h"
#include "engine/anim/Animator.h"
#include "engine/test/EngineTest.h"
#include "engine/world/Camera.h"
#include "engine/world/Collider.h"
#include "engine/world/MeshRenderer.h"
#include "foundation/utils/behaviours/ChangeColor.h"
#include "foundation/utils/behaviours/RTSAnimatorController.h"
#include "foundation/utils/behaviours/SceneBehaviours.h"
#include "foundation/utils/movers/PathMovers.h"
#include "foundation/utils/states/AbsFSM.h"
#include "foundation/utils/states/AlgorithmHelper.h"

namespace {

class BehavioursTest : public EngineTest {
protected:
    // Ticks something with each frame.
    template <class T>
    static void Tick(T& mover, double seconds) {
        // Half a frame is taken off so that a rounding error can't add one: 0.5 seconds give 20 -
        // 0.5 = 19.5, and the frames 0 to 19 make 20.
        for (int frame = 0; frame < seconds / 0.025 - 0.5; ++frame) mover.Update(0.025f);
    }
};

struct Outside : Counted, IOutsideMaterialInterface {
    Ref<Material> material = Make<Material>();
    Ptr<Material> GetChangeColorMaterial() override { return material; }
};

TEST_F(BehavioursTest, AHitUnitFlashesTwiceAlsoAfterItWasParked) {
    Ref<Node> unit = Node::Create("unit");
    Ref<MeshRenderer> renderer = unit->Add<MeshRenderer>();
    Ref<Material> own = Make<Material>();
    renderer->SetSharedMaterial(own);
    Ref<ChangeColor> flash = unit->Add<ChangeColor>();
    // The renderer is a field that is set by its name through the field list, so renaming it
    // breaks this test.
    FieldList(*flash).Find("renderer")->type->setReference(FieldList(*flash).Find("renderer")->member, renderer.Raw());
    Ref<Outside> outside = Make<Outside>();
    flash->SetOutsideMaterial(outside);
    // The flash adds the outside material after the unit's own one, so it is at index 1. While
    // there is no flash, at throws.
    auto brightness = [&] { return renderer->SharedMaterials().at(1)->GetColor("_TintColor").a; };

    flash->StartChangeColor();
    // The brightness is the same after 0.5 and after 1.5 seconds, so one flash takes a second.
    // After 2.1 seconds both are over and the added material is gone.
    Run(0.5);
    EXPECT_NEAR(brightness(), 0.4f, 0.02f);
    Run(1);
    EXPECT_NEAR(brightness(), 0.4f, 0.02f);
    Run(0.6);
    EXPECT_EQ(renderer->SharedMaterials().size(), 1u);

    flash->StartChangeColor();
    // Hiding the unit must take the added material away at once, since its own list is expected
    // back while the flash is still due.
    unit->SetActive(false);
    EXPECT_EQ(renderer->SharedMaterials(), RefList<Material>{own});
    // A start while hidden is dropped, not put off: nothing flashes when the unit shows again, and
    // only the next start works.
    flash->StartChangeColor();  // while it is hidden
    unit->SetActive(true);
    EXPECT_EQ(renderer->SharedMaterials(), RefList<Material>{own});
    flash->StartChangeColor();
    EXPECT_EQ(renderer->SharedMaterials().size(), 2u);
}

TEST_F(BehavioursTest, UnitsAreAnimatedByNumber) {
    Ref<Node> unit = Node::Create("unit");
    Ptr<Animator> animator = unit->Add<Animator>();
    Ref<RTSAnimatorController> controller = unit->Add<RTSAnimatorController>();
    int gone = 0;
    controller->SetDestroyAction([&] { ++gone; });
    controller->ReceiveCall(2);
    EXPECT_EQ(animator->StateName(), "attack");
    // 5 is no known state, so the unit is still standing after it.
    controller->ReceiveCall(4), controller->ReceiveCall(5);
    EXPECT_EQ(animator->StateName(), "stand");
    EXPECT_FALSE(controller->HasState(5));
    // The destroy action runs with the end of the unit, and just once.
    Destroy(unit);
    EXPECT_EQ(gone, 1);
}

TEST_F(BehavioursTest, TheCameraStandsBackFromItsPoint) {
    Ref<Node> eye = Node::Create("eye"), follower = Node::Create("follower");
    eye->SetTag(Camera::MainTag);
    Ptr<Camera> camera = eye->Add<Camera>();
    // The follower isn't handed the camera; the test links them by nothing but the main tag.
    // Offset is the point looked at, and the camera ends up 18 away from it and higher.
    follower->Add<CameraFollowComponent>()->Offset = {1, 2, 3};
    Frame();
    EXPECT_NEAR(Distance(eye->Position(), {1, 2, 3}), 18, 1e-4f);
    EXPECT_EQ(camera->FieldOfView, 20);
    EXPECT_GT(eye->Position().y, 2);
}

TEST_F(BehavioursTest, BlockersAreCountedUntilTheyGo) {
    AddContentTypes();
    Ref<Node> unit = Node::Create("unit"), tree = Node::Create("tree"), house = Node::Create("house");
    for (auto& node : {unit, tree, house}) node->Add<BoxCollider>();
    Ref<EntityTriggerHolder> holder = unit->Add<EntityTriggerHolder>();
    for (auto& node : {tree, house}) node->SetLayer(Layers::Index("Blocker"));
    // Too far away to touch the unit, so at first only the tree counts.
    house->SetPosition({5, 0, 0});
    Frames(2);
    EXPECT_EQ(holder->StayingColliderCount, 1);
    house->SetPosition({0.5f, 0, 0});
    Frame();
    EXPECT_EQ(holder->StayingColliderCount, 2);
    // A destroyed blocker has to leave the count too, although it never moved away.
    Destroy(tree);
    Frame();
    EXPECT_EQ(holder->StayingColliderCount, 1);
}

TEST_F(BehavioursTest, AMoverWalksItsPathAndMayStartAnewFromItsArrival) {
    Ref<Node> soldier = Node::Create("soldier");
    soldier->SetPosition({0, 5, 0});
    Ref<GoPathMove> mover = Make<GoPathMove>();
    int arrivals = 0;
    mover->SetMoveData(soldier, {{10, 1, 0}, {10, 1, 10}}, [&] {
        // Only the first arrival starts the mover again, or it would walk forever. IsRun below
        // shows that the end of the first walk doesn't undo this new start.
        if (++arrivals == 1) mover->Start();
    });
    mover->Start();
    // He covers about 5 in half a second, so 10 a second. The path is 20 long and takes 2 seconds,
    // which the 0.5 and 1.7 seconds together just exceed.
    Tick(*mover, 0.5);
    EXPECT_NEAR(soldier->Position().x, 5, 0.3f);
    EXPECT_EQ(soldier->Position().y, 5);
    EXPECT_TRUE(Near(soldier->Forward(), Vector3::Right));
    Tick(*mover, 1.7);
    EXPECT_EQ(arrivals, 1);
    EXPECT_TRUE(mover->IsRun());
    Tick(*mover, 2.2);
    EXPECT_EQ(arrivals, 2);
    // On arrival the height is 0, neither the 5 he kept while walking nor the 1 of the path's
    // points.
    EXPECT_EQ(soldier->Position(), Vector3(10, 0, 10));
}

TEST_F(BehavioursTest, AGroupSetsOutOneAfterTheOtherAndMayEndInAnyCallback) {
    std::string said;
    RefList<Node> soldiers = {Node::Create("a"), Node::Create("b")};
    Ref<GoGroupPathMove> group = Make<GoGroupPathMove>();
    auto go = [&](Callback<Ref<Node>> onOne) {
        for (auto& soldier : soldiers) soldier->SetPosition({});
        group->SetMoveData(soldiers, {{10, 0, 0}}, [&] { said += "start "; }, onOne, [&] { said += "all "; });
        group->Start();
    };
    go([&](const Ref<Node>& soldier) { said += soldier->Name() + " "; });
    // The second soldier hasn't left yet, while the first is well on his way.
    Tick(*group, 1.4);
    EXPECT_GT(soldiers[0]->Position().x, 3);
    EXPECT_EQ(soldiers[1]->Position().x, 0);
    Tick(*group, 2);
    EXPECT_EQ(said, "start a b all ");
    EXPECT_FALSE(group->IsRun());

    said = "";
    // Taken now because the callback sets group to null, and Tick still needs the object
    // afterwards.
    GoGroupPathMove& running = *group;
    go([&] {
        // Ends the group while its own Update is calling: neither the second soldier nor the final
        // callback may follow.
        group->Dispose();
        group = nullptr;
    });
    // Keeps the group alive when the callback drops the test's reference; without it, Update could
    // go on in a destroyed object.
    Ref<Counted> held(&running);
    Tick(running, 4);
    EXPECT_EQ(said, "start ");
}

struct Door : AbsFSM<int> {
    int wanted = 0;
    std::string said;
    void OnEnterState(int state) override { said += "+" + std::to_string(state); }
    void OnExitState(int state) override { said += "-" + std::to_string(state); }
    int OnDecide() override { return wanted; }
};

TEST_F(BehavioursTest, StatesAreDecidedAndKeysFoundByHalves) {
    Door door;
    // The machine begins in state 0, so the first Decide changes nothing. The second gives -0+2,
    // the third nothing. Clear goes back to 0 without an exit from 2, and so the last Decide gives
    // -0+2 once more.
    door.Decide(), door.wanted = 2, door.Decide(), door.Decide(), door.Clear(), door.Decide();
    EXPECT_EQ(door.said, "-0+2-0+2");
    const std::vector<int> list{1, 3, 5};
    // Key, expected index, whether it is found. A missing key gets the index of the last smaller
    // element: 4 gives 1, where the 3 is, and 0 gives -1 because nothing is smaller.
    const int cases[][3] = {{4, 1, false}, {5, 2, true}, {0, -1, false}};
    for (auto [key, place, isThere] : cases) {
        int32_t index;
        // Positive when the key lies behind the element, negative when before it, 0 on a match.
        // The list must be sorted in the same order.
        auto compare = [key = key](int element) { return key - element; };
        EXPECT_EQ(AlgorithmHelper::BinSearch(list, 0, 3, compare, index), isThere) << key;
        EXPECT_EQ(index, place) << key;
    }
}

}  // namespace

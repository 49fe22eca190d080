/*
 * Plays taps and drags on real places in a running scene and checks what their listeners hear,
 * which frame parts are shown and which cell a drag ends in. Place builds a ready place whose
 * event and click listeners append to mHeard, so one string proves both the calls and their order.
 * Input is given as world points turned into screen points, with frames run in between so that it
 * is handled. The tests clear their places at the end.
 */
#include "battle/units/GroundInputEntity.h"
#include "devserver/PlayTest.h"
#include "engine/device/Input.h"
#include "scene/camera/CameraLayer.h"
#include "scene/core/SceneContext.h"

namespace {

// Places on a free corner of the city, under its camera.
class GroundInputTest : public PlayTest {
protected:
    // Follows the order that the entity needs: the event and its ids before the load that names
    // the model, the position before the arrow.
    Ref<GroundInputEntity> Place(int32_t x, int32_t z, int32_t index = 0) {
        Ref<GroundInputEntity> place = Make<GroundInputEntity>();
        place->SetSceneContext(Scenes());
        Ref<EventRelativeProperty> event = Make<EventRelativeProperty>();
        // Writes the index that it reads from the trigger, which shows that the model hands itself
        // to the event.
        event->OnEvent.AddListener([this](Ptr<IEventTriggerInterface> trigger) {
            mHeard += "deploy " + std::to_string(Cast<GroundInputProperty>(trigger)->IndexID) + " ";
        });
        place->Render()->SetEventRelative(event, 305, index);
        place->LoadObject(AssetBundleLocator::CreateWithFix("rtsbattle/prefab/deployarea"), "DeployArea");
        place->SetPosition(x, 1, z);
        place->SetArrowForward();
        place->ActiveClickCollider(
            [this](GroundInputEntity* clicked) { mHeard += "click " + std::to_string(clicked->PosX) + " "; });
        return place;
    }
    static Ptr<CameraProperty> Camera() { return Scenes().Layer<CameraLayer>()->CurrentCamera()->GetCamera(); }
    std::string mHeard;
};

TEST_F(GroundInputTest, ATapDeploysTroops) {
    Ref<GroundInputEntity> place = Place(-60, -50);
    EXPECT_EQ(place->Name(), "GroundInput_0_305");
    Frames(1);
    // Five cells from the position (-60, -50) along x and z: the place spreads from its position
    // towards greater x and z, so the position itself isn't its middle.
    const Vector2 middle = OnScreen({-55, 1, -45});
    TapAt(middle);
    place->SetDeploymentActive(false);
    TapAt(middle);
    // The first tap gives "deploy 0 click -60 ", the second one, with deployment off, just "click
    // -60 ".
    EXPECT_EQ(mHeard, "deploy 0 click -60 click -60 ");
    place->Clear();
    TapAt(middle);
    // The string hasn't grown: after Clear a tap on the same spot reaches neither listener.
    EXPECT_EQ(mHeard, "deploy 0 click -60 click -60 ");

    // A place whose model can't be loaded must still bear being positioned, asked for its arrow
    // and cleared.
    Ref<GroundInputEntity> missing = Make<GroundInputEntity>();
    missing->SetSceneContext(Scenes());
    missing->LoadObject(AssetBundleLocator::CreateWithFix("nowhere"), "Nothing");
    missing->SetPosition(1, 1, 1);
    EXPECT_EQ(missing->ArrowForward(), Vector3::Zero);
    EXPECT_FALSE(missing->Render()->Target());
    missing->Clear();
}

TEST_F(GroundInputTest, ItShowsWhereTroopsWillFaceAndWhoIsBesideIt) {
    using Side = GroundInputEntity::SideEnum;
    // One cell with equal x and z, where the arrow is diagonal, and one to either side of that
    // line.
    struct {
        int32_t x, z;
        Vector3 forward;
    } const cells[] = {{45, 45, Vector3(1, 0, 1).Normalized()}, {50, 45, {1, 0, 0}}, {45, 50, {0, 0, 1}}};
    for (const auto& each : cells) {
        Ref<GroundInputEntity> place = Place(each.x, each.z);
        EXPECT_NEAR(Distance(place->ArrowForward(), each.forward), 0, 1e-5);
        place->Clear();
    }

    // Three places that touch, as in the corner of a battle's map, and one alone.
    Ref<GroundInputEntity> corner = Place(-51, -41), right = Place(-62, -41), above = Place(-51, -52),
                           alone = Place(-45, -27);
    for (const auto& each : {corner, right, above, alone}) each->SetFullLineVisible(true);
    auto sideAt = [](const Ref<GroundInputEntity>& place, const char* side) {
        return place->Render()->Target()->FindDeep(side)->Position();
    };
    // The neighbours stand 11 cells from the corner place: x goes from -51 to -62, z from -41 to
    // -52. Sides that touch are therefore less than 1 apart. The frame's right points to smaller x
    // and its up to smaller z.
    EXPECT_LT(Distance(sideAt(corner, "up_line_main"), sideAt(above, "down_line_main")), 1);
    EXPECT_LT(Distance(sideAt(corner, "right_line_main"), sideAt(right, "left_line_main")), 1);
    corner->OrthoFrame();
    // This neighbour touches the corner place with its left side, and the flag also takes away
    // "up_line_left".
    right->CloseSideOfFrame(Side::Left, true);
    above->CloseSideOfFrame(Side::Down, false);
    auto isShown = [](const Ref<GroundInputEntity>& place, const char* part) {
        return place->Render()->Target()->FindDeep(part)->IsActiveInTree();
    };
    EXPECT_TRUE(isShown(corner, "coner_ortho") && isShown(corner, "left") && !isShown(corner, "up"));
    EXPECT_TRUE(!isShown(right, "left_line_main") && !isShown(right, "up_line_left") && isShown(right, "up_line_main"));
    // Without the flag "right_line_right" stays. The second call below, with the flag, removes it
    // too.
    EXPECT_TRUE(!isShown(above, "down") && isShown(above, "right_line_right"));
    above->CloseSideOfFrame(Side::Down, true);
    EXPECT_FALSE(isShown(above, "right_line_right"));
    Frames(1);
    Picture("deployareas");
    for (const auto& each : {corner, right, above, alone}) each->Clear();
}

TEST_F(GroundInputTest, TheEditorDragsItFromCellToCell) {
    Ref<GroundInputEntity> place = Place(-60, -50);
    place->SetDrag();
    Frames(1);
    // Kept to prove that dragging a place doesn't scroll the camera along.
    const Vector3 view = Camera()->Position();
    // Leaves the finger down, so that each caller can end the drag in its own way.
    auto drag = [&](const Vector3& from, const Vector3& to) {
        Input::FingerDown(OnScreen(from));
        Frames(2);
        EXPECT_TRUE(Camera()->LockMoving());
        Input::FingerMove(OnScreen(to));
        Frames(2);
    };
    drag({-55, 1, -45}, {-30.3f, 0, -39.6f});
    Input::FingerUp(OnScreen({-30.3f, 0, -39.6f}));
    Frames(2);
    // -30.3 rounds to -30 and -39.6 to -40. As x is now the greater, the arrow has turned from z
    // to x.
    EXPECT_EQ(place->PosX, -30);
    EXPECT_EQ(place->PosZ, -40);
    EXPECT_NEAR(Distance(place->ArrowForward(), {1, 0, 0}), 0, 1e-5);
    EXPECT_EQ(Camera()->Position(), view);
    EXPECT_FALSE(Camera()->LockMoving());

    // A second finger ends the drag.
    drag({-25, 1, -35}, {-40, 0, -30});
    Input::FingerDown(OnScreen({-20, 0, -20}), 1);
    Frames(2);
    // Checked while both fingers are still down: the second touch alone has freed the camera and
    // stored the cell to which the first had dragged the place.
    EXPECT_FALSE(Camera()->LockMoving());
    EXPECT_EQ(place->PosX, -40);
    Input::FingerUp(OnScreen({-20, 0, -20}), 1);
    Input::FingerUp(OnScreen({-40, 0, -30}));
    Frames(2);
    place->Clear();
}

}  // namespace

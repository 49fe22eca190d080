/*
 * Tests the small scene parts together with the looking and reaching of a figure, the records of
 * transforms and the naming of asset bundles. Each test builds its own nodes, calls the component
 * or lets frames pass, and then compares positions, angles, ray hits or fields. Expected numbers
 * follow from simple geometry, such as a camera straight above the ground or an arm of two equal
 * halves.
 */
#include "foundation/toolkit/SceneParts.h"

#include "app/StartAgent.h"
#include "engine/device/Screen.h"
#include "engine/test/EngineTest.h"
#include "engine/world/Camera.h"
#include "engine/world/Collider.h"
#include "engine/world/MeshRenderer.h"
#include "foundation/basic/Agent.h"
#include "foundation/toolkit/motion/IKHandling.h"
#include "foundation/toolkit/motion/TransformRecords.h"

namespace {

class ScenePartsTest : public EngineTest {};

TEST_F(ScenePartsTest, AnArrowAtTheEdgePointsToWhatIsOutside) {
    Screen::SetSize(1000, 500);
    StartAgent(Node::Create("root"));
    Agent::SetDefaultCameraEnabled(false);
    Ref<Camera> camera = Node::Create("camera")->Add<Camera>();  // from above: right is x, up is z
    camera->GetNode()->SetTag(Camera::MainTag);
    camera->GetNode()->SetPosition({0, 100, 0});
    camera->GetNode()->SetRotation(Quaternion::Euler(90, 0, 0));
    camera->Orthographic = true;
    // Half the view's height is 5 units and the screen is twice as wide as high, so the view
    // reaches 10 units to each side and 5 up and down. That is why (9, 0, 4) still counts as
    // visible.
    camera->Size = 5;
    Ref<Node> window = Node::CreateRect("window", Agent::windows());
    window->FillParent();
    Frame();
    const Vector2 edge = window->Size() / 2;
    struct {
        Vector3 target;
        Vector2 place;  // as shares of the way to the edge
        float angle;
    } const cases[] = {{{9, 0, 4}, {0, 0}, 0},     {{20, 0, 0}, {1, 0}, -90},   {{20, 0, 20}, {0.5f, 1}, -45},
                       {{-20, 0, 0}, {-1, 0}, 90}, {{0, 0, -8}, {0, -1}, -180}, {{-400, 0, -400}, {-0.5f, -1}, -225}};
    // The last target is farther away than the camera's height of 100, so it is first drawn in to
    // about (-71, -71). Its direction stays the same, and the arrow still stands at half the width
    // on the lower edge, turned by -135 - 90 = -225.
    for (const auto& each : cases) {
        // Not 0, so that the first case shows that the angle is written even when no arrow is
        // needed.
        float angle = 1;
        const Vector2 place = GetArrowScreenPosition(window, {}, each.target, angle);
        EXPECT_LT(Distance(place, each.place * edge), 1) << each.target.x << " " << place.x << " " << place.y;
        EXPECT_NEAR(angle, each.angle, 0.1f) << each.target.x;
    }
}

TEST_F(ScenePartsTest, WallsStandFromCornerToCorner) {
    Ref<Node> yard = Node::Create("yard");
    for (const Vector3& place : {Vector3(0, 0, 0), Vector3(10, 0, 0), Vector3(10, 0, 10)})
        Node::Create("corner", yard)->SetPosition(place);
    // Stands for a wall left over from a time when another corner followed; Generate has to take
    // it away.
    yard->Child(2)->Add<BoxCollider>();
    yard->Add<GeneratePolygonWalls>()->Generate();
    EXPECT_FALSE(yard->Child(2)->Get<BoxCollider>());
    RayHit hit;
    // The ray starts 5 before the first wall, near its far end and at height 4, so it also shows
    // that the wall reaches that far and that high.
    EXPECT_TRUE(Raycast::Nearest({{9.5f, 4, -5}, {0, 0, 1}}, hit));
    EXPECT_NEAR(hit.distance, 5, 0.01f);
    EXPECT_TRUE(Raycast::Nearest({{5, 1, 9.5f}, {1, 0, 0}}, hit));
    EXPECT_NEAR(hit.distance, 5, 0.01f);
    // Just past the last corner at z = 10, where the second wall has ended.
    EXPECT_FALSE(Raycast::Nearest({{5, 1, 10.5f}, {1, 0, 0}}, hit));
}

TEST_F(ScenePartsTest, AFigureLooksAndReaches) {
    Ref<Node> figure = Node::Create("figure"), head = Node::Create("Head", figure);
    head->SetPosition({0, 2, 0});
    Ref<Node> shoulder = Node::Create("shoulder", figure), elbow = Node::Create("elbow", shoulder),
              hand = Node::Create("RightHand", elbow);
    shoulder->SetPosition({0, 1, 0});
    elbow->SetPosition({0, 0, 0.01f});  // it hangs down
    hand->SetPosition({0, -1, 0});
    Ref<Node> cup = Node::Create("cup"), hint = Node::Create("hint");
    cup->SetPosition({0, 1, 1});
    cup->SetRotation(Quaternion::Euler(0, 90, 0));
    hint->SetPosition({5, 1, 0.5f});

    Ref<IKHandling> ik = figure->Add<IKHandling>();
    ik->m_LookTarget = ik->m_RightHandTarget = cup;
    ik->m_RightElbowTarget = hint;
    ik->m_LookAtWeight = 0.5f;
    Frame();
    // While it is inactive, a frame leaves the hand where the skeleton has it.
    EXPECT_EQ(hand->Position(), Vector3(0, -1, 0));
    ik->m_IsActive = true;
    // Several frames, because the result must not add up: if the head went half of the remaining
    // way each time, it would come close to 45 degrees instead of staying at 22.5.
    Frames(5);
    EXPECT_LT(Distance(hand->Position(), {0, 1, 1}), 0.01f);
    EXPECT_LT(Angle(hand->Forward(), {1, 0, 0}), 1);
    // Both halves of the arm are about 1 long and the cup is 1 from the shoulder, which makes a
    // triangle of equal sides. The elbow stands sqrt(1 - 0.25) = 0.87 off the line, on the side of
    // the hint.
    EXPECT_NEAR(elbow->Position().x, 0.87f, 0.01f);
    EXPECT_NEAR(Angle(head->Forward(), {0, 0, 1}), 22.5f, 0.5f);  // half of the way to 45 degrees below

    cup->SetPosition({0, 1, 9});  // as far as it can
    Frame();
    // The arm is 2 long, so from the shoulder at height 1 the hand stops at z = 2 on its way to 9.
    EXPECT_LT(Distance(hand->Position(), {0, 1, 2}), 0.01f);
    ik->m_IsActive = false;
    Frame();
    EXPECT_LT(Distance(hand->Position(), {0, -1, 0}), 0.01f);
    EXPECT_LT(Angle(head->Forward(), {0, 0, 1}), 0.1f);
}

TEST_F(ScenePartsTest, EffectsAreShownByQuality) {
    Ref<WorldRenderer> smoke = Node::Create("smoke")->Add<MeshRenderer>();
    Ref<PerformenceController> quality = Node::Create("quality")->Add<PerformenceController>();
    // The second entry has no renderer and has to be passed over.
    quality->effectObjList = {{smoke, true, true, false}, {}};
    quality->ChangePerformenceType(2);
    EXPECT_FALSE(smoke->IsEnabled());
    // One past the last quality: the smoke stays hidden as quality 2 left it.
    quality->ChangePerformenceType(3);
    EXPECT_FALSE(smoke->IsEnabled());
    quality->ChangePerformenceType(1);
    EXPECT_TRUE(smoke->IsEnabled());

    Ref<MapGrids> map = Node::Create("map")->Add<MapGrids>();
    // A single zero refuses the whole change, so the height isn't taken either.
    map->ChangeSize(0, 30);
    EXPECT_EQ(map->mMapSizeHeight, 45);
    map->ChangeSize(60, 30);
    EXPECT_EQ(map->mMapSizeWidth, 60);
}

TEST_F(ScenePartsTest, RecordsAreFoundChangedAndClearedByName) {
    Ref<TransformRecords> records = Node::Create("records")->Add<TransformRecords>();
    ConfigRecords tank;
    tank.name = "HeavyTank";
    tank.configName = "tank";
    tank.type = 3;
    tank.ExtensionList = {{"smoke", 1, 2, {}, {}}, {"flag", 1, 2, {}, {}}};
    records->ChangeRecord(tank);
    tank.name = "LightTank";
    records->ChangeRecord(tank);
    // The name is already there, so this replaces the record instead of adding a third.
    tank.type = 4;
    records->ChangeRecord(tank);
    ASSERT_EQ(records->ConfigList.size(), 2u);
    EXPECT_EQ(records->GetRecord("LightTank")->type, 4);
    EXPECT_FALSE(records->GetRecord("lighttank"));

    // The first argument is matched with configName, which both records share; the second names an
    // extension.
    records->ClearRecord("tank", "smoke");  // of the first alone
    EXPECT_EQ(records->GetRecord("HeavyTank")->ExtensionList.size(), 1u);
    // Here the second argument is the configuration's own name, which resets the record's type but
    // keeps the extension that is left.
    records->ClearRecord("tank", "tank");
    EXPECT_EQ(records->GetRecord("HeavyTank")->type, 0);
    EXPECT_EQ(records->GetRecord("HeavyTank")->ExtensionList.size(), 1u);
    EXPECT_EQ(records->GetRecord("LightTank")->ExtensionList.size(), 2u);
}

TEST_F(ScenePartsTest, AssetPathsNameTheirBundle) {
    // Backslashes count as separators, the folders up to Scene and the ending are dropped, and the
    // rest becomes lower case.
    const auto name = TransformRecords::GetLoadResName("Assets\\Art\\Scene\\Home\\Tanks\\Heavy.prefab");
    EXPECT_EQ(name.bundleName, "home/tanks/heavy");
    EXPECT_EQ(name.assetName, "heavy");
    EXPECT_EQ(TransformRecords::GetLoadResName("Assets/Art/Heavy.prefab").bundleName, "");
    EXPECT_EQ(String2ManifestType("hero"), ManifestType::hero);
    EXPECT_EQ(String2ManifestType("Hero"), ManifestType::none);
}

}  // namespace

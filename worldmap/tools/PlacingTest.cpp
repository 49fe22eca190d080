/*
 * Plays the placing of things on a running map with simulated fingers. A small controller opens a
 * plain preview and records what is confirmed. The first test follows one ghost from barred to
 * free ground, through a confirmation and then a departure, and checks each time that the map can
 * be dragged again. The second asks for a placement from the tower game and expects the preview to
 * wait behind an open window.
 */
#include "engine/device/Input.h"
#include "engine/world/Camera.h"
#include "foundation/basic/Agent.h"
#include "scene/camera/CameraLayer.h"
#include "scene/layers/UIViewLayer.h"
#include "towerdefence/TDSystem.h"
#include "ui/controls/IconNumberButton.h"
#include "worldmap/core/MapTest.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/territory/PlaceControllers.h"
#include "worldmap/tools/MoveTileRenderProperty.h"
#include "worldmap/tools/WorldMapPlacingController.h"

namespace {

class PlacingTest : public MapTest {
protected:
    class Placer : public WorldMapPlacingController {
    public:
        using WorldMapPlacingController::WorldMapPlacingController;
        bool IsPlacing() const override { return true; }
        void Start() { StartPlacing(); }
        void Leave() { OnSendToBack(); }
        // Compared as a whole, so a second confirmation would show up as well as a wrong cell.
        std::vector<RapidVector2Int> Placed;

    protected:
        Ref<MoveTileRenderProperty> CreatePreview() override {
            auto preview = Make<MoveTileRenderProperty>(mParentSystem);
            preview->Initialize(WorldMapRenderCacheManager::GetAllianceAreaBodyRenderAssetInfo(1), 2);
            return preview;
        }
        void ConfirmToMoveCity(RapidVector2Int place) override { Placed.push_back(place); }
    };

    static BigMapLayer& Map() { return *World().TargetLayer; }
    static Vector2 ScreenOf(RapidVector2Int cell) { return OnScreen(Map().GetTileCenterInWorld(cell, 1, 0)); }
    static void DragGhost(RapidVector2Int to) {
        // The ghost goes to the cell under the finger, wherever the drag began. The start must
        // only be off the buttons, or the drag is ignored.
        const Vector2 from = Part(0.2f, 0.75f);
        PlayTest::Drag(from, ScreenOf(to) - from);
    }
    static bool MapDrags() {
        const RapidVector2Int before = Map().CurrentViewportCenterLogicPos;
        PlayTest::Drag(Part(0.5f, 0.5f), {120, 160});
        // The view must move more than two cells: (2, 0) gives 4 and doesn't count, (2, 1) gives 5
        // and does.
        return (Map().CurrentViewportCenterLogicPos - before).sqrMagnitude() > 4;
    }
};

TEST_F(PlacingTest, TheGhostFollowsTheFingerAndTheMapIsGivenBack) {
    Enter();
    const Ref<Placer> placer = Make<Placer>(World());
    placer->Start();
    Frames(3);
    const Ref<MoveTileRenderProperty> ghost = placer->Preview();
    ASSERT_TRUE(ghost);
    // The plain rule bars any tile, even his own city, which MoveCityRender lets pass.
    EXPECT_FALSE(ghost->CanPutDown()) << "on his own city";
    Look("placing_barred");
    const RapidVector2Int free{565, 654};
    DragGhost(free);
    EXPECT_EQ(ghost->CurrentLogicLocation, free);
    EXPECT_TRUE(ghost->CanPutDown());
    Look("placing_free");
    Tell({Tile(free, 3, {{"t1", "0"}, {"l", 1}})});
    // The ghost doesn't move here. The repeated test of its cells has to notice the new tile.
    Run(1);
    EXPECT_FALSE(ghost->CanPutDown()) << "a field has grown there";
    Tell({}, {DevWorld::PointOf(free)});
    Run(1);
    EXPECT_TRUE(ghost->CanPutDown());
    // A second finger ends the press, and the ghost must take the finger back by itself.
    Pinch(0.3f, 0.5f);
    EXPECT_FALSE(MapDrags()) << "only the ghost moves";
    // The drag just tried on the map has carried the ghost away, so it is brought back before
    // confirming.
    DragGhost(free);
    const Vector3 button = Agent::GetUICamera()->WorldToScreen(ghost->Hud()->MoveButton()->GetNode()->Position());
    PlayTest::Drag(button.XY(), {30, 0});  // he slips
    EXPECT_EQ(placer->Placed, (std::vector{free}));
    EXPECT_FALSE(placer->Preview());
    EXPECT_TRUE(MapDrags());

    placer->Start();
    Frames(3);
    placer->Leave();
    // The map is given back at the end of a frame, not at once.
    Frames(3);
    EXPECT_FALSE(placer->Preview());
    EXPECT_TRUE(MapDrags());
}

TEST_F(PlacingTest, FromTheTowersHeIsLedToTheMapWhoseWindowsComeFirst) {
    Systems().TDSys()->EnterTowerGame(false);
    Arrive(SceneType::TDBattle);
    const WorldMapPlaceAllianceAreaController& fortresses = World().PlaceAllianceAreaController();
    World().PlaceAllianceAreaController().ShowPlaceHolder("", 1, 5);
    Arrive(SceneType::BigMap);
    UIManager::CreateConfirmAlert("Supplies have come.");
    Run(3);
    // The preview must hold back while the window is open, and come once it is answered.
    EXPECT_FALSE(fortresses.Preview());
    Press("OK");
    WaitUntil([&] { return fortresses.Preview() != nullptr; }, 5);
}

}  // namespace

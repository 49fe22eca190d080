/*
 * Runs both loading tests in the inspection scene and checks the pages of the first and the order
 * of the models in the second. The routines place one building a frame, so enough frames have to
 * pass after each call before the list is read.
 */
#include "app/KelGame.h"
#include "engine/test/EngineTest.h"
#include "scene/core/SceneSystem.h"
#include "scene/inspection/SelfInspectionLayer.h"

namespace {

TEST_F(EngineTest, TheInspectionMeasuresEveryBuilding) {
    KelGame::Start();
    Systems().Scene()->TrySwitchScene(SceneType::Inspection, nullptr, Vector3(26, 0, 15));
    Frames(20);
    InspectionSystem& inspection = *Systems().Inspection();
    inspection.LoadDefaultBuildings(EnumTestLoadBuilding::LoadDefault1Level);
    Frames(60);
    const size_t types = EnumValues<EnumBuildingType>().size() - 3;  // those without a model
    EXPECT_EQ(inspection.GetBuildingLoadSpeedInfoList(0, 1000).size(), types);
    // With pages one shorter than the list, page 1 holds just the last entry.
    EXPECT_EQ(inspection.GetBuildingLoadSpeedInfoList(1, static_cast<int32_t>(types) - 1).size(), 1u);
    EXPECT_TRUE(inspection.GetBuildingLoadSpeedInfoList(9, 15).empty());
    Picture("inspection");

    inspection.LoadDefaultBuildings(EnumTestLoadBuilding::LoadAllArtLevel);
    Frames(300);
    std::vector<int32_t> headquarters;  // its models, from the lowest level up
    for (const BuildingLoadInfo& each : Scenes().Layer<SelfInspectionLayer>()->LoadInfoList)
        if (each.BuildingType == EnumBuildingType::MAIN) headquarters.push_back(each.Level);
    EXPECT_GT(headquarters.size(), 1u);
    // This looks for a level that is no higher than the one before it; finding none means that
    // they rise strictly, without duplicates.
    EXPECT_EQ(std::adjacent_find(headquarters.begin(), headquarters.end(), std::greater_equal()), headquarters.end());
    Picture("inspection-models");
}

}  // namespace

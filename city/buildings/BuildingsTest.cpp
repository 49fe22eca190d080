#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/BuildingUtils.h"
#include "city/buildings/conditions/UpgradeConditionBuilding.h"
#include "city/buildings/control/BuildingQueueHandlers.h"
#include "city/buildings/control/ConstructionProductionController.h"
#include "city/buildings/control/OutputController.h"
#include "city/buildings/logic/BuildingSpec.h"
#include "devserver/PlayTest.h"
#include "scene/home/HomeLayer.h"

namespace {

using enum EnumBuildingType;

class BuildingsTest : public PlayTest {
protected:
    static BuildingDataProvider& City() { return Systems().Building()->DataProvider(); }
    static BuildController& Build() { return Systems().Building()->BuildController(); }
    static Ptr<BuildingModel> At(int32_t pos) { return City().GetBuildModelByPos(pos); }
    static EnumBuildingStates StateAt(int32_t pos) {
        return Systems().Building()->LogicCtrl().GetBuildingLogicByPos(pos)->StateMgr.CurState();
    }

    static QueueController& Queues() { return Systems().Queue()->Controller(); }
    static void WaitFor(int32_t pos, EnumBuildingStates state, Here here = Here::current()) {
        WaitUntil([=] { return StateAt(pos) == state; }, 10, here);
    }
};

TEST(BuildingLevelsTest, RoundsOfRebuilding) {
    using enum EnumBuildOrReBuildState;
    const std::tuple<int32_t, const char*, int32_t, EnumBuildOrReBuildState> cases[] = {{29, "29", 29, Normal},
                                                                                        {30, "30", 30, ReConstruct},
                                                                                        {40, "30", 30, ReBuild},
                                                                                        {41, "30+1", 41, ReConstruct},
                                                                                        {55, "30+2", 52, ReConstruct}};
    for (const auto& [level, shown, model, next] : cases) {
        EXPECT_EQ(BuildingUtils::GetExpandShowLv(level), shown);
        EXPECT_EQ(BuildingUtils::GetBuildRenderLevelKey(level), model);
        EXPECT_EQ(BuildingUtils::GetBuildOrReBuildState(level), next) << level;
    }
}

TEST_F(BuildingsTest, AnUpgradeForGoldAsksFirstAndMeetsWhatWaitedForIt) {
    const auto condition = Make<UpgradeConditionBuilding>(WALL, At(1)->Level + 1);
    const int32_t level = At(1)->Level;
    const int64_t gold = Player().Gold();
    Build().TryUpgrade(At(1)->UUID, BuildCommandType::GOLD_INSTANT, 40);
    EXPECT_FALSE(condition->IsConditionOk);
    Press("Upgrade now");
    EXPECT_TRUE(condition->IsConditionOk);
    EXPECT_EQ(Player().Gold(), gold - 40);
    Relogin();
    EXPECT_EQ(At(1)->Level, level + 1);
}

TEST_F(BuildingsTest, OneQueueCancelsASiteAndAnUpgradeEachInItsWay) {
    using enum EnumBuildingStates;
    Build().TryBuild(HOSPITAL, 62, CreateBuildType::Normal, 0);
    WaitFor(62, Building);
    Build().CancelBuildUpgrade(*At(62));
    WaitFor(62, OpenedBlank);
    EXPECT_FALSE(At(62));

    const int32_t level = At(50)->Level;
    Build().TryUpgrade(At(50)->UUID, BuildCommandType::NORMAL, 0);
    WaitFor(50, Upgrading);
    Build().CancelBuildUpgrade(*At(50));
    WaitFor(50, Normal);
    EXPECT_EQ(At(50)->Level, level);
}

TEST_F(BuildingsTest, AnUpgradeRunsThroughARelogin) {
    const int32_t level = At(50)->Level;
    Build().TryUpgrade(At(50)->UUID, BuildCommandType::NORMAL, 0);
    WaitFor(50, EnumBuildingStates::Upgrading);
    Relogin();
    EXPECT_EQ(StateAt(50), EnumBuildingStates::Upgrading);
    Skip(static_cast<double>(Queues().GetQueue(At(50)->QueueUUid)->LeftTimeSeconds.Value()) - 8);
    WaitUntil([&] { return At(50)->Level == level + 1; });
    WaitUntil([] { return bool(Sees("Farm has reached")); }, 3);
    EXPECT_EQ(StateAt(50), EnumBuildingStates::Normal);
}

TEST_F(BuildingsTest, AFarmMovesToASeatThatWasOpenedForIt) {
    using enum EnumBuildingStates;
    const Ref<BuildingModel> farm = At(50);
    Build().Pack(*farm);
    WaitFor(50, Packing);
    Skip(30);
    WaitFor(50, OpenedBlank);
    Build().TryUnlock(3);
    WaitFor(56, OpenedBlank);

    Build().UnPack(farm, 56);
    WaitFor(56, UnPacking);
    Queues().CancelQueue(farm->QueueUUid);
    WaitFor(56, OpenedBlank);
    EXPECT_FALSE(City().TryGetModelWithUuid(farm->UUID));
    EXPECT_EQ(City().NumberOfPackedBuilding(FOOD), 1);

    Build().UnPack(farm, 56);
    WaitFor(56, UnPacking);
    Relogin();
    EXPECT_EQ(StateAt(56), UnPacking);
    Queues().SpeedUp(At(56)->QueueUUid, 5);
    WaitFor(56, Normal);
    EXPECT_EQ(At(56)->UUID, farm->UUID);
    EXPECT_FALSE(At(50));
}

TEST_F(BuildingsTest, OneTapCollectsAllFarms) {
    OutputController& output = Systems().Building()->OutputController();
    ResBuilding &farm = *Cast<ResBuilding>(At(50)), &other = *Cast<ResBuilding>(At(52));
    EXPECT_EQ(output.GetOutput(other), 0);
    EXPECT_GE(output.GetOutput(other), 2 * other.GetOrignalOutputPerHour());
    const int64_t food = Player().Count(EnumRewardType::R_FOOD);
    output.TryCollectResource(farm);
    output.TryCollectResource(other);
    WaitUntil([&] { return other.GetProduceOutputUntilNow() < 100; });
    EXPECT_EQ(AllSent("build.collect.all").size(), 1u);
    EXPECT_NEAR(Player().Count(EnumRewardType::R_FOOD) - food, 2 * (farm.Para(1) + other.Para(1)), 200);
}

TEST_F(BuildingsTest, AVeteranHasEveryKindWithItsDetailsAndAFactoryAtWork) {
    PlayAs("veteran");
    for (const BuildingConfigLine& row : BuildingConfig::DataList()) {
        Ptr<BuildingModel> model = City().getMaxLvBuildByType(row.Type(), PosAttribute::All);
        ASSERT_TRUE(model) << row.Id;
        for (const BuffLineModel& line : BuildingSpecs::GetSpec(row.Type()).GetBuffLineModels(*model))
            EXPECT_NE(line.GetBasicValueString(), line.DisplayType == BuffLineDisplayType::Title ? "" : "0.00")
                << line.Name;
    }
    TapBuilding(SMITHY);
    Look("veteran-city");

    auto production = [] {
        return Systems().Building()->ConstructionProductionController().GetConstructionProductionInfo(
            At(13)->BuildingKey);
    };
    Systems().Building()->ConstructionProductionController().SendBuildingProduceItemCommand(*At(13), "2", false);
    WaitUntil([&] { return production()->GetQueueState() == EnumProductionQueueState::Working; });
    Skip(7200);
    Relogin();
    EXPECT_EQ(production()->GetQueueState(), EnumProductionQueueState::Compelete);
    Systems().Building()->ConstructionProductionController().SendBuildingProduceItemCompleteCommand(*At(13), false);
    WaitUntil([&] { return production()->GetQueueState() == EnumProductionQueueState::IDLE; });
}

}  // namespace

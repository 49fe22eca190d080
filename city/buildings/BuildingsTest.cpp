/*
 * Gives building orders as a player would, through the client's controllers against a development
 * server, and checks both sides. A test gives an order, waits until the building on that seat
 * reaches the expected state, then compares the client's city with the server's record. `Player()`
 * is that record and can be edited in place; the edits reach the client by Relogin(), by a push or
 * when a lost line comes back. Skip() moves the time on, while Run() and the waits let the client
 * live through it.
 */
#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/BuildingUtils.h"
#include "city/buildings/conditions/BuildUpgradeConditionGroupChecker.h"
#include "city/buildings/conditions/UpgradeConditionBuilding.h"
#include "city/buildings/control/BuildingQueueHandlers.h"
#include "city/buildings/control/ConstructionProductionController.h"
#include "city/buildings/control/OutputController.h"
#include "city/buildings/logic/BuildingSpec.h"
#include "city/items/ItemModel.h"
#include "city/resources/ResourceModel.h"
#include "devserver/PlayTest.h"
#include "devserver/features/city/BuildingHandlers.h"
#include "devserver/features/city/StatusHandlers.h"
#include "effects/BuffComputationSystem.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "player/models/WorldInfoDataProvider.h"
#include "scene/core/SceneSystem.h"
#include "scene/home/HomeLayer.h"

namespace {

using enum EnumBuildingType;

// Places in his city: 1 has the wall, 2 the cellar, 50 and 52 farms, 61 the hospital. 62 is free; 56 and 66 aren't open
// yet.
class BuildingsTest : public PlayTest {
protected:
    static BuildController& Build() { return Systems().Building()->BuildController(); }
    // Empty when no building stands on the seat, as after packing or a cancelled site. Callers
    // that follow the pointer must know that a building is there.
    static Ptr<BuildingModel> At(int32_t pos) { return City().GetBuildModelByPos(pos); }
    // Asks the logic of the seat and not the model, so it also works for an opened seat where At()
    // is empty: OpenedBlank can be waited for.
    static EnumBuildingStates StateAt(int32_t pos) {
        return Systems().Building()->LogicCtrl().GetBuildingLogicByPos(pos)->StateMgr.CurState();
    }

    // `here` is evaluated where WaitFor() is called, so a wait that fails points to the test and
    // not to this helper.
    static void WaitFor(int32_t pos, EnumBuildingStates state, Here here = Here::current()) {
        WaitUntil([=] { return StateAt(pos) == state; }, 10, here);
    }
    static void GoTo(SceneType scene) {
        Systems().Scene()->TrySwitchScene(scene);
        Arrive(scene);
    }
    static int64_t Power() { return Me().PowerModel.BuildingPower.Value(); }
};

// Level 55 is 30 + 2 * 11 + 3: two finished rounds, so it reads "30+2" and keeps the model of 30 +
// 22 = 52. Level 40 is ten levels into the first round; the next step finishes it, hence ReBuild
// and still the model of 30.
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

// The condition is made before the order and not made again, so it has to notice the new wall by
// itself. The order alone changes nothing until its question is answered.
TEST_F(BuildingsTest, AnUpgradeForGoldAsksFirstAndMeetsWhatWaitedForIt) {
    const auto condition = Make<UpgradeConditionBuilding>(WALL, At(1)->Level + 1);
    const int32_t level = At(1)->Level;
    const int64_t gold = Player().Gold();
    Build().TryUpgrade(At(1)->UUID, BuildCommandType::GOLD_INSTANT, 1000);
    EXPECT_FALSE(condition->IsConditionOk);
    Press("Upgrade now");
    EXPECT_TRUE(condition->IsConditionOk);
    EXPECT_EQ(Player().Gold(), gold - 1000);
    Relogin();
    EXPECT_EQ(At(1)->Level, level + 1);
}

// Packs the hospital on 61 in the server's record, so the city has one in store and none standing.
// The packed one must not meet the condition; the new one on 62 must, without the condition being
// made again.
TEST_F(BuildingsTest, ANewBuildingMeetsAConditionThoughABetterOneIsPacked) {
    DevValue& packed = Player()["building"].Get("pos", 61);
    packed["opType"] = static_cast<int32_t>(EnumServerOpType::PACKED);
    packed["pos"] = -1;
    Relogin();
    const auto condition = Make<UpgradeConditionBuilding>(HOSPITAL, 1);
    EXPECT_FALSE(condition->IsConditionOk);
    Build().TryBuild(HOSPITAL, 62, CreateBuildType::Instant, 0);
    WaitFor(62, EnumBuildingStates::Normal);
    EXPECT_TRUE(condition->IsConditionOk);
}

// The same call cancels both jobs, but the outcome differs: a building site disappears and leaves
// its seat blank, while a farm under upgrade stays at its old level.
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
    // Leaves 8 seconds on the clock, so that the upgrade ends while the client is running and its
    // message can be seen.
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
    // Cancelling an unpacking must put the farm back in store: the seat is blank, the uuid isn't
    // found among the standing buildings, and the farm is counted once as packed.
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

TEST_F(BuildingsTest, ANewFarmThatWasSpedUpProducesAtOnce) {
    Build().TryUnlock(3);
    WaitFor(56, EnumBuildingStates::OpenedBlank);
    Build().TryBuild(FOOD, 56, CreateBuildType::Normal, 0);
    WaitFor(56, EnumBuildingStates::Building);
    Queues().SpeedUp(At(56)->QueueUUid, 100);
    WaitFor(56, EnumBuildingStates::Normal);
    // A start of counting that lay in the future, such as the planned end before the speed-up,
    // would leave the farm idle until then.
    EXPECT_LE(Cast<ResBuilding>(At(56))->LastCollectTimestamp, TimeHelper::GetWorldTimestampInSec());
}

TEST_F(BuildingsTest, APackedFarmProducesNothing) {
    const std::string uuid = At(50)->UUID;
    const auto output = [] { return Cast<ResBuilding>(At(50))->GetProduceOutputUntilNow(); };
    const int64_t before = output(), perHour = Cast<ResBuilding>(At(50))->GetOrignalOutputPerHour();
    Build().Pack(*At(50));
    WaitFor(50, EnumBuildingStates::Packing);
    Skip(30);
    WaitFor(50, EnumBuildingStates::OpenedBlank);
    Skip(7200);
    Relogin();
    Build().UnPack(City().PackedBuildingModels.Get(uuid), 50);
    WaitFor(50, EnumBuildingStates::UnPacking);
    Skip(30);
    WaitFor(50, EnumBuildingStates::Normal);
    // Two hours pass in store. Had they counted, the output would have grown by about twice
    // `perHour`: with 1000 an hour and 500 before, 2500 would fail against the limit of 1500. The
    // slack covers the short times when the farm stands.
    EXPECT_LT(output(), before + perHour);
}

TEST_F(BuildingsTest, OneTapCollectsAllFarms) {
    OutputController& output = Systems().Building()->OutputController();
    ResBuilding &farm = *Cast<ResBuilding>(At(50)), &other = *Cast<ResBuilding>(At(52));
    output.GetOutput(other);  // the first time it only begins to count, and a bubble may have asked before
    EXPECT_GE(output.GetOutput(other), 2 * other.GetOrignalOutputPerHour());
    const int64_t food = Player().Count(EnumRewardType::R_FOOD);
    const int64_t shown = farm.GetProduceOutputUntilNow() + other.GetProduceOutputUntilNow();
    output.TryCollectResource(farm);
    // Though two farms are asked for, they must share a single "build.collect.all", which the
    // count below checks.
    output.TryCollectResource(other);
    // The farms go on producing after the collection, so the wait is for a small output and not
    // for zero; the same growth is why the food is compared with a slack of 50.
    WaitUntil([&] { return other.GetProduceOutputUntilNow() < 100; });
    EXPECT_EQ(AllSent("build.collect.all").size(), 1u);
    EXPECT_NEAR(Player().Count(EnumRewardType::R_FOOD) - food, shown, 50);
}

TEST_F(BuildingsTest, AFullStorageHoldsWhatItsPageSays) {
    // A day is meant to fill the sawmills. Full ones no longer grow, which is why the sum below
    // can be compared exactly.
    Skip(24 * 3600);
    int64_t promised = 0;
    const auto sawmills = City().GetResBuildingsByWorldResType(EnumWorldResourceType::Wood);
    for (const Ref<ResBuilding>& each : sawmills)
        for (const BuffLineModel& line : BuildingSpecs::GetSpec(each->Type).GetBuffLineModels(*each))
            if (line.Name == "Storage") promised += line.BasicValue + line.BuffValue;
    const int64_t wood = Player().Count(EnumRewardType::R_WOOD);
    // One sawmill is tapped, but `promised` is the storage of all of them, basic and buff values
    // added: the single collection has to empty them all.
    Systems().Building()->OutputController().TryCollectResource(*sawmills.at(0));
    WaitUntil([&] { return Player().Count(EnumRewardType::R_WOOD) > wood; });
    EXPECT_EQ(Player().Count(EnumRewardType::R_WOOD) - wood, promised);
}

TEST_F(BuildingsTest, ABoostThatHasEndedStillCountsAfterARelogin) {
    PlayAs("veteran");
    auto works = [] { return Cast<ResBuilding>(At(15)); };
    auto output = []() -> OutputController& { return Systems().Building()->OutputController(); };
    output().TryCollectResource(*works());
    output().BoostOutputWithItem(works(), OutputController::GetUsableBoostItem(SPRAY_PAINT_CAN));
    WaitUntil([&] { return works()->IsEffectActive(); }, 3);
    EXPECT_FALSE(OutputController::GetUsableBoostItem(SPRAY_PAINT_CAN));

    // Moves the end of the boost, in milliseconds, to one hour from now in the server's record. Of
    // the two hours skipped, one is then boosted and one is not.
    Player()["building"].Get("pos", 15)["effectTime"] = Player().Now() + 3600'000;
    Skip(7200);
    Relogin();
    const int64_t shown = works()->GetProduceOutputUntilNow(), paint = Player().Count(EnumRewardType::R_ArmyCrystal);
    // The works were emptied before the boost, so they show these two hours: 2 shares for the
    // boosted one and 1 for the plain one, 3 times Para(1). With 1000 an hour that is 3000, give
    // or take 30.
    EXPECT_NEAR(shown, 3 * works()->Para(1), shown / 100);
    output().TryCollectResource(*works());
    Run(1);
    EXPECT_NEAR(Resources().GetCurResourceByType(EnumWorldResourceType::ArmyCrystal), paint + shown, shown / 100);
}

TEST_F(BuildingsTest, TheReducedPriceIsEnoughAndARefusalCostsNothing) {
    const int32_t price = At(50)->WoodNeed;
    // The wood is set to exactly the price less 30000, so the upgrade goes through only if both
    // sides take the reduced price, and it leaves nothing.
    Player()["effect"]["2043"] = 30000;
    Player()["resource"]["wood"] = price - 30000;
    Relogin();
    auto& needs = Systems().Building()->LogicCtrl().GetBuildingLogicByPos(50)->UpgradeConditionChecker();
    WaitUntil([&] { return needs.CanShowUpArrow; }, 3);
    Build().TryUpgrade(At(50)->UUID, BuildCommandType::NORMAL, 0);
    WaitFor(50, EnumBuildingStates::Upgrading);
    EXPECT_EQ(Wood(), 0);

    Player()["resource"]["wood"] = 800000;
    Player().PushPurse();
    Run(3);
    auto& other = Systems().Building()->LogicCtrl().GetBuildingLogicByPos(52)->UpgradeConditionChecker();
    // There is enough for another farm upgrade, but the building queues are all busy: CanUp()
    // doesn't mind that, while the arrow needs a free queue and stays away.
    EXPECT_TRUE(other.CanUp() && other.IsMaxQueue() && !other.CanShowUpArrow);
    Build().TryUpgrade(At(2)->UUID, BuildCommandType::NORMAL, 0);
    // The client takes the wood off as soon as it gives the order. After the server's refusal the
    // full amount must be back.
    EXPECT_LT(Wood(), 800000);
    Run(1);
    EXPECT_EQ(Wood(), 800000);
}

TEST_F(BuildingsTest, AnUpgradeTakesAsLongAsItWasPromised) {
    constexpr int32_t fasterBuilders = 502819;
    BeginStatus(Player(), *StatusConfig::GetDataById(fasterBuilders));
    Relogin();
    const int32_t promised = Systems().BuffComputation()->GetAttributeValue(AttributeType::BuildSpeed, At(50)->Time);
    // Shows that the status has taken effect; otherwise the comparison at the end would hold for
    // an unchanged time as well.
    EXPECT_LT(promised, At(50)->Time);
    Build().TryUpgrade(At(50)->UUID, BuildCommandType::NORMAL, 0);
    WaitFor(50, EnumBuildingStates::Upgrading);
    EXPECT_NEAR(Queues().GetQueue(At(50)->QueueUUid)->LeftTimeSeconds.Value(), promised, 3);
}

TEST_F(BuildingsTest, EachJobEndsAlikeWhereverHeIs) {
    using enum EnumBuildingStates;
    // Ends the job on `pos` in one of three ways. "offline" sets the queue's end to now in the
    // server's record and logs in again; "relogin" logs in first and lets the time run out on the
    // map; "gold" speeds it up there. The queue and its remaining time are read first, while the
    // job still runs.
    const auto awayUntil = [&](const char* way, int32_t pos) {
        const std::string queue = At(pos)->QueueUUid;
        const auto left = static_cast<double>(Queues().GetQueue(queue)->LeftTimeSeconds.Value());
        if (way == std::string("offline")) {
            Player().QueueByUuid(queue)["updateTime"] = Player().Now();
            return Relogin();
        }
        if (way == std::string("relogin")) Relogin();
        GoTo(SceneType::BigMap);
        way == std::string("gold") ? Queues().SpeedUp(queue, 500) : Skip(left);
        Run(4);
        GoTo(SceneType::Home);
    };
    Player()["user"]["gold"] = int64_t{9000};
    for (const char* way : {"gold", "relogin", "offline"}) {
        SCOPED_TRACE(way);
        Build().TryBuild(HOSPITAL, 62, CreateBuildType::Normal, 0);
        WaitFor(62, Building);
        awayUntil(way, 62);
        WaitFor(62, Normal);

        Build().TryUpgrade(At(62)->UUID, BuildCommandType::NORMAL, 0);
        WaitFor(62, Upgrading);
        awayUntil(way, 62);
        WaitFor(62, Normal);
        const Ref<BuildingModel> hospital = At(62);
        EXPECT_EQ(hospital->Level, 2);
        EXPECT_EQ(hospital->OperationType, EnumServerOpType::NORMAL);

        Build().Pack(*hospital);
        WaitFor(62, Packing);
        awayUntil(way, 62);
        WaitFor(62, OpenedBlank);

        Build().UnPack(City().PackedBuildingModels.Get(hospital->UUID), 62);
        WaitFor(62, UnPacking);
        awayUntil(way, 62);
        WaitFor(62, Normal);

        const int64_t power = Power(), wood = Wood();
        // Removing the hospital from the server's record frees 62 for the next way. The power must
        // fall by just this building's share, and the wood must not change, as nothing is
        // refunded.
        Player()["building"].RemoveWhere("uuid", hospital->UUID);
        Relogin();
        EXPECT_EQ(Power(), power - BuildingUtils::GetBuildingPower(*hospital));
        EXPECT_EQ(Wood(), wood);
    }
}

TEST_F(BuildingsTest, OrdersWhoseRepliesALostLineTookStandInTheCityOnceItIsBack) {
    using enum EnumBuildingStates;
    const int32_t level = At(50)->Level;
    Player().Kept["longest_free_time"] = 30 * 86'400;  // so its upgrade costs no gold
    // The server carries out these orders but its replies don't arrive, so the client knows
    // nothing of the site on 62 yet.
    for (const char* order : {"build.create", "build.upgrade", "build.pack.up"}) Server->Answer(order, {.times = 0});
    Build().TryBuild(HOSPITAL, 62, CreateBuildType::Normal, 0);
    Build().TryUpgrade(At(50)->UUID, BuildCommandType::GOLD_INSTANT, 0);
    Build().Pack(*At(61));
    Run(1);
    EXPECT_FALSE(At(62));
    const auto defence = [] { return Systems().Player()->WorldInfoDataProvider.WorldInfo.CityDefValue.Value(); };
    const int32_t defenceBefore = defence();
    // Raises the wall on the server's side alone. When the client takes in the changed city, it
    // must add the new defence once, neither missing it nor adding it to a total that has it
    // already.
    RaiseBuildingTo(Player(), At(1)->UUID, At(1)->Level + 1);
    Server->Drop("unknown");
    WaitFor(62, Building);
    WaitFor(61, Packing);
    EXPECT_EQ(At(50)->Level, level + 1);
    EXPECT_GT(defence(), defenceBefore);
    EXPECT_EQ(defence(), Player()["world"]["cityDefValue"].Int()) << "the new wall counts once";
    EXPECT_TRUE(Queues().IsQueueRunning(EnumQueueType::BUILDING));
    EXPECT_FALSE(Systems().Building()->InputMgr().SelectedBuilding());
    const int64_t power = Power();
    EXPECT_EQ(power, Player()["playerInfo"]["buildingPower"].Long());

    Server->Answer("queue.cancel", {.drop = "unknown"});
    Build().CancelBuildUpgrade(*At(62));
    WaitFor(62, OpenedBlank);
    EXPECT_FALSE(At(62));
    Skip(30);
    WaitFor(61, OpenedBlank);
    Server->Answer("build.unpack", {.drop = "unknown"});
    Build().UnPack(City().PackedBuildingModels.Values()[0], 61);
    WaitFor(61, UnPacking);
    Skip(30);
    WaitFor(61, Normal);
    EXPECT_EQ(Power(), power);
    EXPECT_TRUE(City().PackedBuildingModels.IsEmpty());
}

TEST_F(BuildingsTest, EventsBuildingsWithoutASeatStandOrGoByThemselvesAfterALostLine) {
    for (EnumBuildingType type : {BusinessMen, LinkCollect})
        Player()["building"].Add({{"uuid", EnumText(type)},
                                  {"itemId", std::to_string(static_cast<int32_t>(type))},
                                  {"pos", 0},
                                  {"level", 1}});
    Relogin();
    const auto placeOf = [](EnumBuildingType type) {
        return Systems().Building()->LogicCtrl().GetBuildingLogicByBuildingType(type);
    };
    // Held to compare identity: after the lost line the building that remains must be the same
    // object, not one made again.
    const Ref<BuildingLogic> stays = placeOf(LinkCollect);
    ASSERT_TRUE(placeOf(BusinessMen) && stays);
    Player()["building"].RemoveWhere("uuid", EnumText(BusinessMen));
    Server->Drop("unknown");
    WaitUntil([&] { return !placeOf(BusinessMen); });
    EXPECT_EQ(placeOf(LinkCollect), stays);
}

TEST_F(BuildingsTest, AnUpgradeThatEndsWithoutALineIsToldAndCountedOnce) {
    const int32_t level = At(50)->Level;
    // Two ways for the end to go missing. First the line is cut about 5 seconds before the end and
    // the server refuses it for 4; then the line breaks when the client asks to finish the queue.
    for (bool isFinishAsked : {false, true}) {
        SCOPED_TRACE(isFinishAsked);
        Build().TryUpgrade(At(50)->UUID, BuildCommandType::NORMAL, 0);
        WaitFor(50, EnumBuildingStates::Upgrading);
        Skip(static_cast<double>(Queues().GetQueue(At(50)->QueueUUid)->LeftTimeSeconds.Value()) - 5);
        if (isFinishAsked) {
            Server->Answer("queue.finish", {.drop = "unknown"});
        } else {
            Server->Reach = DevReach::Refused;
            Server->Drop("unknown");
            Run(4);
            Server->Reach = DevReach::Open;
        }
        WaitUntil([] { return bool(Sees("Farm has reached")); });
        // `isFinishAsked` counts as 0 or 1: the first round ends at level + 1, the second at level
        // + 2.
        EXPECT_EQ(At(50)->Level, level + 1 + isFinishAsked);
        // Waits for the message to go, then watches five more seconds, as a second telling could
        // come after the first has left the screen.
        WaitUntil([] { return !Sees("Farm has reached"); });
        Run(5);
        EXPECT_FALSE(Sees("Farm has reached"));
        EXPECT_EQ(StateAt(50), EnumBuildingStates::Normal);
        EXPECT_EQ(Power(), Player()["playerInfo"]["buildingPower"].Long());
    }
}

TEST_F(BuildingsTest, ANewBuildingIsCountedAndABoughtSeatStaysOpen) {
    Player().Give({DevReward::Goods(BuildController::SeatItemId, 1)});
    Build().UnLockWithItem(Player().Item(BuildController::SeatItemId)["uuid"].Text(), 66);
    WaitFor(66, EnumBuildingStates::OpenedBlank);
    const int32_t signal = City().GetValidBuildingNumberProperty(HOSPITAL).Value();
    Build().TryBuild(HOSPITAL, 62, CreateBuildType::Instant, 0);
    WaitFor(62, EnumBuildingStates::Normal);
    EXPECT_EQ(City().GetValidBuildingNumberProperty(HOSPITAL).Value(), signal + 1);
    Relogin();
    EXPECT_EQ(StateAt(66), EnumBuildingStates::OpenedBlank);
}

TEST_F(BuildingsTest, EmptyRepliesChangeNothing) {
    PlayAs("veteran");
    // Unlike lost replies, these arrive but hold nothing. The client must not build, upgrade, pack
    // or count anything on their account.
    for (const char* command : {"build.create", "build.upgrade", "build.pack.up", "build.collect.all",
                                "building.produce.item", "building.produce.item.complete"})
        Server->Handle(command, [](DevPlayer&, const SFSObject&) { return DevValue::Object(); });
    const int64_t power = Power();
    auto& production = Systems().Building()->ConstructionProductionController();
    Build().TryBuild(FOOD, 67, CreateBuildType::Normal, 0);
    Build().TryUpgrade(At(50)->UUID, BuildCommandType::GOLD_INSTANT, 0);
    Build().TryUpgrade(At(50)->UUID, BuildCommandType::NORMAL, 0);
    Build().Pack(*At(50));
    Systems().Building()->OutputController().TryCollectResource(*Cast<ResBuilding>(At(50)));
    production.SendBuildingProduceItemCommand(*At(13), "2", false);
    production.SendBuildingProduceItemCompleteCommand(*At(13), false);
    Run(4);
    EXPECT_FALSE(At(67));
    EXPECT_EQ(StateAt(50), EnumBuildingStates::Normal);
    EXPECT_EQ(Power(), power);
}

TEST_F(BuildingsTest, AVeteranHasEveryKindWithItsDetailsAndAFactoryAtWork) {
    PlayAs("veteran");
    for (const BuildingConfigLine& row : BuildingConfig::DataList()) {
        Ptr<BuildingModel> model = City().getMaxLvBuildByType(row.Type());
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
    // Finished work stays Compelete until it is collected by its own command; only then is the
    // queue IDLE again.
    EXPECT_EQ(production()->GetQueueState(), EnumProductionQueueState::Compelete);
    Systems().Building()->ConstructionProductionController().SendBuildingProduceItemCompleteCommand(*At(13), false);
    WaitUntil([&] { return production()->GetQueueState() == EnumProductionQueueState::IDLE; });
}

}  // namespace

/*
 * Plays the workshop and the factory as a user would, by taps and drags, and compares the bag and
 * the purse before and after. Where a tap sends a request, the test waits for a condition before
 * it checks, since the counts change when the reply arrives and not with the tap. One test feeds
 * server data straight to a blueprint's parser instead. The exact numbers rest on the state of the
 * player kind that the fixture sets.
 */
#include "city/buildings/BuildingDataProvider.h"
#include "city/operations/PanelSources.h"
#include "devserver/PlayTest.h"
#include "engine/anim/Animator.h"
#include "heroes/recruit/RecruitController.h"
#include "player/PlayerSystem.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/tools/Sight.h"

namespace {

class WorkshopTest : public PlayTest {
protected:
    WorkshopTest() { PlayerKind = "veteran"; }
    static ProduceBluePrintCtrl& Ctrl() { return City().ProduceBluePrintCtrl; }
    static void DragLastMaterial() {
        // The drag starts where the node can be hit. If there is no such point, value() throws and
        // the test ends here.
        Drag(Sight().AimAtNode("eventCatcher").point.value(), {100, 300});
        Run(1);
    }
    // The quality of a made blueprint is a matter of chance, so both goods are added up and the
    // sum must rise by one.
    static int32_t Blueprints() { return Bag().GetItemCount(213901) + Bag().GetItemCount(213902); }
    static int64_t Owned(int32_t material) { return Ctrl().ProduceBluePrintBagProvider.GetBagItemCountById(material); }
};

TEST_F(WorkshopTest, AMaterialIsDrawnAndABlueprintMadeOfIt) {
    Relogin();
    WaitUntil([] { return Ctrl().BluePrintCoin.Value() == 200; });
    EXPECT_FALSE(TopAlertBody());  // the balance is no gain
    Ctrl().ShowMainView(EnumProduceBluePrintMainViewTabType::Get);
    WaitUntil([] { return Sees("Fine Vellum"); });
    Run(1);
    Look("workshop-draw");
    Tap("mBtnGet");
    WaitUntil([] { return Owned(4) == 2; });
    // 200 before the draw, and 20 that came with the material.
    EXPECT_EQ(Ctrl().BluePrintCoin.Value(), 220);
    EXPECT_EQ(Player().Count(EnumRewardType::R_ExchangeStorePoint), 220) << "the exchange store takes them";
    Run(2);
    PressBack();
    EXPECT_TRUE(Sees("03:59:"));

    Press("Design");
    WaitUntil([] { return Sees("75.0"); });
    Look("workshop-make");
    const int32_t before = Blueprints();  // of either quality
    Tap("mMakeBtn");
    WaitUntil([&] { return Blueprints() == before + 1; });
    // The blueprint took both pieces, so the next tap on the button has to be refused.
    EXPECT_EQ(Owned(4), 0);
    Run(2);
    PressBack();
    Tap("mMakeBtn");
    EXPECT_TRUE(Sees("You don't have enough materials."));
    PressBack();
    Press("Bag");
    Look("workshop-bag");
    // The button was tapped twice, but the second tap ended in the alert and sent nothing.
    EXPECT_EQ(AllSent("drawing.mix.troop.design.item").size(), 1u);
}

TEST_F(WorkshopTest, GoodsOfOneQualityAddTheirChances) {
    const auto box = Make<BluePrintMakeSingleModel>();
    box->ParseFrom(SFSObject::FromJson(
        R"({"w_a": ["213901;1", "210977;2", "213902;1", "7;9"], "pulp_a": ["1;2", "2;3;4", "x;1"]})"));
    // The valid weights are 1 + 2 + 1 = 4, and two goods share quality 2 with 2 + 1 = 3 of them,
    // hence 0.75. The entry "7;9" must not count, or the total would be 13.
    EXPECT_FLOAT_EQ(box->ColorRates.Get(2), 0.75f);
    // "2;3;4" has a part too many and "x" is no number, so material 1 alone remains.
    EXPECT_EQ(box->MaterialInfos.Keys(), std::vector{1});
}

TEST_F(WorkshopTest, TheFactoryMakesWhatIsDraggedIntoIt) {
    const int32_t owned = Bag().GetItemCount(211549);
    TapBuilding(EnumBuildingType::MODEL_TABLE);
    Tap("ReBuildProduction");
    Run(1);
    DragLastMaterial();
    WaitUntil([] { return SeesNode("m_btnSpeedUp2"); });
    Look("factory");
    const std::string product = Sent("building.produce.item").GetUtfString("pro_id");
    DragLastMaterial();
    EXPECT_TRUE(Sees("The machine is still at work."));
    EXPECT_EQ(product, "3");

    CloseWindows();
    Systems().Player()->RecruitCtrl.RecruitPlaneSwitch = true;  // or the bubble of the free equipment comes first
    Skip(24 * 3600);
    Run(3);
    CloseWindows();                              // what he has reached in the events' rounds
    TapBuilding(EnumBuildingType::MODEL_TABLE);  // its bubble takes the tap
    WaitUntil([&] { return Bag().GetItemCount(211549) == owned + 1; });
}

TEST_F(WorkshopTest, TheFactoryTakesTheGoldThatItAskedForMissingIron) {
    // Taking all iron first makes the stock exactly 800,000, so the gold price of the missing part
    // doesn't depend on what he had.
    Player().Take({{EnumRewardType::R_IRON, Player().Count(EnumRewardType::R_IRON)}});
    Player().Give({{EnumRewardType::R_IRON, 800'000}, {EnumRewardType::R_GOLD, 10'000}});
    Player().PushPurse();
    Run(1);
    // Read after the gift has arrived, so the 10,000 are part of the starting amount.
    const int64_t gold = Me().Gold.Value();
    TapBuilding(EnumBuildingType::MODEL_TABLE);
    Tap("ReBuildProduction");
    Run(1);
    DragLastMaterial();
    EXPECT_TRUE(Sees("1811"));
    Press("Buy");
    WaitUntil([] { return SeesNode("m_btnSpeedUp2"); });
    EXPECT_EQ(Me().Gold.Value(), gold - 1811);
    EXPECT_EQ(Panels::Stock(EnumWorldResourceType::Iron), 0);
}

TEST_F(WorkshopTest, TheFactoryIsSpedUpForVouchers) {
    const int64_t gold = Me().Gold.Value(), vouchers = Me().ToyPoints.Value();
    const int32_t owned = Bag().GetItemCount(211549);
    TapBuilding(EnumBuildingType::MODEL_TABLE);
    Tap("ReBuildProduction");
    Run(1);
    const Ref<Animator> machine = NodeNamed("jiqi")->Parent()->Get<Animator>();
    EXPECT_EQ(machine->StateName(), "None");
    machine->Speed = 0;  // holds the short states until they are seen
    DragLastMaterial();
    EXPECT_EQ(machine->StateName(), "Start");
    machine->Speed = 1;
    WaitUntil([&] { return machine->StateName() == "Loop"; });
    // The x of the wheel's up direction changes as it turns, which shows that the loop really
    // moves it.
    const float tilt = NodeNamed("chilun")->Up().x;
    Run(0.5);
    EXPECT_NE(NodeNamed("chilun")->Up().x, tilt);
    machine->Speed = 0;
    Tap("m_btnSpeedUp2");
    Press("Speed up");
    WaitUntil([&] { return machine->StateName() == "End"; });
    machine->Speed = 1;
    WaitUntil([&] { return machine->StateName() == "None"; });
    WaitUntil([&] { return Bag().GetItemCount(211549) == owned + 1; });
    EXPECT_EQ(Me().ToyPoints.Value(), vouchers - 1047);  // a day's price
    // A new login loads the purse again, so the price must have been taken on the server too.
    Relogin();
    EXPECT_EQ(Me().ToyPoints.Value(), vouchers - 1047);
    EXPECT_EQ(Me().Gold.Value(), gold);
}

}  // namespace

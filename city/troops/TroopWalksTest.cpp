/*
 * Plays the life of troops through against the development server: training, traps, promotion,
 * drills, strengthening and dismissal. A typical walk changes the player's record, logs in again
 * so that the client reads it, gives an order through the windows or the controller, and waits for
 * a queue or a count to change. The results are compared with stocks read before the order. Many
 * walks log in once more before the last checks, which shows that the server has kept the result
 * and that it wasn't just drawn on the screen.
 */
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/control/BuildController.h"
#include "city/buildings/logic/BuildingLogicCtrl.h"
#include "city/items/ItemSystem.h"
#include "city/items/use/ItemUseHandlerAgent.h"
#include "city/operations/PanelSources.h"
#include "city/queues/QueueSystem.h"
#include "city/resources/ResourceModel.h"
#include "city/troops/strength/StrengthTechViews.h"
#include "city/troops/views/SoldierSkillItems.h"
#include "config/general/PresentationTables.h"
#include "devserver/PlayTest.h"
#include "devserver/features/city/StatusHandlers.h"
#include "effects/BuffParams.h"
#include "effects/GameEffectGeneralProvider.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "scene/core/SceneSystem.h"
#include "ui/core/UIManager.h"

namespace {

class TroopWalksTest : public PlayTest {
protected:
    // The id has to be one that the controller knows, as the model is used without a test for
    // null.
    static int32_t Free(const char* id) { return OwnTroops().GetArmyModelById(id)->Free.Value(); }
    // Begins from the city, where the building can be tapped; the short run at the end lets the
    // window come up before the test looks at it.
    static void Open(EnumBuildingType building, const char* entry) {
        TapBuilding(building);
        Tap(entry);
        Run(1);
    }
    static float Effect(GameEffect effect) { return Panels::Effects().SumAllGameEffect(effect).FloatValue(); }
};

TEST_F(TroopWalksTest, SoldiersAreTrainedAndCollected) {
    const int64_t wood = Panels::Stock(EnumWorldResourceType::Wood);
    Open(EnumBuildingType::BARRACK1, "Train");
    EXPECT_TRUE(Sees("Flame Tank"));  // the best that level 15 opens
    Look("train");
    Tap("mNodeArrowRight");
    EXPECT_TRUE(Sees("level 16"));
    Look("train-locked");
    // The first tap goes back from the locked kind to the Flame Tank, the second to the Heavy
    // Tank, whose id the order below must carry.
    Tap("mNodeArrowLeft");
    Tap("mNodeArrowLeft");
    Type("10\n");
    Tap("m_trainBtn");
    EXPECT_EQ(Sent("army.add").GetUtfString("id"), "107003");
    WaitUntil([] { return Queues().IsQueueRunning(EnumQueueType::SOLDIER); });
    // Ten tanks at 130 wood each.
    EXPECT_EQ(Panels::Stock(EnumWorldResourceType::Wood), wood - 1300);

    // After a new login the running job can come only from the server, so the window opened next
    // shows what was stored.
    Relogin();
    Systems().Troops()->ShowTrainView(
        Systems().Building()->LogicCtrl().GetBuildingLogicByBuildingType(EnumBuildingType::BARRACK1));
    Run(1);
    EXPECT_TRUE(Sees("Heavy Tank"));
    Look("train-running");
    Skip(500);
    WaitUntil([] { return !SeesNode("mInfoList"); });
    Run(2);
    // The late reply leaves time to change to the map, so the troops arrive while the city is out
    // of sight.
    Server->Answer("army.complete", {.delay = 20});
    TapBuilding(EnumBuildingType::BARRACK1);
    Systems().Scene()->TrySwitchScene(SceneType::BigMap);  // where they can't be seen marching
    WaitUntil([] { return Sees("Trained: Heavy Tank (10)"); });
    EXPECT_FALSE(IsHome());
    Relogin();
    EXPECT_EQ(Free("107003"), 10);
}

// The line fails once around the order and once around the collecting. Each may be repeated after
// that, but the troops must be paid out a single time, hence the comparison with the number he had
// before.
TEST_F(TroopWalksTest, SoldiersAreTrainedAndCollectedOnceThoughTheLineIsLostBothTimes) {
    const int32_t had = Free("107003");
    // Held from before the order, this object shows whether the count is changed in place. A
    // replaced model would leave it at the old number.
    const Ref<ArmyModel> watched = OwnTroops().GetArmyModelById("107003");
    Server->Answer("army.add", {.drop = "unknown"});
    OwnTroops().TryTrain("107003", 10, 0);
    WaitUntil([] { return Queues().IsQueueRunning(EnumQueueType::SOLDIER); });
    Skip(500);
    WaitUntil([] { return Queues().IsQueueInCollectState(EnumQueueType::SOLDIER); });
    Server->Drop("unknown");
    Run(5);
    EXPECT_TRUE(Queues().IsQueueInCollectState(EnumQueueType::SOLDIER)) << "they still wait for him";

    // With the server refusing, the collecting starts while no answer can come. The queue has to
    // leave its collect state at once all the same, and the troops follow when the line is open
    // again.
    Server->Reach = DevReach::Refused;
    Server->Drop("unknown");
    Run(1);
    Systems().Building()->BuildController().TryCollectAnything(*City().getMaxLvBuildByType(EnumBuildingType::BARRACK1));
    EXPECT_FALSE(Queues().IsQueueInCollectState(EnumQueueType::SOLDIER));
    Server->Reach = DevReach::Open;
    WaitUntil([] { return Sees("Trained: Heavy Tank (10)"); });
    EXPECT_EQ(Free("107003"), had + 10);
    EXPECT_EQ(watched->Free.Value(), had + 10) << "windows that were open";
    EXPECT_FALSE(Queues().IsQueueInCollectState(EnumQueueType::SOLDIER));
}

TEST_F(TroopWalksTest, SoldiersCostLessWhileTheGiftCardForThemWorks) {
    constexpr int32_t drillSeason = 502859;
    // Pushed to the running client, so the status has to work without a new login.
    Player().Push("status.push", BeginStatus(Player(), *StatusConfig::GetDataById(drillSeason)));
    Run(1);
    const ArmyTrainResReduce_BuffParam ofWood(EnumWorldResourceType::Wood);
    const int64_t wood = Panels::Stock(EnumWorldResourceType::Wood), usual = 1300,
                  shown = Panels::Effects().GetAttributeValue(AttributeType::TRAINING_INF_WOOD_REDUCE, usual, &ofWood);
    // Makes sure that the card lowers the price at all; without this, the check of the stock would
    // also pass with no discount.
    EXPECT_LT(shown, usual);
    OwnTroops().TryTrain("107003", 10, /*useGold=*/0);
    WaitUntil([] { return Queues().IsQueueRunning(EnumQueueType::SOLDIER); });
    EXPECT_EQ(Panels::Stock(EnumWorldResourceType::Wood), wood - shown);

    OwnTroops().SendPromote("107300", 10, /*useGold=*/0);
    WaitUntil([] { return Queues().IsQueueRunning(EnumQueueType::SOLDIER_UPGRADE); });
    // Both orders come out of the same stock: first the reduced price of the training, then ten
    // times the wood that the table asks for one promotion.
    EXPECT_EQ(Panels::Stock(EnumWorldResourceType::Wood),
              wood - shown - 10 * SoldierpromotionConfig::GetDataById(107300)->Wood)
        << "a promotion has its full price";
}

TEST_F(TroopWalksTest, SoldiersEatWhatTheirPagesSay) {
    const int64_t food = Player().Resources()["food"].Long(), upkeep = OwnTroops().GetTotalUpKeep();
    // The second half needs this: with an upkeep above 1000, the 100 food set there can't last for
    // the skipped time.
    EXPECT_GT(upkeep, 1000);
    Skip(3600);
    Run(2);
    // The skipped hour takes one whole upkeep; the tolerance of 1 allows for rounding.
    EXPECT_NEAR(Player().Resources()["food"].Long(), food - upkeep, 1);
    EXPECT_EQ(Resources().GetCurResourceByType(EnumWorldResourceType::Food), Player().Resources()["food"].Long());

    Player()["resource"]["food"] = 100;
    Skip(3600);
    Run(2);
    // The stock stops at zero and doesn't become a debt.
    EXPECT_EQ(Player().Resources()["food"].Long(), 0);
}

// The same steps serve both kinds of order. The helper takes the stock from before the order and
// works out the price itself, so it holds no prices that a change of the tables would upset.
TEST_F(TroopWalksTest, WhoCancelsAnOrderGetsHalfOfItsResourcesBack) {
    const auto cancel = [](EnumQueueType kind, int64_t before) {
        const auto wood = [] { return Panels::Stock(EnumWorldResourceType::Wood); };
        // Waits for the stock as well as the queue; if the queue were seen first, the price would
        // come out as 0.
        WaitUntil([=] { return Queues().IsQueueRunning(kind) && wood() < before; });
        const int64_t price = before - wood();
        Queues().CancelQueue(
            Queues()
                .TryGetQueueByFilter([=](QueueInfo& queue) { return queue.Type == kind && queue.IsRunning(); })
                ->Uuid);
        WaitUntil([=] { return !Queues().IsQueueRunning(kind); });
        // The refund is half, rounded down, and he loses the rest: of 1300 he loses 650, of 1301
        // he would lose 651.
        EXPECT_EQ(before - wood(), price - price / 2);
    };
    Open(EnumBuildingType::BARRACK1, "Train");
    Type("10\n");
    int64_t wood = Panels::Stock(EnumWorldResourceType::Wood);
    Tap("m_trainBtn");
    cancel(EnumQueueType::SOLDIER, wood);

    Open(EnumBuildingType::TRAIN_FIELD, "Promote");
    Press("840");
    Type("40\n");
    // Read again, because the cancelled training has already cost half of its wood.
    wood = Panels::Stock(EnumWorldResourceType::Wood);
    Tap("m_trainBtn");
    cancel(EnumQueueType::SOLDIER_UPGRADE, wood);
    // Troops come back in full, unlike the resources: the 40 are among the 840 again.
    EXPECT_EQ(Free("107300"), 840);
}

TEST_F(TroopWalksTest, GoldTrainsAtOnceAndSomeAreDismissed) {
    Open(EnumBuildingType::BARRACK2, "Train");
    Type("30\n");
    // std::size counts the closing zero of the literal, so 10 characters are cut: the nine of
    // "Train now" and the one between it and the price.
    const int64_t gold = Gold(), price = std::stoi(TextOf("m_immediateBtn").substr(std::size("Train now")));
    Server->Answer("army.complete", {.delay = 5});
    Tap("m_immediateBtn");
    Press("Train");
    Run(2);
    EXPECT_TRUE(UIManager::IsWaitingInterfaceVisible()) << "until the troops are there";
    WaitUntil([] { return Free("107104") == 30; });
    EXPECT_FALSE(UIManager::IsWaitingInterfaceVisible());
    EXPECT_EQ(Gold(), gold - price);

    Run(5);
    Tap("m_infoBtn");
    Type("12\n");
    Look("troop-info");
    // With 12 chosen, the fall to 8 cuts the choice down to 8, and the return to 30 doesn't raise
    // it again. So 8 are dismissed and 22 stay.
    for (const int32_t free : {8, 30}) OwnTroops().UpdateArmyCount("107104", free);  // some leave and come home
    Press("Dismiss");
    Press("OK");
    WaitUntil([] { return Free("107104") == 22; });  // he can't have chosen more than were there
    Relogin();
    EXPECT_EQ(Free("107104"), 22);
}

TEST_F(TroopWalksTest, AResearchOpensTheBestTroops) {
    // Merged into the stored research, then read by the client at the login below; it brings the
    // wanted research within reach.
    Player().Kept["science"].Merge({{"732000", 3}, {"732100", 3}, {"732200", 2}, {"734000", 1}});
    Relogin();
    Open(EnumBuildingType::BARRACK1, "Train");
    // Turns the pages until the button shows. The limit of 12 ends the loop if it never does, and
    // the tap further down then has nothing to find.
    for (int step = 0; step < 12 && !SeesNode("mUnlockBtn"); ++step) Tap("mNodeArrowRight");
    Look("train-research");
    Tap("mUnlockBtn");
    ScrollTo("Advanced Vehicles");
    Tap("mBtnResearch", "Advanced Vehicles");
    Tap("m_instantBtn");
    Press("Research now");
    WaitUntil([] { return !OwnTroops().IsArmyLock("107010"); });
    Relogin();
    // The research belongs to one class: the commandos of the same level stay locked.
    EXPECT_TRUE(OwnTroops().IsArmyLock("107110"));
    Open(EnumBuildingType::BARRACK1, "Train");
    Tap("m_trainBtn");
    // No kind was chosen by hand, so the window itself must have opened at the newly unlocked one.
    EXPECT_EQ(Sent("army.add").GetUtfString("id"), "107010");
    WaitUntil([] { return Queues().IsQueueRunning(EnumQueueType::SOLDIER); });
}

TEST_F(TroopWalksTest, TroopsOfAnEventComeFromTheirItem) {
    Player().Give({DevReward::Goods(210941, 1)});
    Relogin();
    Tuning().Switch.ItemSwitch.Css = 1;
    Open(EnumBuildingType::BARRACK1, "Train");
    for (int step = 0; step < 12 && !SeesNode("mBuyBtn"); ++step) Tap("mNodeArrowRight");
    Look("train-event");
    Tap("mBuyBtn");
    Look("train-event-item");
    Press("Use");
    Press("OK");
    // One item becomes a hundred troops, and the bag is empty afterwards.
    WaitUntil([] { return Free("108055") == 100; });
    Relogin();
    EXPECT_EQ(Free("108055"), 100);
    EXPECT_EQ(Bag().GetItemCount(210941), 0);
}

TEST_F(TroopWalksTest, PromotionBooksComeFromTheirItem) {
    constexpr int32_t hundredBooks = 211325;
    Player().Give({DevReward::Goods(hundredBooks, 1)});
    Relogin();
    const auto& books = Resources().Scroll;
    // Taken after the login, as the login may set the stock anew.
    const int64_t before = books.Value();
    Open(EnumBuildingType::TRAIN_FIELD, "Promote");
    Tap("mTopNode");
    EXPECT_TRUE(Sees("100 Promotion Books"));
    Look("promotion-books");
    Systems().Item()->GetItemUseHandlerAgent().OnReadyUseItem(Bag().EnsureGetItemById(hundredBooks), 1, "");
    WaitUntil([&] { return books.Value() == before + 100; });
}

TEST_F(TroopWalksTest, TrapsAreBuiltWithBoughtWoodAndSpedUp) {
    // Ten wood can't pay for 20 traps, which brings up the offer to buy the rest. The order goes
    // on after the purchase without a second tap on the button.
    Player()["resource"]["wood"] = 10;
    Relogin();
    Open(EnumBuildingType::FORT, "TrainFort");
    Type("20\n");
    Look("traps");
    Tap("m_trainBtn");
    Look("traps-lack");
    Press("Buy");
    WaitUntil([] { return Queues().IsQueueRunning(EnumQueueType::WAR_FORT); });
    Open(EnumBuildingType::FORT, "TrainFort");
    Tap("m_clearCDBtn");
    Tap("IconNumBtn");
    Run(12);  // its bubble comes
    TapBuilding(EnumBuildingType::FORT);
    Run(2);
    // The 20 new traps on top of the 200 that he had.
    EXPECT_EQ(OwnTroops().GetTotalFortNum(), 220);
}

TEST_F(TroopWalksTest, TornDownTrapsMakeRoomForNewOnes) {
    // Fills the fort to the last place, given that he has none of this kind yet. A full fort hides
    // the button for building.
    Player()["fort"].Ensure("id", "107921")["free"] = OwnTroops().GetMaxFortCapacity() - OwnTroops().GetTotalFortNum();
    Relogin();
    Open(EnumBuildingType::FORT, "TrainFort");
    EXPECT_FALSE(SeesNode("m_trainBtn"));
    Tap("m_infoBtn");
    Type("30\n");
    Press("Tear down");
    Press("OK");
    Run(1);
    PressBack();
    EXPECT_TRUE(SeesNode("m_trainBtn"));
}

TEST_F(TroopWalksTest, SoldiersArePromotedInTimeAndAtOnce) {
    Open(EnumBuildingType::TRAIN_FIELD, "TroopsInfo");
    EXPECT_EQ(TextOf("m_armyNum"), "6,840");
    Press("Formations");
    Look("troop-overview", {"m_btnArmyUpgrade"});  // a badge on the head
    Tap("m_btnArmyUpgrade", "1,500");
    Type("100\n");
    Look("promotion-dialog");
    Tap("m_trainBtn");
    // The 100 leave the 1500 as soon as the order is given, not when it is finished.
    WaitUntil([] { return Free("107000") == 1400; });
    Systems().Troops()->ShowPromoteView();
    Run(1);
    Look("promotion");
    Tap("m_clearCDBtn");
    Run(12);
    TapBuilding(EnumBuildingType::TRAIN_FIELD);
    // The promoted hundred count here only after the tap on the building has collected them.
    WaitUntil([] { return Free("107001") == 700; });

    Run(5);
    Open(EnumBuildingType::TRAIN_FIELD, "TroopsInfo");
    Tap("m_btnArmyUpgrade", "840");
    Type("40\n");
    std::vector<int64_t> power;
    const Disposable watch = Me().PowerModel.TotalPower.Subscribe([&](int64_t now) { power.push_back(now); });
    Tap("m_immediateBtn");
    Tap("IconNumBtn");
    Run(3);
    EXPECT_EQ(power.size(), 2u) << "he is told once by how much it grows";
    EXPECT_THAT(TextOf("armysNode"), testing::HasSubstr("800"));
    // The first pass checks the client's own numbers, the second what the server sends after a
    // login. Of the 840, 40 have moved up one kind.
    for (int login = 0; login < 2; ++login, Relogin()) {
        EXPECT_EQ(Free("107300"), 800);
        EXPECT_EQ(Free("107301"), 40);
        EXPECT_EQ(Resources().Scroll.Value(), 160);
    }
}

TEST_F(TroopWalksTest, ADrillTakesTheItemsOfItsRecipe) {
    Player().Give({DevReward::Goods(210609, 21)});
    Relogin();
    Systems().Troops()->ShowSpecialTrainView();
    Run(1);
    Look("drills");
    Press("1,500");
    Look("drill");
    // Changes the client's number alone. The server still has 1500, which is why 1490 are left
    // after the login at the end and not 1590.
    OwnTroops().UpdateArmyCount("107000", 1600);  // as if some had come home
    EXPECT_EQ(TextOf("mLblTrainMax"), "1,600");
    Tap("mBtnTrain");
    WaitUntil([] { return Free("110000") == 10; });
    // Ten troops took 20 of the 21 items, two for each.
    EXPECT_EQ(Bag().GetItemCount(210609), 1);
    const auto attackOf = [&](const char* kind) { return Player()["army"].Get("id", kind)["attack"].Int(); };
    // Multiplied crosswise to stay in whole numbers: 110 against 100 gives 1100 on both sides,
    // with no fraction to round.
    EXPECT_EQ(10 * attackOf("110000"), 11 * attackOf("107000")) << "\"They attack 10% harder.\"";
    EXPECT_EQ(10 * attackOf("108056"), 11 * attackOf("107010")) << "elite troops have the skill from the start";
    // One item is left and a single troop needs two, so the order must stop at the message.
    Tap("mBtnTrain");
    EXPECT_TRUE(Sees("You need more of: Assault Drill Manual"));
    PressBack();
    Bag().UpdateItemCount(210609, 77);  // as if he had bought them
    PressBack();
    EXPECT_TRUE(Sees("77"));
    Relogin();
    EXPECT_EQ(Free("107000"), 1490);
    EXPECT_EQ(Free("110000"), 10);
}

// Looks for a pack behind each kind of offer; an empty list would leave the player with nothing to
// buy when he runs short.
TEST_F(TroopWalksTest, PacksHoldWhatDrillsAndStrengtheningTake) {
    using enum EnumIAPResType;
    const IAPDataProvider& shop = Systems().IAP()->DataProvider;
    for (EnumIAPResType type :
         {SoldierSpecialTrainItem1, SoldierSpecialTrainItem2, SoldierSpecialTrainItem3, SoldierSpecialTrainItem4})
        EXPECT_FALSE(shop.GetIapList(type).empty()) << static_cast<int32_t>(type);
    for (int32_t item : {210613, 210614})
        EXPECT_FALSE(shop.GetIapList(EnumIAPItemType::TriggerIapType10, std::vector{item}).empty()) << item;
}

TEST_F(TroopWalksTest, ABarracksIsStrengthenedUpToItsReform) {
    Player().Kept["heighten"] = {{"100100", 4}, {"100200", 5}, {"100300", 4}};
    Player().Give({DevReward::Goods(210613, 1)});
    Relogin();
    // Read before anything is raised in this test, so the 2 added at the end is the gain of the
    // steps below.
    const float attack = Effect(GameEffect::FOOT_ARMY_ATK_ADD1);
    Open(EnumBuildingType::BARRACK1, "SoldierStrengthen");
    Look("strength");
    Tap("mSendStrengthBtn");
    Press("Reform");
    WaitUntil([] { return Sees("Raise Firepower, Armour"); });
    Press("Endurance");
    Tap("mSendStrengthBtn");
    Run(9);
    Press("Reform");
    Look("strength-reform");
    Tap("btn_Close");
    // Scrolls down on purpose: only from there can the next check show that changing the tab goes
    // back to the top.
    ScrollTo("Enemy commandos lose health");
    // Children count from zero, so this is the second tab.
    Tap(NodeNamed("topTabNode")->Children()[1]);
    EXPECT_TRUE(Sees("March speed")) << "another barracks' list begins at its top";
    for (int login = 0; login < 2; ++login, Relogin()) {
        EXPECT_EQ(Effect(GameEffect::FOOT_ARMY_ATK_ADD1), attack + 2);
        EXPECT_EQ(Effect(GameEffect::ENEMY_RIDE_HP_REDUCE), 2);
        EXPECT_EQ(Panels::Stock(EnumWorldResourceType::ArmyCrystal), 5000);
        EXPECT_EQ(Bag().GetItemCount(210613), 0);
    }
}

TEST_F(TroopWalksTest, ATechnologyWaitsForItsCondition) {
    Player().Kept["heighten"] = {{"100100", 1}};
    // The window is opened from the callback, when the data on the technologies has come.
    Systems().Troops()->GetSoldierStrengthController().SendSoldierStrengthData(
        [] { SoldierStrengthSkillListView::Open(EnumBuildingType::BARRACK1); });
    Run(1);
    Look("strength-techs", {"Research"});
    Press("Research", "Sights");
    Tap("mStrength");
    Look("strength-tech");
    // The second tap must not reach the server: the next level needs Firepower 2, and the record
    // above gives 1. So a single message is counted.
    Tap("mStrength");
    EXPECT_EQ(AllSent("heighten.levelup").size(), 1u);
    EXPECT_TRUE(Sees("Needs Firepower level 2"));
    Run(5);
    Press("All levels");
    Look("strength-levels");
}

TEST_F(TroopWalksTest, LimitsFollowStockAndEffects) {
    ArmyController& army = OwnTroops();
    // A model of its own, so the raised price doesn't spoil the one that the controller uses.
    const Ref<ArmyModel> dear = Make<ArmyModel>(ArmsConfig::GetDataById(107000));
    dear->Food = 5000;  // a million times this needs 64 bits
    Resources().SetResPropertyByType(EnumWorldResourceType::Food, 26000);
    // 26000 / 5000 is 5.2, and only whole troops count.
    EXPECT_EQ(army.getResourceTrainMax(*dear), 5);

    EXPECT_EQ(army.GetArmyModelUnlockTip(*army.GetArmyModelById("107010")).type, ArmyModelUnlockType::Science);
    EXPECT_TRUE(army.IsArmyLock("107010"));
    GameEffectGeneralProvider& effects = GameEffects();
    effects.AddEffectValue(GameEffect::UNLOCK_ARMY_FOOT_11, 1, GESourceType::SCIENCE);
    EXPECT_FALSE(army.IsArmyLock("107010"));
    EXPECT_TRUE(army.IsArmyLock("110005"));  // as the kind that it was drilled from

    OrderedMap<std::string, int32_t> march;
    march.Set("107000", 1);
    march.Set("107200", 1);
    EXPECT_EQ(army.GetMinMarchSpeed(march), 60);
    effects.AddEffectValue(GameEffect::FOOT_ARMY_MARCH_SPEED, 50, GESourceType::SCIENCE);
    // A march goes at the pace of its slowest kind. The bonus is for the infantry alone, so the
    // minimum climbs from 60 just to the 70 of the other kind.
    EXPECT_EQ(army.GetMinMarchSpeed(march), 70);

    army.UpdateArmyCount("107900", 1000000);
    // Far above the capacity, the room left is 0 and not a negative number.
    EXPECT_EQ(army.GetMaxFortTrain(), 0);
}

}  // namespace

/*
 * Plays whole marches against the development server and compares what the client shows with what
 * the server holds. A test usually notes the counts at home, builds an order with Troops, sends it
 * with Send or by finger, waits for a state with Await and for the end with AwaitHome, and then
 * compares again. Player() and DevWorld give the server's side; Me(), World() and OwnTroops() give
 * the client's. Tell instead pushes an invented march to the client, and some tests call
 * DevMarches directly to check the server's rules alone.
 */
#include "alliance/core/AllianceEventDataProvider.h"
#include "alliance/core/AllianceSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/troops/ArmyController.h"
#include "city/troops/TroopsSystem.h"
#include "city/troops/formations/FormationContext.h"
#include "city/troops/formations/MarchParamFactory.h"
#include "config/combat/ArmsTables.h"
#include "config/types/BuildingType.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/city/StatusHandlers.h"
#include "devserver/features/social/MailHandlers.h"
#include "devserver/features/worldmap/DevMarches.h"
#include "engine/anim/Animator.h"
#include "engine/device/Input.h"
#include "engine/text/Format.h"
#include "heroes/core/HeroListMgr.h"
#include "player/models/PlayerModel.h"
#include "player/models/WorldInfoDataProvider.h"
#include "ui/core/UIManager.h"
#include "ui/tools/Sight.h"
#include "worldmap/core/MapTest.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/tiles/WorldMapTileDetailInfoController.h"
#include "worldmap/kingdom/throne/ThroneTiles.h"
#include "worldmap/marches/TileSpecs.h"
#include "worldmap/marches/WorldMapConfigStaminaSpec.h"
#include "worldmap/marches/WorldMapMarchChecker.h"
#include "worldmap/marches/control/WorldMapAirAttackController.h"
#include "worldmap/marches/control/WorldMapMarchController.h"
#include "worldmap/marches/control/WorldMapMassMarchController.h"
#include "worldmap/marches/render/MarchTroopRender.h"
#include "worldmap/tools/search/WorldMapSearchMonsterController.h"

namespace {

// The road of 159 tiles has 53 in the zone, from 574 to 627, which count double at a factor of 2:
// 53 + 106 + 53 = 212. A quarter of that is 53 and ends at 574; three quarters are 159 and end at
// 627. Ratios below 0 and above 1 stay at the ends, and a road without length must still give its
// point.
TEST(MarchRouteTest, ATroopIsSlowerInTheRelicsZone) {
    const MarchRoute through({521, 0, 600}, {680, 0, 600}, 2), nowhere({5, 0, 5}, {5, 0, 5}, 2);
    for (const auto& [ratio, x] : {std::pair{-1.0f, 521}, {0.25f, 574}, {0.75f, 627}, {1.0f, 680}, {7.0f, 680}})
        EXPECT_NEAR(through.LerpPosition(ratio).x, x, 0.01) << ratio;
    EXPECT_EQ(nowhere.LerpPosition(0.5f).x, 5);
}

class MarchWalksTest : public MapTest {
protected:
    using Method = EnumMarchMethodType;
    using State = EnumMarchState;
    // The giant is the target of the rallies. The city at bruno belongs to the server's player
    // 200003, whose army some tests set before they attack it.
    static constexpr RapidVector2Int giant{560, 652}, bruno{556, 660};
    static constexpr const char* tanks = "107000";

    void SetUp() override {
        MapTest::SetUp();
        Enter();
    }

    static WorldMapMarchController& Marches() { return World().MarchController(); }
    // The soldiers that are free, so the number falls as soon as a march is booked and rises again
    // when it is given back or has come home.
    static int32_t AtHome() { return OwnTroops().GetArmyModelById(tanks)->Free.Value(); }
    static int64_t ArmyPower() { return Me().PowerModel.ArmyPower.Value(); }
    static int32_t Stamina() { return World().DataRef().CurrentPlayerWorldInfo()->Stamina.Value(); }
    static Ref<HeroCardInfo> Hero() { return OwnHeroes().GetIdleHeroList().Items().at(0); }
    static size_t Lines() { return Marches().MarchLineArrowPathManager.LineCount(); }
    // Null while the march has no troop on the map, for example while it gathers at a field.
    static Ptr<MarchTroopRender> TroopOf(const Ref<MarchQueueEntry>& march) {
        return Marches().MarchLineManager.TroopOf(march->Uuid);
    }

    // Fills in by hand what the march screen would. A count of 0 adds no soldiers, because
    // AddTroop skips it; the scout's march is made that way.
    static Ref<MarchContext> Troops(const Ref<BaseTileModel>& tile, int32_t count,
                                    Method method = Method::MethodBattle) {
        const Ref<MarchContext> march = Make<MarchContext>();
        march->DstTile = tile;
        march->MarchMethod = method;
        march->AddTroop(tanks, count);
        // The price comes from the tile, so a test that expects 5 for the monster or 20 for the
        // giant also checks this rule.
        march->StamineUsing = WorldMapConfigStaminaSpec::CalcUseStaminaForTileMarch(World(), tile, {});
        return march;
    }
    // Takes the way that the client's policy gives for the tile: straight to SendMarch, or through
    // the check for tiles that can have an owner. It waits for exactly one running march, so an
    // earlier one of his must have ended before the call.
    static Ref<MarchQueueEntry> Send(const Ref<MarchContext>& march) {
        if (Marches().GetMarchPolicyForTile(march->DstTile, "") ==
            WorldMapMarchController::EnumMarchPolicy::CheckAndMarch)
            Marches().SendMarch(march->DstTile, march);
        else
            Marches().SendMarchOnOwnableTileWithCheck(march->DstTile, march);
        WaitUntil([] { return Marches().GetMyRunningMarchCount() == 1; });
        Frames(3);
        // With one march running, the first value is the one just sent. Later pushes update this
        // same record, so a test can go on watching it.
        return Marches().MyRunningMarches.Items().Values()[0];
    }
    // The counterpart of Send for marches started by finger: the button has been pressed already,
    // and this waits for the march to appear.
    static Ref<MarchQueueEntry> Leaves() {
        WaitUntil([] { return Marches().GetMyRunningMarchCount() == 1; });
        Run(0.5);
        return Marches().MyRunningMarches.Items().Values()[0];
    }
    // On the march screen, with the troops that it proposes.
    static Ref<MarchQueueEntry> SetOut(const std::string& picture) {
        Run(1);
        Look(picture);
        Tap("RightButton");
        return Leaves();
    }
    // Sees a state only while it lasts, so a test names the states in the order in which the march
    // passes through them.
    static void Await(const Ref<MarchQueueEntry>& march, State state) {
        WaitUntil([&] { return march->MarchState == state; });
    }
    static void AwaitHome() {
        constexpr double bothWaysOfATrade = 600;
        // Given as the wait's limit, since a march that goes out and back can take much longer
        // than a single push.
        WaitUntil([] { return Marches().GetMyRunningMarchCount() == 0; }, bothWaysOfATrade);
    }
    // Makes a tile model of its own for the place and doesn't enter it into the map. A march needs
    // no more of empty ground than its location.
    static Ref<BaseTileModel> Ground(RapidVector2Int place) {
        const Ref<BaseTileModel> tile = Make<EmptyTileModel>(World());
        tile->LocationId = DevWorld::PointOf(place);
        return tile;
    }
    // The uuid is "m" unless the keys say otherwise, so a second call changes the first march
    // instead of adding one. What is in the keys replaces the defaults, which describe a minute's
    // way to his own city.
    void Tell(const char* push, const DevValue& keys) {
        const int64_t now = Player().Now();
        Push(push, DevValue{{"uuid", "m"},
                            {"sp", DevWorld::PointOf({558, 650})},
                            {"dp", DevWorld::PointOf(home)},
                            {"tType", EnumTileType::City},
                            {"st", now},
                            {"et", now + 60'000},
                            {"mt", 60'000}}
                       .Merge(keys));
    }
};

TEST_F(MarchWalksTest, TroopsGatherAndBringTheirLoadHome) {
    constexpr int32_t hidden = 200330;  // in such fields of food
    // Puts the hidden reward into the field before the march; the last lines of the test check
    // that it went into the bag once and left the field.
    Change(field, {{"t1", "103"}});
    EXPECT_EQ(At<ResourceTileModel>(field)->RewardID, hidden);
    const int64_t found = Player().Item(hidden)["count"].Long();
    const int32_t soldiers = AtHome();
    const int64_t food = Food();
    const Ref<HeroCardInfo> hero = Hero();
    const Ref<MarchContext> order = Troops(At(field), 100);
    order->AddHeroId(hero);
    const Ref<MarchQueueEntry> march = Send(order);
    EXPECT_EQ(Sent("world.march").GetInt("check_shield_break"), 1);
    EXPECT_EQ(AtHome(), soldiers - 100);
    EXPECT_TRUE(hero->IsMarching());
    // The record holds milliseconds and the forecast seconds. One second of difference is allowed
    // for rounding.
    EXPECT_NEAR((march->EndTime.Value() - march->StartTime) / 1000,
                Marches().GetMatchTimeOriginal(home, At(field), Method::MethodBattle, order->SelectedTroops), 1);
    Run(2);
    Look("march-truck");
    EXPECT_EQ(Lines(), 1u);

    Await(march, State::StateOccupy);
    EXPECT_TRUE(At<ResourceTileModel>(field)->HasOwner());
    // A march that stays somewhere has neither a line nor a troop on the map, though its record
    // lives on.
    EXPECT_EQ(Lines(), 0u);
    EXPECT_FALSE(TroopOf(march));
    // 100 soldiers carry 40 each, so 4,000. At 44 a second that takes 90.909 seconds.
    EXPECT_EQ(march->EndTime.Value() - march->StartTime, 90'909)
        << "4,000 food, 40 in a second, and a tenth more in the rain";

    // He is called back before the load is full: 50 of about 91 seconds. So the food that comes
    // home must be what was gathered until then, not the full 4,000.
    Skip(50);
    TileSpecManager::GetSpecByTileType(march->DstTileType)->ProcessMarchButtonClick(march);
    Press("OK");
    Await(march, State::StateReturn);
    EXPECT_FALSE(At<ResourceTileModel>(field)->HasOwner());
    AwaitHome();
    // Measured by what is missing from the field's 40,000. About 51 seconds at 44 make 2,255; the
    // tolerance of 110 stands for two and a half seconds.
    const int64_t gathered = 40'000 - DevWorld(Player()).TileAt(DevWorld::PointOf(field))["detail"]["tq"].Long();
    EXPECT_NEAR(gathered, 2'255, 110);
    EXPECT_NEAR(Food(), food + gathered, 100);
    EXPECT_EQ(AtHome(), soldiers);
    EXPECT_TRUE(hero->IsIdle());
    EXPECT_EQ(Player().Item(hidden)["count"].Long(), found + 1);
    EXPECT_EQ(At<ResourceTileModel>(field)->RewardID, 0) << "it is found only once";
}

TEST_F(MarchWalksTest, ABoostAlsoCountsForThoseWhoGatherAlready) {
    constexpr int32_t gatheringBoost = 500103;
    const Ref<MarchQueueEntry> march = Send(Troops(At(field), 100));
    Await(march, State::StateOccupy);
    Skip(40);
    // A reference into the server's record, so the reads after the boost see the new speed and
    // end. The numbers to compare with are copied first.
    const DevValue& work = Player().Kingdom()["marches"].At(0);
    const int64_t now = Player().Now(), left = work["et"].Long() - now, gathered = DevMarches::Gathered(work, now);
    const double speed = work["spd"].Double();
    BeginStatus(Player(), *StatusConfig::GetDataById(gatheringBoost));
    // What lies behind must not be counted again at the new speed; the boost changes the rest
    // alone.
    EXPECT_NEAR(DevMarches::Gathered(work, now), gathered, 1);
    EXPECT_GT(work["spd"].Double(), speed * 1.1);
    // The rest takes less time in proportion: 50 seconds left at a speed of 40 become 40 seconds
    // at 50.
    EXPECT_NEAR(work["et"].Long() - now, left * speed / work["spd"].Double(), 50);
    Run(1);
    // The server tells the client of the new end by itself; nothing is requested here.
    EXPECT_EQ(march->EndTime.Value(), work["et"].Long());
}

TEST_F(MarchWalksTest, AMonsterFallsAtTheSecondAttack) {
    std::vector<int32_t> kills;
    // Collects what the client reports of killed monsters. The first attack must leave the list
    // empty, since the monster survives it.
    Server->On("troops.killed", [&](DevPlayer&, const DevValue& data) { kills.push_back(data["num"].Int()); });
    const int32_t stamina = Stamina(), hunts = Player().Kept["quests"]["deeds"]["monster"].Int();
    const Ref<MarchContext> order = Troops(At(monster), 150, Method::MethodFieldMonster);
    // Three more kinds of 30 soldiers each make 150 + 90 = 240 in all.
    for (const char* kind : {"107100", "107200", "107300"}) order->AddTroop(kind, 30);
    Ref<MarchQueueEntry> march = Send(order);
    EXPECT_EQ(Stamina(), stamina - 5);
    Await(march, State::StateReturn);
    Run(1.6);
    Look("march-fight");
    // 240 soldiers take 2 each, which is 480, and the barracks' bonus one more: 600 - 481 = 119
    // are left.
    EXPECT_EQ(At<FieldMonsterTileModel>(monster)->CurrentHp.Value(), 600 - 240 * 2 - 1)
        << "his barracks make vehicles half a percent stronger";
    // The fight is shown when the march has already turned back in the data, so the troop fights
    // while its state is StateReturn.
    EXPECT_TRUE(TroopOf(march)->IsFighting());
    EXPECT_TRUE(kills.empty());
    AwaitHome();

    DevValue& user = Player()["user"];
    // Ten points short of the next level. The hunt brings 100, so 10 complete the level and 90
    // remain.
    user["exp"] = user["maxExp"].Int() - 10;
    // 300 soldiers take 600, far more than the 119 that the first attack left.
    march = Send(Troops(At(monster), 300, Method::MethodFieldMonster));
    Await(march, State::StateReturn);
    EXPECT_FALSE(At(monster));
    EXPECT_EQ(Me().Level.Value(), 19);
    EXPECT_EQ(user["exp"].Int(), 90);
    EXPECT_EQ(kills, std::vector{5});
    EXPECT_EQ(Player().Kept["quests"]["deeds"]["monster"].Int(), hunts + 1);
}

// Both kingdoms use the same location ids, so a push about a march at home names a tile that also
// exists in the kingdom on the screen. The monster there has 9 left; the push says 3, and that
// number must not reach it.
TEST_F(MarchWalksTest, AHuntAtHomeHurtsNoMonsterOfAnotherKingdom) {
    const DevValue hunt = {{"tType", EnumTileType::FieldMonster}, {"mType", Method::MethodFieldMonster}};
    const int64_t point = DevWorld::PointOf(monster);
    // Sent without an "oType", so it counts as his own. IsElsewhere asks for just that, together
    // with a map that shows another kingdom.
    Tell("push.world.march", hunt.With({{"dp", point}}));
    World().EnterWorldWithCheck(2, 610, 588);
    Arrive(SceneType::BigMap);
    // Named in full, because the Tell of this class hides the one of its base.
    MapTest::Tell({Tile(monster, 9, {{"t1", "900002"}, {"mchp", 9}, {"mmhp", 9}})});
    Tell("push.world.march.win", hunt.With({{"sp", point}, {"sType", State::StateReturn}, {"mchp", 3}}));
    const auto spared = Cast<FieldMonsterTileModel>(Tiles().GetModelToChange(point));
    ASSERT_TRUE(spared);
    EXPECT_EQ(spared->CurrentHp.Value(), 9);

    // The same rule for bosses that come within the push of a march: none may be created on the
    // foreign map.
    const DevValue boss = {{"pt", EnumTileType::AllianceBigBoss}, {"pid", point}, {"chp", 5}};
    Tell("push.world.march", {{"tType", EnumTileType::AllianceBigBoss},
                              {"mType", Method::MethodAllianceBigBoss},
                              {"dp", point},
                              {"boss", DevValue::List({boss})}});
    EXPECT_TRUE(Tiles().GetModelsByType(EnumTileType::AllianceBigBoss).empty());
}

TEST_F(MarchWalksTest, TroopsWhoseTargetIsGoneSaySoAndSpendNoStamina) {
    const int32_t stamina = Stamina();
    const Ref<MarchQueueEntry> march = Send(Troops(At(monster), 100, Method::MethodFieldMonster));
    // The monster vanishes from the server while the troops are on their way, so they find the
    // tile empty when they arrive.
    DevWorld(Player()).Remove(DevWorld::PointOf(monster));
    Await(march, State::StateReturn);
    WaitUntil([] { return Sees(Format("Your troops found nothing to fight at {0}:{1}", monster.x, monster.y)); });
    // The 5 that the march had cost must be back.
    EXPECT_GE(Stamina(), stamina);
}

TEST_F(MarchWalksTest, AirRaidsSpendStaminaOnlyWhenTheyFly) {
    const int32_t stamina = Stamina();
    // The first strike has no right to fly and changes nothing. The effect set at the end of that
    // round lets the second one through: it takes 300 from the monster and 5 from the stamina.
    for (const int32_t health : {600, 300}) {  // the first is refused
        World().AirAttackController().SendAirAttackCommand(DevWorld::PointOf(monster), "", 5);
        Run(0.5);
        EXPECT_EQ(At<FieldMonsterTileModel>(monster)->CurrentHp.Value(), health);
        EXPECT_EQ(Stamina(), health == 600 ? stamina : stamina - 5);
        Player()["effect"]["1819"] = 1;  // free strikes
    }
    constexpr int32_t noAirStrike = 200221;
    Player().Give({DevReward::Goods(noAirStrike, 1)});
    // A copy, so that the count from before the strike is still there to compare with.
    const DevValue item = Player().Item(noAirStrike);
    // This item is no air strike. The strike must be refused, although free ones are allowed, and
    // neither the item nor stamina may be used.
    World().AirAttackController().SendAirAttackCommand(DevWorld::PointOf(monster), item["uuid"].Text(), 5);
    Run(0.5);
    EXPECT_EQ(Player().Item(noAirStrike)["count"], item["count"]);
    EXPECT_EQ(Stamina(), stamina - 5);

    const auto& hunted = World().SearchMonsterController().CurrentAttackMonsterNumber;
    const int32_t before = hunted.Value();
    // The third strike takes the last 300. A monster that falls to a raid counts as hunted, as one
    // that falls to troops does.
    World().AirAttackController().SendAirAttackCommand(DevWorld::PointOf(monster), "", 5);
    WaitUntil([] { return !At(monster); });
    EXPECT_EQ(hunted.Value(), before + 1);
}

TEST_F(MarchWalksTest, AMarchIsFollowedSpedUpAndRecalled) {
    // Give changes the server's bag, and PushItem tells the client. Without the second step the
    // speed-up window wouldn't know of the cards.
    Player().Give({DevReward::Goods(200221, 1), DevReward::Goods(200004, 1)});
    for (const int32_t item : {200221, 200004}) Player().PushItem(item);
    // Moves west until the tile is free, so the test doesn't depend on what the world has put at
    // this place.
    RapidVector2Int far{540, 640};
    while (!DevWorld(Player()).IsFree(DevWorld::PointOf(far))) --far.x;
    const Ref<MarchContext> order = Troops(Ground(far), 1000);
    // A plane's number may be 0: HasAirplane asks for 0 or more, and none is an empty id or "-1".
    order->AirplaneId = "0";
    const Ref<MarchQueueEntry> march = Send(order);
    Run(3);
    Look("march-plane");

    // Leaving the map takes its lines away, and entering draws them anew. The march is still the
    // reference from Send, so his own record has to outlive the visit.
    Leave();
    EXPECT_EQ(Lines(), 0u);
    Enter();
    EXPECT_EQ(Lines(), 1u);
    const Ref<MarchTroopRender> troop = TroopOf(march);
    Marches().MarchLineManager.FocusMarch(march);
    Run(1);
    // While the march is followed, the middle of the view stays with the troop.
    EXPECT_NEAR(World().TargetLayer->GetViewportWorldCenter().x, troop->transform()->Position().x, 0.2);
    Marches().MarchLineManager.CancelFocusMarch();
    Run(0.8);  // the ring around it has gone
    TapAt(OnScreen(troop->transform()->Position()));
    EXPECT_TRUE(troop->IsSelected());

    // Taken before the card is used. Less than half must be left afterwards.
    const double left = march->GetLeftTime(static_cast<double>(Player().Now()));
    const int64_t cards = Bag().GetItemCount(200221);
    DefaultTileSpec::ShowSpeedUpView(march);
    Run(0.5);
    EXPECT_FALSE(troop->IsSelected()) << "its panel would lie over the window";
    Press("Use", "Advanced March Speed-up");
    EXPECT_LT(march->GetLeftTime(static_cast<double>(Player().Now())), left / 2);
    EXPECT_EQ(Bag().GetItemCount(200221), cards - 1);
    // The march is updated in place; a second line would mean that the speed-up had added it
    // again.
    EXPECT_EQ(Lines(), 1u);
    CloseWindows();

    Marches().MarchRetreat(march->Uuid);
    Await(march, State::StateReturn);
    // On the way back source and target are exchanged, so home is now the target.
    EXPECT_EQ(march->DstLocation(), home);
}

// The client books a march before the server answers, so a refusal has to undo it. Both codes give
// back the stamina and the hero. They differ in the soldiers: after the first they return and a
// sync request is sent, after the second the 50 stay out.
TEST_F(MarchWalksTest, WhatIsRefusedIsGivenBack) {
    const struct {
        DevAnswer answer;
        const char* says;
        int32_t staysOut;
    } cases[] = {
        {{.errorCode = "138131"}, "was not sent", 0},
        {{.errorCode = "M00004"}, "can't be sent", 50},  // the code with which troops stay out
    };
    const Ref<HeroCardInfo> hero = Hero();
    for (const auto& [answer, says, staysOut] : cases) {
        // Read again for each case, as the second one ends with 50 soldiers fewer at home.
        const int32_t soldiers = AtHome(), stamina = Stamina();
        const Ref<MarchContext> order = Troops(At(monster), 50, Method::MethodFieldMonster);
        order->AddHeroId(hero);
        Server->Answer("world.march", answer);
        Marches().SendMarch(At(monster), order);
        // Spent at once, before the answer is there; the same value is restored further down.
        EXPECT_EQ(Stamina(), stamina - 5);
        WaitUntil([&] { return bool(Sees(says)); });
        Run(0.5);
        EXPECT_EQ(AtHome(), soldiers - staysOut);
        EXPECT_EQ(Stamina(), stamina);
        EXPECT_TRUE(hero->IsIdle());
    }
    EXPECT_EQ(AllSent("world.march.sync").size(), 1u) << "only after the first";
}

TEST_F(MarchWalksTest, AMarchWhoseReplyIsLostIsBookedOnce) {
    const int32_t soldiers = AtHome();
    const Ref<MarchContext> order = Troops(At(field), 1000);
    order->AddHeroId(Hero());
    // The server carries out the march, but its reply never arrives. Send still returns, because
    // the march reaches the client by another way.
    Server->Answer("world.march", {.times = 0});
    Send(order);
    // Stops one second before the command's timeout of 25 seconds. In this time the soldiers may
    // be neither given back nor taken twice, so they are checked each second.
    for (int32_t second = 0; second < 24; ++second) {
        Run(1);
        ASSERT_EQ(AtHome(), soldiers - 1000);
    }
    Relogin();
    EXPECT_EQ(AtHome(), soldiers - 1000);
    EXPECT_EQ(Marches().GetMyRunningMarchCount(), 1);
    // Looked up by uuid, because the order still holds the card from before the login.
    EXPECT_TRUE(OwnHeroes().GetHeroByUUID(order->SelectedHeroIds[0]->UUID)->IsMarching());
}

TEST_F(MarchWalksTest, WhenTheLineIsLostTheServerSaysWhoIsOut) {
    const int32_t soldiers = AtHome();
    const Ref<HeroCardInfo> hero = Hero();
    // First the line is lost before the request leaves, then after the server has it. This order
    // matters: the first round leaves the hero and the soldiers at home for the second.
    for (bool isSent : {false, true}) {
        const Ref<MarchContext> order = Troops(At(field), 1000);
        order->AddHeroId(hero);
        if (isSent)
            Server->Answer("world.march", {.drop = "unknown"});
        else
            Server->Drop("unknown");
        Run(0.5);
        Marches().SendMarch(order->DstTile, order);
        // In both cases the client has booked the march already; it can't know yet whether the
        // server has it.
        EXPECT_EQ(AtHome(), soldiers - 1000);
        // Longer than the 25 seconds after which the command gives up, so the result comes from
        // the server's state after the line is back.
        Run(40);
        EXPECT_FALSE(Sees("can't be reached"));
        EXPECT_EQ(AtHome(), soldiers - (isSent ? 1000 : 0));
        EXPECT_EQ(hero->IsMarching(), isSent);
    }
}

TEST_F(MarchWalksTest, MarchesThatEndWhileTheLineIsLostAreOver) {
    // Once without another march and once with one. In the first round the server has no march to
    // name, and the invented one must go all the same; in the second the real one must stay.
    for (const int32_t left : {0, 1}) {
        if (left > 0) Send(Troops(At(field), 100));
        Tell("push.world.march", {{"mType", Method::MethodBattle}, {"oType", 0}});  // the server doesn't know it
        EXPECT_EQ(Marches().GetMyRunningMarchCount(), left + 1);
        Server->Drop("unknown");
        Run(5);
        EXPECT_EQ(Marches().GetMyRunningMarchCount(), left);
    }
}

TEST_F(MarchWalksTest, ACityIsScoutedAndAttackedAndStrikesBack) {
    const PlayerModel& own = Me();
    const int32_t scouted = own.DetectNum, won = own.AttackWin;
    DevPlayer& neighbour = Server->Player("200003");
    // A reference to each kind, so this sets the server's own record. The later check of 80 tanks
    // starts from this 100.
    for (DevValue& kind : neighbour["army"]) kind["free"] = 100;
    const Ref<CityTileModel> city = At<CityTileModel>(bruno);
    World().TileDetailInfoController().RequestTileDetail<PlayerTileDetailModel>(city, nullptr);
    Run(0.5);
    bool isAllowed = false;
    // Clears the flag before each use, so that a yes from an earlier check can't be taken for a
    // new one. The checker calls back when the march is allowed.
    const auto check = [&] {
        isAllowed = false;
        return WorldMapMarchChecker::sPvpPreMarchConditionChecker.Check(
            World(), city, nullptr, [&] { isAllowed = true; }, nullptr);
    };
    // The check waits for an answer: isAllowed turns true through the button in the window, not
    // through this return value.
    EXPECT_EQ(check(), EnumCheckState::ConfirmPending);
    EXPECT_TRUE(Sees("ends the shield"));
    Press("OK");
    EXPECT_TRUE(isAllowed);

    Ref<MarchQueueEntry> march = Send(Troops(city, 0, Method::MethodScout));
    // The shield ends when the scout sets out, before he arrives.
    EXPECT_FALSE(World().DataRef().IsSelfInProtected());
    EXPECT_EQ(check(), EnumCheckState::Fall) << "his only march is out";
    EXPECT_TRUE(Sees("All your marches are out"));
    CloseWindows();
    Look("march-scout");
    AwaitHome();

    // Counted after the scout is home, so that what is missing later was lost in the attack.
    const int32_t soldiers = AtHome();
    const int64_t wood = Player().Resources()["wood"].Long();
    const int64_t power = ArmyPower();
    march = Send(Troops(city, 1500));
    Await(march, State::StateReturn);
    AwaitHome();
    EXPECT_EQ(neighbour["army"].Get("id", tanks)["free"].Int(), 80);
    EXPECT_LT(AtHome(), soldiers);
    // Client and server count the losses by themselves or by push; here they must agree.
    EXPECT_EQ(AtHome(), Player()["army"].Get("id", tanks)["free"].Int());
    EXPECT_LT(ArmyPower(), power) << "the wounded don't count";
    EXPECT_GT(Player().Resources()["wood"].Long(), wood);
    EXPECT_TRUE(At<CityTileModel>(bruno)->IsInFire());
    EXPECT_EQ(own.DetectNum, scouted + 1);
    EXPECT_EQ(own.AttackWin, won + 1);

    // The attacked city answers with a march of its own. It is in the server's list of enemies
    // while it is on its way and must be gone from there after its arrival.
    WaitUntil([] { return Marches().AnyMarchTo(DevWorld::PointOf(home)); });
    EXPECT_EQ(Player()["world"]["enemy"].Size(), 1);
    Run(4);
    Look("march-enemy");
    WaitUntil([&] { return Player()["world"]["enemy"].Size() == 0; });
}

TEST_F(MarchWalksTest, AlliesJoinARallyThatFightsOrIsDismissed) {
    JoinAlliance();
    WorldMapMassMarchController& rallies = World().MassMarchController();
    // The round that is dismissed comes first and leaves the giant unhurt, so the second can count
    // from its full 8,000.
    for (const bool fights : {false, true}) {
        const int32_t stamina = Stamina();
        const Ref<MarchContext> order = Troops(At(giant), 1000, Method::MethodRally);
        order->RallyTimeIndex = 2;
        const Ref<MarchQueueEntry> march = Send(order);
        // The leader stands at the place already while he waits, and his start lies ahead;
        // GetMassMarchState reads this as gathering.
        EXPECT_EQ(march->GetMassMarchState(), EnumMassMarchStage::Assembly);
        Run(4);
        EXPECT_EQ(Sent("al.msg").GetLong("point_id"), DevWorld::PointOf(giant)) << "he calls his allies to it";
        // Gives the allies time to join, and the request after it brings their troops to the
        // client.
        Skip(40);
        World().DataController().RequestAllianceWars();
        Run(0.5);
        const Ref<MassMarchTeamModel> team = rallies.GetTeam(march->Uuid);
        ASSERT_TRUE(team);
        EXPECT_EQ(team->BattleType, MassMarchTeamModelBattleType::Attack_Team);
        ASSERT_EQ(team->Members.size(), 3u);
        EXPECT_FALSE(team->Members[1]->Heroes.empty()) << "allies bring a hero";
        EXPECT_EQ(team->MaxSoldiers, Player()["building"].Get("itemId", EnumBuildingType::SMITHY)["para1"].Int())
            << "as the Joint Command's page says";
        EXPECT_TRUE(team->IsTakePart && team->Members[0]->IsLeader);
        World().ShowMarchArmyInfoView(march);
        Run(1);
        const std::string troops = TextOf("Armies/Viewport/Content"), name = World().DataRef().MyName();
        EXPECT_EQ(troops.find(name), troops.rfind(name)) << "each troop is listed once: " << troops;
        CloseWindows();

        if (fights) {
            // Those who will fight: the third member's troops are taken off before he is sent
            // home, because the team changes with the reply.
            const int32_t soldiers = team->CurrSoldiers - team->Members[2]->TotalTroops;
            rallies.SendAlRefReturnCommand(team->Members[2]->Uuid, team->TeamId);
            Press("OK");
            // Sets out before the waiting time is over.
            rallies.SendAllianceTeamAttackCommand(team->TeamId);
            Await(march, State::StateReturn);
            // Each soldier takes at least 2, and bonuses may add to that, so this is the most that
            // can be left.
            EXPECT_LE(At<FieldMonsterTileModel>(giant)->CurrentHp.Value(), 8'000 - soldiers * 2);
            EXPECT_NEAR(Stamina(), stamina - 20, 1);
        } else {
            rallies.SendAllianceTeamCancelCommand(team->TeamId);
            Run(0.5);
            // A rally that is dismissed gives its stamina back.
            EXPECT_GE(Stamina(), stamina);
        }
        Skip(60);
        WaitUntil([] { return Marches().RunningMarches.IsEmpty(); });
        EXPECT_EQ(Lines(), 0u);
    }
}

TEST_F(MarchWalksTest, ARallyAgainstAGiantThatNobodyJoinsIsCalledOff) {
    JoinAlliance("a3");  // whose only other member never marches
    const int32_t stamina = Stamina();
    const Ref<MarchQueueEntry> march = Send(Troops(At(giant), 1000, Method::MethodRally));
    // A reference into the server's record. Moving the start to now ends the waiting time, and
    // SetOut then decides as it would when the time is up.
    DevValue& rally = DevMarches::MarchById(Player(), march->Uuid);
    rally["st"] = Player().Now();  // the time is up
    DevMarches::SetOut(Player(), rally);
    Await(march, State::StateReturn);
    Run(0.5);
    // The way back takes no time, so its end isn't in the future.
    EXPECT_LE(march->EndTime.Value(), Player().Now()) << "his troops had never left";
    EXPECT_TRUE(Sees("The rally was called off."));
    EXPECT_GE(Stamina(), stamina);
}

// The server's rule alone, without the client. Joining a rally against the giant costs 20 and
// keeps the shield; joining one against a city costs no stamina but ends the shield. The giant
// must come first, as a shield that has ended would fail its check.
TEST_F(MarchWalksTest, WhoJoinsARallyPaysForItsTarget) {
    JoinAlliance();
    DevPlayer& carla = Server->Player("200004");
    for (const bool isGiant : {true, false}) {
        DevMarchOrder order{.Point = DevWorld::PointOf(isGiant ? giant : bruno),
                            .Method = Method::MethodRally,
                            .Soldiers = {{107000, 10}}};
        const std::string team = DevMarches::Send(carla, order)["uuid"].Text();
        // The order is used again for the member: he marches to the leader's city, not to the
        // target, and names the team.
        order.Point = carla["world"]["point"].Long();
        order.Method = Method::MethodUnion;
        order.Team = team;
        const int32_t stamina = Player()["world"]["stamina"].Int();
        DevMarches::Send(Player(), order);
        EXPECT_NEAR(Player()["world"]["stamina"].Int(), stamina - (isGiant ? 20 : 0), 1);
        EXPECT_EQ(DevMarches::HasShield(Player()), isGiant) << "he was asked before";
    }
}

TEST_F(MarchWalksTest, WhoComesJustInTimeMarchesWithTheRally) {
    JoinAlliance();
    DevValue& rally = DevMarches::Send(
        Player(), {.Point = DevWorld::PointOf(giant), .Method = Method::MethodRally, .Soldiers = {{107000, 100}}});
    const std::string team = rally["uuid"].Text();
    DevValue& member = DevMarches::Send(Server->Player("200004"), {.Point = Player()["world"]["point"].Long(),
                                                                   .Method = Method::MethodUnion,
                                                                   .Soldiers = {{107000, 100}},
                                                                   .Team = team});
    const std::string uuid = member["uuid"].Text();
    // His way ends at this very moment, and the server hasn't handled his arrival yet. Setting out
    // must count him in instead of leaving him behind.
    member["et"] = Player().Now();
    DevMarches::SetOut(Player(), DevMarches::MarchById(Player(), team));
    EXPECT_EQ(DevMarches::StateOf(DevMarches::MarchById(Player(), uuid)), State::StateMarch);
    // His target changes from the leader's city to the giant once he marches with the rally.
    EXPECT_EQ(DevMarches::MarchById(Player(), uuid)["dp"].Long(), DevWorld::PointOf(giant));
}

TEST_F(MarchWalksTest, TheAlliancesLogTellsWhomARallyAttacks) {
    JoinAlliance();
    DevPlayer& target = Server->Player("200003");
    const int64_t city = target["world"]["point"].Long();
    DevMarches::SetOut(
        Player(),
        DevMarches::Send(Player(), {.Point = city, .Method = Method::MethodRally, .Soldiers = {{107000, 100}}}));
    // The const view picks the reading forms of the operators, so the search can't alter the
    // alliance's data.
    const DevValue* event = std::as_const(*DevAlliances::Of(Player()))["log"].Find("t", EnumAllianceEvent::BattleTeam);
    ASSERT_TRUE(event);
    // The order of the parameters is fixed: the target's name, the place, the leader's name.
    EXPECT_EQ((*event)["p"].ToJson(),
              DevValue::List({target["user"]["name"], city, Player()["user"]["name"]}).ToJson());
}

TEST_F(MarchWalksTest, WhoLeavesHisAllianceSaysFarewellUnlessHisOwnTroopsAreInARally) {
    using enum EnumTileOwnerType;
    // AllSent covers the whole test, so the round that expects no farewell has to come before the
    // one that expects one.
    for (const auto& [leader, farewells] : {std::pair{PlayerSelf, 0}, {PlayerAlliance, 1}}) {
        JoinAlliance();
        Run(1);
        // A march with the same uuid in both rounds; what changes is whose it is. His own rally
        // silences the farewell, an ally's doesn't.
        Tell("push.world.march", {{"mType", Method::MethodRally}, {"oType", leader}});
        Systems().Alliance()->AllianceMgr.LeaveAlliance();
        WaitUntil([] { return !Me().IsInAlliance(); });
        EXPECT_EQ(std::ranges::count(AllSent("al.msg"), "115186",
                                     [](const SFSObject& sent) { return sent.EnsureGetUtfString("dialog"); }),
                  farewells);
    }
}

TEST_F(MarchWalksTest, AStrongRallyFightsWithItsLeadersBonuses) {
    JoinAlliance();
    Player()["effect"]["1827"] = 200;  // the attack of all his troops
    // Sends one rally to the giant and returns the health that it took. Only 10 soldiers are the
    // leader's and 100 an ally's, so the result shows mostly whether the leader's bonuses reach
    // the others.
    const auto hit = [this](const DevValue& claimed) {
        const auto health = [this] { return DevWorld(Player()).TileAt(DevWorld::PointOf(giant))["mchp"].Long(); };
        const int64_t before = health();
        const std::string team = DevMarches::Send(Player(), {.Point = DevWorld::PointOf(giant),
                                                             .Method = Method::MethodRally,
                                                             .Soldiers = {{107000, 10}},
                                                             .CaptainBonuses = claimed})["uuid"]
                                     .Text();
        DevMarches::Send(Server->Player("200004"), {.Point = Player()["world"]["point"].Long(),
                                                    .Method = Method::MethodUnion,
                                                    .Soldiers = {{107000, 100}},
                                                    .Team = team});
        DevValue& rally = DevMarches::MarchById(Player(), team);
        // Skips the gathering and the way, so that the blow falls at once.
        rally["sType"] = State::StateMarch;
        DevMarches::Arrive(Player(), rally);
        return before - health();
    };
    // No value at all makes a usual rally; an empty object makes a strong one that claims nothing.
    const int64_t usual = hit({}), strong = hit(DevValue::Object());
    EXPECT_GT(strong, usual * 17 / 10);
    // The claimed numbers are far higher and must change nothing: the server works with the
    // bonuses that it knows.
    EXPECT_EQ(hit({{"at1", "900.00"}, {"at2", "900.00"}, {"at3", "900.00"}, {"at4", "900.00"}}), strong)
        << "whatever his client says";
}

TEST_F(MarchWalksTest, AHerosSkillHastensHisMarchAsItsPageSays) {
    Player()["herolist"].Get("uuid", "hero-7").Merge({{"star", 3}, {"rank", 5}});  // ten percent
    const auto pace = [this](const std::vector<std::string>& heroes) {
        const DevMarchOrder order{.Point = DevWorld::PointOf(field), .Soldiers = {{107000, 10}}, .Heroes = heroes};
        // The pace that the server has stored with the march.
        return DevMarches::Send(Player(), order)["kept"]["pace"].Double();
    };
    const double alone = pace({}), usual = ArmsConfig::GetDataById(107000)->Speed;
    // The skill gives ten percent of the soldiers' basic speed; nine are asked for, which leaves
    // room for rounding.
    EXPECT_GT(pace({"hero-7"}), alone + usual * 0.09);
}

// ---- by finger, from the pop-up on ----

TEST_F(MarchWalksTest, HeGathersAndWatchesTheCountRise) {
    const int64_t food = Food();
    TapTile(field);
    Press("Gather");
    // The check before the march is answered late, so the screen that blocks further taps has to
    // be visible already while the client waits.
    Server->Answer("world.march.check", {.delay = 8});
    Run(1);
    Look("walk-gather-screen");
    Tap("RightButton");
    EXPECT_TRUE(UIManager::IsWaitingInterfaceVisible()) << "from the start";
    const Ref<MarchQueueEntry> march = Leaves();
    EXPECT_TRUE(Sees("To 565:657"));
    Await(march, State::StateOccupy);
    Skip(30);
    TapTile(field);
    Look("walk-gather-popup");
    Press("Troops");
    Run(1);
    Look("walk-gather-army");
    // The text is read twice, two seconds apart, to see that the number on the open page moves.
    const std::string gathered = TextOf("Gathered/Value");
    Run(2);
    EXPECT_NE(TextOf("Gathered/Value"), gathered);
    CloseWindows();
    Press("Recall");
    Press("OK");
    Await(march, State::StateReturn);
    Look("walk-gather-home");
    AwaitHome();
    // At 40 a second, 30 seconds bring at least 1,200.
    EXPECT_GT(Food(), food + 1000);
}

TEST_F(MarchWalksTest, HeHuntsAMonsterAfterARefusal) {
    const int32_t soldiers = AtHome(), stamina = Stamina();
    // The first attempt is refused. The second goes through the same taps and must find soldiers
    // and stamina as before.
    Server->Answer("world.march", {.errorCode = "138131"});
    TapTile(monster);
    Press("Attack");
    Run(1);
    Tap("RightButton");
    WaitUntil([] { return bool(Sees("was not sent")); });
    Run(0.5);
    EXPECT_EQ(AtHome(), soldiers);
    EXPECT_EQ(Stamina(), stamina);

    // The first report of a kind makes its mail; each later one is announced.
    DevMails::Deliver(Player(), Mail::EnumMailType::MAIL_ATTACK_MONSTER, {}, {{"xy", 1}, {"level", 1}});
    TapTile(monster);
    Press("Attack");
    Await(SetOut("walk-hunt-screen"), State::StateReturn);
    WaitUntil([] { return Sees("Battle Reports"); }, 3);
    Run(0.4);
    Look("walk-hunt-fight");
    // Two attempts, but only the one that was accepted costs its 5.
    EXPECT_EQ(Stamina(), stamina - 5);
    EXPECT_FALSE(At(monster));
}

TEST_F(MarchWalksTest, HeScoutsAttacksAndIsWarnedOfTheAnswer) {
    for (DevValue& kind : Server->Player("200003")["army"]) kind["free"] = 100;
    TapTile(bruno);
    Press("Scout");
    Press("OK");  // his shield ends
    Look("walk-scout");
    Press("Send scout");
    Leaves();
    TapTile(bruno);
    Press("Attack");
    // The scout is still out and uses his only march, so this attack ends at a hint instead of the
    // march screen.
    Look("walk-queues-full");
    EXPECT_TRUE(Sees("Research Second Front"));
    CloseWindows();
    AwaitHome();

    TapTile(bruno);
    Press("Attack");
    Await(SetOut("walk-attack-screen"), State::StateReturn);
    // The warning appears when the city's answer is on its way, which is after his own attack has
    // turned back.
    WaitUntil([] { return bool(SeesNode("attack_warning")); });
    Tap("WatchTowerButton");
    Look("walk-watchtower");
    Tap("m_watchBtn");
    Look("walk-enemy");
    EXPECT_TRUE(Sees("Bruno") && Sees("Attacks your city in") && Sees("Troops: "));
    PressBack();
    Press("Ignore all");
    Press("OK");
    // Ignoring removes the warning although the march itself still comes.
    EXPECT_FALSE(SeesNode("attack_warning"));
}

TEST_F(MarchWalksTest, HeLooksAtHisTroopSpeedsItUpAndRecallsIt) {
    Player().Give({DevReward::Goods(200221, 1)});
    Player().PushItem(200221);
    RapidVector2Int far{540, 640};
    while (!DevWorld(Player()).IsFree(DevWorld::PointOf(far))) --far.x;
    const Ref<MarchQueueEntry> march = Send(Troops(Ground(far), 1000));
    // Closes what is open first, because a window would lie over the cell in the list of marches,
    // and then picks one action for the troop.
    const auto choose = [](const char* button) {
        CloseWindows();
        Tap("marchqueuecell");
        Run(1);
        Look("walk-troop");
        Press(button);
        Run(0.5);
    };
    Run(3);
    choose("Troops");
    Look("walk-troop-army");
    EXPECT_TRUE(Sees("Troops: 1,000"));
    const int64_t arrival = march->EndTime.Value();
    choose("Speed up");
    Press("Use", "Advanced March Speed-up");
    // Compares the end itself and not the time left, which would shrink without a card, too.
    EXPECT_LT(march->EndTime.Value(), arrival);
    choose("Recall");
    Look("walk-troop-recall");
    Press("Use", "March Recall");
    Await(march, State::StateReturn);
}

TEST_F(MarchWalksTest, WhoGoesOnPressingUsesOneSpeedUp) {
    // Nine cards, so that a second use would be possible; otherwise an empty bag could hide it.
    Player().Give({DevReward::Goods(200221, 9)});
    Player().PushItem(200221);
    RapidVector2Int far{500, 640};
    while (!DevWorld(Player()).IsFree(DevWorld::PointOf(far))) --far.x;
    const Ref<MarchQueueEntry> march = Send(Troops(Ground(far), 1000));
    // The second press comes about 0.4 seconds after the first. With 0.2 the reply is there before
    // it; with 0.65 and 0.75 it is still awaited. In each case a single request may be sent.
    for (const double lateness : {0.2, 0.65, 0.75}) {
        DefaultTileSpec::ShowSpeedUpView(march);
        Run(1);
        // Found once, so that the second press hits the same spot whatever the window shows by
        // then.
        const Vector2 use = Sight().AimAtWords("Use", "Advanced March Speed-up").point.value();
        const size_t before = AllSent("world.march.spd").size();
        const int64_t arrival = march->EndTime.Value();
        Server->Answer("world.march.spd", {.delay = lateness});
        for (int more = 0; more < 2; ++more) {
            Input::FingerDown(use);
            Frames(2);
            Input::FingerUp(use);
            Run(0.4);
        }
        Run(1);
        EXPECT_EQ(AllSent("world.march.spd").size(), before + 1) << lateness;
        EXPECT_LT(march->EndTime.Value(), arrival);
        CloseWindows();
    }
}

TEST_F(MarchWalksTest, RecordsChangeInPlace) {
    const Color red{1, 0, 0, 1}, green{0, 1, 0, 1}, white{1, 1, 1, 1};
    Tell("push.world.march", {{"hero", DevValue::List({"h"})}, {"plane_id", 1003}});
    const Ref<MarchQueueEntry> march = Marches().GetMarchByUuid("m");
    // The mark of a plane on trial is taken off: 1003 becomes 3.
    EXPECT_EQ(march->AirPlaneId, 3);
    EXPECT_EQ(Marches().GetMyRunningMarchCount(), 1) << "one without an owner is his";
    // The cases build on each other, as missing keys keep their values: the last one is still a
    // stranger's march to his city, and turns white because it trades.
    const struct {
        DevValue keys;
        Color color;
    } cases[] = {{{{"oType", 1}}, green}, {{{"oType", 2}}, red}, {{{"mType", Method::MethodDeal}}, white}};
    for (const auto& [keys, color] : cases) {
        Tell("push.world.march", keys);
        EXPECT_EQ(march->GetMarchLineColor(), color);
        EXPECT_EQ(Marches().GetMyRunningMarchCount(), 0);
        // The hero came with the first push alone and must survive those that don't name him.
        EXPECT_EQ(march->HeroeIds.size(), 1u);
        EXPECT_EQ(Lines(), 1u);
    }
    // Start and end are equal, so the share of the way can't be found by dividing.
    Tell("push.world.march", {{"st", 0}, {"et", 0}});
    EXPECT_NEAR(TroopOf(march)->transform()->Position().x, home.x, 1) << "a way without a time is at its end";
    Leave();
    EXPECT_TRUE(Marches().RunningMarches.IsEmpty());
}

TEST_F(MarchWalksTest, OnlyTroopsInViewHaveSoldiers) {
    const Ptr<Node> root = World().TargetLayer->MarchTroopRoot->Target();
    const auto soldiers = [&] { return root->GetAllBelow<Animator>(true).size(); };
    // A step lies exactly at 10,000: one soldier fewer shows 3 figures, the full number 6.
    for (const auto& [count, shown] : {std::pair{9'999, 3u}, {10'000, 6u}, {50'000, 8u}}) {
        Tell("push.world.march", {{"oType", 2},
                                  {"sp", DevWorld::PointOf({562, 652})},
                                  {"army", DevValue::List({DevValue{{"total", count}}})}});
        EXPECT_EQ(soldiers(), shown);
        // Takes the march away, so that the next count starts without figures.
        Push("push.world.march.del", {{"uuid", "m"}});
    }
    // Its start is far from the view, and the troop has just set out, so no figures are made for
    // it.
    Tell("push.world.march", {{"oType", 2}, {"sp", DevWorld::PointOf(faraway)}});
    EXPECT_EQ(soldiers(), 0u);
}

TEST_F(MarchWalksTest, StrengthenedTroopsKeepWhatTheMarchPagePromises) {
    Player()["effect"].Merge({{"1725", 20}, {"1729", 10}});  // the speed and load of vehicles
    // A reference to the server's table, so the assignment below changes what both the server and,
    // after the login, the client work with.
    DevValue& secondsPerTile = Player()["dataConfig"]["world_marchtime"]["k2"];
    secondsPerTile = 40 * secondsPerTile.Double();  // else the field is too near for a difference
    Relogin();
    Enter();
    const auto formation = Make<FormationContext>();
    formation->InitWithMarchParam(MarchParamFactory::CreateResourceMarchParam(At(field), 40'000));
    // Replaces the proposed troops with 100 tanks alone, to make the load easy to check.
    for (const Ref<FormationArmyData>& kind : formation->ArmyList)
        kind->CurrentCount = kind->Model->Id == tanks ? 100 : 0;
    // The numbers on the page are worked out anew here; until then they would belong to the old
    // choice.
    formation->HandleUserModify(EnumFormationModifiedBehavior::SlideArmyCount);
    const int32_t seconds = formation->MarchTimeWithBuff.Value();
    // 100 tanks with 40 each make 4,000, and ten percent more 4,400.
    EXPECT_EQ(formation->CanLoadResourceWithBuff.Value(), 4400);

    const Ref<MarchContext> order = formation->BuildContext(Method::MethodBattle);
    order->DstTile = At(field);
    const Ref<MarchQueueEntry> march = Send(order);
    EXPECT_EQ((march->EndTime.Value() - march->StartTime) / 1000, seconds);
    Skip(seconds);
    Await(march, State::StateOccupy);
    // The server must have come to the same load on its own.
    EXPECT_EQ(Player().Kingdom()["marches"].At(0)["q"].Int(), 4400);
}

TEST_F(MarchWalksTest, AMarchTakesAsLongAsItsPageSays) {
    // Several bonuses at once, and below five kinds of targets, so that a bonus applied to the
    // wrong kind on one side shows as a difference.
    Player()["effect"].Merge({{"60", 15}, {"59", 30}, {"95", 20}, {"1822", 40}, {"1925", 10}, {"1826", 5}});
    Relogin();
    Enter();
    // Made by hand at 600, 600, in the middle of the relics zone, so that a road with a slow part
    // is compared as well.
    const Ref<BaseTileModel> throne = Make<BigThroneTileModel>(World());
    throne->LocationId = DevWorld::PointOf({600, 600});
    for (const Ref<BaseTileModel>& tile : {At(field), At(monster), At(giant), At(bruno), throne}) {
        MarchTimeFunctionParam troops;
        troops.TroopsList = Troops(tile, 100)->SelectedTroops;
        const double pace =
            DevMarches::PaceOf(Player(), ArmsConfig::GetDataById(107000)->Speed, tile->TileType, Method::MethodBattle);
        // The server counts milliseconds; dividing by 1,000 gives the seconds that the client's
        // page shows.
        EXPECT_EQ(DevMarches::TravelMs(Player(), DevWorld::PointOf(faraway), tile->LocationId, pace) / 1000,
                  Marches().GetMarchTime(faraway, tile, Method::MethodBattle, troops))
            << EnumText(tile->TileType);
    }
}

}  // namespace

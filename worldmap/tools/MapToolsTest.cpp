/*
 * Tests the map's tools mostly as a player uses them, with taps, typed text and drags against a
 * development server. Player() and DevWorld reach the server's state, while World() and
 * HomePlace() show what the client believes, so time has to run between a request and its check.
 * Command sends a request without the windows, and Push hands the client a server message. Relogin
 * serves two ends: it brings state that a test has changed on the server to the client, and it
 * proves that a result was kept there.
 */
#include "alliance/core/AllianceCommon.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/items/use/ItemUseHandlerAgent.h"
#include "devserver/features/city/DefenceHandlers.h"
#include "devserver/features/city/StatusHandlers.h"
#include "devserver/features/worldmap/DevHunts.h"
#include "devserver/features/worldmap/DevMarches.h"
#include "net/Command.h"
#include "player/config/DataConfigModel.h"
#include "player/models/PlayerModel.h"
#include "player/models/WorldInfoDataProvider.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "social/chat/ChatSystem.h"
#include "social/chat/users/ChatUserManager.h"
#include "worldmap/core/MapTest.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/core/tiles/WorldMapTileOperationController.h"
#include "worldmap/kingdom/WorldMapServerListController.h"
#include "worldmap/marches/control/WorldMapMarchController.h"
#include "worldmap/tools/MoveCityRender.h"
#include "worldmap/tools/WorldMapMoveCityController.h"
#include "worldmap/tools/search/WorldMapSearchMonsterController.h"

namespace {

class MapToolsTest : public MapTest {
protected:
    // Allows two tiles of distance, compared as squares: an offset of {2, 0} gives 4 and passes,
    // {2, 1} gives 5 and fails.
    static bool LooksAt(RapidVector2Int place) {
        return (World().TargetLayer->CurrentViewportCenterLogicPos - place).sqrMagnitude() <= 4;
    }
    // The client's idea of home. The server's own is in Player()["world"]["point"], and some tests
    // compare that instead.
    static RapidVector2Int HomePlace() { return World().GetHomePosition(); }
    static void DragCityTo(RapidVector2Int to) {
        const Vector2 from = Part(0.2f, 0.75f);
        // Drag takes an offset and not an end point, hence the subtraction. The tile has to be on
        // the screen for this to work.
        Drag(from, OnScreen(World().TargetLayer->GetTileCenterInWorld(to, 1, 0)) - from);
    }
};

TEST_F(MapToolsTest, AMonsterIsSearchedAndTheBoxTakenAfterFive) {
    Enter();
    Tap("MonsterRewardCloseButton");
    Look("search");
    Press("Elite");
    Press("Search", "/5");
    const SFSObject find = Sent("monster.find");  // an elite monster of level 2
    EXPECT_EQ(find.GetInt("t"), 9);
    EXPECT_EQ(find.GetInt("ft"), 2);
    EXPECT_EQ(find.GetInt("l"), 2);
    Run(1);
    const RapidVector2Int found = World().TileOperationController().CurrentMonsterSearchResult;
    EXPECT_TRUE(At(found)) << "the map has flown to it";
    EXPECT_TRUE(LooksAt(found));

    // With troops sent to the first result, the same search has to pass it over and name another.
    const int64_t first = DevWorld::PointOf(found);
    DevMarches::Send(Player(), {.Point = first, .Soldiers = {{107000, 50}}});
    int64_t next = 0;
    Command("monster.find").PutInt("t", 9).PutInt("ft", 2).PutInt("l", 2).Send([&](const SFSObject& reply) {
        next = reply.GetSFSArray("find_monster").GetSFSObject(0).EnsureGetLong("id");
    });
    Run(1);
    EXPECT_NE(next, 0);
    EXPECT_NE(next, first) << "his troops are on their way there";

    // A search without a result has to end in a notice.
    WorldMapFindTargetJumper(EnumTileType::AlienDefendWall, FindLevelType::Zero).Goto();
    Run(1);
    EXPECT_TRUE(Sees("no such target nearby"));

    int64_t boss = 0;
    Command("get.boss.pos").Send([&](const SFSObject& reply) { boss = reply.EnsureGetInt("pos"); });
    Run(1);
    EXPECT_EQ(DevWorld(Player()).TileAt(boss)["t"], 27);  // a world boss

    // Five deeds bring the server's count to 5; the pushes below tell the client of it.
    for (int32_t i = 0; i < 5; ++i) Player().Raise("deed", {{"kind", "monster"}, {"count", 1}});
    Push("push.world.march.win", {{"curMonTimes", 5}});
    // An older count that arrives after a newer one must not take the box away again.
    Push("push.world.march.win", {{"curMonTimes", 4}});  // late
    Tap("MonsterRewardOpenButton");
    Look("search_box");
    Tap("HorizontalKLayout/itemcardwithnumber");
    Tap("RewardButton");
    EXPECT_TRUE(World().SearchMonsterController().MonsterRewardStatus.Value());
    // After a new login the status comes from the server, so this proves that the box was marked
    // as taken there.
    Relogin();
    EXPECT_TRUE(World().SearchMonsterController().MonsterRewardStatus.Value());
}

TEST_F(MapToolsTest, MidnightBeginsANewDayForWhoPlaysOn) {
    Player()["alliance_boss"]["lat"] = 0;
    // Five kills and a box already taken, as at the end of a busy day. The login below brings them
    // to the client.
    Player()["monster_box_info"].Merge({{"curt", 5}, {"rs", true}});
    Relogin();
    const WorldMapSearchMonsterController& hunts = World().SearchMonsterController();
    auto& signedIn = Systems().Chat()->UserManager.CurrentUser->AllianceSignInToday;
    signedIn.SetValue(true);
    EXPECT_TRUE(hunts.MonsterRewardStatus.Value());
    // Skips just the seconds that are left of the day. There is no new login after it, so the
    // running client has to begin the day by itself.
    Skip(TimeHelper::GetTomorrowTimeInSec() - TimeHelper::GetWorldTimestampInSec());
    EXPECT_FALSE(hunts.MonsterRewardStatus.Value());
    EXPECT_EQ(hunts.CurrentAttackMonsterNumber.Value(), 0);
    EXPECT_FALSE(signedIn.Value());
    EXPECT_EQ(Me().AllianceBossFightLeftCount.Value(), 5);
}

TEST_F(MapToolsTest, APlaceIsTypedNotedFoundAgainAndDeleted) {
    Enter();
    Tap("m_coordBG");
    Look("go_to");
    // An unknown kingdom gives a notice and leaves the window open, since the typing goes on in
    // it.
    Type("7777", "EditboxKingdom");
    Press("Go");
    EXPECT_TRUE(Sees("There is no such kingdom."));
    Type("1", "EditboxKingdom");
    Type("600", "EditboxX");
    // Overwritten at once: the number typed last counts, and nothing of the first may stay in the
    // box.
    Type("9999", "EditboxY");
    Type("620", "EditboxY");
    Press("Go");
    Run(1);
    EXPECT_TRUE(LooksAt({600, 620}));
    Look("home_arrow");
    // Only begins the choice of a place. BtnCancel ends it below, so the city stays at home.
    World().MoveCityController().MoveCityInCurrentBattleField({600, 620}, EnumGoToWorldType::None);
    Frames(5);
    // The arrow that leads home has to be hidden while a place is chosen, though the camera is far
    // from home.
    EXPECT_FALSE(SeesNode("worldmaphomeindicator/BgRoot"));
    Tap("BtnCancel");

    TapTile({600, 620});
    Tap("BtnFavorite");
    Type("Ruins");
    Look("favorite_add");
    Tap("m_icon3");
    Press("OK");
    Tap("worldmaphomeindicator/BgRoot");
    EXPECT_TRUE(LooksAt(HomePlace()));
    // Empties the client, so the saved place can only come back from the server.
    Relogin();
    Enter();
    Tap("mBtnFavorite");
    EXPECT_TRUE(Sees("Ruins"));
    Look("favorites");
    Tap("MoveRect");
    Run(1.5);
    EXPECT_TRUE(LooksAt({600, 620}));
    CloseWindows();
    Tap("mBtnFavorite");
    Tap("EditButtonImage");
    Look("favorite_open");
    Tap("DeleteImage");
    Press("OK");
    EXPECT_TRUE(Sees("You have no saved places yet."));
    CloseWindows();
    // Opened again to prove that the entry is gone from the data and not just from the list on the
    // screen.
    Tap("mBtnFavorite");
    EXPECT_TRUE(Sees("You have no saved places yet."));
}

TEST_F(MapToolsTest, ANotedPlaceCanBeRenamedWhenNoOtherFits) {
    DevValue& notes = Player().Kept["favorites"];
    const int32_t server = Player().KingdomId();
    // Fills the list with points 1 to 100, so point 7, which is sent next, is already among them.
    for (int64_t point = 1; point <= 100; ++point)
        notes.Add({{"server", server}, {"point", point}, {"name", "Old"}, {"type", 1}, {"createTime", Player().Now()}});
    Command("world.favo.add")
        .PutUtfString("name", "New")
        .PutLong("point", 7)
        .PutInt("type", 1)
        .PutInt("server", server)
        .Send();
    Run(1);
    // Still 100: the entry for point 7 took the new name, and no second one was added.
    EXPECT_EQ(notes.Size(), 100);
    EXPECT_EQ(notes.Get("point", 7)["name"].Text(), "New");
}

TEST_F(MapToolsTest, ACityMovesByItemThenByGold) {
    Enter();
    const RapidVector2Int start = HomePlace(), first{564, 654};
    const int32_t items = Owned(200002);
    ASSERT_GT(items, 0);
    // Troops on the march forbid a move, so the first try has to be refused and leave the city at
    // its start.
    DevMarches::Send(Player(), {.Point = DevWorld::PointOf(field), .Soldiers = {{107000, 50}}});
    Run(0.2);
    TapTile({565, 654});
    Press("Move city");
    DragCityTo(first);
    Tap("BtnMove");
    Run(1);
    EXPECT_TRUE(Sees("Your city can't move while your troops are out."));
    EXPECT_EQ(HomePlace(), start);
    CloseWindows();
    // Calls back the one march sent above, and the wait ends when the client counts none of his
    // own.
    DevMarches::Recall(Player(), *DevWorld(Player()).Marches().begin());
    WaitUntil([] { return World().MarchController().GetMyRunningMarchCount() == 0; }, 60);

    TapTile({565, 654});
    Press("Move city");
    Look("move_city");
    DragCityTo(first);
    Look("move_city_free");
    // Lowers the wall so that the check after the move can show it whole again.
    Player()["world"]["cityDefValue"] = 1;
    Tap("BtnMove");
    Run(4);
    EXPECT_EQ(HomePlace(), first);
    EXPECT_EQ(Player()["world"]["cityDefValue"].Long(), WholeWall(Player()));
    EXPECT_EQ(Owned(200002), items - 1);
    // The client has to clear the old place as well as show the city at the new one.
    EXPECT_FALSE(At(start));
    EXPECT_TRUE(At<CityTileModel>(first));
    Look("moved_city");

    const int64_t gold = Player().Gold();
    TapTile(start);
    Press("Move city");
    Look("move_city_gold");
    Tap("BtnMove");
    // Gold is asked for only because the first move used up the relocators; with one left there
    // would be nothing to buy.
    Press("Buy");
    Run(4);
    EXPECT_EQ(HomePlace(), start);
    EXPECT_LT(Player().Gold(), gold);
    EXPECT_EQ(Owned(200002), 0);
    Relogin();
    EXPECT_EQ(HomePlace(), start);
}

TEST_F(MapToolsTest, ACityThatMovesWhileTheLineIsLostIsGone) {
    const RapidVector2Int place{565, 654};
    DevPlayer& neighbour = *Server->FindPlayer("200002");
    // Set before he enters, so that the client has the neighbour's city on its map before the line
    // is lost.
    neighbour["world"]["point"] = DevWorld::PointOf(place);
    Enter();
    ASSERT_TRUE(At<CityTileModel>(place));
    Server->Drop("unknown");
    // Happens while he is cut off, so he can't learn of it from a push. Once the line is back, the
    // client has to drop the old tile by itself.
    neighbour.Raise("city.destroyed");  // it is rebuilt elsewhere
    Run(6);
    EXPECT_FALSE(At<CityTileModel>(place));
}

TEST_F(MapToolsTest, ACityThatMovesLateTakesHimOutOfNoBattle) {
    const RapidVector2Int place{565, 654};
    Enter();
    // The reply is held back for 20 seconds. He leaves the map after 17, and the 6 seconds in the
    // other scene bring it in there: it has to change his home without pulling him back to the
    // map.
    Server->Answer("world.mv", {.delay = 20});
    World().MoveCityController().MoveCityInCurrentBattleField(place, EnumGoToWorldType::None);
    Frames(5);
    Tap("BtnMove");
    Run(17);
    Systems().Scene()->TrySwitchScene(SceneType::RTSZone);
    Arrive(SceneType::RTSZone);
    Run(6);
    EXPECT_EQ(HomePlace(), place);
    EXPECT_EQ(Scenes().CurrentSceneType(), SceneType::RTSZone);
}

TEST_F(MapToolsTest, NoBanditStandsBehindACityThatHasMoved) {
    Enter();
    ASSERT_TRUE(At(monster));
    // Sent without the windows. The city's ground at the new place reaches a monster, which has to
    // give way, while the resource field has to stay.
    Command("world.mv")
        .PutLong("point", DevWorld::PointOf({565, 659}))
        .PutUtfString("itemUUid", Player().Item(200002)["uuid"].Text())
        .Send();
    Run(1);
    EXPECT_FALSE(At(monster));
    EXPECT_TRUE(At(field));
}

TEST_F(MapToolsTest, AFieldStaysWhenACityMovesBesideIt) {
    const auto tileAt = [this](int64_t point) { return DevWorld(Player()).TileAt(point); };
    DevValue grown;
    RapidVector2Int beside;
    // Looks for a resource field with clear ground for a whole city two tiles further along x.
    for (const DevValue& tile : DevWorld(Player()).TilesAround({700, 500}, 20)) {
        beside = DevWorld::PlaceOf(tile["i"].Long()) + RapidVector2Int{2, 0};
        const bool hasRoom = DevWorld(Player()).IsClear(DevWorld::PointOf(beside), WorldMapSpec::MAIN_CITY_TILE_SIZE);
        if (tile["t"] == DevValue(EnumTileType::Resource) && hasRoom) grown = tile;
        // Leaves in the same pass as the find, so that beside still belongs to the tile kept in
        // grown.
        if (!grown.IsNone()) break;
    }
    ASSERT_FALSE(grown.IsNone());
    Command("world.mv")
        .PutLong("point", DevWorld::PointOf(beside))
        .PutUtfString("itemUUid", Player().Item(200002)["uuid"].Text())
        .Send();
    Run(1);
    EXPECT_EQ(Player()["world"]["point"].Long(), DevWorld::PointOf(beside));
    // Compares with the copy taken before the move: the field must not have been replaced by
    // another.
    EXPECT_EQ(tileAt(grown["i"].Long())["t1"], grown["t1"]);
}

TEST_F(MapToolsTest, WhatComesToTheMapFindsRoomForAllOfIt) {
    constexpr int32_t side = 2;
    const RapidVector2Int fortress{628, 643};
    // Checks the premise: {627, 642} is taken although the fortress's own point is {628, 643}, so
    // a building covers more than its point.
    EXPECT_FALSE(DevWorld(Player()).IsFree(DevWorld::PointOf(fortress - RapidVector2Int{1, 1})));
    // Puts his city at {624, 637}, so that the search for room starts close to the fortress.
    Player()["world"]["point"] = DevWorld::PointOf(fortress - RapidVector2Int{4, 6});
    for (const int32_t distance : {2, 4, 6, 8, 10}) {
        const int64_t point = DevHunt::FreePlaceNear(Player(), side, distance);
        EXPECT_TRUE(DevWorld(Player()).IsFree(point, side)) << distance;
        // Takes the place just found, so each later search has to avoid the earlier arrivals too.
        DevWorld(Player()).Put({{"t", EnumTileType::NpcComing}, {"i", point}});
    }
}

TEST_F(MapToolsTest, AlliesInHisCityGoHomeWhenItMoves) {
    // The item and the ally below share the number 200002 but have nothing to do with each other.
    constexpr int32_t relocator = 200002;
    const std::string ally = "200002";
    Systems().Alliance()->AllianceMgr.ApplyJoinAlliance("a1", true);
    Run(1);
    // The ally has to be in his alliance before this, and his troops are sent at once, so that
    // they stand in the city when it moves.
    ASSERT_TRUE(DevMarches::SendNeighbour(*Server->FindPlayer(ally), {.Point = Player()["world"]["point"].Long(),
                                                                      .Method = EnumMarchMethodType::MethodYuanSolider,
                                                                      .IsAtOnce = true}));
    Run(2);
    Command("world.mv")
        .PutLong("point", DevWorld(Player()).FreeNear({700, 500}, WorldMapSpec::MAIN_CITY_TILE_SIZE))
        .PutUtfString("itemUUid", Player().Item(relocator)["uuid"].Text())
        .Send();
    Run(1);
    const DevValue* march = std::as_const(GroundOf(Player()))["marches"].Find("ouid", ally);
    ASSERT_TRUE(march);
    EXPECT_EQ(DevMarches::StateOf(*march), EnumMarchState::StateReturn);
}

TEST_F(MapToolsTest, OnlyARelocatorMovesHisCity) {
    constexpr int32_t speedUp = 200201, randomRelocator = 200001;
    const int64_t start = Player()["world"]["point"].Long();
    // He owns both items, so a refusal is due to their kind and not to an empty bag.
    Player().Give({DevReward::Goods(speedUp, 1), DevReward::Goods(randomRelocator, 1)});
    for (const int32_t item : {speedUp, randomRelocator}) {
        // Fresh for each item, or the second check could pass on the first one's code.
        std::string refusal;
        Command("world.mv")
            .PutLong("point", DevWorld(Player()).FreeNear({700, 500}, WorldMapSpec::MAIN_CITY_TILE_SIZE))
            .PutUtfString("itemUUid", Player().Item(item)["uuid"].Text())
            .OnError([&](const std::string& code) { refusal = code; })
            .Send();
        Run(1);
        EXPECT_EQ(refusal, "102198") << item;
    }
    EXPECT_EQ(Player()["world"]["point"].Long(), start);
}

TEST_F(MapToolsTest, ShieldsEndWhereHeWasWarnedOfIt) {
    constexpr int32_t relocator = 200002, dayShield = 500001;
    Enter();
    ASSERT_TRUE(DevMarches::HasShield(Player())) << "the beginner's";
    // The main building's level 6 ends the beginner's shield, which clears the way for testing the
    // bought one alone.
    Player().Raise("building.done", {{"itemId", EnumBuildingType::MAIN}, {"level", 6}});
    EXPECT_FALSE(DevMarches::HasShield(Player()));
    BeginStatus(Player(), *StatusConfig::GetDataById(dayShield));
    ASSERT_TRUE(DevMarches::HasShield(Player()));
    Command("world.mv")
        .PutLong("point", DevWorld(Player()).FreeNear({585, 600}, WorldMapSpec::MAIN_CITY_TILE_SIZE))
        .PutUtfString("itemUUid", Player().Item(relocator)["uuid"].Text())
        .Send();
    Run(1);
    // FreeNear may pick another tile than {585, 600}, so this makes sure that the city did land in
    // the relic, where the shield has to end.
    ASSERT_TRUE(
        WorldMapSpec::IsTileInRelic(WorldMapSpec::LocationIdToLogicPosition(Player()["world"]["point"].Long())));
    EXPECT_FALSE(Player()["effectState"].Has(std::to_string(dayShield)));
}

TEST_F(MapToolsTest, AReplyWithoutAPlaceLeavesTheCityWhereItIs) {
    Enter();
    const RapidVector2Int start = HomePlace();
    // Both requests are answered with an empty object, so neither reply tells the client of a new
    // place.
    Server->Handle("world.mv", [](DevPlayer&, const SFSObject&) { return DevValue::Object(); });
    Server->Handle("world.user.rcr", [](DevPlayer&, const SFSObject&) { return DevValue::Object(); });
    World().MoveCityController().MoveCityInCurrentBattleField({565, 654}, EnumGoToWorldType::None);
    Frames(5);
    Tap("BtnMove");
    Push("push.world.user.crash", DevValue::Object());
    Look("city_destroyed");
    // Going back must not close this window, as OK is still pressed in it.
    PressBack();
    Press("OK");
    EXPECT_EQ(HomePlace(), start);
}

TEST_F(MapToolsTest, ADestroyedCityIsRebuilt) {
    // Point 0 stands for a player without a city, and the login makes the client ask him to
    // rebuild.
    Player()["world"]["point"] = int64_t{0};
    Relogin();
    // The line is lost while the question is open. One OK has to be enough, even after it is back.
    Server->Drop("unknown");
    Run(5);
    Press("OK");
    EXPECT_FALSE(Sees("Your city has been destroyed.")) << "a short loss of the line asks no second time";
    Arrive(SceneType::BigMap);
    EXPECT_NE(HomePlace(), RapidVector2Int());
    EXPECT_EQ(World().DataRef().CurrentPlayerWorldInfo()->WorldMapCityState,
              CurPlayerWorldInfo::EnumPlayerWorldMapCityState::Normal);
}

TEST_F(MapToolsTest, ARebuiltCityIsShownWhereverHeWas) {
    for (const SceneType scene : {SceneType::TDBattle, SceneType::RTSZone}) {
        // The second round starts from the map, where the first one ended, so both scenes are
        // truly entered.
        Systems().Scene()->TrySwitchScene(scene);
        Arrive(scene);
        Player().Raise("city.destroyed");
        Press("OK");
        Arrive(SceneType::BigMap);
    }
}

TEST_F(MapToolsTest, ACityWhoseWallBurnsDownIsDestroyed) {
    const RapidVector2Int start = HomePlace();
    // Leaves the wall 2 points and sets "ft" an hour ahead, in milliseconds.
    Player()["world"].Merge({{"cityDefValue", 2}, {"ft", Player().Now() + 3600'000}});
    Relogin();
    DevMarches::Send(Player(), {.Point = DevWorld::PointOf(field), .Soldiers = {{107000, 50}}, .IsAtOnce = true});
    // The city has to fall between 55 and 65 seconds from here: the first check catches a fire
    // that is too fast, the second one that is too slow.
    Run(55);
    EXPECT_FALSE(Sees("Your city has been destroyed."));
    Run(10);
    EXPECT_TRUE(Sees("Your city has been destroyed."));
    // The troops sent out above must not be left marching for a city that is gone.
    EXPECT_EQ(World().MarchController().GetMyRunningMarchCount(), 0);
    Press("OK");
    Arrive(SceneType::BigMap);
    Run(1);
    Look("city_rebuilt");
    EXPECT_NE(HomePlace(), start);
    EXPECT_FALSE(SeesNode("BurningButton"));
}

// He uses the voucher at home.
TEST_F(MapToolsTest, AGoblinIsCalledToAChosenPlace) {
    constexpr int32_t voucher = 200741;
    const RapidVector2Int place{565, 654};
    const int32_t vouchers = Owned(voucher);
    ASSERT_GT(vouchers, 0);
    ItemSystem& items = *Systems().Item();
    items.GetItemUseHandlerAgent().OnReadyUseItem(items.BagItemManager().EnsureGetItemById(voucher), "");
    // Using the voucher has to lead him from home to the map by itself.
    Arrive(SceneType::BigMap);
    Run(2);
    DragCityTo(place);
    Look("summon");
    Tap("BtnMove");
    EXPECT_TRUE(At<LargeMonsterTileModel>(place));
    EXPECT_EQ(Owned(voucher), vouchers - 1);
    Look("summoned");
    // The new login reads the bag from the server, so the voucher was paid for there too.
    Relogin();
    EXPECT_EQ(Owned(voucher), vouchers - 1);
}

TEST_F(MapToolsTest, TheMiniMapShowsHisAllianceAndLeadsToIt) {
    const std::pair<const char*, RapidVector2Int> allies[] = {
        {"200002", {300, 250}}, {"200004", {950, 300}}, {"200005", {850, 900}}};
    for (const auto& [uid, place] : allies) (*Server->FindPlayer(uid))["world"]["point"] = DevWorld::PointOf(place);
    const RapidVector2Int fortress{400, 800};
    DevValue& buildings = GroundOf(Player())["buildings"];
    // Keeps only b1, so that the number of entries on the mini map is known: three allies and one
    // building make 4.
    buildings.RemoveIf([](const DevValue& each) { return each["uid"].Text() != "b1"; });
    buildings.Get("uid", "b1")["point"] = DevWorld::PointOf(fortress);
    Systems().Alliance()->AllianceMgr.ApplyJoinAlliance("a1", true);
    Run(1);
    Enter();
    Tap("MiniMapButton");
    Run(1);
    Look("minimap");
    Tap("ToggleButton");
    Run(0.5);
    Tap("ResourceButton");
    Look("minimap_resources");
    EXPECT_EQ(NodeNamed("AllianceContentRect")->ChildCount(), std::size(allies) + 1);
    Tap("AllianceContentRect/minimapitem/PointerImage");  // the last one lies in front
    Run(1.5);
    const RapidVector2Int seen = World().TargetLayer->CurrentViewportCenterLogicPos;
    // Looser than LooksAt, as a tap on the small map is less exact: an offset of {5, 4} gives 41
    // and passes, {5, 5} gives 50 and fails.
    EXPECT_LT((fortress - seen).sqrMagnitude(), 50) << seen.x << ", " << seen.y;
}

TEST_F(MapToolsTest, TheMiniMapLeadsToTheNextKingdomAndTheBarBack) {
    Enter();
    // The list of kingdoms arrives some time after the map, and the jump needs kingdom 2 in it.
    WaitUntil([] { return World().ServerListController().CheckServerIdValid(2); });
    WorldMapNavigateController& look = World().NavigateController();
    look.NavigateToLogicPosition(600, 600, false, nullptr);
    WaitUntil([] { return TextOf("mLblCoord") == "X:600 Y:600"; });
    Tap("MiniMapButton");
    Run(1);
    Press("Redwater");
    Press("OK");
    // The layer is checked as well, since the new kingdom's number alone doesn't mean that its map
    // is there.
    WaitUntil([&] { return look.CurrentLookAtBattleFieldId == 2 && World().TargetLayer; });
    Run(3);
    Look("next_kingdom");
    EXPECT_TRUE(LooksAt({600, 600}));
    // The same place is kept in the next kingdom, and the bar names the kingdom there; at home it
    // read just "X:600 Y:600".
    EXPECT_EQ(TextOf("mLblCoord"), "G:2 X:600 Y:600");
    Tap("GobackToSelfBattleField");
    WaitUntil([&] { return look.IsLookAtCurrentBattleField() && World().TargetLayer; });
    Run(3);
    EXPECT_TRUE(LooksAt(HomePlace()));
}

TEST_F(MapToolsTest, AQuestLeadsBackFromAnotherKingdomsMap) {
    Enter();
    WaitUntil([] { return World().ServerListController().CheckServerIdValid(2); });
    World().EnterWorldWithCheck(2, 600, 600);
    Arrive(SceneType::BigMap);
    const WorldMapNavigateController& look = World().NavigateController();
    EXPECT_FALSE(look.IsLookAtCurrentBattleField());
    // The target has to be sought on his own kingdom's map, so the jump must first bring him back
    // there.
    WorldMapFindTargetJumper(EnumTileType::FieldMonster, FindLevelType::Zero).Goto();
    WaitUntil([&] { return look.IsLookAtCurrentBattleField(); });
    Arrive(SceneType::BigMap);
}

TEST_F(MapToolsTest, AreasWhereACityMayNotStand) {
    using Moves = WorldMapMoveCityController;
    int32_t& ring = Tuning().ResKey;
    // The tuning is shared with other tests, so the old value is kept and put back at the end. The
    // checks between are EXPECTs, which don't leave the test early.
    const int32_t before = std::exchange(ring, 10);
    const struct {
        RapidVector2Int place;
        bool isBlack, isForbidden;
    } places[] = {
        {{574, 574}, true, true}, {{626, 626}, true, true}, {{573, 600}, false, false}, {{600, 628}, false, false}};
    // The places lie on both sides of the border: 574 is inside and 573 outside at the low end,
    // 626 inside and 628 outside at the high end. Passing true as the second argument lifts the
    // ban even inside.
    for (const auto& each : places) {
        EXPECT_EQ(Moves::IsCityInBlackArea(each.place), each.isBlack) << each.place.x;
        EXPECT_EQ(Moves::IsCityInFresherForbiddenArea(each.place, false), each.isForbidden) << each.place.x;
        EXPECT_FALSE(Moves::IsCityInFresherForbiddenArea(each.place, true));
    }
    ring = 0;
    EXPECT_FALSE(Moves::IsCityInFresherForbiddenArea({500, 500}, false));
    ring = before;
}

}  // namespace

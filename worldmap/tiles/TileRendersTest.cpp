/*
 * Drives the map with a dev server and checks what tile renders, effects and entities show. Tests
 * put or remove tiles as parsed data, let frames or seconds pass, and then look at the screen, at
 * the models or at the renders themselves. The debug texts and counts of the caches serve as a
 * measure of what was created, lent and given back.
 */
#include "config/types/BuildingType.h"
#include "devserver/features/city/BuildingHandlers.h"
#include "engine/world/TextMesh.h"
#include "foundation/utils/time/TimeHelper.h"
#include "ui/ViewParts.h"
#include "worldmap/core/MapTest.h"
#include "worldmap/tiles/AreaRangeRender.h"
#include "worldmap/tiles/TileRenderManager.h"
#include "worldmap/tiles/WorldMapEntityRenderController.h"
#include "worldmap/tiles/WorldMapTileController.h"
#include "worldmap/tiles/WorldMapTileOverrideController.h"

namespace {

class TileRendersTest : public MapTest {
protected:
    static TileRenderManager& Renders() { return *World().TileController().TileRenderManager; }
    static Ref<BaseTileRender> RenderAt(RapidVector2Int place) {
        return Renders().GetRenderByModel(DevWorld::PointOf(place));
    }
    static std::string Effects() { return World().RenderCacheManager().ParticleEffectCache->GetDebugDesc(); }
    // Sends the tile through the parsing of a point refresh, then gives the renders two frames to
    // follow.
    static void Put(const DevValue& tile, bool isDelay = false) {
        Tiles().ParsePointRefresh(*Make<SFSDataReaderProperty>(tile.ToObject()), isDelay);
        Frames(2);
    }
    static void GoTo(RapidVector2Int place) {
        World().EnterWorldWithCheck(place.x, place.y);
        Run(1);
    }
};

TEST_F(TileRendersTest, WhatIsInViewIsDrawnAndNothingStaysBehind) {
    Enter();
    Picture("map-home");
    EXPECT_TRUE(Sees("My City"));
    const auto levelOnField = [] { return RenderAt(field)->Root->Target()->GetBelow<TextMesh>()->Words; };
    EXPECT_EQ(levelOnField(), "2");
    Put(Tile(field, 3, {{"t1", "0"}, {"l", 4}}));
    EXPECT_EQ(levelOnField(), "4") << "another one has grown there";
    const size_t atHome = Renders().GetRunnningRenders().size();

    GoTo({565, 663});
    Picture("map-boss");
    EXPECT_TRUE(Sees("100.0"));
    GoTo({700, 500});
    Picture("map-wild");
    EXPECT_FALSE(RenderAt(home));
    EXPECT_FALSE(Sees("My City"));

    GoTo(home);
    const std::string made = Renders().GetDebugDesc();
    GoTo({700, 500});
    GoTo(home);
    EXPECT_EQ(Renders().GetRunnningRenders().size(), atHome);
    // The text holds the number of renders created, so the second trip has to be served from the
    // pools.
    EXPECT_EQ(Renders().GetDebugDesc(), made);

    Leave();
    EXPECT_FALSE(Sees("My City"));
    Enter();
    EXPECT_TRUE(Sees("My City"));
}

TEST_F(TileRendersTest, ACityShowsItsStateAndItsPlateKeepsNoneOfIt) {
    constexpr RapidVector2Int place{561, 651};
    // Only Zed shall bear the sign of an office.
    for (const char* officer : {"200004", "200007", "200008"}) Server->Player(officer)["user"]["officer"] = "";
    Enter();
    const int32_t now = TimeHelper::GetWorldTimestampInSec();
    Put(Tile(place, 1,
             {{"o", "Zed"},
              {"asn", "ZZZ"},
              {"l", 52},
              {"ft", now + 3},
              {"officer", "216000"},
              {"b_name", 4001},
              {"b_skin", 3001},
              {"b_illustrated", 5003}}));
    Put(Tile(field, 3, DevWorld::OwnerKeys(Player())));
    Run(1);
    Picture("map-burning");
    EXPECT_TRUE(Sees("Zed"));
    EXPECT_TRUE(SeesNode("OfficerIconImage") && SeesNode("NamePic2"));
    // The city was given a time three seconds ahead. One second has run and three more follow, so
    // that time is past at the next look and the cache's text must have changed.
    const std::string burning = Effects();
    Run(3);
    EXPECT_NE(Effects(), burning);

    // Another city follows in the same place and can get the render that Zed's has just given
    // back; his officer icon and NamePic2 mustn't show on it.
    Tiles().RemoveTile(DevWorld::PointOf(place));
    Put(Tile(place, 1, {{"o", "<b>Yan"}, {"l", 35}}));
    // The name has to appear with its angle brackets as plain text, and a level of 35 is expected
    // to read 30.
    EXPECT_TRUE(Sees("<b>Yan") && Sees("30"));
    EXPECT_FALSE(Sees("Zed"));
    for (const char* part : {"OfficerIconImage", "NamePic2"}) EXPECT_FALSE(SeesNode(part)) << part;
}

TEST_F(TileRendersTest, HisCityShowsItsNewLevelAtOnce) {
    Enter();
    const int32_t before = At<CityTileModel>(home)->Level;
    // Raises the building on the server's side and puts no tile itself, so the new level has to
    // reach the model from there.
    RaiseBuildingTo(Player(), HighestBuilding(Player(), static_cast<int32_t>(EnumBuildingType::MAIN))["uuid"],
                    before + 1);
    Run(0.5);
    EXPECT_EQ(At<CityTileModel>(home)->Level, before + 1);
}

TEST_F(TileRendersTest, TilesComeAndGoByTheirTimes) {
    Enter();
    const Ref<BaseTileRender> dying = RenderAt(monster);
    Tiles().RemoveTile(DevWorld::PointOf(monster), true);
    // A delayed removal frees the place at once, but the render keeps its body till its time is
    // over, between 4.5 and 5.5 seconds.
    Run(4.5);
    EXPECT_FALSE(RenderAt(monster));
    EXPECT_TRUE(dying->BodyRender);
    Run(1);
    EXPECT_FALSE(dying->BodyRender);

    const DevValue bandit = Tile(monster, 9, {{"t1", "900002"}, {"rt", TimeHelper::GetWorldTimestampInSec() + 3}});
    Put(bandit, true);
    // The pool hands out the very render that has just died; put with a delay, it is there but
    // inactive.
    EXPECT_EQ(RenderAt(monster), dying);
    EXPECT_FALSE(dying->Root->Active());
    Tiles().RemoveTile(DevWorld::PointOf(monster));
    Put(bandit);
    EXPECT_TRUE(dying->Root->Active()) << "the wait was the last tile's";
    Run(5);
    EXPECT_FALSE(RenderAt(monster));

    Put(Tile(monster, 50));
    const Ref<BaseTileRender> unknown = RenderAt(monster);
    EXPECT_TRUE(unknown->BodyRender);
    Tiles().RemoveTile(DevWorld::PointOf(monster));
    EXPECT_FALSE(unknown->BodyRender);
    Put(Tile(monster, static_cast<int32_t>(EnumTileType::AlienDefendWall), {{"t1", "99"}}));  // an unknown part of it
    EXPECT_TRUE(RenderAt(monster));
    Tiles().RemoveTile(DevWorld::PointOf(monster));

    // Leaves the map while a delayed removal is still pending, and runs on past its end.
    Tiles().RemoveTile(DevWorld::PointOf(field), true);
    Leave();
    Run(6);
}

// It would be painted for minutes.
TEST_F(TileRendersTest, AGroundWiderThanAnyPlaceIsLeftOut) {
    World().TileOverrideController().OverrideTile({.LocationID = DevWorld::PointOf({560, 650}), .Range = INT32_MAX},
                                                  true);
    EXPECT_THAT(Warnings(), testing::Contains(testing::HasSubstr("is no place")));
}

TEST_F(TileRendersTest, EffectsAreLentAndComeBack) {
    Enter();
    WorldMapRenderCacheManager& cache = World().RenderCacheManager();
    // Each number from 1 to 15 needs a case in GetWorldMapTileEffectAsset, as the default there
    // gives no asset and so no effect.
    for (int32_t type = 1; type <= 15; ++type) {
        const TileEffect effect = cache.CreateParticleEffectByType(static_cast<EnumWorldMapTileEffectType>(type));
        EXPECT_TRUE(effect->Target()) << type;
        effect->Return();
    }
    cache.CreateCityMoveInEffect({});
    cache.CreateCityMoveOutEffect({});
    cache.CreateAirAttackEffect({});
    EXPECT_EQ(cache.StandaloneEffectCount(), 3);
    // The test returns none of the three itself: their timers have to do it within this time.
    Run(2.1);
    EXPECT_EQ(cache.StandaloneEffectCount(), 0);

    const Ref<Node> edges = World().TargetLayer->AreaRangeRoot->Target();
    const auto border = Make<AreaRangeRender>(World());
    // Attaches again without a Detach between. The new left and bottom edges have to replace the
    // old ones, so there are two and never four.
    for (bool isSelf : {true, true, false}) {
        border->AttachWithData(field, {RangeRenderDiretion::Left | RangeRenderDiretion::Bottom, isSelf});
        EXPECT_EQ(edges->ChildCount(), 2u);
    }
    border->Detach();
    EXPECT_EQ(edges->ChildCount(), 0u);
}

TEST_F(TileRendersTest, AHundredEntitiesAreSeenAtMost) {
    struct Soldier : IWorldMapEntityRender {
        Ref<Node> root;
        bool visible = false;
        EnumWorldMapEntityType EntityType() const override { return EnumWorldMapEntityType::GroundSoldier; }
        Ptr<Node> RootTransform() const override { return root; }
        void SetVisible(bool isVisible) override { visible = isVisible; }
    };
    Enter();
    RefList<Soldier> soldiers;
    for (int32_t i = 0; i < 150; ++i) {
        soldiers.push_back(Make<Soldier>());
        // The first ten stand at the tile root, expected out of view, and don't use up the limit.
        // Of the 140 at home 100 may be seen: those from 10 to 109.
        soldiers.back()->root = i < 10 ? World().TargetLayer->TileRoot->Target() : RenderAt(home)->Root->Target();
        World().EntityRenderController().RegisterEntityRender(soldiers.back());
    }
    Frames(2);
    for (int32_t i = 0; i < 150; ++i) EXPECT_EQ(soldiers[i]->visible, i >= 10 && i < 110) << i;
}

TEST(TileOverrideTest, ASquareHasCornersEdgesAndAMiddle) {
    // Columns and rows count from 0, so range 5 ends at 4: (4, 0) is a corner with 69, (2, 0) an
    // edge with 80 and (1, 3) the middle with 76. Range 2 consists of corners, so its (1, 0) has
    // 69 again, and the single place of range 1 has 63.
    const struct {
        int32_t range, column, row;
        uint32_t gid;
    } cases[] = {{5, 0, 0, 65}, {5, 4, 0, 69}, {5, 0, 4, 62}, {5, 2, 0, 80}, {5, 0, 2, 78},
                 {5, 4, 3, 79}, {5, 1, 3, 76}, {2, 1, 0, 69}, {1, 0, 0, 63}};
    for (const auto& [range, column, row, gid] : cases)
        EXPECT_EQ(TileOverrideInfo{.Range = range}.GidAt(column, row), gid) << range << ' ' << column << ' ' << row;
}

}  // namespace

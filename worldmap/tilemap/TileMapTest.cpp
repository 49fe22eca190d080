/*
 * Checks a map bridge on loaded maps: conversion between logic positions and world places, tiles
 * entering and leaving the view, terrain under overrides, and one map loaded after another. The
 * fixture starts the game and loads "WorldMap" for each test. Moving the view refreshes the drawn
 * tiles at once, but tiles are reported as moved in only by later Update calls, so a test that
 * counts them has to call Update itself.
 */
#include "app/KelGame.h"
#include "engine/test/EngineTest.h"
#include "foundation/basic/Agent.h"
#include "worldmap/tilemap/TileMapBridge.h"

namespace {

class TileMapTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        KelGame::Start();
        mMap = Make<TileMapBridge>();
        mRoot = mMap->LoadTileMap(Agent::scenes(), "WorldMap");
        // A fatal failure in SetUp keeps the test's body from running without a map; TearDown
        // still runs.
        ASSERT_TRUE(mRoot && mMap->Loaded());
    }
    void TearDown() override {
        // One test has already unloaded its map by now, so Unload must also cope with nothing
        // being loaded.
        mMap->Unload();
        mMap = nullptr;
        mRoot = nullptr;
        EngineTest::TearDown();
    }
    void LookAt(RapidVector2Int logic) {
        const Vector3 place = mMap->GetTileCenterInWorld(logic, 1, 0);
        mMap->SetViewportWorldCenter({place.x, place.z});
        mMap->RefreshTilesInViewport();
    }
    size_t GroundTiles() const { return mRoot->GetBelow<TileLayerRenderer>()->TileCount(); }

    Ref<TileMapBridge> mMap;
    Ref<Node> mRoot;
};

TEST_F(TileMapTest, PositionsAndPlacesAgree) {
    EXPECT_EQ(TileMapBridge::sWorldConfigMax(), (RapidVector2Int{1201, 1201}));
    for (RapidVector2Int logic : {RapidVector2Int{0, 0}, {1200, 1200}, {5, 1200}, {600, 37}}) {
        const Vector3 middle = mMap->GetTileCenterInWorld(logic, 1, 0.01f);
        EXPECT_EQ(mMap->WorldToLogic({middle.x, middle.z}), logic);
        EXPECT_TRUE(mMap->IsLogicPositionValide(logic));
    }
    // Logic y runs against world z: the middle of row 20 lies at 1201 - 20 - 0.5 = 1180.5.
    EXPECT_EQ(mMap->GetTileCenterInWorld({10, 20}, 1, 0), Vector3(10.5f, 0, 1180.5f));
    EXPECT_EQ(mMap->GetTileCenterInWorld({10, 20}, 2, 0), Vector3(10, 0, 1181));  // it covers (9, 19) to (10, 20)
    EXPECT_EQ(mMap->LogicToWorld(Vector2{10.7f, 20.2f}), mMap->LogicToWorld(RapidVector2Int{10, 20}));
    EXPECT_FALSE(mMap->IsLogicPositionValide({-1, 5}));
    EXPECT_FALSE(mMap->IsLogicPositionValide({5, 1201}));
}

TEST_F(TileMapTest, TilesComeAndGoWithTheViewport) {
    std::vector<RapidVector2Int> in, out;
    mMap->OnLogicTileMoveInViewport = {mMap, [&](RapidVector2Int logic) { in.push_back(logic); }};
    mMap->OnLogicTileMoveOutViewport = {mMap, [&](RapidVector2Int logic) { out.push_back(logic); }};
    LookAt({300, 400});
    // The view is 28 by 52 half diagonals, but the two offsets of a cell are both even or both
    // odd, so half of the 1456 pairs are cells: 728.
    EXPECT_EQ(GroundTiles(), 728u);
    EXPECT_TRUE(in.empty());
    mMap->Update();
    // One Update reports at most 200 tiles, so 728 take four; the loop below leaves some to spare.
    ASSERT_EQ(in.size(), 200u);
    EXPECT_EQ(in[0], (RapidVector2Int{300, 400}));  // the nearest first
    for (int i = 0; i < 5; ++i) mMap->Update();
    EXPECT_EQ(in.size(), 728u);
    EXPECT_TRUE(mMap->IsLogicPositionInViewport({300, 400}));

    in.clear();
    LookAt({301, 400});
    // A step in x moves the view by one half diagonal along both of its axes. One edge loses 26
    // cells and the other 14, and as many come in on the opposite edges.
    EXPECT_EQ(out.size(), 40u);
    for (int i = 0; i < 2; ++i) mMap->Update();
    EXPECT_EQ(in.size(), 40u);
    EXPECT_EQ(GroundTiles(), 728u);

    LookAt({900, 400});  // before the tiles there have come, the view moves on
    // The move to 900 itself reports tiles that leave, so the list is emptied first. Those at 900
    // were never reported as in, as no Update ran, and so must not be reported as out.
    out.clear();
    LookAt({300, 800});
    EXPECT_TRUE(out.empty());
    LookAt({0, 1200});
    // Around this corner only offsets of 0 or more in both directions lie on the map, which leaves
    // 1 + 2 + ... + 14 = 105 cells.
    EXPECT_LT(GroundTiles(), 300u);  // the world ends there
}

TEST_F(TileMapTest, TheGroundKnowsItsTerrain) {
    RapidVector2Int water{}, mountain{}, tree{};
    for (int32_t x = 0; x < 200; ++x)
        for (int32_t y = 500; y < 700; ++y) {
            const RapidVector2Int logic{x, y};
            const std::string& name = mMap->GetTerrainConfigByLogicPosition(logic)->Name;
            const bool grown = mMap->GetAdorningTypeByLogicPosition(logic) != EnumTileAdorningType::None;
            if (name == "terrain_water") water = logic;
            if (name == "terrain_mountain") mountain = logic;
            if (name == "terrain_grass" && grown) tree = logic;
        }
    auto type = [&](RapidVector2Int logic) { return mMap->GetTerrainConfigByLogicPosition(logic)->Type; };
    EXPECT_EQ(type(water), EnumTileMapTerrainType::Stop);
    EXPECT_EQ(type(mountain), EnumTileMapTerrainType::Stop);
    EXPECT_EQ(type(tree), EnumTileMapTerrainType::Space);
    EXPECT_FALSE(mMap->GetTerrainConfigByLogicPosition({-1, 0}));

    // A tree doesn't block, so the search goes on past it to the override, which does.
    mMap->SetGroundTileOverride(130, tree);  // the first picture with water
    EXPECT_EQ(type(tree), EnumTileMapTerrainType::Stop);
    mMap->SetGroundTileOverride(1, water);  // grass doesn't hide what blocks
    EXPECT_EQ(type(water), EnumTileMapTerrainType::Stop);
    mMap->ClearTileOverrides();
    EXPECT_EQ(type(tree), EnumTileMapTerrainType::Space);
}

TEST_F(TileMapTest, AnotherMapFollowsTheFirst) {
    mMap->Unload();
    // Nothing has reset mRoot here: it turns false because its node is gone.
    EXPECT_FALSE(mRoot);
    EXPECT_TRUE(mMap->LoadTileMap(Agent::scenes(), "BattleRoyalWorldMap"));
    EXPECT_EQ(TileMapBridge::sWorldMax(), (RapidVector2Int{400, 400}));
    mMap->Unload();
    mMap->LoadTileMap(Agent::scenes(), "NoSuchMap");
    EXPECT_FALSE(mMap->Loaded());
    // Without a map, both calls must simply return.
    mMap->RefreshTilesInViewport();
    mMap->Update();
}

}  // namespace

/*
 * Tests the weather as a player meets it: rain before the camera and on the ground, the raindrop
 * and stone tiles from search through pop-up to march, and the stones that the server leaves over
 * time. The first two tests enter the map and read the scene back, so the helpers count particle
 * systems that really emit. The last one needs only the server and its clock. Within each test the
 * steps build on one another, so their order matters.
 */
#include "devserver/ServerTest.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/worldmap/DevMarches.h"
#include "engine/anim/ParticleSystem.h"
#include "engine/time/Clock.h"
#include "player/weather/WeatherDataProvider.h"
#include "scene/camera/CameraLayer.h"
#include "worldmap/core/MapTest.h"
#include "worldmap/core/tiles/WorldMapTileOperationController.h"
#include "worldmap/weather/WeatherTiles.h"
#include "worldmap/weather/WorldMapWeatherController.h"

namespace {

class WeatherTest : public MapTest {
protected:
    static Ptr<Node> Eye() { return Scenes().Layer<CameraLayer>()->CurrentCamera()->GetCamera()->Target()->GetNode(); }
    // The tiles on which drops fall.
    static std::vector<RapidVector2Int> Wet() {
        // An effect that was stopped stays under WeatherRoot for reuse, so finding a particle
        // system proves nothing; only one that emits counts as rain. Its world position is turned
        // back into the tile below it.
        std::vector<RapidVector2Int> wet;
        for (const Ref<ParticleSystem>& drops :
             World().TargetLayer->WeatherRoot->Target()->GetAllBelow<ParticleSystem>()) {
            const Vector3 place = drops->GetNode()->Position();
            if (drops->IsEmitting()) wet.push_back(World().TargetLayer->WorldToLogic({place.x, place.z}));
        }
        return wet;
    }
    static void ExpectRainAround(RapidVector2Int center) {
        // The count guards the loop, which would pass on an empty list. The bound is a squared
        // distance, so drops must lie less than 10 tiles away: an offset of (6, 7) gives 85 and
        // passes, (6, 8) gives 100 and fails.
        const std::vector<RapidVector2Int> wet = Wet();
        EXPECT_GT(wet.size(), 60u);
        for (RapidVector2Int tile : wet) EXPECT_LT((tile - center).sqrMagnitude(), 100) << tile.x << ", " << tile.y;
    }
};

TEST_F(WeatherTest, RainFallsWhereHeLooksUntilItIsOver) {
    // The second visit shows that coming back neither doubles the effect before the camera nor
    // loses the rain, although OnSendToBack has dropped the render of each tile.
    for (int visit = 0; visit < 2; ++visit) {
        Enter();
        Run(1);
        EXPECT_EQ(Eye()->ChildCount(), 1u) << "drops before the camera";
        ExpectRainAround(home);
        if (visit == 0) Look("rain");
        Leave();
    }
    Enter();
    // The jump exceeds one tile along both axes, which PlayAround needs to be called for a new
    // center. It is about 32 tiles long, so drops left around the old center would fail the check.
    World().EnterWorldWithCheck(home.x - 20, home.y - 25);
    Run(1);
    ExpectRainAround({home.x - 20, home.y - 25});

    World().WeatherController().SetWeatherType(EnumWeatherType::Weather_Snow);
    // Snow gives no effect for tiles, so the drops stop, while the one child before the camera is
    // now that of the snow.
    EXPECT_TRUE(Wet().empty()) << "snow stays in the air";
    EXPECT_EQ(Eye()->ChildCount(), 1u);

    Leave();
    Skip(3100);  // the rain ends 3000 seconds after the first login (effects.json)
    Enter();
    Run(1);
    EXPECT_TRUE(Wet().empty());
    EXPECT_EQ(Eye()->ChildCount(), 0u);
}

TEST_F(WeatherTest, ARaindropIsStruckByARallyWithoutTroopsAndAStoneByTroops) {
    DevAlliances::Join(Player(), Player().Kingdom()["alliances"].Get("uid", "a1"), 4);
    Relogin();
    const auto find = [](const char* kind) {
        CloseWindows();
        Tap("MonsterRewardCloseButton");
        Press("Weather");
        Press(kind);
        Tap("SearchButton");
        Run(1);
        return World().TileOperationController().CurrentMonsterSearchResult;
    };
    Enter();
    const RapidVector2Int raindrop = find("Raindrop");
    ASSERT_TRUE(At<RaindropTileModel>(raindrop));
    TapTile(raindrop);
    EXPECT_TRUE(Sees("Blows until it bursts: 8") && Sees("8/8"));
    Look("weather-raindrop");
    Tap("AttackButton");
    Run(0.5);
    Look("weather-rally");
    Tap("m_btn1");
    Run(1);
    // The rally must go out with no soldiers at all, which sets it apart from the march against
    // the stone below.
    EXPECT_EQ(Sent("world.march").GetSFSObject("soldiers").Size(), 0);
    TapTile(raindrop);
    Tap("AttackButton");
    EXPECT_TRUE(Sees("already in a rally for a raindrop"));
    Skip(1000);
    Run(3);
    EXPECT_LT(At<RaindropTileModel>(raindrop)->CurrentHp.Value(), 8);

    const RapidVector2Int stone = find("Rockfall");
    TapTile(stone);
    EXPECT_TRUE(Sees("100.0%"));
    Look("weather-stone");
    Tap("AttackButton");
    Run(1);
    EXPECT_TRUE(Sees("Stamina needed: 5"));
    CloseWindows();
    // Sending through the server instead of the window fixes the troops at 50 soldiers, so that
    // the health left can be compared with an exact number.
    DevMarches::Send(Player(), {.Point = DevWorld::PointOf(stone),
                                .Method = EnumMarchMethodType::MethodWeather,
                                .Soldiers = {{107000, 50}},
                                .IsAtOnce = true});
    Run(2);
    EXPECT_EQ(At<StoneTileModel>(stone)->CurrentHp.Value(), 3'000);
}

class SkyTest : public ServerTest {};

TEST_F(SkyTest, EachWeatherLeavesItsStonesWhileHePlays) {
    constexpr int64_t minute = 60'000;
    Server->FollowsRota = true;
    DevPlayer& player = Server->Player();
    player.Raise("login");
    // Tiles whose time has run out may still be in the list, so the count compares their end with
    // the player's present time.
    const auto stones = [&] {
        return std::ranges::count_if(std::as_const(player.Kingdom())["tiles"], [&](const DevValue& tile) {
            return tile["t"] == EnumTileType::WEATHER_STONE && tile["until"].Long() > player.Now();
        });
    };
    EXPECT_GT(stones(), 0);
    Clock::SetUtcMs(player.Now() + 90 * minute);
    EXPECT_EQ(stones(), 0) << "between two";
    // Now() is read again after the first jump, so the two add up to about 270 minutes after the
    // login. Update() lets the server act on the new time before stones are counted.
    Clock::SetUtcMs(player.Now() + 180 * minute);
    Server->Update();
    EXPECT_GT(stones(), 0);
}

}  // namespace

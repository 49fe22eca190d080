/*
 * Checks the arithmetic of marches: where a road is cut at the relics zone, and how many seconds a
 * march takes under effects, tile types and limits. The second test changes one set of parameters
 * step by step, so an expected time builds on the settings above it and the steps can't be
 * reordered.
 */
#include "app/SystemRegistration.h"
#include "effects/BuffComputationSystem.h"
#include "effects/GameEffectGeneralProvider.h"
#include "engine/test/EngineTest.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "worldmap/MarchMethodType.h"
#include "worldmap/TileType.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/marches/TileMath.h"
#include "worldmap/marches/control/WorldMapMarchController.h"

namespace {

using MarchTest = EngineTest;

// The zone reaches from 574 to 626 on both axes, 26 to each side of 600. A road gets a point where
// it crosses that edge: two if it passes through, one if it starts inside, none if it stays inside
// or outside.
TEST_F(MarchTest, RoadsAreCutWhereTheRelicsZoneBeginsAndEnds) {
    const struct {
        RapidVector2Int source, target;
        std::vector<RapidVector2Int> between;
    } cases[] = {
        {{500, 600}, {700, 600}, {{574, 600}, {626, 600}}},
        {{700, 610}, {500, 610}, {{626, 610}, {574, 610}}},
        {{600, 600}, {600, 700}, {{600, 626}}},
        {{600, 600}, {610, 610}, {}},
        {{100, 100}, {300, 500}, {}},
        {{573, 625}, {575, 627}, {{574, 626}}},  // it only touches a corner
        {{5, 5}, {5, 5}, {}},
    };
    for (const auto& each : cases) {
        std::vector<RapidVector2Int> points = each.between;
        points.insert(points.begin(), each.source);
        points.push_back(each.target);
        const TileMath::Road road = TileMath::CalcSegmentsWithRelic(each.source, each.target);
        // This form of std::equal compares the lengths, too, so a missing or an additional point
        // fails.
        EXPECT_TRUE(std::equal(road.points, road.points + road.count, points.begin(), points.end()))
            << each.source.x << ", " << each.source.y;
    }
}

TEST_F(MarchTest, AMarchTakesItsRoadsTimeWithItsEffects) {
    Ref<KelSystemManager> manager =
        Make<KelSystemManager>(std::vector{RegisterSystem<BuffComputationSystem>(50), RegisterSystem<PlayerSystem>(100),
                                           RegisterSystem<WorldMapSystem>(100)});
    for (int32_t i = 0; i < manager->GetSupportedSystemCount(); ++i) manager->InstallSystemByIndex(i);
    auto& rates = manager->Player()->DataConfig.WorldMarchtime;
    rates.K1 = 1, rates.K2 = 10, rates.K4 = 5, rates.K5 = 2;
    WorldMarchViewTime_BuffParam march;
    march.SrcTilePosition = {500, 600};
    march.DstTilePosition = {520, 600};
    march.TargetTileType = EnumTileType::FieldMonster;
    march.Speed = 2;
    BuffComputationSystem& effects = *manager->BuffComputation();
    auto seconds = [&] { return effects.GetAttributeValue(AttributeType::HeroMarchViewTime, 0, &march); };
    // Twenty tiles at 5 seconds each.
    EXPECT_EQ(seconds(), 100);
    march.DstTilePosition = {700, 600};  // 53 of its 200 tiles are slow
    // From 500 to 574 and from 626 to 700 it is 74 tiles at 5 seconds, which makes 370 twice; the
    // 52 between the edges take 10 seconds each.
    EXPECT_EQ(seconds(), 370 + 520 + 370);
    march.MarchMethod = EnumMarchMethodType::MethodDeal;
    march.DstTilePosition = {520, 600};
    EXPECT_EQ(seconds(), 100);
    march.MarchMethod = EnumMarchMethodType::MethodBattle;
    effects.GetGameEffectGeneralProvider().AddEffectValue(GameEffect::WORLD_MARCH_SPEED, 50, GESourceType::None);
    effects.GetGameEffectGeneralProvider().AddEffectValue(GameEffect::ADD_MARCH_SPEED, 50, GESourceType::None);
    // The two bonuses of 50 percent add up and double the speed: 100 / 2.
    EXPECT_EQ(seconds(), 50);
    march.TargetTileType = EnumTileType::City;  // two tiles wide, as his own: the nearest cells count
    EXPECT_EQ(seconds(), 47);

    // What is taken off the time leaves ten seconds, and a cap is a cap.
    struct Heroes : Counted, IHeroMarchEffectProviderInterface {
        double off = 0;
        EffectValue GetEffectValue(HeroMarchEffect effect, const AbsBuffParam*) override {
            return EffectValue(effect == HeroMarchEffect::MarchTime_ADD ? off : 0);
        }
    };
    Ref<Heroes> heroes = Make<Heroes>();
    effects.HeroMarchProvider = heroes;
    // 47 less 42 leaves 5, which stands. 47 less 47, and 47 less 90, leave nothing, so ten seconds
    // are given instead.
    for (auto [off, left] : {std::pair{42, 5}, {47, 10}, {90, 10}}) {
        heroes->off = off;
        EXPECT_EQ(seconds(), left);
    }
    march.LightScience = 7;
    // Added after that limit: 10 + 7.
    EXPECT_EQ(seconds(), 17);
    heroes->off = 0;
    effects.GetGameEffectGeneralProvider().AddEffectValue(GameEffect::AIR_ACTIVE_SKILL_MARCH_LIGHTNING, 30,
                                                          GESourceType::None);
    // 47 + 7 would be 54; the cap brings it down to 30.
    EXPECT_EQ(seconds(), 30);
    march.DstTilePosition = march.SrcTilePosition;
    // Even a march to its own start takes one second.
    EXPECT_EQ(seconds(), 1);
}

}  // namespace

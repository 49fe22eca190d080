/*
 * Tests the battle map's cells, the search for free places, and several small properties that
 * battle units use. The map tests claim cells for numbered units and then ask what the cells, or
 * the searches over them, answer for the holder and for others. The remaining tests check the
 * limits on searches, the reading of a map entry, the names of particles and the opening of
 * levels, without using the map.
 */
#include "battle/units/properties/BattleMapProperty.h"

#include "battle/units/RTSActiveEntity.h"
#include "battle/units/config/BattleUnitConfig.h"
#include "battle/units/properties/FrequencyProperty.h"
#include "battle/units/properties/PlayLevelProperty.h"
#include "battle/units/properties/ProjectileNameProperty.h"
#include "engine/data/JsonValue.h"
#include "engine/test/EngineTest.h"

using testing::ElementsAre;

namespace {

// Each test gets a new fixture, hence an empty map and ids that start again from 1.
class BattleMapTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        mMap->OnInitialize();
    }
    Ref<RTSActiveEntity> Unit() {
        Ref<RTSActiveEntity> unit = Make<RTSActiveEntity>();
        // The ids must differ, because a unit's own cells don't block it but those of others do.
        unit->SetEntityID(++mLastId);
        return unit;
    }
    // The second part is half the size: Box(10, 10, 2) reaches from 9 to 11 in x and z.
    static Bounds Box(float x, float z, float size) { return {{x, 0, z}, {size / 2, 1, size / 2}}; }
    EnumGridState At(float x, float z) { return mMap->GetGrid(x, z)->State; }

    const Ref<BattleMapProperty> mMap = Make<BattleMapProperty>();
    int32_t mLastId = 0;
};

TEST_F(BattleMapTest, UnitsClaimTheCellsUnderThem) {
    const Ref<RTSActiveEntity> soldier = Unit(), tower = Unit(), other = Unit();
    // Positions belong to the nearest cell, so both of these lie in cell (0, 0). The next three
    // are off the map or no number, and give null, not the nearest cell.
    EXPECT_EQ(mMap->GetGrid(0.4f, -0.4f), mMap->GetGrid(-0.4f, 0.4f));
    EXPECT_EQ(mMap->GetGrid(-3, -3), nullptr);
    EXPECT_EQ(mMap->GetGrid(1, 1000), nullptr);
    EXPECT_EQ(mMap->GetGrid(NAN, 1), nullptr);

    mMap->SetStaticBlockGrid(Box(10, 10, 2), *tower);
    EXPECT_FALSE(mMap->IsNodeAvailable(10, 10));
    EXPECT_TRUE(mMap->IsNodeAvailable(12, 10));
    // The same range is blocked for the soldier but not for the tower, which holds the cells
    // itself.
    EXPECT_TRUE(mMap->IsRangeBlocked({9, 0, 9}, {10, 0, 10}, *soldier));
    EXPECT_FALSE(mMap->IsRangeBlocked({9, 0, 9}, {10, 0, 10}, *tower));

    // He passes by what is free, and stands in his middle whoever else is there.
    mMap->SetPassbyGrid(Box(11.5f, 10, 2), *soldier);
    // 10.6 belongs to cell 11, which the tower's box from 9 to 11 covers, so it stays a static
    // block. 11.5 belongs to cell 12, which was free.
    EXPECT_EQ(At(10.6f, 10), EnumGridState::StaticBlock);
    EXPECT_EQ(At(11.5f, 10), EnumGridState::Passby);
    mMap->SetPassbyGrid(Box(20, 20, 1), *soldier);
    // Passing by at a new place gives up the cells of the last one.
    EXPECT_EQ(At(11.5f, 10), EnumGridState::Empty);

    mMap->SetEntityStandingGrid(Box(30, 30, 1), *soldier);
    mMap->SetEntityMoveTo(Box(32, 30, 1), *soldier);
    // While he walks he holds both where he stands (30, 30) and where he is going (32, 30),
    // against others but not against himself.
    EXPECT_TRUE(mMap->IsOccupied(Box(30, 30, 1), *other));
    EXPECT_FALSE(mMap->IsOccupied(Box(30, 30, 1), *soldier));
    EXPECT_FALSE(mMap->CheckPosition(*other, {32, 0, 30}));
    EXPECT_TRUE(mMap->CheckPosition(*soldier, {32, 0, 30}));
    EXPECT_FALSE(mMap->CheckPosition(*soldier, {0, 0, 30})) << "the rim is no place";
    EXPECT_THAT(mMap->HoldersAround({30, 0, 30}, 1), ElementsAre(soldier->EntityID()));
    mMap->SetEntityMoveTo(Box(40, 40, 1), *soldier);
    // Heading for (40, 40) releases the earlier destination.
    EXPECT_EQ(At(32, 30), EnumGridState::Empty);
}

TEST_F(BattleMapTest, AFreePlaceIsFoundOnTheSideFromWhichHeComes) {
    const Ref<RTSActiveEntity> soldier = Unit(), tower = Unit();
    const Bounds box = Box(20, 20, 2);
    mMap->SetStaticBlockGrid(box, *tower);
    Vector3 place;
    EXPECT_TRUE(mMap->FindWalkablePosition(*soldier, box, {5, 0, 20}, place));
    // The box reaches from 19 to 21. Coming from the left gives its middle plus (-2, +3), from the
    // right plus (+2, -3), so the place is outside the box and on his side in x.
    EXPECT_EQ(place, Vector3(18, 0, 23));
    EXPECT_TRUE(mMap->FindWalkablePosition(*soldier, box, {35, 0, 20}, place));
    EXPECT_EQ(place, Vector3(22, 0, 17));

    // Round a target: straight ahead, then to both sides by his width.
    const Vector3 target{20, 0, 20}, from{20, 0, 40};
    auto find = [&] { return mMap->FindAttackableAndWalkablePositionInRadius(*soldier, target, 5, 1, from); };
    // The place is 4 from the target, here 5 less 1, towards the start at z = 40: 20 + 4 = 24.
    EXPECT_NEAR(Distance(find(), {20, 0, 24}), 0, 1e-4);
    mMap->SetEntityStandingGrid(Box(20, 24, 1), *tower);
    const Vector3 beside = find();
    // He moves along the circle, not sideways in a straight line: a step of 1 on a radius of 4
    // shifts x by 4 * sin(0.25), about 0.99, so the bound is a little below 1.
    EXPECT_GT(std::abs(beside.x - 20), 0.9f);
    EXPECT_NEAR(Distance(beside, target), 4, 1e-4);
    // This box covers x from 14 to 26 and z from 16 to 28, and so the whole circle of radius 4
    // round the target. With no free place left, the search returns the one straight ahead.
    mMap->SetEntityStandingGrid(Box(20, 22, 12), *tower);
    EXPECT_NEAR(Distance(find(), {20, 0, 24}), 0, 1e-4) << "he goes as near as he can";
}

TEST_F(BattleMapTest, SearchesAreSpreadOverTheFrames) {
    int granted = 0;
    for (int i = 0; i < 50; ++i) granted += FrequencyProperty::GetToken_SoldierFindTarget();
    // Of 50 requests in one frame 21 are granted; the next frame grants again.
    EXPECT_EQ(granted, 21);
    Frames(1);
    EXPECT_TRUE(FrequencyProperty::GetToken_SoldierFindTarget());
    // These tokens are numbers that count up from 0 until they are cleared.
    EXPECT_EQ(FrequencyProperty::TakeMapUnitToken(), 0);
    EXPECT_EQ(FrequencyProperty::TakeMapUnitToken(), 1);
    FrequencyProperty::ClearMapUnitToken();
    EXPECT_EQ(FrequencyProperty::TakeMapUnitToken(), 0);
}

TEST_F(BattleMapTest, APlaceOfTheMapIsRead) {
    const Ref<BattleUnitConfig> tower = Make<BattleUnitConfig>(), bad = Make<BattleUnitConfig>();
    tower->ParseFrom(
        JsonValue::Parse(R"({"ID":7,"CID":1201,"X":12,"Y":30,"P1":4,"P2":"x","UUID":"h","UTYPE":"attack"})"));
    EXPECT_EQ(tower->ID, 7);
    // The axes are exchanged: "Y" becomes PosX and "X" becomes PosZ. "P2" isn't a number and is
    // read as 0.
    EXPECT_EQ(tower->PosX, 30);
    EXPECT_EQ(tower->PosZ, 12);
    EXPECT_EQ(tower->Param1, 4);
    EXPECT_EQ(tower->Param2, 0);
    EXPECT_EQ(tower->HeroUuid, "h");
    EXPECT_EQ(tower->UnitForce, EnumUnitForce::Attacker);
    bad->ParseFrom(JsonValue::Parse(R"({"X":12,"UTYPE":"Attack"})"));
    // "X" alone isn't enough: without "Y" the position stays 0. "Attack" with a capital isn't
    // recognised, and the unit counts as a defender.
    EXPECT_EQ(bad->PosZ, 0);
    EXPECT_EQ(bad->UnitForce, EnumUnitForce::Defender);
    bad->FPosX = 115;
    bad->FPosZ = -3;
    bad->ValidatePosition(100);
    // With a size of 100, 115 is brought back to 110 and -3 up to 0.
    EXPECT_EQ(bad->FPosX, 110);
    EXPECT_EQ(bad->FPosZ, 0);
}

// An ending "_fly" is replaced: "shell_fly" gives "shell_flare" and, for the hit, "shell_hit". The
// bundle name follows its own rule: "unit/Gun_attack" loses "_attack" and its capital. In
// "_flyshell" the "_fly" stands in front and is kept.
TEST_F(BattleMapTest, TheParticlesOfAShotAreCalledAfterIt) {
    struct {
        const char *asset, *bundle, *flare, *flareBundle, *hitBundle;
    } const cases[] = {
        {"shell_fly", "unit/shell_fly", "shell_flare", "unit/shell_flare.assetbundle", "unit/shell_hit.assetbundle"},
        {"gun_attack_fly", "unit/Gun_attack", "gun_attack_flare", "unit/gun_flare.assetbundle",
         "unit/gun_hit.assetbundle"},
        {"_flyshell", "", "_flyshell_flare", "", ""},
        {"", "", "", "", ""},
    };
    for (const auto& each : cases) {
        ProjectileNameProperty names;
        names.Verify(each.asset, *each.bundle ? AssetBundleLocator::CreateWithFix(each.bundle) : AssetBundleLocator());
        EXPECT_EQ(names.FlareParticle, each.flare);
        EXPECT_EQ(names.FlareParticleBoundle.AssetBundleName(), each.flareBundle);
        EXPECT_EQ(names.HitParticleBoundle.AssetBundleName(), each.hitBundle);
    }
}

TEST_F(BattleMapTest, WhoTakesALevelOpensTheNext) {
    const Ref<PlayLevelProperty> first = Make<PlayLevelProperty>("1"), second = Make<PlayLevelProperty>("2");
    first->NextLevel = second;
    second->LinkedEntityID = 9;
    std::string heard;
    second->OpenEntity.AddListener(Callback<int32_t, RTSAreaState>([&](int32_t id, RTSAreaState state) {
        heard += std::to_string(id) + (state == RTSAreaState::Open ? " opens " : " is locked ");
    }));
    first->Occupy();
    first->Occupy();
    // The second Occupy changes nothing, so the listener hears of it once, with the linked
    // entity's id and not the level's name.
    EXPECT_EQ(heard, "9 opens ");
    // Without a listener the check let the level open. This one refuses, and OpenLevel then locks
    // even a level that was open.
    second->OpenCheck.AddListener(Function<bool, int32_t>([](int32_t level) { return level > 5; }));
    second->OpenLevel();
    EXPECT_EQ(second->AreaState, RTSAreaState::Locked);
}

}  // namespace

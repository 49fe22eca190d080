#include "alliance/core/AllianceSystem.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/models/WorldInfoDataProvider.h"
#include "scene/core/SceneSystem.h"
#include "ui/ViewParts.h"
#include "worldmap/core/MapTest.h"
#include "worldmap/core/SmallControllers.h"
#include "worldmap/core/TwoTextAlert.h"
#include "worldmap/core/WorldMapDataController.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/tiles/TileModelManager.h"
#include "worldmap/core/tiles/WorldMapTileDetailInfoController.h"
#include "worldmap/core/tiles/WorldMapTileOperationController.h"
#include "worldmap/scene/BigMapLayer.h"

namespace {

TEST(WorldMapRulesTest, PlacesAndNamesAreWritten) {
    using namespace WorldMapSpec;
    // The three dots count towards the limit. With 8, five letters are left for the text, so
    // "abcdef" is cut although it has only six, while the five umlauts fit: letters are counted,
    // not their ten bytes. A limit of 3 leaves no room for text, and the string stays whole. In
    // names the alliance tag with its brackets counts too, 5 + 4 + 3 = 12 for "(ABC)Comm...", but
    // it is never cut itself, even when it alone exceeds the limit.
    const std::pair<std::string, std::string> cases[] = {
        {GetPointStr({600, 601}, 12), "G12[600:601]"},
        {GetPointStr({0, 0}, 0), ""},
        {GetFormattedLocation(RapidVector2Int{5, 7}, 3, EnumLocationFormat::XY), "X:5,Y:7"},
        {FormattedStringByLength("abcdef", 8), "abcde..."},
        {FormattedStringByLength("äöüäö", 8), "äöüäö"},
        {FormattedStringByLength("abcdef", 3), "abcdef"},
        {GetFormattedPlayerName("ABC", "Commander", 12), "(ABC)Comm..."},
        {GetFormattedPlayerName("ABCDEF", "Bob", 5), "(ABCDEF)..."},
        {GetFormattedPlayerName("", "Bob", 10), "Bob"},
        {GetFormattedPlayerName("", "Bobby12", 10), "Bobby12"},
    };
    for (const auto& [written, expected] : cases) EXPECT_EQ(written, expected);
    // The pairs sit on the edges: 40 is the last level without a step, 41 to 51 belong to step 1,
    // and 52 starts step 2.
    for (const auto& [level, step] : {std::pair{30, -1}, {40, -1}, {41, 1}, {51, 1}, {52, 2}})
        EXPECT_EQ(GetCityReconstructionLevel(level), step) << level;
}

using WorldTilesTest = MapTest;

TEST_F(WorldTilesTest, TheMapHoldsWhatTheServerHasInEitherForm) {
    // The whole round runs once for each form of the data, with the same expectations, so both
    // parsers must end in equal models. The switch is set before the login, and world.enter has to
    // carry it.
    for (int32_t newForm : {1, 0}) {
        Player()["clientLogSwitches"]["worldGetSwitch"] = newForm;
        Relogin();
        Enter();
        ASSERT_EQ(Sent("world.enter").GetBool("new_format"), newForm);
        const auto city = At<CityTileModel>(home - RapidVector2Int{1, 1});
        ASSERT_TRUE(city);
        EXPECT_EQ(city->PlayerNameForPresent(), "My City");
        EXPECT_EQ(city->Level, Player().MainLevel());
        EXPECT_EQ(At<ResourceTileModel>(field)->ResourceType, EnumWorldResourceType::Food);
        EXPECT_EQ(At<FieldMonsterTileModel>(monster)->MonsterId, 900001);
        EXPECT_EQ(At<CampTileModel>({563, 660})->OwnerName, "Ada<i>");
        EXPECT_GT(Tiles().GetModelsByType(EnumTileType::Resource).size(), 20u);
        EXPECT_GT(Tiles().GetModelsByType(EnumTileType::City).size(), 5u);

        // Moving within the kingdom adds tiles to those already held. Going to kingdom 2 must drop
        // them, since the same coordinates mean another place there, and leaving the map must drop
        // all.
        const int32_t atHome = Tiles().Count();
        World().EnterWorldWithCheck(700, 500);
        Run(1);
        EXPECT_GT(Tiles().Count(), atHome + 10);
        World().EnterWorldWithCheck(2, 610, 588);
        Arrive(SceneType::BigMap);
        EXPECT_FALSE(At(home)) << "that was another kingdom";
        Leave();
        EXPECT_EQ(Tiles().Count(), 0);
    }
}

TEST_F(WorldTilesTest, ChangesArePushedAndKept) {
    Enter();
    const auto before = At<ResourceTileModel>(field);
    DevWorld world(Player());
    world.Put(world.TileAt(DevWorld::PointOf(field)).With(DevWorld::OwnerKeys(Player())));
    world.Remove(DevWorld::PointOf(monster));
    Frames(3);
    // Compares the pointers: the push has to update the model in place, because others may hold on
    // to it.
    EXPECT_EQ(At(field), before);
    EXPECT_EQ(before->TileOwnerType, EnumTileOwnerType::PlayerSelf);
    EXPECT_FALSE(At(monster));
    EXPECT_TRUE(world.IsFree(DevWorld::PointOf(monster)));
    // A city covers more than one place, so the one next to its own location is taken as well.
    EXPECT_FALSE(world.IsFree(DevWorld::PointOf(home - RapidVector2Int{1, 0})));

    // Leaving empties the client's tiles, so what is seen after entering again comes from the
    // server's stored changes.
    Leave();
    Enter();
    EXPECT_TRUE(At<ResourceTileModel>(field)->HasOwner());
    EXPECT_FALSE(At(monster));
    Skip(601);  // what was removed comes back after ten minutes
    Push("world.refresh", DevValue::Object());
    Run(1);
    EXPECT_TRUE(At(monster));
}

TEST_F(WorldTilesTest, LandmarksStandOnOpenGround) {
    DevWorld world(Player());
    for (const DevValue& landmark : Player().Kingdom()["landmarks"]) {
        const int64_t point = DevWorld::PointOf({landmark["x"].Int(), landmark["y"].Int()});
        // The landmark's own tile goes first, or it would itself make the ground count as taken.
        // The length of its kind then has the whole footprint checked, not just one place.
        world.Remove(point);
        EXPECT_TRUE(world.IsFree(point, WorldMapSpec::GetTileLength(static_cast<EnumTileType>(landmark["t"].Int()))))
            << landmark.ToJson();
    }
}

TEST_F(WorldTilesTest, NothingGrowsWhereACityStands) {
    constexpr RapidVector2Int inForest{552, 648};
    // The first round starts at the city, and its inner loop runs once. The second starts 40
    // places to the side and moves there one by one, so that the city turns up beside plants that
    // already stand.
    for (const RapidVector2Int& from : {inForest, inForest - RapidVector2Int{40, 0}}) {  // its tiles come one by one
        World().EnterWorldWithCheck(from.x, from.y);
        Arrive(SceneType::BigMap);
        Run(0.5);
        for (int32_t x = from.x; x <= inForest.x; ++x) {
            World().EnterWorldWithCheck(x, from.y);
            Run(0.1);
        }
        ASSERT_TRUE(At<CityTileModel>(inForest));
        const Vector3 city = World().TargetLayer->GetTileCenterInWorld(inForest, 2, 0);
        const Ptr<Node> plants = World().TargetLayer->TileRoot->Target()->Parent()->Find("AdorningRoot");
        // Without this, a forest that failed to grow would pass, as the loop below would have
        // nothing to check.
        EXPECT_GT(plants->ChildCount(), 20);
        for (const Ref<Node>& plant : plants->Children()) {
            const Vector3 away = plant->Position() - city;
            // The box is three units wide and three deep but not centred on the city: x reaches
            // from -1 to 2 and z from -2 to 1.
            const bool isInFront = away.x > -1 && away.x < 2 && away.z > -2 && away.z < 1;
            EXPECT_FALSE(isInFront) << away.x << " " << away.z;
        }
    }
    Look("city-in-forest");
}

TEST_F(WorldTilesTest, TheNearestComeFirstAndWhatComesLaterWins) {
    Enter();
    std::vector<DevValue> row;
    for (int32_t i = 0; i < 9; ++i)
        row.push_back(Tile({100 + i, 100}, 9, {{"t1", "900002"}, {"mchp", 9}, {"mmhp", 9}}));
    // Nine tiles in a row from 100 to 108, seen from 108. After the update eight are models, and
    // the one farthest away still waits on the shelf.
    Tell(row);
    Tiles().Update({108, 100});
    EXPECT_EQ(Tiles().ShelvedCount(), 1);
    EXPECT_FALSE(At(faraway));

    // This message carries only the hit points. The monster's id must come from the shelved tile,
    // which therefore has to be applied first, with the newer value 4 replacing its 9.
    Tiles().ParsePointRefresh(*Make<SFSDataReaderProperty>(Tile(faraway, 9, {{"mchp", 4}}).ToObject()), false);
    Frames(2);
    EXPECT_EQ(At<FieldMonsterTileModel>(faraway)->CurrentHp.Value(), 4);
    EXPECT_EQ(At<FieldMonsterTileModel>(faraway)->MonsterId, 900002);

    // The removal arrives while the tile may still be shelved. It must clear the shelf too, or the
    // monster would appear some frames later.
    Tell(row);
    Tell({}, {DevWorld::PointOf(faraway)});
    Frames(2);
    EXPECT_FALSE(At(faraway));
}

TEST_F(WorldTilesTest, WhatIsFoundAtAPlace) {
    Enter();
    // Times are set 5 seconds back or 60 ahead, far enough from now that the run time of the test
    // doesn't change the outcome.
    const int32_t now = TimeHelper::GetWorldTimestampInSec();
    const struct {
        DevValue tile;
        std::optional<EnumTileType> found;
    } cases[] = {
        {Tile(faraway, 3, {{"rt", now - 5}}), {}},
        {Tile(faraway, 3, {{"st", now + 60}}), {}},
        {Tile(faraway, 3, {{"st", now - 5}, {"rt", now + 60}}), EnumTileType::Resource},
        {Tile(faraway, 35, {{"t1", "901501"}, {"rt", now - 5}}), EnumTileType::LargeMonster},
        {Tile(faraway, 35, {{"t1", "901509"}, {"rt", now - 5}}), {}},  // a summoned goblin
        {Tile(faraway, 35, {{"mchp", -1}}), {}},
        {Tile(faraway, 16), {}},
        {Tile(faraway, 50), EnumTileType::Unsupported},
        {Tile(faraway, 113), EnumTileType::NATIONAL_WAR_WINNER},
        {{{"i", DevWorld::PointOf(faraway)}}, {}},
    };
    for (const auto& [tile, found] : cases) {
        // Each case needs an empty place. A model left by the one before would be updated in place
        // and keep the values whose keys the next tile lacks.
        Tiles().RemoveTile(DevWorld::PointOf(faraway));
        Tiles().ParsePointRefresh(*Make<SFSDataReaderProperty>(tile.ToObject()), false);
        EXPECT_EQ(At(faraway) ? std::optional(At(faraway)->TileType) : std::nullopt, found) << tile.ToJson();
    }
}

TEST_F(WorldTilesTest, AFieldHasNoDropsOfTheOneBeforeIt) {
    Enter();
    const auto dropsOf = [](const char* kind) {
        // The place isn't cleared between the calls, so the second tile meets the model of the
        // first. Kind 102 is resource 2 with drops; plain 2 has none, and the parse must set
        // RewardID back to 0 instead of keeping 200320.
        Tell({Tile(faraway, 3, {{"t1", kind}, {"l", 2}})});
        Frames(3);
        return At<ResourceTileModel>(faraway)->RewardID;
    };
    EXPECT_EQ(dropsOf("102"), 200320);
    EXPECT_EQ(dropsOf("2"), 0);
}

TEST_F(WorldTilesTest, WhoLeavesAnAllianceSeesItsCitiesAsThoseOfStrangers) {
    JoinAlliance();
    Run(1);
    Enter();
    Tell({Tile(faraway, 1, {{"o", "Zed"}, {"ai", Player()["user"]["allianceId"]}})});
    const auto city = Cast<CityTileModel>(Tiles().GetModelToChange(DevWorld::PointOf(faraway)));
    ASSERT_TRUE(city);
    EXPECT_EQ(city->TileOwnerType, EnumTileOwnerType::PlayerAlliance);
    // No tile is sent after this. The models already on the map have to work out their owner type
    // again by themselves.
    Systems().Alliance()->AllianceMgr.ClearMyAlliance();
    EXPECT_EQ(city->TileOwnerType, EnumTileOwnerType::PlayerOther);
}

TEST_F(WorldTilesTest, AFieldThatHeHoldsStaysHisUnderANewName) {
    // The tile is stored under the old name. Reading it has to fill in the present one, or the
    // field would seem to belong to somebody else.
    Change(field, DevWorld::OwnerKeys(Player()).With({{"detail", DevWorld::LordDetail(Player())}}));
    Player()["user"]["name"] = "Zora";
    EXPECT_EQ(DevWorld(Player()).TileAt(DevWorld::PointOf(field))["o"].Text(), "Zora");
}

TEST_F(WorldTilesTest, TilesOfOneKingdomNeverLandOnAnother) {
    Enter();
    // The reply for the first kingdom is held back for 8 seconds and so arrives when the player is
    // in the second. The 9 seconds below outlast it; a shorter run would prove nothing.
    Server->Answer("world.get", {.delay = 8});
    World().DataController().SendGetSingleTileDataCommand(field);
    World().EnterWorldWithCheck(2, 610, 588);
    Arrive(SceneType::BigMap);
    World().DataController().SendGetPlayerCurrentPosDataCommond();
    Run(9);
    EXPECT_FALSE(At(field));
    EXPECT_FALSE(At(home));

    // A pushed tile counts for the kingdom that is looked at, here 2.
    Push("push.world.get", Tile(faraway, 9));
    ASSERT_TRUE(At(faraway));
    EXPECT_EQ(At(faraway)->ServerId, 2);
}

TEST_F(WorldTilesTest, DetailsAreAskedFor) {
    Enter();
    auto& details = World().TileDetailInfoController();
    // The amount is added up rather than assigned, so a callback that ran twice would show as
    // 80000.
    int32_t left = 0, failures = 0;
    const auto ask = [&] {
        details.RequestTileDetail<ResourceTileDetailModel>(
            At(field), [&](const Ref<ResourceTileDetailModel>& detail) { left += detail->Tq; }, [&] { ++failures; });
    };
    ask();
    // No callback takes this detail. The test looks for what reading the reply leaves with the
    // PlayerController.
    details.RequestTileDetail<PlayerTileDetailModel>(At({575, 664}), nullptr);
    Run(1);
    EXPECT_EQ(left, 40000);
    EXPECT_EQ(failures, 0);
    const auto carla = World().PlayerController().GetPlayerByName("Carla");
    ASSERT_TRUE(carla);
    EXPECT_EQ(carla->Uid, "200004");
    EXPECT_TRUE(carla->TargetTooStrong);

    // A refused request must end in the failure callback, once.
    Server->Answer("world.get.detail", {.errorCode = "player_not_found"});
    ask();
    Run(1);
    EXPECT_EQ(failures, 1);
}

TEST_F(WorldTilesTest, ATapMarksATileAndOpensIt) {
    Enter();
    const auto tap = [](RapidVector2Int place) {
        TapAt(OnScreen(World().TargetLayer->GetTileCenterInWorld(place, 1, 0)));
    };
    // Taps beside the city's own location, yet the model found below is the city's, since it
    // covers this place too.
    tap(home - RapidVector2Int{1, 0});
    Picture("tile_tapped");
    // The tap is not acted on at once; the city counts as clicked only a moment later.
    EXPECT_FALSE(World().LastClickCityTileModel);
    Run(0.3);
    EXPECT_EQ(World().LastClickCityTileModel, At(home));
    CloseWindows();

    Tell({Tile(field, 50)});
    Frames(2);
    tap(field);
    Run(0.6);
    EXPECT_TRUE(Sees("can't show what stands here"));

    // The requirement is raised in the server's configuration, which the client gets with the
    // login. The 70 must then show up in the message.
    Player()["dataConfig"]["building_base"]["k3"] = "70";
    Relogin();
    Enter();
    World().TileOperationController().ProcessTileClick({560, 655});
    Run(0.6);
    EXPECT_TRUE(Sees("level 70 to gather Iron"));
}

TEST_F(WorldTilesTest, PushesReachThePlayer) {
    // The time arrives in milliseconds and is kept in seconds: 5000 becomes 5.
    Push("push.world.injured", {{"cityDefValue", 77}, {"ft", int64_t{5000}}});
    EXPECT_EQ(World().DataRef().CurrentPlayerWorldInfo()->CityDefValue.Value(), 77);
    EXPECT_EQ(World().DataRef().CurrentPlayerWorldInfo()->CityFireStamp, 5);

    // The shield would last another hour, so only the push below can have ended it.
    Player()["effectState"] = {{"500000", Player().Now() + 3600'000}};
    Relogin();
    EXPECT_TRUE(World().DataRef().IsSelfInProtected());
    Push("push.shield.break", DevValue::Object());
    EXPECT_FALSE(World().DataRef().IsSelfInProtected());

    const DevValue rally = {{"uid", DevServer::OwnUid}, {"n", "Ada"}, {"t", 35}, {"pid", int64_t{77}}};
    Push("battle.team.monster", rally);
    // A rally without pointItem is passed over and the target stays unset; the same message with
    // the item sets it to the pid, 77.
    EXPECT_EQ(World().DataController().RallyTargetLocationId, -1) << "no monster was named";
    Push("battle.team.monster", rally.With({{"pointItem", "901503"}}));
    Run(1);
    EXPECT_EQ(World().DataController().RallyTargetLocationId, 77);
    EXPECT_TRUE(Sees("Ada has begun a rally on a level 3 giant"));

    Push("push.battle.royale.explore.reward", {{"type", 1}, {"ra", Player().Give({{EnumRewardType::R_WOOD, 500}})}});
    Run(0.5);
    EXPECT_TRUE(Sees("found supplies"));
}

TEST_F(WorldTilesTest, Gallery) {
    // Needs neither the map nor a message: the entry opens the alert and fills in both texts
    // itself.
    Gallery({{"two-texts", [] {
                  const auto alert = OpenAlert<TwoTextAlert>();
                  alert->Text1->SetText("All your troops are on their way.");
                  alert->Text2->SetText("Research lets you send more of them at once.");
              }}});
}

}  // namespace

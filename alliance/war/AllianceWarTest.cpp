/*
 * Plays an alliance member's dealings with the game, from the bonuses of his alliance's ground to
 * bosses, offices and weapons, against a dev server whose records the tests can read and change.
 * Each test begins with BeMember, which puts the player into alliance "a1" and logs him in again.
 * From there a test works on both sides: it edits the server's records or sends a push, and drives
 * the client by taps or through its controllers. The checks then look at what the client shows or
 * holds, at what it sent, or at what the server has on record.
 */
#include "alliance/cooperation/AllianceScienceModel.h"
#include "alliance/cooperation/tasks/AllianceTaskInfoViewII.h"
#include "alliance/core/AllianceCommon.h"
#include "alliance/war/AllianceBossDataSpec.h"
#include "alliance/war/territory/TerritoryModels.h"
#include "alliance/war/territory/TerritoryViews.h"
#include "alliance/war/territory/YuanJunDetailView.h"
#include "config/combat/HeroSkillTables.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/alliance/TerritoryHandlers.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "devserver/features/worldmap/KingdomHandlers.h"
#include "effects/BuffComputationSystem.h"
#include "effects/status/views/BuffEntranceView.h"
#include "login/session/SessionSystem.h"
#include "ui/core/UIManager.h"
#include "worldmap/core/MapTest.h"
#include "worldmap/territory/PlaceControllers.h"
#include "worldmap/territory/TerritoryTiles.h"
#include "worldmap/tools/MoveTileRenderProperty.h"

namespace {

using Alliances::Mine, Alliances::System;

class AllianceWarTest : public MapTest {
protected:
    // The first two must be spots where the dev server has buildings of "a1", since tests
    // dereference what DevTerritory::At finds there. The third has to stay free, as a fortress and
    // a boss are placed around it.
    static constexpr RapidVector2Int ownFortress{628, 643}, ownWeapon{630, 640}, openGround{645, 643};
    static constexpr const char *ada = "200002", *carla = "200004";

    // Returns a reference into the server's own data, so a write through it changes the alliance
    // itself.
    DevValue& Alliance() { return *DevAlliances::Find(*Server, "a1"); }
    void BeMember(int32_t rank) {
        // Whoever leads the alliance steps down to rank 4 first, or it would have two leaders once
        // the player joins.
        if (rank == AllianceLeaderRank) Alliance()["members"].Get("rank", rank)["rank"] = 4;
        DevAlliances::Join(Player(), Alliance(), rank);
        Run(1);
        // The membership was written on the server's side; the new login makes the client load it.
        Relogin();
        CloseWindows();
    }
    void SendTroops(const char* uid, RapidVector2Int place, EnumMarchMethodType method) {
        // Fifty soldiers of one kind, sent on the server's side without any tap. The 50 turns up
        // again in the "50/66,000" that a later test expects.
        DevMarches::Send(
            Server->Player(uid),
            {.Point = DevWorld::PointOf(place), .Method = method, .Soldiers = {{107000, 50}}, .IsAtOnce = true});
        Run(2);
    }
    static double Sum(GameEffect effect) {
        return System().TerritoryDataProvider.GetEffectValue(effect, nullptr).DoubleValue;
    }
};

// ---- what the server says ----

TEST_F(AllianceWarTest, TheGroundHelpsAndHarms) {
    BeMember(1);
    // The pushes build on one another, so the order of the cases counts. After the first,
    // gathering is 15 and output 20; the second adds burning of 150 and leaves those two alone;
    // the third brings all three back to 0.
    const struct {
        DevValue push;
        double gathering, output, burning;
    } cases[] = {{{{"territory_positive_effect", 2}}, 15, 20, 0},
                 {{{"territory_negative_effect", 3}}, 15, 20, 150},  // what isn't said of the first stays
                 {{{"territory_positive_effect", 0}}, 0, 0, 0}};
    for (const auto& expected : cases) {
        System().TerritoryDataProvider.UpdateEffect(expected.push.ToObject());
        EXPECT_EQ(Sum(GameEffect::COLLECT_SPEED), expected.gathering);
        EXPECT_EQ(Sum(GameEffect::WOOD_OUTPUT), expected.output);
        EXPECT_EQ(Sum(GameEffect::CITY_DEF_SPD), expected.burning);
    }

    Alliance()["levels"].Merge({{"810100", 2}, {"810200", 1}});
    // Closes the page again before it answers, so that each call opens it afresh and nothing from
    // an earlier look can be found.
    const auto listed = [] {
        BuffEntranceView::Open()->ShowView(BuffEntranceView::INDEX_TABTYPE_ALLIANCE_BUFF);
        Run(2);
        const bool isListed = Sees("Skilled Gathering");
        CloseWindows();
        return isListed;
    };
    EXPECT_FALSE(listed()) << "his city stands elsewhere";
    // Moves the city to 626:641, two tiles from the fortress on both axes. This changes only the
    // server's record, hence the login that follows.
    Player()["world"]["point"] = DevWorld::PointOf(ownFortress - RapidVector2Int{2, 2});
    Relogin();
    EXPECT_TRUE(listed());
    EXPECT_TRUE(System().TerritoryDataProvider.IsActivedNormalEffect());
    for (GameEffect effect :
         {GameEffect::COLLECT_SPEED, GameEffect::WOOD_OUTPUT, GameEffect::ALLIANCE_SCIENCE_RES_OUTPUT}) {
        // The client's own sum is held against the server's. It must be above 0 first, since two
        // sums of 0 would agree and prove nothing.
        const double shown = Systems().BuffComputation()->SumAllGameEffect(effect).GetSumValue_Double();
        EXPECT_GT(shown, 0);
        EXPECT_NEAR(EffectOn(Player(), effect), shown, 0.001) << "what he gets";
    }
    EXPECT_FALSE(System().TerritoryDataProvider.IsActiviedNegativeEffect());
    // Without an alliance the bonus has to go at once, with no push or login to take it away.
    System().AllianceMgr.ClearMyAlliance();
    EXPECT_FALSE(System().TerritoryDataProvider.IsActivedNormalEffect());
}

TEST_F(AllianceWarTest, EveryBuildingHasItsModel) {
    BeMember(1);
    AllianceTerritoryDataProvider& territory = System().TerritoryDataProvider;
    // Stands in for the usual answer and has to be set before the request. The list holds a single
    // AllianceArea with "stat" 0, so the checks below can tell what the client fills in by itself.
    Server->Handle("territory.check", [](DevPlayer&, const SFSObject&) -> DevValue {
        return {{"build_t2_s", 700},
                {"unlock_res", DevValue::List({1, 3}, SFSType::IntArray)},  // two are lacking
                {"build_r2_s", 90},
                {"territory", DevValue::List({DevValue{
                                  {"type", EnumTileType::AllianceArea}, {"count", 1}, {"stat", 0}, {"level", 4}}})}};
    });
    // No callback is needed: the test lets a second pass and then reads the provider.
    territory.RequestTerritoryData(nullptr);
    Run(1);
    EXPECT_FALSE(territory.TerritoryAreaActive);
    EXPECT_EQ(territory.GetMaxTerritoryLevel(), 0);
    // Area 6002 isn't named in the reply, yet it has a model. Its supplies are the 700 of
    // "build_t2_s", and its source is Client.
    EXPECT_EQ(territory.GetTerritoryModelByAreaId(6002)->Supplies, 700);
    EXPECT_EQ(territory.GetTerritoryModelByAreaId(6002)->TerritorySource, EnumTerritorySource::Client);
    EXPECT_EQ(territory.GetTerritoryModelByResType(EnumWorldResourceType::Iron)->Supplies, 90);
    // Iron got its 90 from "build_r2_s"; Food must give null and not an empty model.
    EXPECT_FALSE(territory.GetTerritoryModelByResType(EnumWorldResourceType::Food));
    EXPECT_EQ(territory.RangeOfLevel(3), 0);
}

// ---- by finger ----

TEST_F(AllianceWarTest, PlacesAndUpgradesWhatHisAllianceBuilds) {
    BeMember(5);
    Tap("uiallianceitem");
    ScrollTo("Territory");
    Press("Territory");
    Run(2);
    Press("Fortress");
    Run(1);
    Look("territory-list");
    Press("Fortress 1");
    Run(0.5);
    Look("territory-upgrade");
    // Read before the upgrade, as the check below only asks that the supplies have gone down,
    // whatever the price was.
    const int64_t supplies = Mine().Suppily;
    Press("Upgrade");
    Run(1);
    // Looks at the command itself, so that an upgrade of the wrong building would be noticed even
    // if the page looked right.
    EXPECT_EQ(Sent("territory.upgrade").GetUtfString("uid"), "b1");
    EXPECT_LT(Mine().Suppily, supplies);
    EXPECT_TRUE(Sees("Lv.3"));

    Press("Supply Mines");
    Run(2);
    Look("territory-mines");
    Press("Alliance Quarry");
    CloseWindows();

    // Moves the map to free ground before the list is opened again, because "Place" starts from
    // the map.
    Visit(openGround);
    System().ShowAllianceTerritoryView();
    Run(2);
    Press("Fortress");
    Run(1);
    Press("Fortress 2");
    Press("Place");
    Run(2);
    // The test stops while the fortress is still a preview; nothing is confirmed, so no second
    // fortress gets built.
    ASSERT_TRUE(World().PlaceAllianceAreaController().Preview());
    Look("territory-placing");
}

TEST_F(AllianceWarTest, SendsAMemberHomeAndRepairsTheWalls) {
    // A garrison's members can be sent home only by a rank above Rank_3, so a lower one would find
    // no button to press.
    BeMember(5);
    (*DevTerritory::At(Player(), DevWorld::PointOf(ownFortress)))["curDef"] = 12'000;
    SendTroops(carla, ownFortress, EnumMarchMethodType::MethodBattle);
    Visit(ownFortress);
    TapTile(ownFortress);
    Press("Details");
    Run(2);
    Look("territory-garrison");
    Press("Carla");
    Run(1);
    Look("territory-garrison-open");
    Press("Send home");
    // Long enough for the page to ask for its members again, which it does half a second after a
    // dismissal. Carla must be missing from the server's answer too, not just from the list the
    // page has shortened by itself.
    Run(2);
    EXPECT_FALSE(Sees("Carla"));

    PressBack();
    TapTile(ownFortress);
    Press("Repair");
    Run(2);
    Look("territory-repair");
    Tap("m_defBtn");
    Run(2);
    // The client's gold has to equal the server's after the repair is paid for.
    EXPECT_EQ(Me().Gold.Value(), Player().Gold()) << "he sees what it cost";
    // The text is kept to be compared two seconds later: if it were the same then, the countdown
    // would be standing still.
    const std::string cooldown = TextOf("m_statusTxt");
    EXPECT_TRUE(cooldown.starts_with("Cooldown"));
    Run(2);
    EXPECT_NE(TextOf("m_statusTxt"), cooldown) << "it runs down";
    // Sends the fortress as the server now has it; the open page must drop its cooldown without
    // being opened again.
    Player().Push("push.territory.cancel",
                  DevTerritory::AsSent(*Server, *DevTerritory::At(Player(), DevWorld::PointOf(ownFortress))));
    Run(2);
    EXPECT_FALSE(Sees("Cooldown")) << "there is nothing left to repair";
}

TEST_F(AllianceWarTest, HostsTroopsAndSendsHisOwn) {
    BeMember(1);
    // Carla's troops go to the player's own city here, while the last part of the test looks at
    // the other direction, from him to her.
    SendTroops(carla, home, EnumMarchMethodType::MethodYuanSolider);
    YuanJunDetailView::Open();
    Run(1);
    EXPECT_TRUE(Sees("50/66,000")) << "as many as the Embassy's page says";
    Press("Carla");
    Run(1);
    Look("reinforcements");
    Press("Send home");
    Run(1);
    EXPECT_TRUE(Sees("Nobody has troops"));
    CloseWindows();

    // Her city is taken from the server's record, so the test doesn't depend on where the dev
    // world puts her. None of his troops are there yet, hence the 0 of "0/266,000".
    System().AllianceMgr.RequestReinforceCount(Server->Player(carla)["world"]["point"].Long());
    Run(1);
    EXPECT_TRUE(Sees("0/266,000"));
    Look("reinforce");
    Press("Send troops");
    Run(2);
    Look("reinforce-march");
}

TEST_F(AllianceWarTest, LendsHeroesToWhoAsksForThem) {
    BeMember(1);
    Skip(100);
    System().ShowAllianceHelpView();
    Run(1);
    Press("Heroes");
    Run(1);
    Look("lending");
    Tap("mBtnHelp");
    Run(1);
    Look("lending-heroes");
    // Pressed with no hero chosen, which must give a hint and leave the page open for the second
    // try.
    Tap("helpBtn");
    EXPECT_TRUE(Sees("Choose a hero first."));
    Tap("CardPos1/Card");
    Tap("helpBtn");
    Run(1);
    // One card was tapped, so exactly one hero may be in the command.
    EXPECT_EQ(Sent("rts.war.game.assist.hero").EnsureGetUtfStringArray("uuid").size(), 1u);
    EXPECT_TRUE(Sees("Nobody needs a hero now."));
    // Seconds have gone by since the lending, so the check asks for more than 7,000 and not for
    // the full time. Skipping 7,200 seconds must then use up all that is left.
    EXPECT_GT(System().HelpCtrl.LeftHelpAssistsLimitTime.Value(), 7'000);
    Look("lending-done");
    Skip(7'200);
    EXPECT_EQ(System().HelpCtrl.LeftHelpAssistsLimitTime.Value(), 0);
}

TEST_F(AllianceWarTest, MarksAPlaceAndGathersThere) {
    BeMember(5);
    Visit(openGround);
    System().World.RequestMarkLineOnMap(DevWorld::PointOf(openGround));
    Run(1);
    EXPECT_EQ(Mine().RallyPoint.Value(), DevWorld::PointOf(openGround));
    EXPECT_TRUE(Sees("Your leader has marked a place for all: 645:643"));
    // The mark has to come back from the server after a new login, which shows that it wasn't just
    // kept in the client's memory.
    Relogin();
    EXPECT_EQ(Mine().RallyPoint.Value(), DevWorld::PointOf(openGround));
    const int64_t newHome = DevWorld::PointOf({650, 650});
    // The record alone tells nobody; raising "city.moved" is what lets the leader's point follow.
    Player()["world"]["point"] = newHome;
    Player().Raise("city.moved");
    Run(1);
    EXPECT_EQ(Mine().LeaderPoint.Value(), newHome) << "the line begins there";
    DevPlayer& member = Server->Player("200004");
    EXPECT_GT(DevAlliances::RecordOf(member)["rallyPoint"].Long(), 0);
    // Takes the member to another kingdom for an hour, 3,600,000 ms. His own record must then give
    // 0 for the mark, although the alliance still has it until the removal below.
    DevCrossings::Cross(member, {.Kingdom = 9008, .Until = Player().Now() + 3'600'000});
    EXPECT_EQ(DevAlliances::RecordOf(member)["rallyPoint"].Long(), 0) << "it is on another map";
    System().World.RequestRemoveMarkLineOnMap();
    Run(1);
    EXPECT_EQ(Mine().RallyPoint.Value(), 0);

    System().World.SendAlliancePointFindCommand(AllianceWorldMapCtrl::NearAnybody);
    Arrive(SceneType::BigMap);
    Run(3);
    Look("alliance-gathering");
}

TEST_F(AllianceWarTest, SummonsABossWhenThereIsNone) {
    BeMember(5);
    System().ShowALlianceBossView();
    Run(2);
    EXPECT_TRUE(Sees("Iron Knight"));
    Look("alliance-boss");
    // A Pack boss is already placed, so it gets the red mark and the Knight doesn't. The test must
    // get rid of it before it can summon another.
    EXPECT_EQ(System().BossCtrl.GetPlacedBoss()->FormationType, EnumAllianceBossType::Pack);
    EXPECT_TRUE(System().BossCtrl.ShowAllianceNodeItemRedTip(EnumAllianceBossType::Pack));
    EXPECT_FALSE(System().BossCtrl.ShowAllianceNodeItemRedTip(EnumAllianceBossType::Knight));
    CloseWindows();

    // Moves the end of each big boss's stay back by 86,400,000 ms, which is 24 hours, so that its
    // time is over.
    for (DevValue& tile : Player().Kingdom()["tiles"])
        if (tile["t"] == DevValue(EnumTileType::AllianceBigBoss)) tile["until"] -= 86'400'000;  // it leaves after a day
    Visit(openGround);
    for (const Ref<AllianceBossInfo>& boss : System().BossCtrl.BossList) {
        AllianceTaskInfoViewII::Open(boss);
        Run(1);
        // Stops the test if the list has another size; an empty one would let the loop below pass
        // without checking anything.
        ASSERT_EQ(System().BossCtrl.RewardCfgs.size(), 3u);
        for (const auto& difficulty : System().BossCtrl.RewardCfgs)
            EXPECT_EQ(AllianceBossDataSpec::formationId_to_formationType(
                          AllianceBossDataSpec::partId_to_formationId(difficulty->AllianceBigBossId)),
                      static_cast<int32_t>(boss->FormationType));
        CloseWindows();
    }
    System().ShowALlianceBossView();
    Run(2);
    EXPECT_TRUE(Sees("(0/1)")) << "the day's task";
    Press("Iron Knight");
    Run(1);
    Look("alliance-boss-summon");
    Tap("m_goBtn");
    Run(2);
    const Ref<MoveTileRenderProperty> ghost = World().PlaceAllianceBossController().Preview();
    ASSERT_TRUE(ghost);
    Look("alliance-boss-placing");
    // A monster is put one tile from the preview's centre on both axes. With the preview at
    // 645:643 that would be 646:644, inside the ground that the boss is going to take.
    const int64_t beside = DevWorld::PointOf(ghost->CurrentLogicLocation + RapidVector2Int{1, 1});
    DevWorld(Player()).Put({{"t", EnumTileType::FieldMonster}, {"i", beside}}, false);
    Tap("BtnMove");
    Run(4);
    EXPECT_EQ(DevWorld(Player()).TileAt(beside)["t"], DevValue(EnumTileType::Empty)) << "it has made way";
    EXPECT_FALSE(Tiles().GetModelsByType(EnumTileType::AllianceBigBoss).empty());
    // After the login the client knows just what the server tells it, so a Knight found now was
    // really summoned there.
    Relogin();
    Run(1);
    const Ref<AllianceBossInfo> placed = System().BossCtrl.GetPlacedBoss();
    EXPECT_TRUE(placed && placed->FormationType == EnumAllianceBossType::Knight);
}

TEST_F(AllianceWarTest, NamesAKingWhoFillsHisOffices) {
    BeMember(5);
    // Ada is made king first and the choice is then given to the alliance; the login lets the
    // client learn of both before the player names himself.
    DevKingdom::Crown(Server->Player(ada));
    DevKingdom::LetAllianceChoose(Server->Player(ada));
    Relogin();
    CloseWindows();
    System().AllianceMgr.SendKingdomKingChooseCommand(Player().GameUid);
    Run(1);
    EXPECT_EQ(User().Officer, "216000");
    EXPECT_EQ(Me().RelinquishEndTime, 0);
    EXPECT_EQ(Player().Kingdom()["forts"].Get("t", EnumTileType::Throne)["holder"].Text(), Player().GameUid);

    const auto open = [] { System().ShowKingAppointView(*OfficeConfig::GetDataById(216002)); };
    // Must be set before the page opens, as that is when the list is asked for. The test counts on
    // the refusal being used up by the first open(), since the second has to find Ada.
    Server->Answer("al.rank", {.errorCode = "alliance_error_gone"});
    open();
    Run(2);
    Press("OK");
    EXPECT_TRUE(Sees("Nothing was found."));
    CloseWindows();

    open();
    Run(2);
    Look("king-appoints");
    Press("Ada");
    Press("OK");
    Run(1);
    // Checked in Ada's own record, because the office belongs to her and not to the player who
    // gives it.
    EXPECT_EQ(Server->Player(ada)["user"]["officer"].Text(), "216002");
}

TEST_F(AllianceWarTest, Gallery) {
    BeMember(5);
    const Ref<AllianceScienceModel> weapon = System().ScienceDataProvider.GetAllianceScienceModelByID(774300);
    // The tile is made by hand rather than taken from the map. Its place and end time must match
    // the server's building, so the same time, an hour from now in seconds, is written to both.
    const auto tile = Make<AllianceWeaponTileModel>(World());
    tile->ItemId = weapon->ItemId;
    tile->LocationId = DevWorld::PointOf(ownWeapon);
    tile->EndTime = TimeHelper::GetWorldTimestampInSec() + 3'600;
    (*DevTerritory::At(Player(), tile->LocationId))["endTime"] = tile->EndTime;
    // Each entry gives a name, a way to open the page and a text that has to be seen on it.
    Gallery({
        {"weapon-list", [] { System().ShowAllianceWeaponPlaceView(); }, "Space Warp"},
        {"weapon-info", [&] { AllianceWeaponInfoView::OpenKind(weapon); }, "9x9"},
        {"weapon-charge", [&] { AllianceWeaponChargeView::Open(tile); }, "3,000"},
    });
    const int64_t supplies = Alliance()["supplies"].Long();
    AllianceWeaponChargeView::Open(tile);
    Tap("confirmBtn");
    Run(1);
    EXPECT_TRUE(Sees("Your charge has arrived"));
    // The charge must cost the same 3,000 that the page shows in the gallery above.
    EXPECT_EQ(Alliance()["supplies"].Long(), supplies - 3'000);

    Tap("uimainallianceweaponiconitem/Icon");
    Run(1);
    Press("Space Warp");
    Arrive(SceneType::BigMap);
    Run(2);
    EXPECT_TRUE(World().PlaceAllianceWeaponController().Preview());
    System().ShowAllianceWeaponPlaceView();
    Run(1);
    Press("Space Warp");  // while one is being placed, he can choose another
    Look("weapon-placing");
}

}  // namespace

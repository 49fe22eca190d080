/*
 * Plays the game against a dev server in the same process, to check alliance fortresses, mines,
 * super weapons and bosses. A test changes the server's records, sends commands or tells the game
 * of made-up tiles, lets time pass with Run or Skip, and then compares the game's models and
 * windows with the server's records. BeMember logs in anew and closes windows, so tests call it
 * before they visit a place. A record that is changed by hand is often followed by
 * DevTerritory::Refresh, which brings the change to the game.
 */
#include "alliance/cooperation/AllianceScienceModel.h"
#include "alliance/core/AllianceCommon.h"
#include "config/general/PresentationTables.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/alliance/TerritoryHandlers.h"
#include "devserver/features/city/StatusHandlers.h"
#include "devserver/features/city/TroopHandlers.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "devserver/features/worldmap/DevMarches.h"
#include "net/Command.h"
#include "worldmap/core/MapTest.h"
#include "worldmap/core/WorldMapDataController.h"
#include "worldmap/marches/control/WorldMapMarchController.h"
#include "worldmap/marches/control/WorldMapMassMarchController.h"
#include "worldmap/territory/AllianceBossTile.h"
#include "worldmap/territory/PlaceControllers.h"
#include "worldmap/territory/TerritoryDetailAdapters.h"
#include "worldmap/territory/TerritoryTileSpecs.h"
#include "worldmap/territory/TerritoryTiles.h"
#include "worldmap/territory/influence/AllianceWeaponEffectCheckHolder.h"
#include "worldmap/territory/influence/WorldMapAllianceAreaInfluenceController.h"
#include "worldmap/territory/influence/WorldMapAllianceWeaponInfluenceController.h"
#include "worldmap/tools/MoveTileHud.h"
#include "worldmap/tools/MoveTileRenderProperty.h"

namespace {

using enum EnumAreaState;
using Side = RangeRenderDiretion;

// Places and helpers that the tests share. AreaAt reads a building as the game knows it, Building
// as the server keeps it; the two may differ until the game has been told.
class TerritoryTest : public MapTest {
protected:
    static constexpr RapidVector2Int ownFortress{628, 643}, otherFortress{634, 643}, mine{627, 646}, weapon{630, 640},
        otherWeapon{636, 645}, boss{622, 642}, openGround{645, 643};

    // Rank 4 is one below the leader's 5, so a test that withdraws a building has to ask for 5.
    // The login comes after joining, so that the game starts with the alliance's data.
    void BeMember(int32_t rank = 4) {
        JoinAlliance("a1", rank);
        Run(1);
        Relogin();
        CloseWindows();
    }
    // There must be a loaded building at the place, since the result is used without a check.
    // Visit it first.
    static AreaTileModelComponent& AreaAt(RapidVector2Int place) {
        return At<AllianceBuildingTileModel>(place)->Area();
    }
    // Returns the record itself and not a copy, so writing to it changes the server's world. The
    // place must have a building.
    DevValue& Building(RapidVector2Int place) { return *DevTerritory::At(Player(), DevWorld::PointOf(place)); }
    // Drags from the middle of the screen by the distance to the target tile's centre. The preview
    // must therefore stand in the middle, as it does right after a Visit and ShowPlaceHolder.
    static void DragGhost(RapidVector2Int to) {
        const Vector2 from = Part(0.5f, 0.5f);
        Drag(from, OnScreen(World().TargetLayer->GetTileCenterInWorld(to, 1, 0)) - from);
    }
    // The range is the length of a side in tiles, and founded decides who gets ground that two
    // fortresses claim: the lower value wins.
    static DevValue AreaTile(RapidVector2Int place, const char* alliance, int32_t range, int32_t founded) {
        return Tile(place, 14, {{"taid", alliance}, {"tuid", "u"}, {"tlv", 1}, {"trange", range}, {"3dst", founded}});
    }
    // Null when the tile is nobody's ground, so the tests also use it as a yes or no.
    static Ptr<AreaInfluence> HolderOf(RapidVector2Int tile) {
        return World().AllianceAreaInfluence().GetInfluenceAllianceArea(tile);
    }
};

// ---- numbers ----

TEST_F(TerritoryTest, DefenceFollowsTheClockWithinItsBounds) {
    // With the 100 ms below, each start lies 600 ms further back than its case says. 60,600 ms at
    // 0.001 a millisecond is still 60 whole points, and it stays 60 if the game's clock is up to
    // 600 ms behind or nearly 400 ms ahead.
    const int64_t now = Server->Now() - 500;  // the clocks differ by a moment
    const struct {
        EnumAreaState state;
        int64_t since;
        int32_t defence, quantity;
    } cases[] = {{Astate_BeforeBuild, 60'000, 100, 5'000}, {Astate_Building, 60'000, 160, 5'000},
                 {Astate_FixIng, 9'000'000, 1'000, 5'000}, {Astate_Destroy, 60'000, 40, 4'940},
                 {Astate_Destroy, 900'000, 0, 4'100},      {Astate_Building, -5'000, 100, 5'000}};
    // Building adds 60 to 100 and gives 160; repair stops at the maximum of 1,000. A siege takes
    // 60 from both numbers, giving 40 and 4,940, and after 900 seconds the defence stops at 0
    // while the quantity is down to 4,100. Before building starts, or when the start is still to
    // come, nothing moves.
    for (const auto& expected : cases) {
        AreaTileModelComponent area;
        area.Parse(DevValue{{"curDef", 100},
                            {"maxDef", 1'000},
                            {"tq", 5'000},
                            {"buildingSpd", "0.001"},                   // live servers may send a text
                            {"startTime", now - expected.since - 100},  // the clocks differ by less
                            {"updateTime", now - 1'000}}
                       .ToObject());
        // The data above has no state, so it is set by hand, after Parse.
        area.AreaState = expected.state;
        EXPECT_EQ(area.LiveDefence(), expected.defence) << expected.since;
        EXPECT_EQ(area.LiveQuantity(), expected.quantity) << expected.since;
        // The end lies a second in the past, and the time left stops at 0 instead of going below.
        EXPECT_EQ(area.SecondsLeft(), 0);
    }
    AreaTileModelComponent area;
    // Marches and territory updates name the same fields differently, yet both must fill the same
    // component. State 0 is read as Astate_Building and 6 as Astate_Destroy, and the time is kept
    // in the unit in which it came.
    area.ParseFromMarch(
        DevValue{{"territoryStartTime", int64_t{0}}, {"territoryUpdateTime", int64_t{0}}, {"territoryStat", 0}}
            .ToObject());
    EXPECT_EQ(area.AreaState, Astate_Building);
    area.ParseFromTerritoryUpdate(
        DevValue{{"startTime", int64_t{0}}, {"updateTime", int64_t{9'000}}, {"stat", 6}}.ToObject());
    EXPECT_EQ(area.AreaState, Astate_Destroy);
    EXPECT_EQ(area.UpdateTime, 9'000);
}

// ---- whose ground it is ----

TEST_F(TerritoryTest, TheOlderFortressHasTheTilesThatTwoClaim) {
    BeMember();
    Visit(openGround);
    // A range of 5 reaches two tiles to each side: the first fortress claims x from 643 to 647,
    // the second from 647 to 651. Both claim the column 647, and the second has it because 100 is
    // older than 200.
    Tell({AreaTile({645, 643}, "a2", 5, 200), AreaTile({649, 643}, "a1", 5, 100), AreaTile({640, 650}, "a1", 4, 100)});
    Run(1);
    EXPECT_EQ(HolderOf({647, 643})->PointId, DevWorld::PointOf({649, 643}));
    EXPECT_TRUE(World().AllianceAreaInfluence().IsInPlayerSelfAllianceTerritory(DevWorld::PointOf({647, 641})));
    EXPECT_FALSE(HolderOf({642, 643}));
    // An even range has no middle tile and reaches one further towards the lower numbers: 4 around
    // (640, 650) covers x from 638 to 641 and y from 648 to 651.
    EXPECT_TRUE(HolderOf({638, 648}) && HolderOf({641, 651}));
    EXPECT_FALSE(HolderOf({637, 650}) || HolderOf({642, 650}));

    const auto border = [](RapidVector2Int tile) { return World().AllianceAreaInfluence().BorderOf(tile).Directions; };
    // A side gets a border where the next tile has another holder. Between 646 and 647 both tiles
    // draw one, each on its own side; (643, 641) is a corner, and (649, 643) lies inside and has
    // none.
    EXPECT_EQ(border({647, 643}), Side::Left);
    EXPECT_EQ(border({646, 643}), Side::Right);
    EXPECT_EQ(border({643, 641}), Side::Left | Side::Top);
    EXPECT_EQ(border({649, 643}), 0);
    const size_t before = World().AllianceAreaInfluence().Borders().Count();

    // Its neighbour takes the ground over, and the border between them goes.
    World().AllianceAreaInfluence().OnTileModelDelete(Tiles().GetModelByLogicPosition({649, 643}));
    Run(1);
    // The younger claim wasn't lost while the older one covered it: it comes into force once that
    // is gone.
    EXPECT_EQ(HolderOf({647, 643})->PointId, DevWorld::PointOf({645, 643}));
    EXPECT_EQ(border({646, 643}), 0);
    EXPECT_LT(World().AllianceAreaInfluence().Borders().Count(), before);
    EXPECT_EQ(World().AllianceAreaInfluence().Borders().WaitingCount(), 0u);
}

TEST_F(TerritoryTest, ABorderIsDrawnOnAllTilesThatAreLoaded) {
    Visit(openGround);
    // Other borders may be there already, so only the growth is checked.
    const size_t before = World().AllianceAreaInfluence().Borders().Count();
    const RapidVector2Int besideTheScreen = openGround + RapidVector2Int{16, 7};
    Tell({AreaTile(besideTheScreen, "a1", 3, 100)});
    Run(1);
    EXPECT_GT(World().AllianceAreaInfluence().Borders().Count(), before)
        << "he may move there without loading them anew";
}

// Checks three things about weapons whose reaches overlap: effects of one's own alliance add up, a
// disturbance counts whoever owns the weapon, and a city looks different depending on whose
// weapons reach it.
TEST_F(TerritoryTest, WeaponsActOnTheTilesAroundThem) {
    BeMember();
    Visit(openGround);
    const auto weaponAt = [](RapidVector2Int place, const char* alliance, const char* effects) {
        return Tile(place, 42,
                    {{"taid", alliance},
                     {"tuid", Format("{0}:{1}", place.x, place.y)},
                     {"tsid", 774300},
                     {"tlv", 1},
                     {"trd", 2},
                     {"tet", 2'000'000'000},
                     {"tef", effects}});
    };
    // A reach of 2 goes two tiles to each side. The last weapon thus covers x from 645 to 649: it
    // still reaches (645, 643), but not (644, 643). The entry without a number is there to show
    // that a broken part doesn't spoil the others.
    Tell({weaponAt({645, 643}, "a1", "1826;10|bad|1852;5"), weaponAt({646, 643}, "a1", "1826;15"),
          weaponAt({647, 643}, "a2", "1920;1|1826;40"), Tile({644, 644}, 1, {{"o", "Eve"}, {"ai", "a2"}, {"l", 5}}),
          Tile({646, 645}, 1, {{"o", "Ada"}, {"ai", "a1"}, {"l", 5}})});
    Run(0.5);
    const auto& weapons = World().AllianceWeaponInfluence();
    const int64_t shared = DevWorld::PointOf({645, 643});
    // 10 and 15 from the two weapons of a1 make 25. The 40 of a2 reaches this tile as well but
    // doesn't count for the player.
    EXPECT_EQ(weapons.GetTileEffectValueToPlayerSelf(GameEffect::ADD_MARCH_SPEED, shared), 25);
    EXPECT_TRUE(weapons.IsTileInSpaceDisturbance(shared));
    EXPECT_FALSE(weapons.IsTileInSpaceDisturbance(DevWorld::PointOf({644, 643})));

    // Gives the look of a city after both effects have been checked. DoCheck has to come after
    // AddCheckEffect, and EffectType is read last.
    const auto looks = [](RapidVector2Int place) {
        AllianceWeaponEffectCheckHolder holder(At<HaveOwnerTileModel>(place));
        for (const GameEffect effect : {GameEffect::SUPER_WEAPON_ATK_BUFF, GameEffect::ADD_MARCH_SPEED})
            holder.AddCheckEffect(effect);
        holder.DoCheck();
        return holder.EffectType;
    };
    // This city belongs to a2 and is reached only by the two weapons of a1, as the one of its own
    // alliance is three tiles away. The next city belongs to a1 itself.
    EXPECT_EQ(looks({644, 644}), static_cast<int32_t>(EnumAllianceWeaponEffectType::Negative));
    EXPECT_EQ(looks({646, 645}), static_cast<int32_t>(EnumAllianceWeaponEffectType::Positive));

    Tiles().RemoveTile(shared);  // the others count on
    // The 10 of the removed weapon is gone and the 15 of its neighbour stays, so removal must take
    // off one weapon's share and not clear the tile.
    EXPECT_EQ(weapons.GetTileEffectValueToPlayerSelf(GameEffect::ADD_MARCH_SPEED, shared), 15);
}

// ---- by finger ----

TEST_F(TerritoryTest, GuardsHisFortressAndGathersInItsMine) {
    BeMember();
    Visit(ownFortress);
    Look("territory-map");
    TapTile(ownFortress);
    EXPECT_TRUE(Sees("No members on guard") || Sees("Defence"));
    Look("territory-fortress");
    CloseWindows();

    // Below the full 20,000, so that arriving troops have something to repair; otherwise the state
    // wouldn't become Astate_FixIng.
    Building(ownFortress)["curDef"] = 12'000;
    SendTroopsTo(ownFortress);
    EXPECT_EQ(AreaAt(ownFortress).AreaState, Astate_FixIng);
    const int32_t before = AreaAt(ownFortress).LiveDefence();
    // The defence must grow with the clock alone, as LiveDefence works it out from the start time
    // and the speed.
    Skip(60);
    Run(1);
    EXPECT_GT(AreaAt(ownFortress).LiveDefence(), before);
    TapTile(ownFortress);
    EXPECT_TRUE(Sees("Recall"));
    Look("territory-guarded");
    CloseWindows();

    TapTile(mine);
    Look("territory-mine");
    Press("Gather");
    Run(1);
    CloseWindows();
    SendTroopsTo(mine);
    // A mine uses the siege's state for being gathered in.
    EXPECT_EQ(AreaAt(mine).AreaState, Astate_Destroy);
    // A reference into the server's records: the speed read from it after the boost is the new
    // one.
    const DevValue& march = *DevWorld(Player()).Marches().Find("dp", DevWorld::PointOf(mine));
    EXPECT_GE(march["spd"].Double(), march["spdBasic"].Double() * 1.15) << "its level helps him";
    const double speed = march["spd"].Double();
    BeginStatus(Player(), *StatusConfig::GetDataById(500103));
    EXPECT_GT(march["spd"].Double(), speed) << "a boost also counts for who gathers already";
    // After a new login the tile must tell the same as the pushes did before.
    Relogin();
    Visit(mine);
    EXPECT_EQ(AreaAt(mine).AreaState, Astate_Destroy);
    EXPECT_EQ(At<AllianceAreaMineTileModel>(mine)->TileOwnerType, EnumTileOwnerType::PlayerSelf);
    Look("territory-gathered");
    EXPECT_EQ(AreaAt(ownFortress).AreaState, Astate_FixIng);
    // Taken before the recall, since what was gathered is credited when the troops leave the mine.
    const int64_t gathered = Player().Kept["quests"]["deeds"]["gathered"].Long();
    DevMarches::Recall(Player(), *DevWorld(Player()).Marches().Find("dp", DevWorld::PointOf(mine)));
    EXPECT_GT(Player().Kept["quests"]["deeds"]["gathered"].Long(), gathered) << "tasks count it like a field";
    // The newest mail is the last of the list, here the report on the gathering that was just
    // ended.
    const DevValue& report = (*std::prev(Player().Kept["mails"].end()))["full"];
    EXPECT_EQ(report["level"].Int(), -1) << "the mark of a super mine";
}

TEST_F(TerritoryTest, AlliesFinishTheWorkWhileHeIsOnABattlefield) {
    constexpr int32_t whole = 20'000;
    BeMember();
    Building(ownFortress)["curDef"] = whole / 2;
    DevPlayer& ally = Server->Player("200002");
    ASSERT_TRUE(DevMarches::SendNeighbour(ally, {.Point = DevWorld::PointOf(ownFortress), .IsAtOnce = true}));
    SendTroopsTo(ownFortress);
    DevValue& march = *DevWorld(Player()).Marches().Find("ouid", Player().GameUid);
    // His own troops go home at once, so that from here on only the ally's keep the repair going.
    DevMarches::Recall(Player(), march);
    DevMarches::DueAt(Player(), march, Player().Now());
    Run(1);
    ASSERT_EQ(Building(ownFortress)["stat"], Astate_FixIng);
    // The stay lasts 360,000 seconds and only 36,000 are skipped, so he is still away when the
    // defence is read.
    DevCrossings::Cross(Player(), {.Kingdom = 9008, .Until = Server->Now() + 360'000'000});
    Skip(36'000);
    // Looked up through the ally, who is still in the kingdom where the fortress stands.
    EXPECT_EQ((*DevTerritory::At(ally, DevWorld::PointOf(ownFortress)))["curDef"].Int(), whole);
}

TEST_F(TerritoryTest, ARecalledRallyLeavesNobodyInTheFortress) {
    BeMember();
    const int64_t home = Player()["world"]["point"].Long();
    DevValue& rally = DevMarches::Send(Player(), {.Point = DevWorld::PointOf(otherFortress),
                                                  .Method = EnumMarchMethodType::MethodRally,
                                                  .Soldiers = {{107000, 500}}});
    // The time between creating the rally and setting out, in milliseconds: five minutes.
    EXPECT_EQ(rally["st"].Long() - rally["tct"].Long(), 5 * 60'000) << "as he has chosen";
    // Allies join by marching to his city with the rally's id as their team, not to the fortress
    // itself.
    for (DevPlayer* ally : DevAlliances::Players(*Server, DevAlliances::Own(Player())))
        if (ally != &Player())
            DevMarches::SendNeighbour(*ally, {.Point = home,
                                              .Method = EnumMarchMethodType::MethodUnion,
                                              .Team = rally["uuid"].Text(),
                                              .IsAtOnce = true});
    World().DataController().RequestAllianceWars();
    Run(2);
    const Ptr<MassMarchTeamModel> war = World().MassMarchController().GetTeam(rally["uuid"].Text());
    EXPECT_TRUE(war && !war->TerritoryModel.TerritoryName.empty()) << "the war's row names the fortress";
    EXPECT_EQ(DevAlliances::RecordOf(Player())["militaryNum"].Int(), 1) << "the next login counts it, too";
    // Keeps the fortress's own guards away for a day, so that the rally takes it without a fight
    // against them.
    Building(otherFortress)["guardsBack"] = Server->Now() + 86'400'000;
    DevMarches::SetOut(Player(), rally);
    // The march time is in milliseconds and Skip takes seconds; the division rounds down, so one
    // more second makes sure that they have arrived.
    Skip(rally["mt"].Int() / 1000 + 1);
    Run(1);
    // He sent 500 himself, so anything above that came with his allies.
    EXPECT_GT(Building(otherFortress)["alreadySoldier"].Int(), 500) << "allies are with him";
    EXPECT_EQ(Building(otherFortress)["stat"], Astate_Destroy);
    EXPECT_EQ(Alliances::Mine().MilitaryNum.Value(), 0) << "the attack is over";
    DevMarches::Recall(Player(), rally);
    // Recalling the leader's march must empty the fortress of the allies' troops too, and with
    // nobody left the siege ends.
    EXPECT_EQ(Building(otherFortress)["alreadySoldier"].Int(), 0);
    EXPECT_NE(Building(otherFortress)["stat"], Astate_Destroy);
}

TEST_F(TerritoryTest, AFortressIsTornDownOnlyAfterItsGuardsAreBeaten) {
    BeMember();
    AddTroops(Player(), 107000, 20'000);
    // Asks for the building as the server would send it, because the number of guards there
    // follows from guardsBack and the clock.
    const auto guards = [this] {
        return DevTerritory::AsSent(*Server, Building(otherFortress))["alreadyNpcSoldier"].Int();
    };
    int64_t lost = 0;
    // Adds up what everyone but the player loses. The guards must not be booked as some player's
    // soldiers.
    Server->On("troops.lost", [&](DevPlayer& lord, const DevValue& data) {
        if (&lord != &Player()) lost += data["num"].Long();
    });
    // The weak attack comes first: 50 soldiers lose and leave all 2,000 guards standing, so the
    // second attack meets them in full. 15,000 win, and only then does the siege begin.
    for (const auto& [soldiers, hasWon] : {std::pair{50, false}, {15'000, true}}) {
        DevMarches::Send(
            Player(), {.Point = DevWorld::PointOf(otherFortress), .Soldiers = {{107000, soldiers}}, .IsAtOnce = true});
        Run(2);
        EXPECT_EQ(Building(otherFortress)["stat"] == Astate_Destroy, hasWon) << soldiers;
        EXPECT_EQ(guards(), hasWon ? 0 : 2'000);
    }
    EXPECT_EQ(lost, 0) << "the guards are nobody's troops";
    // Once this moment has come the guards are back in full number, without any other change to
    // the record.
    Building(otherFortress)["guardsBack"] = Server->Now();
    EXPECT_EQ(guards(), 2'000);
}

TEST_F(TerritoryTest, WhoJoinsTheAllianceNoLongerTearsItsFortressDown) {
    AddTroops(Player(), 107000, 20'000);
    // Sent before he joins a1, so to this fortress he is an attacker.
    DevMarches::Send(Player(),
                     {.Point = DevWorld::PointOf(ownFortress), .Soldiers = {{107000, 15'000}}, .IsAtOnce = true});
    Run(2);
    EXPECT_EQ(Building(ownFortress)["stat"], Astate_Destroy);
    BeMember();
    // His march stays where it is when he joins, and the building must be judged anew: the same
    // troops now count as a garrison.
    EXPECT_NE(Building(ownFortress)["stat"], Astate_Destroy);
    EXPECT_GT(Building(ownFortress)["alreadySoldier"].Int(), 0) << "his troops guard it";
}

TEST_F(TerritoryTest, AFortressSaysWhoseTroopsHoldIt) {
    BeMember();
    // Without the guards the ally's troops can take the fortress at once.
    Building(otherFortress)["guardsBack"] = Server->Now() + 86'400'000;
    ASSERT_TRUE(DevMarches::SendNeighbour(Server->Player("200002"),
                                          {.Point = DevWorld::PointOf(otherFortress), .IsAtOnce = true}));
    Run(2);
    Visit(otherFortress);
    TapTile(otherFortress);
    Run(1);
    // The building still belongs to another alliance; OwnerAllianceId tells whose troops are in
    // it, and by that the game knows that an ally is there.
    EXPECT_EQ(At<AllianceAreaTileModel>(otherFortress)->OwnerAllianceId, "a1") << "he doesn't attack an ally";
}

TEST_F(TerritoryTest, WhoeverIsSlowerThanAnAllyPaysNothing) {
    constexpr RapidVector2Int atTheBorder{638, 643}, onOwnGround{630, 644};
    BeMember();
    const struct {
        // The commands are sent directly, past the checks of the windows, as happens when an ally
        // was quicker and the game doesn't know it yet.
        const char* command;
        RapidVector2Int place;
        const char* refusal;
    } cases[] = {{"recharge.super.weapon", weapon, "That isn't possible right now."},
                 {"territory.def.repair", ownFortress, "The wall was repaired a short time ago."},
                 {"territory.create", atTheBorder, "Nobody can camp on this ground."},
                 {"territory.resource.create", onOwnGround, "Your troops can't do that there."}};
    // Read once before all four, so a cost that any of them wrongly takes shows up at the end.
    const int64_t supplies = DevAlliances::Own(Player())["supplies"].Long(), gold = Player().Gold();
    for (const auto& late : cases) {
        // All four get the same fields, though not each of them needs a resource type.
        Command(late.command).PutLong("point", DevWorld::PointOf(late.place)).PutInt("resType", 2).Send();
        Run(1);
        EXPECT_TRUE(Sees(late.refusal)) << late.command;
        CloseWindows();
    }
    EXPECT_EQ(DevAlliances::Own(Player())["supplies"].Long(), supplies);
    EXPECT_EQ(Player().Gold(), gold);
}

TEST_F(TerritoryTest, OfTwoTroopsInAFortressThatOfTheRowComesHome) {
    BeMember();
    Visit(ownFortress);
    SendTroopsTo(ownFortress);
    SendTroopsTo(ownFortress);
    const RefList<MarchQueueEntry> there = World().MarchController().MyRunningMarches.Items().Values();
    ASSERT_EQ(there.size(), 2u);
    // Both troops stand on the same tile, so the place alone can't tell which is meant. The button
    // gets the entry of the second row, and only that one may go home.
    TileSpecManager::GetSpecByTileType(there[1]->DstTileType)->ProcessMarchButtonClick(there[1]);
    Press("OK");
    WaitUntil([&] { return there[1]->MarchState == EnumMarchState::StateReturn; });
    EXPECT_EQ(there[0]->MarchState, EnumMarchState::StateOccupy);
}

TEST_F(TerritoryTest, OnlyTheFortressOfOthersCostsHisShield) {
    BeMember();
    // His own fortress has to come first: the attack on the other takes the shield away, and after
    // it nothing could be learned about the first.
    for (const auto& [place, isKept] : {std::pair{ownFortress, true}, {otherFortress, false}}) {
        SendTroopsTo(place);
        EXPECT_EQ(DevMarches::HasShield(Player()), isKept);
    }
}

TEST_F(TerritoryTest, PlacesAFortressOnFreeGround) {
    constexpr RapidVector2Int atTheBorder{638, 643}, place{640, 642};
    BeMember();
    Visit(atTheBorder);
    World().PlaceAllianceAreaController().ShowPlaceHolder("", 1, 5);
    Run(1);
    // Four tiles from the other fortress is refused, while (640, 642) is accepted. The preview has
    // to change its answer while it is dragged, without being opened anew.
    EXPECT_FALSE(World().PlaceAllianceAreaController().Preview()->CanPutDown());
    Look("territory-place-refused");
    DragGhost(place);
    EXPECT_TRUE(World().PlaceAllianceAreaController().Preview()->CanPutDown());
    Look("territory-place");
    Tap("BtnMove");
    Run(4);
    EXPECT_EQ(Sent("territory.create").GetLong("point"), DevWorld::PointOf(place));
    ASSERT_TRUE(At<AllianceAreaTileModel>(place));
    // The ground already counts as the alliance's although building hasn't begun. (642, 644) is
    // two tiles away in both directions, the corner of a range of 5.
    EXPECT_EQ(AreaAt(place).AreaState, Astate_BeforeBuild);
    EXPECT_TRUE(World().AllianceAreaInfluence().IsInPlayerSelfAllianceTerritory(DevWorld::PointOf({642, 644})));
    Look("territory-placed");
    // After a new login the fortress must come from the server, not from what the game remembered.
    Relogin();
    Visit(place);
    EXPECT_TRUE(At<AllianceAreaTileModel>(place));
}

TEST_F(TerritoryTest, PlacesAWeaponWhoseReachFollowsIt) {
    constexpr RapidVector2Int place{631, 638};
    BeMember();
    Visit(weapon);
    auto& placer = World().PlaceAllianceWeaponController();
    // This kind needs ground of his own alliance, and the place it is dragged to is outside it.
    placer.ShowPlaceHolder({774100, WeaponEffectType::OwnTerritoryArea, 5, 3'000, 100});
    Run(1);
    DragGhost(place);
    EXPECT_FALSE(placer.Preview()->CanPutDown());
    EXPECT_TRUE(Sees("This weapon can only stand on your alliance's ground."));
    Look("territory-weapon-place");
    // Opening another kind keeps the place but must drop the first kind's rule, so the same tile
    // becomes allowed.
    placer.ShowPlaceHolder({774300, WeaponEffectType::AnyArea, 3, 200, 4312});  // another kind, at the same place
    EXPECT_TRUE(placer.Preview()->CanPutDown());
    EXPECT_TRUE(Sees("200") && Sees("4312")) << "it costs supplies and parts";
    Tap("BtnMove");
    Run(3);
    EXPECT_EQ(Sent("territory.super.weapon.create").GetInt("item_id"), 774300);
    EXPECT_TRUE(At<AllianceWeaponTileModel>(place));
    // Looks the model up anew at each call, so it gives the number as it is then.
    const auto standing = [] {
        return Alliances::System().ScienceDataProvider.GetAllianceScienceModelByID(774300)->SwNowNum;
    };
    EXPECT_EQ(standing(), 1) << "the list of weapons counts it";

    // The end is kept in seconds while the server's clock gives milliseconds. Set to the present
    // moment, it makes Refresh take the weapon away.
    Building(place)["endTime"] = Player().Now() / 1000;
    DevTerritory::Refresh(Player(), Building(place));
    Run(1);
    EXPECT_FALSE(DevTerritory::At(Player(), DevWorld::PointOf(place))) << "its time is over";
    EXPECT_EQ(standing(), 0);
}

TEST_F(TerritoryTest, FightsABossUntilItsBlockIsGone) {
    BeMember();
    Visit(boss);
    const Ref<AllianceBossTileModel> leader = At<AllianceBossTileModel>(boss);
    ASSERT_TRUE(leader && leader->IsPackMain());
    // One for each of the four guards that still stand; the number falls as they are beaten.
    EXPECT_EQ(leader->Buffs.at(0).BuffCount, 4);
    // The block is larger than one tile, and a tap on any part of it, not just on the boss's own
    // tile, has to open its window.
    TapTile(boss - RapidVector2Int{1, 1});
    Look("territory-boss");
    Tap("AttackButton");
    EXPECT_TRUE(Sees("Its guards hold off every attack."));
    // The refusal must come before the page on which troops are chosen.
    EXPECT_FALSE(SeesNode("FormationParts"));
    CloseWindows();

    // Sends troops that arrive at once and lets the fight play out. If the server refuses the
    // march, DevError is thrown out of here, before any time passes.
    const auto strike = [this](RapidVector2Int place) {
        DevMarches::Send(Player(), {.Point = DevWorld::PointOf(place),
                                    .Method = EnumMarchMethodType::MethodAllianceBigBoss,
                                    .Soldiers = {{107000, 200}},
                                    .IsAtOnce = true});
        Run(4);
    };
    DevWorld world(Player());
    // One point of health is left to each guard, so a single strike beats it.
    for (RapidVector2Int guard : {RapidVector2Int{621, 642}, {622, 641}, {620, 641}, {621, 640}})
        world.Put(world.TileAt(DevWorld::PointOf(guard)).With({{"mchp", 1}}), false);
    constexpr int32_t promised = 200201;  // by its window
    const auto owned = [] { return Owned(promised); };
    const int32_t before = owned();
    strike({621, 642});
    EXPECT_EQ(owned(), before + 1);
    // The leader's model is the one held since the start, so the change must reach it in place and
    // not only a newly loaded tile.
    EXPECT_EQ(leader->Buffs.at(0).BuffCount, 3);
    EXPECT_EQ(At<AllianceBossTileModel>({621, 642})->CurrentHp.Value(), 0);
    EXPECT_THROW(strike({621, 642}), DevError) << "it is beaten";
    // Takes his last attacks away but remembers them, so that they can be given back after the
    // refusal.
    const DevValue left = std::exchange(Player()["alliance_boss"]["lat"], 0);
    EXPECT_THROW(strike(boss), DevError) << "he has no attacks left";
    Player()["alliance_boss"]["lat"] = left;
    world.Put(world.TileAt(DevWorld::PointOf(boss)).With({{"mchp", 1}}), false);
    strike(boss);
    // Three guards were never beaten, yet they go with the boss: its defeat clears the whole
    // block.
    EXPECT_TRUE(Tiles().GetModelsByType(EnumTileType::AllianceBigBoss).empty());
    EXPECT_EQ(Me().AllianceBossFightLeftCount.Value(), 3);
    // One reward for the guard and one for the boss; the two refused strikes brought nothing.
    EXPECT_EQ(owned(), before + 2);
    EXPECT_TRUE(Player().Kept["mails"].Find("contents", "119405")) << "with what its defeat brings";
    Look("territory-boss-gone");
}

TEST_F(TerritoryTest, ACityHasTheFortressesGroundOnlyWhileItStands) {
    // Rank 5, because the fortress is withdrawn at the end and only the leader may do that.
    BeMember(5);
    DevValue& fortress = Building(ownFortress);
    // Makes the fortress one that doesn't stand yet: it isn't built and has next to no defence.
    fortress.Merge({{"built", false}, {"curDef", 10}});
    DevTerritory::Refresh(Player(), fortress);
    // The city is moved in the record only, so the login after it is what tells the game.
    Player()["world"]["point"] = DevWorld::PointOf(ownFortress - RapidVector2Int{2, 2});
    Relogin();
    CloseWindows();
    const auto isOnGround = [] { return Alliances::System().TerritoryDataProvider.IsActivedNormalEffect(); };
    EXPECT_FALSE(isOnGround());
    fortress["curDef"] = 20'000;
    DevTerritory::Refresh(Player(), fortress);
    Run(1);
    EXPECT_TRUE(isOnGround());
    // Here nothing is pushed: the record changes and the line is cut. The game must ask for the
    // state again once it is back, or it would keep the old effect in both directions.
    for (const bool stands : {false, true}) {  // it falls, or rises again, while the line is lost
        fortress.Merge({{"built", stands}, {"curDef", stands ? 20'000 : 10}});
        Server->Drop("unknown");
        WaitUntil([&] { return isOnGround() == stands; });
    }
    Command("territory.cancel").PutLong("point", DevWorld::PointOf(ownFortress)).Send();
    Run(1);
    EXPECT_FALSE(isOnGround());
}

TEST_F(TerritoryTest, AllianceHastensMarchesToItsGroundAndWeapons) {
    BeMember();
    DevValue& alliance = *DevAlliances::Find(*Server, "a1");
    // This level gives the 8 percent on the alliance's ground, and the weapon's research below
    // gives 40 within its reach.
    alliance["levels"]["810300"] = 2;
    DevAlliances::PushUpdate(*Server, alliance);
    Building(weapon).Merge({{"itemId", 774300}, {"researched", 2}});
    DevTerritory::Refresh(Player(), Building(weapon));
    Visit(ownFortress);
    const struct {
        RapidVector2Int place;
        int32_t faster;
    } cases[] = {{mine, 8}, {{631, 639}, 40}, {{628, 641}, 48}, {openGround, 0}};
    for (const auto& [place, faster] : cases) {
        const int64_t point = DevWorld::PointOf(place);
        EXPECT_EQ(DevTerritory::MarchSpeedTo(Player(), point), faster) << place.x;
        // The server's sum and the game's are worked out separately and must agree, or the march's
        // page would promise another time than the server uses.
        const bool isOwn = World().AllianceAreaInfluence().IsInPlayerSelfAllianceTerritory(point);
        const int32_t byWeapon =
            World().AllianceWeaponInfluence().GetTileEffectValueToPlayerSelf(GameEffect::ADD_MARCH_SPEED, point);
        // A weapon's effect is in hundredths of a percent: at (628, 641) 4,000 / 100 is 40, and 8
        // for the ground makes 48.
        EXPECT_EQ(byWeapon / 100 + (isOwn ? 8 : 0), faster) << "as the march's page counts it";
    }
}

TEST_F(TerritoryTest, OpensASuperWeaponAndShowsItsReach) {
    BeMember();
    Visit(weapon);
    TapTile(weapon);
    Look("territory-weapon");
    EXPECT_TRUE(Sees("Charge"));
    Press("Charge");
    EXPECT_TRUE(Sees("A Super Weapon can be charged in its last 1 hour."));
    CloseWindows();
    // Two tiles from the other weapon in both directions, the corner of its reach.
    EXPECT_TRUE(World().AllianceWeaponInfluence().IsTileInSpaceDisturbance(DevWorld::PointOf({638, 647})));
    TapTile(otherWeapon);
    EXPECT_TRUE(Sees("Scout"));
    Look("territory-weapon-other");
    CloseWindows();

    // Two seconds from now, in seconds like every end time here; the five seconds of Run carry the
    // game past it.
    Building(otherWeapon)["endTime"] = Server->Now() / 1000 + 2;
    DevTerritory::Refresh(Player(), Building(otherWeapon));
    Run(5);
    // The effect must end in the game as well as on the server, or he would still be kept from the
    // tile.
    EXPECT_FALSE(World().AllianceWeaponInfluence().IsTileInSpaceDisturbance(DevWorld::PointOf({638, 647})));
    EXPECT_FALSE(DevTerritory::At(Player(), DevWorld::PointOf(otherWeapon))) << "its ground is free again";
}

TEST_F(TerritoryTest, TheServerRefusesWhatSuperWeaponsForbid) {
    constexpr RapidVector2Int disturbed{638, 647};
    // Tries to move the city to the disturbed tile and tells whether it is there afterwards. The
    // refused try has to come first, as a successful one leaves the city on the tile.
    const auto moves = [&] {
        Command("world.mv")
            .PutLong("point", DevWorld::PointOf(disturbed))
            .PutUtfString("itemUUid", Player()["items"].Get("itemId", "200002")["uuid"].Text())
            .Send();
        Run(1);
        CloseWindows();
        return Player()["world"]["point"].Long() == DevWorld::PointOf(disturbed);
    };
    EXPECT_FALSE(moves());
    // The weapon stays where it is and only its kind changes, so it must be the kind that forbids
    // the move.
    Building(otherWeapon)["itemId"] = 774200;  // of another kind
    EXPECT_TRUE(moves());

    AddTroops(Player(), 107000, 5'000);
    const DevMarchOrder attack{.Point = DevWorld::PointOf(field), .Soldiers = {{107000, 2000}}, .IsAtOnce = true};
    DevPlayer& holder = Server->Player("200004");
    DevMarches::Send(holder, {.Point = attack.Point, .Soldiers = {{107000, 100}}, .IsAtOnce = true});
    Run(2);
    // True while the other player's troops are the ones that would defend the field.
    const auto isHeld = [&] { return DevMarches::Defender(Player(), attack.Point) == &holder; };
    ASSERT_TRUE(isHeld());
    // This attack is sent before the weapon is moved next to the field, and arrives only during
    // Run. The rule must thus be checked on arrival too.
    DevMarches::Send(Player(), attack);
    DevValue& treaty = Building(weapon);
    // Two tiles beside the field, so that its reach just covers it.
    treaty.Merge({{"itemId", 774100}, {"point", DevWorld::PointOf(field + RapidVector2Int{2, 0})}});
    Run(2);
    EXPECT_TRUE(isHeld()) << "it was placed while they were on their way";
    // With the weapon in place the server refuses at once, before any troops leave.
    EXPECT_THROW(DevMarches::Send(Player(), attack), DevError);
    // With another kind at the same place, the same order goes through and 2,000 soldiers drive
    // out the 100.
    treaty["itemId"] = 774200;
    DevMarches::Send(Player(), attack);
    Run(2);
    EXPECT_FALSE(isHeld());
}

// ---- its row among his marches, and its page ----

TEST_F(TerritoryTest, MarchesSayWhatHappensToTheirBuilding) {
    BeMember();
    Visit(openGround);
    Tell({AreaTile(openGround, "a1", 5, 100)});
    Frames(1);
    const DefaultTileSpec& spec = *FindTerritoryTileSpec(EnumTileType::AllianceArea);
    // Made by hand and never sent. The row finds its building by the place it is bound for, so
    // that must be the tile told above.
    const Ref<MarchQueueEntry> held = Make<MarchQueueEntry>(World());
    MarchQueueEntry& march = *held;
    march.DstLocationId = DevWorld::PointOf(openGround);
    march.DstAllianceId = "a1";
    march.MarchState = EnumMarchState::StateOccupy;
    AreaTileModelComponent& area = At<AllianceAreaTileModel>(openGround)->Area();
    // A span of exactly one minute from now, which gives the 00:01:00 of the cases.
    area.StartTime = Server->Now();
    area.UpdateTime = area.StartTime + 60'000;
    const struct {
        EnumAreaState state;
        const char *icon, *text, *time;
        int32_t hidden;
    } cases[] = {{Astate_Garrison, "tile_pop_icon24", "In garrison", "645, 643", 6},
                 {Astate_Destroy, "territory_destroy", "Siege", "00:01:00", 2},
                 {Astate_FixIng, "tile_pop_icon25", "Under repair", "00:01:00", 2},
                 {EnumAreaState{9}, "", "", "645, 643", 6}};
    // Where a state runs out, the row counts down and hides 2; in a garrison, where nothing runs
    // out, it shows the place and hides 6. A state that the game doesn't know gives empty texts
    // and the place, not an error.
    for (const auto& expected : cases) {
        area.AreaState = expected.state;
        EXPECT_EQ(spec.GetMarchIconName(march), expected.icon);
        EXPECT_EQ(spec.GetMarchInfoText(march), expected.text);
        EXPECT_EQ(spec.GetMarchTimeText(march, 0, 0, 0), expected.time);
        EXPECT_EQ(spec.GetHideFlag(march), expected.hidden);
    }
}

TEST_F(TerritoryTest, OnlyTheLeaderTakesAFortressDownAndOnlyForSupplies) {
    BeMember(4);
    Visit(ownFortress);
    TapTile(ownFortress);
    Press("Details");
    Run(1);
    Press("Recycle");
    EXPECT_TRUE(Sees("Only the leader can withdraw the fortress."));
    // For the fortress of others there is no callback at all, so there is nothing to press.
    EXPECT_FALSE(Make<AllianceAreaDetailAdapter>(At<AllianceAreaTileModel>(otherFortress))->GetWithDrawBtnCallback());
    // Goes past the page straight to the server, which must refuse by itself.
    Command("territory.cancel").PutLong("point", DevWorld::PointOf(ownFortress)).Send();
    Run(1);
    EXPECT_TRUE(HolderOf(ownFortress)) << "the game server has the same rule";
    Press("OK");  // to its refusal

    // The rank is set in the server's record and in the game's own copy, because both check it.
    DevAlliances::Membership(Player())["rank"] = Alliances::Mine().Rank = 5;
    Press("Recycle");
    // The first of two questions, and it names the price; each OK below answers one.
    EXPECT_TRUE(Sees("It costs your alliance 1,000 supplies"));
    Press("OK");
    Press("OK");
    Run(2);
    EXPECT_EQ(Sent("territory.cancel").GetUtfString("uid"), "b1");
    // The tile and the ground it held must both go, as they are kept in different places.
    EXPECT_FALSE(At<AllianceAreaTileModel>(ownFortress));
    EXPECT_FALSE(HolderOf(ownFortress));
}

}  // namespace

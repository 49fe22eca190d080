/*
 * Plays whole battles against the development server and checks what was sent, what the server
 * kept and what the player sees. A test usually enters with Attack, lands heroes by real taps,
 * lets time pass with Run or WaitUntil, then looks at the requests. Some set the result through
 * the referee instead of waiting for the fight. Answers, delays and refusals are registered before
 * the step that sends their request. The second fixture adds downloads and the other modes of
 * entering.
 */
#include "battle/combat/BattleContainers.h"
#include "battle/combat/RTSCfgFile.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/RTSReferee.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/flow/map/GroundInputEvent.h"
#include "battle/flow/result/RTSBattleOver.h"
#include "battle/modes/RTSActivityBoss.h"
#include "battle/units/GroundInputEntity.h"
#include "battle/units/RTSActiveEntity.h"
#include "battle/units/RTSVirtualHeroEntity.h"
#include "battle/units/config/BattleUnitConfig.h"
#include "battle/units/config/RTSUnitClusterConfig.h"
#include "devserver/PlayTest.h"
#include "engine/device/Input.h"
#include "heroes/core/HeroListMgr.h"
#include "player/models/PlayerModel.h"
#include "scene/core/SceneSystem.h"

namespace {

using Game = EnumRTSGameType;
using Mode = EnumRTSClimbAttack_Type;

class BattleFlowTest : public PlayTest {
protected:
    static Ref<RTSBattleLayer> Layer() { return RTSBattleLayer::Find(); }
    static BattleMapArrangement& Battle() { return *Layer()->BattleMapArrangement; }
    static bool Fights() { return Battle().Referee->InBattle(); }

    // Returns once the battle's scene is there. The callback picks the strongest heroes without
    // the window for choosing them, then prepares the map with them.
    static void Attack(int32_t level, size_t heroes = 3) {
        Battle().PreparationData->PveRoomIndex = 1;
        Battle().StartClimbAttack(
            Mode::Attack, level, 1, Game::RTS_CLIMBTOWER, {[heroes] {
                Battle().SetAttackers(OwnHeroes().GetStrongestHeroes(static_cast<int32_t>(heroes)));
                Battle().PrepareMap();
            }});
        Arrive(SceneType::RTSBattle);
    }

    static RefList<RTSVirtualHeroEntity> Heroes() {
        RefList<RTSVirtualHeroEntity> heroes;
        Layer()->VirtualHeroSubsets->Foreach([&](RTSVirtualHeroEntity& hero) { heroes.push_back(&hero); });
        return heroes;
    }
    static RefList<GroundInputEntity> Fields() {
        RefList<GroundInputEntity> fields;
        Layer()->GroundInputSubsets->Foreach([&](GroundInputEntity& field) { fields.push_back(&field); });
        return fields;
    }

    // Spreads the heroes over the landing fields in turn: with eight heroes and three fields they
    // get fields 0, 1, 2, 0, 1, 2, 0, 1. Without fields the remainder would divide by zero, hence
    // the check. A failed ASSERT leaves this helper but not the test that called it.
    static void LandAll() {
        const auto heroes = Heroes();
        const auto fields = Fields();
        ASSERT_FALSE(heroes.empty() || fields.empty());
        for (size_t i = 0; i < heroes.size(); ++i) Land(heroes[i], fields[i % fields.size()]);
    }

    static void Land(const Ref<RTSVirtualHeroEntity>& hero, const Ref<GroundInputEntity>& field) {
        // The tap lands whoever is selected at that moment, so the selection has to come first.
        Battle().GroundInputEvent->SetSelectedTroopUuid(hero->ClusterConfig->CfgHeroUid);
        TapOn(field);
    }
    static void TapOn(const Ref<GroundInputEntity>& field) {
        // Taps a little inside the field instead of on its edge: one at PosX 45 and PosZ 25 is
        // tapped at 50, 30.
        TapAt(OnScreen(Vector3(static_cast<float>(field->PosX) + 5, 0, static_cast<float>(field->PosZ) + 5)));
    }
};

TEST_F(BattleFlowTest, AWinIsBookedOnce) {
    Attack(101);
    Run(1);
    Look("battle-begins");
    LandAll();
    Run(14);
    Look("battle-runs");
    // The limit is longer than a fight can last, so this ends even if the heroes don't destroy
    // everything; the win is checked afterwards.
    WaitUntil([] { return !Fights(); }, 310);
    Run(2);
    Look("battle-over");
    const SFSObject result = Sent("rts.send.fight.result.pata");
    EXPECT_TRUE(result.GetBool("win"));
    // Level 101 is booked as 1, because results are sent without the level offset.
    EXPECT_EQ(result.GetInt("id"), 1);
    // The gold is read after the win and again after a new login, which takes it from the server.
    // The two differ if the client added a reward that the server didn't book, or the other way
    // round.
    const int64_t gold = Me().Gold.Value();
    Relogin();
    EXPECT_EQ(Me().Gold.Value(), gold);
    EXPECT_TRUE(Player().Kept["battles"]["passed"].Contains(101));
}

// Live servers know more bosses and buildings than our content.
TEST_F(BattleFlowTest, SomebodyStandsInForUnknownUnits) {
    // Two units that our content lacks, and a place for troops. The list below shows who replaces
    // them, in the same order: 1103 for 1106 and 1201 for 1250. The place for troops isn't among
    // the defenders.
    Player().Kingdom()["battles"]["maps"]["101"] = "1106 20 18 1|1250 27 12 1|305 45 25";
    Attack(101);
    Run(1);
    Look("battle-unknown-units");
    std::vector<std::string> units;
    for (const Ref<RTSActiveEntity>& unit : Battle().Referee->AllDefenders->Units) {
        units.push_back(unit->GetUnitData().UnitCfg->id);
        EXPECT_GT(unit->GetUnitData().GetUnitDPS(), 0) << "as scouts read it";
    }
    EXPECT_EQ(units, (std::vector<std::string>{"1103", "1201"}));
}

TEST_F(BattleFlowTest, AWinWithoutALineCountsOnceItIsBack) {
    Attack(101);
    Run(1);
    // The line is cut before the win is set, so the result arises while there is no connection.
    Server->Drop("unknown");
    Run(1);
    Battle().Referee->SetAttackResult(true);
    Battle().BattleOver->HandleBattleOver(/*gaveUp=*/false);
    WaitUntil([] { return bool(Sees("Tap to continue")); });
    // One request shows that the result was neither lost with the line nor sent a second time
    // after it came back.
    EXPECT_EQ(AllSent("rts.send.fight.result.pata").size(), 1u);
    EXPECT_TRUE(Player().Kept["battles"]["passed"].Contains(101));
}

TEST_F(BattleFlowTest, WhoLandsAfterTheEndFightsNoMore) {
    Attack(101);
    Run(1);
    LandAll();
    // One second is meant to leave troops still on their way when the fight ends; the five seconds
    // after it let them arrive.
    Run(1);
    Battle().Referee->SetAttackResult(true);
    Run(5);
    for (const Ref<RTSVirtualHeroEntity>& hero : Heroes()) {
        // Without this, a hero whose troops never came would pass, as the loop below would have
        // nothing to check.
        ASSERT_FALSE(hero->Troops.empty());
        for (const Ref<RTSActiveEntity>& unit : hero->Troops)
            EXPECT_TRUE(unit->InEntityState(BattleEntityStateType::Shutdown));
    }
}

TEST_F(BattleFlowTest, WhoSendsNobodyLosesInTheEnd) {
    Attack(101);
    // Longer than the time a fight has, so it ends by itself with nobody landed.
    Run(305);
    EXPECT_FALSE(Fights());
    ASSERT_EQ(AllSent("rts.send.fight.result.pata").size(), 1u);
    EXPECT_FALSE(Sent("rts.send.fight.result.pata").GetBool("win"));
    // Ends the same battle a second time. The count below has to stay at one, or the server would
    // book two results.
    Battle().Referee->SetAttackResult(false);
    Battle().BattleOver->HandleBattleOver(true);  // he also gives up
    Run(1);
    EXPECT_EQ(AllSent("rts.send.fight.result.pata").size(), 1u);
}

// A battle lands eight groups at most.
TEST_F(BattleFlowTest, ATapWithoutAChosenHeroTakesNobodysPlace) {
    Attack(101, 8);
    Run(1);
    ASSERT_EQ(Heroes().size(), 8u);
    // With nobody selected, the tap that follows must not use up one of the eight landings. If it
    // did, the last hero of LandAll would find none left and his troops would stay empty.
    Battle().ClearHeroId();
    TapOn(Fields().front());
    LandAll();
    Run(4);
    for (const Ref<RTSVirtualHeroEntity>& hero : Heroes()) EXPECT_FALSE(hero->Troops.empty());
}

TEST_F(BattleFlowTest, LandingPlacesAreSoonFreeAgainAlsoAfterScouting) {
    Battle().PreparationData->PveRoomIndex = 1;
    // Scouting needs no callback, as it brings no heroes. The attack below then starts from within
    // this battle's scene.
    Battle().StartClimbAttack(Mode::Scout, 101, 1, Game::RTS_CLIMBTOWER);
    Arrive(SceneType::RTSBattle);
    Run(1);
    Attack(101);
    WaitUntil([] { return Fights(); });
    RTSTroopGridContainer& grid = *Layer()->TroopGridContainer;
    ASSERT_FALSE(grid.RangePoint.empty());
    const Vector2 place(grid.RangePoint.front().x + 5, grid.RangePoint.front().y + 5);
    // The first pass takes the place and the second asks for the same one two seconds later. If it
    // were still taken, the grid would return another point than the one asked for.
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(grid.ApplyTroopGrid(place, RTSTroopGridContainer::Direction::Right), place);
        Run(2);
    }
}

TEST_F(BattleFlowTest, ARefusedAttackIsToldAndNoFight) {
    constexpr struct {
        int32_t status;
        const char* says;
    } cases[] = {{1, "newer version"}, {3, "no attacks left"}, {7, "unknown state"}};
    // Every status has its own text, and 7 stands for one that the client doesn't know. The player
    // must still be at home afterwards: a refusal is noticed before the scene changes.
    for (const auto& [status, says] : cases) {
        Server->Handle("rts.climb.attack",
                       [status](DevPlayer&, const SFSObject&) { return DevValue{{"status", status}}; });
        Battle().StartClimbAttack(Mode::Scout, 101, 1, Game::RTS_CLIMBTOWER);
        WaitUntil([says] { return bool(Sees(says)); });
        EXPECT_TRUE(IsHome());
    }
}

TEST_F(BattleFlowTest, ARefusedFightIsToldAndLeft) {
    // Here the defenders arrive as usual and the refusal concerns the start of the fight, so he is
    // already in the battle's scene when he is told.
    Server->Answer("rts.start.fight.pata", {.errorCode = "battle_choose_hero_text"});
    Attack(101);
    Run(1);
    Look("fight-refused");
    EXPECT_FALSE(Fights());
    PressBack();  // closes what he was told
    Press("Return");
    Arrive(SceneType::RTSZone);
    // A fight that didn't begin has no result, so leaving must not book a defeat.
    EXPECT_TRUE(AllSent("rts.send.fight.result.pata").empty());
}

TEST_F(BattleFlowTest, ABattleWithoutDefendersIsLeft) {
    // The text breaks off in the middle of its JSON, so it yields no defenders.
    Server->Handle("rts.climb.attack", [](DevPlayer&, const SFSObject&) { return DevValue{{"data", "[{"}}; });
    Attack(101);
    ExpectError("can't be read");
    Run(1);
    EXPECT_TRUE(Sees("[1]")) << WhatHeSees();  // the code for no defenders
    Press("OK");
    Arrive(SceneType::RTSZone);
    EXPECT_TRUE(AllSent("rts.send.fight.result.pata").empty());
}

TEST_F(BattleFlowTest, TheHeroOfTheFirstTryIsOnlyLent) {
    const auto isThere = [] { return bool(OwnHeroes().GetHeroByUUID(BattleMapArrangement::FIRSTTRY_HEROUUID)); };
    Battle().StartFirstTryAttack();
    Arrive(SceneType::RTSBattle);
    Run(1);
    EXPECT_TRUE(isThere());
    LandAll();
    Run(5);
    Look("first-try");
    // He leaves by a change of scene and not through the battle's own button; the lent hero has to
    // go on this way too.
    Systems().Scene()->TrySwitchScene(SceneType::Home);
    Arrive(SceneType::Home);
    EXPECT_FALSE(isThere());
}

// He goes on without them, and is in another battle by then.
TEST_F(BattleFlowTest, LateAnswersDontTouchTheNextBattle) {
    constexpr double late = 12;
    Server->Answer("rts.climb.attack", {.delay = late});
    // The answer for 103 comes when he is already in 101. This attack has no callback that picks
    // heroes, so its late answer would show in the window for choosing them.
    Battle().StartClimbAttack(Mode::Attack, 103, 1, Game::RTS_CLIMBTOWER);
    Attack(101);
    Run(late);
    EXPECT_FALSE(Sees("Choose your heroes"));
    // The same for a result: he gives up 101 and is in 102 when its answer arrives. It must
    // neither end the new fight nor show him the old defeat.
    Server->Answer("rts.send.fight.result.pata", {.delay = late});
    Press("Return");
    Press("OK");
    EXPECT_EQ(Sent("rts.send.fight.result.pata").GetInt("id"), 1);
    Press("Return");
    Arrive(SceneType::RTSZone);
    Attack(102);
    Run(late);
    EXPECT_TRUE(Fights());
    EXPECT_FALSE(Sees("Defeat"));
}

TEST_F(BattleFlowTest, ALateRefusalOfTheResultTakesHimNowhere) {
    Attack(101);
    // The refusal comes after thirty seconds, which leaves time to go to the campaign's map and on
    // to his home.
    Server->Answer("rts.send.fight.result.pata", {.delay = 30, .errorCode = "E40025"});
    Press("Return");
    Press("OK");
    Press("Return");
    Arrive(SceneType::RTSZone);
    Systems().Scene()->TrySwitchScene(SceneType::Home);
    Arrive(SceneType::Home);
    WaitUntil([] { return bool(Sees("no attacks left")); });
    EXPECT_FALSE(Sees("OK")) << "which would lead to the campaign's map";
}

TEST_F(BattleFlowTest, LeftBattlesLeaveNothing) {
    std::map<std::string, int64_t> before;
    for (int battle = 0; battle < 20; ++battle) {
        Attack(101 + battle % 3);
        LandAll();
        // The battles are left after 0 to 13.3 seconds, in steps of 0.7, so they end while troops
        // land, march or fight.
        Run(battle * 0.7);
        Systems().Scene()->TrySwitchScene(SceneType::Home);
        Arrive(SceneType::Home);
        // Counted after the third battle, when each of the three levels has been loaded once. What
        // is kept after the first use is then part of the baseline and doesn't look like a leak.
        if (battle == 2) before = LiveObjects::Count();
    }
    for (const auto& [type, count] : LiveObjects::Count())
        if (type.starts_with("RTS") || type.starts_with("Battle") || type.ends_with("Entity") || type == "UnitData")
            EXPECT_LE(count, before[type]) << type;
}

// Nothing comes from the content server here: a download in the background could be faster than he is.
TEST_F(BattleFlowTest, AFirstTryThatWasRefusedDoesntSpareTheBossesBattleItsDownload) {
    Server->Answer("rts.climb.attack", {.errorCode = "E40025"});
    Battle().StartFirstTryAttack();
    Run(1);
    CloseWindows();
    // If the refused first try had left its state behind, this battle would start without asking
    // for the download.
    RTSActivityBoss::Container()->SendBossAttackCmd(RTSActivityBoss::WorldBossId, Mode::Scout);
    WaitUntil([] { return bool(Sees("Download")); });
}

// Battles whose ground and units are downloaded.
class BattleAwayTest : public BattleFlowTest {
protected:
    // Set in the constructor, so it already holds when the test framework calls SetUp.
    BattleAwayTest() { Downloads = true; }

    // Enters a battle in any mode, and downloads what it needs first if he is asked to. The
    // question ends the first attempt, so the battle has to be started again once the files are
    // there.
    static void Enter(Mode mode, int32_t level, int32_t pos, Game game) {
        const auto prepare = [mode] {
            if (mode != Mode::Attack) return;
            Battle().SetAttackers(OwnHeroes().GetStrongestHeroes(5));
            Battle().PrepareMap();
        };
        const auto start = [=] {
            Battle().StartClimbAttack(mode, level, pos, game, prepare);
            Run(1);
        };
        start();
        if (Sees("Download")) {
            Press("Download");
            WaitUntil([] { return Battle().EnsureRtsAsset("", false); });
            // The windows of the download have to be gone before the second attempt.
            CloseWindows();
            start();
        }
        Arrive(SceneType::RTSBattle);
        Run(1);
    }
    // Finds a standing building by the id it has on the map, not by its type. Units without a
    // config are passed over before their id is read; the result is null if no such building
    // stands.
    static Ref<RTSActiveEntity> Building(int32_t id) {
        return Layer()->ActiveSubsets->TryGetEntity([id](RTSActiveEntity& unit) {
            return unit.SelfData().UnitConfig && unit.SelfData().UnitConfig->ID == id && !unit.IsDead();
        });
    }
};

TEST_F(BattleAwayTest, HisOwnBuildingsStayWhereHeDraggedThem) {
    constexpr int32_t base = 1, storehouse = 2, mine = 9;
    Player().Kept["campaign"]["mines"]["9"]["since"] = Player().Now();  // it is his
    Enter(Mode::Manage, 102, mine, Game::RTS_RES_LEVEL);
    const auto placeOf = [](int32_t id) { return Building(id)->SelfData().Position.Value(); };
    const auto drag = [&](const Vector3& to) {
        const Vector2 from = OnScreen(Building(storehouse)->GetColliderPosition());
        // The tap selects the building. Only after that does a drag from the same point move it.
        TapAt(from);
        Run(0.5);
        Drag(from, OnScreen(to) - from);
    };
    const Vector3 before = placeOf(storehouse), wanted{34, 0, 30};
    drag(wanted);
    Look("own-building-moved");
    const Vector3 moved = placeOf(storehouse);
    // The height is left out, and 3 allows for the place not being hit exactly. With x and z
    // exchanged the building would be about 5.7 away from 34, 30 and fail.
    EXPECT_LT(Distance({moved.x, 0, moved.z}, wanted), 3);
    EXPECT_GT(Distance(moved, before), 10);

    const Vector2 from = OnScreen(Building(storehouse)->GetColliderPosition()), there = OnScreen(placeOf(base));
    Run(0.5);
    // The drag is split into its steps, because the ban on this place has to be checked while the
    // finger is still down. The frames between let the layer react to each one.
    Input::FingerDown(from);
    Frames(2);
    Input::FingerMove(there);
    Frames(2);
    EXPECT_FALSE(Layer()->PreparationData().ManagerAvailable) << "he sees at once that it can't stand there";
    Input::FingerUp(there);
    Run(0.5);
    // Let go on top of the base, the building returns to the place where it last stood, not to its
    // first one.
    EXPECT_EQ(placeOf(storehouse), moved);
    PressBack();
    Arrive(SceneType::RTSZone);
    // The places are sent on leaving, once for both drags. The new login below makes sure that
    // they come back from the server and not from memory.
    EXPECT_EQ(AllSent("rts.pvp.island.set").size(), 1u);
    Relogin();
    Enter(Mode::Manage, 102, mine, Game::RTS_RES_LEVEL);
    EXPECT_EQ(placeOf(storehouse), moved);
}

// He leaves before his new place appears.
TEST_F(BattleAwayTest, HisNewPlaceIsNotArrangedLikeTheFight) {
    constexpr int32_t mine = 9;
    Enter(Mode::Attack, 102, mine, Game::RTS_RES_LEVEL);
    Battle().Referee->SetAttackResult(true);
    Battle().BattleOver->HandleBattleOver(/*gaveUp=*/false);
    WaitUntil([] { return bool(Sees("Tap to continue")); });
    Run(3);  // he has to look at it for a moment
    // The won level is requested again when he continues. A delay of a minute ensures that he has
    // left before the answer comes, while the fight's buildings are still the ones on the map.
    Server->Answer("rts.climb.attack", {.delay = 60});
    Tap("mLabelContinue");
    Press("Return");
    Arrive(SceneType::RTSZone);
    // Sending now would store the arrangement of the level he fought in as his own.
    EXPECT_TRUE(AllSent("rts.pvp.island.set").empty());
}

TEST_F(BattleAwayTest, AnAlliancesBaseKeepsItsDamage) {
    constexpr int32_t level = 5001;
    const auto count = [] {
        int32_t standing = 0;
        Layer()->ActiveSubsets->Foreach([&](RTSActiveEntity& unit) {
            standing += unit.SelfData().IsOnSide(EnumUnitForce::Defender) && !unit.IsDead();
        });
        return standing;
    };
    JoinAlliance();
    // The base is open for an hour, given in milliseconds.
    Player().Kingdom()["gve"]["opened"]["a1"] = {{"level", 1}, {"until", Player().Now() + 3'600'000}};
    Enter(Mode::Attack, level, 0, Game::RTS_ALLIANCEGVE);
    Look("alliance-base");
    const int32_t whole = count();
    LandAll();
    // Stops at the first building that falls, or at the end of the fight. The check below rules
    // out the second, because he has to leave while the fight still runs.
    WaitUntil([&] { return count() < whole || !Fights(); }, 200);
    Look("alliance-base-hurt");
    ASSERT_TRUE(Fights());
    PressBack();
    Run(2);
    Look("alliance-base-left");
    EXPECT_GT(Sent("rts.send.fight.result.pata").GetSFSArray("damaged").Size(), 0);
    // Counted again after he left, as more may have fallen since the first one. Scouting after a
    // new login has to show this number, which the server can know only from the damage that was
    // sent.
    const int32_t left = count();
    Relogin();
    Enter(Mode::Scout, level, 0, Game::RTS_ALLIANCEGVE);
    EXPECT_EQ(count(), left);
    Look("alliance-base-again");
}

}  // namespace
